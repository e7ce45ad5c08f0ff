#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "art/figures/Cel.h"
#include "art/figures/model/Beast.h"
#include "art/figures/model/Hero.h"

namespace art {

/// What a part of a figure is drawn for.
struct Shot {
    Pose pose;
    int direction = 4;
    double pixels = 50;
    bool female = false;
    bool onMap = true;                 // large figures stand alone and cast no shadow
    const Sculpture* mount = nullptr;  // hides the far leg of its rider
};

/// One look of a recipe file: a dressed body, a weapon, wings or a mount, and the picture ids that show it.
struct Look {
    struct Shown {
        std::string picture;
        uint32_t tint = 0xffffff;
        int sex = 0;  // 1 or 2 when only one of them wears it
    };
    std::string name;
    std::variant<Outfit, Weapon, Wings, Beast> what;
    std::optional<Pixel> halo;  // a light around the outline
    std::vector<Shown> pictures, riders;
    std::string recipe;

    bool isWings() const { return std::holds_alternative<Wings>(what); }
    /// Weapons and wings are cut off where the body hides them.
    Cel draw(const Shot& shot) const;
    const Beast* mount() const { return std::get_if<Beast>(&what); }
};

std::vector<Look> readLooks(const std::string& file);
const Look* findLook(const std::vector<Look>& looks, const std::string& name);
/// From words like "length=1.2" and "fur=a06030".
Beast beastFrom(const std::vector<std::string>& words);

}  // namespace art
