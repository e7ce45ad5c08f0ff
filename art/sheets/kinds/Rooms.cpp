/*
 * Paints backdrops, and a fishing rod to go with one of them, each on a Canvas of the size its
 * Entry asks for. The painters work from back to front, so the order of their calls decides what
 * covers what, and most measures are shares of the width and height. Words and numbers in the
 * Entry choose variants, such as a hall without pedestals or a bent rod. Helpers for lattices,
 * windows, pedestals and the jetty paint on the caller's canvas or add to its cairo path. At the
 * end roomKinds puts the painters into one table by name, together with the workplaces.
 */
#include <cairo.h>

#include <cmath>

#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Hero.h"
#include "art/figures/model/Pose.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Rooms.h"
#include "art/sheets/kinds/Sitter.h"
#include "art/sheets/kinds/StillLife.h"
#include "art/sheets/kinds/Workplaces.h"

namespace art {

using namespace look;

void vignette(Canvas& c, float x0, float y0, float from, float strength) {
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / c.w() * 1.3f, (y - y0) / c.h());
        return Tint(0x060303u).with(std::clamp((far - from) * 1.7f, 0.f, strength));
    });
}

// `foot` is the middle of the uppermost disc, not the bottom of the whole: two more steps follow
// below it, 9 units apart.
void pedestal(Canvas& c, float x0, float foot, float rx) {
    const float ry = rx * 0.27f;
    // Runs from the lowest step upward, so that each higher one covers the back of the one below.
    // With rx = 100 the lowest is 126 wide to each side, 18 below foot, and the last one 100, at
    // foot itself.
    for (int step = 2; step >= 0; --step) {
        const float grow = 1 + 0.13f * float(step), y = foot + 9 * float(step);
        // The side is the same ellipse 9 lower, joined with the top; 9 is also the distance
        // between steps, so each side reaches down to the level of the next disc.
        const Mask top = c.ellipse(x0, y, rx * grow, ry * grow),
                   side = c.ellipse(x0, y + 9, rx * grow, ry * grow) + top;
        c.shadow(side, 8, 0, 6, 0.6f);
        c.fade(side, Tint(0x3a2a20), Tint(0x120b09));
        c.raise(top, {.ramp = stone,
                      .bevel = 3,
                      .light = 0.5f - 0.05f * float(step),
                      .contrast = 0.7f,
                      .slope = -0.15f,
                      .shine = 0.2f,
                      .grain = 0.08f});
    }
    // A ring is left where the smaller ellipse is taken out of the larger. Its blurred copy goes
    // down first as a glow, the sharp line over it.
    const Mask line = c.ellipse(x0, foot, rx * 0.9f, ry * 0.9f) - c.ellipse(x0, foot, rx * 0.87f, ry * 0.86f);
    c.fill(line.blurred(5), Tint(0xffa030, 0.8f));
    c.fill(line, Tint(0xf0c060));
    c.fill(c.ellipse(x0, foot, rx * 0.6f, ry * 0.6f).blurred(20), Tint(0xffd090, 0.35f));
}

