#pragma once
#include <string>

#include "art/figures/Cel.h"

namespace art {

/// Somebody on horseback, both by their names in figures/players.txt; `pixels` for one unit of the model.
Cel riderOf(const std::string& mount, const std::string& who, int direction, double pixels);

}  // namespace art
