#pragma once
#include "art/sheets/title/Painting.h"

namespace art {

/// Where he stands.
constexpr float kHeroX = 338, kHeroY = 521;
/// The dark rock before the town, calm below where words stand, and somebody on it, seen from behind.
void paintHero(Painting& painting);

}  // namespace art
