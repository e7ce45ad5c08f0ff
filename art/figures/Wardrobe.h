#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "art/figures/Cel.h"
#include "art/figures/model/Hero.h"
#include "art/figures/model/Plumage.h"
#include "art/figures/model/Weapons.h"

namespace art {

/// What a part of a figure is drawn for.
struct Shot {
    Pose pose;
    int direction = 4;
    double pixels = 50;
    bool female = false;
    bool onMap = true;               // large figures stand alone and cast no shadow
    bool rides = false;              // his mount casts the shadow for both
    bool threatens = false;          // in armour he makes no gesture
    bool poised = false;             // his pose says where both hands are
    bool unarmed = false;            // his right hand hangs open
    bool alone = false;              // nobody holds it
    std::string build = "hero";      // of whoever wears wings or holds a weapon
    const Outfit* bearer = nullptr;  // what he wears, when nobody else will ever hold it
};

/// A mount, in the words of creatures.txt.
struct Steed {
    std::vector<std::string> words;
};

/// One look of a recipe file: a dressed body, a weapon, wings or a mount, and the picture ids that show it.
struct Look {
    struct Shown {
        std::string picture;
        uint32_t tint = 0xffffff;
        int sex = 0;  // 1 or 2 when only one of them wears it
    };
    std::string name;
    std::variant<Outfit, Weapon, Wings, Steed> what;
    std::optional<Pixel> halo;  // a light around the outline
    std::vector<Shown> pictures, riders;
    bool behind = false;  // only ever seen from there
    std::string recipe;

    bool isWings() const { return std::holds_alternative<Wings>(what); }
    const Weapon* weapon() const { return std::get_if<Weapon>(&what); }
    /// Weapons and wings are cut off where the body hides them.
    Cel draw(const Shot& shot) const;
    /// How whoever wears it fights.
    School school() const;
    const Steed* mount() const { return std::get_if<Steed>(&what); }
};

std::vector<Look> readLooks(const std::string& file);
const Look* findLook(const std::vector<Look>& looks, const std::string& name);

}  // namespace art
