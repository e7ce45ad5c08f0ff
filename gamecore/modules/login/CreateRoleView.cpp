/*
 * Lets the player look at three classes, choose a name and ask the server for the hero. The
 * constructor builds the fixed controls and ends by choosing a random class; each choice swaps the
 * info panel, the figure with its flames, and the ground behind it. Random names arrive as events
 * and fill the box only while it still holds the last random one. A request to create the hero
 * locks the button until an answer, a new connection, the time-out or leaving the view ends the
 * waiting.
 */
#include "gamecore/modules/login/CreateRoleView.h"

#include <cmath>

#include "engine/app/Random.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/manager/WordFilterManager.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/Wafting.h"
#include "gamecore/ui/FrameAnimation.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/login.h"

using LoginController::notice;

namespace {

struct ClassRow {
    const char* name;
    // Both go to the server when the hero is created; sex also decides which random names are
    // asked for.
    int category, sex;
    const char* texts[3];
    // Lit stars out of five, in the order of kStarRows.
    int stars[4];
    const char *show, *sheet;  // the light of its element, and the beginning of its pictures' names
    Vec2 offset;
    const char* sound;
};
// The place in this table is the index used throughout the view: kLoose, kGrounds, kFires, kDust,
// Blaze::hero, heads_ and panels_ all follow the same order, so a class can only be moved in all
// of them together.
constexpr ClassRow kClasses[] = {
    {"战士",
     1,
     1,
     {"近程", "物理攻击", "突击能力强"},
     {4, 3, 5, 2},
     "zhanshitx1",
     "zs",
     {60, -8},
     "sounds/create_zhanshi.mp3"},
    {"法师", 2, 2, {"远程", "魔法攻击", "高群伤"}, {3, 5, 2, 5}, "fashitx1", "fs", {60, 10}, "sounds/create_fashi.mp3"},
    {"道士",
     3,
     2,
     {"远程", "道术攻击", "施毒控兽"},
     {4, 3, 3, 5},
     "daoshitx1",
     "ds",
     {60, -26},
     "sounds/create_daoshi.mp3"}};
/// What moves of each hero: loose hair, cloaks, sleeves, the lotus of light. No weapon is in reach of them.
constexpr Wafting::Part kLoose[3][7] = {
    {{{206, 468}, 54, {5, 4}},
     {{238, 440}, 42, {5, 3}},
     {{433, 430}, 25, {2, 1}},
     {{60, 87}, 60, {5, 3}},
     {{650, 78}, 30, {4, 2}}},
    {{{592, 250}, 44, {0, 3}}, {{187, 323}, 34, {3, 1}}, {{345, 310}, 26, {3, 1}}, {{283, 373}, 24, {2, 1}}},
    {{{280, 500}, 50, {5, 4}},
     {{252, 300}, 30, {4, 2}},
     {{216, 93}, 46, {4, 2}},
     {{530, 73}, 42, {3, 1}}}};
constexpr const char* kGrounds[] = {"#createRole/bg.png", "#createRole/fsground.png", "#createRole/dsground.png"};
constexpr const char* kFires[] = {"bgfire", "fsfire", "dsfire"};  // in the colour of his element
constexpr Color kDust[] = {{255, 170, 80, 220}, {205, 215, 255, 220}, {190, 255, 215, 200}};
/// Where a hero's power burns: along blades, in the staff's moon, in the lotus over a hand. Places as those of the layout.
struct Blaze {
    int hero;
    Vec2 from, to;
    Color color, end;
    float size, wide;
};
// A hero may have several rows: the second one burns in two places. Where from and to differ much,
// the flames spread along the line between them.
constexpr Blaze kBlazes[] = {{0, {287, 290}, {203, 600}, {255, 130, 40, 75}, {255, 30, 0, 0}, 46, 7},
                             {1, {276, 494}, {276, 520}, {120, 90, 255, 5}, {90, 60, 255, 0}, 74, 18},
                             {1, {726, 224}, {726, 246}, {120, 60, 255, 7}, {110, 40, 255, 0}, 66, 44},
                             {2, {274, 204}, {234, 613}, {110, 255, 200, 36}, {30, 200, 150, 0}, 34, 5}};
constexpr Vec2 kFoot = {484, 0};  // where a hero stands
constexpr float kBeside = 344;    // from the middle to a bowl of fire: there its column stands in the terrace's picture
constexpr float kRoomy = 1130;    // a screen so wide has place for all of him
constexpr float kPatience = 15;   // seconds for the server's answer
constexpr const char* kStarRows[] = {"难度", "伤害", "防御", "射程"};

// Index 1 with "hero.png" gives "#createRole/fshero.png".
std::string picture(int index, const char* rest) { return std::string("#createRole/") + kClasses[index].sheet + rest; }

}  // namespace

