#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_TREASURE_HUNTER_VIEW{"OPEN_CLOSE_TREASURE_HUNTER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_TREASURE_HUNTER_FB_VIEW{"OPEN_CLOSE_TREASURE_HUNTER_FB_VIEW"};
// To finish at once for gold: index 1 commissions, 2 rings of the endless trial
inline constexpr Event<OpenClose> OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW{"OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW"};
}  // namespace EventType
