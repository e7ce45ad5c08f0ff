#pragma once
#include <functional>
#include <vector>

#include "gamecore/config/Cells.h"

struct composeRow;

namespace gameconfig {
/// What one piece of a recipe takes.
std::vector<IdCount> materialsOf(const composeRow& recipe);
/// How many of these pieces come out bound: one bound thing in a piece is enough. `boundAmong` tells, for each kind, how
/// many of those that are used are bound; they go into the first pieces.
int64_t boundPiecesOf(const composeRow& recipe, int64_t pieces,
                      const std::function<int64_t(int type, int64_t count)>& boundAmong);
}  // namespace gameconfig
