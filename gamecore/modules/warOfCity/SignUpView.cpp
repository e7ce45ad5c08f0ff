/*
 * Builds two windows of the siege. The first takes its person, words and buttons from one row of a
 * table, chosen by the index it is opened with: a row with a way leads to a map, one without it
 * offers the sign-up list and the sign-up itself. The second shows the guilds held by
 * WarOfCityModel, asks the server for them when it opens and rebuilds itself when they change.
 */
#include "gamecore/modules/warOfCity/SignUpView.h"

#include "gameconfig/activity.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/NameSign.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {
// Without a way there is no map to enter, and the window gets the two sign-up buttons instead of
// the green one.
struct Guard {
    const char *title, *words, *person;
    const char* way = nullptr;
    int map = 0;
};
constexpr Guard kGuards[] = {{"攻城战使者", "想要申请攻城，请找我。", "n007"},
                             {"皇宫守卫", "誓死守卫皇宫。", "n002", "进入皇宫", 10532},
                             {"竞技场", "竞技场可以随意切磋哦", "n011", "进  入", 66002}};
/// One that will storm the gate, under its own banner.
struct GuildRow : Node {
    explicit GuildRow(Size size) : Node(size) {
        const Vec2 middle = getBox().center();
        addChild(ui::new9Spr("#common/celBg1_1.png", size), middle);
        sign = addChild(make<NameSign>(NameSign::Kind::Guild), {40, middle.y});
        name = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), {76, middle.y});
        name->setAnchorPoint({0, 0.5f});
    }
    void show(const std::string& guild) {
        name->setString(guild);
        sign->show(guild);
    }
    NameSign* sign;
    Label* name;
};
// Styles count from 1, the table from 0. An index out of range takes the nearest row: 0 becomes 1
// and gives the envoy, 9 becomes 3 and gives the arena.
const Guard& guardOf(int style) { return kGuards[std::clamp(style, 1, int(std::size(kGuards))) - 1]; }
}  // namespace

SignUpView::SignUpView(const OpenClose& asked)
    : BasePanel({.style = 2, .size = {660, 350}, .title = guardOf(asked.index).title}) {
    const Guard& guard = guardOf(asked.index);
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    const Size room{190, inner.height - 16};
    addChild(make<Stage>(room), {inner.x + 8 + room.width / 2, inner.center().y}, -1)->showPerson(guard.person);
    // Halfway between the stage's right edge and the page's: with an inner width of 620 that is
    // (198 + 620) / 2 = 409 from the left, not 310.
    const float middle = inner.x + (8 + room.width + inner.width) / 2;
    addChild(ui::new9Spr("#common/smallBj.png", {inner.width - room.width - 40, 96}), {middle, inner.top() - 84}, -1);
    addChild(ui::newLabel(guard.words, {.size = 24, .color = ui::color::def}), {middle, inner.top() - 84});
    constexpr int kPalace = 10532, kSiege = 2;
    // Only the palace guard tells when the siege is, and only if the activity table has a row for
    // it; the hours come from that row.
    if (const auto* siege = gameconfig::activity[kSiege]; siege && guard.map == kPalace) {
        const std::string when = Schedule::text(siege->startTime, siege->endTime);
        const TextStyle style{.size = 20, .color = ui::color::plain};
        addChild(ui::newLabel("城主的殿堂，平日空无一人", style), {middle, inner.y + 132});
        addChild(ui::newLabel("攻城战（" + when + "）决出新城主", style), {middle, inner.y + 104});
    }
    const auto button = [&](Owned<UIButton> made, float x, std::function<void()> act) {
        addChild(std::move(made), {middle + x, inner.y + 52})->setCoolingTime(1)->onClick(std::move(act));
    };
    if (guard.way) {
        button(ui::newGreenButton(guard.way), 0, [this, map = guard.map] {
            // The landing tile comes from the map's own row. Without a row no journey starts, yet
            // the window closes all the same.
            if (const auto* row = gameconfig::mapClientVO[map])
                SceneModule::startChangeMap(map, row->liveMapX, row->liveMapY);
            onCloseClickedHandler();
        });
        return;
    }
    button(ui::newBlueButton("查看报名行会", {190, 56}), -100,
           [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW, kOpen); });
    // The answer comes to siege_operate in the controller, which tells the result and on success
    // asks for the list of guilds again.
    button(ui::newRedButton("报名攻城", {190, 56}), 100,
           [] { ProtoManager::send(m_siege_operate_tos{.type = WarOfCityModel::SignUp}); });
}

void SignUpView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] {
        if (GameGlobal().map.mapId == kCity) onCloseClickedHandler();
    });
}

BaoMingLieBiaoView::BaoMingLieBiaoView() : BasePanel({.style = 2, .size = {460, 396}, .title = "报名行会"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
}

void BaoMingLieBiaoView::onEnter() {
    BasePanel::onEnter();
    // Listens before it asks, so that the answer finds the window ready to draw it.
    WarOfCityModel::getInstance().registerModelChanged(scope, &WarOfCityModel::families, [this] { refreshSoon(); });
    ProtoManager::send(m_siege_query_tos{});
}

void BaoMingLieBiaoView::refresh() {
    // The whole content hangs on one node, so removing that clears label, list or empty notice
    // alike and nothing piles up from one refresh to the next.
    if (shown_) shown_->removeSelf();
    const Rect inner = getInner();
    shown_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    const auto& families = WarOfCityModel::getInstance().families;
    if (families.empty()) {
        shown_->addChild(ui::newNothing("当前没有行会报名"), {inner.width / 2, inner.height / 2});
        return;
    }
    shown_->addChild(ui::newLabel("攻城战已报名行会：", {.size = 20, .color = ui::color::plain}),
                     {inner.width / 2, inner.height - 26});
    // Six rows with their gaps are in sight, 6 * (44 + 2) = 276 high. The same sum stands in the
    // list's position further down, so a new number of rows has to change both.
    const Size row{inner.width - 40, 44};
    shown_->addChild(ui::newSimpleTableview(
                         {.count = int(families.size()),
                          .viewSize = {row.width, 6 * (row.height + 2)},
                          .cellSize = row,
                          .gap = 2,
                          .selected = 0,
                          .scrollBar = true},
                         [row] { return make<GuildRow>(row); },
                         [](GuildRow& cell, int i) {
                             // Rows count from 1: row 1 shows families[0]. The name is read from
                             // the model when the cell is filled, not from a copy taken here.
                             cell.show(WarOfCityModel::getInstance().families[size_t(i) - 1].family_name);
                         }),
                     {20, inner.height - 48 - 6 * (row.height + 2)});
}
