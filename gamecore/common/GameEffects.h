#pragma once

#include "engine/base/Geometry.h"

class Node;

/// Small rewards for the eye.
namespace GameEffects {
/// An ingot appears in the middle of the screen and flies into its lower left corner.
void showGoldEffect();
/// Coins rain from the upper edge of a node; over nothing they stay away.
void showDropSilverEffect(Node* over);
/// The light in which wings, mounts, beasts and all their kin rise to the next step; `at`: the middle of what has risen.
void showRise(Node* parent, Vec2 at, int z = 5);
}  // namespace GameEffects
