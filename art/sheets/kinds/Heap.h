#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {

/// As many of what `paint` paints as `heap=` says, 3 or 6, in a pile below the number in their cell's upper corner.
Painted heapOf(const Entry& e, Kind paint);

}  // namespace art
