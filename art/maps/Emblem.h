#pragma once
#include "art/maps/Floors.h"

namespace art {

/// An inlaid disk, around a great sign on its bed if there is one. Where time took its stones, what lies below shows.
FloorSpot emblemAt(float x, float z, const Layout::Area& area, const FloorSpot& below);
/// Of the stones around an area, and of its steps.
Rgb stepTone(const Layout::Area& area);

}  // namespace art
