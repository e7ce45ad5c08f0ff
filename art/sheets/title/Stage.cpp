/*
 * Builds meshes from curves and sheets, then draws them into a buffer that keeps, for each pixel,
 * the surface nearest to the viewer. Corners pass from scene points to pixels through the window,
 * while depth stays in scene points. A skin sets the look of a place as soon as it wins its pixel,
 * and a nearer body added later replaces the whole entry.
 */
#include "art/sheets/title/Stage.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Raster.h"
#include "art/figures/model/Shapes.h"

namespace art {

Still barOf(const std::vector<Girth>& way, int steps, int around) {
    std::vector<Vec> points, wide;
    for (const Girth& girth : way) points.push_back(girth.at), wide.push_back({girth.radius, 0, 0});
    points = smooth(points, steps);
    std::vector<float> radii;
    // The radii travel as the x of a Vec so that the same smoothing yields exactly one for each
    // point. The floor keeps the tube from closing where a radius runs to zero.
    for (const Vec& v : smooth(wide, steps)) radii.push_back(std::max(v.x, 0.05f));
    Still still = tube(points, radii, {}, around);
    const size_t row = size_t(around) + 1;
    const Vec below{0, 1, 0.6f};
    float before = 0.25f;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec along = (points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]).unit(),
                  side = (still.corners[i * row].at - points[i]).unit();
        float turn = std::atan2(below.dot(along.cross(side)), below.dot(side)) / (2 * std::numbers::pi_v<float>);
        // The arc tangent gives -0.5 to 0.5 turns, so whole turns are added to stay closest to the
        // ring before. After 0.45, a raw -0.48 becomes 0.52; otherwise u would jump by one between
        // neighbouring rings.
        turn += std::round(before - turn), before = turn;
        for (size_t k = 0; k < row; ++k) still.corners[i * row + k].u += 0.25f - turn;
    }
    return still;
}

Still clothOf(const std::function<Vec(float s, float t)>& at) {
    constexpr uint32_t across = 150, down = 60;
    constexpr float e = 0.004f;
    Still still;
    for (uint32_t j = 0; j <= down; ++j)
        for (uint32_t i = 0; i <= across; ++i) {
            const float s = float(i) / across, t = float(j) / down;
            // Slopes come from places a little to both sides; at a border one side shrinks to
            // nothing, so `at` is never asked beyond 0 to 1.
            const Vec aside = at(std::min(1.f, s + e), t) - at(std::max(0.f, s - e), t),
                      below = at(s, std::min(1.f, t + e)) - at(s, std::max(0.f, t - e)),
                      normal = aside.cross(below).unit();
            still.corners.push_back({at(s, t), normal.z < 0 ? -normal : normal, s, t, s, t});
            if (i == across || j == down) continue;
            const uint32_t a = j * (across + 1) + i, b = a + across + 1;
            still.faces.push_back({{a, a + 1, b}, 0});
            still.faces.push_back({{a + 1, b + 1, b}, 0});
        }
    return still;
}

void Stage::add(const Still& part, const Skin& skin) {
    const auto seen = [&](const Still::Corner& c) {
        return Corner{(c.at.x - window.left) * window.scale, (c.at.y - window.top) * window.scale, c.at.z};
    };
    for (const Still::Face& face : part.faces) {
        const auto &a = part.corners[face.corners[0]], &b = part.corners[face.corners[1]],
                   &c = part.corners[face.corners[2]];
        const Corner p[3] = {seen(a), seen(b), seen(c)};
        // Pointers go in, so the result holds copies of them and outlives the temporary list.
        const auto [first, last] = std::ranges::minmax({&a, &b, &c}, {}, &Still::Corner::v);
        const Vec along = (last->at - first->at).unit();
        each(p, window.w, window.h, [&](size_t at, float wb, float wc) {
            const float wa = 1 - wb - wc, depth = p[0].depth * wa + p[1].depth * wb + p[2].depth * wc;
            // Greater depth is nearer, and at equal depth the earlier body stays.
            if (depth <= px[at].depth) return;
            px[at] = {depth, (a.normal * wa + b.normal * wb + c.normal * wc).unit(), {}, 0, 0};
            skin(px[at], a.u * wa + b.u * wb + c.u * wc, a.v * wa + b.v * wb + c.v * wc, along);
        });
    }
}

}  // namespace art
