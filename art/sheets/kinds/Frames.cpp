/*
 * Paints the parts windows are made of, such as panels, plates, tabs, bars and bubbles. A painter
 * takes an Entry, whose words often choose a variant, and as a rule opens a Canvas of that size,
 * lays masks on it from back to front and returns the finished picture with four border widths:
 * left, top, right, bottom. Nothing is shared between calls. Lengths given to the Canvas are in
 * the entry's units, while distances given to a Mask are multiplied by c.detail(). The table at
 * the end is the way in, and only window builds on another painter.
 */
#include <cairo.h>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"

namespace art {
namespace {

using namespace look;

/// The title band of a frame: red lacquer over a golden rule, brighter in the middle.
void header(Canvas& c, const Mask& inside, float height) {
    // For a height of 56 the lacquer ends at 56, the ink lies from 54 to 59, the gold on it from
    // 55 to 58, and the shadow below from 59 to 68. All four are cut by inside, so the band
    // follows the rounded corners of its panel.
    const Mask band = inside * c.box(0, 0, c.w(), height);
    c.raise(band, {.ramp = lacquer,
                   .bevel = 3,
                   .light = 0.42f,
                   .contrast = 0.5f,
                   .slope = 0.4f,
                   .shine = 0.1f,
                   .woodGrain = 0.09f});
    c.innerShadow(band, 8, 0, -2, 0.4f);
    const Mask rule = inside * c.box(0, height - 1, c.w(), 3);
    c.fill(inside * c.box(0, height - 2, c.w(), 5), ink);
    c.raise(rule, {.ramp = gold, .bevel = 1.5f, .light = 0.6f, .shine = 0.5f});
    c.fade(inside * c.box(0, height + 3, c.w(), 9), Tint(0, 0, 0, 0.55f), Tint(0, 0, 0, 0));
}

// Without a word this is a box, and a word that matches no branch gets the plain bronze panel at
// the end. The top border has to hold the whole header with its shadow: 56 + 12 = 68 within 70 for
// a window, 49 + 12 = 61 within 62 for a box.
Painted panel(const Entry& e) {
    Canvas c(e.w, e.h);
    const std::string style = e.word(0, "box");
    if (style == "window") {
        // a frame of carved wood between two golden rims
        const Mask shape = c.plaque(0, 0, c.w(), c.h(), 9);
        const Mask frame = rim(c, shape, 3);
        c.raise(frame, {.ramp = wood,
                        .bevel = 4,
                        .light = 0.5f,
                        .contrast = 0.8f,
                        .slope = 0.15f,
                        .shine = 0.1f,
                        .woodGrain = 0.2f});
        const Mask body = rim(c, c.box(13, 13, c.w() - 26, c.h() - 26, 3), 1.6f, bronze);
        surface(c, body, Tint(0x33211a), Tint(0x170d09), 0.6f);
        header(c, body, 56);
        // within the border, so that no page cuts them
        frets(c, 4.5f, 12, 2.3f, gold);
        return {c.finished(), {64, 70, 64, 52}};
    }
    if (style == "box") {
        const Mask shape = c.plaque(0, 0, c.w(), c.h(), 6);
        const Mask body = rim(c, shape, 3);
        surface(c, body, Tint(0x2e1c14), Tint(0x170d09), 0.5f);
        header(c, body, 49);
        frets(c, 3.2f, 6, 1.8f, gold);
        return {c.finished(), {44, 62, 44, 40}};
    }
    if (style == "tip" || style == "card") {
        const Mask body = rim(c, c.plaque(0, 0, c.w(), c.h(), 7), 2.6f);
        surface(c, body, Tint(0x3a241a), Tint(0x1a0e09), 0.55f);
        frets(c, 6, 11, 2, gold, !e.has("closes"));  // a close button lies over the upper corner
        return {c.finished(), {36, 36, 36, 36}};
    }
    if (style == "glass") {
        // lies over the running game: see-through, with a thin rim
        const Mask shape = c.box(0, 0, c.w(), c.h(), 7);
        // fall tilts the opacity from top to bottom: 0.76 to 0.64 as a rule, 0.95 to 0.93 when
        // dark.
        const float shade = e.has("dark") ? 0.94f : 0.7f, fall = e.has("dark") ? 0.01f : 0.06f;
        c.fade(shape, Tint(0x1a0f0a, shade + fall), Tint(0x0c0705, shade - fall));
        const float s = float(c.detail());
        c.fill(shape - shape.shrunk(1.2f * s), Tint(0xd9a653, 0.65f));
        c.fill(shape.shrunk(2 * s) - shape.shrunk(3 * s), Tint(0x000000, 0.35f));
        return {c.finished(), {16, 16, 16, 16}};
    }
    const Mask body = rim(c, c.box(0, 0, c.w(), c.h(), 6), 2, bronze);  // info
    surface(c, body, Tint(0x2a1a13), Tint(0x150c08), 0.45f);
    return {c.finished(), {18, 18, 18, 18}};
}

// A sunken field: a lighter edge, a dark floor 1.4 units within it, and a shadow cast inward from
// the top, which makes it look deep. The words field and light pick their own colours; any other
// word takes the third set.
Painted inset(const Entry& e) {
    Canvas c(e.w, e.h);
    const float s = float(c.detail());
    const std::string style = e.word(0);
    const bool field = style == "field", light = style == "light";
    const Mask shape = c.box(0, 0, c.w(), c.h(), field ? std::min(8.f, c.h() / 4) : 5);
    c.fill(shape, light ? Tint(0x8a6236) : Tint(0x5a3d22));
    const Mask inside = shape.shrunk(1.4f * s);
    if (field) c.fade(inside, Tint(0x0a0605), Tint(0x22140d));
    else if (light) c.fade(inside, Tint(0x4a3122), Tint(0x35211a));
    else c.fade(inside, Tint(0x241610), Tint(0x1a100b));
    c.roughen(inside, 0.12f, 40, 3);
    c.innerShadow(inside, field ? 4 : 7, 0, field ? 2.f : 3.f, field ? 0.6f : 0.5f);
    if (e.has("glow")) c.innerShadow(inside, 8, 0, 0, 0.5f, Tint(0xffb640));
    if (const std::string code = e.value("emoji"); !code.empty()) {
        Canvas ghost(e.w, e.h);
        objectOn(ghost, code, c.w() / 2 - 50, c.h() / 2 - 50, 100);
        c.picture(ghost.finished(), 0, 0, c.w(), c.h(), 0, 0.35f);
    }
    // The borders must leave a middle. For a light inset of 40 by 24 the height decides: 24 / 2 -
    // 1 = 11, and two units remain between the upper and the lower border.
    const int cap = std::min({field ? 10 : 16, e.w / 2 - 1, e.h / 2 - 1});
    return {c.finished(), {cap, cap, cap, cap}};
}

/// Fades a mask out towards its left and right ends.
Mask faded(const Canvas& c, Mask mask, float share, bool alsoLeft = true) {
    // t runs from 0 at an end to 1 where the fade is over, along a curve that starts and ends
    // softly: in a mask 100 wide with a share of 0.3, x = 15 gives t = 0.5 and a factor of 0.5.
    // Beyond that t * t exceeds 1 and is capped. With alsoLeft off the left distance is the whole
    // width, so the right one always wins. The share must be above 0.
    for (int y = 0; y < mask.h; ++y)
        for (int x = 0; x < mask.w; ++x) {
            const float t = float(std::min(alsoLeft ? x : mask.w, mask.w - 1 - x)) / (float(mask.w) * share);
            mask.at(x, y) *= std::min(1.f, t * t * (3 - 2 * std::min(1.f, t)));
        }
    (void)c;
    return mask;
}

// Without a word this is a title; a word that no branch knows falls through to the banner.
Painted plate(const Entry& e) {
    Canvas c(e.w, e.h);
    const float s = float(c.detail());
    const std::string style = e.word(0, "title");
    const int side = std::min(30, e.w / 3);
    if (style == "title") {
        const Mask shape = c.box(0, 0, c.w(), c.h(), 6);
        const Mask body = rim(c, shape, 1.8f, gold);
        c.raise(body, {.ramp = lacquer,
                       .bevel = 3,
                       .light = 0.42f,
                       .contrast = 0.5f,
                       .slope = 0.45f,
                       .shine = 0.1f,
                       .woodGrain = 0.08f});
        c.innerShadow(body, 5, 0, -1, 0.35f);
        return {c.finished(), {18, 12, 18, 12}};
    }
    if (style == "head") {
        const Mask shape = c.box(0, 0, c.w(), c.h(), 5);
        c.fill(shape, Tint(0x8a6236));
        c.raise(shape.shrunk(1.3f * s), {.ramp = wood,
                                         .bevel = 3,
                                         .light = 0.55f,
                                         .contrast = 0.5f,
                                         .slope = 0.4f,
                                         .shine = 0.1f,
                                         .woodGrain = 0.12f});
        return {c.finished(), {14, 14, 14, 14}};
    }
    if (style == "row") {
        const bool on = e.has("selected");
        const Mask shape = c.box(0, 0, c.w(), c.h(), 6);
        c.fill(shape, on ? Tint(0xf2c25a) : Tint(0x6d4b2a));
        const Mask body = shape.shrunk((on ? 2.f : 1.3f) * s);
        c.fade(body, on ? Tint(0x66301a) : Tint(0x44291c), on ? Tint(0x34160c) : Tint(0x2b1811));
        c.roughen(body, 0.14f, 40, 5, 4);
        c.innerShadow(body, 5, 0, -2, 0.35f);
        c.innerShadow(body, 2, 0, 1.4f, 0.3f, Tint(0xffd9a0));
        return {c.finished(), {16, 16, 16, 16}};
    }
    if (style == "shelf") {
        const Mask shape = c.box(0, 0, c.w(), c.h(), 4);
        c.fill(shape, ink);
        c.raise(shape.shrunk(s), {.ramp = wood,
                                  .bevel = 5,
                                  .light = 0.62f,
                                  .contrast = 0.9f,
                                  .slope = 0.5f,
                                  .shine = 0.2f,
                                  .woodGrain = 0.15f});
        c.raise(c.box(0, 2, c.w(), 3), {.ramp = gold, .bevel = 1.5f, .light = 0.6f});
        return {c.finished(), {16, 8, 16, 8}};
    }
    if (style == "talk") {
        // the strip along the bottom while somebody speaks
        const Mask shape = c.box(0, 14, c.w(), c.h() - 14);
        // The strip starts 14 units down and the golden rail lies across its upper edge, from 13
        // to 18 on ink from 12 to 19. With the thin line at 24 all of it stays within the top
        // border of 30.
        c.fade(shape, Tint(0x2a1710, 0.96f), Tint(0x0f0806, 0.98f));
        c.roughen(shape, 0.14f, 60, 4, 3);
        c.fill(c.box(0, 12, c.w(), 7), ink);
        c.raise(c.box(0, 13, c.w(), 5), {.ramp = gold, .bevel = 2.5f, .light = 0.5f, .contrast = 1.1f, .shine = 0.5f});
        c.fill(c.box(0, 24, c.w(), 1.2f), Tint(0xd9a653, 0.5f));
        return {c.finished(), {20, 30, 20, 20}};
    }
    if (style == "glow") {
        const Mask shape = faded(c, c.box(0, 0, c.w(), c.h(), 4), 0.3f);
        c.fade(shape, Tint(0xffc04a, 0.25f), Tint(0xe0701c, 0.62f));
        c.fade(faded(c, c.box(0, c.h() - 2.5f, c.w(), 2), 0.3f), Tint(0xfff0b0), Tint(0xffc850));
        c.fill(faded(c, c.box(0, 0.5f, c.w(), 1), 0.3f), Tint(0xffd98a, 0.7f));
        return {c.finished(), {side, 6, side, 6}};
    }
    if (style == "firm") {
        // for words and numbers over the running game: dark enough to read through fire
        if (e.has("bare")) {
            const Mask ends = c.box(0, 0, c.w(), c.h(), c.h() / 2);
            c.fade(ends, Tint(0x1c0e09, 0.86f), Tint(0x0a0504, 0.86f));
            return {c.finished(), {18, 12, 18, 12}};
        }
        const Mask shape = c.plaque(0, 0, c.w(), c.h(), 7);
        c.fill(shape, Tint(0x070302, 0.94f));
        const Mask line = shape.shrunk(1.4f * s) - shape.shrunk(2.6f * s), body = shape.shrunk(3.2f * s);
        c.fill(line, Tint(0xc8903c));
        c.fade(body, Tint(0x34180f, 0.97f), Tint(0x140906, 0.97f));
        return {c.finished(), {16, 14, 16, 14}};
    }
    // banner: dark silk between two golden lines that run out to both sides
    const Mask silk = faded(c, c.box(0, 3, c.w(), c.h() - 6), 0.32f);
    // The golden lines fade over 0.36 of the width, as much as the side borders take: at 200 units
    // both are 72, so the middle between the borders is at full strength throughout.
    c.fade(silk, Tint(0x4a1a0e, 0.9f), Tint(0x200a06, 0.9f));
    for (const float y : {2.f, c.h() - 4}) c.fill(faded(c, c.box(0, y, c.w(), 1.6f), 0.36f), Tint(0xffd277));
    return {c.finished(), {e.w * 36 / 100, 8, e.w * 36 / 100, 8}};
}

// The line variant fades only to the right, over 0.45 of its width, and its right border is half
// the width, so that it holds the whole fade.
Painted notice(const Entry& e) {
    Canvas c(e.w, e.h);
    if (e.has("line")) {  // begins at the screen's edge
        c.fill(faded(c, c.box(0, 0, c.w(), c.h()), 0.45f, false), Tint(0x000000, 0.6f));
        c.fill(c.box(0, 0, 2.5f, c.h()), Tint(0xe9b55a, 0.9f));
        return {c.finished(), {8, 8, e.w / 2, 8}};
    }
    const Mask silk = faded(c, c.box(0, 2, c.w(), c.h() - 4), 0.2f);
    c.fade(silk, Tint(0x0a0605, 0.93f), Tint(0x1a0d08, 0.95f));
    for (const float y : {1.f, c.h() - 2.5f}) c.fill(faded(c, c.box(0, y, c.w(), 1.3f), 0.4f), Tint(0xe9b55a, 0.9f));
    return {c.finished(), {e.w * 38 / 100, 8, e.w * 38 / 100, 8}};
}

Painted tab(const Entry& e) {
    Canvas c(e.w, e.h);
    if (e.has("within")) {  // of a page: light that rises from a golden line
        c.fade(faded(c, c.box(0, 0, c.w(), c.h()), 0.25f), Tint(0xffa040, 0.f), Tint(0xffa040, 0.42f));
        c.fill(faded(c, c.box(0, c.h() - 3, c.w(), 3), 0.2f), Tint(0xffd27a));
        return {c.finished(), {e.w / 3, 4, e.w / 3, 4}};
    }
    const bool on = e.has("on"), row = e.has("row"), side = e.has("side");
    const Mask shape = row ? c.plaque(0, 0, c.w(), c.h(), 5) : c.shape([&](cairo_t* cairo) {
        // slanted shoulders, open towards the page
        const double w = c.w(), h = c.h(), r = 8;
        if (side) {
            // Closing the path draws the straight edge on the right, where the page joins. Each
            // shoulder takes 2.2 * 8 = 17.6 units, so at a height of 35.2 or less no straight part
            // is left between them.
            cairo_move_to(cairo, w, 0);
            cairo_curve_to(cairo, w * 0.6, 2, r, r * 0.8, 1, r * 2.2);
            cairo_line_to(cairo, 1, h - r * 2.2);
            cairo_curve_to(cairo, r, h - r * 0.8, w * 0.6, h - 2, w, h);
        } else {
            cairo_move_to(cairo, 0, h);
            cairo_curve_to(cairo, r * 0.9, h - 3, r, r * 1.6, r * 1.7, 1 + r * 0.6);
            cairo_curve_to(cairo, r * 2, 1, r * 2.4, 0.5, r * 3, 0.5);
            cairo_line_to(cairo, w - r * 3, 0.5);
            cairo_curve_to(cairo, w - r * 2.4, 0.5, w - r * 2, 1, w - r * 1.7, 1 + r * 0.6);
            cairo_curve_to(cairo, w - r, r * 1.6, w - r * 0.9, h - 3, w, h);
        }
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    const Mask body = rim(c, shape, on ? 2.2f : 1.4f, on ? gold : bronze);
    if (on) {
        c.raise(body, {.ramp = lacquer,
                       .bevel = 4,
                       .light = 0.62f,
                       .contrast = 0.6f,
                       .slope = 0.45f,
                       .shine = 0.15f,
                       .woodGrain = 0.06f});
        c.innerShadow(body, 8, 0, -4, 0.55f, Tint(0xffa53a));
    } else {
        c.raise(body, {.ramp = wood,
                       .bevel = 4,
                       .light = 0.4f,
                       .contrast = 0.5f,
                       .slope = 0.35f,
                       .shine = 0.05f,
                       .woodGrain = 0.12f});
        c.innerShadow(body, 5, 0, 2, 0.3f);
    }
    // A row or side tab is drawn for the left and mirrored as a whole when right is set. Its left
    // and right borders are equal, so they need no swap. Half the height less 2 keeps the upper
    // and lower borders apart on low tabs: 32 gives 14.
    if (row || side) return {e.has("right") ? c.finished().mirrored() : c.finished(), {18, std::min(18, e.h / 2 - 2), 18, std::min(18, e.h / 2 - 2)}};
    return {c.finished(), {34, 16, 34, 10}};
}

// Taller than wide means an upright line of even colour; otherwise the line lies centred and fades
// at both ends. At a height of 1 it is 1 thick and starts at 0; an ornate one at 14 is 2 thick and
// starts at 6.
Painted rule(const Entry& e) {
    Canvas c(e.w, e.h);
    if (e.w < e.h) {
        c.fade(c.box(0, 0, c.w(), c.h()), Tint(0xd8a860, 0.75f), Tint(0xd8a860, 0.75f));
        return {c.finished(), {0, 4, 0, 4}};
    }
    const bool ornate = e.has("ornate");
    const float thick = ornate ? 2 : std::min(2.f, c.h()), y = (c.h() - thick) / 2;
    c.fill(faded(c, c.box(0, y, c.w(), thick), 0.3f), Tint(0xd8a860, 0.85f));
    if (ornate) {
        const float m = c.h() / 2, x = c.w() / 2;
        const Mask gem = c.line({{x, m - 5}, {x + 8, m}, {x, m + 5}, {x - 8, m}}, 2, true) + c.circle(x, m, 2.4f);
        c.raise(gem, {.ramp = gold, .bevel = 1.2f, .light = 0.65f});
    }
    return {c.finished(), {e.w / 3, 0, e.w / 3, 0}};
}

Painted bar(const Entry& e) {
    Canvas c(e.w, e.h);
    const float s = float(c.detail());
    const bool flat = e.has("flat");
    const float radius = flat ? 3 : c.h() / 2;
    if (e.has("back")) {
        const Mask inside = rim(c, c.box(0, 0, c.w(), c.h(), radius), flat ? 1 : 1.8f, flat ? bronze : gold);
        c.fade(inside, Tint(0x060303), Tint(0x2a1a12));
        c.innerShadow(inside, 3, 0, 2, 0.7f);
    } else {
        const Mask shape = c.box(0, 0, c.w(), c.h(), radius);
        const Ramp& liquid = ramp(e.value("fill", "green"));
        c.fade(shape, liquid.at(0.55f), liquid.at(0.3f));  // white numbers lie on it
        // Cut by shape, as the gloss below is, so that neither spills over the round ends. The
        // light drops to 0.28 at half height and rises again to 0.5 at the foot, which makes the
        // liquid look round.
        const Mask lower = c.box(0, c.h() * 0.5f, c.w(), c.h() * 0.5f) * shape;
        c.fade(lower, liquid.at(0.28f), liquid.at(0.5f));
        c.fade(c.box(1, 1, c.w() - 2, c.h() * 0.22f, radius * 0.7f) * shape, Tint(1, 1, 1, 0.5f), Tint(1, 1, 1, 0.06f));
        c.fill(shape - shape.shrunk(0.7f * s), liquid.at(0.85f).with(0.5f));
    }
    // The borders hold the round ends with 2 units to spare: a bar 20 high has a radius of 10 and
    // a cap of 12, unless half its width allows less. Across, 20 / 2 - 1 = 9 leaves two rows
    // between the borders.
    const int cap = std::min(e.w / 2 - 1, std::max(4, int(radius) + 2)), cross = std::max(1, e.h / 2 - 1);
    return {c.finished(), {cap, cross, cap, cross}};
}

// The body leaves 14 units free on the side of its tail, which is the left unless down or right is
// set; plain has no tail. For 200 by 80 the usual body runs from x = 14 to 200 with the tip at (0,
// 40); with down it is 66 high and the tip is at (38, 80).
Painted bubble(const Entry& e) {
    Canvas c(e.w, e.h);
    const bool down = e.has("down"), right = e.has("right"), plain = e.has("plain");
    const float tip = plain ? 0 : 14;
    const float x = down || right ? 0 : tip, w = c.w() - (down ? 0 : tip), h = c.h() - (down ? tip : 0);
    const Mask shape = c.shape([&](cairo_t* cairo) {
        const double r = 12, m = down ? 40 : h / 2;
        // The outline runs clockwise, and cairo joins each arc to the current point by a straight
        // line. The points of a tail must therefore come between the two arcs of their side and in
        // the direction of travel, or the path crosses itself.
        cairo_arc(cairo, x + w - r, r, r, -M_PI / 2, 0);
        if (right)
            cairo_line_to(cairo, x + w, m - 9), cairo_line_to(cairo, c.w(), m), cairo_line_to(cairo, x + w, m + 9);
        cairo_arc(cairo, x + w - r, h - r, r, 0, M_PI / 2);
        if (down) cairo_line_to(cairo, m + 11, h), cairo_line_to(cairo, m - 2, c.h()), cairo_line_to(cairo, m - 9, h);
        cairo_arc(cairo, x + r, h - r, r, M_PI / 2, M_PI);
        if (!down && !right && !plain)
            cairo_line_to(cairo, x, m + 9), cairo_line_to(cairo, 0, m), cairo_line_to(cairo, x, m - 9);
        cairo_arc(cairo, x + r, r, r, M_PI, 3 * M_PI / 2);
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    // parchment in a golden rim, to be written on in dark blue
    c.fill(shape, Tint(0x3a1c08));
    c.fade(shape.shrunk(0.9f * float(c.detail())), Tint(0xffe48c), Tint(0xb8781c));
    const Mask paper = shape.shrunk(2.8f * float(c.detail()));
    c.fade(paper, Tint(0xfff3d2), Tint(0xf0d49a));
    c.roughen(paper, 0.08f, 24, 8);
    c.innerShadow(paper, 4, 0, -1, 0.3f, Tint(0xb9752a));
    if (plain) return {c.finished(), {20, 16, 20, 16}};
    if (down) return {c.finished(), {60, 16, 20, 30}};
    return {c.finished(), right ? Caps{20, 16, 34, 16} : Caps{34, 16, 20, 16}};
}

/// The soft shadow of a frame, or the light around a plate.
Painted shade(const Entry& e) {
    // At a detail of 1 the distances for grown, shrunk and blurred need no factor. A quarter of
    // the width is kept free on all four sides, also above and below, so the height must exceed
    // half the width. At 128 wide the plate is inset by 32 and the borders are 60.
    Canvas c(e.w, e.h, 1);
    const float reach = c.w() / 4;
    const int cap = e.w / 2 - 4;
    if (e.has("light")) {  // around a plate that wants to be tapped; its word stays free
        const Mask plate = c.box(reach, reach, c.w() - 2 * reach, c.h() - 2 * reach, 5);
        c.fill(plate.grown(3).blurred(reach * 0.5f) - plate, Tint(0xffa820, 0.9f));
        c.fill(plate.grown(1.6f) - plate.shrunk(0.6f), Tint(0xfff0b0));
        return {c.finished(), {cap, cap, cap, cap}};
    }
    c.fill(c.box(reach, reach, c.w() - 2 * reach, c.h() - 2 * reach, 10).blurred(reach * 0.55f), Tint(0x050201, 0.85f));
    return {c.finished(), {cap, cap, cap, cap}};
}

// The colour is six hex digits, or eight with the opacity last: 1a0f0a80 splits into 1a0f0a and
// 128 / 255, about 0.5. std::stoul throws if the word does not begin with a number.
Painted fill(const Entry& e) {
    const float round = e.number("round", 0);
    Canvas c(e.w, e.h, round > 0 ? 3 : 1);
    const std::string code = e.word(0, "ffffff");
    const auto number = uint32_t(std::stoul(code, nullptr, 16));
    c.fill(round > 0 ? c.box(0, 0, c.w(), c.h(), round) : c.whole(),
           code.size() > 6 ? Tint(number >> 8, float(number & 255) / 255) : Tint(number));
    const int cap = std::max(1, int(round));
    return {c.finished(), {cap, cap, cap, cap}};
}

/// Around a picture: a narrow rim, and its shadow on what it holds.
Painted frame(const Entry& e) {
    Canvas c(e.w, e.h);
    const Mask whole = c.box(0, 0, c.w(), c.h(), 4), inside = rim(c, whole, 1.8f, bronze);
    // The middle is cut away first and the shadow laid afterwards; the other way round the cut
    // would take the shadow with it.
    c.keep(whole - inside);
    c.innerShadow(inside, 9, 0, 2, 0.75f);
    return {c.finished(), {28, 28, 28, 28}};
}

Painted empty(const Entry& e) { return {Picture(e.w, e.h), {1, 1, 1, 1}}; }

// The panel gets only the size and the word window, none of this entry's own words. Its picture
// goes onto a new canvas so that the title can be written over it, from 16 to 50 units down and
// thus within the header of 56. The panel's borders are dropped.
Painted window(const Entry& e) {
    Painted frame = panel({.w = e.w, .h = e.h, .words = {"window"}});
    Canvas c(e.w, e.h);
    c.picture(frame.picture, 0, 0, c.w(), c.h());
    letters(c, c.text(e.text, 0, 16, c.w(), 34), "gold");
    return {c.finished(), {}};
}

}  // namespace

KindTable frameKinds() {
    return {{"panel", panel}, {"inset", inset}, {"plate", plate},   {"notice", notice}, {"tab", tab},
            {"rule", rule},   {"bar", bar},     {"bubble", bubble}, {"frame", frame},   {"fill", fill},
            {"shade", shade}, {"empty", empty}, {"window", window}};
}

}  // namespace art
