// 魔王降临: the demon that a treasure map woke.
#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/treasureFB/TreasureFBBossView.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureFB/TreasureFBMsgView.h"
#include "gamecore/modules/treasureFB/TreasureFBTeamView.h"
#include "gamecore/scene/MapThings.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"

using namespace EventType;

namespace {

constexpr int kEntrance = 90000101;  // what stands open on the map above
TreasureFBModel& model() { return TreasureFBModel::getInstance(); }

void demonRaised(const m_treasure_map_demon_toc& m) {
    model().bossInfo = m;
    Dispatcher::dispatchEvent(OPEN_CLOSE_TREASUREFBBOSS_VIEW, OpenClose{.close = !m.monster_id});
}

void entered(const m_treasure_map_enter_toc& m) {
    model().result = {};
    model().setModel(&TreasureFBModel::fbInfo, m, true);
    MapTime::set(m.end_time);
    Dispatcher::dispatchEvent(OPEN_CLOSE_TREASUREFBTEAM_VIEW, DemonTeam{kClose});
}

void fightResult(const m_treasure_map_challenge_result_toc& m) {
    enum { State, Closes };
    if (m.type == Closes) TreasureFBCountDownTimeView::show(m.exit_time);
    if (m.type == State) model().setModel(&TreasureFBModel::result, m, true);
}

struct Called {
    Ref<> dialog;
};
void askToFollow(const m_treasure_map_gather_toc& m) {
    const auto go = [m] {
        if (GameUtil::isCopyFBMap()) NotifyOnScreen::add("副本中无法进行传送");
        else SceneModule::startChangeMap(m.map_id, m.tx, m.ty);
    };
    singleton<Called>().dialog = ui::createAlertView(
        {.btns = {{}, {"", go}},
         .text = "队长召唤您前往" + GameUtil::getMapName(m.map_id) + "，是否进行传送？（本次传送无需飞鞋）",
         .alertTag = "treasureFBCallTeammate",
         .silence = AlertView::Silence::Ignore});
}
void leaderCalls(const m_treasure_map_gather_toc& m) {
    if (Node* last = singleton<Called>().dialog.get()) last->removeSelf();  // he calls again
    Unasked::personAsks(
        "leaderCalls", [m] { askToFollow(m); }, [] { return myRole().base.team_id != 0; });
}

}  // namespace

MODULE(treasureDemon) {
    PanelManager::opens<TreasureFBBossView>(OPEN_CLOSE_TREASUREFBBOSS_VIEW);
    PanelManager::opens<TreasureFBTeamView>(OPEN_CLOSE_TREASUREFBTEAM_VIEW);
    MapPanels::provide<TreasureFBMsgView>(TreasureFBModel::kMap, TreasureFBModel::kMap);
    WaysOut::add({.first = TreasureFBModel::kMap,
                  .last = TreasureFBModel::kMap,
                  .leave = WaysOut::quitCopy,
                  .hasTeam = false,
                  .revives = true});
    MapThings::provide(kEntrance, kEntrance, [](int64_t id) {
        DemonTeam where;
        where.id = id;
        Dispatcher::dispatchEvent(OPEN_CLOSE_TREASUREFBTEAM_VIEW, where);
    });
    ProtoManager::addListenServer(demonRaised);
    ProtoManager::addListenServer(entered);
    ProtoManager::addListenServer(fightResult);
    ProtoManager::addListenServer(leaderCalls);
    ProtoManager::addListenServer([](const m_treasure_map_zhaomu_toc&) {});
    Dispatcher::addEventListener(CHANGED_MAP, [] {
        if (GameGlobal().map.mapId == TreasureFBModel::kMap) return;
        TreasureFBCountDownTimeView::clear();
        model().result = {};  // or the next den would be left when the last one closes
    });
}
