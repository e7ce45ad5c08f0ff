#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// What spans a road where one land begins, in the manner of that land; a street 4 wide leads through.
Thing archway();   // of the city and the fields: lacquer and blue tiles
Thing reedGate();  // of the marsh: logs and a roof of reeds
Thing fireGate();  // of the burning mountains: basalt, scorched tiles, a sign that glows
Thing mudGate();   // of the desert: two towers of mud bricks
Thing outpost();   // the gate of a walled town of mud, its wall running on to the right

// A maze whose walls nobody looks over; its gate is the jaws of what waits in the middle.
Thing mazeGate();
Thing mazeWall(int variant);  // 3 of it

}  // namespace art
