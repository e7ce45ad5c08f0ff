#pragma once
#include <optional>

#include "art/figures/model/Sculpture.h"
#include "art/maps/models/Thing.h"

namespace art {

/// Its own light outshines what falls on it, also in the dark.
Skin shining(Rgb light);

/// Beasts as the game's figures are sculpted, as large as monuments: in their own colours, or all of `stone`. What shines
/// on them glows.
Mesh sculpted(const Sculpture& beast, float scale, const std::optional<Skin>& stone = {});
Mesh sculpted(const Still& beast, float scale, const std::optional<Skin>& stone = {});

}  // namespace art
