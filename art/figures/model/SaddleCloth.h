#pragma once
#include "art/common/Picture.h"
#include "art/figures/Light.h"

namespace art {

/// Woven, with clouds, a border and a fringe of the hem's thread. It hangs down to the left and right of the picture.
Picture saddleCloth(Colour cloth, Colour hem);
/// Armour for beasts: rows of scales in a frame with bosses.
Picture barding(Colour metal, Colour trim);
/// A plate for a forehead, embossed with a lotus around its gem.
Picture browPlate(Colour metal, Colour gem);

}  // namespace art
