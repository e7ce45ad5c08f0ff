// Tables of carved wood that lie over a picture: waves cut into their border, mounts of gold on their corners.
#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

/// One wave behind the other, from both ends of each side towards its middle.
Mask waves(const Canvas& c, float middle, float radius) {
    return c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, radius * 0.36f);
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        const auto side = [&](float length, float depth) {  // along the upper edge of whatever was turned there
            // A stretch of 3 * middle stays free at both ends for the mounts. With middle = 9.5
            // and radius = 4, a side of 300 leaves 150 - 28.5 = 121.5 for each half: 12 waves,
            // 10.125 apart. At least one is kept, so that short sides do not divide by zero.
            const int count = std::max(1, int((length / 2 - 3 * middle) / (2.5f * radius)));
            const float step = (length / 2 - 3 * middle) / float(count);
            for (const float way : {1.f, -1.f}) {
                cairo_save(k);
                cairo_translate(k, length / 2, depth);
                cairo_scale(k, way, 1);
                for (int i = 0; i < count; ++i) {
                    const float x = (float(i) + 0.5f) * step;
                    cairo_move_to(k, x + step * 0.8f, radius);
                    // The wave's foot is a straight line at depth `radius`, and the curl takes
                    // over where it ends, at (x, radius). It winds about 1.6 turns inwards while
                    // the radius falls to roughly a fifth.
                    for (float turn = 0; turn < 1.6f; turn += 0.04f) {
                        const float r = radius * (1 - 0.5f * turn), angle = float(M_PI) * (0.5f - 2 * turn);
                        cairo_line_to(k, x + r * std::cos(angle), r * std::sin(angle));
                    }
                    cairo_stroke(k);
                }
                cairo_restore(k);
            }
        };
        for (int i = 0; i < 4; ++i) {
            cairo_save(k);
            // Moving and turning puts x along the side and y toward the inside, so side() can draw
            // as if on the upper edge. The odd ones are the upright sides and take the height as
            // length.
            if (i == 1) cairo_translate(k, c.w(), 0), cairo_rotate(k, M_PI / 2);
            if (i == 2) cairo_translate(k, c.w(), c.h()), cairo_rotate(k, M_PI);
            if (i == 3) cairo_translate(k, 0, c.h()), cairo_rotate(k, -M_PI / 2);
            side(i % 2 ? c.h() : c.w(), middle);
            cairo_restore(k);
        }
    });
}

/// Each a cloud around a corner, as wide as three times `n`.
Mask mounts(const Canvas& c, float n) {
    return c.shape([&](cairo_t* k) {
        for (int corner = 0; corner < 4; ++corner) {
            cairo_save(k);
            cairo_translate(k, corner & 1 ? c.w() : 0, corner & 2 ? c.h() : 0);
            // Bit 1 of `corner` means right, bit 2 below. The negative scales mirror the one
            // outline inward from its corner.
            cairo_scale(k, corner & 1 ? -n : n, corner & 2 ? -n : n);
            cairo_move_to(k, 0, 0);
            cairo_line_to(k, 2.6, 0);
            cairo_curve_to(k, 3.1, 0.25, 3, 0.95, 2.45, 0.95);
            cairo_curve_to(k, 2.2, 0.95, 2.05, 0.85, 2, 0.7);
            cairo_curve_to(k, 2.15, 1.25, 1.85, 1.5, 1.5, 1.5);
            cairo_curve_to(k, 1.5, 1.85, 1.25, 2.15, 0.7, 2);
            cairo_curve_to(k, 0.85, 2.05, 0.95, 2.2, 0.95, 2.45);
            cairo_curve_to(k, 0.95, 3, 0.25, 3.1, 0, 2.6);
            cairo_close_path(k);
            cairo_fill(k);
            cairo_restore(k);
        }
    });
}

/// Gold with a line engraved along its edge.
void gild(Canvas& c, const Mask& shape, float bevel) {
    const float s = float(c.detail());
    c.shadow(shape, 2.5f, 0.5f, 2, 0.8f);
    c.fill(shape, ink);
    // Slightly smaller than the ink below it, which is left as a dark outline. The engraved line
    // is what remains between two further shrunken copies, 0.8 wide.
    const Mask plate = shape.shrunk(0.8f * s);
    c.raise(
        plate,
        {.ramp = gold, .bevel = bevel, .light = 0.5f, .contrast = 1.1f, .slope = 0.3f, .shine = 0.5f, .grain = 0.08f});
    c.fill(plate.shrunk(1.9f * s) - plate.shrunk(2.7f * s), Tint(0x4a2006, 0.75f));
}

Painted carved(const Entry& e) {
    Canvas c(e.w, e.h);
    const bool slim = e.has("slim");
    const float border = slim ? 8 : 15;
    const Mask shape = c.plaque(0, 0, c.w(), c.h(), 7), frame = rim(c, shape, slim ? 2 : 2.4f);
    c.raise(frame, {.ramp = wood,
                    .bevel = 3,
                    .light = 0.46f,
                    .contrast = 0.8f,
                    .slope = 0.15f,
                    .shine = 0.1f,
                    .woodGrain = 0.16f});
    if (!slim) {
        // The product with the frame keeps the carving off the rim.
        const Mask cut = waves(c, (border + 4) / 2, (border - 7) / 2) * frame;
        c.shadow(cut, 1.2f, 0.4f, 1, 0.9f);
        c.raise(cut, {.ramp = wood, .bevel = 1, .light = 0.76f, .contrast = 0.9f, .slope = 0, .shine = 0.2f});
    }
    const Mask page = rim(c, c.box(border, border, c.w() - 2 * border, c.h() - 2 * border, 3), 1.2f);
    surface(c, page, Tint(0x2a1a13), Tint(0x120a07), 0.7f);
    // The page keeps 0.73 of its cover. The mounts must come after this: the large ones reach 1.5
    // * 12 = 18 into the corner, past the border of 15, and would turn to glass there too.
    c.keep(c.whole() - page * 0.27f);  // smoked glass: what lies behind shines through
    gild(c, mounts(c, slim ? 5 : 12) * shape, slim ? 1.4f : 2);
    return {c.finished(), {}};
}

}  // namespace

KindTable carvedKinds() { return {{"carved", carved}}; }

}  // namespace art
