#pragma once
#include <string>
#include <vector>

#include "art/figures/Cel.h"
#include "art/figures/Wardrobe.h"

namespace art {

/// While a gleam passes over it, `width` pixels to each side.
Cel withGleam(Cel cel, float moment, float width = 30);

/// Large and upright, held by nobody.
Cel drawWeapon(const Look& look, int detail);
/// As it lies in the hand of the hero of windows.
Cel drawHeld(const Look& look, int detail);

/// A jade seal on a ribbon; it gains colour and ornaments from order to order.
Cel drawSeal(int order);

/// A ring of light with stones that circle on it; the wide one lies flat around somebody.
Cel drawRing(int order, bool isWide, float moment);

/// A weapon that floats, or somebody in an outfit, in a pillar of light.
Cel drawShow(const Look& look, Colour colour, float moment);

}  // namespace art
