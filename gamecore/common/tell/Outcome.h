#pragma once
#include "engine/node/Node.h"

namespace ui {
/// "挑战成功" in light that turns, or "挑战失败" in embers: over the upper edge of whatever tells how a fight ended.
Owned<Node> newOutcome(bool won);
/// The same golden light alone: behind what somebody is about to take.
Owned<Node> newRays();
}  // namespace ui
