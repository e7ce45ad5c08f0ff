#pragma once
#include "gamecore/manager/Event.h"

struct EscortComplete : OpenClose {
    bool isSwep = false;  // finished for gold: it counts as the best prisoner
};

namespace EventType {
inline constexpr Event<OpenClose> REQUEST_SEND_NPC_TYPE{"REQUEST_SEND_NPC_TYPE"};  // he asks for a prisoner
inline constexpr Event<OpenClose> OPEN_CLOSE_ESCORT_PRISONER_VIEW{"OPEN_CLOSE_ESCORT_PRISONER_VIEW"};
inline constexpr Event<EscortComplete> OPEN_CLOSE_ESCORT_COMPLETE_VIEW{"OPEN_CLOSE_ESCORT_COMPLETE_VIEW"};
}  // namespace EventType
