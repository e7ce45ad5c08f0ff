/*
 * Declares the event that opens or closes the gift code window.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_ACTCODE_VIEW{"OPEN_CLOSE_ACTCODE_VIEW"};
}  // namespace EventType
