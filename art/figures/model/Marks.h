#pragma once
#include "art/figures/model/Sculpture.h"

namespace art {

/// The golden sign over somebody who has a task to give (!) or to take back (?); 1 high, standing on the floor.
Sculpture mark(bool question, Colour colour);

}  // namespace art