namespace {

/// Laths like the cracks of river ice: each long piece is broken by a slanting line, the parts again, until all are small.
void crackedIce(cairo_t* k, float x, float y, float w, float h, uint32_t seed) {
    using Corner = std::array<float, 2>;
    // Pieces still to be cut, as corners in order around each. Only the cuts enter the path, not
    // this outer rectangle, and the caller strokes them.
    std::vector<std::vector<Corner>> pieces{{{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}}};
    // Counts its own calls, so each value depends on how many were drawn before: another call or
    // another order of cuts changes the whole pattern that a seed gives.
    auto luck = [&, n = 0]() mutable { return 0.5f + 0.5f * noise(float(++n) * 1.37f, 5.3f, seed + 70); };
    while (!pieces.empty()) {
        // Moved out before pop_back, since the piece is read until the end of the round while new
        // ones are pushed.
        const std::vector<Corner> piece = std::move(pieces.back());
        pieces.pop_back();
        const auto side = [&](size_t i) {
            const Corner &a = piece[i % piece.size()], &b = piece[(i + 1) % piece.size()];
            return std::hypot(a[0] - b[0], a[1] - b[1]);
        };
        size_t longest = 0;
        for (size_t i = 1; i < piece.size(); ++i)
            if (side(i) > side(longest)) longest = i;
        // This ends the loop: with w = 100 a piece is left alone once its longest side is under
        // 36. It needs w above zero, for no length is smaller than 0.
        if (side(longest) < w * 0.36f) continue;
        // Half way around the piece: side 0 of a rectangle is joined with side 2, side 0 of a
        // triangle with side 1. It is never the longest side itself, as a piece has at least three
        // corners.
        const size_t other = (longest + piece.size() / 2) % piece.size();
        const auto on = [&](size_t i) {
            const Corner &a = piece[i], &b = piece[(i + 1) % piece.size()];
            // Keeps the cut away from the corners, between 0.32 and 0.68 of the side as luck goes
            // from 0 to 1, so that no sliver is split off at an end.
            const float t = 0.32f + 0.36f * luck();
            return Corner{std::lerp(a[0], b[0], t), std::lerp(a[1], b[1], t)};
        };
        const Corner from = on(longest), to = on(other);
        cairo_move_to(k, from[0], from[1]);
        cairo_line_to(k, to[0], to[1]);
        // Both parts keep the corners in the same order around. For a rectangle cut from side 0 to
        // side 2, one becomes from, 1, 2, to and rest becomes to, 3, 0, from. A triangle cut from
        // side 0 to side 1 gives a triangle and a piece of four corners.
        std::vector<Corner> one{from}, rest{to};
        for (size_t i = longest; i != other; i = (i + 1) % piece.size()) one.push_back(piece[(i + 1) % piece.size()]);
        one.push_back(to);
        for (size_t i = other; i != longest; i = (i + 1) % piece.size()) rest.push_back(piece[(i + 1) % piece.size()]);
        rest.push_back(from);
        pieces.push_back(std::move(one));
        pieces.push_back(std::move(rest));
    }
}

/// Boughs in blossom that reach into a round window, and leave its middle to a head.
void blossoms(Canvas& c, float x0, float y0, float r) {
    // Gathered while the wood grows and painted afterward, so that no later bough runs across a
    // flower.
    std::vector<std::array<float, 2>> buds;
    // A std::function because the bough calls itself by name to fork; it is captured by reference
    // and outlives all of these calls.
    const std::function<void(float, float, float, float, float, int)> grow = [&](float x, float y, float turn,
                                                                                 float length, float wide, int seed) {
        for (int i = 0; i < 7; ++i) {
            const float nx = x + length / 7 * std::cos(turn), ny = y + length / 7 * std::sin(turn);
            c.fill(c.line({{x, y}, {nx, ny}}, wide), Tint(0x4a2c2c));
            // Moves on to the end of the segment before buds and forks are placed, so both sit on
            // the tip just drawn. The next segment is a little thinner and slightly turned.
            turn += 0.35f * (chance(seed, i) - 0.5f), wide *= 0.93f, x = nx, y = ny;
            if (i > 2) buds.push_back({x, y});
            // Only segments 3 and 5 fork, to opposite sides. The length test lets the boughs of
            // 0.75 r and 0.46 r do so but not the one of 0.42 r, and stops the recursion, as their
            // twigs have just 0.34 r and 0.21 r.
            if (i > 1 && i % 2 && length > 0.45f * r)
                grow(x, y, turn + (i % 4 == 1 ? 0.6f : -0.6f), length * 0.45f, wide * 0.65f, seed * 7 + i);
        }
    };
    // All three boughs start outside the circle, so that they seem to come in from behind the
    // frame; the caller has to cut off what lies beyond the pane.
    grow(x0 + r * 0.80f, y0 - r * 0.85f, 2.55f, 0.75f * r, 0.055f * r, 3);
    grow(x0 + r * 1.02f, y0 - r * 0.10f, 2.45f, 0.42f * r, 0.04f * r, 5);
    grow(x0 - r * 1.02f, y0 + r * 0.28f, -0.50f, 0.46f * r, 0.04f * r, 8);
    int n = 0;
    for (const auto& [x, y] : buds)
        for (int i = 0; i < 3; ++i, ++n) {
            const float bx = x + 0.13f * r * (chance(n, 81) - 0.5f), by = y + 0.13f * r * (chance(n, 82) - 0.5f),
                        size = r * (0.018f + 0.022f * chance(n, 83));
            const Tint petal = mix(Tint(0xffd0dc), Tint(0xe86a90), chance(n, 84));
            for (int k = 0; k < 5; ++k) {
                // 1.257 is a fifth of a full turn, so five petals close the ring; adding n turns
                // each flower differently.
                const float at = 1.257f * float(k) + float(n);
                c.spot(bx + size * std::cos(at), by + size * std::sin(at), size * 1.05f, petal);
            }
            c.spot(bx, by, size * 0.5f, Tint(0xfff2b0));
        }
}

/// A round window behind the head: mountains at dusk. No moon: it would peep out behind whoever stands there.
void evening(Canvas& c, float x0, float y0, float r, bool isSpring) {
    const Mask pane = c.ellipse(x0, y0, r, r);
    // The view gets a canvas of its own, with the same size and detail, because hills and boughs
    // run over the edge of the pane. It is cut to the circle as a whole and only then added to the
    // room.
    Canvas out(int(c.w()), int(c.h()), c.detail());
    if (isSpring) out.fade(pane, Tint(0x3a3a6c), Tint(0xc88480));
    else out.fade(pane, Tint(0x171c38), Tint(0x84543e));
    // From the farthest row to the nearest, each darker than the one behind it.
    const Tint hills[] = {isSpring ? Tint(0xa06c7c) : Tint(0x5c4246), isSpring ? Tint(0x7e5470) : Tint(0x3e2d3a),
                          isSpring ? Tint(0x5c3c5a) : Tint(0x241c2c)};
    for (int row = 0; row < 3; ++row)
        out.fill(out.shape([&](cairo_t* k) {
            cairo_move_to(k, x0 - r, y0 + r);
            for (float t = 0; t <= 1; t += 0.01f) {
                float peak = 0.05f * noise(9 * t, 7.5f + float(row), 52u);  // steep and round, as those by the Li
                for (int i = 0; i < 5; ++i) {
                    // Each of the five peaks stays within its own fifth of the width: the first,
                    // with a chance of 0.5, has its middle at 0.1. They may overlap but cannot all
                    // gather in one place.
                    const float aside = std::abs(t - (float(i) + 0.2f + 0.6f * chance(row, i)) / 5),
                                wide = 0.055f + 0.05f * chance(row, i + 10);
                    peak =
                        std::max(peak, (0.35f + 0.65f * chance(row, i + 20)) * std::exp(-std::pow(aside / wide, 2.4f)));
                }
                // A full peak of 1 reaches 0.08 r above the window's middle in the farthest row,
                // but stays 0.46 r below it in the nearest, so the rows behind remain visible.
                cairo_line_to(k, x0 + r * (2 * t - 1),
                              y0 + r * (0.50f + 0.17f * float(row) - (0.58f - 0.10f * float(row)) * peak));
            }
            cairo_line_to(k, x0 + r, y0 + r);
            cairo_fill(k);
        }),
                 hills[row].with(0.92f));
    if (isSpring) blossoms(out, x0, y0, r);
    // Has to come before the add, or hills and boughs would spill onto the wall around the window.
    out.keep(pane);
    c.add(out);
    c.innerShadow(pane, 14, 0, 5, 0.6f);
}

/// A calm, dim hall with a round pedestal: behind whoever is dressed, so that nothing beside him catches the eye.
/// A wide one has more doors, two pedestals `apart`, and a window that leaves room for a title.
Painted chamber(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    // `bay` is the measure for doors, pillars and pedestals. In a wide hall it follows the height,
    // so a canvas of 1600 by 800 with two pedestals has a bay of 1000 and gains doors instead of
    // stretching them. By default the foot is then at 640 and the wall ends at 528.
    const float w = c.w(), h = c.h(), x0 = w / 2, foot = h * e.number("foot", 0.8f), wall = foot - h * 0.14f,
                apart = e.number("apart", 0), bay = apart > 0 ? 1.25f * h : w;
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / w * 1.7f, (y - h * 0.4f) / h * 1.15f);
        return mix(Tint(0x4a3026), Tint(0x130b0a),
                   std::clamp(far * 1.9f + layeredNoise(x / 50, y / 50, 4, 11) * 0.12f, 0.f, 1.f));
    });
    // latticed doors, barely lit from behind
    const int half = int(w / (bay * 0.31f));
    // Doors are laid out in equal numbers to both sides of the middle. A plain hall has half = 3
    // and so six doors; one of 1600 by 800 with a bay of 1000 has half = 5 and ten doors, each 155
    // wide.
    for (int door = 0; door < 2 * half; ++door) {
        const float dw = bay * 0.155f, x = x0 + float(door - half) * dw + 1, y = h * 0.08f;
        const Mask pane = c.box(x, y, dw - 2, wall - y, 2);
        c.fade(pane, Tint(0x7a5030, 0.45f), Tint(0x2a170e, 0.5f));
        // The lattice fills the upper 68 percent of a door; below it come a rail and a plain
        // panel.
        const float high = (wall - y) * 0.68f;
        const Mask bars = c.shape([&](cairo_t* k) {
            crackedIce(k, x, y, dw, high, uint32_t(door));
            // The width must be set before the stroke, which also empties the path, so that the
            // fill after it takes only the rail and not the areas between the laths.
            cairo_set_line_width(k, 1.7);
            cairo_stroke(k);
            cairo_rectangle(k, x, y + high, dw, 5);
            cairo_fill(k);
        }) * pane;
        c.fill(bars, Tint(0x180c08, 0.7f));
        c.innerShadow(pane, 5, 0, 2, 0.5f);
    }
    // With two pedestals the window is smaller and its middle sits lower.
    const float high = h * (apart > 0 ? 0.45f : 0.38f), r = h * (apart > 0 ? 0.21f : 0.25f), rim = r + h * 0.02f;
    evening(c, x0, high, r, e.has("blossom"));
    const Mask halo = c.ellipse(x0, high, rim, rim) - c.ellipse(x0, high, r, r);
    c.fill(halo.blurred(6), Tint(0xffa040, 0.22f));
    c.fill(halo, Tint(0xd09a4a, 0.35f));
    // A warm haze, strongest just below the window's middle with an opacity of 0.3, and down to
    // about 0.08 where `far` is 1. Being painted after the window, it lies over its rim too.
    c.paint([&](float x, float y) {
        const float far = std::hypot((x - x0) / (h * 0.27f), (y - high - h * 0.02f) / (h * 0.3f));
        return Tint(0xffd9a0u).with(0.3f * std::exp(-far * far * 1.3f));
    });
    skirting(c, wall);
    pave(c, {.x0 = x0, .top = wall, .reach = h - wall, .horizon = 16, .slab = 110, .rows = 2}, Tint(0x1a100d),
         Tint(0x6a4630));
    for (const float side : {-1.f, 1.f}) {
        // With a bay of 1000 in a hall as wide, the left pillar runs from 2.5 to 77.5, just inside
        // the edge.
        const float px = x0 + side * (w / 2 - bay * 0.04f), width = bay * 0.075f;
        const Mask pillar = c.box(px - width / 2, 0, width, h * 0.86f);
        // The offset points toward the middle of the hall on both sides, as side changes its sign.
        c.shadow(pillar, 12, -side * 3, 4, 0.7f);
        c.raise(pillar, {.ramp = lacquer,
                         .bevel = width / 2,
                         .light = 0.4f,
                         .contrast = 0.85f,
                         .slope = -0.2f,
                         .shine = 0.1f,
                         .runsOff = true});
        c.raise(c.box(px - width / 2 - 5, h * 0.84f, width + 10, 18, 3),
                {.ramp = stone, .bevel = 5, .light = 0.45f, .grain = 0.1f});
    }
    // The empty hall still gets its dark edges; only the pedestals are left out.
    if (e.has("empty")) {
        vignette(c, x0, h * 0.5f, 0.38f, 0.7f);
        return {c.finished(), {}};
    }
    // `apart` is the distance between the two middles, in units of the canvas, so each stands half
    // of it from x0.
    if (apart > 0)
        for (const float side : {-0.5f, 0.5f}) pedestal(c, x0 + side * apart, foot, bay * 0.27f);
    else pedestal(c, x0, foot, bay * 0.27f);
    vignette(c, x0, h * 0.5f, 0.38f, 0.7f);
    return {c.finished(), {}};
}

