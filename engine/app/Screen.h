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
/// Before the game starts: decides its size for the whole run, so that no view has to move later.
void setPixels(int width, int height);
/// The window changed while playing: the same picture larger or smaller, with bars where the shapes differ.
void fitInto(int width, int height);
/// The part of the window that the picture fills, in pixels, y down.
Rect area();
}  // namespace Screen
