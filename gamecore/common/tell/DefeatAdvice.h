#pragma once
#include <functional>
#include <vector>

#include "engine/node/Node.h"

namespace ui {
/// After a defeat: what makes a hero stronger, side by side, as the tables of fights number it. What is not there yet is
/// left out. Its buttons are "icon4" for the forge and so on; `chosen` is told before the window opens.
Owned<Node> newDefeatAdvice(std::vector<int> ways, std::function<void()> chosen = {});
}  // namespace ui
