#pragma once
#include "art/maps/models/Model.h"

namespace art {

Model townHouse(int variant);
Model inn(int variant);      // two floors, lanterns below the eaves
Model greatHall(Rgb tiles);  // on a terrace with stairs

}  // namespace art
