/*
 * Constants for the colours of three lights and for the picture's scale in pixels.
 */
#pragma once
#include "art/common/Sun.h"
#include "art/maps/render/Rgb.h"

namespace art {

inline constexpr Rgb sunlight{1.12f, 1.03f, 0.88f}, skylight{0.47f, 0.54f, 0.66f}, groundlight{0.30f, 0.27f, 0.20f};

// 30 and 51.96152 are 60 times the sine and cosine of 30 degrees, so the three change together.
inline constexpr float unitPixels = 60, aheadPixels = 30, upPixels = 51.96152f;

}  // namespace art
