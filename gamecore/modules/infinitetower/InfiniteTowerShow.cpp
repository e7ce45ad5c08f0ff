/*
 * Registers sample openings of the tower's windows with invented data. openAt prepares hero and
 * model before dispatching, because the window reads both while it is built; the result samples
 * call the controller directly and so skip its check of the map.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/infinitetower/InfiniteTowerController.h"
#include "gamecore/modules/infinitetower/InfiniteTowerEvents.h"
#include "gamecore/modules/infinitetower/InfiniteTowerModel.h"
#include "gamecore/modules/infinitetower/TowerClock.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void openAt(TowerFloor cleared) {
    myRole().attr.category = 1;
    // Attack grows with the floor: 3/4 gives 260 + 55800 + 1680 = 57740, and 0/0 leaves 260.
    myRole().fight.max_attack = 260 + cleared.type * 18600 + cleared.level * 420;
    InfiniteTowerModel::getInstance().cleared = cleared;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_INFINITE_TOWER_VIEW, kOpen);
}
SHOW_VIEW(InfiniteTowerView) { openAt({3, 4}); }
SHOW_VIEW(InfiniteTowerViewAtTheFoot) { openAt({0, 0}); }
SHOW_VIEW(InfiniteTowerViewUnderTheRoof) { openAt({16, 10}); }
SHOW_VIEW(InfiniteSkillView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_INFINITE_SKILL_VIEW, TowerSkill{kOpen, 3004, false, {4, 10}});
}
SHOW_VIEW(InfiniteFBResultView) {
    myRole().attr.category = 1;
    InfiniteTowerController::showResultView({.is_win = true, .type = 12, .level = 9, .exit_time = 99});
}
SHOW_VIEW(InfiniteFBResultViewLost) {
    InfiniteTowerController::showResultView({.is_win = false, .type = 1, .level = 3, .exit_time = 99});
}
