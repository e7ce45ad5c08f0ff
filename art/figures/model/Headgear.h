#pragma once
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"

namespace art {

/// Head, face and hair, and the helmet or crown on it.
void addHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
void addBeard(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
/// A helmet without anybody in it.
Sculpture emptyHelmet(const Outfit& o);

}  // namespace art
