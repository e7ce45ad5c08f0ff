#pragma once
#include <string>

#include "gamecore/manager/Event.h"

struct NpcOption : OpenClose {
    std::string id;  // key of the function, as in the NPC table
};

namespace EventType {
inline constexpr Event<NpcOption> OPEN_NPC_OPTION_VIEW{"OPEN_NPC_OPTION_VIEW"};  // without going to anybody
}
