/*
 * Tells whether a spot lies on a character drawn as straight strokes. `isQin` and `isLing` each
 * hold their strokes as lines from (x, y) to (toX, toY) and hand them to `covers` with half a
 * stroke's width.
 */
#include "art/figures/model/Writing.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace art {
namespace {

struct Stroke {
    float x, y, toX, toY;
};

// Measures from the spot to the nearest point of a stroke: `t` is held between 0 and 1, so the
// ends come out round. A stroke needs some length, or `t` divides by zero.
bool covers(std::span<const Stroke> strokes, Vec spot, float half) {
    return std::ranges::any_of(strokes, [&](const Stroke& s) {
        const Vec way{s.toX - s.x, s.toY - s.y, 0}, off = spot - Vec{s.x, s.y, 0};
        const float t = std::clamp((off.x * way.x + off.y * way.y) / way.dot(way), 0.f, 1.f);
        return std::hypot(off.x - way.x * t, off.y - way.y * t) < half;
    });
}

}  // namespace

bool isQin(Vec at) {  // both halves are alike but for the first stroke of its 禾
    static constexpr Stroke first[]{{-0.166f, -0.097f, 0.143f, -0.023f}},
        strokes[]{{0, 0.417f, 0.229f, 0.417f},   {0, 0.314f, 0.194f, 0.314f},       {0, 0.211f, 0.320f, 0.211f},
                  {0, 0.500f, 0, 0.211f},        {0.086f, 0.211f, 0.371f, -0.029f}, {0, -0.063f, 0, -0.491f},
                  {0, -0.189f, 0.243f, -0.189f}, {0.029f, -0.211f, 0.257f, -0.400f}};
    // The mirrored table is drawn for x of 0 and more, so a spot at -0.2 is looked up at 0.2; the
    // slanting `first` needs the true x.
    return covers(first, at, 0.027f) || covers(strokes, {std::abs(at.x), at.y, 0}, 0.027f);
}

bool isLing(Vec at) {
    static constexpr Stroke strokes[]{{0, 0.50f, -0.50f, 0.08f},       {0, 0.50f, 0.50f, 0.08f},
                                      {-0.15f, 0.13f, 0.15f, 0.13f},   {-0.27f, -0.09f, 0.27f, -0.09f},
                                      {0.27f, -0.09f, 0.27f, -0.34f},  {0.27f, -0.34f, 0.14f, -0.31f},
                                      {-0.04f, -0.09f, -0.04f, -0.56f}};
    return covers(strokes, at, 0.050f);
}

}  // namespace art