/// The emperor's stable: red pillars, a wide gate to the pastures, troughs of stone, for beasts to ride.
Painted stable(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h(), x0 = w / 2, wall = h * 0.52f;
    c.paint([&](float x, float y) {  // grey bricks in lantern light
        // Bricks are 30 by 9, and every other row is shifted by half a brick. Whole parts of u and
        // v name the brick, their fractions the place within it.
        const float row = std::floor(y / 9), u = x / 30 + 0.5f * std::fmod(row, 2.f), v = y / 9;
        // The joint is 0 at a brick's left or upper edge and 1 from 3 units inward. One unit from
        // the edge it is a third, and the dark of the joint is mixed in at 0.37. The tone is read
        // by brick, not by point, so a brick has one shade throughout.
        const float joint = std::min({(u - std::floor(u)) * 30, (v - std::floor(v)) * 9, 3.f}) / 3,
                    tone = layeredNoise(std::floor(u) * 7.3f, row * 3.1f, 1, 5),
                    light = std::exp(-std::pow(std::hypot((x - x0) / w, (y - h * 0.3f) / h) * 2, 2.f));
        const Tint brick = mix(Tint(0x1c1512), Tint(0x8a6c54), std::clamp(light * 0.75f + tone * 0.1f, 0.f, 1.f));
        return mix(brick, Tint(0x120c0a), 0.55f * (1 - joint));
    });
    // a wide gate on the evening
    const Mask opening = c.box(x0 - w * 0.22f, h * 0.1f, w * 0.44f, wall - h * 0.1f);
    c.fade(opening, Tint(0x4a3c68), Tint(0xe8a060));
    for (int row = 0; row < 3; ++row) {  // hills of the pasture, a watch tower on them
        // Goes from 0 for the farthest row to 1 for the nearest, which lies lower, has broader
        // hills and is darker.
        const float t = float(row) / 2;
        const auto ridge = [&](float x) {
            return wall - h * (0.19f - 0.075f * t) - h * 0.09f * noise(x / w * (9 - 3 * t), t * 5, 40u);
        };
        const Mask hills = c.shape([&](cairo_t* k) {
            cairo_move_to(k, 0, h);
            for (float x = 0; x <= w; x += 4) cairo_line_to(k, x, ridge(x));
            cairo_line_to(k, w, h);
            // The tower belongs to the middle row and shares its path, so both take one colour.
            // Each entry holds half the lower width, then the bottom and top as heights above the
            // ridge; the first starts at -0.02 to sink its foot into the slope.
            if (row == 1)
                for (const auto& [wide, from, to] :
                     {std::array{0.011f, -0.02f, 0.075f}, {0.02f, 0.055f, 0.062f}, {0.016f, 0.085f, 0.092f}}) {
                    const float x = x0 + w * 0.14f, y = ridge(x);
                    // Runs around in the same direction as the hill's outline, so that under
                    // cairo's default winding rule the part where both overlap stays filled.
                    cairo_move_to(k, x - w * wide, y - h * from), cairo_line_to(k, x - w * wide * 0.8f, y - h * to);
                    cairo_line_to(k, x + w * wide * 0.8f, y - h * to), cairo_line_to(k, x + w * wide, y - h * from);
                }
            cairo_fill(k);
        });
        c.fill(hills * opening, mix(Tint(0xb0705c), Tint(0x2c2430), t).with(0.85f));
    }
    c.innerShadow(opening, 16, 0, 6, 0.6f);
    // The frame is what the grown mask has beyond the opening, so it surrounds the view without
    // covering it.
    c.raise(opening.grown(8) - opening, {.ramp = lacquer, .bevel = 4, .light = 0.5f, .contrast = 0.9f, .shine = 0.15f});
    for (const float side : {-1.f, 1.f}) {  // windows like river ice
        const float wide = w * 0.13f, x = x0 + side * w * 0.35f - wide / 2, y = h * 0.15f, high = h * 0.2f;
        const Mask pane = c.box(x, y, wide, high, 2);
        c.fade(pane, Tint(0xc88850, 0.75f), Tint(0x6a3c24, 0.8f));
        c.fill(c.shape([&](cairo_t* k) {
            crackedIce(k, x, y, wide, high, side < 0 ? 3 : 4);
            cairo_set_line_width(k, 2);
            cairo_stroke(k);
        }) * pane,
               Tint(0x2a120a));
        c.raise(pane.grown(5) - pane, {.ramp = lacquer, .bevel = 3, .light = 0.45f, .shine = 0.1f});
    }
    pave(c, {.x0 = x0, .top = wall, .reach = h - wall, .horizon = 16, .slab = 96, .rows = 2}, Tint(0x1e1613),
         Tint(0x86705c));
    for (const float at : {0.05f, 0.25f, 0.75f, 0.95f}) {
        // The post ends 0.02 h below the wall's edge, within the stone foot painted after it,
        // which reaches from 0.005 h above that edge to 0.03 h below.
        const Mask post = c.box(w * at - 12, 0, 24, wall + h * 0.02f);
        c.shadow(post, 8, 0, 3, 0.6f);
        c.raise(post, {.ramp = lacquer,
                       .bevel = 12,
                       .light = 0.5f,
                       .contrast = 0.9f,
                       .slope = -0.1f,
                       .shine = 0.2f,
                       .runsOff = true});
        c.raise(c.box(w * at - 13, h * 0.1f, 26, 7), {.ramp = gold, .bevel = 3, .light = 0.5f});
        c.raise(c.box(w * at - 17, wall - h * 0.005f, 34, h * 0.035f, 5),
                {.ramp = stone, .bevel = 6, .light = 0.5f, .grain = 0.1f});
    }
    // Comes after the posts, so the beam crosses in front of their upper ends.
    c.raise(c.box(0, h * 0.025f, w, 25), {.ramp = lacquer, .bevel = 7, .light = 0.42f, .slope = 0.2f, .runsOff = true});
    for (const float y : {0.025f, 0.075f})
        c.raise(c.box(0, h * y, w, 4), {.ramp = gold, .bevel = 2, .light = 0.42f, .runsOff = true});
    for (const float side : {-1.f, 1.f}) {  // a trough of stone, hay in it
        const float middle = x0 + side * w * 0.42f, top = wall + h * 0.045f, wide = w * 0.1f;
        const Mask trough = c.shape([&](cairo_t* k) {
            cairo_move_to(k, middle - wide, top), cairo_line_to(k, middle + wide, top);
            cairo_line_to(k, middle + wide * 0.86f, top + h * 0.085f),
                cairo_line_to(k, middle - wide * 0.86f, top + h * 0.085f);
            cairo_fill(k);
        });
        // Three layers of hay, from dark to light. All are painted before the trough, whose front
        // then covers their lower ends.
        for (int row = 0; row < 3; ++row) {
            const Mask stalks = c.shape([&](cairo_t* k) {
                for (int i = 0; i < 150; ++i) {
                    // The number i * 3 + row differs for every stalk of the three layers, so no
                    // layer repeats another's draws.
                    const auto luck = [&](int which) { return chance(i * 3 + row, which + int(side)); };
                    // Heaps the hay: in the middle a stalk may lie up to 0.05 h above the base
                    // line, but at across = 0.9 only 0.19 of that.
                    const float across = 1.8f * luck(60) - 0.9f, x = middle + wide * across,
                                y = top + 3 - h * 0.05f * luck(61) * (1 - across * across), a = 3.1f * luck(62),
                                l = 5 + 7 * luck(63);
                    // (x, y) is the middle of the stalk and l half its length. Angles up to 3.1
                    // are enough, since half a turn covers every slant; the factor 0.4 flattens
                    // them, so most lie rather than stand.
                    cairo_move_to(k, x - l * std::cos(a), y + 0.4f * l * std::sin(a));
                    cairo_line_to(k, x + l * std::cos(a), y - 0.4f * l * std::sin(a));
                }
                cairo_set_line_width(k, 1.2);
                cairo_stroke(k);
            });
            c.fill(stalks, mix(Tint(0x4a3416), Tint(0xb89450), float(row) / 2));
        }
        c.shadow(trough, 9, 0, 5, 0.6f);
        c.raise(trough, {.ramp = stone, .bevel = 5, .light = 0.42f, .contrast = 0.8f, .slope = -0.2f, .grain = 0.12f});
        c.innerShadow(c.box(middle - wide * 0.7f, top + h * 0.025f, wide * 1.4f, h * 0.035f, 3), 3, 0, 2, 0.6f);
    }
    for (const float at : {0.15f, 0.85f}) {
        const float x = w * at, y = h * 0.15f;
        // The glow goes first, so that the lantern with its cord and caps stays sharp before it.
        c.fill(c.ellipse(x, y, 34, 34).blurred(70), Tint(0xff8a3a, 0.5f));
        c.fill(c.box(x - 1, h * 0.08f, 2, y - h * 0.08f - 12), Tint(0x140805));
        c.raise(c.ellipse(x, y, 17, 15), {.ramp = ruby, .bevel = 14, .light = 0.7f, .contrast = 0.6f, .shine = 0.2f});
        for (const float cap : {-1.f, 1.f})
            c.raise(c.box(x - 8, y + cap * 14 - 2, 16, 4, 1), {.ramp = gold, .bevel = 2, .light = 0.6f});
        c.fill(c.box(x - 1.5f, y + 16, 3, 14), Tint(0xc83a22));
    }
    vignette(c, x0, h * 0.5f, 0.42f, 0.7f);
    return {c.finished(), {}};
}

