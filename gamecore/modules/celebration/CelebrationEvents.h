#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CELEBRATION_VIEW{"OPEN_CLOSE_CELEBRATION_VIEW"};  // index: a type of page
}
