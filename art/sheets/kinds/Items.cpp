/*
 * Paints the small parts that screens are put together from: cells, stars, money, glass balls,
 * signs, badges, dice and effects of light. The painters stand alone, each taking an Entry and
 * returning a Painted, and most differ by flags that lead to an early return. Their common way is
 * to build masks from simple shapes, to add, subtract and multiply these, and to fill them from
 * the lowest layer to the highest. The table at the end gives the names by which the painters are
 * found.
 */
#include <cairo.h>

#include <cmath>
#include <functional>

#include "art/sheets/kinds/Heap.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

// One of three things: the mark around a chosen cell, a golden frame, or the cell itself. `around`
// goes before `frame`, and both return before the cell is painted.
Painted slot(const Entry& e) {
    Canvas c(e.w, e.h);
    const float s = float(c.detail());
    if (e.has("around")) {
        // white light outside a cell of 80: golden frames are a quality's, and the cell stays as it is
        constexpr float kCell = 80, kArm = 17;
        // What is left on either side of the cell: on a canvas of 100 it is 10.
        const float edge = (c.w() - kCell) / 2;
        const auto ring = [&](float out, float wide) {
            // A ring that starts `out` beyond the cell and is `wide` thick. Both uses below, 2.2
            // with 2 and 3.8 with 3.6, end 0.2 outside the cell, so the line never covers it.
            const Mask shape = c.box(edge - out, edge - out, kCell + 2 * out, kCell + 2 * out, 6 + out);
            return shape - shape.shrunk(wide * s);
        };
        const Mask cell = c.box(edge, edge, kCell, kCell, 7), line = ring(2.2f, 2);
        const float far = c.w() - kArm - 2;
        // Squares in the four corners of the canvas; multiplied with the thicker ring they
        // strengthen the mark at its corners alone.
        Mask corners = c.box(2, 2, kArm, kArm);
        for (const auto& [x, y] : {std::pair{far, 2.f}, {2.f, far}, {far, far}})
            corners = corners + c.box(x, y, kArm, kArm);
        const Mask mark = line + ring(3.8f, 3.6f) * corners;
        // The cell is taken out of glow and outline, because both spread inwards as well.
        c.glow((mark.blurred(5 * s) * 1.5f) - cell, Tint(0xfff0d0, 0.9f));
        c.fill(mark.grown(0.7f * s) - cell, Tint(0x100806, 0.7f));
        c.fill(mark, Tint(0xffffff));
        return {c.finished(), {24, 24, 24, 24}};
    }
    if (e.has("frame")) {
        // Larger canvases leave 8 units around the frame for its wider glow; up to 90 there is
        // one.
        const float edge = e.w > 90 ? 8 : 1;
        const Mask shape = c.box(edge, edge, c.w() - 2 * edge, c.h() - 2 * edge, 8);
        const Mask line = shape - shape.shrunk(3.4f * s);
        c.glow(line.blurred((e.w > 90 ? 9.f : 5.f) * s) * 1.5f, Tint(0xffb030, 0.9f));
        c.raise(line,
                {.ramp = paleGold, .bevel = 1.6f, .light = 0.65f, .contrast = 0.8f, .slope = 0.2f, .shine = 0.6f});
        return {c.finished(), {20, 20, 20, 20}};
    }
    // 0 is a plain cell, 1 has a faint light at 0.3 of full strength, and from 2 on it shines
    // fully within a golden rim.
    const int quality = int(e.number("quality", 0));
    const Mask inside = rim(c, c.box(0, 0, c.w(), c.h(), 7), 2.2f, quality > 1 ? gold : bronze);
    c.fade(inside, Tint(e.has("deep") ? 0x0b0706u : 0x1c130eu), Tint(e.has("deep") ? 0x1d120cu : 0x3a291fu));
    c.roughen(inside, 0.3f, 14, 31);
    if (quality > 0) {
        // light of the quality's colour wells up from the floor and runs along the edges
        const Tint color = qualityColor(quality), deep = mix(color, Tint(0x000000), 0.45f);
        const float strength = quality == 1 ? 0.3f : 1;
        // Weak at the top and strong at the floor, 0.12 against 0.85.
        c.fade(inside, deep.with(0.12f * strength), deep.with(0.85f * strength));
        c.fill(c.circle(c.w() / 2, c.h() * 0.95f, c.w() * 0.3f).blurred(c.w() * 0.35f * s) * inside,
               color.with(0.6f * strength));
        c.innerShadow(inside, 5, 0, 0, 0.75f * strength, color);
        // A bright hairline just inside the rim, mixed nearly half with white.
        c.fill(inside - inside.shrunk(1.3f * s), mix(color, Tint(0xffffff), 0.45f).with(0.9f * strength));
    }
    // The shade under the upper edge lies over the coloured light, so it is weaker for the higher
    // qualities, where it would dull their colour.
    c.innerShadow(inside, 4, 0, 3, quality > 1 ? 0.35f : 0.65f);
    if (e.has("plus")) {  // it can be filled
        // Both bars share one length and one thickness, 0.36 of half that length, so the plus
        // stays even at any size.
        const float x = c.w() / 2, y = c.h() / 2, r = c.w() * 0.19f, thick = r * 0.36f;
        const Mask sign =
            c.box(x - r, y - thick / 2, 2 * r, thick, 1.5f) + c.box(x - thick / 2, y - r, thick, 2 * r, 1.5f);
        c.glow(sign.blurred(6 * s) * 0.9f, Tint(0xffb030, 0.5f));
        c.fade(sign, Tint(0xf2cf86, 0.9f), Tint(0xb98236, 0.9f));
    }
    return {c.finished(), {16, 16, 16, 16}};
}

