/*
 * Opens the transfer window in a fixed state; map and level are set first because the window
 * builds its places from them at once.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/transferStone/TransferStoneEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(TransferStoneView) {
    GameGlobal().map.mapId = kCity;
    myRole().attr.level = 82;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW, ItemWindow{});
}
