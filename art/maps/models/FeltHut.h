#pragma once
#include "art/maps/models/Thing.h"

namespace art {

/// A round hut of felt as herdsmen of the steppe pitch it, red silk along its eaves; snow lies on its roof.
Thing feltHut();

}  // namespace art
