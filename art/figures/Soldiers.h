#pragma once
#include <optional>
#include <string>

#include "art/figures/model/Hero.h"

namespace art {

/// What heroes never fight with.
struct Arms {
    enum class Kind { Bow, Crossbow, Spear, Fork, Trident, Wand, Claws } kind = Kind::Bow;
    Colour wood;
    bool isShaft() const { return kind == Kind::Spear || kind == Kind::Fork || kind == Kind::Trident; }
};
/// "bow:RRGGBB", "crossbow:…", "spear:…", "fork:…", "trident:…", "wand:…" or "claws:…"; nothing for another word.
std::optional<Arms> armsOf(const std::string& word);
/// Somebody of people.txt who shoots, with a quiver on his back, or thrusts: a spear beside a shield, a farmer's fork or a
/// demon's trident.
/// With a wand he casts spells; with claws he is a dead man who hops, a charm on his forehead.
/// `moment` runs from 0 to 1 through the action; `rides`: he sits in the saddle.
Sculpture soldier(const Outfit& outfit, const Arms& arms, const std::string& action, float moment, bool rides = false);

}  // namespace art
