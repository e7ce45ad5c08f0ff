#pragma once
#include "art/sheets/title/Stage.h"

namespace art {

/// Where he stands.
inline constexpr float kHeroX = 354, kHeroY = 521;
/// What of the stage lies nearer belongs to him.
inline constexpr float kBeforeAll = 1000;

/// Somebody who dares, seen from behind, his cloak in the storm.
void addHero(Stage& stage);
/// Where the rock ends above.
float crestAt(float x);
/// The dark rock before the town, calm below where words stand.
void paintRock(Painting& painting);
void paintSword(Painting& painting);

}  // namespace art
