#pragma once
#include "art/sheets/title/Stage.h"

namespace art {

/// What of the dragon lies nearer is before the town.
constexpr float kBeforeTown = -165;

/// He winds around the town, his head above its walls.
void addDragon(Stage& stage);

}  // namespace art
