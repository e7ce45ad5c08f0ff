#pragma once
#include "gamecore/scene/map/Coordinate.h"

/// Where a great beast is about to strike: a red disc fills up, and whoever still stands in it then is hit.
namespace GroundMark {
void show(Tile at);
}
