// The bloodline before its first level, on the way, and at its end.
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bloodSystem/BloodSystemModel.h"
#include "gamecore/modules/bloodSystem/BloodSystemView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// The model is written directly, without telling observers, since the window is opened last and
// reads it on entering.
static void openAt(int level) {
    myRole().attr = {.level = 90, .category = 1};
    BloodSystemModel::getInstance().level = level;
    BloodSystemModel::getInstance().isTold = true;
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    // The goods go with the level: 18 puts three pieces of 21000019 into the bag.
    bag.addGoods({.id = 1, .typeid_ = 21000001 + level, .num = 3, .bagid = 1, .position = 1}, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BLOOD_SYSTEM_VIEW, kOpen);
}
SHOW_VIEW(BloodSystemView) { openAt(18); }
SHOW_VIEW(BloodSystemViewAtTheStart) { openAt(0); }
// Level 31 belongs to the last race: (31 - 1) / 5 = 6, counted from 0.
SHOW_VIEW(BloodSystemViewAtTheTop) { openAt(31); }
