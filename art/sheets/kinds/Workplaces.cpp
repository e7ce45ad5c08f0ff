/*
 * Paints the grounds that fill whole windows, each built up from back to front on one canvas, so a
 * later call covers what an earlier one laid down. Every painter first makes a Place from its
 * entry, which gives it the canvas, the size and the landmarks that the layers are measured from.
 * Most positions are shares of the width or height, while many small details are in fixed pixels.
 * All painters but victors end in Place::done, which darkens the edges and hands over the finished
 * picture. Land and carved fronts are fetched by name from the kinds() table while painting, so
 * those kinds must be registered by then.
 */
#include "art/sheets/kinds/Workplaces.h"

#include <cairo.h>

#include <cmath>
#include <tuple>

#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Roofs.h"
#include "art/sheets/kinds/Rooms.h"

namespace art {
namespace {

using namespace look;

/// Grounds that fill a whole window. Whoever is shown stands at `at`, a share of the width; words lie elsewhere.
struct Place {
    // Has to stay the first member: the others are initialised after it, in the order of
    // declaration, and w and h are read from it.
    Canvas c;
    // `wall` is the height at which the floor begins, `foot` the one at which the pedestal is set.
    // In a window 800 high they lie at 552 and 660. Both need h, and x0 needs w, so this order
    // matters too.
    const float w, h, x0, wall, foot;
    explicit Place(const Entry& e, int detail = 1)
        : c(e.w, e.h, detail), w(c.w()), h(c.h()), x0(w * e.number("at", 0.5f)), wall(h * 0.69f), foot(h * 0.825f) {}

