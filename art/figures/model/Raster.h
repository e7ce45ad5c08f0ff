#pragma once
#include <algorithm>
#include <cmath>

namespace art {

/// A triangle's corner on a grid of samples.
struct Corner {
    float x, y, depth;
};
/// Without a branch, as std::min of a list has.
inline float least(float a, float b, float c) { return std::min(std::min(a, b), c); }
inline float most(float a, float b, float c) { return std::max(std::max(a, b), c); }

/// Calls `fill(index of the sample, b, c)` for every sample inside the triangle.
template <typename Fn>
void each(const Corner (&p)[3], int w, int h, Fn&& fill) {
    const float area = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[1].y - p[0].y) * (p[2].x - p[0].x);
    const float left = least(p[0].x, p[1].x, p[2].x), right = most(p[0].x, p[1].x, p[2].x);
    const float top = least(p[0].y, p[1].y, p[2].y), bottom = most(p[0].y, p[1].y, p[2].y);
    // what is seen from its edge covers nothing; rounding would spread it over all samples around it
    if (std::abs(area) < 0.01f * (right - left + bottom - top) + 1e-4f) return;
    // samples lie in the middle of their cells; most triangles are so small that this leaves one or two
    constexpr float nearly = 0.45f;
    const int x0 = std::max(0, int(left + nearly)), x1 = std::min(w - 1, int(right - nearly));
    const int y0 = std::max(0, int(top + nearly)), y1 = std::min(h - 1, int(bottom - nearly));
    if (x0 > x1 || y0 > y1) return;
    const float way = area < 0 ? -1 : 1, size = area * way, most = size * 1.001f;
    const float bx = (p[2].x - p[0].x) * way, by = (p[2].y - p[0].y) * way;
    const float cx = (p[1].x - p[0].x) * way, cy = (p[1].y - p[0].y) * way;
    for (int y = y0; y <= y1; ++y) {
        const float py = float(y) + 0.5f - p[0].y;
        bool isInside = false;
        for (int x = x0; x <= x1; ++x) {
            const float px = float(x) + 0.5f - p[0].x, partB = px * by - py * bx, partC = cx * py - cy * px;
            if ((partB < 0) | (partC < 0) | (partB + partC > most)) {  // before the slow divisions
                if (isInside) break;
                continue;
            }
            isInside = true;
            const float b = partB / size, c = partC / size;
            if (b + c <= 1) fill(size_t(y) * w + x, b, c);
        }
    }
}

}  // namespace art
