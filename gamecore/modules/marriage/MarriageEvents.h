#pragma once
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagEvents.h"  // OPEN_CLOSE_MARRIAGE_FLOWER_VIEW: roses for the other one

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_MARRIAGE_VIEW{"OPEN_CLOSE_MARRIAGE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_MARRIAGE_NPC_VIEW{"OPEN_CLOSE_MARRIAGE_NPC_VIEW"};      // at the envoy's
inline constexpr Event<OpenClose> OPEN_CLOSE_MARRIAGE_ENTER_VIEW{"OPEN_CLOSE_MARRIAGE_ENTER_VIEW"};  // to the wedding
inline constexpr Event<OpenClose> OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW{"OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_MARRIAGE_PROPOSE_SUCC_VIEW{"OPEN_CLOSE_MARRIAGE_PROPOSE_SUCC_VIEW"};
/// Closes it, too: whoever asked next has his turn.
inline constexpr Event<OpenClose> OPEN_CLOSE_RECEIVE_MARRIAGE_PROPOSE_VIEW{"OPEN_CLOSE_RECEIVE_MARRIAGE_PROPOSE_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_MARRIAGE_FLOWER_VIEW{"OPEN_CLOSE_MARRIAGE_FLOWER_VIEW"};
}  // namespace EventType
