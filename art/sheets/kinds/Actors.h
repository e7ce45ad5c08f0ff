#pragma once
#include <string>

#include "art/figures/Cel.h"

namespace art {

/// Somebody dressed in figures/players.txt in one moment of what he does, about `side` pixels high.
Picture actorOf(const std::string& who, const std::string& action, float moment, int direction, int side);

/// Somebody on horseback, both by their names there; `pixels` for one unit of the model.
Cel riderOf(const std::string& mount, const std::string& who, int direction, double pixels);

}  // namespace art
