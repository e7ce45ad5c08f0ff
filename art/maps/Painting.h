#pragma once
#include <string>

#include "art/maps/Land.h"
#include "art/maps/render/Sprite.h"

namespace art {

/// Paints a map into `<assets>/map`. False when something cannot be written.
bool paintMap(const Facts& facts, const Layout& layout, const Land& land, const SpriteStore& store,
              const std::string& assets);

}  // namespace art
