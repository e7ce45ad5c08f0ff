#pragma once
#include "art/figures/model/Hero.h"

namespace art {

/// A block of stone in three steps, as wide as somebody stands.
Sculpture plinth();
constexpr float plinthHigh = 0.50f;
/// Somebody in gilded bronze upon it, in an emperor's crown, both hands on his sword.
Sculpture statueOf(const Outfit& lord);

}  // namespace art
