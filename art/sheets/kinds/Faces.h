#pragma once
#include <string>

#include "art/common/Picture.h"

namespace art {

/// The head of anybody dressed in people.txt or players.txt, from the very model that walks about; "mage3/2" shows the
/// woman. `span` is how much is seen, in the measure of figures: 0.38 a face, 0.62 head and shoulders. Empty when nobody has that name.
Picture faceOf(const std::string& who, int side, float span);

/// The head of a monster, by its number in creatures.txt; empty when it has no model.
Picture beastOf(const std::string& id, int side);

}  // namespace art
