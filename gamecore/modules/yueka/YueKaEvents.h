#pragma once
#include "engine/node/Node.h"
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<> SUCCESS_BUY_YUE_KA{"SUCCESS_BUY_YUE_KA"};
}  // namespace EventType

/// Its page of the recharge window.
Owned<Node> newYueKaPage(Size room);
