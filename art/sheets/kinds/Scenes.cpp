/*
 * Paints three kinds of picture, a logo, one frame of a fire and a brazier, and offers them
 * through a table of names and functions. Each painter makes a Canvas of the entry's size, lays
 * masks or per-pixel colour on it and returns the finished picture. What is drawn later covers
 * what came before, so the order of the calls is the order of depth. The painters share nothing
 * that changes, and a frame of the fire depends on its entry alone.
 */
#include <cairo.h>

#include <cmath>
#include <utility>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

/// One stroke of a broad dry brush, full of red ink where it begins.
void addBrushstroke(Canvas& c) {
    const float w = c.w(), h = c.h();
    c.paint([&](float x, float y) {
        // `t` runs from 0 at the left to 1 at the right, and `u` is the distance from the stroke's
        // middle line in half widths. The stroke climbs and narrows: its middle goes from 0.66 of
        // the height to about 0.39, its half width from 0.30 to 0.23.
        const float t = x / w, middle = 0.66f - 0.22f * t + 0.05f * std::sin(5 * t), half = 0.30f - 0.07f * t,
                    u = (y / h - middle) / half + 0.07f * noise(t * 9, 2, 61u);
        // Saves work only: the last factor of the opacity below is already 0 from 1.1 on.
        if (std::abs(u) > 1.15f) return Tint(0, 0, 0, 0);
        // The noise changes twenty times faster across the stroke than along it, which draws it
        // out into long hairs. `begins` and `ends` use the same hairs, so both ends fray along
        // them.
        const float hair = noise(u * 26 + 40, t * 1.3f, 62u), tuft = noise(u * 6 + 40, t * 0.8f, 63u),
                    begins = 0.035f + 0.05f * std::abs(tuft) + 0.02f * hair + 0.05f * u * u,
                    ends = 0.97f - 0.16f * std::abs(tuft) - 0.10f * std::abs(hair) - 0.08f * u * u;
        // Before the noise, ink falls from 1.05 at the left to 0.30 at the right. There a weak
        // hair drops below 0 and leaves a bare streak, while on the left most stays covered.
        const float ink = 1.05f - 0.75f * t + 0.55f * tuft + 0.85f * hair - 0.55f * std::pow(std::abs(u), 4.f) +
                          0.25f * noise(x * 0.35f, y * 0.9f, 64u);
        const auto within = [](float v) { return std::clamp(v, 0.f, 1.f); };
        return mix(Tint(0x5c0806), Tint(0xc42414), within(0.45f + 0.6f * hair + 0.3f * tuft))
            .with(0.95f * within(ink * 2.6f) * within((t - begins) * 70) * within((ends - t) * 45) *
                  within((1.1f - std::abs(u)) * 9));
    });
}

/// A blade goes behind the name, its point on the right.
void addBlade(Canvas& c) {
    const double w = c.w(), h = c.h();
    // `below` is the lower edge in canvas units: 7 gives the whole blade, 0 only the half above
    // its middle line, which is painted again in a lighter tone.
    const auto part = [&](double below) {
        return c.shape([&](cairo_t* k) {
            cairo_translate(k, w * 0.5, h * 0.55), cairo_rotate(k, -0.10);
            // x is a share of the width, y is not scaled. The first cairo_line_to has no current
            // point and so acts as a move; cairo_fill closes the outline.
            for (const auto& [x, y] :
                 {std::pair{-0.40, -8.0}, {0.41, -7.0}, {0.485, 0.0}, {0.41, below}, {-0.40, below}})
                cairo_line_to(k, x * w, y);
            cairo_fill(k);
        });
    };
    const Mask blade = part(7), upper = part(0);
    const float s = float(c.detail());
    c.fill(blade.grown(3 * s).blurred(5 * s), Tint(0x140402, 0.85f));
    c.fill(blade.grown(1.6f * s), Tint(0x1c0a06));
    c.fade(blade, Tint(0x5c6c80), Tint(0xa4b4c4));
    c.fade(upper, Tint(0xffffff), Tint(0xd0dce8));
}

/// The name of the game: its signs reach into each other, a sword goes through them.
Painted logo(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float s = float(c.detail()), w = c.w(), h = c.h();
    Mask text(c.pw(), c.ph());
    size_t at = 0;
    for (int i = 0; at < e.text.size(); ++i) {
        // The text is cut every three bytes, so each sign must take exactly three in UTF-8; a
        // single Latin letter would shift all later cuts. An empty text skips the loop.
        const size_t next = std::min(e.text.size(), at + 3);  // a Chinese sign
        const bool isLarge = i % 2 == 0;
        // Sign 0 spans 0.0225 to 0.3075 of the width and sign 1 starts at 0.266, hence the
        // overlap. The fourth is centred at 0.8355; a fifth would be centred beyond the right
        // edge.
        const float wide = w * (isLarge ? 0.285f : 0.245f), middle = w * (0.165f + 0.2235f * float(i));
        text = text + c.text(e.text.substr(at, next - at), middle - wide / 2, h * (isLarge ? 0.08f : 0.20f), wide,
                             h * (isLarge ? 0.80f : 0.72f));
        at = next;
    }
    addBrushstroke(c);
    addBlade(c);
    // The outlines go from widest to narrowest, since each covers all but the rim of the one
    // before.
    c.fill(text.grown(8 * s).blurred(8 * s), Tint(0x1a0402, 0.8f));
    c.fill(text.grown(5 * s), Tint(0x2c0a03));
    c.fill(text.grown(3.4f * s), Tint(0xd9952e));
    c.fill(text.grown(2.2f * s), Tint(0x4a1404));
    c.raise(
        text,
        {.ramp = paleGold, .bevel = 5, .light = 0.55f, .contrast = 0.8f, .slope = 0.6f, .shine = 0.5f, .grain = 0.08f});
    return {c.finished(), {}};
}

