#pragma once
#include "art/figures/model/Hero.h"

namespace art {

/// He whose `face` is "skull": nothing is left of him but bones, and rags of what he wore.
bool isSkeleton(const Outfit& o);
/// A soldier long dead, in what time has left of his armour; hair is the colour of his bones, `gem` that of his eyes.
Sculpture skeletonBody(const Outfit& o, const Pose& pose);

}  // namespace art
