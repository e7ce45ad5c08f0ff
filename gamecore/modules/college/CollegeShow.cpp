// The college before the first star, on the way, and at its end.
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/college/CollegeEvents.h"
#include "gamecore/modules/college/CollegeModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Gives the four types different essence: 640 becomes 640, 320, 213 and 160, so one view can show
// enough beside too little. Silver is set in both RoleModel and PlayerFacts to keep the two alike.
static void openAt(int stage, int star, int64_t essence, int level) {
    myRole().attr = {.level = level, .category = 1, .silver_bind = 300'000};
    PlayerFacts::getInstance().silver_bind = 300'000;
    for (int type = CollegeModel::kFirst; type <= CollegeModel::kLast; ++type)
        CollegeModel::getInstance().info[type] = {type, stage, star, essence / (type - 600)};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_COLLEGE_VIEW, OpenClose{.index = 1});
}
SHOW_VIEW(CollegeView) { openAt(8, 6, 640, 62); }
// Place 0: no current row, just a next one.
SHOW_VIEW(CollegeViewOfANewcomer) { openAt(1, 0, 100, 22); }
// Stage 15 with star 10 is place 150, where the show expects no next row.
SHOW_VIEW(CollegeViewAtTheTop) { openAt(15, 10, 340, 120); }
