/*
 * Names the events that open the two stone panels and announce changed essence; the last carries
 * no data, so listeners reread amounts.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_GOD_STONE_VIEW{"OPEN_CLOSE_GOD_STONE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_GOODS_EXCHANGE_STONE_VIEW{"OPEN_CLOSE_GOODS_EXCHANGE_STONE_VIEW"};
inline constexpr Event<> GOD_ESSENCE_CHANGED{"GOD_ESSENCE_CHANGED"};  // one of the coloured kinds
}  // namespace EventType
