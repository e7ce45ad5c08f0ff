#pragma once
#include <optional>
#include <string>

#include "art/figures/model/Sculpture.h"

namespace art {

/// What can be taken from the land, standing on the floor: "crystals", "ore", "blossoms", a "grave", a "chest" or a "flag";
/// nothing for another name.
std::optional<Sculpture> mineral(const std::string& kind, Colour colour);

}  // namespace art
