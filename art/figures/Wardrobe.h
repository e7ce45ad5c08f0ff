#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "art/figures/Retouch.h"
#include "art/figures/model/Hero.h"

namespace art {

/// One look of a recipe file: a dressed body, a weapon or wings, and the picture ids that show it.
struct Look {
    std::string name;
    std::variant<Outfit, Weapon, Wings> what;
    std::optional<Pixel> halo;                               // a light around the outline
    std::vector<std::pair<std::string, uint32_t>> pictures;  // each with its tint
    std::string recipe;

    bool isWings() const { return std::holds_alternative<Wings>(what); }
    /// The drawing of a moment. Weapons and wings are cut off where the body hides them.
    Cel draw(const Pose& pose, int direction, double pixels, bool female, bool onMap = true) const;
};

std::vector<Look> readLooks(const std::string& file);
const Look* findLook(const std::vector<Look>& looks, const std::string& name);

}  // namespace art
