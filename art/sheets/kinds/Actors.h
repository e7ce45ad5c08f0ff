#pragma once
#include <string>

#include "art/common/Picture.h"

namespace art {

/// Somebody dressed in figures/players.txt in one moment of what he does, about `side` pixels high.
Picture actorOf(const std::string& who, const std::string& action, float moment, int direction, int side);

}  // namespace art
