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
Model gardenWall(float length);  // low, white, with tiles on top
Model railing(float length);
Model boat();
Model stele();
Model brazier();
Model fence(float length);

}  // namespace art
