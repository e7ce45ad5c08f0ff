#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// `index` is a kind of reward: 1 gifts, 2 seven days, 3 the first payment, 4 payments of the day.
inline constexpr Event<OpenClose> OPEN_CLOSE_HONORREGRESSION_VIEW{"OPEN_CLOSE_HONORREGRESSION_VIEW"};
}  // namespace EventType
