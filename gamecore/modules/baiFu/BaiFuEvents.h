#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_BAIFU_VIEW{"OPEN_CLOSE_BAIFU_VIEW"};  // index: a kind of celebration
}
