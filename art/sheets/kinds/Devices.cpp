#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

constexpr int kCells = 25;

/// Looks like a code that phones read, and says nothing.
bool isDark(int x, int y) {
    constexpr int kEye = 7, kFar = kCells - kEye;
    const bool left = x <= kEye, top = y <= kEye, right = x >= kFar - 1, bottom = y >= kFar - 1;
    if ((left && top) || (right && top) || (left && bottom)) {
        const int ex = std::abs((right ? x - kFar : x) - 3), ey = std::abs((bottom ? y - kFar : y) - 3),
                  far = std::max(ex, ey);
        return far == 3 || far <= 1;
    }
    return noise(float(x) * 3.7f + 0.5f, float(y) * 5.3f + 0.5f, 42) > 0;
}

void code(cairo_t* k, float x, float y, float size) {
    const float cell = size / kCells;
    for (int j = 0; j < kCells; ++j)
        for (int i = 0; i < kCells; ++i)
            if (isDark(i, j)) cairo_rectangle(k, x + float(i) * cell, y + float(j) * cell, cell * 1.04f, cell * 1.04f);
    cairo_fill(k);
}

/// A shape of its own upright space, leaning a little.
struct Leaning {
    const Canvas& c;
    float x, y, degrees;
    template <class Draw>
    Mask operator()(Draw draw) const {
        return c.shape([&](cairo_t* k) {
            cairo_translate(k, x, y);
            cairo_rotate(k, degrees * M_PI / 180);
            draw(k);
        });
    }
    Mask box(float w, float h, float r) const {
        return (*this)([&](cairo_t* k) {
            const float l = -w / 2, t = -h / 2;
            cairo_new_sub_path(k);
            cairo_arc(k, l + w - r, t + r, r, -M_PI / 2, 0);
            cairo_arc(k, l + w - r, t + h - r, r, 0, M_PI / 2);
            cairo_arc(k, l + r, t + h - r, r, M_PI / 2, M_PI);
            cairo_arc(k, l + r, t + r, r, M_PI, 1.5 * M_PI);
            cairo_close_path(k);
            cairo_fill(k);
        });
    }
};

/// A computer's screen on its foot, which stands at `x`: the land of the game on it.
Mask computer(Canvas& c, float x, float sw, float sh) {
    const float s = float(c.detail()), w = c.w(), h = c.h();
    const Mask foot =
        c.box(x - w * 0.08f, sh - 2, w * 0.16f, h * 0.12f, 3) + c.box(x - w * 0.18f, sh + h * 0.1f, w * 0.36f, 11, 5);
    const Mask frame = c.box(4, 4, sw, sh, 10);
    c.shadow(foot + frame, 8, 0, 6, 0.6f);
    c.raise(foot, {.ramp = iron, .bevel = 4, .light = 0.4f, .slope = 0.3f, .shine = 0.3f});
    c.raise(frame, {.ramp = iron, .bevel = 6, .light = 0.4f, .slope = 0.3f, .shine = 0.3f});
    const Mask screen = rim(c, c.box(13, 13, sw - 18, sh - 18, 4), 2);
    c.fade(screen, Tint(0x33285a), Tint(0xd98a55));
    c.fill(c.circle(sw * 0.76f, sh * 0.5f, sh * 0.1f).blurred(30 * s) * screen, Tint(0xffe0a0, 0.8f));
    const Mask hills = c.shape([&](cairo_t* k) {
        cairo_move_to(k, 0, sh);
        for (float at = 0; at <= sw; at += 3)
            cairo_line_to(k, at, sh * (0.74f - 0.22f * std::abs(layeredNoise(at / sw * 4, 2.5f, 4, 12))));
        cairo_line_to(k, sw, sh);
        cairo_fill(k);
    }) * screen;
    c.fade(hills, Tint(0x4a3048), Tint(0x1a1018));
    return screen;
}

/// The game's own page, where one logs in by name and password: too small to be taken for fields to tap.
Painted weblogin(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), x = w / 2, sh = h * 0.70f;
    const Mask screen = computer(c, x, w - 8, sh);
    letters(c, c.text(e.text, x - w * 0.27f, sh * 0.16f, w * 0.54f, sh * 0.28f), "gold", 1.6f);
    const Mask card = c.box(x - 52, sh * 0.52f, 104, sh * 0.36f, 5);
    c.shadow(card, 5, 0, 3, 0.6f);
    c.fill(card, Tint(0xf4e8d0));
    for (const float y : {0.565f, 0.665f}) {
        c.fill(c.box(x - 42, sh * y, 84, sh * 0.07f, 2), Tint(0xc9b796));
        for (int i = 0; i < 6; ++i) c.spot(x - 35 + 7 * float(i), sh * (y + 0.035f), 2.6f, Tint(0x3a2a20));
    }
    c.fill(c.box(x - 24, sh * 0.775f, 48, sh * 0.075f, 3), Tint(0xb8281c));
    gloss(c, screen, 0.12f);

    const float top = h * 0.885f, high = h * 0.10f;  // keys before it, and a mouse
    const Mask board = c.box(x - w * 0.29f, top, w * 0.58f, high, 5);
    const Mask mouse = c.box(x + w * 0.35f, top + 4, 20, high - 5, 9);
    c.shadow(board + mouse, 5, 0, 4, 0.7f);
    c.raise(board + mouse, {.ramp = iron, .bevel = 3, .light = 0.4f, .slope = 0.3f, .shine = 0.3f});
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 15; ++i) {
            const float wide = w * 0.55f / 15;
            c.fill(c.box(x + (float(i) - 7.5f) * wide + 1, top + 4 + 9 * float(row), wide - 2, 7, 1.5f),
                   Tint(0xb9b6b4));
        }
    return {c.finished(), {}};
}

