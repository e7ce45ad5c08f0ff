// 传送石: places to come back to.
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/transferStone/TransferStoneView.h"

MODULE(transferStone) { PanelManager::opens<TransferStoneView>(EventType::OPEN_CLOSE_TRANSFER_STONE_VIEW); }
