#pragma once
#include "art/maps/render/Skin.h"

namespace art {

// What great figures are made of, all the way through: it goes on across the seams between their parts.

Rgb paintCarved(const Skin& skin, Spot3& spot);
Rgb paintBronze(const Skin& skin, Spot3& spot);
Rgb paintMolten(const Skin& skin, Spot3& spot);
Rgb paintIce(const Skin& skin, Spot3& spot);

}  // namespace art
