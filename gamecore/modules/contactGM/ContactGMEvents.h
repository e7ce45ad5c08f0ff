/*
 * Opens or closes the letter window and tells it of success.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CONTACTGM_VIEW{"OPEN_CLOSE_CONTACTGM_VIEW"};
inline constexpr Event<> CONTACTGM_SENT{"CONTACTGM_SENT"};
}  // namespace EventType
