/*
 * Declares the two requests of deification, upgrade and restore, and the event that opens its
 * window.
 */
#pragma once
#include <cstdint>

#include "gamecore/manager/Event.h"

namespace SuitController {
void sendUpgrade(int64_t piece, bool isCostGold = false);
void sendRestore(int64_t piece);
}  // namespace SuitController

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SUIT_VIEW{"OPEN_CLOSE_SUIT_VIEW"};
}
