#pragma once
#include "art/common/Vec.h"
#include "art/maps/render/Rgb.h"

namespace art {

/// One sun for everything on a map, high over the left shoulder of whoever looks; figures are lit nearly alike.
inline const Vec sunward = Vec{-0.37f, 0.92f, 0.55f}.unit();
inline constexpr Rgb sunlight{1.12f, 1.03f, 0.88f}, skylight{0.47f, 0.54f, 0.66f}, groundlight{0.30f, 0.27f, 0.20f};

/// Maps are seen from 30 degrees above the floor: a step ahead counts half, a step up 0.866 of its length.
inline constexpr Vec viewer{0, 0.5f, 0.8660254f};
inline constexpr float unitPixels = 60, aheadPixels = 30, upPixels = 51.96152f;

}  // namespace art