CreateRoleView::CreateRoleView() {
    setBackground(kGrounds[0]);
    Layout layout("CreateRoleView");
    Node* plates[3];
    Node* info = layout.add(this, ui::newSpr("#createRole/attrbg.png"), "attrnode", {0, 0}, 5);
    for (int i = 0; i < 3; ++i) {
        heads_[i] = layout.add(this, ui::newCustomButton({picture(i, "head.png"), picture(i, "head_down.png")}),
                               "head" + std::to_string(i + 1), {0.5f, 0.5f}, 5);
        heads_[i]->setName(std::string("class") + std::to_string(i + 1));
        Node* plate = plates[i] = layout.add(this, ui::newSpr("#createRole/name.png"), "name" + std::to_string(i + 1),
                                             {0.5f, 0.5f}, 6);  // below the chin
        plate->addChild(ui::newLabel(kClasses[i].name, {.size = 19, .color = ui::color::def, .stroke = 1}),
                        Vec2{38, 15});
        // Safe to register before the first choice, because a click reads the members only when it
        // comes.
        heads_[i]->onClick([this, i] { onSelectRole(i); });
        panels_[i] = info->addChild(createInfoPanel(i), Vec2{12, 10});
        panels_[i]->setVisible(false);
    }
    UIButton* back = layout.add(this, ui::newCustomButton({"#createRole/back.png"}), "backBtn", {0.5f, 0.5f}, 5);
    back->setName("back");
    // Where the screen shows more than the design, the visible x is negative and the button moves
    // left with the edge.
    back->setPosition(back->getPosition() + Vec2{getVisible().x + VisibleRect::side(), 0});  // in the corner
    back->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen); });

    layout.add(this, ui::newSpr("#createRole/inputbj.png"), "edit2", 5)
        ->addChild(ui::newSpr("#createRole/pen.png"), Vec2{238, 24});
    edit_ = layout.add(
        this,
        ui::newEditBox({.size = {206, 44}, .placeholder = "输入角色名", .maxLength = 6, .fontSize = 25, .frame = ""}),
        "edit", {0.5f, 0.5f}, 6);
    edit_->setName("name");
    edit_->onEvent = [this](EditBox::Event event) {
        // Only Return has the name checked here; createRole checks it itself when the box is still
        // being edited.
        if (event == EditBox::Event::Return) onNameTyped();
    };
    UIButton* dice = layout.add(this, ui::newCustomButton({"#createRole/nboult.png", "#createRole/pboult.png"}),
                                "chageNameBtn", {0.5f, 0.5f}, 5);
    dice->setName("dice");
    dice->onClick([this] {
        // Declares whatever the box holds, typed or not, to be the last random name, so that
        // onNameReceived lets the answer replace it.
        received_ = edit_->getString();  // whoever throws the dice wants another name
        LoginController::sendRoleNameRequest(kClasses[currSelect_].sex);
    });
    create_ = layout.add(this, ui::newCustomButton({"#createRole/pressbtn.png"}), "createRoleBtn", {0.5f, 0.5f}, 5);
    create_->setName("create");
    create_->onClick([this] { createRole(); });

    // The info panel goes to the left, the button and the portraits with their plates to the
    // right.
    moveAside(info, -1), moveAside(create_, 1);
    for (int i = 0; i < 3; ++i) moveAside(heads_[i], 1), moveAside(plates[i], 1);

    // Comes last, for it uses the panels and portraits made above. It also gives currSelect_ a
    // valid index, which onEnter and the buttons use without a check.
    onSelectRole(Random::below(3));
}

