#pragma once
#include <algorithm>
#include <cmath>

namespace art {

/// A triangle's corner on a grid of samples.
struct Corner {
    float x, y, depth;
};
/// Calls `fill(index of the sample, b, c)` for every sample inside the triangle.
template <typename Fn>
void each(const Corner (&p)[3], int w, int h, Fn&& fill) {
    const float area = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[1].y - p[0].y) * (p[2].x - p[0].x);
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
    const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
    // what is seen from its edge covers nothing; rounding would spread it over all samples around it
    if (std::abs(area) < 0.01f * (right - left + bottom - top) + 1e-4f) return;
    const int x0 = std::max(0, int(left)), x1 = std::min(w - 1, int(right));
    const int y0 = std::max(0, int(top)), y1 = std::min(h - 1, int(bottom));
    for (int y = y0; y <= y1; ++y) {
        for (int x = x0; x <= x1; ++x) {
            const float px = float(x) + 0.5f - p[0].x, py = float(y) + 0.5f - p[0].y;
            const float b = (px * (p[2].y - p[0].y) - py * (p[2].x - p[0].x)) / area;
            const float c = ((p[1].x - p[0].x) * py - (p[1].y - p[0].y) * px) / area;
            if (b >= 0 && c >= 0 && b + c <= 1) fill(size_t(y) * w + x, b, c);
        }
    }
}

}  // namespace art
