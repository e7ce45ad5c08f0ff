/*
 * Names the events that open or close the melee's running ranking, its final ranking and its
 * preview of rewards.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SEECROSSFIGHTRANK_VIEW{"OPEN_CLOSE_SEECROSSFIGHTRANK_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSSFIGHTRANK_VIEW{"OPEN_CLOSE_CROSSFIGHTRANK_VIEW"};  // the last one
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSSFIGHTREWARD_VIEW{"OPEN_CLOSE_CROSSFIGHTREWARD_VIEW"};
}  // namespace EventType
