#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// By the own camp; 0 or none: that of the hero on his map.
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW{"OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW"};
}  // namespace EventType
