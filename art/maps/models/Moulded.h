#pragma once
#include <functional>

#include "art/maps/render/Mesh.h"

namespace art {

/// A body without seams, however many parts flow together in it: `shape` tells how far a place is from its surface, below
/// 0 within (art/figures/model/Clay.h has the parts). It lies between two corners; details are as fine as `cell`.
Mesh moulded(Vec low, Vec high, float cell, const std::function<float(Vec)>& shape, const Skin& skin);

}  // namespace art
