#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

#include "art/common/Vec.h"

namespace art {

/// A point on the way through `points`, `t` from 0 to 1.
inline Vec along(const std::vector<Vec>& points, float t) {
    const float at = t * float(points.size() - 1);
    const auto i = std::min(size_t(at), points.size() - 2);
    return mix(points[i], points[i + 1], at - float(i));
}
/// A round corner: ±1 at the sides, as `sharp` as a box.
inline float squared(float wave, float sharp) { return std::copysign(std::pow(std::abs(wave), sharp), wave); }

}  // namespace art
