#pragma once
#include <string>

#include "art/figures/model/Sculpture.h"

namespace art {

/// What an empty page waits for, modelled: teaset, swords, gate, letter, stall, bundle, cauldron or traveller (1 to 3, from
/// behind). Nothing when nobody makes it.
Sculpture awaited(const std::string& thing, int which = 1);

}  // namespace art
