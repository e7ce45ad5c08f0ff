// 行会领地, 运送物资: the guilds' own land, and the supply cart that leaves from there.
#include "engine/base/Singleton.h"
#include "gameconfig/family_yunsong.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/familyMap/FamilyMapModel.h"
#include "gamecore/modules/familyMap/FamilyMapView.h"
#include "gamecore/modules/familyMap/FamilyYunSongViews.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILYMAP_VIEW{"OPEN_CLOSE_FAMILYMAP_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILYMAP_TASK_VIEW{"OPEN_CLOSE_FAMILYMAP_TASK_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILYMAP_TASK_FINISH_VIEW{"OPEN_CLOSE_FAMILYMAP_TASK_FINISH_VIEW"};
}  // namespace EventType

// The land is both what the stage shows and where the red button leads.
static constexpr int kLand = 67001, kKeeper = 10000310;

FamilyMapView::FamilyMapView() : BasePanel({.style = 2, .size = {640, 440}, .title = "行会地图"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
    Stage* land = addChild(make<Stage>(Size{inner.width - 24, 224}, Stage::Hall::Empty),
                           {inner.center().x, inner.top() - 122}, -2);
    land->showLand(kLand);
    // Without a row for the keeper the panel still opens, just without his words.
    if (const auto* keeper = gameconfig::npcBaseVo[kKeeper])
        addChild(make<HtmlLabel>(std::string(keeper->content),
                                 HtmlLabel::Options{.width = inner.width - 60, .fontSize = 21, .centered = true}),
                 {inner.center().x, inner.y + 110})
            ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newBlueButton("行会诛魔"), {inner.center().x - 90, inner.y + 44})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW, kOpen);
    });
    // If the map has no row the tap does nothing and the panel stays; otherwise the journey starts
    // at the map's liveMapX and liveMapY and the panel closes.
    addChild(ui::newRedButton("立即前往"), {inner.center().x + 90, inner.y + 44})->onClick([this] {
        const auto* map = gameconfig::mapClientVO[kLand];
        if (!map) return;
        SceneModule::startChangeMap(kLand, map->liveMapX, map->liveMapY);
        onCloseClickedHandler();
    });
}

namespace {

// Outlives the single message, so that cartTold() can tell whether the panel is already up.
struct Tracking {
    Ref<FamilyMapYunSongTaskInfoView> panel;
};
FamilyMapModel& model() { return FamilyMapModel::getInstance(); }

// The one way in for a new state of the cart: the server's message, a lost connection and the
// SHOW_VIEW entries all come through here. It stores the state, tells the observers, then brings
// the tracker row and the panel in line.
void cartTold(const m_family_yabiao_info_toc& m) {
    const auto before = std::exchange(model().cart, m);  // on the way it is told each second
    model().modelChanged(&FamilyMapModel::cart);
    // The row depends on the trips left, the arrival and whether there is an end time, not on its
    // value. An end time going from 0 to 500 rebuilds the rows, from 500 to 501 doesn't, and
    // neither does a new position.
    if (before.remain_times != m.remain_times || before.has_arrived != m.has_arrived || !before.end_time != !m.end_time)
        TrackerRows::changed();
    auto& panel = singleton<Tracking>().panel;
    // The panel stands just while the cart is under way. Testing the kept reference first means
    // that repeated messages don't add a second one.
    if (!model().isUnderWay() && panel) panel->removeSelf();
    if (model().isUnderWay() && !panel)
        panel = LayerManager().uiLayer->addChild(make<FamilyMapYunSongTaskInfoView>(), 11);
}
/// To who sends it, then beside it, then to who waits for it.
std::vector<TrackerRow> trackerRow() {
    constexpr int kCarter = 10000311;
    const auto& rules = *gameconfig::family_yunsong[1];
    const auto& cart = model().cart;
    const bool isUnderWay = model().isUnderWay();
    // An empty list means no row. With no trips left the row still stays while the last cart is
    // under way, or he would lose the link to it.
    if (!myRole().base.family_id || FamilyModel::getInstance().family_info.level < rules.family_level ||
        myRole().attr.grade < rules.level || (!isUnderWay && cart.remain_times <= 0))
        return {};
    // The title counts the trips done, not those left: with 3 allowed and 2 left it passes 1 out
    // of 3. The link on the way doesn't walk by itself; it sets follows, and the panel's tick()
    // does the leading.
    return {{.title = TrackerRows::title("[日常]", "行会镖车", "护送", "物资车",
                                         TrackerRows::outOf(rules.time - cart.remain_times, rules.time)),
             .link = !isUnderWay        ? TrackerLink::toNpc(kCarter)
                     : cart.has_arrived ? TrackerLink::toNpc(FamilyMapModel::kTaker)
                                        : TrackerLink::doing([] { model().follows = true; })}};
}

// Guards the panel for the reward: without an arrived cart it stays shut, and he is told whether
// his cart is still coming or he has none.
bool hasArrived(const OpenClose&) {
    if (model().cart.has_arrived) return true;
    NotifyOnScreen::add(model().isUnderWay() ? "物资车还在路上" : "您没有护送物资车");
    return false;
}

}  // namespace

