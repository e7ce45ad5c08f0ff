#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// The window of what can be conquered, at one of DominateView's tabs.
inline constexpr Event<OpenClose> OPEN_CLOSE_DOMINATE_VIEW{"OPEN_CLOSE_DOMINATE_VIEW"};
}  // namespace EventType
