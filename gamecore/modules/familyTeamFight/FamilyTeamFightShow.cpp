#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightEvents.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

using Model = FamilyTeamFightModel;
static Model& model() { return Model::getInstance(); }

SHOW_VIEW(FamilyTeamManagerView) {
    myRole().attr.grade = 2;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW, kOpen);
}
SHOW_VIEW(FamilyTeamEntryView) {
    myRole().attr.grade = 19;
    model().panel = {.grade_min = 19,
                     .grade_max = 21,
                     .member_info = {{"慕容剑心五六七", true, true, true},
                                     {"剑舞红尘", false, true, true},
                                     {"逍遥散人", true, false, true},
                                     {"墨染青衣", true, true, false}}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW, kOpen);
}
SHOW_VIEW(FamilyTeamInfoView) {
    model().family_zhumo_mission = {.has_task = true,
                                    .map_id = 730001,
                                    .tx = 124,
                                    .ty = 136,
                                    .monster_id = 5,
                                    .times = 1,
                                    .max_times = 3,
                                    .is_leader = true,
                                    .family_level = 6};
    MapPanels::showFor(GameGlobal().map.mapId = kCity);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(FamilyTeamFBInfoView) {
    model().fight = {.monster = 64001101};
    ViewRegistry::standsAt = {24, 24};
    MapPanels::showFor(GameGlobal().map.mapId = Model::kMap);
    MapTime::set(GameGlobal().serverTime + 754);
}
