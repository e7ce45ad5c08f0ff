/*
 * Declares the event that opens or closes the theme window.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_THEME_ACTIVITY_VIEW{"OPEN_CLOSE_THEME_ACTIVITY_VIEW"};  // index: 1 to 5
}
