#pragma once
#include "engine/node/Node.h"

struct fashions_wardrobeRow;

/// What garments add up to, for the player's own class.
struct FashionAttr {
    int attack = 0, defence = 0, magicDefence = 0, hp = -1, power = -1;  // below 0: not told

    static FashionAttr ofGarments();
    static FashionAttr ofLevel(const fashions_wardrobeRow& row);
};

namespace ui {
/// A line for each, from the upper edge of a node that is as high as they are.
Owned<Node> newFashionAttr(const FashionAttr& attr, float width);
}  // namespace ui