/// A long phone shows more of the land: what stands at the sides stays there.
void CreateRoleView::moveAside(Node* node, float share) const {
    // With a visible x of -100 and a side of 30, aside is 70: share -1 moves a node 70 to the
    // left, share 1 as far to the right. If the screen shows no more than the design, nothing
    // moves.
    const float aside = std::max(0.f, -getVisible().x - VisibleRect::side());
    node->setPosition(node->getPosition() + Vec2{aside * share, 0});
}

void CreateRoleView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_NAME_RECEIVED,
                                 [this](const std::string& name) { onNameReceived(name); });
    // Whatever the answer says, the button is free again.
    Dispatcher::addEventListener(scope, EventType::CREATE_ROLE_ANSWERED, [this] { endWaiting(); });
    Dispatcher::addEventListener(scope, EventType::LOGIN_CONNECTED, [this] { endWaiting(); });  // lost with the line
    // The choice made in the constructor asks for no name, so the first one is asked for here,
    // after the listener is in place.
    LoginController::sendRoleNameRequest(kClasses[currSelect_].sex);
    LoginController::m_step_record_write_tos(10);
}

// Lays its rows out from top to bottom: the three texts stand at 222, 195 and 168, then after a
// gap of 9 more the star rows at 132, 100, 68 and 36.
Owned<Node> CreateRoleView::createInfoPanel(int index) {
    const ClassRow& row = kClasses[index];
    auto panel = ui::newNode({220, 316});
    panel->addChild(ui::newSpr(picture(index, "desc.png")), Vec2{110, 277});
    panel->addChild(ui::newSpr("#createRole/rule.png"), Vec2{110, 247});
    float y = 222;
    for (const char* text : row.texts) {
        panel->addChild(ui::newLabel(text, {.size = 20, .color = ui::color::def, .stroke = 1}), Vec2{110, y});
        y -= 27;
    }
    y -= 9;
    for (int i = 0; i < 4; ++i, y -= 32) {
        panel->addChild(ui::newLabel(kStarRows[i], {.size = 19, .color = ui::color::def, .stroke = 1}), Vec2{46, y});
        for (int star = 0; star < 5; ++star) {
            const bool isLit = star < row.stars[i];
            // Only the lit stars of the first row, the difficulty, are red.
            panel
                ->addChild(ui::newSpr(isLit ? "#createRole/xing.png" : "#createRole/noxing.png"),
                           Vec2{88 + 24.f * float(star), y})
                ->setColor(i || !isLit ? ui::color::white : Color{255, 110, 80});  // what is difficult is no merit
        }
    }
    return panel;
}

// A choice is ignored while the panels still change, so that two fades never work on the same
// panel.
void CreateRoleView::onSelectRole(int index) {
    if (index == currSelect_ || isAction_) return;
    panels_[index]->setVisible(true);
    // The first choice finds -1 here and skips name, sound and fading: its panel simply stands
    // there.
    if (const int before = std::exchange(currSelect_, index); before >= 0) {
        // The new class may be of the other sex. A name typed by the player survives, as
        // onNameReceived refuses the answer then.
        LoginController::sendRoleNameRequest(kClasses[index].sex);
        GameMusicManager::stopAllEffect();
        GameMusicManager::playEffect(kClasses[index].sound);
        isAction_ = true;
        panels_[before]->runAction(action::sequence(action::fadeOut(0.2f), action::hide()));
        panels_[index]->setOpacity(0);
        // The 0.3 seconds outlast the 0.2 of the outgoing panel. Were the lock lifted sooner, that
        // panel could be chosen again and then be hidden by its own old action.
        panels_[index]->runAction(action::sequence(action::fadeIn(0.3f), action::call([this] { isAction_ = false; })));
    }
    createAnimationNode(index);
    for (int i = 0; i < 3; ++i) {
        const std::string chosen = picture(i, "head_down.png");
        // The chosen portrait takes no clicks and wears the pressed picture in both states.
        heads_[i]->enable(i != index);
        heads_[i]->changeBtnImg({i == index ? chosen : picture(i, "head.png"), chosen});
    }
}

