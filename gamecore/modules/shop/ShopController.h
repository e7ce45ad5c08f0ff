#pragma once
#include <cstdint>

/// Buying and buying back; also for the other features that sell something. What a shop answers comes as the events in
/// ShopEvents.h.
namespace ShopController {
void requestShopItems(int shopId);
void buyGoodsHandler(int shopId, int goodsId, int num, bool isDiscount = false);
void requestBuyBackGoods(int64_t id);
}  // namespace ShopController
