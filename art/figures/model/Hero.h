#pragma once
#include <map>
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
    bool headless = false;  // her head is painted by hand
    bool unarmed = false;   // the right hand holds nothing
    /// What else is worn, in the words of players.txt: "helm" → "phoenix". The splendour decides what nobody names.
    std::map<std::string, std::string> ornaments = {};

    std::string wears(const std::string& part) const;  // empty for nothing
    Colour colour(const std::string& part, Colour otherwise) const;
};
/// Not shaded yet.
Sculpture heroBody(const Outfit& outfit, const Pose& pose);
/// Nothing but his beard, to be laid over a `shaven` body as softly as hair ends; empty for who has none.
Sculpture heroBeard(const Outfit& outfit, const Pose& pose);

}  // namespace art
