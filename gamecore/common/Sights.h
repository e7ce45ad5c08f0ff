#pragma once
#include <string_view>

#include "engine/base/Geometry.h"

/// What is worth a look on a land whose middle is left free for the fight. Maps that share it take turns.
struct Sight {
    std::string_view land;
    Vec2 at;       // its middle, from the upper left, 1 is the whole land
    float closer;  // than what fills the size
};
const Sight* findSight(std::string_view land, int mapId);
