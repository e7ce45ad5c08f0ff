#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wuHun/WuHunView.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int tab, int step, int grade) {
    myRole().attr = {.level = 80, .category = 1, .grade = 12};
    PlayerFacts::getInstance().silver = 5000000;
    constexpr int kWorn[][2] = {{188, 1880003}, {189, 1890001}, {190, 1900010}, {192, 1920008}};
    for (const auto& [slot, type] : kWorn) {
        p_goods worn{.id = slot, .typeid_ = type, .num = 1, .loadposition = slot};
        worn.wuhun_level = slot == 190 ? step : slot % 10 * 6;
        worn.wuhun_class = slot == 190 ? grade : 0;
        myRole().loadEquip(worn);
    }
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    bag.addGoods(p_goods{.id = 900, .typeid_ = 20000636, .num = 45, .bagid = 1, .position = 1}, {.quiet = true});
    OpenClose what;
    what.index = tab;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WUHUN_VIEW, what);
}
SHOW_VIEW(WuHunView) { open(3, 27, 0); }
SHOW_VIEW(WuHunViewAtTheTop) { open(1, 60, 2); }
