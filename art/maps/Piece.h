#pragma once
#include <vector>

#include "art/maps/Land.h"
#include "art/maps/render/Sprite.h"

namespace art {

/// An upright strip of a thing. Whoever stands above its foot line is behind it. Pixels, from the anchor.
struct Piece {
    int left, right;  // of the sprite
    int foot;
    int hides;  // down to here it can hide somebody who stands behind it
};

/// As few strips as possible: a long house that stands aslant has no single foot line.
std::vector<Piece> cutUp(const Land::Kind& kind, const Sprite& sprite);

}  // namespace art