/// A street of lanterns at night, where things are sold.
Painted market(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h();
    c.paint([&](float x, float y) {
        // Brightens downward: the noise counts 0.35 at the top and 1.1 at the bottom.
        const float glow = 0.5f + 0.5f * layeredNoise(x / w * 4, y / h, 4, 3);
        return mix(Tint(0x1c0c16), Tint(0x8a3418), std::clamp(glow * (0.35f + 0.75f * y / h), 0.f, 1.f));
    });
    for (int i = 0; i < 60; ++i) {  // lights far away
        const float x = (0.5f + 0.62f * noise(float(i) * 1.37f, 1.1f, uint32_t(10))) * w,
                    y = (0.6f + 0.4f * noise(float(i) * 2.31f, 4.7f, uint32_t(11))) * h,
                    r = h * (0.04f + 0.08f * std::abs(noise(float(i), 7, uint32_t(12))));
        // A wide faint disc with a core a fifth of its size. Every third light is red, the others
        // amber.
        c.spot(x, y, 1.5f * r, Tint(i % 3 ? 0xffb050u : 0xff6a38u, 0.22f)),
            c.spot(x, y, 0.3f * r, Tint(0xffe0a0, 0.5f));
    }
    const Mask cord = c.shape([&](cairo_t* k) {
        // Five garlands, from -0.05 w on; the first and last run over the edges. With both control
        // points at 0.16 h a cord hangs 0.12 h deep in its middle.
        for (float x = -w * 0.05f; x < w; x += w * 0.25f) {
            cairo_move_to(k, x, 0);
            cairo_curve_to(k, x + w * 0.08, h * 0.16, x + w * 0.17, h * 0.16, x + w * 0.25, 0);
        }
        cairo_set_line_width(k, 1.5);
        cairo_stroke(k);
    });
    c.fill(cord, Tint(0x140608));
    for (int i = 0; i < 9; ++i) {
        const float x = w * (0.05f + 0.1125f * float(i)), size = h * (i % 2 ? 0.15f : 0.2f),
                    y = h * 0.13f + size * 1.3f;
        // Of the nine places only 0, 7 and 8 remain, at 0.05, 0.8375 and 0.95 of the width. Places
        // 1 to 6 fall between the bounds.
        if (x > w * 0.1f && x < w * 0.8f) continue;  // the plate with the times stands there
        c.fill(c.ellipse(x, y, size, size).blurred(size * 1.8f), Tint(0xff8030, 0.6f));
        c.raise(c.ellipse(x, y, size, size * 0.86f),
                {.ramp = i % 3 == 1 ? gold : ruby, .bevel = size, .light = 0.6f, .contrast = 0.6f, .shine = 0.2f});
        // Each rib is the difference of two ellipses of equal height, one slightly wider: about
        // 1.2 thick at the lantern's middle and thinning to nothing at its poles, as on a round
        // body.
        for (const float rib : {0.35f, 0.7f})
            c.fill(
                (c.ellipse(x, y, size * rib + 0.6f, size * 0.86f) - c.ellipse(x, y, size * rib - 0.6f, size * 0.86f)),
                Tint(0x5a1008, 0.5f));
        for (const float cap : {-1.f, 1.f})
            c.raise(c.box(x - size * 0.4f, y + cap * size * 0.84f - 2, size * 0.8f, 4, 1),
                    {.ramp = gold, .bevel = 2, .light = 0.6f});
        c.fill(c.box(x - 1, y + size * 0.9f, 2, size * 0.7f), Tint(0xe03a22));
    }
    vignette(c, w / 2, h / 2, 0.5f, 0.55f);
    // Laid over everything else, so the middle is dimmed even where distant lights fell on it.
    c.fill(c.ellipse(w / 2, h * 0.55f, w * 0.27f, h * 0.3f).blurred(h * 0.35f), Tint(0x14060a, 0.8f));
    return {c.finished(), {}};
}

