#pragma once
#include <string_view>

class BasePanel;
class Node;

namespace ui {

/// A window that is a place of its own: this picture fills its frame, and its pages become glass. Its pictures leave the
/// left part to whoever stands there: `make<Stage>(size, Stage::Hall::No)`. Dim: words lie all over it.
void layGround(BasePanel& window, std::string_view picture, bool isDim = false);
bool hasGround(const Node& window);
/// A page that shows a place of its own: while it is open, the window's ground is away, of which only slices would look
/// out.
void coverGround(Node& page);

}  // namespace ui
