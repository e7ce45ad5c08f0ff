// Rebirth before the first grade, on the way, and at its end.
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/realm/RealmModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Sets up the role and the model first and opens the window last, because the window reads both
// while it is built. Assigning attr as a whole resets the fields not named, so skin and
// cultivation have to follow it.
static void openAt(int grade, int level, int64_t cultivation) {
    myRole().attr = {.level = level, .exp = 30'000'000, .category = 1, .grade = grade, .silver_bind = 5'000'000};
    myRole().base.sex = 1;
    myRole().attr.skin = {.weapon = 1011010, .clothes = 1021010};
    myRole().attr.next_level_cultivation = cultivation;
    RealmModel::getInstance().remain_times = grade ? 8 : 0;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_VIEW, kOpen);
}
SHOW_VIEW(RealmView) { openAt(7, 88, 612345); }
SHOW_VIEW(RealmViewOfAMortal) { openAt(0, 79, 2800); }
SHOW_VIEW(RealmViewAtTheTop) { openAt(20, 160, 0); }
