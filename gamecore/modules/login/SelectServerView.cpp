/*
 * Lets the player choose a server by group, from those he has played on, or by a search.
 * updateView builds everything inside content_ anew from ServerList::getCurrent() and runs again
 * on UPDATE_SELECT_SERVER_VIEW. showGroup, showOwn and search each pick a list, set the highlights
 * and hand over to showGrid, which replaces the one grid on the page. A click there goes through
 * tryToChoose, which either tells why the server is closed or sends the choice and the request to
 * close as events. The code relies on the current list having its newest server in front.
 */
#include "gamecore/modules/login/SelectServerView.h"

#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/ServerCell.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

namespace {

constexpr size_t kGroup = 8;
constexpr Size kGroupCell{207, 58};

// Checks nothing itself; tryToChoose is the way that asks whyClosed first.
void choose(const ServerEntry& server) {
    Dispatcher::dispatchEvent(EventType::SELECT_SERVER_CHANGED, server);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kClose);
}
// `own` asks whyClosed for the short reason without the opening time. When there is a reason, the
// view stays open.
void tryToChoose(const ServerEntry& server, bool own) {
    if (const std::string why = whyClosed(server.name, own); !why.empty()) LoginController::notice(why);
    else choose(server);
}

/// The entries that the device remembers, in that order.
std::vector<ServerEntry> recentOf(const std::vector<ServerEntry>& servers) {
    // The outer loop runs over the names, which gives the order of the device and not that of the
    // list. Names that the list no longer has drop out.
    std::vector<ServerEntry> out;
    for (const std::string& name : GameUtil::getRecentServers())
        for (const ServerEntry& server : servers)
            if (server.name == name) out.push_back(server);
    return out;
}

}  // namespace

// The first group takes the remainder, after which steps of eight end exactly at the last entry:
// 19 servers give [0,3), [3,11), [11,19), and 16 give two full groups. As the newest stand in
// front, a new server changes the first groups only by shifting into them, and the old ones keep
// their members. An empty list gives no group.
std::vector<std::vector<ServerEntry>> SelectServerView::groupsOf(const std::vector<ServerEntry>& servers) {
    std::vector<std::vector<ServerEntry>> out;
    for (size_t from = 0, to = servers.size() % kGroup ? servers.size() % kGroup : kGroup; from < servers.size();
         from = to, to += kGroup)
        out.emplace_back(servers.begin() + std::ptrdiff_t(from), servers.begin() + std::ptrdiff_t(to));
    return out;
}

// Counts down, because index 0 is the newest group. With 19 servers there are 3 groups: index 0
// has last = 24, cut to 19, so 17 to 19; index 1 gives 9 to 16. `index` must be below the number
// of groups, or the unsigned arithmetic wraps.
std::string SelectServerView::groupLabel(size_t servers, size_t index) {
    const size_t groups = (servers + kGroup - 1) / kGroup, last = (groups - index) * kGroup;
    return std::to_string(last - kGroup + 1) + "—" + std::to_string(std::min(last, servers)) + "服";
}

SelectServerView::SelectServerView() {
    addChild(ui::newLayer({4000, 3000}, ui::color::veil), Vec2{-1500, -1200}, -1);
    window_ = addChild(ui::newSpr("#selectServer/bg.png"), getBox().center());
    auto close = ui::newCloseButton();
    close->onClick([this] { onCloseClickedHandler(); });
    Layout("SelectServerView").add(window_, std::move(close), "close_btn", {0.5f, 0.5f});
    Layout("SelectServerView").add(window_, ui::newPage({630, 448}), "page");
    // Holds what updateView throws away and rebuilds; the close button and the page stay on
    // window_.
    content_ = window_->addChild(ui::newNode(window_->getContentSize()));
}

void SelectServerView::onEnter() {
    bindCloseKey();
    updateView();
    Dispatcher::addEventListener(scope, EventType::UPDATE_SELECT_SERVER_VIEW, [this] { updateView(); });
}

