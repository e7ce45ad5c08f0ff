#pragma once
#include "engine/node/Node.h"

namespace ui {
/// The eight trigrams, turning slowly: under what is forged, set or merged.
Owned<Node> newTrigrams(float diameter);
}  // namespace ui