// A five-pointed star in three states: an outline for one still to be won, a dull stone one when
// `off`, otherwise a shining one.
Painted star(const Entry& e) {
    Canvas c(e.w, e.h);
    // The centre lies below the middle, as a star that stands on two points reaches up by r but
    // down only by about 0.81 r.
    const float x = c.w() / 2, y = c.h() * 0.53f, r = std::min(c.w(), c.h()) * 0.47f;
    const Mask shape = c.shape([&](cairo_t* cairo) {
        for (int i = 0; i < 10; ++i) {
            // Ten corners, 36 degrees apart and starting at the top; the odd ones lie at 0.46 of
            // the radius and make the notches.
            const double angle = M_PI * i / 5 - M_PI / 2, far = i % 2 ? r * 0.46 : r;
            cairo_line_to(cairo, x + far * std::cos(angle), y + far * std::sin(angle));
        }
        cairo_close_path(cairo);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_width(cairo, 1.5);
        // Filling keeps the path, so that the stroke can follow it and round off the points.
        cairo_fill_preserve(cairo);
        cairo_stroke(cairo);
    });
    // The outline form is complete in itself, and `off` and `color` have no effect on it.
    if (e.has("line")) {                      // one that is still to be won, where many stand together
        c.fill(shape, Tint(0x1c1010, 0.5f));  // seen before the sun as well
        c.fill(shape - shape.shrunk(1.6f * float(c.detail())), Tint(0xd0a878, 0.9f));
        return {c.finished(), {}};
    }
    const bool on = !e.has("off");
    c.fill(shape.grown(1.2f * float(c.detail())), on ? Tint(0x3a1605) : Tint(0x0c0806));
    c.raise(shape, {.ramp = on ? ramp(e.value("color", "yellow")) : stone,
                    .bevel = r * 0.45f,
                    .light = on ? 0.62f : 0.34f,
                    .contrast = 0.8f,
                    .slope = 0.2f,
                    .shine = on ? 0.5f : 0.05f});
    return {c.finished(), {}};
}

/// Money: ingots for what is bought, coins for what is earned; bound money wears a lock.
Painted coin(const Entry& e) {
    if (e.values.contains("heap")) return heapOf(e, coin);
    Canvas c(e.w, e.h, 3);
    // The drawing is planned on a field of 34 by 30 and `u` is one unit of it, so the coin of
    // radius 14 and the ingot 32 wide both fit with their shadows.
    const float u = std::min(c.w() / 34, c.h() / 30), x = c.w() / 2, y = c.h() / 2;
    if (e.has("ingot")) {
        const auto at = [&](cairo_t* cairo) {
            // Puts the origin a unit below the middle and scales to the planned field; boat and
            // dome must share it to fit together.
            cairo_translate(cairo, x, y + 1 * u);
            cairo_scale(cairo, u, u);
        };
        const Mask boat = c.shape([&](cairo_t* cairo) {
            at(cairo);
            // Down the left side to the keel at 11, up to the right tip, then back along the
            // sagging upper edge.
            cairo_move_to(cairo, -16, -6);
            cairo_curve_to(cairo, -14, 6, -9, 11, 0, 11);
            cairo_curve_to(cairo, 9, 11, 14, 6, 16, -6);
            cairo_curve_to(cairo, 12, -2, 7, -1, 0, -1);
            cairo_curve_to(cairo, -7, -1, -12, -2, -16, -6);
            cairo_close_path(cairo);
            cairo_fill(cairo);
        });
        const Mask dome = c.shape([&](cairo_t* cairo) {
            at(cairo);
            cairo_translate(cairo, 0, -2);
            cairo_scale(cairo, 1, 0.86);
            // The scaling makes this an oval, 9 wide and about 7.7 high to either side. Its lower
            // part disappears behind the boat, which is painted later.
            cairo_arc(cairo, 0, 0, 9, 0, 2 * M_PI);
            cairo_fill(cairo);
        });
        c.shadow(boat, 2, 0, 2, 0.5f);
        c.fill((boat + dome).grown(1.1f * float(c.detail())), Tint(0x3a1a04));
        c.raise(dome,
                {.ramp = paleGold, .bevel = 8 * u, .light = 0.62f, .contrast = 0.9f, .slope = 0.25f, .shine = 0.7f});
        // A second outline, this time over the dome, sets the boat off in front of it.
        c.fill(boat.grown(0.7f * float(c.detail())), Tint(0x7a4209));
        c.raise(boat,
                {.ramp = paleGold, .bevel = 5 * u, .light = 0.5f, .contrast = 1.1f, .slope = 0.35f, .shine = 0.7f});
        if (!e.text.empty()) {  // cut into a large one
            const Mask sign = c.text(e.text, x - 7 * u, y + 2 * u, 14 * u, 7.5f * u);
            // A light copy a little lower looks like the lit edge of a groove once the dark sign
            // lies over it.
            c.fill(sign.moved(0, 0.35f * u), Tint(0xfff6c8, 0.9f));
            c.fill(sign, Tint(0x8a4a0c));
        }
    } else {
        const float r = 14 * u;
        const Mask disc = c.circle(x, y, r), hole = c.box(x - 3.6f * u, y - 3.6f * u, 7.2f * u, 7.2f * u);
        c.shadow(disc, 2, 0, 2, 0.5f);
        c.fill(disc.grown(1.1f * float(c.detail())), Tint(0x2c1404));
        const Mask body = disc - hole;
        c.raise(body, {.ramp = gold,
                       .bevel = 2.4f * u,
                       .light = 0.46f,
                       .contrast = 1.1f,
                       .slope = 0.3f,
                       .shine = 0.5f,
                       .grain = 0.06f});
        // Here 3 is the detail given to the canvas above, and both must change together. It leaves
        // a rim of 2.6 units and a border of 2 around the square hole.
        const Mask raised = (disc - disc.shrunk(2.6f * u * 3)) + (hole.grown(2 * u * 3) - hole);
        c.raise(raised,
                {.ramp = paleGold, .bevel = 1.4f * u, .light = 0.55f, .contrast = 1, .slope = 0.3f, .shine = 0.6f});
        c.fill(hole, Tint(0x1c0c03));
        // four strokes stand for the characters of its reign
        for (int i = 0; i < 4; ++i) {
            // At 8.2 units the strokes lie between the border of the hole, which ends at 5.6, and
            // the rim, which begins at 11.4.
            const float a = float(i) * float(M_PI) / 2, cx = x + 8.2f * u * std::cos(a),
                        cy = y + 8.2f * u * std::sin(a);
            c.fill(c.box(cx - 1.3f * u, cy - 1.3f * u, 2.6f * u, 2.6f * u, 0.5f), Tint(0x6b350b, 0.8f));
        }
    }
    if (e.has("lock")) {
        // The lock fills the lower right corner and is laid last, over ingot or coin.
        const float size = 17 * u;
        letters(c, c.shape([&](cairo_t* k) { symbol(k, "padlock", c.w() - size, c.h() - size, size); }), "silver",
                1.3f);
    }
    return {c.finished(), {}};
}

