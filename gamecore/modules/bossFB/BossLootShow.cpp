/*
 * Brings up each window for grade bosses and diced loot with sample data. Map, coins and role are
 * set first, then the window is opened by its event or map panel; the reward window has no event
 * of its own and is pushed directly.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/bossFB/GradeBossRewardView.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void goThere() {
    GameGlobal().map.mapId = 620012;  // the longest name
    PlayerFacts::getInstance().gold_bind = 28800;
}

SHOW_VIEW(GradeBossView) {
    myRole().attr.level = 88, myRole().attr.grade = 3;
    BossFBModel::getInstance().setGradeBossInfo({.map_id = 620008, .left_times = 9});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GRADEBOSS_VIEW, kOpen);
}
SHOW_VIEW(GradeBossMsgView) {
    goThere();
    // Needs goThere() before it, because the panel is offered only if the current map has a grade
    // boss.
    MapPanels::showFor(GameGlobal().map.mapId);
    // 754 seconds are 12 minutes and 34 seconds, so each digit of the clock differs.
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(GradeBossRewardView) {
    goThere();
    // Keeps a second reward window from being stacked on one that is already open.
    if (!PanelManager::getView<GradeBossRewardView>()) PanelManager::push(make<GradeBossRewardView>());
}
SHOW_VIEW(GradeBossFinishView) {
    goThere();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GRADEBOSS_FINISH_VIEW, kOpen);
}
SHOW_VIEW(TeamBossDropView) {
    Dispatcher::dispatchEvent(
        EventType::OPEN_CLOSE_TEAM_BOSS_DROP_VIEW,
        BossLoot{kOpen, {.end_time = GameGlobal().serverTime + 3600, .roll_info = {{1, 1011016}, {2, 25100403}}}});
}
