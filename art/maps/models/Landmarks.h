#pragma once
#include "art/maps/models/Thing.h"

namespace art {

Thing townHouse(int variant);
Thing inn(int variant);      // two floors, lanterns below the eaves
Thing greatHall(Rgb tiles);  // on a terrace with stairs

}  // namespace art