/// A vault full of gold: the light comes from its middle, where the rarest prize lies.
Painted treasury(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h(), x0 = w / 2, floor = h * 0.8f;
    c.paint([&](float x, float y) {
        // The brightest point is at 0.48 h, where the beams below also start; both have to move
        // together.
        const float far = std::hypot((x - x0) / w * 1.5f, (y - h * 0.48f) / h * 0.9f);
        return mix(Tint(0x8a5420), Tint(0x140a08),
                   std::clamp(far * 1.75f + layeredNoise(x / 60, y / 40, 4, 21) * 0.14f, 0.f, 1.f));
    });
    for (int i = 0; i < 7; ++i) {  // courses of stone in the wall
        const float y = floor * float(i) / 7;
        c.fill(c.box(0, y, w, 1.4f), Tint(0x0c0605, 0.55f));
        // Upright joints stand 68 apart and are shifted by 34 in odd courses, so that they never
        // continue from one course into the next.
        for (float x = i % 2 ? 34 : 0; x < w; x += 68) c.fill(c.box(x, y, 1.4f, floor / 7), Tint(0x0c0605, 0.4f));
    }
    for (int ray = -4; ray <= 4; ++ray) {
        const Mask beam = c.shape([&](cairo_t* k) {
            // Ray 0 points straight up, since y grows downward; the others follow at 0.34 to each
            // side, up to 1.36, almost level. Each beam is 0.1 wide in angle and as long as the
            // canvas is wide.
            const double a = ray * 0.34 - M_PI / 2;
            cairo_move_to(k, x0, h * 0.48);
            cairo_line_to(k, x0 + w * std::cos(a - 0.05), h * 0.48 + w * std::sin(a - 0.05));
            cairo_line_to(k, x0 + w * std::cos(a + 0.05), h * 0.48 + w * std::sin(a + 0.05));
            cairo_fill(k);
        });
        c.glow(beam.blurred(10), Tint(0xffb040, 0.1f));
    }
    c.fade(c.box(0, floor, w, h - floor), Tint(0x4a2c16), Tint(0x180c08));
    c.fill(c.box(0, floor, w, 1.6f), Tint(0xffb860, 0.35f));
    c.fill(c.ellipse(x0, floor + (h - floor) * 0.4f, w * 0.2f, (h - floor) * 0.4f).blurred(24), Tint(0xffa040, 0.4f));
    // ingots heaped up at both sides
    const float wide = w * 0.46f, high = h * 0.72f;
    // Made once and placed twice. The left heap runs from -0.08 w to 0.38 w and the right one from
    // 0.62 w to 1.08 w, so the canvas cuts their outer edges and the middle stays open.
    const Picture hoard = hoardOf(11, int(wide), int(high)).picture;
    for (const float x : {w * 0.15f, w * 0.85f}) {
        c.fill(c.ellipse(x, h * 0.93f, wide * 0.46f, h * 0.07f).blurred(10), Tint(0x060202, 0.8f));
        c.picture(hoard, x - wide / 2, h * 0.36f, wide, high);
    }
    vignette(c, x0, h * 0.5f, 0.42f, 0.7f);
    return {c.finished(), {}};
}

