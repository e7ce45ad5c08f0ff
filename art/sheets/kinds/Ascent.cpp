#include <cairo.h>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

constexpr Relief kTop{.ramp = stone, .bevel = 7, .light = 0.6f, .contrast = 0.8f, .slope = -0.15f, .grain = 0.12f};
constexpr Relief kSide{.ramp = stone, .bevel = 5, .light = 0.3f, .contrast = 0.9f, .slope = 0.5f, .grain = 0.3f};
constexpr Relief kStep{.ramp = stone, .bevel = 3, .light = 0.52f, .contrast = 0.9f, .slope = 0.2f, .grain = 0.2f};

Mask ellipse(const Canvas& c, float x, float y, float rx, float ry) {
    return c.shape([&](cairo_t* k) {
        cairo_translate(k, x, y);
        cairo_scale(k, rx, ry);
        cairo_arc(k, 0, 0, 1, 0, 2 * M_PI);
        cairo_fill(k);
    });
}

/// Slabs that hang in the air, each a little higher than the one before.
void stairs(Canvas& c, float x1, float y1, float x2, float y2) {
    constexpr int kSteps = 9;
    for (int i = 1; i < kSteps; ++i) {
        const float t = float(i) / kSteps, x = x1 + (x2 - x1) * t, y = y1 + (y2 - y1) * t;
        if (y < -20 || y > c.h() + 20) continue;
        const Mask under = c.box(x - 31, y + 2, 62, 12, 3);
        c.shadow(under, 6, 0, 7, 0.6f);
        c.raise(under, kSide);
        c.raise(c.box(x - 33, y - 5, 66, 10, 4), kStep);
    }
}

/// A round of rock with a golden ring, where somebody can stand; broken off below.
void island(Canvas& c, float x, float y) {
    const Mask rock = c.shape([&](cairo_t* k) {
        cairo_move_to(k, x - 92, y);
        cairo_curve_to(k, x - 84, y + 34, x - 52, y + 30, x - 38, y + 52);
        cairo_curve_to(k, x - 24, y + 62, x - 14, y + 48, x + 4, y + 72);
        cairo_curve_to(k, x + 22, y + 58, x + 30, y + 44, x + 50, y + 40);
        cairo_curve_to(k, x + 74, y + 30, x + 86, y + 26, x + 92, y);
        cairo_close_path(k);
        cairo_fill(k);
    });
    c.shadow(rock, 14, 0, 12, 0.7f);
    c.raise(rock, kSide);
    c.raise(ellipse(c, x, y, 95, 27), kTop);
    const Mask ring = ellipse(c, x, y, 78, 21) - ellipse(c, x, y, 73, 18.5f);
    c.fill(ring.blurred(8), Tint(0xffa030, 0.65f));
    c.raise(ring, {.ramp = gold, .bevel = 2, .light = 0.65f, .shine = 0.5f});
    c.fill(ellipse(c, x, y, 58, 14).blurred(22), Tint(0xffc060, 0.25f));
}

/// A length of a way into the sky, with a place at its lower left and one at its upper right. Each length goes on where
/// the one below it ends.
Painted ascent(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float left = 110, right = c.w() - 110, low = c.h() - 70, high = c.h() / 2 - 70;
    stairs(c, left, low, right, high);
    stairs(c, right, high, left, low - c.h());
    stairs(c, right, high + c.h(), left, low);
    island(c, left, low);
    island(c, right, high);
    return {c.finished(), {}};
}

}  // namespace

KindTable ascentKinds() { return {{"ascent", ascent}}; }

}  // namespace art
