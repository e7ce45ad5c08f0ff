#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_HE_FU_HUO_DONG_VIEW{"OPEN_CLOSE_HE_FU_HUO_DONG_VIEW"};  // index: a type
}
