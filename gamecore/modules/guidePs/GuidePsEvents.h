#pragma once
#include "gamecore/manager/Event.h"

/// How the fight against a guild's guardian ended.
struct GuardianResult : OpenClose {
    bool isActive = false;
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_GUIDE_PS_VIEW{"OPEN_CLOSE_GUIDE_PS_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_DONATE_TIPS_VIEW{"OPEN_CLOSE_DONATE_TIPS_VIEW"};
inline constexpr Event<GuardianResult> OPEN_CLOSE_GUIDE_FINISH_VIEW{"OPEN_CLOSE_GUIDE_FINISH_VIEW"};
}  // namespace EventType
