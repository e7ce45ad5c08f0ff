#pragma once
#include "art/maps/Floors.h"

namespace art {

/// What people laid, by day.
FloorSpot pavingAt(Floor floor, float x, float z);
Rgb kerbAt(float x, float z);
Rgb hemAt(float x, float z, float in);  // of a carpet, so far from its edge
/// The upright side of a step, so far down; its light depends on where it looks.
Rgb riserAt(float along, float down, bool isSunny);
/// Of the cobble that lies there: a street ends with whole stones.
Vec cobbleMiddle(float x, float z);
/// The grain that all old floors share: darker where dirt gathers, paler where many walked.
float ageAt(float x, float z);

}  // namespace art
