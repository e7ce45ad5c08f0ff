#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_NPC_ACTIVITY_VIEW{
    "OPEN_CLOSE_NPC_ACTIVITY_VIEW"};  // index: the kind of NpcActivityModel
}
