/*
 * Shows the class change window with made-up data, once without a cooling time and once with one.
 */
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiEvents.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiView.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int cooling) {
    // Role and bag are set before the window opens, so it finds them when it is built.
    myRole().attr.category = 1, myRole().attr.grade = 10;
    BagModel::getInstance().addGoods({.id = 1, .typeid_ = 21700201, .num = 2, .bagid = BagModel::kBag, .position = 1},
                                     {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHUANZHI_VIEW, ItemWindow{});
    // Must follow the event, which opens the window; before that getView has none to give.
    PanelManager::getView<ZhuanZhiView>()->fleshCollTime(cooling);
}
SHOW_VIEW(ZhuanZhiView) { open(0); }
SHOW_VIEW(ZhuanZhiViewCooling) { open(90061); }