/// A page on a large screen, and a phone that reads its code.
Painted webscan(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float s = float(c.detail()), w = c.w(), h = c.h(), sw = w * 0.86f, sh = h * 0.68f;
    computer(c, w * 0.38f, sw, sh);
    const float side = sh * 0.62f, x = 30, y = sh * 0.5f + 4 - side / 2;
    const Mask card = c.box(x - 8, y - 8, side + 16, side + 16, 4);
    c.shadow(card, 5, 0, 3, 0.6f);
    c.fade(card, Tint(0xfffdf4), Tint(0xe9dcc0));
    c.fill(c.shape([&](cairo_t* k) { code(k, x, y, side); }), Tint(0x1c120c));
    letters(c, c.text(e.text, x + side + 18, sh * 0.2f, sw - side - 66, sh * 0.3f), "gold", 1.6f);

    const Leaning phone{c, w * 0.79f, h * 0.62f, 8};
    const float pw = w * 0.27f, ph = h * 0.66f;
    const Mask body = phone.box(pw, ph, 11);
    c.shadow(body, 9, -2, 8, 0.75f);
    c.raise(body, {.ramp = iron, .bevel = 4, .light = 0.34f, .slope = 0.2f, .shine = 0.5f});
    const Mask glass = phone.box(pw - 10, ph - 26, 4);
    c.fade(glass, Tint(0x0d1420), Tint(0x182638));
    const float seen = pw * 0.62f;
    const Mask paper = phone.box(seen + 8, seen + 8, 2);
    c.fill(paper, Tint(0xd8d2c4));
    c.fill(phone([&](cairo_t* k) { code(k, -seen / 2, -seen / 2, seen); }), Tint(0x151515));
    const Mask corners = phone([&](cairo_t* k) {
        const float a = seen / 2 + 9, b = a - 13;
        for (const auto& [sx, sy] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {1.f, 1.f}, {-1.f, 1.f}}) {
            cairo_move_to(k, sx * b, sy * a);
            cairo_line_to(k, sx * a, sy * a);
            cairo_line_to(k, sx * a, sy * b);
        }
        cairo_set_line_width(k, 3);
        cairo_stroke(k);
    });
    c.fill(corners, Tint(0x5cf58a));
    const Mask beam = phone([&](cairo_t* k) {
        cairo_rectangle(k, -seen / 2 - 8, 4, seen + 16, 2.4f);
        cairo_fill(k);
    });
    c.glow(beam.blurred(7 * s) * glass * 2, Tint(0x3cff7c, 0.9f));
    c.fill(beam, Tint(0xd8ffe4));
    return {c.finished(), {}};
}

/// What stands on a phone's screen for an app.
Painted apptile(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float size = std::min(c.w(), c.h()) - 8, x = (c.w() - size) / 2, y = (c.h() - size) / 2 - 1;
    const Mask tile = c.box(x, y, size, size, size * 0.22f);
    c.shadow(tile, 5, 0, 4, 0.6f);
    const Mask inside = rim(c, tile, size * 0.03f);
    c.raise(inside, {.ramp = ramp(e.value("ramp", "red")), .bevel = size * 0.08f, .light = 0.42f, .slope = 0.35f});
    c.fill(c.circle(c.w() / 2, y + size * 0.45f, size * 0.2f).blurred(size * 0.5f * float(c.detail())) * inside,
           Tint(0xffe2a0, 0.5f));
    const float sign = size * 0.66f;
    const Mask shape =
        c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), (c.w() - sign) / 2, y + (size - sign) / 2, sign); });
    c.shadow(shape, size * 0.03f, 0, size * 0.02f, 0.5f);
    c.fade(shape, Tint(0xfffdf2), Tint(0xf2dcae));  // ivory, inlaid
    gloss(c, inside, 0.12f);
    return {c.finished(), {}};
}

}  // namespace

KindTable deviceKinds() { return {{"webscan", webscan}, {"weblogin", weblogin}, {"apptile", apptile}}; }

}  // namespace art
