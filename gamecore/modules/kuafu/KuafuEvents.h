#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_KUA_FU_VIEW{"OPEN_CLOSE_KUA_FU_VIEW"};  // the way into the tomb
}  // namespace EventType
