#pragma once
#include "engine/node/Node.h"

namespace ui {
/// The two who lead the host, large at both edges of what is visible before the valley: nobody is cut, whatever the
/// screen's shape. They leave `calm` free in the middle.
void addLeaders(Node& to, const Rect& visible, float calm, int z);
}  // namespace ui
