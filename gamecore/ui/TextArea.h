#pragma once
#include "engine/node/ScrollArea.h"

namespace ui {

/// Text of one size that scrolls line by line and ends on a whole one: where it is longer than its room, it gets a little
/// less than that.
Owned<ScrollArea> newTextArea(Owned<Node> text, Size room, float fontSize, float lineGap);

}  // namespace ui
