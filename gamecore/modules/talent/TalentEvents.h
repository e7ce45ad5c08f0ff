#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// index: 1 the tree, 2 potential points, 3 training; there hands lead who opens it for the first time.
inline constexpr Event<OpenClose> OPEN_CLOSE_TALENT_VIEW{"OPEN_CLOSE_TALENT_VIEW"};
}  // namespace EventType
