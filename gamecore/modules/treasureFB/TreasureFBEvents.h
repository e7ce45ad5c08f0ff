#pragma once
#include <cstdint>

#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagEvents.h"

struct DemonTeam : OpenClose {
    int64_t id = 0;  // the entrance before which it gathers
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_TREASUREFBBOSS_VIEW{"OPEN_CLOSE_TREASUREFBBOSS_VIEW"};
inline constexpr Event<DemonTeam> OPEN_CLOSE_TREASUREFBTEAM_VIEW{"OPEN_CLOSE_TREASUREFBTEAM_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_TREASUREFBMAP_VIEW{"OPEN_CLOSE_TREASUREFBMAP_VIEW"};
}  // namespace EventType
