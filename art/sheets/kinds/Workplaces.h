#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {

/// Rooms and lands that fill a whole window: smithy, moongate, brocade, summit, geese, feastnight.
KindTable workplaceKinds();

}  // namespace art