/// A ball of light in glass.
Painted orb(const Entry& e) {
    Canvas c(e.w, e.h);
    // A third of the half width is left free for the glow around the ball.
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) * 0.66f;
    const Ramp& stuff = ramp(e.value("orb"));
    const Mask ball = c.circle(x, y, r);
    c.glow(ball.blurred(r * 0.36f * float(c.detail())), stuff.at(0.7f).with(0.9f));
    c.fill(ball, stuff.at(0.25f));
    // A bevel as wide as the radius curves the surface right up to its middle, so the disc looks
    // like a ball.
    c.raise(ball.shrunk(float(c.detail())),
            {.ramp = stuff, .bevel = r, .light = 0.5f, .contrast = 0.75f, .slope = 0.05f, .shine = 0.8f});
    // The shadow has a light colour here: it gathers along the edge as light does in glass. `deep`
    // makes it weaker.
    c.innerShadow(ball, r * 0.35f, 0, -r * 0.2f, e.has("deep") ? 0.25f : 0.6f, stuff.at(0.88f));
    if (!e.text.empty()) letters(c, c.text(e.text, x - r * 0.62f, y - r * 0.6f, r * 1.24f, r * 1.2f), "white", 1.6f);
    return {c.finished(), {}};
}

/// A ball of glass: its dark inside (`empty`), what fills it, or what lies over both: golden rim and gleams (`front`).
Painted vessel(const Entry& e) {
    Canvas c(e.w, e.h);
    // The three layers are separate pictures that reckon from the same centre and radius, so they
    // fit over one another. The ball ends at 0.95 r, beneath the ring, which covers 0.9 r to r.
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 1, s = float(c.detail());
    const Mask ball = c.circle(x, y, r * 0.95f);
    if (e.has("front")) {
        const Mask ring = c.circle(x, y, r) - c.circle(x, y, r * 0.9f);
        c.raise(ring,
                {.ramp = gold, .bevel = r * 0.05f, .light = 0.5f, .contrast = 1.1f, .slope = 0.3f, .shine = 0.7f});
        const Mask inside = c.circle(x, y, r * 0.88f);
        c.innerShadow(inside, r * 0.12f, 0, r * 0.05f, 0.55f);
        // A disc less the same disc moved to the lower right leaves a crescent at the upper left,
        // where the sky is mirrored.
        const Mask sky = c.circle(x, y, r * 0.84f) - c.circle(x + r * 0.06f, y + r * 0.13f, r * 0.84f);
        c.fill(sky.blurred(r * 0.06f * s) * inside, Tint(0xffffff, 0.42f));
        const auto gleam = [&](double from, double to, float width, float strength) {  // a window, bent by the glass
            const Mask line = c.shape([&](cairo_t* k) {
                // Round ends turn the very short second arc into a dot of light.
                cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
                cairo_set_line_width(k, r * width);
                cairo_arc(k, x, y, r * 0.72f, from, to);
                cairo_stroke(k);
            });
            c.fill(line.blurred(r * 0.035f * s), Tint(0xfff6ea, strength));
        };
        // Angles in radians, clockwise from the right since y points down: 3.62 to 4.12 is about
        // 207 to 236 degrees, at the upper left.
        gleam(3.62, 4.12, 0.09f, 0.72f);
        gleam(4.28, 4.32, 0.08f, 0.5f);
        // The opposite crescent, at the lower right: a warm light thrown back from the ground.
        const Mask ground = c.circle(x, y, r * 0.84f) - c.circle(x - r * 0.05f, y - r * 0.1f, r * 0.84f);
        c.fill(ground.blurred(r * 0.05f * s) * inside, Tint(0xffe2b0, 0.3f));
        return {c.finished(), {}};
    }
    if (e.has("empty")) {
        c.fade(ball, Tint(0x2c3448, 0.62f), Tint(0x8a94a8, 0.50f));  // one sees through it
        c.innerShadow(ball, r * 0.3f, 0, r * 0.08f, 0.55f);
        return {c.finished(), {}};
    }
    const Ramp& stuff = ramp(e.word(0));
    c.fade(ball, stuff.at(0.5f), stuff.at(0.2f));
    // A brighter place low in the ball, cut off at the glass by the product with it.
    c.fill(c.circle(x, y + r * 0.5f, r * 0.4f).blurred(r * 0.35f * s) * ball, stuff.at(0.72f).with(0.6f));
    for (int arm = 0; arm < 5; ++arm) {  // it turns
        const Mask wisp = c.shape([&](cairo_t* k) {
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            for (int i = 0; i < 24; ++i) {
                // Five arms, 1.257 or a fifth of a turn apart, wind by 2.4 radians while they go
                // from 0.1 to 0.9 of the radius.
                const double t = i / 24., a = arm * 1.257 + 2.4 * t, far = r * (0.10 + 0.80 * t);
                // The next step turns by 2.4 / 24 = 0.1 and goes out by 0.8 / 24, about 0.033, so
                // each dash ends where the following one begins.
                const double b = a + 0.1, on = far + r * 0.034;
                // Cairo has one width per stroke, so each dash is stroked by itself. The sine
                // makes the arm thin at both ends and thick in the middle.
                cairo_set_line_width(k, r * 0.11 * std::sin(M_PI * (t + 0.02)) + 0.3);
                cairo_move_to(k, x + far * std::cos(a), y + r * 0.12 + far * std::sin(a));
                cairo_line_to(k, x + on * std::cos(b), y + r * 0.12 + on * std::sin(b));
                cairo_stroke(k);
            }
        });
        // The arms are centred 0.12 r too low on purpose of the slant, so their ends may leave the
        // ball and are cut off here.
        c.glow(wisp.blurred(r * 0.035f * s) * ball, stuff.at(0.8f).with(0.42f));
    }
    for (const auto& [dx, dy, size] :  // bubbles on their way up
         {std::tuple{-0.4f, 0.45f, 0.05f},
          {0.3f, 0.3f, 0.08f},
          {0.05f, 0.66f, 0.05f},
          {-0.15f, 0.1f, 0.05f},
          {0.5f, 0.02f, 0.05f},
          {-0.55f, -0.05f, 0.07f},
          {0.2f, -0.3f, 0.06f}}) {
        // A wide tinted spot and a small white one over it make a bubble with a gleam.
        c.spot(x + dx * r, y + dy * r, size * r * 1.6f, stuff.at(0.95f).with(0.55f));
        c.spot(x + dx * r, y + dy * r, size * r * 0.5f, Tint(0xffffff, 0.8f));
    }
    c.innerShadow(ball, r * 0.3f, 0, -r * 0.1f, 0.5f);
    return {c.finished(), {}};
}

