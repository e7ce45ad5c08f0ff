#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

Painted logo(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float s = float(c.detail());
    const Mask text = c.text(e.text, 24, 18, c.w() - 48, c.h() - 40);
    // a stroke of red ink carries the name
    Mask stroke = c.shape([&](cairo_t* k) {
        const double w = c.w(), h = c.h();
        cairo_move_to(k, w * 0.02, h * 0.62);
        cairo_curve_to(k, w * 0.25, h * 0.42, w * 0.7, h * 0.46, w * 0.985, h * 0.3);
        cairo_curve_to(k, w * 0.9, h * 0.7, w * 0.6, h * 0.86, w * 0.3, h * 0.88);
        cairo_curve_to(k, w * 0.16, h * 0.88, w * 0.06, h * 0.8, w * 0.02, h * 0.62);
        cairo_close_path(k);
        cairo_fill(k);
    });
    for (int y = 0; y < stroke.h; ++y)
        for (int x = 0; x < stroke.w; ++x)
            stroke.at(x, y) *=
                std::clamp(1.25f + layeredNoise(float(x) * 0.008f, float(y) * 0.09f, 4, 8) * 2.4f, 0.f, 1.f);
    c.fill(stroke, Tint(0x8f1408, 0.88f));
    c.fill(text.grown(9 * s).blurred(10 * s), Tint(0x1a0402, 0.9f));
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
    c.fill(ellipse(h * 0.3f, w * 0.34f, h * 0.1f).blurred(6), Tint(0xff8a2c, 0.95f));
    return {c.finished(), {}};
}

/// A fire in a bowl, one frame of it.
Painted flame(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h(), t = float(e.step) / float(e.steps), seed = e.number("seed", 0);
    c.paint([&](float x, float y) {
        const float up = 1 - y / h, turn = t * 2 * float(M_PI);
        // the noise moves on a circle, so that the last frame leads into the first
        const float sway = noise(up * 3 + std::cos(turn) * 0.8f + seed, std::sin(turn) * 0.8f, 21) * 0.22f * up;
        const float lick =
            layeredNoise(x / w * 4 + std::cos(turn) * 0.6f, up * 4 + std::sin(turn) * 0.6f + seed * 3, 4, 33);
        const float width = 0.36f * std::pow(std::max(0.f, 1 - up * 1.04f), 0.75f) * std::min(1.f, 0.55f + up * 5);
        const float across = std::abs(x / w - 0.5f - sway) / std::max(0.01f, width);
        const float heat = std::clamp((1 - across) * 1.5f + lick * 1.3f - up * 0.35f, 0.f, 1.f);
        return fire.at(0.25f + heat * 0.75f).with(std::min(1.f, heat * 1.6f));
    });
    return {c.finished(), {}};
}

}  // namespace

KindTable sceneKinds() { return {{"logo", logo}, {"flame", flame}, {"brazier", brazier}}; }

}  // namespace art