    /// The valley at the end of the day, as far as a mask lets it through.
    void outside(const Mask& hole, float x, float y, float wide) {
        // The land is ordered at the size at which it is then laid down, so it is not stretched
        // beyond the rounding to whole pixels: 620 wide gives 347 high.
        const Picture land =
            kinds().at("scene")({.w = int(wide), .h = int(wide * 0.56f), .words = {"scene", "valley"}}).picture;
        // A canvas of its own, because keep() cuts everything on the canvas it is called for.
        // Called on `c`, it would take away the walls painted before.
        Canvas seen(int(w), int(h), c.detail());
        seen.picture(land, x, y, wide, wide * 0.56f);
        seen.keep(hole);
        c.add(seen);
    }
    // `size` is half the width of the lamp's body; all other measures follow from it.
    void lamp(float x, float y, float size) {
        c.glow(c.ellipse(x, y, size, size).blurred(size * 2.6f), Tint(0xff8a30, 0.75f));
        // The cord starts five sizes above the middle, but not above the window. Nearer to the top
        // it keeps its length of four sizes and its lower end slides down behind the body, which
        // is painted after it.
        c.fill(c.box(x - 0.08f * size, std::max(0.f, y - 5 * size), 0.16f * size, 4 * size), Tint(0x140805));
        c.raise(c.ellipse(x, y, size, size * 1.12f),
                {.ramp = fire, .bevel = size, .light = 0.52f, .contrast = 0.7f, .shine = 0.3f});
        for (const float end : {-1.f, 1.f})
            c.raise(c.box(x - size * 0.5f, y + end * size * 1.08f - 2, size, 4, 1),
                    {.ramp = gold, .bevel = 2, .light = 0.6f});
        c.fill(c.box(x - 1.5f, y + size * 1.15f, 3, size * 1.1f), Tint(0xc83018));
    }
    void pillar(float x, float wide) {
        // The shaft goes a little below the wall line, so that the pillar stands on the floor in
        // front of the wall.
        const Mask shaft = c.box(x - wide / 2, 0, wide, wall + h * 0.05f);
        c.shadow(shaft, 14, 4, 4, 0.7f);
        // A bevel of half the width lets the rounding from both sides meet in the middle, so the
        // shaft looks round and not like a flat board.
        c.raise(shaft, {.ramp = lacquer,
                        .bevel = wide / 2,
                        .light = 0.42f,
                        .contrast = 0.85f,
                        .slope = -0.2f,
                        .shine = 0.15f,
                        .runsOff = true});
        for (const float y : {h * 0.1f, wall - h * 0.02f})
            c.raise(c.box(x - wide / 2 - 2, y, wide + 4, 9, 2), {.ramp = gold, .bevel = 4, .light = 0.45f});
        // Hides the cut end of the shaft. At a height of 800 the shaft ends 40 below the wall line
        // and this base covers 28 to 46, so it has to be painted last.
        c.raise(c.box(x - wide / 2 - 6, wall + h * 0.035f, wide + 12, 18, 3),
                {.ramp = stone, .bevel = 5, .light = 0.45f, .grain = 0.1f});
    }
    Painted done(float strength) {
        // The darkening is centred on x0, not on the window: the brightest place follows whoever
        // is shown.
        vignette(c, x0, h * 0.5f, 0.42f, strength);
        return {c.finished(), {}};
    }
};

/// A hall whose round gate opens on the mountains: the hero stands before them.
Painted moongate(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, x0 = p.x0, y0 = h * 0.41f, r = h * 0.335f;
    c.paint([&](float x, float y) {
        // Distance from the middle of the gate in shares of the window, so the wall darkens alike
        // at any size. Without the noise it is darkest from 0.67 on.
        const float far = std::hypot((x - x0) / w * 1.3f, (y - y0) / h);
        return mix(Tint(0x7a3a28), Tint(0x1a0d0b),
                   std::clamp(far * 1.5f + 0.16f * layeredNoise(x / 46, y / 46, 4, 31), 0.f, 1.f));
    });
    for (int pane = 0; pane < 4; ++pane) {  // latticed windows in the evening sun
        // The windows keep to fixed shares of the width, from 0.58 to 0.985, while the gate moves
        // with x0. Where the two meet, the gate covers them, as it is painted later.
        const float x = w * 0.58f + float(pane) * w * 0.105f, wide = w * 0.09f;
        const Mask glass = c.box(x, h * 0.1f, wide, h * 0.48f, 3);
        c.fade(glass, Tint(0xc8783c, 0.75f), Tint(0x6a3420, 0.6f));
        // Both loops step by a quarter of the width, which makes the cells square. The outermost
        // bars stick out of the pane by 1.2, and multiplying by the glass trims them and follows
        // its round corners.
        const Mask bars = c.shape([&](cairo_t* k) {
            for (float at = 0; at <= wide; at += wide / 4) cairo_rectangle(k, x + at - 1.2, h * 0.1, 2.4, h * 0.48);
            for (float at = 0; at <= h * 0.48f; at += wide / 4) cairo_rectangle(k, x, h * 0.1 + at - 1.2, wide, 2.4);
            cairo_fill(k);
        }) * glass;
        c.fill(bars, Tint(0x1c0c08, 0.85f));
        c.raise(glass.grown(5) - glass, {.ramp = wood, .bevel = 3, .light = 0.4f});
    }
    // The gate reaches down to 0.745 of the height, below the wall line at 0.69. Skirting and
    // paving are painted after it and cover its lowest part, so that it seems to rise from the
    // floor.
    const Mask hole = c.ellipse(x0, y0, r, r);
    p.outside(hole, x0 - w * 0.31f, h * 0.02f, w * 0.62f);
    c.innerShadow(hole, 16, 0, 7, 0.6f);
    c.raise(c.ellipse(x0, y0, r + 16, r + 16) - hole, {.ramp = stone, .bevel = 6, .light = 0.5f, .grain = 0.1f});
    // Lies on the inner edge of the stone ring, so it must follow it. Both rings leave out the
    // hole, or they would cover the land already seen through it.
    c.raise(c.ellipse(x0, y0, r + 4, r + 4) - hole, {.ramp = gold, .bevel = 2, .light = 0.6f, .shine = 0.5f});
    skirting(c, p.wall);
    pave(c, {.x0 = x0, .top = p.wall, .reach = h - p.wall, .horizon = 16, .slab = 110, .rows = 2}, Tint(0x1c100d),
         Tint(0x8a5a3c));
    // Measured from x0, so some fall outside the window. With `at` 0.5 they stand at 0.215, 0.785
    // and 1.2 of the width, the last unseen; with 0.25 at -0.035, 0.535 and 0.95, and now the
    // first is out of sight.
    for (const float at : {-0.285f, 0.285f, 0.7f}) p.pillar(x0 + w * at, w * 0.034f);
    pedestal(c, x0, p.foot, h * 0.29f);
    return p.done(0.6f);
}

/// A smith's hall: the mouth of the great furnace burns behind whoever has his arms worked on.
Painted smithy(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, x0 = p.x0, y0 = h * 0.43f, r = h * 0.3f;
    c.paint([&](float x, float y) {  // bricks, red where the fire reaches them
        // Bricks are 44 long and 19 high, and every second row is shifted by half a brick. `a` and
        // `b` are the place within the brick, from 0 to 1.
        const float row = std::floor(y / 19), shifted = x / 44 + 0.5f * std::fmod(row, 2.f),
                    a = shifted - std::floor(shifted), b = y / 19 - row;
        // Pixels to the nearest edge of the brick. At x 22, y 25 the row is 1, `shifted` is 1.0
        // and `a` is 0, so this is 0 and a quarter of the brick's colour remains as the joint.
        // From about 1.7 pixels on the brick has its full colour.
        const float joint = std::min({a * 44, (1 - a) * 44, b * 19, (1 - b) * 19});
        const float far = std::hypot((x - x0) / w * 1.5f, (y - y0) / h * 1.1f);
        // Sampled by the numbers of brick and row, not by pixel, so that one brick has one tone
        // throughout.
        const float tone = 0.5f + 0.5f * noise(std::floor(shifted) * 1.7f, row * 2.3f, 61);
        const Tint brick =
            mix(mix(Tint(0xa84a22), Tint(0x241512), std::clamp(far * 1.75f, 0.f, 1.f)), Tint(0x140b0a), 0.4f * tone);
        return mix(Tint(0x0c0707), brick, std::clamp(joint * 0.6f, 0.25f, 1.f));
    });
    // An arch: a round top, and straight sides from its middle down to the floor.
    const Mask mouth = c.ellipse(x0, y0, r, r) + c.box(x0 - r, y0, 2 * r, p.wall - y0);
    c.glow(mouth.blurred(60), Tint(0xff5a18, 0.55f));
    // The two frames are full shapes, not rings. The wider goes first and the narrower covers its
    // inside; the fire then covers the inside of both.
    c.raise(mouth.grown(20), {.ramp = stone, .bevel = 8, .light = 0.42f, .slope = 0.3f, .grain = 0.2f});
    c.raise(mouth.grown(5), {.ramp = iron, .bevel = 4, .light = 0.5f});
    // The fire is painted over a whole canvas, so it needs one of its own to be cut to the mouth
    // before it is added.
    Canvas blaze(int(w), int(h), 1);
    blaze.paint([&](float x, float y) {
        // `up` runs from 0 at the floor to 1 at the top of the arch, `across` from 0 in the middle
        // to 1 at its sides.
        const float up = (p.wall - y) / (p.wall - y0 + r), across = std::abs(x - x0) / r;
        // Stretched nearly three times as far in height as in width, so the noise makes tall
        // tongues and not round spots.
        const float tongue = 0.5f + 0.5f * layeredNoise(x / 26, y / 74 + 3, 5, 62);
        // Two mixes share this one value: 0 is dark, 0.5 orange, 1 yellow. With a tongue of 0.5,
        // the middle is yellow at the floor (1.18, clamped) and a dull red at the top (0.23).
        const float heat = std::clamp(1.18f - up * 0.95f - across * across * 0.38f + (tongue - 0.5f) * 0.95f, 0.f, 1.f);
        const Tint low = mix(Tint(0x2a0805), Tint(0xe04a10), std::clamp(heat * 2, 0.f, 1.f));
        return mix(low, Tint(0xffd878), std::clamp(heat * 2 - 1, 0.f, 1.f));
    });
    blaze.keep(mouth);
    c.add(blaze);
    c.innerShadow(mouth, 22, 0, 8, 0.55f);
    // blades that hang to cool, tongs and hammers
    for (int i = 0; i < 9; ++i) {
        // The remainders vary the blades without chance: lengths go 0.30, 0.42, 0.36 of the height
        // and half widths 6, 8.5, 11, then both begin again.
        const float x = w * (0.6f + 0.043f * float(i)), top = h * 0.12f, length = h * (0.3f + 0.06f * float(i * 5 % 3));
        const float wide = 6 + 2.5f * float(i * 7 % 3);
        const Mask blade = c.shape([&](cairo_t* k) {
            cairo_move_to(k, x - wide, top + 34), cairo_line_to(k, x + wide, top + 34);
            cairo_line_to(k, x + wide * 0.8, top + length), cairo_line_to(k, x, top + length + 22);
            cairo_line_to(k, x - wide * 0.8, top + length), cairo_close_path(k), cairo_fill(k);
        });
        c.shadow(blade, 8, 5, 6, 0.7f);
        c.raise(blade, {.ramp = iron, .bevel = wide, .light = 0.5f, .shine = 0.5f});
        c.raise(c.box(x - wide * 1.9f, top + 28, wide * 3.8f, 7, 3), {.ramp = gold, .bevel = 3, .light = 0.45f});
        c.raise(c.box(x - 3, top, 6, 30, 3), {.ramp = wood, .bevel = 3, .light = 0.4f});
    }
    // The rail comes after the blades so that their handles seem to hang from behind it. At a
    // height of 600 it covers 60 to 73, and the handles begin at 72.
    c.raise(c.box(w * 0.565f, h * 0.1f, w * 0.42f, 13, 2),
            {.ramp = wood, .bevel = 5, .light = 0.42f, .woodGrain = 0.2f, .runsOff = true});
    skirting(c, p.wall);
    pave(c, {.x0 = x0, .top = p.wall, .reach = h - p.wall, .horizon = 16, .slab = 90, .rows = 2, .bonded = true},
         Tint(0x150c0a), Tint(0xa8522a));
    // the anvil on its block
    const float ax = w * 0.79f, ay = h * 0.77f;
    c.shadow(c.box(ax - 46, ay + 26, 92, 66, 8), 12, 4, 8, 0.7f);
    // The block's top lies two pixels above the anvil's foot; the anvil is painted later and
    // closes the seam.
    c.raise(c.box(ax - 44, ay + 26, 88, 66, 8), {.ramp = wood, .bevel = 12, .light = 0.36f, .woodGrain = 0.2f});
    const Mask anvil = c.shape([&](cairo_t* k) {
        cairo_move_to(k, ax - 92, ay - 22), cairo_line_to(k, ax + 62, ay - 22), cairo_line_to(k, ax + 62, ay - 4);
        cairo_curve_to(k, ax + 30, ay, ax + 26, ay + 14, ax + 44, ay + 28), cairo_line_to(k, ax - 44, ay + 28);
        cairo_curve_to(k, ax - 26, ay + 14, ax - 30, ay, ax - 92, ay - 22), cairo_close_path(k), cairo_fill(k);
    });
    c.raise(anvil, {.ramp = iron, .bevel = 7, .light = 0.45f, .shine = 0.5f});
    // The glowing piece ends at ay - 22, just where the anvil's face is, so it lies on it. Move
    // one and the other has to follow.
    c.glow(c.box(ax - 50, ay - 28, 84, 7, 3).blurred(9), Tint(0xff6a20, 0.9f));
    c.fade(c.box(ax - 50, ay - 28, 84, 6, 3), Tint(0xffe090), Tint(0xff6a20));
    pedestal(c, x0, p.foot, h * 0.29f);
    for (int i = 0; i < 70; ++i) {
        const float x = x0 + w * 0.3f * noise(float(i) * 1.37f, 9.1f, 63),
                    y = h * (0.45f + 0.45f * noise(float(i) * 2.1f, 4.7f, 64));
        // A wide dim spot below a small bright one makes a spark. They come after the pedestal, so
        // some fly in front of it.
        c.spot(x, y, 4, Tint(0xff8a30, 0.4f)), c.spot(x, y, 1.2f, Tint(0xffe9b0, 0.9f));
    }
    return p.done(0.6f);
}

/// The silk that a bag is sewn of: medallions woven in gold, a border of clouds' colour at its mouth.
Painted brocade(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, step = w / 8;
    c.paint([&](float x, float y) {
        const float fold = 0.5f + 0.5f * layeredNoise(x / w * 5, y / h * 1.6f, 3, 71);
        return mix(Tint(0x0a3028), Tint(0x256e54), fold);
    });
    const Mask woven = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, step * 0.022);
        // Both loops begin at -1 so that medallions are cut by the edges instead of missing there.
        // In row -1 the remainder is -1, which still counts as odd and shifts the row. The last
        // row lies at about 0.70 of the width, which bounds how high a window the pattern fills.
        for (int row = -1; row < 10; ++row)
            for (int column = -1; column < 10; ++column) {
                const double x = step * (column + (row % 2 ? 0.5 : 0)), y = step * 0.62 * row, r = step * 0.27;
                cairo_new_sub_path(k), cairo_arc(k, x, y, r, 0, 2 * M_PI), cairo_stroke(k);
                cairo_new_sub_path(k), cairo_arc(k, x, y, r * 0.24, 0, 2 * M_PI), cairo_fill(k);
                for (int petal = 0; petal < 8; ++petal) {
                    // The turned axes must be restored after each petal, or the next turn would
                    // add to this one. Eight turns of 45 degrees close the ring.
                    cairo_save(k), cairo_translate(k, x, y), cairo_rotate(k, petal * M_PI / 4);
                    cairo_move_to(k, r * 0.32, 0);
                    cairo_curve_to(k, r * 0.5, r * 0.3, r * 0.8, r * 0.2, r * 0.86, 0);
                    cairo_curve_to(k, r * 0.8, -r * 0.2, r * 0.5, -r * 0.3, r * 0.32, 0);
                    cairo_stroke(k), cairo_restore(k);
                }
                for (const double side : {-1.0, 1.0}) {  // clouds curl between them
                    cairo_new_sub_path(k), cairo_arc(k, x + step * 0.5 + side * r * 0.3, y, r * 0.3, 0, 1.5 * M_PI);
                    cairo_stroke(k);
                }
            }
    });
    // Everything woven is gathered in one mask and filled once, so lines that cross do not get
    // brighter than the rest at this low opacity.
    c.fill(woven, Tint(0xe6c070, 0.26f));
    return p.done(0.5f);
}

