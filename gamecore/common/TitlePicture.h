#pragma once
#include "engine/node/Node.h"

namespace ui {
/// A title as it stands over a head, around its position; nothing when there is no picture of it. One for sale goes by
/// the item that grants it.
Owned<Node> newTitlePicture(int titleId, bool breathes = true);
}  // namespace ui