/// A plank way on posts over the water, from the right edge; `y` is its upper side.
void jetty(Canvas& c, float left, float y) {
    // kDeep is how much of the upper side is seen, kThick the height of the front beam under it.
    constexpr float kThick = 9, kDeep = 26;
    const float w = c.w();
    // The posts reach from 12 above y to 50 below it. Planks and beam are painted over them, so
    // only their heads and the last 15 units below the beam stay visible.
    for (const float x : {left + 14, left + 100, left + 190}) {
        const Mask post = c.box(x, y - 12, 11, 62, 2);
        c.fill(c.ellipse(x + 6, y + 52, 17, 4).blurred(4), Tint(0x04080c, 0.7f));
        c.raise(post, {.ramp = wood, .bevel = 4, .light = 0.22f, .shine = 0.1f, .woodGrain = 0.1f});
    }
    c.fill(c.box(left - 6, y + kDeep + 16, w - left + 6, 14).blurred(12), Tint(0x04080c, 0.75f));
    const Mask planks = c.shape([&](cairo_t* k) {
        cairo_move_to(k, left + 16, y);
        // The far edge begins 16 further right than the near one, which gives the end of the jetty
        // its slant.
        cairo_line_to(k, w, y);
        cairo_line_to(k, w, y + kDeep);
        cairo_line_to(k, left, y + kDeep);
        cairo_close_path(k);
        cairo_fill(k);
    });
    c.fade(planks, Tint(0x9a7058), Tint(0x54382c));
    c.roughen(planks, 0.35f, 5, 91, 0.3f);
    for (float x = left + 18; x < w; x += 17)
        c.fill(c.line({{x + 6, y}, {x - 5, y + kDeep}}, 1.4f), Tint(0x1c0e0a, 0.8f));
    c.fill(c.box(left + 15, y - 0.6f, w - left, 1.6f), Tint(0xffc890, 0.6f));
    c.raise(c.box(left, y + kDeep, w - left + 4, kThick, 2),
            {.ramp = wood, .bevel = 3, .light = 0.3f, .woodGrain = 0.1f, .runsOff = true});
}

/// The handle of a rod through both his hands, whose fingers close around it.
void addHandle(Sculpture& s, const Bones& b) {
    Vec palm[2], grip[2];
    for (int side = 0; side < 2; ++side) {
        // The line of the forearm, and a rough direction from one hand toward the other, with a
        // little of ahead in it.
        const Vec along = (b.hand[side] - b.elbow[side]).unit(),
                  inward = b.right * (side ? 1.f : -1.f) + b.ahead * 0.3f;
        // Removes from `inward` what runs along the forearm, so the palm stands square to it.
        palm[side] = (inward - along * along.dot(inward)).unit();
        grip[side] = b.hand[side] + along * 0.035f + palm[side] * 0.03f;
    }
    // The handle follows the line through both grips and goes 0.20 past one and 0.14 past the
    // other. The hands must therefore be apart, or there is no direction to take.
    const Vec way = (grip[0] - grip[1]).unit();
    s.limb({grip[1] - way * 0.20f, grip[0] + way * 0.14f}, {0.024f, 0.022f}, plain({0.42f, 0.17f, 0.10f}, 0.4f));
    for (int side = 0; side < 2; ++side)
        for (int finger = 0; finger < 4; ++finger) {
            // The fingers sit at -0.036, -0.012, 0.012 and 0.036 along the handle from the middle
            // of the grip. `back` is the reverse of the palm made square to the handle, and `up`
            // is square to both, so the two span the circle in which a finger curls.
            const Vec middle = grip[side] + way * (0.024f * (float(finger) - 1.5f)),
                      back = (palm[side] * -1 + way * way.dot(palm[side])).unit(), up = way.cross(back);
            std::vector<Vec> curled;
            for (int i = 0; i <= 6; ++i) {
                // Seven points from 0 to 4.8 radians, about three quarters of a circle, so the
                // finger wraps around the handle without closing into a ring.
                const float turn = 0.8f * float(i);
                curled.push_back(middle + (back * std::cos(turn) + up * std::sin(turn)) * 0.032f);
            }
            s.limb(curled, std::vector<float>(curled.size(), 0.0125f), [](float, float) {
                return Finish{{0.86f, 0.66f, 0.54f}, 0.15f, 0, -1, true};
            });
        }
}

