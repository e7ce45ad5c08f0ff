#pragma once
#include "engine/node/Node.h"
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<> SUCCESS_BUY_YUE_KA{"SUCCESS_BUY_YUE_KA"};
inline constexpr Event<int> CHOOSE_YUE_KA{"CHOOSE_YUE_KA"};  // that card of the open page
}  // namespace EventType

/// Its page of the recharge window.
Owned<Node> newYueKaPage(Size room);
void openMonthCard(int level);  // there, with that card chosen
