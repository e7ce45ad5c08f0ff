/*
 * Declares the two events that open or close the gift and notice windows.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_LEVEL_REWARD_PANEL{"OPEN_CLOSE_LEVEL_REWARD_PANEL"};
inline constexpr Event<OpenClose> OPEN_CLOSE_LEVEL_NOTICE_PANEL{"OPEN_CLOSE_LEVEL_NOTICE_PANEL"};
}  // namespace EventType
