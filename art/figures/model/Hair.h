#pragma once
#include <string>

#include "art/figures/model/Bust.h"

namespace art {

/// Hair as one wears it: combed back, with the knot, bun or loops that belong to it.
void addHair(const Bust& on);
/// What a woman shows of it below a helmet.
void addHairBelowHelmet(const Bust& on);

}  // namespace art
