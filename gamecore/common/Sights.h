#pragma once
#include <optional>
#include <string_view>

#include "engine/base/Geometry.h"

/// What of a land's picture is worth a look in a window.
struct Sight {
    Vec2 at;       // its middle, from the upper left, 1 is the whole land
    float closer;  // than what fills the size
};
/// Of a land whose middle is left free for the fight.
std::optional<Sight> findSight(std::string_view land);
/// In a list of ways: what tells a map from others that look alike.
std::optional<Sight> findWaySight(int mapId);

/// How large a picture has to be drawn to fill a window.
float fillingScale(Size picture, Size window);
/// How far the middle of a picture, as large as it is drawn, lies from that of its window when `at` is seen there: in the
/// middle, or as near to it as the edges allow.
Vec2 shiftTo(Size picture, Size window, Vec2 at);
