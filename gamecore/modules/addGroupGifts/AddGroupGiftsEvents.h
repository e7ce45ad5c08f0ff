/*
 * Declares the two events, both carrying an OpenClose, to which the module ties its windows.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_ADD_GROUP_GIFTS_VIEW{"OPEN_CLOSE_ADD_GROUP_GIFTS_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ADD_GROUP_GIFTS_OTHER_VIEW{"OPEN_CLOSE_ADD_GROUP_GIFTS_OTHER_VIEW"};
}  // namespace EventType
