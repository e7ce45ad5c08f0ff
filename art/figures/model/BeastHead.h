#pragma once
#include <string>

#include "art/mesh/Model.h"

namespace art {

/// The head of a furious beast, for pictures from near: y up, z ahead, 1 broad between the cheeks. "bear:FUR:TIPS:EYES"
/// roars, "icebear:…" below a crown of ice, "wolf:…" snarls, "ox:…" lowers its horns, "ant:…" opens its pincers.
Still beastHead(const std::string& beast);

}  // namespace art