/// The highest peaks by moonlight, where one learns what few can. The moon itself is hidden: a disc beside tabs looks
/// like one more.
Painted summit(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    // The land is centred on x0 and still has to reach both edges, so the longer side is doubled.
    // With w 1000 and x0 300 it is 1400 wide and runs from -400 to 1000.
    const float w = p.w, h = p.h, x0 = p.x0, wide = 2 * std::max(x0, w - x0);
    const float mx = w * 0.87f, my = h * 0.062f, moon = h * 0.043f;
    p.outside(c.whole(), x0 - wide / 2, 0, wide);
    c.color([](Tint t) {  // the same land by moonlight
        // Brightness as the eye weighs it. Hardly any of the old colour stays, and the constant in
        // blue keeps black from staying black. It changes what is on the canvas so far, so the
        // moon's glow and the clouds have to come later to keep their own colours.
        const float grey = 0.3f * t.r + 0.59f * t.g + 0.11f * t.b;
        t.r = grey * 0.42f + t.r * 0.06f, t.g = grey * 0.52f + t.g * 0.05f, t.b = grey * 0.95f + 0.05f;
        return t;
    });
    // Where the land shows its sun, measured from the size it was laid down at; change the scene
    // or its place, and this has to follow. The cover is full up to 1.19 discs from there and gone
    // at 1.75. Downward it fades between 0.5 and 1.1 discs, so that the land below stays clear.
    const float sun = 0.34f * 0.56f * wide, disc = h * 0.14f;
    c.paint([&](float x, float y) {  // the valley's own has set
        const float far = std::hypot(x - x0, y - sun) / disc;
        const float above = std::clamp((sun + disc * 1.1f - y) / (disc * 0.6f), 0.f, 1.f);
        return Tint(0x4a548e).with(0.94f * above * std::clamp(1.8f * (1.75f - far), 0.f, 1.f));
    });
    c.glow(c.ellipse(mx, my, moon, moon).blurred(40), Tint(0x7aa0ff, 0.8f));
    c.paint([&](float x, float y) {  // clouds drive past
        const float cloud = layeredNoise(x / w * 5, y / h * 13, 6, 82) * 1.4f - std::abs(y / h - 0.5f) * 0.8f;
        return Tint(0x2c3a66).with(std::clamp(cloud * 1.6f, 0.f, 0.75f));
    });
    return p.done(0.55f);
}

