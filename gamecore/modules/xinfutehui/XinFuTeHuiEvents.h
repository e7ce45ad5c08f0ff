#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_XINFUTEHUI_VIEW{"OPEN_CLOSE_XINFUTEHUI_VIEW"};  // the last tab first
}
