#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_ZHONGFU_VIEW{"OPEN_CLOSE_ZHONGFU_VIEW"};  // index: a type of page
}
