#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_JIERI_VIEW{"OPEN_CLOSE_JIERI_VIEW"};      // index: a kind of page
inline constexpr Event<OpenClose> OPEN_CLOSE_LOTTERY_VIEW{"OPEN_CLOSE_LOTTERY_VIEW"};  // the turntable
inline constexpr Event<> REQUEST_FESTIVAL_ISREWARD{"REQUEST_FESTIVAL_ISREWARD"};       // where something waits
}  // namespace EventType
