#pragma once
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"

namespace art {

/// What is worn over the clothes and tells the rank from afar, by its words in players.txt.
void addShoulders(Sculpture& s, const Outfit& o, const Bones& b, int side);
void addChest(Sculpture& s, const Outfit& o, const Bones& b, float wide, float deep);
void addCape(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
void addBack(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);

/// Strips of linen wound around a limb so many times, each lying aslant over the next.
Surface bandaged(Colour linen, float turns, float lean);
/// The head of a tiger or dragon, cast in metal; it looks along `front`.
void beastHead(Sculpture& s, Vec at, Vec front, Vec up, float r, Colour metal, Colour eyes, bool dragon);
/// A round plate that looks along `front`; the surface gets the angle and the distance from the middle.
void disc(Sculpture& s, Vec middle, Vec front, Vec up, float r, float thick, const Surface& surface, bool close,
          bool pointed = false);
/// Of bamboo; its top looks along `front`.
void strawHat(Sculpture& s, Vec middle, Vec front, Vec up, float r, float high, bool close);

}  // namespace art
