#pragma once
#include "art/maps/models/Thing.h"

namespace art {

Thing gardenRock(int variant);
Thing flowers(int variant);
Thing moonbells(int variant);  // they shine at night
Thing haystack();
Thing lotus(int variant);
Thing reeds(int variant, Rgb dark, Rgb light);
Thing tent(int variant);
Thing ruin(int variant);
Thing palisade(float length);
Thing pier(int variant);  // two units of a way over water; rows of them join

}  // namespace art
