#pragma once
#include "art/maps/models/Thing.h"

namespace art {

inline constexpr float wallLength = 6;
Thing cityWall();  // a stretch of it
Thing wallTower();
Thing bastion();                // a stretch of wall with a tower on it
Thing cityGate();               // a passage with a hall above it
Thing postern(int variant);     // a small one, that fits on one screen with whoever stands before it
Thing cornerTower();            // where two walls meet, beside a `postern` from 3 on: those have no towers
Thing posternTower();           // beside its walls, wider than the two at the gate
Thing posternWall();            // 5 of the wall beside it
Thing posternEnd();             // the tower in which it ends
Thing parapet();                // 3 of a low one at the edge of a height
Thing buriedWall(int variant);  // what the sand has left of one
Thing sandDrift(int variant);
Thing beacon();  // it burns: the enemy comes
Thing pagoda(int storeys, Rgb tiles);
Thing pavilion(int sides, Rgb tiles);

}  // namespace art
