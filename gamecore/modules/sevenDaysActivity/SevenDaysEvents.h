#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW{"OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW"};
}
