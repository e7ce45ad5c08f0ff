#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(TreasureFBMapView) {
    constexpr int kMap = 29400001;
    p_goods map{.id = 9, .typeid_ = kMap, .num = 1, .bagid = 1, .position = 1, .name = "藏宝图"};
    map.trearure_pos = p_tile{51002, 48, 61};
    BagModel::getInstance().addGoods(map, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBMAP_VIEW, ItemWindow{kOpen, map.id, kMap});
}
