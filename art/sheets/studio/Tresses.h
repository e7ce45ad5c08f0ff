#pragma once
#include "art/sheets/studio/Heads.h"

/// Every hair, in the measure of studio/Heads.
namespace art::studio {

/// Hair that lies together along a way: `wide` across it at `v` of its length, `flat` times as thick.
Body lock(const std::vector<Vec>& way, const std::function<float(float v)>& wide, float flat, int hairs, Colour colour,
          int seed = 0);
/// Parted in the middle, over the temples and behind the ears.
Body parted(const Scalp& scalp, Colour colour);

/// A man's, combed back from the forehead to a knot that lies that way.
Body combedBack(const Scalp& scalp, Vec knot, Colour colour);

}  // namespace art::studio
