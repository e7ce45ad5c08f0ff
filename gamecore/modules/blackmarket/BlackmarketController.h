/*
 * Declares the event that opens or closes the market window, and its two requests.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_BLACKMARKET_VIEW{"OPEN_CLOSE_BLACKMARKET_VIEW"};
}

namespace BlackmarketController {
void askInfo();
void buy(int typeId);
}  // namespace BlackmarketController