/// Wild geese over a lake at dawn: they carry letters.
Painted geese(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h, shore = h * 0.6f, sunX = w * 0.5f;
    c.paint([&](float x, float y) {
        // `t` is 1 at the shore and grows beyond it further down, where the lake covers the sky
        // later.
        const float t = y / shore, far = std::hypot((x - sunX) / w, (y - shore) / h);
        Tint sky =
            t < 0.5f ? mix(Tint(0x143c4e), Tint(0x3c7684), 2 * t) : mix(Tint(0x3c7684), Tint(0xe8b48c), 2 * t - 1);
        sky = mix(sky, Tint(0xffdca8), 0.6f * std::exp(-far * far * 16));
        const float cloud = layeredNoise(x / w * 4, y / h * 15, 5, 91) * 1.5f - std::abs(t - 0.45f) * 0.9f;
        return mix(sky, Tint(0xe9c3a4), std::clamp(cloud, 0.f, 0.45f));
    });
    // The height of a mountain's edge at x. Range 0 is the farthest and highest; each nearer one
    // is lower and reads another stretch of the noise, so their outlines differ. The max keeps a
    // deep valley from sinking below the shore.
    const auto ridge = [&](float x, int range) {
        return shore - h * (0.30f - 0.07f * float(range)) *
                           std::max(0.f, 0.55f + layeredNoise(x / w * (3 + 1.6f * float(range)) + 7 * float(range),
                                                              2.3f, 6, 92));
    };
    // From far to near, and painted in that order, so nearer ranges cover the farther ones.
    constexpr uint32_t kRanges[] = {0x7fa09c, 0x4d7f84, 0x2a5a62};
    for (int range = 0; range < 3; ++range)
        c.paint([&](float x, float y) {
            // `under` counts pixels below the edge; clamped to 1 it gives an outline one pixel
            // soft. Mist thickens over the last 0.14 of the height above the shore.
            const float under = y - ridge(x, range), mist = std::clamp((y - shore + h * 0.14f) / (h * 0.14f), 0.f, 1.f);
            return mix(Tint(kRanges[range]), Tint(0xe3bf9c), 0.7f * mist).with(std::clamp(under, 0.f, 1.f));
        });
    c.paint([&](float x, float y) {  // the lake keeps the light of the sky
        // Clear above the shore, so that sky and mountains stay.
        if (y < shore) return Tint(0, 0, 0, 0);
        // The logarithm packs the ripples at the shore and spreads them toward the viewer: one
        // step of the noise takes about 0.9 pixels at the shore and 13 at 200 pixels below it.
        const float deep = (y - shore) / (h - shore),
                    ripple = layeredNoise(x / (30 + 130 * deep), 16 * std::log(1 + (y - shore) / 14), 4, 93);
        const float shine = std::exp(-std::pow((x - sunX) / w * (6 - 3 * deep), 2.f));
        const Tint water = mix(Tint(0xd0a98c), Tint(0x123844), std::min(1.f, 0.25f + 1.3f * deep));
        return mix(water, Tint(0xffdcae),
                   std::clamp(0.8f * ripple * (1 - 0.6f * deep) + 0.5f * shine * (1 - deep), 0.f, 0.6f));
    });
    for (int i = 0; i < 13; ++i) {  // they fly in their wedge
        // The first goose leads as pair 0; then come 1 and 2, 3 and 4, up to pair 6. Odd ones form
        // the lower arm, even ones the upper, and each pair is smaller and further back.
        const int pair = (i + 1) / 2;
        const float side = i % 2 ? 1.f : -1.f, size = h * (0.036f - 0.0022f * float(pair));
        const float x = w * (0.93f - 0.058f * float(pair) - (side > 0 ? 0.012f * float(pair) : 0)),
                    y = h * (0.058f + side * (0.004f * float(pair) + (pair ? 0.014f : 0))), beat = i % 3 ? -1 : 0.6f;
        const Mask goose = c.shape([&](cairo_t* k) {
            // From here on one unit is `size` pixels and the bill points to the right, the way the
            // wedge flies.
            cairo_translate(k, x, y), cairo_scale(k, size, size);
            cairo_move_to(k, -0.85, 0.02);  // tail, back, the long neck, bill; breast
            cairo_curve_to(k, -0.3, -0.2, 0.2, -0.16, 0.45, -0.04);
            cairo_curve_to(k, 0.7, -0.02, 0.9, -0.1, 1.05, -0.15);
            cairo_curve_to(k, 1.15, -0.2, 1.25, -0.14, 1.42, -0.08);
            cairo_curve_to(k, 1.25, -0.04, 1.15, -0.04, 1.05, -0.04);
            cairo_curve_to(k, 0.85, 0.04, 0.6, 0.14, 0.4, 0.17);
            cairo_curve_to(k, 0.0, 0.26, -0.5, 0.16, -0.85, 0.02);
            for (const double tip : {-0.35, 0.25}) {
                cairo_move_to(k, 0.3, 0);
                cairo_curve_to(k, 0.3 + tip, 0.35 * beat, 0.2 + tip, 0.8 * beat, tip, 1.2 * beat);
                cairo_curve_to(k, -0.2 + tip, 0.8 * beat, -0.4 + 0.3 * tip, 0.3 * beat, -0.3, 0);
            }
            cairo_set_fill_rule(k, CAIRO_FILL_RULE_WINDING), cairo_fill(k);
        });
        c.fill(goose, Tint(0x10262e, 0.9f));
    }
    for (int i = 0; i < 90; ++i) {  // reeds at both ends
        const bool isLeft = i % 2;
        // 0 at the window's edge, growing inward. Reeds at the edge are the tallest and darkest,
        // and all lean toward the middle, so the lake stays open.
        const float share = std::abs(noise(float(i) * 1.9f, 3.1f, 94)),
                    x = isLeft ? w * 0.16f * share : w * (1 - 0.16f * share),
                    high = h * (0.42f - 0.28f * share + 0.12f * noise(float(i), 7.7f, 95)),
                    lean = (isLeft ? 1.f : -1.f) * high * 0.2f;
        c.fill(c.shape([&](cairo_t* k) {
            cairo_move_to(k, x - 2.2, h),
                cairo_curve_to(k, x, h - high * 0.5, x + lean * 0.3, h - high * 0.9, x + lean, h - high);
            cairo_curve_to(k, x + lean * 0.4, h - high * 0.8, x + 3, h - high * 0.4, x + 2.2, h), cairo_fill(k);
        }),
               mix(Tint(0x0c2a2e), Tint(0x2f5a4c), share));
        if (i % 5 == 0) c.fill(c.ellipse(x + lean, h - high, 3.4f, 15), mix(Tint(0x4a3220), Tint(0x8a6440), share));
    }
    return p.done(0.4f);
}