void SelectServerView::onCloseClickedHandler() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kClose);
}

void SelectServerView::updateView() {
    content_->removeAllChildren();
    // These pointed into the children just removed. showGrid would call removeSelf on the old
    // grid, and showGroup and search test ownLight_ before they use it.
    grid_ = groupList_ = nullptr;
    ownLight_ = nullptr;
    // No group counts as shown, so showGroup does not take the next click for a repeated one.
    group_ = -1;
    const auto& servers = ServerList::getCurrent().servers;
    groups_ = groupsOf(servers);
    if (groups_.empty()) return;
    Layout layout("SelectServerView");

    const auto recent = recentOf(servers);
    hasRecent_ = !recent.empty();
    if (hasRecent_) {
        layout.add(content_, ui::newLabel("最近登录", {.size = 20, .color = ui::color::def, .stroke = 2}), "lastTitle",
                   {0, 0.5f});
        auto last = ui::newHotArea(ServerCell::kSize);
        last->addChild(std::make_unique<ServerCell>())
            ->show(recent.front(), recent.front().name == servers.front().name);
        // The handler keeps its own copy, since `recent` ends with this method.
        last->onClick([server = recent.front()] { choose(server); });
        layout.add(content_, std::move(last), "scdlfwq2", {0, 0.5f});
    }
    // Asks for remembered names, not for `recent`: the button is there even if none of those
    // servers is in the list, and showGrid then leaves the page empty.
    const bool hasOwn = !GameUtil::getRecentServers().empty();
    if (hasOwn) {
        auto own = ui::newCustomButton({"#selectServer/serverbtn.png"}, "已有角色", 20);
        ownLight_ = own->addChild(ui::newSpr("#selectServer/light.png"), own->getBox().center(), -1);
        ownLight_->setVisible(false);
        own->onClick([this] { showOwn(); });
        layout.add(content_, std::move(own), "ownBtn", {0.5f, 0.5f});
    }
    // Copied into the cells' callback, which runs after this method has returned.
    const size_t total = servers.size();
    auto groups = ui::newSimpleTableview(
        {.count = int(groups_.size()), .viewSize = {207, hasOwn ? 384.f : 434.f}, .cellSize = kGroupCell},
        [] {
            auto cell = ui::newNode(kGroupCell);
            cell->addChild(ui::newSpr("#selectServer/serverbtn.png"), cell->getBox().center());
            Node* light = cell->addChild(ui::newSpr("#selectServer/light.png"), cell->getBox().center(), 1);
            // The tags are how the two callbacks below find their node: 1 the light, 2 the label.
            light->setTag(1);
            light->setVisible(false);
            cell->addChild(ui::newLabel("", {.size = 20, .color = ui::color::white, .stroke = 2}),
                           cell->getBox().center(), 2)
                ->setTag(2);
            return cell;
        },
        [total](Node& cell, int i) {
            // The table counts its items from 1, groupLabel from 0. showGroup and the grid take
            // off one in the same way.
            static_cast<Label*>(cell.getChildByTag(2))->setString(groupLabel(total, size_t(i) - 1));
        },
        [](Node& cell, bool on) { cell.getChildByTag(1)->setVisible(on); });
    groups->setSelectItemHandler([this](int i) { showGroup(i); });
    groupList_ = layout.add(content_, std::move(groups), "groups");
    if (GameGlobal().isDebug || LoginController::isNeedConsiderStatus()) buildSearch();
}

/// Developers have hundreds of servers.
void SelectServerView::buildSearch() {
    Layout layout("SelectServerView");
    EditBox* box =
        layout.add(content_, ui::newEditBox({.size = {320, 44}, .placeholder = "输入服务器名", .fontSize = 20}), "edit",
                   {0.5f, 0.5f});
    // showGrid looks for this name to decide whether the grid must leave room for the search.
    box->setName("search");
    layout.add(content_, ui::newBlueButton("服务器搜索", {160, 46}), "searchBtn", {0.5f, 0.5f})->onClick([this, box] {
        search(box->getString());
    });
}

