/*
 * Declares the event that opens or closes the lottery's panel.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSS_DUBAO_VIEW{"OPEN_CLOSE_CROSS_DUBAO_VIEW"};
}  // namespace EventType
