#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// Cultivation; index: the type, 1 to 4; 0: one that can rise.
inline constexpr Event<OpenClose> OPEN_CLOSE_COLLEGE_VIEW{"OPEN_CLOSE_COLLEGE_VIEW"};
}  // namespace EventType
