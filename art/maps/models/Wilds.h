#pragma once
#include "art/maps/models/Model.h"

namespace art {

Model boulder(int variant, float size);
Model gardenRock(int variant);
Model flowers(int variant);
Model haystack();
Model lotus(int variant);
Model reeds(int variant);
Model tent(int variant);
Model grave(int variant);
Model ruin(int variant);
Model palisade(float length);
Model peak(int variant);  // a mountain for the far edge of a map

}  // namespace art
