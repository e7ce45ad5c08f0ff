#pragma once
#include "art/sheets/title/Stage.h"

namespace art {

/// What of the dragon lies nearer is before the town.
constexpr float kBeforeTown = -165;

/// He winds around the town, his head above its walls. `awake` is 0 while his eyes are shut.
void addDragon(Stage& stage, float awake = 1);

}  // namespace art
