#pragma once
#include "art/figures/model/Weapons.h"

namespace art {

/// What somebody works with, large enough to be known from afar. The smith's hammer has its anvil with it.
Sculpture toolOf(const Weapon& tool, const Pose& pose);

}  // namespace art