/// A terrace before the mountains with three steps for those who are first; words stand on their fronts.
Painted victors(const Entry& e) {
    Place p(e, 3);
    Canvas& c = p.c;
    // Steps and pillars stand at fixed shares of the width, so this x0 is the middle whatever `at`
    // says, and the floor begins higher than the Place's own wall line.
    const float w = p.w, h = p.h, x0 = w / 2, floor = h * 0.62f;
    p.outside(c.whole(), 0, -0.3f * h, w);
    c.fill(c.whole(), Tint(0x3a0f0c, 0.35f));
    c.spot(x0, h * 0.34f, h * 0.55f, Tint(0xffb85a, 0.6f));
    pave(c, {.x0 = x0, .top = floor, .reach = h - floor, .horizon = 12, .slab = 90, .rows = 2}, Tint(0x1c100d),
         Tint(0x8a5a3c));
    skirting(c, floor);
    for (const float x : {w * 0.02f, w * 0.335f, w * 0.665f, w * 0.98f}) p.pillar(x, 20);
    for (const float x : {w * 0.06f, w * 0.94f}) p.lamp(x, h * 0.2f, 11);
    struct Step {
        float x, wide, high;
    };
    // Left, right, then the highest in the middle, so that its shadow and light fall on its
    // neighbours and not the other way round.
    for (const Step& s :
         {Step{w * 0.168f, w * 0.318f, 78}, Step{w * 0.832f, w * 0.318f, 63}, Step{x0, w * 0.34f, 93}}) {
        const float left = s.x - s.wide / 2, top = h - s.high - 2, back = 18;
        // The step's upper side, seen from above: its back edge is 18 higher and 16 shorter at
        // each end. The front edge goes two pixels below `top`, where the carved front covers it
        // and no gap can show.
        const Mask slab = c.shape([&](cairo_t* k) {
            cairo_move_to(k, left, top + 2), cairo_line_to(k, left + 16, top - back);
            cairo_line_to(k, left + s.wide - 16, top - back), cairo_line_to(k, left + s.wide, top + 2);
            cairo_close_path(k), cairo_fill(k);
        });
        c.shadow(slab, 12, 0, 2, 0.8f);
        c.raise(slab, {.ramp = stone, .bevel = 2, .light = 0.52f, .contrast = 0.7f, .slope = -0.2f, .grain = 0.08f});
        const Mask light = c.ellipse(s.x, top - back * 0.42f, s.wide * 0.27f, back * 0.4f);
        c.fill(light - c.ellipse(s.x, top - back * 0.42f, s.wide * 0.255f, back * 0.33f), Tint(0xf0c060));
        c.fill(light.blurred(8), Tint(0xffd090, 0.45f));
        const Painted front = kinds().at("carved")({.w = int(s.wide), .h = int(s.high), .words = {"carved", "slim"}});
        c.picture(front.picture, left, top, s.wide, s.high);
    }
    return {c.finished(), {}};
}

