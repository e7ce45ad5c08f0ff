#pragma once
#include <string>
#include <vector>

#include "art/common/Picture.h"
#include "art/maps/render/Mesh.h"

namespace art {

/// How much sun and sky reach the ground around a thing; one cell is 2 × 2 pixels.
struct Shade {
    int x = 0, y = 0, w = 0, h = 0;  // cells, from the anchor
    std::vector<uint8_t> sun, sky;   // 255: all of it
};

/// Which part of a pixel's light comes from the sun, and which from the thing itself; 255: all.
struct Share {
    uint8_t sun = 0, glow = 0;
};

/// A thing as it stands on a map by day, seen from its anchor on the ground.
struct Sprite {
    Picture picture;
    std::vector<Share> shares;  // of each pixel: other lights can be laid upon it
    int x = 0, y = 0;
    Shade shade;
};

/// Sums up a mesh: equal ones look alike.
std::string markOf(const Mesh& mesh);

/// Draws meshes, and remembers what they looked like: a map that is laid out anew is painted quickly.
class SpriteStore {
public:
    /// `mark` sums up how meshes are drawn; another one empties the folder.
    SpriteStore(std::string folder, const std::string& mark);
    std::vector<Sprite> draw(const std::vector<const Mesh*>& meshes) const;

private:
    std::string folder_, mark_;
};

}  // namespace art
