/*
 * Declares the event that opens and closes the window for login rewards.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_TOTAL_LOGIN_VIEW{"OPEN_CLOSE_TOTAL_LOGIN_VIEW"};
}