// Builds the hero with his light, dust and flames under one node, so that removing that node takes
// all of them away. Children are placed by layout coordinates minus the node's position, which
// therefore must not change before the last lines.
void CreateRoleView::createAnimationNode(int index) {
    if (figure_) figure_->removeSelf();
    figure_ = Layout("CreateRoleView").add(this, ui::newNode({}), "figure", 4);
    const ClassRow& row = kClasses[index];
    AnimationManager::showEffect(figure_, {.id = row.show, .at = row.offset});
    // Needs the new figure_, to which it hangs dust and flames, and its position before the
    // scaling below.
    showGround(index);
    Node* hero = figure_->addChild(make<Wafting>(Pictures::find(picture(index, "hero.png")), kLoose[index]),
                                   kFoot - figure_->getPosition(), 1);
    // Anchored at the feet, so that shrinking and breathing leave them on the ground.
    hero->setAnchorPoint({0.5f, 0});
    hero->setOpacity(0);
    // Shrinks from 1.05 to 1 in half a second; then only the height swings between 1 and 1.006,
    // 1.8 seconds each way.
    hero->setScale(1.05f);  // comes to rest, then breathes
    hero->runAction(action::fadeIn(0.25f));
    hero->runAction(action::sequence(action::scaleTo(0.5f, 1, Ease::SineOut),
                                     action::forever(action::sequence(action::scaleTo(1.8f, 1, 1.006f, Ease::SineOut),
                                                                      action::scaleTo(1.8f, 1, 1, Ease::SineOut)))));

    // on a narrow screen smaller, between the panel and the portraits
    const float narrow = narrowness();
    const float size = 0.97f - 0.11f * narrow;  // no weapon touches the screen's edge
    figure_->setScale(size);
    // Scales around kFoot instead of the node's own origin: the distance from the foot shrinks by
    // the same factor as the children. On the narrowest screen the size is 0.86 and everything
    // stands 34 further right; on a roomy one it is 0.97 without a shift.
    figure_->setPosition(kFoot + Vec2{34 * narrow, 0} + (figure_->getPosition() - kFoot) * size);
}

/// How much less place there is than for all of him: from 0 to 1.
float CreateRoleView::narrowness() const {
    // A width of 1130 or more gives 0, the design's width or less gives 1, and halfway between
    // them 0.5. kRoomy must stay greater than the design's width, or the division fails.
    return std::clamp((kRoomy - getVisible().width) / (kRoomy - Screen::kDesign.width), 0.f, 1.f);
}

