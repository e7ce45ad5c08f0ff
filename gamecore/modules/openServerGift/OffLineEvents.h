/*
 * Names the two window events that the controller ties to their panels.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_OFFLINE_REWARD_VIEW{"OPEN_CLOSE_OFFLINE_REWARD_VIEW"};
inline constexpr Event<OpenClose> OPEN_GUAJI_24_VIEW{"OPEN_GUAJI_24_VIEW"};
}  // namespace EventType