MODULE(familyMap) {
    using namespace EventType;
    PanelManager::opens<FamilyMapView>(OPEN_CLOSE_FAMILYMAP_VIEW);
    PanelManager::opens<FamilyYunSongTaskView>(OPEN_CLOSE_FAMILYMAP_TASK_VIEW);
    PanelManager::opens<FamilyYunSongTaskFinsihView>(OPEN_CLOSE_FAMILYMAP_TASK_FINISH_VIEW, {.may = hasArrived});
    Unasked::busyWhile([] { return model().isUnderWay(); });
    constexpr int kPlace = TrackerRows::Activities + 13;  // below what pays more
    TrackerRows::provide(kPlace, trackerRow);
    // Remembers the level last seen, and as a Scope it holds the listener below.
    struct Guild : Scope {
        int level = 0;
    };
    FamilyModel::getInstance().registerModelChanged(singleton<Guild>(), &FamilyModel::family_info, [] {
        const int level = FamilyModel::getInstance().family_info.level;
        // family_info also changes for other reasons, but the row needs its level: 2 to 3 rebuilds
        // the rows, 3 to 3 leaves them.
        if (std::exchange(singleton<Guild>().level, level) != level) TrackerRows::changed();
    });
    // An empty message stands for no cart, so a lost connection takes the panel away by the usual
    // path instead of leaving an old cart on show.
    Dispatcher::addEventListener(SCENE_NET_CONNECTED, [](bool connected) {
        if (!connected) cartTold({});
    });
    ProtoManager::addListenServer(cartTold);
    // The content of the answer isn't read; its coming is enough to close the panel he set out
    // from.
    ProtoManager::addListenServer(
        [](const m_family_yabiao_do_toc&) { Dispatcher::dispatchEvent(OPEN_CLOSE_FAMILYMAP_TASK_VIEW, kClose); });
}

SHOW_VIEW(FamilyMapView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILYMAP_VIEW, kOpen); }

// Level and grade are set before cartTold(), because that may rebuild the tracker rows, which read
// both. The end time ahead makes cartTold() put up the panel by itself.
static void beGuard(bool hasArrived = true) {
    FamilyModel::getInstance().family_info.level = 6;
    myRole().attr.grade = 2;
    cartTold({.remain_times = 2,
              .end_time = GameGlobal().serverTime + 245,
              .has_arrived = hasArrived,
              .map_id = 51002,
              .x = 101,
              .y = 76});
}
SHOW_VIEW(FamilyYunSongTaskView) {
    beGuard();
    // Without an end time this takes down the panel that beGuard() has just put up, while level
    // and grade stay as set.
    cartTold({.remain_times = 2});  // none is on its way yet
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILYMAP_TASK_VIEW, kOpen);
}
// Needs the arrived cart that beGuard() gives by default, or hasArrived() would refuse to open the
// panel.
SHOW_VIEW(FamilyYunSongTaskFinsihView) {
    beGuard();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILYMAP_TASK_FINISH_VIEW, kOpen);
}
SHOW_VIEW(FamilyMapYunSongTaskInfoView) { beGuard(); }
SHOW_VIEW(FamilyMapYunSongTaskInfoViewAhead) {  // he went on without it
    beGuard(false);
    // Has to follow beGuard(): the new panel sets follows to true on entering and would undo an
    // earlier false.
    model().follows = false;
}
