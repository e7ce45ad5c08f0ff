#pragma once
#include "art/figures/model/Sculpture.h"

namespace art {

/// Characters that are sewn on cloth, 1 high around the middle: whether a stroke covers that spot (x to the right, y up).
bool isQin(Vec at);   // 秦, as a seal shows it
bool isLing(Vec at);  // 令, a commander's

}  // namespace art
