#pragma once
#include <functional>

#include "engine/base/Geometry.h"

class Node;

/// A closing window shrinks and flies to its button, so that one knows where to find it again. `home`: how far left of and
/// below the screen's upper right corner that is.
void flyHome(Node& window, Vec2 home, std::function<void()> then);
