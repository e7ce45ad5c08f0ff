#pragma once
#include <cstddef>

class Node;

/// Presses that are being held, and what they are for.
namespace Touches {
bool isHeld(const Node& around);
/// What is pressed there stands for something else from now on: nobody meant that.
void letGo(const Node& around);
/// All that one sees and reads in a node, as a number.
size_t lookOf(const Node& node);
}  // namespace Touches