/// Sky, land, terrace and fires of his element come over those of the one before.
void CreateRoleView::showGround(int index) {
    // Puts the node in its place and fades it in over the one before, which stays until the new
    // one is opaque and is then removed. With nothing before it, the node is there at once. A next
    // choice may come after 0.3 seconds, within this fade; each removal belongs to its own node,
    // so they don't disturb each other.
    const auto comes = [](Node*& place, Node* node) {
        if (Node* before = std::exchange(place, node)) {
            node->setOpacity(0);
            node->runAction(action::fadeIn(0.4f));
            before->runAction(action::sequence(action::wait(0.4f), action::removeSelf()));
        }
    };
    comes(ground_, setBackground(kGrounds[index]));
    Node* terrace = addChild(ui::newNode({}), Vec2{Screen::kDesign.width / 2, getVisible().y});
    terrace->setScale(1 - 0.15f * narrowness());
    // One picture makes both halves: the left one ends at the middle, the right one begins there
    // and is mirrored.
    for (const int side : {-1, 1}) {
        auto edge = make<Sprite>(Pictures::find(picture(index, "terrace.png")));
        edge->setAnchorPoint({side < 0 ? 1.f : 0.f, 0});
        edge->setFlipped(side > 0);
        edge->setName("terrace");
        terrace->addChild(std::move(edge), Vec2{});
    }
    for (int i = 0; i < 2; ++i) {
        // Index 1 and the first bowl give "moduleImgs/effect/fire/fsfire01_%d.png"; the %d stays
        // in for the number of the frame.
        const std::string frames =
            std::string("moduleImgs/effect/fire/") + kFires[index] + "0" + std::to_string(i + 1) + "_%d.png";
        auto fire = ui::newAnimation(frames.c_str(), 6, 0.1f);
        fire->setAnchorPoint({0.5f, 0});
        fire->setScale(0.5f);  // its tips stay below the panel
        // The first bowl stands to the left, the second to the right. The flame is a child of its
        // bowl and keeps its place on it.
        terrace->addChild(ui::newSpr(picture(index, "brazier.png")), Vec2{i ? kBeside : -kBeside, 82})
            ->addChild(std::move(fire), Vec2{42, 135});
    }
    comes(terrace_, terrace);
    Particles::Options dust;
    dust.picture = Pictures::find("particle/spark.png");
    dust.count = 36, dust.life = {5, 2}, dust.angle = {80, 40}, dust.speed = {42, 25};
    dust.area = {getVisible().width / 2, 60}, dust.size = {9, 6}, dust.endSize = {3};
    dust.color = kDust[index], dust.endColor = kDust[index], dust.endColor.a = 0, dust.additive = true;
    // Hung to the figure, not to the terrace, so the dust goes at once with the old hero while the
    // ground still fades.
    figure_->addChild(make<Particles>(dust), Vec2{480, 60} - figure_->getPosition(), 2);

    for (const Blaze& blaze : kBlazes) {
        if (blaze.hero != index) continue;
        const Vec2 way = blaze.to - blaze.from;
        // For the first blaze the way is (-84, 310), which gives about -15 degrees: it leans to
        // the left.
        const float lean = std::atan2(way.x, way.y) * 180 / float(M_PI);  // clockwise from upright
        Particles::Options flames;
        flames.picture = dust.picture, flames.additive = true;
        flames.count = 200, flames.life = {0.7f, 0.25f}, flames.angle = {90 + lean, 14}, flames.speed = {60, 25};
        // Half the length, since the flames are placed at the middle of the line. The first blaze
        // is some 321 long, so about 161 to each side of (245, 445).
        flames.area = {blaze.wide, std::hypot(way.x, way.y) / 2};
        flames.size = {blaze.size, 10}, flames.endSize = {4};
        flames.color = blaze.color, flames.endColor = blaze.end;
        figure_->addChild(make<Particles>(flames), (blaze.from + blaze.to) * 0.5f - figure_->getPosition(), 2)
            ->setRotation(lean);
    }
}

// Fills the box only if nobody is typing and it still holds the last random name. At the start
// both are empty, so the first name gets in.
void CreateRoleView::onNameReceived(const std::string& name) {
    if (edit_->isEditing() || edit_->getString() != received_) return;
    edit_->setString(name);
    // Read back from the box, since the next comparison is with its text, should it have shortened
    // the name.
    received_ = edit_->getString();
}

// Tells every fault it finds and empties the box if there is one; otherwise the trimmed name is
// put back.
void CreateRoleView::onNameTyped() {
    const std::string name(trimmed(edit_->getString()));
    const auto faults = WordFilterManager::faultsOfName(name);
    for (const std::string& fault : faults) notice(fault);
    edit_->setString(faults.empty() ? name : "");
}

// May be called at any time and more than once: without a pending request it does nothing, so it
// leaves the waiter of others alone. On leaving the view it must run, because the time-out holds a
// pointer to this view.
void CreateRoleView::endWaiting() {
    if (!std::exchange(isPending_, false)) return;
    TimerManager::clearTimeOut(patience_);
    NetManager::stopWaiterEffect();
}

void CreateRoleView::createRole() {
    if (isPending_) return;
    // Create may be pressed without Return. A faulty name leaves the box empty, and the next check
    // stops the request.
    if (edit_->isEditing()) onNameTyped();
    if (trimmed(edit_->getString()).empty()) return notice("角色名不能为空");
    isPending_ = true;
    NetManager::startWaiterEffect();
    // a silent server must not leave the button dead
    patience_ = TimerManager::addTimeOut(
        [this](float) {
            // Frees the button before the notice; an answer that comes later finds nothing
            // pending.
            endWaiting();
            notice("服务器没有回应，请稍后再试");
        },
        kPatience);
    LoginController::sendCreateRoleRequest(std::string(trimmed(edit_->getString())), kClasses[currSelect_].sex,
                                           kClasses[currSelect_].category);
}
