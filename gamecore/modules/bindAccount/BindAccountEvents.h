#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// `index` 1: the code for a draw; else an account is bound.
inline constexpr Event<OpenClose> OPEN_CLOSE_BIND_ACCOUNT_VIEW{"OPEN_CLOSE_BIND_ACCOUNT_VIEW"};
}  // namespace EventType
