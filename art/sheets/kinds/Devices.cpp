/*
 * Paints devices as layered pictures: a long table, a computer showing a login page, the same
 * computer with a phone reading a code from it, and an app's tile. Each painter builds its own
 * canvas from the entry's size, lays masks on it from back to front and returns the finished
 * picture. The two computer scenes share one routine that paints the machine and hands back the
 * mask of its screen, so that the page goes on next and the gloss over everything last. Both look
 * up "keyart" among all kinds while painting.
 */
#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

// Cells along one side, for the pattern and its drawing alike. The eyes with their light borders
// take 8 at either end, which leaves 9 between them.
constexpr int kCells = 25;

/// Looks like a code that phones read, and says nothing.
bool isDark(int x, int y) {
    constexpr int kEye = 7, kFar = kCells - kEye;
    const bool left = x <= kEye, top = y <= kEye, right = x >= kFar - 1, bottom = y >= kFar - 1;
    // Three corners carry an eye, the lower right one does not. The tests reach one cell past the
    // eye's 7, so that a light border parts it from the noise.
    if ((left && top) || (right && top) || (left && bottom)) {
        // Distance from the eye's middle, counted in square rings: 0 and 1 are the dark core, 2 is
        // light, 3 the dark ring, 4 the light border. At x = 17, y = 0 it is max(|17 - 18 - 3|, |0
        // - 3|) = 4, so light; at x = 18 it is 3, so dark.
        const int ex = std::abs((right ? x - kFar : x) - 3), ey = std::abs((bottom ? y - kFar : y) - 3),
                  far = std::max(ex, ey);
        return far == 3 || far <= 1;
    }
    return noise(float(x) * 3.7f + 0.5f, float(y) * 5.3f + 0.5f, 42) > 0;
}

void code(cairo_t* k, float x, float y, float size) {
    const float cell = size / kCells;
    // Cells are drawn 4% too large so that no hairlines show between neighbours. They all go into
    // one path, filled once: under cairo's default winding rule the overlaps stay solid.
    for (int j = 0; j < kCells; ++j)
        for (int i = 0; i < kCells; ++i)
            if (isDark(i, j)) cairo_rectangle(k, x + float(i) * cell, y + float(j) * cell, cell * 1.04f, cell * 1.04f);
    cairo_fill(k);
}

