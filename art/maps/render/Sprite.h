#pragma once
#include <functional>
#include <vector>

#include "art/common/Picture.h"
#include "art/maps/render/Mesh.h"

namespace art {

/// How much sun and sky reach the ground around a thing; one cell is 2 × 2 pixels.
struct Shade {
    int x = 0, y = 0, w = 0, h = 0;  // cells, from the anchor
    std::vector<uint8_t> sun, sky;   // 255: all of it
};

/// A thing as it stands on a map, seen from its anchor on the ground.
struct Sprite {
    Picture picture;
    int x = 0, y = 0;
    Shade shade;
};

/// Draws meshes on all cores. The meshes must live until it is done.
std::vector<Sprite> drawSprites(const std::vector<const Mesh*>& meshes);

}  // namespace art
