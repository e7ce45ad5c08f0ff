#pragma once
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"

namespace art {

/// Demons: a person's body with the head of a "bull", a burning bull ("ember"), a "ram", "stag", "boar", "wolf" or
/// "eagle", of an "imp" with great ears, who is as slim as others, or almost a man's: "yaksha", "rakshasa", "asura".
bool isHorned(const Outfit& o);
/// Kings of demons and lords of war are far stouter than other people.
bool isBroad(const Outfit& o);
void addHornedHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
/// He stands with his feet apart.
Pose braced(Pose pose);
/// They are broader than people: where a place of a person's body lies on theirs.
Vec broadened(Vec at, const Bones& b);
/// Short hair on his arms; it glows through its cracks where he burns.
Surface hideOf(const Outfit& o);

}  // namespace art
