#pragma once
#include <functional>
#include <memory>

#include "art/figures/Light.h"
#include "art/mesh/Model.h"

namespace art {

/// A picture of somebody's skin on which each place has the colour that `painted` makes of its own.
std::shared_ptr<const Texture> repainted(const Still& rest, const std::function<Colour(Vec at, Colour own)>& painted);
/// The package's tiger has bare forelegs: stripes run down from his shoulders to pale paws, as they do behind. `at` is a
/// place on him as he stands there, `own` its colour.
Colour stripedLegs(Vec at, Colour own);
/// A tiger's skin as a lioness wears it: stripes are closed with the fur beside them, white becomes cream. Eyes, muzzle
/// and whiskers stay.
std::shared_ptr<const Texture> plainFur(const Texture& skin, Colour fur);
/// A tiger's skin with another colour instead of orange: stripes stay dark, face and belly white.
std::shared_ptr<const Texture> dyedFur(const Texture& skin, Colour fur);

}  // namespace art
