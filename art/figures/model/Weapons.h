#pragma once
#include <optional>

#include "art/figures/model/Pose.h"
#include "art/figures/model/Sculpture.h"

namespace art {

struct Weapon {
    enum class Kind {
        Sword,
        Staff,
        Blade,
        Axe,
        Maul,
        Glaive,
        // tools of a trade, model/Tools
        Hammer,
        Spear,
        Broom,
        Cane,
        Scroll,
        Book,
        Posy,
        Basket,
        Tray,
        Lantern,
        Fan,
        Mortar,
        Whisk
    } kind = Kind::Sword;
    int splendour = 1;
    Colour steel, handle;
    std::optional<Colour> light = {};  // of its gems and grooves
    bool rich = false;                 // the higher of two tiers that share a form
    bool female = false;               // whose hand holds it
    bool broad = false;                // so is he who holds it
    float size = 1;                    // of those that lords wield
    bool alone = false;                // without tassels, and lights around its bearer
    bool low = false;                  // poles are held near their head: the higher they rise, the smaller is a bearer

    bool isTool() const { return kind >= Kind::Hammer; }
};
/// The broad side of a blade turns toward whoever looks from `direction`.
Sculpture heroWeapon(const Weapon& weapon, const Pose& pose, int direction);

}  // namespace art
