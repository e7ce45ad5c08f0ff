#pragma once
#include <functional>
#include <string>
#include <vector>

#include "art/figures/model/Sculpture.h"

namespace art {

/// A beast in one moment of what it does, in the actions of figures; `moment` runs from 0 to 1.
using Beast = std::function<Sculpture(const std::string& action, float moment)>;

/// The beast that `row[from]` names, to be seen from near or afar; the words after it are explained in creatures.txt.
Beast sculptedBeast(const std::vector<std::string>& row, size_t from, bool close);

}  // namespace art
