/*
 * Paints the controls of a window: buttons with text, round ones, a cross to close, check marks,
 * panel handles and arrows. A painter takes an entry, sizes a canvas by it and reads its words and
 * values for colour, state and sign. The usual path is a mask for the outline, a rim that gives
 * back the mask of the face inside it, the face raised in some material, then a shadow or a gloss,
 * and the sign on top. That order matters, since later layers cover earlier ones. The table at the
 * end gives the painters the names they are found by.
 */
#include <cairo.h>

#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

// State shared by several painters. button() reads both flags; round(), close() and handle() look
// at `pressed` alone.
struct Press {
    bool pressed, disabled;
    explicit Press(const Entry& e) : pressed(e.has("pressed")), disabled(e.has("disabled")) {}
};

Painted button(const Entry& e) {
    Canvas c(e.w, e.h);
    const Press state(e);
    const std::string color = e.word(0, "blue");
    const bool wooden = color == "wood";
    // One unit shorter than the canvas, so that the same plaque filled in near black one unit
    // lower shows as a thin edge below the button. The corner follows the height until it reaches
    // 7: a canvas 42 high gets 6.
    const Mask shape = c.plaque(0, 0, c.w(), c.h() - 1, std::min(7.f, c.h() / 7));
    c.fill(c.plaque(0, 1, c.w(), c.h() - 1, 7), Tint(0x070302, 0.8f));
    const Mask body = rim(c, shape, c.h() > 50 ? 2.6f : 2, state.disabled ? iron : gold);
    const Ramp& stuff = state.disabled ? iron : ramp(color);
    // `pressed` is asked before `disabled`, so a button that is both takes the pressed light of
    // 0.3. The slope turns negative when pressed, which reverses the shading from top to bottom.
    // Wood trades the even grain for its own.
    c.raise(body, {.ramp = stuff,
                   .bevel = 7,
                   .light = state.pressed    ? 0.3f
                            : state.disabled ? 0.34f
                                             : 0.42f,
                   .contrast = 0.7f,
                   .slope = state.pressed ? -0.1f : 0.12f,
                   .shine = 0.1f,
                   .grain = wooden ? 0 : 0.05f,
                   .woodGrain = wooden ? 0.14f : 0});
    if (state.pressed) c.innerShadow(body, 6, 0, 4, 0.55f);
    else {
        // light gathers at the foot of a gem and lies as a narrow sheen on its shoulder
        const float foot = c.h() * 0.62f;
        // On a button 50 high this begins at 31 and grows from clear at the top to its full
        // strength at the foot. A pressed button gets neither this nor the gloss.
        c.fade(body * c.box(0, foot, c.w(), c.h() - foot), stuff.at(0.8f).with(0),
               stuff.at(0.8f).with(state.disabled ? 0.15f : 0.55f));
        gloss(c, body.shrunk(2.4f * float(c.detail())),
              state.disabled ? 0.08f
              : wooden       ? 0.1f
                             : 0.34f,
              wooden ? Tint(1, 1, 1) : stuff.at(0.95f));  // white on red would be pink
    }
    if (!e.text.empty())
        letters(c, c.text(e.text, 14, c.h() * 0.2f, c.w() - 28, c.h() * 0.58f, c.h() * 0.6f),
                state.disabled ? "silver" : "gold");
    // A button without text gets caps, one with text has none. At 120 by 48 they are 28 and 22,
    // which leaves 64 by 4 between them; taking at most a third of the width keeps them from
    // meeting on a narrow one.
    const int cap = std::min(28, e.w / 3);
    return {c.finished(), e.text.empty() ? Caps{cap, e.h / 2 - 2, cap, e.h / 2 - 2} : Caps{}};
}

