#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// `index` is a type of activity, wherever it stands today.
inline constexpr Event<OpenClose> OPEN_CLOSE_OPEN_SERVER_ACT_VIEW{"OPEN_CLOSE_OPEN_SERVER_ACT_VIEW"};
}  // namespace EventType
