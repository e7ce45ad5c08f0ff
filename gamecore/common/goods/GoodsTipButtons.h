#pragma once
#include <vector>

#include "gamecore/common/goods/GoodsTip.h"

namespace GoodsTip {
/// What can be done with an item where it lies now, in the order of the buttons.
std::vector<Button> buttonsOf(const GoodsModel& goods);
}  // namespace GoodsTip
