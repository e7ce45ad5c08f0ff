#pragma once
#include "gamecore/manager/Event.h"

/// The reward hall; in a second form it shows only the gifts of the first seven days.
struct OpenOnlineReward : OpenClose {
    bool showSevenDayLogin = false;
    static OpenOnlineReward sevenDays() { return {{}, true}; }
};

namespace EventType {
inline constexpr Event<OpenOnlineReward> OPEN_CLOSE_ONLINEREWARD_VIEW{"OPEN_CLOSE_ONLINEREWARD_VIEW"};
}
