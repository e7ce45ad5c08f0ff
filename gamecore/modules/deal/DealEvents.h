#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_DEAL_VIEW{"OPEN_CLOSE_DEAL_VIEW"};  // of the trade that is under way
}