/// An old man in a hat of bamboo, both hands at his rod: he has patience.
Cel anglerOf(double pixels) {
    // A copy, so the changes below stay with this figure.
    Outfit he = *outfitOf("farmer");
    he.close = true;
    he.face = "elder", he.hair = {0.92f, 0.92f, 0.92f}, he.cloth = {0.90f, 0.86f, 0.74f},
    he.under = {0.18f, 0.42f, 0.42f};
    he.ornaments["crown"] = "hat", he.ornaments["back"] = "none", he.ornaments["beard"] = "long";
    Pose pose = poseOf("stand", 0);
    // Set before the body is built, because body and handle both read their hands from this pose.
    pose.rightHand = {-0.08f, -0.27f, 0.34f}, pose.leftHand = {0.10f, -0.42f, 0.22f};
    Sculpture body = heroBody(he, pose);
    // Has to come before the turn: Bones gives places in the unturned pose, and once the handle is
    // part of the body it turns along with his hands.
    addHandle(body, Bones(pose, false));
    body.turn({0, 1, 0}, 0.55f);  // his face toward the viewer
    body.shade();
    return body.draw({.direction = 6, .pixels = pixels});
}

/// A still water at dusk below the mountains, with reeds and lotus at its edge and somebody who fishes.
Painted pond(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h(), shore = h * 0.46f, sun = w * 0.5f;
    constexpr float kLand = 0.82f;  // of that picture; below it a road begins
    const Kind scene = kinds().at("scene");
    // Asks for a picture so high that its upper 82 percent ends at the shore. With h = 600 the
    // shore is at 276 and the picture 336 high; its last rows are never shown.
    const Picture land = scene({.w = e.w, .h = int(shore / kLand), .words = {"scene", "valley"}}).picture;
    const auto seen = [&](float x, float y) {
        // The waves push x past the sides, so both places are held within the picture before a
        // pixel is read.
        const Pixel& p = land.at(std::clamp(int(x), 0, land.w - 1), std::clamp(int(y), 0, land.h - 1));
        return Tint(uint32_t(p.r) << 16 | uint32_t(p.g) << 8 | p.b);
    };
    c.paint([&](float x, float y) {
        if (y < shore) return seen(x, y);
        // 0 at the shore and 1 at the lower edge. It stretches the waves toward the viewer, which
        // makes the water look flat and receding.
        const float deep = (y - shore) / (h - shore),
                    wave = layeredNoise(x / (30 + 90 * deep), y / (2 + 9 * deep), 3, 41);
        // Looks up the row mirrored at the shore, squeezed to 0.8: with the shore at 276, row 376
        // shows row 196 before the waves shift it. The upper bound keeps the lookup above the
        // shore, out of the part with the road.
        const float mirrored = std::clamp(shore - (y - shore) * 0.8f + wave * (4 + 26 * deep), 1.f, shore - 1);
        const Tint water = mix(seen(x + wave * 12 * deep, mirrored), Tint(0x10303c), 0.22f + 0.38f * deep);
        // The sun's path widens from 0.04 w to 0.14 w toward the viewer, and only where the wave
        // is positive, so it breaks into glints.
        const float path = std::exp(-std::pow((x - sun) / (w * (0.04f + 0.1f * deep)), 2.f)) * std::max(0.f, wave);
        return mix(water, Tint(0xffd890), std::min(0.7f, path * 1.4f));
    });
    c.fill(c.box(0, shore - 5, w, 9).blurred(7), Tint(0xffc890, 0.35f));  // mist over the water
    for (int leaf = 0; leaf < 26; ++leaf) {                               // lotus, larger where it is near
        const auto luck = [&](uint32_t which) { return 0.5f + 0.5f * noise(float(leaf) * 2.31f, 8.1f, which); };
        // Leaves keep to the left fifth or the right 17 percent of the width, so the middle of the
        // water stays open.
        const float deep = 0.18f + 0.75f * luck(710), y = shore + (h - shore) * deep, r = 7 + 26 * deep,
                    x = luck(711) < 0.5f ? w * 0.2f * luck(712) : w * (1 - 0.17f * luck(712));
        const Mask pad = c.ellipse(x, y, r, r * 0.34f);
        c.fill(pad.moved(0, 3), Tint(0x04100f, 0.5f));
        c.fade(pad, Tint(0x6a8a4c), Tint(0x1c4432));
        // Every fourth leaf carries a flower, seven in all. Its five petals stand side by side,
        // the middle one highest and each next one 0.05 r lower.
        if (leaf % 4 == 0)
            for (int petal = -2; petal <= 2; ++petal)
                c.fade(c.ellipse(x + float(petal) * r * 0.13f, y - r * (0.36f - 0.05f * float(std::abs(petal))),
                                 r * 0.12f, r * 0.3f),
                       Tint(0xffc0cc), Tint(0xc05078));
    }
    for (const float side : {0.f, 1.f}) {
        const Mask reeds = c.shape([&](cairo_t* k) {
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            for (int i = 0; i < 34; ++i) {
                const auto luck = [&](uint32_t which) { return 0.5f + 0.5f * noise(float(i) * 1.9f, 3 + side, which); };
                const float x = side * w + (side ? -1.f : 1.f) * w * 0.15f * luck(720),
                            high = h * (0.2f + 0.3f * luck(721)), lean = (luck(722) - 0.5f) * 50;
                cairo_move_to(k, x, h);
                cairo_curve_to(k, x, h - high * 0.5f, x + lean * 0.3f, h - high * 0.8f, x + lean, h - high);
                cairo_set_line_width(k, 2.4);
                // Stroked stem by stem, since cairo takes the width at the moment of the stroke
                // and the seed heads need a thicker one.
                cairo_stroke(k);
                // Only every third reed goes on to get a head, a short thick stroke that continues
                // its lean.
                if (i % 3) continue;
                cairo_move_to(k, x + lean, h - high);
                cairo_line_to(k, x + lean * 1.1f, h - high - 20);
                cairo_set_line_width(k, 6);
                cairo_stroke(k);
            }
        });
        c.fade(reeds, Tint(0x3a3424), Tint(0x0a1210));
    }
    vignette(c, w / 2, h * 0.5f, 0.55f, 0.4f);
    // Follows the vignette, so neither the jetty nor the man on it is darkened by it.
    jetty(c, w * 0.565f, h * 0.67f);
    constexpr float kUnit = 101, kFine = 2;  // of his size, in points
    // Drawn at twice the size and placed at half of it, for finer detail; that is why the offsets
    // and the size below are all divided by kFine.
    Cel angler = anglerOf(kFine * kUnit);
    // Dims him to fit the dusk, green and blue more than red: 200, 200, 200 becomes 172, 144, 148.
    // The alpha is left as it is.
    for (Pixel& p : angler.picture.px)
        p.r = uint8_t(p.r * 0.86f), p.g = uint8_t(p.g * 0.72f), p.b = uint8_t(p.b * 0.74f);
    // Set by hand to fall on the planks: with h = 600 the deck spans 402 to 428 and his foot is at
    // 423. Whoever moves the jetty has to move this too.
    const float x = w * 0.675f, foot = h * 0.705f;
    c.fill(c.ellipse(x + 14, foot - 3, 30, 5).blurred(5), Tint(0x0c0404, 0.8f));
    c.picture(angler.picture, x + float(angler.x) / kFine, foot + float(angler.y) / kFine,
              float(angler.picture.w) / kFine, float(angler.picture.h) / kFine);
    return {c.finished(), {}};
}

