#pragma once
#include "gamecore/manager/Event.h"

bool isBaiFuOpen();  // a hundred servers celebrate: other feasts don't push themselves forward

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_BAIFU_VIEW{"OPEN_CLOSE_BAIFU_VIEW"};  // index: a kind of celebration
}
