/*
 * Tells how much light from one direction reaches a point of a still figure. The constructor lays
 * a grid across that direction and keeps the greatest depth in each cell, which is the surface
 * nearest the light; `lit()` then compares a point with the four cells around it. Both must
 * measure with the same axes, origin and cell size.
 */
#include "art/figures/model/Depth.h"

#include <algorithm>
#include <limits>

#include "art/figures/model/Raster.h"

namespace art {

Depth::Depth(const Still& still, Vec toward, float cell) : toward_(toward.unit()), cell_(cell) {
    // With light from nearly straight above or below, the product with the y axis would shrink
    // towards zero, so z takes its place.
    side_ = (std::abs(toward_.y) < 0.95f ? toward_.cross({0, 1, 0}) : toward_.cross({0, 0, 1})).unit();
    high_ = side_.cross(toward_);
    std::vector<Corner> seen;
    seen.reserve(still.corners.size());
    float right = -1e9f, top = -1e9f;
    left_ = low_ = 1e9f;
    for (const auto& c : still.corners) {
        seen.push_back({c.at.dot(side_), c.at.dot(high_), c.at.dot(toward_)});
        left_ = std::min(left_, seen.back().x), right = std::max(right, seen.back().x);
        low_ = std::min(low_, seen.back().y), top = std::max(top, seen.back().y);
    }
    if (seen.empty()) return;
    w_ = std::min(2048, int((right - left_) / cell_) + 3), h_ = std::min(2048, int((top - low_) / cell_) + 3);
    // Cells that no face covers keep the lowest value and so shade nothing.
    near_.assign(size_t(w_) * h_, -std::numeric_limits<float>::max());
    for (Corner& c : seen) c.x = (c.x - left_) / cell_ + 1.5f, c.y = (c.y - low_) / cell_ + 1.5f;
    for (const auto& face : still.faces) {
        const Corner p[3] = {seen[face.corners[0]], seen[face.corners[1]], seen[face.corners[2]]};
        each(p, w_, h_, [&](size_t at, float wb, float wc) {
            near_[at] = std::max(near_[at], p[0].depth * (1 - wb - wc) + p[1].depth * wb + p[2].depth * wc);
        });
    }
}

float Depth::lit(Vec at, Vec normal) const {
    // a step out of the surface, so that it doesn't shade itself
    at = at + normal * (cell_ * 1.2f) + toward_ * (cell_ * 1.2f);
    // Half a cell less than the corners got, so that whole numbers fall on the middles of cells
    // and the blend below weighs them rightly.
    const float x = (at.dot(side_) - left_) / cell_ + 1, y = (at.dot(high_) - low_) / cell_ + 1;
    const float far = at.dot(toward_);
    const int x0 = below(x), y0 = below(y);
    // Outside the grid a point counts as fully lit.
    if (x0 < 0 || y0 < 0 || x0 + 1 >= w_ || y0 + 1 >= h_) return 1;
    const float tx = x - float(x0), ty = y - float(y0);
    const float* row = &near_[size_t(y0) * w_ + x0];
    const auto free = [&](float near) { return near <= far ? 1.f : 0.f; };
    return (free(row[0]) * (1 - tx) + free(row[1]) * tx) * (1 - ty) +
           (free(row[w_]) * (1 - tx) + free(row[w_ + 1]) * tx) * ty;
}

}  // namespace art
