#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_TIMERBUY_VIEW{"OPEN_CLOSE_TIMERBUY_VIEW"};  // only while an offer is on
}
