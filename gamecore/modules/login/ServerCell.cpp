/*
 * Draws one server as a plate whose parts are all made once in the constructor and then only
 * switched and filled. Each show method first goes through dress(), which sets name, dot, veil and
 * ribbon and hides the second line and the class, so a plate can be filled again for another
 * server. After that the methods add their own: the opening day, or the hero with his level.
 */
#include "gamecore/modules/login/ServerCell.h"

#include "gamecore/modules/login/LoginController.h"
#include "gamecore/ui/ui.h"

ServerCell::ServerCell(Size size) : Node(size) {
    const Vec2 middle = getBox().center();
    addChild(ui::new9Spr("#selectServer/serverbtn.png", size), middle);
    // Eight higher than the plate, so that it looks out by 4 above and below.
    glow_ = addChild(ui::new9Spr("#selectServer/light.png", {size.width, size.height + 8}), middle);
    name_ = addChild(ui::newLabel("", {.size = 21, .color = ui::color::white, .stroke = 2}));
    dot_ = addChild(ui::newSpr("#selectServer/status_green.png"), Vec2{size.width - 15, middle.y});
    class_ = addChild(std::make_unique<Sprite>(), Vec2{20, middle.y});
    // Above the veil (2 over 1), so the second line is not dimmed with the name.
    level_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::green, .stroke = 2}), middle, 2);
    veil_ = addChild(ui::new9Spr("#selectServer/serverbtn.png", size), middle, 1);
    veil_->setOpacity(120);
    mark_ = addChild(ui::newSpr("#selectServer/new.png"), 2);
    mark_->setAnchorPoint({0, 1});
    mark_->setPosition(-2, size.height + 2);
}

/// The name over a second line.
void ServerCell::showTwoLines(const std::string& second) {
    const float height = getContentSize().height, apart = std::min(height * 0.19f, 15.f);
    name_->setPosition(name_->getPosition().x, height / 2 + apart);
    level_->setPosition(name_->getPosition().x, height / 2 - apart - 1);
    level_->setString(second);
    level_->setVisible(true);
}

// Goes by the status in serverlist(), not by the one in `server`; an unknown name counts as open.
// New never comes from here: show() decides it.
ServerCell::Look ServerCell::lookOf(const ServerEntry& server) {
    const auto record = serverlist().find(server.name);
    if (record == serverlist().end() || LoginController::isNeedConsiderStatus()) return Look::Open;
    return record->second.status == "1" ? Look::Closed : record->second.status == "2" ? Look::Soon : Look::Open;
}

void ServerCell::dress(const ServerEntry& server, Look look) {
    name_->setString(server.name);
    const float room = getContentSize().width - 76;  // beside the dot and the class
    // Shrinks but never enlarges: on a plate of 286 there is room for 210, so a name 280 wide gets
    // 0.75. The lower bound of 1 keeps an empty name from dividing by zero.
    name_->setScale(std::min(1.f, room / std::max(name_->getContentSize().width, 1.f)));
    const bool isMarked = look != Look::Open;
    name_->setPosition(getBox().center() + Vec2{isMarked ? 5.f : 0.f, 0});  // clear of the ribbon
    glow_->setVisible(look == Look::New);
    ui::changeSpr(dot_, look == Look::Open     ? "#selectServer/status_green.png"
                        : look == Look::Closed ? "#selectServer/status_grey.png"
                                               : "#selectServer/status_yellow.png");
    veil_->setVisible(look == Look::Closed || look == Look::Soon);
    mark_->setVisible(isMarked);
    if (isMarked) ui::changeSpr(mark_, look == Look::Closed ? "#selectServer/maintain.png" : "#selectServer/new.png");
    // Clears what showTwoLines or showHero left from the server before; they must therefore come
    // after dress().
    level_->setVisible(false);
    class_->setVisible(false);
}

void ServerCell::show(const ServerEntry& server, bool isNewest) {
    const Look look = lookOf(server);
    // Only an open server can be the new one. If the newest is closed or not open yet, that look
    // wins.
    dress(server, look == Look::Open && isNewest ? Look::New : look);
    if (look == Look::Soon) showDay(server);
}

void ServerCell::showDay(const ServerEntry& server) {
    if (const std::string day = openingDay(server); !day.empty()) showTwoLines(day + "开服");
}

void ServerCell::showHero(const ServerEntry& server, const std::vector<GameUtil::HeroRecord>& heroes) {
    dress(server, lookOf(server));
    const auto hero = std::find_if(heroes.begin(), heroes.end(), [&](auto& h) { return h.serverName == server.name; });
    // Without a record of him there, class 1 and level 1 stand in.
    const int category = hero == heroes.end() ? 1 : hero->category, level = hero == heroes.end() ? 1 : hero->level;
    mark_->setVisible(false);  // its corner belongs to the class here
    ui::changeSpr(class_, "#selectServer/category" + std::to_string(category) + ".png");
    class_->setVisible(true);
    // Takes back the shift that dress() made for the ribbon, and before showTwoLines, which reads
    // this x.
    name_->setPosition(getBox().center());
    showTwoLines("Lv." + std::to_string(level));
}

void ServerCell::showFound(const ServerEntry& server, bool isNewest) {
    show(server, isNewest);
    // A ribbon from show() stays as it is; only a plate without one gets this picture.
    if (!mark_->isVisible()) ui::changeSpr(mark_, "#selectServer/tuijian.png");
    mark_->setVisible(true);
    showDay(server);
}
