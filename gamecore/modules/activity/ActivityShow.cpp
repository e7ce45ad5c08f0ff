// The hall of activities at an hour at which some go on.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/daySpecial/DaySpecialController.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// The level and the running activities 21 and 42 are set before the event goes out, so that a hall
// built by it finds them in place. The detail counts only for the calendar; the default 3 is its
// third tab.
static void open(int kind, int detail = 3) {
    myRole().attr.level = 79;
    for (const int id : {21, 42}) ActivityState::getInstance().actlist_list[id] = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{{.index = kind}, detail});
}
SHOW_VIEW(ActivityView) { open(1); }
SHOW_VIEW(ActivityDaily) { open(1, 1); }
SHOW_VIEW(ActivityLimited) { open(1, 2); }
SHOW_VIEW(ActivitySettings) { open(2); }
SHOW_VIEW(ActivityRewards) {                // on a young server
    constexpr int64_t kToday = 1750000000;  // a clock that has begun somewhere
    // Only ever moves the clock forward, and must come first, as the opening time is reckoned from
    // it: at 1750000000 the server opened at 1749827200, two days of 86400 seconds before.
    GameGlobal().serverTime = std::max(GameGlobal().serverTime, kToday);
    GameGlobal().isMerge = false;
    GameGlobal().openedTime = GameGlobal().serverTime - 2 * 86400;
    reloadOpenServerConfig(3);
    MainUIModel::getInstance().onSaveIconList({18, 20, 61});
    DaySpecialController::init();
    open(3);
}
