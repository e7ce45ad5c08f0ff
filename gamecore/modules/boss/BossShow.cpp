/*
 * Registers previews of the boss views, each with just enough state for its view to have something
 * to show. The state is set before the event is sent, because a view such as BossRebornView reads
 * it while it is built.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void die(int reliveType) {
    // None of the maps that BossRebornView treats apart, so the choices are there.
    GameGlobal().map.mapId = 51002;
    BossModel::getInstance().nReliveType = reliveType;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kOpen);
}

SHOW_VIEW(BossRebornView) { die(1); }
SHOW_VIEW(BossRebornViewAtHomeOnly) { die(2); }
SHOW_VIEW(WorldBossView) {
    myRole().attr.level = 80;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WORLD_BOSS_FB_VIEW, kOpen);
}
SHOW_VIEW(WorldBossViewOfGuild) {
    myRole().base.family_id = 7;
    myRole().attr.level = 80;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WORLD_BOSS_FB_VIEW, OpenClose{.index = 2});
}
SHOW_VIEW(HeroTrialView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HERO_TRIAL_VIEW, kOpen); }
SHOW_VIEW(HeroTrialViewOfQuest) {
    MissionModel::getInstance().initMissionList({{.id = 20000130, .current_status = 4}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HERO_TRIAL_VIEW, kOpen);
}
SHOW_VIEW(BossView) {
    GameGlobal().map.mapId = 830003;
    // Three entries make the rows show levels instead of a count; the one with 0 alive reads as
    // killed.
    BossModel::getInstance().bosses = {
        {83000301, "焚天魔龙", 1, 1}, {83000302, "赤焰督军", 0, 1}, {83000303, "焦土巨蜥", 1, 1}};
    MapPanels::showFor(830003);
    // 754 seconds from now, so the clock starts at 12 minutes 34 seconds.
    MapTime::set(GameGlobal().serverTime + 754);
}
