/*
 * Names the events that open and close the escort's windows; the one for taking a cart also says
 * which npc gives it, the others carry a plain OpenClose.
 */
#pragma once
#include "gamecore/manager/Event.h"

struct OpenCarts : OpenClose {
    // Stays 0 when the window is merely closed.
    int npcId = 0;  // who gives them
};
namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_KFESCORT_VIEW{"OPEN_CLOSE_KFESCORT_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_KFESCORT_REWARD_VIEW{"OPEN_CLOSE_KFESCORT_REWARD_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_KFESCORT_RANK_VIEW{"OPEN_CLOSE_KFESCORT_RANK_VIEW"};
inline constexpr Event<OpenCarts> OPEN_CLOSE_KFESCORT_GET_VIEW{"OPEN_CLOSE_KFESCORT_GET_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_KFESCORT_FINISH_VIEW{"OPEN_CLOSE_KFESCORT_FINISH_VIEW"};
}  // namespace EventType
