#pragma once
#include <string>

#include "art/maps/Land.h"
#include "art/maps/Light.h"
#include "art/maps/render/Sprite.h"

namespace art {

/// The pictures of a land in one light, as the folder `<assets>/map/image/<url>`.
struct Scene {
    std::string url;
    const Light& light;
};
/// False when something cannot be written.
bool paintLand(const Layout& layout, const Land& land, const std::vector<Scene>& scenes, const SpriteStore& store,
               const std::string& assets);

/// Where one can walk on a map, and what hides him; its pictures are there already.
bool writeMap(const Facts& map, const Land& land, const std::string& assets);

}  // namespace art
