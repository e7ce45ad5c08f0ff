#pragma once
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

class Node;

/// What a player sees of the nodes: for driven runs.
namespace Drive {
std::string nameOf(const Node& node);
/// What no clip and no edge of the screen cuts off, in screen points; a negative size: nothing.
Rect visibleBox(const Node& node);
/// `taker` where it takes the presses that are meant for the node, else nothing.
const Node* coverOf(const Node& node, const Node* taker);
/// Whether these words stand within a visible text.
bool reads(std::string_view words);
/// What there is where the path ends to fit, in a line.
std::string summary(std::string_view path);
}  // namespace Drive
