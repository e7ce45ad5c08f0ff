#pragma once
#include "art/common/Vec.h"

namespace art {

/// One sun for everything, high over the left shoulder of whoever looks: land and people throw the same shadows.
inline const Vec sunward = Vec{-0.37f, 0.92f, 0.55f}.unit();
/// Seen from 30 degrees above the floor: a step ahead counts half, a step up 0.866 of its length.
inline constexpr Vec viewer{0, 0.5f, 0.8660254f};

}  // namespace art