/// A bronze bowl of embers on three short legs.
Painted brazier(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float w = c.w(), h = c.h();
    const auto drawn = [&](auto&& path) {
        return c.shape([&](cairo_t* k) {
            path(k);
            cairo_fill(k);
        });
    };
    const auto ellipse = [&](float y, float rx, float ry) {
        return drawn([&](cairo_t* k) {
            cairo_translate(k, w / 2, y);
            cairo_scale(k, rx, ry);
            cairo_arc(k, 0, 0, 1, 0, 2 * M_PI);
        });
    };
    const Relief metal{
        .ramp = wood, .bevel = 9, .light = 0.5f, .contrast = 1, .slope = -0.25f, .shine = 0.4f, .grain = 0.05f};
    // `side` mirrors the leg about the middle; on the right its foot spans 0.78 to 0.88 of the
    // width. Legs come before the bowl, which then hides their tops.
    for (const float side : {-1.f, 1.f}) {
        const Mask leg = drawn([&](cairo_t* k) {
            cairo_move_to(k, w / 2 + side * w * 0.3, h * 0.55);
            cairo_line_to(k, w / 2 + side * w * 0.38, h - 3);
            cairo_line_to(k, w / 2 + side * w * 0.28, h - 3);
            cairo_line_to(k, w / 2 + side * w * 0.16, h * 0.6);
        });
        c.raise(leg, metal);
    }
    const Mask bowl = drawn([&](cairo_t* k) {
        cairo_move_to(k, w * 0.06, h * 0.3);
        cairo_curve_to(k, w * 0.14, h * 0.95, w * 0.86, h * 0.95, w * 0.94, h * 0.3);
        cairo_close_path(k);
    });
    c.raise(bowl, metal);
    const Mask mouth = ellipse(h * 0.3f, w * 0.47f, h * 0.2f), coals = ellipse(h * 0.3f, w * 0.41f, h * 0.14f);
    c.raise(mouth, {.ramp = gold, .bevel = 3, .light = 0.5f, .shine = 0.5f});
    c.fill(coals, Tint(0x3a0d04));
    // Smaller than the coals, so that their dark red stays visible around the glow.
    c.fill(ellipse(h * 0.3f, w * 0.34f, h * 0.1f).blurred(6), Tint(0xff8a2c, 0.95f));
    return {c.finished(), {}};
}

// fires that no wood feeds
const Ramp indigo{{0, 0x0a0630},     {0.25f, 0x2c1c98}, {0.5f, 0x5c50f0},
                  {0.72f, 0x9ca4ff}, {0.9f, 0xdce8ff},  {1, 0xffffff}};
const Ramp jade{{0, 0x021c1a}, {0.25f, 0x08604e}, {0.5f, 0x1cba90}, {0.72f, 0x74eec0}, {0.9f, 0xdcffee}, {1, 0xffffff}};

/// A fire in a bowl, one frame of it.
Painted flame(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h(), t = float(e.step) / float(e.steps);
    const auto seed = uint32_t(e.number("seed", 0));
    // Indigo wins when an entry has both.
    const Ramp& colours = e.has("indigo") ? indigo : e.has("jade") ? jade : fire;
    // it rises without an end: each frame is on its way between what was and what begins anew
    const auto rising = [t, seed](float x, float y, float speed, int octaves, uint32_t which) {
        // Subtracting time moves the pattern upwards. At t = 0 only at(0) counts, and towards t =
        // 1 the weight passes to at(t - 1), which nears at(0) again, so the frames loop. Mixing
        // two unlike noises flattens them, most at the half; dividing by hypot, 0.71 there,
        // restores the contrast.
        const auto at = [&](float time) { return layeredNoise(x, y - speed * time, octaves, 10 * seed + which); };
        return 1.5f * std::lerp(at(t), at(t - 1), t) / std::hypot(t, 1 - t);
    };
    c.paint([&](float px, float py) {
        // `up` is 0 at the foot and 1 at the top, `x` runs from -1 to 1.
        const float up = 1 - py / h, x = 2 * px / w - 1, sway = rising(0.6f * x, 1.3f * up, 1.3f, 2, 21),
                    lick = rising(2.3f * x, 2.2f * up, 2.6f, 4, 33);
        // Full width is reached at up = 0.15, then the fire tapers to nothing; the 0.01 keeps the
        // division finite at the tip. Sway is weighted by height, so the root stays in place.
        const float wide = 0.92f * std::min(1.f, 0.55f + 3 * up) * std::pow(1 - up, 0.62f) * (1 - 0.35f * up),
                    off = std::abs(x + 0.75f * sway * std::pow(up, 1.2f)) / std::max(0.01f, wide);
        const float heat = (1 - std::pow(off, 1.4f) + 2.6f * lick * (0.18f + up) - 0.5f * up) * softly(0, 0.05f, up);
        return colours.at(std::clamp(0.26f + 0.66f * heat * (1.05f - 0.45f * up), 0.f, 1.f))
            .with(softly(0, 0.55f, heat) * softly(1, 0.93f, up));
    });
    return {c.finished(), {}};
}

}  // namespace

// The painters are local to this file, so a new one can be reached only once it has a name here.
KindTable sceneKinds() { return {{"logo", logo}, {"flame", flame}, {"brazier", brazier}}; }

}  // namespace art
