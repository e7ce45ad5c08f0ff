#include <cairo.h>

#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Ranks.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// The shield's outline around (x, y), `r` from there to its shoulder.
Mask shield(const Canvas& c, float x, float y, float r) {
    return c.shape([&](cairo_t* k) {
        const double w = r * 0.82, top = y - r * 0.86, foot = y + r * 1.08;
        cairo_move_to(k, x, top - r * 0.12);
        cairo_curve_to(k, x + w * 0.35, top + r * 0.1, x + w * 0.7, top + r * 0.1, x + w, top - r * 0.04);
        cairo_curve_to(k, x + w * 1.08, y + r * 0.2, x + w * 0.72, y + r * 0.72, x, foot);
        cairo_curve_to(k, x - w * 0.72, y + r * 0.72, x - w * 1.08, y + r * 0.2, x - w, top - r * 0.04);
        cairo_curve_to(k, x - w * 0.7, top + r * 0.1, x - w * 0.35, top + r * 0.1, x, top - r * 0.12);
        cairo_close_path(k);
        cairo_fill(k);
    });
}

/// How high somebody has climbed: a shield that gets swords, laurels, wings and a crown, one after the other.
Painted tier(const Entry& e) {
    Canvas c(e.w, e.h);
    const auto rank = int(e.number("rank", 1));
    const Ramp &metal = ramp(e.value("ramp", "gold")), &gold = ramp("gold");
    const float size = std::min(c.w(), c.h()), x = c.w() / 2, y = c.h() * 0.54f, s = float(c.detail());
    const float r = size * (rank == 1 ? 0.36f : rank < 4 ? 0.27f : 0.25f);
    const auto part = [&](const char* sign, float dx, float dy, float width, const Ramp& of, float light) {
        const Mask shape = c.shape([&](cairo_t* k) {
            symbol(k, sign, x + dx * size - width * size / 2, y + dy * size - width * size / 2, width * size);
        });
        c.shadow(shape, size * 0.016f, 0, size * 0.01f, 0.7f);
        c.fill(shape.grown(size * 0.005f * s), Tint(0x0c0706, 0.85f));
        c.raise(shape,
                {.ramp = of, .bevel = size * 0.014f, .light = light, .contrast = 0.9f, .slope = 0.3f, .shine = 0.5f});
    };
    if (rank >= 4) part("winged-emblem", 0, -0.06f, 0.98f, rank >= 6 ? gold : metal, 0.6f);
    if (rank >= 2)
        part("crossed-swords", 0, rank >= 4 ? 0.06f : 0, rank >= 4 ? 0.7f : 0.82f, rank >= 5 ? gold : metal, 0.5f);
    if (rank >= 3) part("laurels", 0, 0.03f, rank >= 4 ? 0.72f : 0.86f, gold, 0.5f);

    const Mask whole = shield(c, x, y, r), bed = shield(c, x, y, r * 0.82f);
    c.shadow(whole, size * 0.025f, 0, size * 0.014f, 0.8f);
    c.raise(whole,
            {.ramp = metal, .bevel = size * 0.022f, .light = 0.55f, .contrast = 1, .slope = 0.35f, .shine = 0.6f});
    c.fade(bed, mix(metal.at(0.4f), Tint(0x0c0706), 0.2f), mix(metal.at(0.08f), Tint(0x0c0706), 0.4f));
    c.innerShadow(bed, size * 0.02f, 0, size * 0.01f, 0.8f);
    const float w = r * 1.05f;
    const Mask sign = c.shape([&](cairo_t* k) { symbol(k, e.value("symbol", "lion"), x - w / 2, y - w * 0.48f, w); });
    c.fill(sign.grown(size * 0.006f * s), Tint(0x080404, 0.8f));
    c.raise(sign, {.ramp = rank >= 5 ? gold : metal,
                   .bevel = size * 0.012f,
                   .light = 0.75f,
                   .contrast = 0.9f,
                   .slope = 0.3f,
                   .shine = 0.6f});
    if (rank >= 5) part("queen-crown", 0, rank >= 6 ? -0.33f : -0.31f, rank >= 6 ? 0.34f : 0.26f, gold, 0.6f);
    return {c.finished(), {}};
}

}  // namespace

KindTable rankKinds() { return {{"tier", tier}}; }

}  // namespace art
