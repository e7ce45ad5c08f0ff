#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// index: 1 composing, 2 upgrading, 3 crystals.
inline constexpr Event<OpenClose> OPEN_CLOSE_ARSENAL_VIEW{"OPEN_CLOSE_ARSENAL_VIEW"};
}  // namespace EventType
