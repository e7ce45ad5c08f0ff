#pragma once
#include <functional>

#include "art/sheets/kinds/Kinds.h"

namespace art {

/// Somebody's face in a golden ring, as wide as the entry allows; `face` paints what lies within `r` of `x`, `y`.
Painted medallion(const Entry& e, const std::function<void(Canvas& c, float x, float y, float r)>& face);
/// Nothing of what `paint` does shows outside of the disc.
void paintWithin(Canvas& c, const Mask& disc, const std::function<void(Canvas& inner)>& paint);
/// Head and shoulders of somebody who speaks; the strip of words cuts them off below.
Painted speaking(const Entry& e, const Picture& person);

}  // namespace art
