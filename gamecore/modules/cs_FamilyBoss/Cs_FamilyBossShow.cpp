/*
 * Puts sample data in place for two views and then brings each one up. Both bodies write shared
 * state first, such as the role, the model, the map id and the time, and show the view last, so
 * that it finds the data when it appears.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossEvents.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(Cs_FamilyBossView) {
    myRole().attr.level = 126;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CS_FAMILYBOSS_VIEW, kOpen);
}
SHOW_VIEW(Cs_FamilyBossFbView) {
    Cs_FamilyBossModel::getInstance().data = {.cur_boss = p_kv{30000802, 2}, .next_boss = p_kv{30000803, 1}};
    ViewRegistry::standsAt = {40, 40};
    // The assignment stores the map id in the global state and hands the same id to showFor, so
    // the two cannot differ.
    MapPanels::showFor(GameGlobal().map.mapId = Cs_FamilyBossModel::kMap);
    MapTime::set(GameGlobal().serverTime + 754);
}
