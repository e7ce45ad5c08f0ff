#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSSQUALIFYING_VIEW{"OPEN_CLOSE_CROSSQUALIFYING_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW{"OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CROSSQUALIFYING_SHOP_VIEW{"OPEN_CLOSE_CROSSQUALIFYING_SHOP_VIEW"};
}  // namespace EventType
