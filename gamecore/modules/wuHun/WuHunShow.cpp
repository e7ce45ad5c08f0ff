/*
 * Opens the martial soul window for two made-up heroes, one partway through the lowest grade and
 * one with six pieces full at the highest. Each show puts the gear on through wear and then calls
 * open, which fills role, silver and bag before the event goes out.
 */
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wuHun/WuHunView.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"

// The slot serves as goods id too, so pieces in different slots do not share one.
static void wear(int slot, int type, int step, int grade) {
    p_goods worn{.id = slot, .typeid_ = type, .num = 1, .loadposition = slot};
    worn.wuhun_level = step, worn.wuhun_class = grade;
    myRole().loadEquip(worn);
}
static void open(int tab) {
    myRole().attr = {.level = 80, .category = 1, .grade = 12};
    PlayerFacts::getInstance().silver = 5000000;
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    bag.addGoods(p_goods{.id = 900, .typeid_ = 20000636, .num = 45, .bagid = 1, .position = 1}, {.quiet = true});
    OpenClose what;
    what.index = tab;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WUHUN_VIEW, what);
}
SHOW_VIEW(WuHunView) {
    for (const auto& [slot, type, step] :
         {std::tuple(188, 1880003, 48), {189, 1890001, 54}, {190, 1900010, 27}, {192, 1920008, 12}})
        wear(slot, type, step, 0);
    // Tab 3 is the page of grade 0, the grade these pieces are on.
    open(3);
}
SHOW_VIEW(WuHunViewAtTheTop) {
    constexpr int kTop = 60, kCrown = 2;
    // Slot 190, for example, gets type 190 * 10000 + 10 = 1900010.
    for (const int slot : {190, 188, 189, 191, 192, 193}) wear(slot, slot * 10000 + 10, kTop, kCrown);
    open(1);
}
