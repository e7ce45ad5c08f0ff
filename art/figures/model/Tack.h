#pragma once
#include <string>
#include <vector>

#include "art/figures/model/Puppet.h"

namespace art {

/// A horse groomed and harnessed for a rider. Its words, which stand beside those of creatures.txt:
///   tack:KIND:CLOTH:METAL:TASSEL[:PLATE]   "road" (leather, bags, a rolled blanket), "court" (silk, straps with pendants) or
///                                  "storm" (a cloth torn by the wind), "war" (laced armour from the head to the tail,
///                                  over a skirt of cloth) or "seat" (a saddle alone, for any beast)
///   locks:ROOT:TIP:LENGTH[:GLOW]   a long mane and tail that stream behind it; locks:fire:LENGTH burn instead
///   coat:DARK:LIGHT:PATTERN        its hide: "dappled", "smoke", "points" (DARK toward feet and muzzle, a star on the
///                                  forehead), "thunder" (bolts of LIGHT), "scales"
///   loong:DEEP:BRIGHT:RIM:MANE:TIPS:SIZE   the head of a dragon of the East on its neck, SIZE of its height
Puppet groomed(const std::string& packages, const std::vector<std::string>& words);

}  // namespace art