/// A night of feasts over the city: lanterns rise, fire blossoms between them.
Painted feastnight(const Entry& e) {
    Place p(e);
    Canvas& c = p.c;
    const float w = p.w, h = p.h;
    c.paint([&](float x, float y) {
        const float t = y / h, cloud = layeredNoise(x / w * 5, y / h * 9, 5, 97);
        return mix(mix(Tint(0x150f3c), Tint(0x5a2a6e), std::min(1.f, 1.5f * t)), Tint(0xd0683c),
                   std::clamp(1.5f * t - 0.85f + 0.3f * cloud, 0.f, 0.75f));
    });
    constexpr uint32_t kFire[] = {0xff7a50, 0xffd070, 0xff70b0, 0x80d8ff};
    for (int burst = 0; burst < 6; ++burst) {
        // The remainders scatter height and reach: the bursts stand at 0.12, 0.30 and 0.21 of the
        // height in turn, and every second one is dimmer.
        const float x0 = w * (0.08f + 0.168f * float(burst)), y0 = h * (0.12f + 0.09f * float(burst * 2 % 3)),
                    reach = h * (0.17f + 0.05f * float(burst * 3 % 4)), bright = burst % 2 ? 0.75f : 1;
        const Tint colour(kFire[burst % 4]);
        c.spot(x0, y0, reach * 0.9f, colour.with(0.28f * bright));
        for (int ray = 0; ray < 30; ++ray) {
            // 0.2094 is a full circle divided by 30, so it has to change with the number of rays.
            const float way = float(ray) * 0.2094f + 0.1f * noise(float(ray), float(burst), 98),
                        far = reach * (0.8f + 0.2f * noise(float(ray) * 2.7f, float(burst), 99));
            // Begins at 2 to leave the middle open. The dots sink with the square of `t`, as
            // falling sparks do: for a reach of 100 by half a pixel at the first and by 22 at the
            // last.
            for (int dot = 2; dot < 14; ++dot) {
                const float t = float(dot) / 13;
                c.spot(x0 + std::cos(way) * far * t, y0 + std::sin(way) * far * t + reach * 0.22f * t * t,
                       1.1f + 1.5f * t, mix(Tint(0xfff2d0), colour, t).with(bright * (0.25f + 0.6f * t)));
            }
        }
    }
    for (const auto& [at, foot, size, tiers] : {std::tuple{0.07f, 0.96f, 150.f, 3},
                                                {0.21f, 1.02f, 120.f, 2},
                                                {0.36f, 1.0f, 92.f, 4},
                                                {0.52f, 1.04f, 170.f, 2},
                                                {0.68f, 1.0f, 100.f, 3},
                                                {0.81f, 1.02f, 130.f, 2},
                                                {0.94f, 0.98f, 150.f, 4}}) {
        // Sizes are meant for a window 900 wide and grow with it; a foot beyond 1 puts the base
        // below the lower edge.
        const float x = w * at, y = h * foot, wide = size * w / 900;
        c.fade(c.shape([&](cairo_t* k) { tower(k, x, y, wide, tiers); }), Tint(0x3a1a3c), Tint(0x180a1c));
        float step = wide, base = y;
        // Each storey rises by 0.61 of its width and the next is 0.78 as wide. `base` has to move
        // before `step` shrinks. The lights are reckoned here and not by tower(), so these factors
        // must agree with the shape it draws.
        for (int floor = 0; floor < tiers; ++floor, base -= step * 0.61f, step *= 0.78f)
            for (const float pane : {-0.22f, 0.f, 0.22f}) {
                c.spot(x + pane * step, base - step * 0.16f, step * 0.2f, Tint(0xff8a30, 0.4f));
                c.fill(c.box(x + pane * step - step * 0.06f, base - step * 0.25f, step * 0.12f, step * 0.17f),
                       Tint(0xffc868));
            }
    }
    // Haze swallows the feet of the towers, full from 0.94 of the height. The lanterns come after
    // it and stay bright.
    c.paint([&](float, float y) { return Tint(0x2a1236).with(std::clamp((y / h - 0.8f) / 0.14f, 0.f, 1.f)); });
    for (int i = 0; i < 60; ++i) {  // of paper, the far ones small
        // The power makes small ones more common: a noise of 0.25 gives a size of 4.1, and only 1
        // gives the full 15.5.
        const float near = std::pow(std::abs(noise(float(i) * 1.3f, 2.2f, 100)), 1.5f), size = 2.5f + 13 * near;
        const float x = w * (0.5f + 0.5f * noise(float(i) * 2.3f, 5.1f, 101)),
                    y = h * (0.42f + 0.4f * noise(float(i) * 3.1f, 8.3f, 102));
        c.spot(x, y, size * 3, Tint(0xff7a28, 0.35f));
        c.fade(c.box(x - size * 0.7f, y - size, size * 1.4f, size * 2, size * 0.6f), Tint(0xd8541c), Tint(0xffd880));
    }
    return p.done(0.4f);
}

}  // namespace

// The painters are hidden in the unnamed namespace, so a new one can be reached from elsewhere
// only once it has a name in this table.
KindTable workplaceKinds() {
    return {{"moongate", moongate}, {"smithy", smithy},         {"brocade", brocade}, {"summit", summit},
            {"geese", geese},       {"feastnight", feastnight}, {"victors", victors}};
}

}  // namespace art
