#pragma once
#include "art/maps/models/Fire.h"
#include "art/maps/models/Thing.h"

namespace art {

/// Large fires, each where it belongs: a bowl of bronze on three steps, an iron basket of those who fight, a lotus of white
/// stone, a golden cauldron, a low one with faces of beasts.
Thing hearth(Fuel fuel, int variant);

}  // namespace art
