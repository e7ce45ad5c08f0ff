#pragma once
#include "art/maps/models/Thing.h"

namespace art {

/// The same thing with snow on whatever looks up.
Thing snowedIn(Thing thing);

}  // namespace art
