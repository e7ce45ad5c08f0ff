/*
 * Gives the recharge windows their typed event keys, each carrying an OpenClose, so that sender
 * and listener share one constant and not a string.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FIRST_RECHARGE_VIEW{"OPEN_CLOSE_FIRST_RECHARGE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ER_RECHARGE_VIEW{"OPEN_CLOSE_ER_RECHARGE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_EVERYDAY_RECHARGE{"OPEN_CLOSE_EVERYDAY_RECHARGE"};
inline constexpr Event<OpenClose> OPEN_SOME_FIRST_RECHARGE_VIEW{"OPEN_SOME_FIRST_RECHARGE_VIEW"};  // whichever there is
}  // namespace EventType
