#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// Beasts as they were cast long ago, about 3 long, looking ahead.
Mesh bronzeBull();  // about to charge
Mesh bronzeRam();   // with curled horns
Mesh bronzeDeer();  // gilded, one foot lifted

// What a lost people prayed to.
Thing sunTree();  // three storeys of boughs, suns on them as birds, a dragon comes down its trunk
Thing mask(int variant);  // a king of the west in bronze; 1: under beaten gold

}  // namespace art
