#pragma once
#include <cstdint>

#include "gamecore/modules/recharge/RechargeEvents.h"

/// How far an order of gold has come. It ends with QQGOLD_SHOP_BUY_SUCCESS, GOLD_NOT_BOUGHT, or gold from the server.
namespace EventType {
inline constexpr Event<GoldBuy> GOLD_ORDERED{"GOLD_ORDERED"};        // it has left
inline constexpr Event<int64_t> GOLD_BEING_PAID{"GOLD_BEING_PAID"};  // that much: the publisher takes the money
}  // namespace EventType
