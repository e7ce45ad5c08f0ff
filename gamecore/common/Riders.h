#pragma once
#include "engine/node/Node.h"

namespace ui {
/// Riders under their banners at both edges of what is visible, before the valley: nobody is cut, whatever the screen's
/// shape. They leave `calm` free in the middle.
void addRiders(Node& to, const Rect& visible, float calm, int z);
}  // namespace ui
