#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
/// `index` is a list of the server: 1 and 3 in the hammer's days, 4 and 7 (or 2: either) in those of the suits.
inline constexpr Event<OpenClose> OPEN_CLOSE_CHONGZHIHUIKUI_VIEW{"OPEN_CLOSE_CHONGZHIHUIKUI_VIEW"};
}  // namespace EventType
