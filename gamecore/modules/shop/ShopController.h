#pragma once
#include <cstdint>
#include <functional>

struct m_shop_items_toc;

/// Buying and buying back; also for the other features that sell something. What a shop answers comes as the events in
/// ShopEvents.h.
namespace ShopController {
void requestShopItems(int shopId);
void buyGoodsHandler(int shopId, int goodsId, int num, bool isDiscount = false);
void requestBuyBackGoods(int64_t id);
/// A feature shows these shops itself. Unless it hears refusals, the player reads them here:
///     MODULE(theme) { ShopController::shownBy(7002, 7002, stocked); }
void shownBy(int first, int last, std::function<void(const m_shop_items_toc&)> show, bool hearsRefusals = false);
}  // namespace ShopController
