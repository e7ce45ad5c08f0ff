#pragma once
#include "art/maps/render/Mesh.h"

namespace art {

// Beasts as they were cast long ago, about 3 long, looking ahead.
Mesh bronzeBull();  // about to charge
Mesh bronzeRam();   // with curled horns

}  // namespace art
