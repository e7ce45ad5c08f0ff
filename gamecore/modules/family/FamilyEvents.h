#pragma once
#include <cstdint>

#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<int64_t> REQUEST_FAMILY_APPLY{"REQUEST_FAMILY_APPLY"};  // to that guild
}
