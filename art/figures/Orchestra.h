#pragma once
#include <string>

#include "art/figures/Recording.h"

namespace art {

/// Plays a tune (`tunes/`, whose README tells how they are written) on the instruments of the art package. Its end rings
/// out over its beginning: it can be played again and again without a seam.
Recording perform(const std::string& tune, const std::string& instruments);

}  // namespace art
