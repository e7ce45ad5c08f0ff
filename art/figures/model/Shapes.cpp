/*
 * Builds triangle meshes for models from rows of corners: bars, balls, thin blades and the plumage
 * of a wing. tube, ball and leaf each work out their rows and then hand them to join, which links
 * neighbouring rows purely by their place in the list, so the order in which corners are pushed
 * matters. addPlumage lays leaves along a bone and adds them to the caller's Still.
 */
#include "art/figures/model/Shapes.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Curve.h"

namespace art {
namespace {

// Expects rows of around + 1 corners, from index 0 on. With around 10 a row has 11, so the square
// at i 1, k 2 starts at corner 13 and becomes {13, 14, 24} and {14, 25, 24}.
void join(Still& still, int rows, int around) {
    const auto row = uint32_t(around + 1);
    for (uint32_t i = 0; i + 1 < uint32_t(rows); ++i)
        for (uint32_t k = 0; k + 1 < row; ++k) {
            const uint32_t a = i * row + k;
            still.faces.push_back({{a, a + 1, a + row}, 0});
            still.faces.push_back({{a + 1, a + row + 1, a + row}, 0});
        }
}
}  // namespace

Pixel pixelOf(Colour c) {
    // Adding a half rounds to the nearest: 0.5 gives 128, while 1 gives 255.5, which is cut to
    // 255.
    const auto byte = [](float v) { return uint8_t(255 * std::clamp(v, 0.f, 1.f) + 0.5f); };
    return {byte(c.r), byte(c.g), byte(c.b), 255};
}

Coat plain(Colour colour, float glow) {
    Picture one(1, 1);
    one.at(0, 0) = pixelOf(colour);
    Coat coat{.colour = Texture::of(one)};
    coat.glow = glow;
    return coat;
}

// Needs at least two points, since v divides by count - 1, and a radius for each of them.
Still tube(const std::vector<Vec>& points, const std::vector<float>& radii, const Coat& coat, int around, float flat) {
    Still still{.coats = {coat}};
    Vec side{1, 0, 0};
    const auto count = int(points.size());
    for (int i = 0; i < count; ++i) {
        const Vec along = (points[std::min(i + 1, count - 1)] - points[std::max(i - 1, 0)]).unit();
        // The side of the last ring is carried on, less its part along the bar, so that the rings
        // do not twist against each other. Where the bar runs almost along it, too little is left,
        // and z takes over.
        side = side - along * along.dot(side);
        if (side.length() < 0.1f) side = Vec{0, 0, 1} - along * along.z;
        side = side.unit();
        const Vec other = along.cross(side);
        // k reaches around itself: the seam has two corners, with u 0 and u 1, or the texture
        // would run backwards across the last strip.
        for (int k = 0; k <= around; ++k) {
            const float angle = 2 * pi * float(k) / float(around);
            const Vec out = side * std::cos(angle) + other * (std::sin(angle) * flat);
            const float u = float(k) / float(around), v = float(i) / float(count - 1);
            still.corners.push_back({points[i] + out * radii[i], out.unit(), u, v, u, v});
        }
    }
    join(still, count, around);
    return still;
}

Still burning(const Tongue& tongue) { return tube(tongue.points, tongue.radii, {.burns = true}, 10); }

Still ball(Vec middle, Vec right, Vec up, Vec ahead, const Coat& coat) {
    constexpr int rows = 9, around = 12;
    Still still{.coats = {coat}};
    for (int i = 0; i < rows; ++i)
        for (int k = 0; k <= around; ++k) {
            const float v = float(i) / (rows - 1), u = float(k) / around, a = pi * (v - 0.5f), b = 2 * pi * u;
            const float x = std::cos(a) * std::sin(b), y = std::sin(a), z = std::cos(a) * std::cos(b);
            // Dividing by the squared length fits the normal to a stretched ball: an axis of
            // length 2 moves the corner by 2x but the normal by x / 2. This needs axes at right
            // angles, none of them zero.
            const Vec normal = right * (x / right.dot(right)) + up * (y / up.dot(up)) + ahead * (z / ahead.dot(ahead));
            still.corners.push_back({middle + right * x + up * y + ahead * z, normal.unit(), u, v, u, v});
        }
    join(still, rows, around);
    return still;
}

Still leaf(const std::vector<Vec>& path, const std::vector<float>& halves, Vec face, Coat coat, float ridge) {
    coat.alpha = Coat::Alpha::Holes;
    Still still{.coats = {std::move(coat)}};
    std::vector<Vec> wide;
    for (const float half : halves) wide.push_back({half, 0, 0});
    // Both go through the same curve in the same steps, so that widths[i] belongs to points[i];
    // path and halves must be equally long.
    const std::vector<Vec> points = smooth(path, 3), widths = smooth(wide, 3);
    const auto count = int(points.size());
    for (int i = 0; i < count; ++i) {
        const Vec along = (points[std::min(i + 1, count - 1)] - points[std::max(i - 1, 0)]).unit();
        // `out` is `face` less its part along the path, so the path must not run straight toward
        // `face`.
        const Vec across = along.cross(face).unit(), out = across.cross(along);
        for (int k = -1; k <= 1; ++k) {
            const float u = 0.5f + 0.5f * float(k), v = float(i) / float(count - 1);
            still.corners.push_back(
                {points[i] + across * (widths[i].x * float(k)) + out * (k ? 0 : ridge * widths[i].x),
                 (out + across * (ridge * 1.6f * float(k))).unit(), u, v, u, v});
        }
    }
    join(still, count, 2);
    return still;
}

void addPlumage(Still& still, const std::function<Vec(float)>& bone, const WingPlane& plane,
                const std::array<FeatherRow, 3>& rows) {
    constexpr int count = 15;
    for (const FeatherRow& row : rows)
        for (int i = 0; i < count; ++i) {
            // The power keeps the feathers low for longer: halfway along, the angle is about
            // -0.79, where an even fan would have -0.57.
            const float t = float(i) / (count - 1), angle = std::lerp(-1.75f, 0.62f, std::pow(t, 1.3f));
            const Vec along = plane.out * std::cos(angle) + plane.up * std::sin(angle);
            const float length = row.length * (0.62f + 0.50f * std::sin(std::min(1.f, t + 0.06f) * pi * 0.6f));
            // Every second feather lies 0.004 further back, so that overlapping neighbours do not
            // share one plane.
            const Vec root = bone(0.05f + 0.95f * t) + plane.face * (-row.behind - 0.004f * float(i % 2)),
                      drop = plane.up * (-0.10f * length) - plane.face * (0.07f * length);
            still.add(leaf(
                {root, root + along * (0.35f * length) + drop * 0.1f, root + along * (0.72f * length) + drop * 0.5f,
                 root + along * (0.92f * length) + drop * 0.85f, root + along * length + drop},
                {row.width * 0.45f, row.width, row.width * 0.95f, row.width * 0.6f, 0.004f}, plane.face, row.coat));
        }
}

std::vector<Vec> smooth(const std::vector<Vec>& points, int steps) { return curveThrough(points, steps); }

}  // namespace art
