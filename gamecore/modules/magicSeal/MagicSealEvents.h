#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// index: 1 what is worn, 2 upgrading, 3 recasting, 4 recycling.
inline constexpr Event<OpenClose> OPEN_CLOSE_MAGIC_SEAL_VIEW{"OPEN_CLOSE_MAGIC_SEAL_VIEW"};
}  // namespace EventType
