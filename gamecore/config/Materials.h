#pragma once
#include <vector>

#include "gamecore/config/Cells.h"

struct composeRow;

namespace gameconfig {
/// What one piece of a recipe takes.
std::vector<IdCount> materialsOf(const composeRow& recipe);
}  // namespace gameconfig
