#pragma once
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"

namespace art {

/// What is worn over the clothes and tells the rank from afar, by its words in players.txt.
void addShoulders(Sculpture& s, const Outfit& o, const Bones& b, int side);
void addChest(Sculpture& s, const Outfit& o, const Bones& b, float wide, float deep);
void addCape(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
void addBack(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);

}  // namespace art
