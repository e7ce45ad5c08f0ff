#pragma once
#include <optional>
#include <string>
#include <vector>

#include "art/figures/Retouch.h"
#include "art/figures/model/Hero.h"

namespace art {

/// One look of a recipe file: a dressed body or a weapon, and the picture ids that show it.
struct Look {
    std::string name;
    std::optional<Outfit> outfit;  // else a weapon
    Weapon weapon;
    std::optional<Pixel> halo;     // a light around the outline
    std::vector<std::pair<std::string, uint32_t>> pictures;  // each with its tint
    std::string recipe;

    /// The drawing of a moment; a weapon is cut off where the body hides it.
    Cel draw(const Pose& pose, int direction, double pixels, bool female) const;
};

std::vector<Look> readLooks(const std::string& file);

}  // namespace art