/// The surface of what fills a glass ball, seen a little from above.
Painted liquid(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const Ramp& stuff = ramp(e.word(0));
    const auto oval = [&](float inset, float up) {
        // The sides draw in 2.5 times as fast as top and bottom, which keeps the inner ovals flat
        // like the outer one. A negative `up` moves an oval down.
        return c.ellipse(c.w() / 2, c.h() / 2 - up, c.w() / 2 - inset * 2.5f, c.h() / 2 - inset);
    };
    const float h = c.h(), soft = float(c.detail());
    const Mask all = oval(0.5f, 0);
    c.fade(all, stuff.at(0.26f), stuff.at(0.62f));
    c.glow(oval(h * 0.28f, -h * 0.08f).blurred(h * 0.09f * soft) * all, stuff.at(0.85f).with(0.55f));
    for (const float ring : {0.10f, 0.21f, 0.33f}) {  // ripples run to the glass
        // A ripple is what remains between an oval and one slightly smaller and lower, so it is
        // not equally wide all round.
        const Mask wave = oval(h * ring, -h * 0.02f) - oval(h * (ring + 0.035f), -h * 0.035f);
        c.glow(wave.blurred(0.5f * soft), stuff.at(0.9f).with(0.28f));
    }
    // it shines where it meets the glass in front
    c.fill((all - oval(1.2f, 0.9f)).blurred(0.6f * soft) * all, stuff.at(0.9f).with(0.75f));
    return {c.finished(), {}};
}

// A round light that fades to nothing at the edges of its picture, white in the middle and
// coloured around it.
Painted glow(const Entry& e) {
    // A detail of 1 makes a canvas pixel equal to a mask pixel, so the masks below can be filled
    // by the entry's width and height.
    Canvas c(e.w, e.h, 1);
    const Tint color = light(e.value("glow"));
    Mask ball(e.w, e.h), core(e.w, e.h);
    for (int y = 0; y < e.h; ++y)
        for (int x = 0; x < e.w; ++x) {
            // Measured from the middle of each pixel and scaled to -1 to 1 both ways, so the light
            // becomes an oval on a picture that is not square.
            const float dx = (float(x) + 0.5f) / float(e.w) * 2 - 1, dy = (float(y) + 0.5f) / float(e.h) * 2 - 1;
            const float far = std::sqrt(dx * dx + dy * dy), t = std::max(0.f, 1 - far);
            ball.at(x, y) = t * t;
            // The fifth power falls off much faster than the square: halfway out the core is at
            // 0.03 and the ball at 0.25.
            core.at(x, y) = std::pow(t, 5.f);
        }
    c.fill(ball, color);
    c.fill(core, Tint(0xffffff));
    return {c.finished(), {}};
}

// A sign without any ground, turned by `turn` degrees. It knows two metals: a ramp other than gold
// comes out as silver.
Painted symbolOnly(const Entry& e) {
    Canvas c(e.w, e.h);
    const float size = std::min(c.w(), c.h()) - 3;
    letters(c, c.shape([&](cairo_t* k) {
        // The origin moves to the centre before the turn, so that the sign turns on the spot.
        cairo_translate(k, c.w() / 2, c.h() / 2);
        cairo_rotate(k, double(e.number("turn", 0)) * M_PI / 180);
        symbol(k, e.word(0), -size / 2, -size / 2, size);
    }),
            e.value("ramp", "gold") == "gold" ? "gold" : "silver", size > 30 ? 2 : 1.2f);
    return {c.finished(), {}};
}

/// An object or a carved symbol without a ground of its own.
Painted emblem(const Entry& e) {
    Canvas c(e.w, e.h);
    const float size = std::min(c.w(), c.h()) * 0.9f;
    const float x = (c.w() - size) / 2, y = (c.h() - size) / 2;
    // An emoji goes before a symbol, and then `lines`, `cast` and `ramp` are not looked at.
    if (const std::string code = e.value("emoji"); !code.empty()) objectOn(c, code, x, y, size, e.number("turn", 0));
    else {
        const float turn = e.number("turn", 0);
        const Mask shape = c.shape([&](cairo_t* k) {
            cairo_translate(k, x + size / 2, y + size / 2);
            cairo_rotate(k, double(turn) * M_PI / 180);
            symbol(k, e.value("symbol"), -size / 2, -size / 2, size);
        });
        if (e.has("lines")) {  // drawn in light, as beasts among the stars are
            const float s = float(c.detail());
            // What shrinking takes away is the outline, 1.7 wide. Below, the body gets a faint
            // veil, and the outline first its glow and then its sharp line.
            const Mask lines = shape - shape.shrunk(1.7f * s);
            c.fill(shape, ramp(e.value("ramp")).at(0.5f).with(0.30f));
            c.glow(lines.blurred(4 * s) * 1.6f, ramp(e.value("ramp")).at(0.7f));
            c.fill(lines, ramp(e.value("ramp")).at(0.96f));
            return {c.finished(), {}};
        }
        // The comma runs cast() first and then returns the finished canvas; the plain relief below
        // is for signs without this flag.
        if (e.has("cast")) return cast(c, shape, ramp(e.value("ramp", "gold")), 3), Painted{c.finished(), {}};
        c.shadow(shape, 2, 0, 2, 0.5f);
        c.raise(shape,
                {.ramp = ramp(e.value("ramp", "gold")), .bevel = 4, .light = 0.42f, .contrast = 0.9f, .slope = 0.3f});
    }
    return {c.finished(), {}};
}

