/*
 * Sets up sample states in which the suit windows can be looked at. Three of the four views share
 * open(), which fills the role and the bag before it dispatches the event that opens the window;
 * the fourth needs only sex and category and pushes its panel directly.
 */
#include "gameconfig/equipShenHua.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/suit/SuitController.h"
#include "gamecore/modules/suit/SuitPreviewView.h"
#include "gamecore/ui/ViewRegistry.h"

/// Ten worn pieces of a hero of the ninth rebirth.
static void open(int level) {
    constexpr int kWorn[][2] = {{101, 1011014}, {102, 1021014}, {103, 1031012}, {104, 1041012}, {105, 1051012},
                                {106, 1061012}, {107, 1071012}, {108, 1081012}, {109, 1091012}, {110, 1101012}};
    myRole().attr = {.level = 80, .category = 1, .grade = 9};
    GameGlobal().isMerge = true;
    for (const auto& [slot, type] : kWorn) {
        const auto* row = gameconfig::equipShenHua[type];
        const int top = row ? row->shenhua_level : 0;
        p_goods worn{.id = slot, .typeid_ = type, .num = 1, .loadposition = slot, .type = slot};
        // Negative puts the piece at the top of its row, zero leaves it at zero, and a positive
        // level spreads the pieces: with 3, slot 101 aims at 5, slot 102 at 3 and slot 103 at 4,
        // each capped by its top.
        worn.shenhua_level = level < 0 ? top : level ? std::min(top, level + slot % 3) : 0;
        worn.name = gameconfig::itemVO[type]->name;
        myRole().loadEquip(worn);
    }
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    bag.addGoods(p_goods{.id = 900, .typeid_ = 20000631, .num = 45, .bagid = 1, .position = 1}, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen);
}
SHOW_VIEW(SuitView) { open(3); }
SHOW_VIEW(SuitViewAtTheTop) { open(-1); }
SHOW_VIEW(SuitViewAtTheBeginning) { open(0); }
SHOW_VIEW(SuitPreviewView) {
    myRole().base.sex = 1, myRole().attr.category = 2;
    PanelManager::push(make<SuitPreviewView>());
}
