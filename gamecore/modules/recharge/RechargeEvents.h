#pragma once
#include "gamecore/manager/Event.h"

struct OpenRecharge : OpenClose {
    int index = 1;  // tab: 1 gold … 4 month card
};

namespace EventType {
inline constexpr Event<OpenRecharge> OPEN_CLOSE_RECHARGE_VIEW{"OPEN_CLOSE_RECHARGE_VIEW"};
}

/// For buttons that lead there: they say so where nobody can recharge or become a member.
void openRecharge(int tab = 1);
void openVip();
