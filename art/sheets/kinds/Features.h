#pragma once
#include <functional>

#include "art/common/Picture.h"
#include "art/common/Vec.h"
#include "art/figures/Light.h"
#include "art/figures/model/Hero.h"

namespace art {

/// Paints eyes, brows, nose and mouth over the bare `skin` in the portrait of somebody, as strokes of a brush set by hand: in the light
/// of the window at his left, with the years, scars and stubble that his features (figures/model/Face) name. `on` tells
/// where a place of his head (figures/model/Head) is seen.
void paintFeatures(Picture& portrait, const Picture& skin, const Outfit& outfit,
                   const std::function<Spot(Vec place)>& on);

}  // namespace art