void SelectServerView::search(const std::string& text) {
    if (text.empty()) return LoginController::notice("请输入搜索内容");
    std::vector<ServerEntry> found = ServerList::getCurrent().servers;
    std::erase_if(found,
                  [&](const ServerEntry& server) { return server.name.find(trimmed(text)) == std::string::npos; });
    // Returns before anything is touched, so the grid shown until now stays.
    if (found.empty()) return LoginController::notice("没有搜索到相应服务器");
    // Forgets the group, so that a click on the same one brings it back after the search.
    group_ = -1;
    groupList_->removeCurHighlight();
    if (ownLight_) ownLight_->setVisible(false);
    // Compares the times as text, which puts the newest first when they are written year first
    // with leading zeros. Equal times keep their order.
    std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.time > b.time; });
    showGrid(std::move(found), List::Found);
}

void SelectServerView::showGroup(int index) {
    if (index == group_) return;
    group_ = index;
    if (ownLight_) ownLight_->setVisible(false);
    showGrid(groups_[size_t(index) - 1], List::Group);
}

// Needs ownLight_; the button that calls this is made together with it.
void SelectServerView::showOwn() {
    group_ = -1;
    groupList_->removeCurHighlight();
    ownLight_->setVisible(true);
    showGrid(recentOf(ServerList::getCurrent().servers), List::Own);
}

void SelectServerView::showGrid(std::vector<ServerEntry> servers, List list) {
    // Goes even when the new list is empty, so no servers of the former choice stay behind.
    if (grid_) grid_->removeSelf();
    grid_ = nullptr;
    if (servers.empty()) return;
    const std::string newest = ServerList::getCurrent().servers.front().name;
    // Shared by the callbacks that fill the cells and handle the clicks; both outlive this call
    // and must count in the same list.
    const auto shown = std::make_shared<std::vector<ServerEntry>>(std::move(servers));
    const auto heroes = std::make_shared<std::vector<GameUtil::HeroRecord>>(GameUtil::getAllServerHeroInfo());
    // eight fill what he played last and the search leave of the page
    const Vec2 place = Layout("SelectServerView").at(content_->getChildByName("search") ? "tableView" : "wholeTable");
    // The plate of the last server takes 64 off the top. With place.y = 20, for example, 388
    // remain: four rows of 97 with plates 83 high, so a full group of eight fits without
    // scrolling.
    const float height = (hasRecent_ ? 408.f : 472.f) - place.y;
    const Size cellSize{298, height / (kGroup / 2)}, server{ServerCell::kSize.width, cellSize.height - 14};
    auto grid = ui::newSimpleTableview(
        {.count = int(shown->size()),
         .viewSize = {2 * cellSize.width, height},
         .cellSize = cellSize,
         .columns = 2,
         .selected = 0},
        [cellSize, size = server] {
            auto cell = ui::newNode(cellSize);
            auto server = std::make_unique<ServerCell>(size);
            server->setAnchorPoint({0.5f, 0.5f});
            cell->addChild(std::move(server), cell->getBox().center(), 0);
            return cell;
        },
        [=](Node& cell, int i) {
            // Relies on the plate being the first child, as the callback above adds it.
            auto& server = static_cast<ServerCell&>(*cell.getChildren().front());
            const ServerEntry& entry = (*shown)[size_t(i) - 1];
            if (list == List::Own) server.showHero(entry, *heroes);
            else if (list == List::Found) server.showFound(entry, entry.name == newest);
            else server.show(entry, entry.name == newest);
            // Unfolds from the middle line, which needs the centred anchor set above.
            server.setScale(1, 0);
            server.runAction(action::scaleTo(0.3f, 1, 1));
        });
    // Only the list of a group gives the full opening time as the reason; the other two give the
    // short one.
    grid->setSelectItemHandler([shown, list](int i) { tryToChoose((*shown)[size_t(i) - 1], list != List::Group); });
    grid_ = content_->addChild(std::move(grid), place);
}
