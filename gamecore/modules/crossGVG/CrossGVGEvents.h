/*
 * Names the events that open or close the guild war's running ranking, its final ranking and its
 * preview of rewards.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSS_GVG_CHECKOUT_RANG_VIEW{"OPEN_CLOSE_CROSS_GVG_CHECKOUT_RANG_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSS_GVG_END_RANK_VIEW{"OPEN_CLOSE_CROSS_GVG_END_RANK_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSS_GVG_LOOKREWARD_VIEW{"OPEN_CLOSE_CROSS_GVG_LOOKREWARD_VIEW"};
}  // namespace EventType