/// A house's sign on a round tile, as they end the eaves of palaces.
Painted crest(const Entry& e) {
    Canvas c(e.w, e.h);
    // Three units around the tile and one more below it leave room for the shadow, which falls
    // downwards.
    const float r = std::min(c.w(), c.h()) / 2 - 3, x = c.w() / 2, y = c.h() / 2 - 1, s = float(c.detail());
    const Ramp& metal = ramp(e.value("ramp", "gold"));
    const Mask tile = c.circle(x, y, r);
    c.shadow(tile, 3, 0, 2, 0.7f);
    c.raise(tile, {.ramp = metal, .bevel = 4, .light = 0.42f, .contrast = 1, .slope = 0.35f, .shine = 0.5f});
    // The sunken field ends at 0.87 r, and the band outside it carries the pearls.
    const Mask bed = c.circle(x, y, r * 0.87f);
    c.fade(bed, mix(metal.at(0.1f), Tint(0x0c0706), 0.35f), mix(metal.at(0.34f), Tint(0x0c0706), 0.25f));
    c.innerShadow(bed, 4, 1, 3, 0.8f);
    const Mask pearls = c.shape([&](cairo_t* k) {
        constexpr int kPearls = 28;
        for (int i = 0; i < kPearls; ++i) {
            const double turn = 2 * M_PI * i / kPearls;
            // A new sub-path keeps cairo from joining the pearls by lines. The angle 7 is a little
            // more than a full turn, so each circle closes. Their centres at 0.935 r are the
            // middle of the band.
            cairo_new_sub_path(k),
                cairo_arc(k, x + 0.935 * r * std::cos(turn), y + 0.935 * r * std::sin(turn), r * 0.03, 0, 7);
        }
        cairo_fill(k);
    });
    c.fill(pearls, metal.at(0.95f).with(0.7f));
    const Mask sign =
        c.shape([&](cairo_t* k) { symbol(k, e.value("symbol"), x - r * 0.66f, y - r * 0.66f, r * 1.32f); });
    // A soft dark edge parts the sign from the bed, which is of the same metal.
    c.fill(sign.grown(1.2f * s).blurred(2 * s), Tint(0x080404, 0.8f));
    c.raise(sign, {.ramp = metal, .bevel = 2.6f, .light = 0.68f, .contrast = 0.9f, .slope = 0.3f, .shine = 0.5f});
    return {c.finished(), {}};
}

/// The hand that shows what to tap, in its sleeve; it points to the lower right before it is turned.
Painted pointer(const Entry& e) {
    Canvas c(e.w, e.h);
    const float size = std::min(c.w(), c.h()) * 0.9f;
    const auto shape = [&](const std::function<void(cairo_t*)>& draw) {
        return c.shape([&](cairo_t* k) {
            // Cairo applies the last transformation first: a drawing in the unit square is
            // centred, scaled to `size`, turned about its middle, and then set in the middle of
            // the canvas.
            cairo_translate(k, c.w() / 2, c.h() / 2), cairo_rotate(k, double(e.number("turn", 0)) * M_PI / 180);
            cairo_scale(k, size, size), cairo_translate(k, -0.5, -0.5);
            // Shrinks the drawing to 0.84 about the point (0.97, 0.82), which alone keeps its
            // place. Hand and sleeve go through the same steps and so stay together.
            cairo_translate(k, 0.97, 0.82), cairo_scale(k, 0.84, 0.84),
                cairo_translate(k, -0.97, -0.82);  // its tip stays
            draw(k);
        });
    };
    const auto cuff = [&](double from, double to, double half) {  // across the wrist
        return shape([&](cairo_t* k) {
            // Moves to the wrist and turns by 0.4 radians, about 23 degrees, so that `from` and
            // `to` run along the arm and `half` across it.
            cairo_translate(k, 0.085, 0.2), cairo_rotate(k, 0.40);
            cairo_rectangle(k, from, -half, to - from, 2 * half), cairo_fill(k);
        });
    };
    cast(c, shape([](cairo_t* k) { symbol(k, "pointing", 0, 0, 1); }), gold, 3);
    // The hem overlaps the end of the sleeve, from 0.02 to 0.07, and is a little wider. It is
    // raised last and covers the seam, as the sleeve covers the cut of the wrist.
    const Mask sleeve = cuff(-0.18, 0.07, 0.27), hem = cuff(0.02, 0.10, 0.29);
    c.fill((sleeve + hem).grown(1.2f * float(c.detail())), ink);
    c.raise(sleeve, {.ramp = lacquer, .bevel = 5, .light = 0.62f, .contrast = 1, .slope = 0.2f});
    c.raise(hem, {.ramp = paleGold, .bevel = 2.5f, .light = 0.62f, .shine = 0.4f});
    return {c.finished(), {}};
}

