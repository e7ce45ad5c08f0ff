#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_REBATE_ACT_VIEW{"OPEN_CLOSE_REBATE_ACT_VIEW"};  // index: a type of goals
}