/// Three-sided arrows, drawn pointing up in a unit box and turned.
Mask arrowShape(const Canvas& c, const std::string& way, float x, float y, float size) {
    const float turn = way == "down" ? 180 : way == "left" ? -90 : way == "right" ? 90 : 0;
    return c.shape([&](cairo_t* cairo) {
        cairo_translate(cairo, x, y);
        // Cairo applies the last of these calls to the points first: the arrow is scaled, then
        // turned about its own middle, then moved to its place. With y pointing down a positive
        // angle turns clockwise, so 90 makes up into right. An unknown way stays at 0, pointing
        // up.
        cairo_rotate(cairo, turn * M_PI / 180);
        cairo_scale(cairo, size, size);
        cairo_move_to(cairo, 0, -0.5);
        cairo_line_to(cairo, 0.52, 0.08);
        cairo_line_to(cairo, 0.2, 0.08);
        cairo_line_to(cairo, 0.2, 0.48);
        cairo_line_to(cairo, -0.2, 0.48);
        cairo_line_to(cairo, -0.2, 0.08);
        cairo_line_to(cairo, -0.52, 0.08);
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
}

Painted round(const Entry& e) {
    Canvas c(e.w, e.h);
    const Press state(e);
    const float inset = e.number("inset", 0), x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - inset;
    if (inset > 0) c.shadow(c.circle(x, y, r), 3, 0, 2, 0.5f);
    const Mask body = rim(c, c.circle(x, y, r), r > 24 ? 3 : 2);
    c.raise(body, {.ramp = lacquer,
                   .bevel = r * 0.4f,
                   .light = state.pressed ? 0.34f : 0.5f,
                   .contrast = 0.8f,
                   .slope = 0.25f,
                   .shine = 0.2f});
    if (state.pressed) c.innerShadow(body, 5, 0, 3, 0.5f);
    else gloss(c, body.shrunk(2 * float(c.detail())), 0.16f);
    const std::string way = e.value("arrow"), code = e.value("emoji");
    // The first sign found wins, in the order arrow, emoji, symbol, plus, minus, question; with
    // none the face stays empty. The emoji's square has a half side of 0.68 * r, so its corners
    // lie at 0.96 * r, still inside the circle.
    if (!way.empty()) letters(c, arrowShape(c, way, x, y, r * 0.95f), "gold", 1.5f);
    else if (!code.empty()) objectOn(c, code, x - r * 0.68f, y - r * 0.68f, r * 1.36f);
    else if (const std::string name = e.value("symbol"); !name.empty())
        cast(c, c.shape([&](cairo_t* k) { symbol(k, name, x - r * 0.66f, y - r * 0.66f, r * 1.32f); }), gold, 2.6f);
    else if (e.has("plus"))
        letters(c, c.box(x - r * 0.5f, y - 2.6f, r, 5.2f, 1) + c.box(x - 2.6f, y - r * 0.5f, 5.2f, r, 1), "gold", 1.5f);
    else if (e.has("minus")) letters(c, c.box(x - r * 0.5f, y - 2.6f, r, 5.2f, 1), "gold", 1.5f);
    else if (e.has("question"))
        letters(c, c.shape([&](cairo_t* k) { plainText(k, "?", x - r * 0.6f, y - r * 0.58f, r * 1.2f, r * 1.16f); }),
                "gold", 1.5f);
    return {c.finished(), {}};
}

Painted close(const Entry& e) {
    Canvas c(e.w, e.h);
    const Press state(e);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 1;
    const Mask shape = e.has("tab") ? c.plaque(1, 1, c.w() - 2, c.h() - 2, 9) : c.circle(x, y, r);
    const Mask body = rim(c, shape, r > 22 ? 3.2f : 2.4f);
    c.raise(body, {.ramp = ruby,
                   .bevel = r * 0.45f,
                   .light = state.pressed ? 0.3f : 0.45f,
                   .contrast = 0.8f,
                   .slope = 0.2f,
                   .shine = 0.2f});
    if (state.pressed) c.innerShadow(body, 5, 0, 3, 0.5f);
    else gloss(c, body.shrunk(2 * float(c.detail())), 0.22f);
    const float a = r * 0.36f;
    letters(c, c.shape([&](cairo_t* cairo) {
        cairo_set_line_width(cairo, r * 0.2f);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_move_to(cairo, x - a, y - a), cairo_line_to(cairo, x + a, y + a);
        cairo_move_to(cairo, x + a, y - a), cairo_line_to(cairo, x - a, y + a);
        cairo_stroke(cairo);
    }),
            "gold", 1.4f);
    return {c.finished(), {}};
}

Painted check(const Entry& e) {
    Canvas c(e.w, e.h);
    const bool oneOfMany = e.has("radio"), isBare = e.has("bare");  // bare: the tick alone, or a dash in its place
    const float middle = c.w() / 2;
    // The dash runs from 0.62 to 1.38 of the middle. Half the width also serves as the height of
    // the middle here and for the radio's dot, so the entry is expected to be square.
    if (isBare && !e.has("on")) {
        c.fill(c.box(middle * 0.62f, middle - 1.2f, middle * 0.76f, 2.4f, 1.2f), Tint(0x9a8470, 0.75f));
        return {c.finished(), {}};
    }
    if (!isBare) {
        const Mask body =
            rim(c, oneOfMany ? c.circle(middle, middle, middle - 2) : c.box(2, 2, c.w() - 4, c.h() - 4, 6), 2);
        c.fade(body, Tint(0x0c0705), Tint(0x2d1b12));
        c.innerShadow(body, 3, 0, 2, 0.6f);
    }
    if (e.has("on") && oneOfMany) {
        letters(c, c.circle(middle, middle, middle * 0.42f), "green", 1.5f);
    } else if (e.has("on")) {
        // The tick is drawn on a grid of 36 and scaled by the width: at 24 wide, u is 0.667 and
        // the tip (33, 3) lands at (22, 2). It is a filled outline, not a stroke, so that it can
        // taper toward the tip.
        const float u = c.w() / 36;
        letters(c, c.shape([&](cairo_t* cairo) {
            cairo_move_to(cairo, 8 * u, 17 * u);
            cairo_line_to(cairo, 15.5f * u, 27 * u);
            cairo_curve_to(cairo, 19 * u, 18 * u, 25 * u, 9 * u, 33 * u, 3 * u);
            cairo_curve_to(cairo, 25 * u, 8 * u, 19 * u, 13 * u, 15 * u, 19.5f * u);
            cairo_line_to(cairo, 11.5f * u, 14.5f * u);
            cairo_close_path(cairo);
            cairo_fill(cairo);
        }),
                "green", 1.5f);
    }
    return {c.finished(), {}};
}

/// A pull-out handle at a panel's edge.
Painted handle(const Entry& e) {
    Canvas c(e.w, e.h);
    const Press state(e);
    const Mask shape = c.shape([&](cairo_t* cairo) {
        cairo_move_to(cairo, 0, 2);
        cairo_curve_to(cairo, c.w() * 0.7, 4, c.w() - 1, c.h() * 0.22, c.w() - 1, c.h() * 0.36);
        cairo_line_to(cairo, c.w() - 1, c.h() * 0.64);
        cairo_curve_to(cairo, c.w() - 1, c.h() * 0.78, c.w() * 0.7, c.h() - 4, 0, c.h() - 2);
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    const Mask body = rim(c, shape, 2);
    c.raise(body, {.ramp = lacquer, .bevel = 6, .light = state.pressed ? 0.35f : 0.5f, .slope = 0.2f, .shine = 0.15f});
    letters(c, arrowShape(c, "right", c.w() * 0.42f, c.h() / 2, c.w() * 0.55f), "gold", 1.5f);
    return {c.finished(), {}};
}

Painted arrow(const Entry& e) {
    Canvas c(e.w, e.h);
    const float x = c.w() / 2, y = c.h() / 2;
    if (e.has("tip")) {
        const Mask shape = c.line({{0, 0}}, 1) + c.shape([&](cairo_t* cairo) {
            cairo_move_to(cairo, 0, 0);
            cairo_line_to(cairo, c.w(), 0);
            cairo_line_to(cairo, x, c.h());
            cairo_close_path(cairo);
            cairo_fill(cairo);
        });
        c.raise(shape, {.ramp = gold, .bevel = 2.5f, .light = 0.5f, .shine = 0.4f});
        return {c.finished(), {}};
    }
    // The first value names both things, its key the way and its content the colour of the
    // lettering. An arrow without `tip` must therefore carry at least one value, as begin() is
    // read without a test.
    const auto& [way, color] = *e.values.begin();
    const bool isTab = e.has("tab");  // at the edge of what goes on
    if (isTab) {
        const Mask body = rim(c, c.box(2, 2, c.w() - 4, c.h() - 4, c.h() / 2 - 2), 1.5f);
        c.fade(body, Tint(0x3a2318), Tint(0x170c07));
    }
    const float size = std::min(c.w(), c.h()) - (isTab ? 8 : 4);
    letters(c, arrowShape(c, way, x, y, size), color, isTab ? 1 : 1.6f);
    return {c.finished(), {}};
}

}  // namespace

KindTable buttonKinds() {
    return {{"button", button}, {"round", round},   {"close", close},
            {"check", check},   {"handle", handle}, {"arrow", arrow}};
}

}  // namespace art