/// Two dice of ivory; one and four are red.
Painted dice(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // Places and sizes are hundredths of the shorter side, so the two dice keep their arrangement
    // at any size.
    const float u = std::min(c.w(), c.h()) / 100, s = float(c.detail()) * u;
    const auto cube = [&](float x, float y, float size, float turn, int top, int left, int right) {
        const auto face = [&](double ax, double ay, double bx, double by, double ox, double oy, int pips, Tint light,
                              Tint dark) {
            const auto inFace = [&](const std::function<void(cairo_t*)>& draw) {
                return c.shape([&](cairo_t* k) {
                    cairo_translate(k, x * u, y * u), cairo_rotate(k, turn * M_PI / 180),
                        cairo_scale(k, size * u, size * u);
                    // (ax, ay) is where the face's own x axis points, (bx, by) its y axis and (ox,
                    // oy) its corner. Drawing in the unit square then lands slanted on the right
                    // side of the cube.
                    const cairo_matrix_t plane{ax, ay, bx, by, ox, oy};
                    cairo_transform(k, &plane);
                    draw(k);
                    cairo_fill(k);
                });
            };
            const Mask side = inFace([](cairo_t* k) {
                // Four quarter circles make the rounded corners, and cairo joins them by straight
                // lines.
                for (const auto& [cx, cy, from] :
                     {std::tuple{0.88, 0.12, -0.5}, {0.88, 0.88, 0.}, {0.12, 0.88, 0.5}, {0.12, 0.12, 1.}})
                    cairo_arc(k, cx, cy, 0.12, from * M_PI, (from + 0.5) * M_PI);
            });
            c.fade(side, light, dark);
            c.innerShadow(side, 1.5f * u, 0, 0, 0.35f, Tint(0x7a4a20));
            const auto at = [&](double px, double py) {
                const bool red = pips == 1 || pips == 4;
                const Mask hole =
                    inFace([&](cairo_t* k) { cairo_arc(k, px, py, pips == 1 ? 0.19 : 0.105, 0, 2 * M_PI); });
                c.fill(hole, red ? Tint(0xc81c10) : Tint(0x241a18));
                c.innerShadow(hole, 1.2f * u, 0.6f * u, 0.8f * u, 0.6f);
            };
            // The pips build up: an odd number has the middle one, from 2 on comes one diagonal,
            // from 4 on the other, and 6 adds the two at the sides. Five is the middle and both
            // diagonals.
            if (pips % 2) at(0.5, 0.5);
            if (pips > 1) at(0.26, 0.26), at(0.74, 0.74);
            if (pips > 3) at(0.74, 0.26), at(0.26, 0.74);
            if (pips == 6) at(0.26, 0.5), at(0.74, 0.5);
        };
        const Mask whole = c.shape([&](cairo_t* k) {
            cairo_translate(k, x * u, y * u), cairo_rotate(k, turn * M_PI / 180), cairo_scale(k, size * u, size * u);
            // The outline of a cube seen from a corner is a regular hexagon; it carries the shadow
            // and the dark edge for the three faces together.
            for (int i = 0; i < 6; ++i) cairo_line_to(k, std::sin(i * M_PI / 3), -std::cos(i * M_PI / 3));
            cairo_close_path(k), cairo_fill(k);
        });
        c.shadow(whole, 4 * u, 0, 3 * u, 0.7f);
        c.fill(whole.grown(1.6f * s / 3), Tint(0x4a2a14));
        // The cosine of 30 degrees. With it the faces end on the corners of the hexagon and meet
        // at (0, 0); they run from light above to dark on the right.
        const double w = 0.866;
        face(w, 0.5, -w, 0.5, 0, -1, top, Tint(0xfffcf0), Tint(0xf6ead0));
        face(w, 0.5, 0, 1, -w, -0.5, left, Tint(0xeedfc0), Tint(0xcdb48a));
        face(w, -0.5, 0, 1, 0, 0, right, Tint(0xd8c096), Tint(0xa88858));
    };
    cube(66, 34, 27, 14, 5, 3, 6);
    // Painted second, the larger die lies in front and throws its shadow on the other.
    cube(35, 63, 31, -9, 1, 4, 2);
    return {c.finished(), {}};
}

/// A small enamelled plate with one or two characters; `dark` ones lie upon pictures and are read all the same.
Painted badge(const Entry& e) {
    const std::string color = e.word(0);
    if (e.has("dark")) {
        Canvas c(e.w, e.h, 3);
        const Mask shape = c.box(0.5f, 0.5f, c.w() - 1, c.h() - 1, 4);
        c.fill(shape, mix(ramp(color).at(0.62f), ink, 0.15f));
        // The first fill stays visible as a border 1.2 wide.
        const Mask body = shape.shrunk(1.2f * float(c.detail()));
        c.fade(body, mix(ramp(color).at(0.12f), ink, 0.45f), mix(ramp(color).at(0.24f), ink, 0.35f));
        const float w = c.w() - 4.4f, h = c.h() - 4;
        // Both kinds of lettering get the same box and are made slightly bolder.
        const Mask sign =  // in print a slender V stays one
            (e.has("print") ? c.shape([&](cairo_t* k) { plainText(k, e.text, 2.2f, 2, w, h, 99, 0); })
                            : c.text(e.text, 2.2f, 2, w, h))
                .grown(0.25f * float(c.detail()));
        // A dark edge around the letters keeps them apart from whatever shows through nearby.
        c.fill(sign.grown(0.8f * float(c.detail())), Tint(0x080302, 0.9f));
        c.fade(sign, Tint(0xffffff), mix(ramp(color).at(0.88f), Tint(0xffffff), 0.35f));
        return {c.finished(), {}};
    }
    Canvas c(e.w, e.h);
    const Mask body = rim(c, c.box(0, 0, c.w(), c.h(), 5), 1.3f);
    c.raise(body, {.ramp = ramp(color), .bevel = 3, .light = 0.4f, .contrast = 0.6f, .slope = 0.3f, .shine = 0.1f});
    letters(c, c.text(e.text, 2.5f, 2.5f, c.w() - 5, c.h() - 5), "white", 1.2f);
    return {c.finished(), {}};
}

/// What the first character of a name is written upon: a round seal for somebody whose face nobody knows, or the banner of
/// a guild.
Painted namesign(const Entry& e) {
    // The character itself is not painted here: `text` is not read.
    Canvas c(e.w, e.h, 3);
    const Ramp& stuff = ramp(e.word(0));
    const float s = float(c.detail()), w = c.w(), h = c.h();
    const bool isBanner = e.has("banner");
    if (isBanner) {  // the pole it hangs from
        // The pole goes first, so that the cloth, which starts at 6, covers its lower edge.
        const Mask pole =
            c.box(1, 2.5f, w - 2, 3.4f, 1.7f) + c.circle(2.8f, 4.2f, 2.8f) + c.circle(w - 2.8f, 4.2f, 2.8f);
        c.shadow(pole, 1.5f, 0, 1, 0.6f);
        c.raise(pole, {.ramp = gold, .bevel = 1.6f, .light = 0.6f, .slope = 0.3f, .shine = 0.4f});
    }
    const Mask shape = isBanner ? c.shape([&](cairo_t* k) {
        cairo_move_to(k, 5, 6);
        cairo_line_to(k, w - 5, 6);
        cairo_line_to(k, w - 5, h - 2);
        // The middle of the lower edge is 6 units higher than its ends, which cuts a notch into
        // the banner.
        cairo_line_to(k, w / 2, h - 8);
        cairo_line_to(k, 5, h - 2);
        cairo_close_path(k);
        cairo_fill(k);
    })
                                : c.circle(w / 2, h / 2, std::min(w, h) / 2 - 1);
    c.shadow(shape, 2, 0, 1, 0.55f);
    const Mask body = rim(c, shape, isBanner ? 1.6f : 2.4f);
    c.fade(body, stuff.at(0.52f), mix(stuff.at(0.26f), ink, 0.2f));
    c.innerShadow(body, 3 * s / 3, 0, 1.5f, 0.55f);
    return {c.finished(), {}};
}

