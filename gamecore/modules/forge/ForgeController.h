#pragma once
#include <cstdint>
#include <vector>

#include "gamecore/modules/forge/ForgeModel.h"

/// Asks the server for everything that is forged, and tells what came of it. Money and material are the server's to
/// check: what is short shows red, and the refusal is told.
namespace ForgeController {
void sendEquipSlotFoster(ForgeModel::Kind kind, int slot);
/// Every recipe of the game is made here; ITEM_COMPOSE_SUCC tells of success.
void sendCastingRequest(int composeId, int number);
void openRecipe(int itemType);  // of that item, in the forge
void sendInheritRequest(const GoodsModel& source, const GoodsModel& target);
void sendSmelting(int64_t target, int64_t cost);
void setGem(int64_t equip, int64_t gem, int pos);  // equipment in the bag
void takeGemOut(int64_t equip, int pos);
void askBoundGems(int64_t equip);  // the model hears which of its sockets hold them
void recycleGems(std::vector<int64_t> ids);
void sendTiPin(int64_t equip);
void sendTiPinRestore(int64_t equip);
}  // namespace ForgeController