/// A shape of its own upright space, leaning a little.
struct Leaning {
    // Only a reference: the canvas must outlive this.
    const Canvas& c;
    float x, y, degrees;
    template <class Draw>
    Mask operator()(Draw draw) const {
        return c.shape([&](cairo_t* k) {
            // Moving before turning makes (x, y) the pivot. What draw paints is therefore measured
            // from the middle of the shape, with y running down along the leaning side.
            cairo_translate(k, x, y);
            cairo_rotate(k, degrees * M_PI / 180);
            draw(k);
        });
    }
    Mask box(float w, float h, float r) const {
        return (*this)([&](cairo_t* k) {
            const float l = -w / 2, t = -h / 2;
            // Without a new sub-path, cairo would join the first arc to any point left over. The
            // straight sides come by themselves, as each arc is linked to the end of the one
            // before. r should be at most half the shorter side.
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

/// The top of a long table, seen a little from above, and its front.
Painted desk(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float w = c.w(), h = c.h(), edge = h * 0.6f;
    // Reaches 4 below the edge, under the front that is painted later; the gold strip, from edge -
    // 2 to edge + 4, then covers the seam.
    const Mask top = c.box(0, 0, w, edge + 4);
    c.shadow(top, 10, 0, -3, 0.6f);
    c.raise(top, {.ramp = lacquer,
                  .bevel = 3,
                  .light = 0.46f,
                  .slope = -0.3f,
                  .shine = 0.1f,
                  .woodGrain = 0.12f,
                  .runsOff = true});
    c.paint([&](float x, float y) {  // a lamp shines on it from above
        // 1 at 0.34 of the width to either side of the lamp's middle, where the light has sunk
        // from 0.26 to about 0.10. Below the edge there is none, as the front faces away.
        const float far = std::hypot((x - w * 0.3f) / (w * 0.34f), (y - edge * 0.4f) / edge);
        return y > edge ? Tint(0, 0, 0, 0) : Tint(0xffb070).with(0.26f * std::exp(-far * far));
    });
    c.raise(c.box(0, edge, w, h - edge), {.ramp = lacquer,
                                          .bevel = 3,
                                          .light = 0.3f,
                                          .slope = 0.3f,
                                          .shine = 0.1f,
                                          .woodGrain = 0.12f,
                                          .runsOff = true});
    c.raise(c.box(0, edge - 2, w, 6, 2), {.ramp = gold, .bevel = 2, .light = 0.5f, .shine = 0.4f, .runsOff = true});
    return {c.finished(), {}};
}

/// A computer's screen on its foot, the game's title in it. Returns the screen.
Mask computer(Canvas& c, float x, float sw, float sh) {
    // The frame always starts at (4, 4); x places only the neck and foot, which may stand off its
    // middle.
    const float w = c.w(), h = c.h();
    const float ground = h * 0.865f;
    const auto plate = [&](float down) { return c.ellipse(x, ground + down, w * 0.17f, h * 0.028f); };
    // The neck begins 6 above the frame's lower rim, at sh + 4, and so must be painted before the
    // frame that hides its end.
    const Mask neck = c.shape([&](cairo_t* k) {
        cairo_move_to(k, x - w * 0.052, sh - 2), cairo_line_to(k, x + w * 0.052, sh - 2);
        cairo_line_to(k, x + w * 0.062, ground), cairo_line_to(k, x - w * 0.062, ground);
        cairo_fill(k);
    });
    const Mask frame = c.box(4, 4, sw, sh, 9);
    c.shadow(plate(6), 10, 5, 7, 0.9f);
    c.fade(plate(6), Tint(0x4a3220), Tint(0x140b07));  // it is as thick as a finger
    c.raise(plate(0), {.ramp = bronze, .bevel = 4, .light = 0.42f, .slope = 0.3f, .shine = 0.5f});
    c.shadow(neck, 6, 3, 3, 0.6f);
    c.raise(neck, {.ramp = bronze, .bevel = 9, .light = 0.30f, .slope = -0.25f, .shine = 0.5f});
    c.shadow(frame, 9, 0, 6, 0.7f);
    const Mask inside = rim(c, frame, 2.4f);
    c.raise(inside, {.ramp = iron, .bevel = 5, .light = 0.24f, .slope = 0.2f, .shine = 0.5f});
    c.fill(c.box(11, 11, sw - 14, sh - 14, 4), Tint(0x080606));
    const Mask screen = c.box(13, 13, sw - 18, sh - 18, 3);
    // A canvas of its own, because keep cuts away all outside the screen and would take the foot
    // and frame too.
    Canvas shown(int(w), int(h), c.detail());
    // The picture is twice as wide as high, fills the height and is centred. With sw = 300 and sh
    // = 200 it is 364 wide on a screen of 282, so 41 are cut off at each side.
    const float high = sh - 18, wide = 2 * high;
    shown.picture(kinds().at("keyart")({.w = 960, .h = 480}).picture, 13 + (sw - 18 - wide) / 2, 13, wide, high);
    shown.keep(screen);
    c.add(shown);
    c.innerShadow(screen, 5, 0, 2, 0.7f);
    return screen;
}

/// The game's own page, where one logs in by name and password: too small to be taken for fields to tap.
Painted weblogin(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), sh = h * 0.74f, x = w / 2;
    const Mask screen = computer(c, x, w - 8, sh);
    letters(c, c.text(e.text, x - w * 0.26f, sh * 0.08f, w * 0.52f, sh * 0.28f), "gold", 1.6f);
    // Widths on the card are fixed while heights follow sh, so a narrow entry squeezes the room
    // beside it, not the card.
    const Mask card = c.box(x - 58, sh * 0.50f, 116, sh * 0.38f, 5);
    c.shadow(card, 6, 0, 3, 0.7f);
    const Mask page = rim(c, card, 1.4f);
    c.fade(page, Tint(0x3a2a20), Tint(0x1c130e));
    for (const float y : {0.55f, 0.65f}) {
        c.fill(c.box(x - 46, sh * y, 92, sh * 0.07f, 2), Tint(0x0b0705));
        // Each dot sits at half the field's height, 0.035 of 0.07.
        for (int i = 0; i < 6; ++i) c.spot(x - 38 + 7 * float(i), sh * (y + 0.035f), 2.4f, Tint(0xe8d8b8));
    }
    c.raise(c.box(x - 28, sh * 0.765f, 56, sh * 0.08f, 3), {.ramp = ruby, .bevel = 3, .light = 0.45f, .shine = 0.3f});
    gloss(c, screen, 0.08f);
    return {c.finished(), {}};
}

/// A page on a large screen, and a phone that reads its code.
Painted webscan(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float s = float(c.detail()), w = c.w(), h = c.h(), sh = h * 0.76f;
    // The foot stands left of the middle, to leave room for the phone.
    const Mask screen = computer(c, w * 0.44f, w - 8, sh);
    letters(c, c.text(e.text, w * 0.06f, sh * 0.06f, w * 0.56f, sh * 0.28f), "gold", 1.6f);
    const float side = sh * 0.48f, x = w * 0.34f - side / 2, y = sh * 0.41f;
    const Mask card = c.box(x - 8, y - 8, side + 16, side + 16, 5);
    c.shadow(card, 7, 0, 4, 0.8f);
    const Mask sheet = rim(c, card, 1.6f);
    c.fade(sheet, Tint(0xfffdf4), Tint(0xe9dcc0));
    c.fill(c.shape([&](cairo_t* k) { code(k, x, y, side); }), Tint(0x1c120c));
    gloss(c, screen, 0.07f);

    constexpr float kLeans = 8;
    // Body, glass, code and beam all come from this one, so they share a pivot and lean together.
    const Leaning phone{c, w * 0.81f, h * 0.63f, kLeans};
    const float pw = w * 0.29f, ph = h * 0.64f;
    const Mask body = phone.box(pw, ph, 16);
    c.shadow(body, 11, -3, 9, 0.85f);
    const Mask back = rim(c, body, 2.2f);
    c.raise(back, {.ramp = iron, .bevel = 3, .light = 0.16f, .slope = 0.2f, .shine = 0.5f});
    const Mask glass = phone.box(pw - 14, ph - 14, 11);
    Canvas seen(e.w, e.h, c.detail());  // through its camera
    const float high = ph * 1.15f;
    // Turned by the same angle as the phone. Before turning, the phone's middle lies at 1.42 / 2 =
    // 0.71 of the picture's width.
    seen.picture(kinds().at("keyart")({.w = 960, .h = 480}).picture, phone.x - high * 1.42f, phone.y - high / 2,
                 2 * high, high, kLeans);
    seen.keep(glass);
    c.fill(glass, Tint(0x0d1420));
    c.add(seen);
    // Dims the picture, so that the code stands out from it.
    c.fill(glass, Tint(0x05070c, 0.45f));
    c.innerShadow(glass, 5, 0, 2, 0.7f);
    c.fill(phone([&](cairo_t* k) { cairo_arc(k, 0, -ph / 2 + 16, 3, 0, 2 * M_PI), cairo_fill(k); }), Tint(0x05070c));
    const float read = pw * 0.62f;
    c.fill(phone.box(read + 10, read + 10, 3), Tint(0xf0e8d8));
    c.fill(phone([&](cairo_t* k) { code(k, -read / 2, -read / 2, read); }), Tint(0x151515));
    const Mask corners = phone([&](cairo_t* k) {
        // Each corner is two arms of 14 that meet at a, 5 outside the light plate. Every move_to
        // starts a fresh line, so one stroke draws four separate corners.
        const float a = read / 2 + 10, b = a - 14;
        for (const auto& [sx, sy] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {1.f, 1.f}, {-1.f, 1.f}}) {
            cairo_move_to(k, sx * b, sy * a);
            cairo_line_to(k, sx * a, sy * a);
            cairo_line_to(k, sx * a, sy * b);
        }
        cairo_set_line_width(k, 3.4);
        cairo_stroke(k);
    });
    c.fill(corners, Tint(0x5cf58a));
    const Mask beam = phone([&](cairo_t* k) {
        cairo_rectangle(k, -read / 2 - 8, 4, read + 16, 2.4f);
        cairo_fill(k);
    });
    // Blur is multiplied by the canvas's detail, unlike the coordinates of shapes. Multiplying by
    // glass keeps the light off the phone's rim, and the sharp beam goes on top afterwards.
    c.glow(beam.blurred(7 * s) * glass * 2, Tint(0x3cff7c, 0.9f));
    c.fill(beam, Tint(0xd8ffe4));
    gloss(c, glass, 0.10f);
    return {c.finished(), {}};
}

/// What stands on a phone's screen for an app.
Painted apptile(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // The square is centred, then lifted by 1: on 100 by 100 it measures 92, with 3 free above and
    // 5 below, where the shadow falls.
    const float size = std::min(c.w(), c.h()) - 8, x = (c.w() - size) / 2, y = (c.h() - size) / 2 - 1;
    const Mask tile = c.box(x, y, size, size, size * 0.22f);
    c.shadow(tile, 5, 0, 4, 0.6f);
    const Mask inside = rim(c, tile, size * 0.03f);
    c.raise(inside, {.ramp = ramp(e.value("ramp", "red")), .bevel = size * 0.08f, .light = 0.42f, .slope = 0.35f});
    c.fill(c.circle(c.w() / 2, y + size * 0.45f, size * 0.2f).blurred(size * 0.5f * float(c.detail())) * inside,
           Tint(0xffe2a0, 0.5f));
    const float sign = size * 0.66f;
    // Centred on the tile at 0.66 of its size. The gloss comes after it, so that the sign seems to
    // lie in the surface.
    const Mask shape =
        c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), (c.w() - sign) / 2, y + (size - sign) / 2, sign); });
    c.shadow(shape, size * 0.03f, 0, size * 0.02f, 0.5f);
    c.fade(shape, Tint(0xfffdf2), Tint(0xf2dcae));  // ivory, inlaid
    gloss(c, inside, 0.12f);
    return {c.finished(), {}};
}

}  // namespace

// Hands over functions only; kinds() is not asked until one of them paints.
KindTable deviceKinds() { return {{"webscan", webscan}, {"weblogin", weblogin}, {"desk", desk}, {"apptile", apptile}}; }

}  // namespace art
