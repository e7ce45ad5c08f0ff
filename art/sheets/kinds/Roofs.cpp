/*
 * Builds cairo outlines of upswept roofs in fixed shares of the size given: a whole tower, filled
 * here, and a single roof, left as a path for the caller.
 */
#include "art/sheets/kinds/Roofs.h"

#include <cairo.h>

namespace art::look {

void tower(cairo_t* cairo, float x, float y, float width, int tiers) {
    float w = width, base = y;
    for (int i = 0; i < tiers; ++i) {
        // With w = 100 the wall is 34 high and the eaves reach 66 to each side; base then climbs
        // by 34 + 27 = 61 and the next tier has w = 78.
        const float h = w * 0.34f, eave = w * 0.66f, roof = w * 0.2f;
        cairo_rectangle(cairo, x - w * 0.36f, base - h, w * 0.72f, h + 1);
        cairo_move_to(cairo, x - eave, base - h - roof * 0.55f);
        cairo_curve_to(cairo, x - w * 0.5f, base - h + roof * 0.1f, x - w * 0.4f, base - h, x, base - h);
        cairo_curve_to(cairo, x + w * 0.4f, base - h, x + w * 0.5f, base - h + roof * 0.1f, x + eave,
                       base - h - roof * 0.55f);
        cairo_curve_to(cairo, x + w * 0.45f, base - h - roof * 0.35f, x + w * 0.3f, base - h - roof * 0.8f,
                       x + w * 0.24f, base - h - roof * 1.5f);
        cairo_line_to(cairo, x - w * 0.24f, base - h - roof * 1.5f);
        cairo_curve_to(cairo, x - w * 0.3f, base - h - roof * 0.8f, x - w * 0.45f, base - h - roof * 0.35f, x - eave,
                       base - h - roof * 0.55f);
        cairo_close_path(cairo);
        base -= h + roof * 1.35f;
        w *= 0.78f;
    }
    // Stands where the last tier left base, 3 wide at any size; with no tiers it is the only shape
    // filled.
    cairo_rectangle(cairo, x - 1.5f, base - w * 0.45f, 3, w * 0.45f);
    cairo_fill(cairo);
}

// With width 100 and height 20 the tips lie 60 aside and 13 above y, the flat top 26 above.
void roofAt(cairo_t* k, float x, float y, float width, float height) {
    cairo_move_to(k, x - width * 0.6f, y - height * 0.65f);
    cairo_curve_to(k, x - width * 0.48f, y + height * 0.02f, x - width * 0.4f, y, x, y);
    cairo_curve_to(k, x + width * 0.4f, y, x + width * 0.48f, y + height * 0.02f, x + width * 0.6f, y - height * 0.65f);
    cairo_curve_to(k, x + width * 0.44f, y - height * 0.3f, x + width * 0.4f, y - height * 0.75f, x + width * 0.36f,
                   y - height * 1.3f);
    cairo_line_to(k, x - width * 0.36f, y - height * 1.3f);
    cairo_curve_to(k, x - width * 0.4f, y - height * 0.75f, x - width * 0.44f, y - height * 0.3f, x - width * 0.6f,
                   y - height * 0.65f);
    cairo_close_path(k);
}

}  // namespace art::look
