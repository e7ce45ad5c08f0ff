#pragma once
#include "engine/base/Geometry.h"

class Node;

/// The visible area and the root of everything on it.
namespace Screen {
inline constexpr Size kDesign{960, 640};

Node& root();
/// Visible area in points. A window up to 1280 × 720 has a point per pixel; larger ones draw everything larger.
Size size();
/// Device pixels per point.
float pixelsPerPoint();
void setPixels(int width, int height);  // from the window, or from whoever runs without one
}  // namespace Screen
