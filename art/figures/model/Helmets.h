#pragma once
#include <string>

#include "art/figures/model/Bust.h"

namespace art {

/// Of that `kind`: a word of players.txt.
void addHelmet(const Bust& on, const std::string& kind);

}  // namespace art