/// A ribbon over the upper left corner.
Painted corner(const Entry& e) {
    Canvas c(e.w, e.h);
    const float n = std::min(c.w(), c.h());
    // On a canvas more than half again as wide as high, a slanted ribbon would leave most of it
    // empty, so a level plate is painted instead: 80 by 40 gets the plate, 60 by 40 the ribbon.
    if (c.w() > c.h() * 1.5f) {
        const Mask body = rim(c, c.plaque(0, 0, c.w(), c.h(), 4), 1.4f);
        c.raise(body, {.ramp = ramp(e.word(0)), .bevel = 3, .light = 0.42f, .slope = 0.3f, .shine = 0.1f});
        letters(c, c.text(e.text, 6, 4, c.w() - 12, c.h() - 8), "white", 1.4f);
        return {c.finished(), {}};
    }
    const Mask shape = c.shape([&](cairo_t* cairo) {
        // The four corners enclose a slanting band between the lines x + y = 0.42 n and x + y = n.
        cairo_move_to(cairo, 0, n * 0.42);
        cairo_line_to(cairo, n * 0.42, 0);
        cairo_line_to(cairo, n, 0);
        cairo_line_to(cairo, 0, n);
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    c.shadow(shape, 2, 0, 2, 0.5f);
    const Mask body = rim(c, shape, 1.3f);
    c.raise(body, {.ramp = ramp(e.word(0)), .bevel = 4, .light = 0.45f, .slope = 0.2f, .shine = 0.15f});
    letters(c, c.shape([&](cairo_t* cairo) {
        // The middle of the band is at x + y = 0.71 n, hence 0.355 n for both. Turned by 45
        // degrees, the text climbs to the right along it.
        cairo_translate(cairo, n * 0.355, n * 0.355);
        cairo_rotate(cairo, -M_PI / 4);
        brushText(cairo, e.text, -n * 0.36f, -n * 0.16f, n * 0.72f, n * 0.32f, n * 0.36f);
    }),
            "white", 1.3f);
    return {c.finished(), {}};
}

// A small round mark, with a number or sign in it if `text` is given.
Painted dot(const Entry& e) {
    Canvas c(e.w, e.h);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 1;
    const Mask ball = c.circle(x, y, r);
    c.fill(ball, Tint(0x2a0a04));
    c.fill(ball.shrunk(1.2f * float(c.detail())), Tint(0xffe3ae));
    // Shrunk by 2.6 where the pale disc shrinks by 1.2, so a light ring 1.4 wide stays between
    // dark edge and colour.
    const Mask body = ball.shrunk(2.6f * float(c.detail()));
    c.raise(body, {.ramp = ramp(e.word(0, "red")),
                   .bevel = r * 0.7f,
                   .light = 0.5f,
                   .contrast = 0.6f,
                   .slope = 0.15f,
                   .shine = 0.5f});
    if (!e.text.empty()) letters(c, c.text(e.text, x - r * 0.6f, y - r * 0.6f, r * 1.2f, r * 1.2f), "white", 1);
    return {c.finished(), {}};
}

// A rosette: 32 corners, every other one drawn in to 0.86 of the radius, give it sixteen teeth.
Painted ribbon(const Entry& e) {
    Canvas c(e.w, e.h);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 1;
    const Mask shape = c.shape([&](cairo_t* cairo) {
        for (int i = 0; i < 32; ++i) {
            const double angle = M_PI * i / 16, far = i % 2 ? r * 0.86 : r;
            cairo_line_to(cairo, x + far * std::cos(angle), y + far * std::sin(angle));
        }
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    const Mask body = rim(c, shape, 1.6f);
    c.raise(body, {.ramp = ramp(e.word(0, "red")), .bevel = 8, .light = 0.48f, .slope = 0.2f, .shine = 0.2f});
    return {c.finished(), {}};
}

// A ring of light with a white thread in it, lying upon nothing.
Painted ring(const Entry& e) {
    Canvas c(e.w, e.h);
    // The 8 units outside the ring are for the glow, whose blur is 7.
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 8, s = float(c.detail());
    const Ramp& stuff = ramp(e.word(0));
    const Mask line = c.circle(x, y, r) - c.circle(x, y, r - 4);
    c.glow(line.blurred(7 * s) * 1.6f, stuff.at(0.7f));
    c.fill(line, stuff.at(0.82f));
    c.fill(c.circle(x, y, r - 1.2f) - c.circle(x, y, r - 2.6f), Tint(0xffffff, 0.9f));
    return {c.finished(), {}};
}

/// Covers a skill that is cooling down.
Painted veil(const Entry& e) {
    Canvas c(e.w, e.h);
    // The round form stays 3 units inside the canvas, the square one covers it fully.
    c.fill(e.has("square") ? c.whole() : c.circle(c.w() / 2, c.h() / 2, c.w() / 2 - 3), Tint(0x060304, 0.72f));
    return {c.finished(), e.has("square") ? Caps{4, 4, 4, 4} : Caps{}};
}

// A jagged star with nine rays, for something that strikes or bursts.
Painted burst(const Entry& e) {
    Canvas c(e.w, e.h);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 2;
    const Mask shape = c.shape([&](cairo_t* cairo) {
        for (int i = 0; i < 18; ++i) {
            // Corners with an odd number are the notches at 0.62. Of the rays, those whose number
            // divides by four have the full length and the others 0.9, so long and short
            // alternate, except that the last and the first are both long.
            const double angle = M_PI * i / 9 - M_PI / 2, far = i % 2 ? r * 0.62 : r * (i % 4 ? 0.9 : 1);
            cairo_line_to(cairo, x + far * std::cos(angle), y + far * std::sin(angle));
        }
        cairo_close_path(cairo);
        cairo_fill(cairo);
    });
    c.fill(shape, Tint(0x3a0600));
    c.raise(shape.shrunk(1.5f * float(c.detail())),
            {.ramp = ramp(e.word(0)), .bevel = r * 0.6f, .light = 0.5f, .slope = 0.2f});
    return {c.finished(), {}};
}

/// The eight trigrams around the great ultimate, in thin lines of light: under what is forged, set or merged.
Painted trigrams(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    // The 12 units around the outer circle take up the blurred light, so it is not cut off at the
    // edge.
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 12;
    const auto circle = [&](float radius, float width) {
        return c.circle(x, y, radius) - c.circle(x, y, radius - width);
    };
    Mask lines = circle(r, 2) + circle(r * 0.95f, 1) + circle(r * 0.7f, 1.4f) + circle(r * 0.4f, 1.6f);
    constexpr int kSigns[] = {7, 3, 5, 1, 0, 4, 2, 6};  // unbroken lines as bits, the inner one first
    lines = lines + c.shape([&](cairo_t* k) {
        cairo_translate(k, x, y);
        for (const int sign : kSigns) {
            for (int line = 0; line < 3; ++line) {
                // A set bit gives an unbroken line: 5 is binary 101, so the inner and outer lines
                // are whole and the middle one has a gap. The lines start at 0.755, 0.825 and
                // 0.895 of the radius, between the circles at 0.7 and 0.95.
                const double at = r * (0.755 + 0.07 * line), wide = r * 0.25, gap = sign >> line & 1 ? 0 : r * 0.045;
                // Two halves on either side of the gap; without a gap they touch and read as one
                // line.
                cairo_rectangle(k, -wide / 2, -at - r * 0.035, wide / 2 - gap / 2, r * 0.035);
                cairo_rectangle(k, gap / 2, -at - r * 0.035, wide / 2 - gap / 2, r * 0.035);
            }
            // Eight turns of 45 degrees make a full circle, so the dividing lines below start from
            // the first direction again.
            cairo_rotate(k, M_PI / 4);
        }
        cairo_fill(k);
        cairo_set_line_width(k, 1.2);
        for (int i = 0; i < 8; ++i) {
            // Half a step at first and whole ones after it, which puts the dividing lines between
            // the signs.
            cairo_rotate(k, M_PI / 8 * (i ? 2 : 1));
            cairo_move_to(k, 0, -r * 0.4), cairo_line_to(k, 0, -r * 0.95);
        }
        cairo_stroke(k);
    });
    const Mask dark = c.shape([&](cairo_t* k) {
        const double s = r * 0.36;
        cairo_arc(k, x, y, s, -M_PI / 2, M_PI / 2);
        // The end lies before the start, so cairo adds a full turn to it and the arc passes along
        // the left side. It adds the lower bulge, and the next arc takes away the upper one. Of
        // the two eyes, one is cut out of the dark half and one is set into the light half.
        cairo_arc(k, x, y + s / 2, s / 2, M_PI / 2, -M_PI / 2);
        cairo_arc_negative(k, x, y - s / 2, s / 2, M_PI / 2, -M_PI / 2);
        cairo_fill(k);
    }) - c.circle(x, y + r * 0.18f, r * 0.05f) +
                      c.circle(x, y - r * 0.18f, r * 0.05f);
    const Tint color = light(e.word(0, "gold"));
    // The soft light goes beneath the lines, and the dark half gives only half as much of it.
    c.fill(lines.blurred(8) + dark.blurred(10) * 0.5f, color.with(0.22f));
    c.fill(lines, color.with(0.5f));
    c.fill(dark, color.with(0.2f));
    return {c.finished(), {}};
}

/// Light that breaks out behind a triumph; turned slowly it lives.
Painted rays(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float x0 = c.w() / 2, y0 = c.h() / 2;
    const Tint color = light(e.word(0, "gold"));
    c.paint([&](float x, float y) {
        // `far` is 1 at the nearer edge of the canvas.
        const float far = std::hypot(x - x0, y - y0) / std::min(x0, y0), angle = std::atan2(y - y0, x - x0);
        // 14 and 22 are whole numbers, so the waves close without a seam where atan2 jumps from pi
        // to -pi.
        const float beam = 0.5f + 0.5f * std::sin(angle * 14), thin = 0.5f + 0.5f * std::sin(angle * 22 + 1);
        // Reaches 0 at the edge and is squared below, so no border shows when the picture is
        // turned.
        const float fade = std::clamp(1 - far, 0.f, 1.f);
        const float apart = std::min(1.f, far * 5);  // in the middle there is no telling the beams apart
        // A steady light in the middle and two sets of beams. The powers 3 and 6 narrow the beams,
        // and `apart` lets them in fully from a fifth of the way out. At the centre the strength
        // is 0.5.
        const float strength =
            fade * fade *
            (0.5f * std::exp(-far * 3) + apart * apart * (0.55f * std::pow(beam, 3.f) + 0.2f * std::pow(thin, 6.f)));
        // The middle turns to pale gold and the colour comes out further off.
        return mix(color, Tint(0xfff4d0), std::exp(-far * 4)).with(std::min(0.9f, strength));
    });
    return {c.finished(), {}};
}

// Four bars that rise from left to right, at full strength; no value of the entry alters them.
Painted signal(const Entry& e) {
    Canvas c(e.w, e.h);
    for (int i = 0; i < 4; ++i) {
        // The heights are 35, 55, 75 and 95 hundredths of the canvas, and 2 units between the bars
        // leave room for their dark edges.
        const float h = c.h() * (0.35f + 0.2f * float(i)), w = c.w() / 4 - 2;
        const Mask bar = c.box(float(i) * c.w() / 4 + 1, c.h() - h, w, h - 1, 1);
        c.fill(bar.grown(float(c.detail()) * 0.8f), Tint(0x0a1a08, 0.8f));
        c.fade(bar, Tint(0xc9ff9a), Tint(0x45b934));
    }
    return {c.finished(), {}};
}

}  // namespace

// "symbol" leads to symbolOnly, since `symbol` is already the helper that draws a sign.
KindTable itemKinds() {
    return {{"slot", slot},     {"star", star},         {"coin", coin},        {"orb", orb},       {"glow", glow},
            {"liquid", liquid}, {"symbol", symbolOnly}, {"emblem", emblem},    {"crest", crest},   {"pointer", pointer},
            {"badge", badge},   {"namesign", namesign}, {"dice", dice},        {"corner", corner}, {"dot", dot},
            {"vessel", vessel}, {"ribbon", ribbon},     {"ring", ring},        {"veil", veil},     {"burst", burst},
            {"signal", signal}, {"rays", rays},         {"trigrams", trigrams}};
}

}  // namespace art
