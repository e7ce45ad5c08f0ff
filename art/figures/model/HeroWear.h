#pragma once
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"

namespace art {

/// The men whom players lead ("build:hero"): generals in a breastplate with legs that one sees, masters in straight robes.
bool isHero(const Outfit& o);
bool isGeneral(const Outfit& o);
/// His shoulders are broad, and his hands stay where his weapon is.
Bones heroBones(const Outfit& o, const Pose& pose);

/// How large his shoulder plates are: each rank's are larger.
float shoulderGrowth(const Outfit& o);
void addBreastplate(Sculpture& s, const Outfit& o, const Bones& b, float wide, float deep);
/// Laced plates over both thighs down to the knee, parted before and behind, and a strip of cloth between them.
void addThighGuards(Sculpture& s, const Outfit& o, const Bones& b, float deep);
/// Scales from the neck over a round shoulder and down the arm, where the hem of a sleeve looks out.
void addPauldron(Sculpture& s, const Outfit& o, const Bones& b, int side);
/// A robe open at both sides: one half hangs before him and one behind, and his legs stride between them. `length` 1
/// reaches the floor; `cloth` is asked for u up to 0.5 before him.
void addFlaps(Sculpture& s, const Outfit& o, const Bones& b, float length, const Surface& cloth);
/// Cut in one piece from the shoulder to a mouth that hangs down straight.
void addWideSleeve(Sculpture& s, const Outfit& o, const Bones& b, int side, const Surface& cloth);

}  // namespace art
