// 传送石: places to come back to.
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/transferStone/TransferStoneEvents.h"
#include "gamecore/modules/transferStone/TransferStoneView.h"

// Using the item and opening the window are joined by one event alone, so other code can open the
// same window without a stone.
MODULE(transferStone) {
    ItemUse::opens(EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW, {.items = {23900001}});
    PanelManager::opens<TransferStoneView>(EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW);
}
