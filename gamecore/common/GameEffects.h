#pragma once

class Node;

/// Small rewards for the eye.
namespace GameEffects {
/// An ingot appears in the middle of the screen and flies into its lower left corner.
void showGoldEffect();
/// Coins rain from the upper edge of a node; over nothing they stay away.
void showDropSilverEffect(Node* over);
}  // namespace GameEffects
