#pragma once
#include "art/figures/Cel.h"

namespace art {

/// A cluster of crystals that somebody can break off, so many pixels high.
Cel drawCrystals(Pixel colour, double pixels);

}  // namespace art
