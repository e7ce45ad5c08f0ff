#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_REALM_VIEW{"OPEN_CLOSE_REALM_VIEW"};
inline constexpr Event<int> UPDRADE_SUCCESS{"UPDRADE_SUCCESS"};  // what was done: a RealmController::Operation
}  // namespace EventType
