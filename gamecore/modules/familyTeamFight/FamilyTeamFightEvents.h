#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW{"OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW{"OPEN_CLOSE_FAMILY_TEAM_ENTRY_VIEW"};
}  // namespace EventType