/// A cubic curve through the air.
struct Spine {
    struct Spot {
        float x, y;
    };
    // The curve starts in a and ends in d; b and c only pull it toward themselves.
    Spot a, b, c, d;
    Spot at(float t) const {
        // The four weights add up to 1. At t = 0.5 they are 0.125, 0.375, 0.375 and 0.125, at 0
        // only a counts and at 1 only d.
        const float s = 1 - t, p = s * s * s, q = 3 * s * s * t, r = 3 * s * t * t, u = t * t * t;
        return {p * a.x + q * b.x + r * c.x + u * d.x, p * a.y + q * b.y + r * c.y + u * d.y};
    }
};

/// A bamboo rod with its line, from the handle that the angler holds to the float at the left; `bent` by what pulls at
/// it, `held` over the water until it is cast.
Painted rod(const Entry& e) {
    Canvas c(e.w, e.h);
    const bool isHeld = e.has("held");
    // A bent rod has its tip lower and nearer to the angler. While held, the float hangs almost
    // straight below the tip; once cast, it lies at a fixed place, whether the rod is bent or not.
    const float w = c.w(), h = c.h(), tipX = e.has("bent") ? w * 0.26f : w * 0.14f,
                tipY = e.has("bent") ? h * 0.30f : h * 0.05f, floatX = isHeld ? tipX - w * 0.006f : w * 0.1f,
                floatY = isHeld ? h * 0.84f : h * 0.92f;
    // The first two points are the same in all states, so the rod leaves the hands at one place
    // and angle when its pictures are exchanged; only the outer part bends.
    const Spine path{{w * 0.835f, h * 0.601f},
                     {w * 0.655f, h * 0.385f},
                     {w * 0.4f, e.has("bent") ? h * 0.01f : h * 0.12f},
                     {tipX, tipY}};
    const Mask line = c.line({{tipX, tipY}, {floatX, floatY}}, 1);
    c.fill(line, Tint(0xf0f4ff, 0.75f));
    const Mask cane = c.shape([&](cairo_t* k) {
        for (int i = 0; i < 60; ++i) {
            const auto [x, y] = path.at(float(i) / 60);
            const auto [nextX, nextY] = path.at(float(i + 1) / 60);
            // Round caps close the joints between the 60 pieces. They are stroked one by one
            // because the width shrinks from 4.8 to about 1.4.
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            cairo_set_line_width(k, 4.8 - 3.5 * i / 60);
            cairo_move_to(k, x, y);
            cairo_line_to(k, nextX, nextY);
            cairo_stroke(k);
        }
    });
    c.shadow(cane, 3, 1, 2, 0.5f);
    c.raise(cane, {.ramp = gold, .bevel = 4, .light = 0.45f, .shine = 0.3f});
    // Knots at equal steps of the curve's parameter, without one at either end; they shrink from
    // 2.8 to 1.4 to match the cane.
    for (int knot = 1; knot < 9; ++knot) {
        const auto [x, y] = path.at(float(knot) / 9);
        c.fill(c.circle(x, y, 3.0f - 1.8f * float(knot) / 9), Tint(0x4a2a10, 0.8f));
    }
    const Mask cork = c.ellipse(floatX, floatY, 6, 10);
    c.raise(cork, {.ramp = ruby, .bevel = 5, .light = 0.55f});
    // The box starts at the float's middle, so only the lower half turns white and the upper one
    // stays red.
    c.fill(cork * c.box(0, floatY, w, 20), Tint(0xffffff, 0.85f));
    return {c.finished(), {}};
}

}  // namespace

// Starts from the workplaces and adds the rooms. An insert leaves a name that is already there
// untouched, so names have to differ between the two, and a new painter is found only once it is
// listed here.
KindTable roomKinds() {
    KindTable all = workplaceKinds();
    all.insert({{"chamber", chamber},
                {"stable", stable},
                {"market", market},
                {"treasury", treasury},
                {"pond", pond},
                {"rod", rod}});
    return all;
}

}  // namespace art
