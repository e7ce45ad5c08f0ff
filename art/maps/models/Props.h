#pragma once
#include "art/maps/models/Model.h"

namespace art {

Model lantern();
Model stoneLion();
Model stall(int variant);
Model jars(int variant);
Model crates(int variant);
Model banner(Rgb cloth);
Model tripod();
Model well();
Model cart();
Model boulder(int variant, float size);
Model gardenRock(int variant);
Model flowers(int variant);
Model gardenWall(float length);  // low, white, with tiles on top
Model railing(float length);
Model haystack();
Model boat();
Model lotus(int variant);
Model reeds(int variant);
Model stele();
Model brazier();
Model tent(int variant);
Model grave(int variant);
Model ruin(int variant);
Model fence(float length);
Model palisade(float length);
Model peak(int variant);  // a mountain for the far edge of a map

}  // namespace art
