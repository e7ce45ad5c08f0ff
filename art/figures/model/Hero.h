#pragma once
#include <map>
#include <optional>
#include <string>

#include "art/figures/model/Pose.h"
#include "art/figures/model/Sculpture.h"

namespace art {

/// What a person wears: the cut tells the class, colours and ornaments the level.
struct Outfit {
    bool operator==(const Outfit&) const = default;

    enum class Cut { Armour, Robe, Coat } cut = Cut::Armour;
    int splendour = 1;                 // 1 to 6
    Colour cloth, under, metal, hair;  // metal: armour, hems and ornaments
    bool female = false, beard = false;
    std::string face = {};  // of model/Face; the hero's own when none is named
    bool close = false;     // to be seen from near: fingers, finer folds
    bool shaven = false;    // the beard is drawn by itself
    bool portrait = false;  // with `close`: nothing but head and shoulders, every hair of them
    /// What else is worn, in the words of players.txt: "helm" → "phoenix". The splendour decides what nobody names.
    std::map<std::string, std::string> ornaments = {};

    std::string wears(const std::string& part) const;  // empty for nothing
    Colour colour(const std::string& part, Colour otherwise) const;
};
/// Not shaded yet.
Sculpture heroBody(const Outfit& outfit, const Pose& pose);
/// Nothing but his beard, to be laid over a `shaven` body as softly as hair ends; empty for who has none.
Sculpture heroBeard(const Outfit& outfit, const Pose& pose);

struct Weapon {
    enum class Kind { Sword, Staff, Blade, Axe } kind = Kind::Sword;
    int splendour = 1;
    Colour steel, handle;
    std::optional<Colour> light = {};  // of its gems and grooves
    bool rich = false;                 // the higher of two tiers that share a form
    bool female = false;               // whose hand holds it
    bool broad = false;                // so is he who holds it
    bool alone = false;                // without tassels, and lights around its bearer
};
struct Wings {
    enum class Form {
        Feathers,
        Hawk,
        Butterfly,
        Phoenix,
        Shards,
        Cloud,
        Sun,
        Flames,
        Dragon,
        Roc,
        Seraph
    } form = Form::Feathers;
    Colour feather, tip;
    bool close = false;  // to be seen from near: quills and barbs
};
Sculpture heroWings(const Wings& wings, const Pose& pose);

/// The broad side of a blade turns toward whoever looks from `direction`.
Sculpture heroWeapon(const Weapon& weapon, const Pose& pose, int direction);

}  // namespace art
