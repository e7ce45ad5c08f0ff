#pragma once
#include "engine/node/Node.h"

/// Movements that many views share.
namespace ui {

/// The panels at the left of the map fold into the button that opens them again. `inner` holds all of the panel and
/// rests at (0, 0) in it.
void foldPanel(Node& inner, bool show, float rise = 80);

/// Slides down to its place as soon as it is on screen.
Owned<Node> newTopDownLayer(Size size, float seconds = 0.3f);

/// Grows to its full size, which is as large as the screen lets a window be: how windows and pop-ups appear.
void popIn(Node& node);

}  // namespace ui
