#pragma once
#include "art/maps/models/Thing.h"

namespace art {

Thing lantern();
Thing stoneLion();
Thing lionsDen();  // he himself, hewn out of the rock before the mouth of his cave
Thing stall(int variant);
Thing jars(int variant);
Thing crates(int variant);
Thing banner(Rgb cloth);
Thing tripod();
Thing well(bool hasSouls = false);  // they shine out of it
Thing cart(bool isLaden = true);
Thing gardenWall(float length);  // low, white, with tiles on top
Thing railing(float length);
Thing boat();
Thing stele(int variant);     // each bears other words, the first two the names of lands
Thing lowStele(int variant);  // against demons, and for peace
Thing signboard();            // of the house that escorts goods, under a roof of its own: 一路平安
Thing brazier();
Thing fence(float length);

}  // namespace art
