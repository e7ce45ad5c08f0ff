#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

/// A red packet, as tall as the picture: silk paper with clouds, its flap held by a golden coin.
Painted redPacket(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), u = w / 420, s = float(c.detail());
    const Mask body = c.box(14 * u, 14 * u, w - 28 * u, h - 28 * u, 26 * u);
    c.shadow(body, 12 * u, 0, 6 * u, 0.7f);
    const Mask paper = rim(c, body, 7 * u);
    c.fade(paper, 0xc8281au, 0x7c0e0eu);
    // clouds run over it in gold leaf
    const Mask swirls = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, 2.2 * u);
        for (int row = 0; row < 16; ++row)
            for (int i = 0; i < 8; ++i) {
                const double x = (i + (row % 2 ? 0.5 : 0)) * 60 * u, y = row * 38 * u;
                for (const double r : {27.0, 19.0, 11.0}) {
                    cairo_new_sub_path(k);
                    cairo_arc(k, x, y, r * u, M_PI, 2 * M_PI);
                }
            }
        cairo_stroke(k);
    });
    c.fill(swirls * paper, Tint(0xf0b040u, 0.16f));
    const float fold = 0.40f * h;
    const Mask flap = c.shape([&](cairo_t* k) {
        cairo_move_to(k, 0, 0);
        cairo_line_to(k, w, 0);
        cairo_line_to(k, w, fold * 0.72);
        cairo_curve_to(k, w * 0.75, fold * 1.12, w * 0.25, fold * 1.12, 0, fold * 0.72);
        cairo_close_path(k);
        cairo_fill(k);
    }) * paper;
    c.shadow(flap, 9 * u, 0, 7 * u, 0.6f);
    c.fade(flap, 0xe23a22u, 0xa81812u);
    c.fill((flap - flap.shrunk(3.5f * u * s)) * paper.shrunk(2 * u * s), Tint(0xf4c050u, 0.9f));
    // the coin that holds the flap: round as the sky, its hole square as the earth
    const float x = w / 2, y = fold * 1.02f, r = 50 * u;
    const Mask hole = c.box(x - 13 * u, y - 13 * u, 26 * u, 26 * u, 2 * u), coin = c.circle(x, y, r) - hole;
    c.shadow(c.circle(x, y, r), 8 * u, 0, 5 * u, 0.8f);
    c.fill(c.circle(x, y, r + 2 * u), ink);
    c.raise(coin, {.ramp = gold, .bevel = 7 * u, .light = 0.55f, .contrast = 1.1f, .slope = 0.3f, .shine = 0.7f});
    const Mask ring =
        (c.circle(x, y, r - 7 * u) - c.circle(x, y, r - 10 * u)) +
        (c.box(x - 18 * u, y - 18 * u, 36 * u, 36 * u, 3 * u) - c.box(x - 15 * u, y - 15 * u, 30 * u, 30 * u, 2 * u));
    c.fill(ring, Tint(0x6a3a08u, 0.7f));
    return {c.finished(), {}};
}

}  // namespace

KindTable envelopeKinds() { return {{"redpacket", redPacket}}; }

}  // namespace art
