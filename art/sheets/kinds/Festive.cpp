// What a fair brings: flowers that fall, a table laid for a feast, and the birds that bridge the river of stars.
#include "art/sheets/kinds/Festive.h"

#include <cairo.h>

#include <cmath>

#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Magpies.h"
#include "art/sheets/kinds/Roofs.h"
#include "art/sheets/paint/Painting.h"
#include "art/sheets/studio/Dishes.h"

namespace art {
namespace {

using namespace look;

// A full circle in radians. Divided by a count it gives equal steps around a centre, so kTurn * i
// / 8 moves on by 45 degrees each time.
constexpr float kTurn = 6.2831853f;

/// A petal from its foot at (x, y) to its tip, with a notch there.
Mask petalAt(const Canvas& c, float x, float y, float turn, float length, float width, float notch = 0.08f) {
    return c.shape([&](cairo_t* k) {
        // The foot becomes the origin before the turn, so the petal swings around its foot. It is
        // drawn towards negative y, which is up in cairo: a turn of 0 points upwards and a
        // positive one leans clockwise.
        cairo_translate(k, x, y), cairo_rotate(k, turn);
        cairo_move_to(k, 0, 0);
        cairo_curve_to(k, -0.30 * width, -0.20 * length, -0.62 * width, -0.72 * length, -0.30 * width, -0.95 * length);
        // The shoulders lie at 0.95 of the length and the middle of the tip at 1 - notch. A notch
        // of 0.08 puts it at 0.92, a dent; -0.05 puts it at 1.05, a point. The sides bulge to
        // about 0.43 of `width` each, so the petal is a little narrower than `width` says.
        cairo_curve_to(k, -0.20 * width, -1.02 * length, -0.06 * width, -1.01 * length, 0, -(1 - notch) * length);
        cairo_curve_to(k, 0.06 * width, -1.01 * length, 0.20 * width, -1.02 * length, 0.30 * width, -0.95 * length);
        cairo_curve_to(k, 0.62 * width, -0.72 * length, 0.30 * width, -0.20 * length, 0, 0);
        cairo_fill(k);
    });
}

// `foot` also colours the shadows and `vein` the lit edges and lips; a blossom takes no `vein`.
struct Bloom {
    Tint foot, tip, vein;
};
constexpr Bloom kRed{0x7a0618u, 0xf2485cu, 0xffb0b8u}, kPink{0xd84a80u, 0xffc2d8u, 0xffeef4u},
    kWhite{0xe0a8b8u, 0xfffaf6u, 0xffffffu}, kGold{0xd07a10u, 0xffe27au, 0xfff6d0u},
    kCrimson{0x5c0410u, 0xd8202cu, 0xff9a90u};

/// Lighter towards its tip, as far as it is from (x, y).
void dye(Canvas& c, const Mask& petal, const Bloom& bloom, float x, float y, float reach) {
    // The colours are painted on a canvas of their own and then cut to the petal, so what `c`
    // already holds around it stays. It takes the size and detail of `c` so that the mask fits it.
    Canvas over(int(c.w()), int(c.h()), c.detail());
    over.paint([&](float px, float py) {
        // Points outside the petal can be farther off than `reach`, hence the clamp. The power
        // brings the light in early: halfway out, 0.5 becomes about 0.62 of the way to the tip's
        // colour.
        const float far = std::clamp(std::hypot(px - x, py - y) / reach, 0.f, 1.f);
        return mix(bloom.foot, bloom.tip, std::pow(far, 0.7f));
    });
    over.keep(petal);
    c.add(over);
    c.innerShadow(petal, 1.6f, 0, 0, 0.35f, bloom.foot);
}

/// One petal, a little curled.
void single(Canvas& c, const Bloom& bloom) {
    // The foot stands low and left of the middle, and 0.38 radians (22 degrees) lean the petal to
    // the right. In a square picture, one length from (0.34, 0.90) ends near (0.66, 0.10), so it
    // lies centred along the diagonal.
    const float w = c.w(), h = c.h(), x = w * 0.34f, y = h * 0.90f, turn = 0.38f, length = h * 0.86f;
    const Mask back = petalAt(c, x, y, turn, length, w * 0.70f, -0.05f);  // a notch would make it a heart
    c.shadow(back, 2, 1, 2, 0.3f, bloom.foot);
    dye(c, back, bloom, x, y, length);
    const Mask curl = petalAt(c, x + w * 0.06f, y - h * 0.02f, turn + 0.18f, length * 0.90f, w * 0.46f, 0);
    // Blurring spreads the curl past its outline; the product with `back` keeps the glow within
    // the petal. Blurs and moves of masks are multiplied by the detail, unlike the lengths given
    // to shapes.
    c.glow(curl.blurred(2.5f * float(c.detail())) * back, bloom.vein.with(0.30f));
    // The petal less a copy of itself moved right and down leaves a thin sliver along its upper
    // left edge, the rim in the light. At a detail of 3 the copy moves by 4 and 3 steps.
    c.fill((back - back.moved(int(1.4f * float(c.detail())), int(1.2f * float(c.detail())))) * 0.7f, bloom.vein);
}

// Each petal is laid over the one before, with its shadow first, so the last also covers part of
// the first. The radius comes from the width alone, so the picture must be at least about as high
// as it is wide.
void blossom(Canvas& c, const Bloom& bloom, int petals = 5) {
    const float x = c.w() / 2, y = c.h() / 2, r = c.w() * 0.46f;
    for (int i = 0; i < petals; ++i) {
        const float turn = kTurn * float(i) / float(petals) + 0.2f;
        const Mask petal = petalAt(c, x, y, turn, r, r * 1.42f);
        c.shadow(petal, 1.4f, 0, 1, 0.35f, bloom.foot);
        dye(c, petal, bloom, x, y, r);
    }
    // Covers the place where the feet of the petals meet, and has to follow them.
    c.spot(x, y, r * 0.34f, bloom.foot.with(0.75f));
    for (int i = 0; i < 9; ++i) {
        // Odd stamens are long and even ones short. As nine is odd, the first and the last are
        // both short and stand side by side.
        const float turn = kTurn * float(i) / 9, far = r * (i % 2 ? 0.40f : 0.29f);
        const float ax = x + far * std::cos(turn), ay = y + far * std::sin(turn);
        c.fill(c.line({{x, y}, {ax, ay}}, 0.7f), Tint(0xfff0c0, 0.85f));
        c.fill(c.circle(ax, ay, r * 0.055f), Tint(0xffd850));
    }
}

/// A rose from above: its petals wind around each other, the inner ones in the shade of the outer.
void rosette(Canvas& c, const Bloom& bloom) {
    const float x = c.w() / 2, y = c.h() / 2, whole = c.w() * 0.47f;
    constexpr int kRings = 6;
    for (int ring = 0; ring < kRings; ++ring) {
        // Rings run from the outside inwards, so that inner petals cover outer ones: the radius
        // shrinks from `whole` to 0.16 of it. Dividing by kRings - 1 needs at least two rings.
        const float t = float(ring) / (kRings - 1), r = whole * (1 - 0.84f * t);
        const int count = ring < 4 ? 5 : 3;
        for (int i = 0; i < count; ++i) {
            // Each ring is shifted by half a petal more than the last, so petals sit over gaps,
            // and by another 0.25 radians, which makes the rose wind.
            const float turn = kTurn * (float(i) + 0.5f * float(ring)) / float(count) + 0.25f * float(ring);
            // The middle lies 0.46 r out and the half length is 0.54 r, so the lip ends exactly at
            // r and the inner end reaches just past the centre, leaving no hole.
            const float out = r * 0.46f, px = x + out * std::cos(turn), py = y + out * std::sin(turn);
            const Mask petal = c.shape([&](cairo_t* k) {
                // The scale comes last, so that it stretches along the turned axes and makes an
                // ellipse of the unit circle below. Here a turn of 0 points right, not up as in
                // petalAt. Three petals are made wider than five to close the ring.
                cairo_translate(k, px, py), cairo_rotate(k, turn),
                    cairo_scale(k, r * 0.54, r * (count == 3 ? 0.66 : 0.60));
                cairo_arc(k, 0, 0, 1, 0, kTurn);
                cairo_fill(k);
            });
            c.shadow(petal, whole * 0.05f, 0, whole * 0.02f, 0.55f, bloom.foot);
            Canvas one(int(c.w()), int(c.h()), c.detail());
            one.paint([&](float qx, float qy) {  // its lip turns outwards and catches the light
                // The distance along the petal's own axis: -1 at its inner end, 0 in its middle, 1
                // at its lip.
                const float along = ((qx - px) * std::cos(turn) + (qy - py) * std::sin(turn)) / (r * 0.54f);
                // `sun` grows towards the upper left of the whole rose, not of the single petal.
                // The ninth power keeps the bright lip narrow: a `light` of 1 gives 0.55 of the
                // vein's colour, one of 0.8 only about 0.07.
                const float light = std::clamp(0.5f + 0.5f * along, 0.f, 1.f), sun = (y - qy - (qx - x) * 0.5f) / whole;
                return mix(mix(bloom.foot, bloom.tip, light * light * 0.95f), bloom.vein,
                           std::clamp(0.55f * std::pow(light, 9.f) + 0.10f * sun, 0.f, 0.7f));
            });
            one.keep(petal);
            c.add(one);
        }
    }
    c.spot(x, y, whole * 0.10f, bloom.foot.with(0.8f));
}

Painted petal(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    // The number is cut to a whole one, so 2.9 paints look 2.
    switch (int(e.number("look", 1))) {
        case 1:
            blossom(c, kWhite);
            break;
        case 2:
            blossom(c, kGold, 6);
            break;
        case 3:
            single(c, kWhite);
            break;
        case 4:
            rosette(c, kRed);
            break;
        case 5:
            single(c, kRed);
            break;
        case 6:
            blossom(c, kPink);
            break;
        case 7:
            single(c, kPink);
            break;
        case 8:
            rosette(c, kCrimson);
            break;
        case 9:
            blossom(c, kCrimson);
            break;
        case 10:
            single(c, kGold);
            break;
        // Numbers outside 1 to 10 end here too, so an unknown look still gives a petal.
        default:
            single(c, kCrimson);
            break;
    }
    return {c.finished(), {}};
}

/// A round table from above, its middle turns.
Painted banquet(const Entry& e) {
    Canvas c(e.w, e.h, 2);
    const float x = c.w() / 2, y = c.h() / 2, r = c.w() * 0.47f;
    // A band between two radii, both as fractions of the table's; the larger comes first.
    const auto ring = [&](float outer, float inner) { return c.circle(x, y, r * outer) - c.circle(x, y, r * inner); };
    const Mask board = c.circle(x, y, r);
    c.shadow(board, 9, 0, 5, 0.8f);
    c.raise(board, {.ramp = lacquer, .bevel = 6, .light = 0.50f, .slope = 0.2f, .shine = 0.12f, .woodGrain = 0.10f});
    c.raise(ring(1, 0.965f), {.ramp = gold, .bevel = 2.5f, .light = 0.55f, .shine = 0.5f});
    c.raise(ring(0.925f, 0.912f), {.ramp = gold, .bevel = 1, .light = 0.5f, .shine = 0.4f});
    for (int i = 0; i < 8; ++i) {  // a place for each dish
        // The first place is at the top and the rest follow clockwise. Plates reach from 0.495 to
        // 0.905 of the radius, between the tray's edge at 0.44 and the thin gold line that starts
        // at 0.912; a larger plate would touch one of them.
        const float turn = kTurn * float(i) / 8, px = x + r * 0.70f * std::sin(turn),
                    py = y - r * 0.70f * std::cos(turn);
        const Mask plate = c.circle(px, py, r * 0.205f);
        c.shadow(plate, 4, 0, 3, 0.7f);
        c.raise(plate, {.ramp = silver, .bevel = 5, .light = 0.80f, .slope = 0.12f, .shine = 0.3f});
        c.raise(c.circle(px, py, r * 0.205f) - c.circle(px, py, r * 0.190f),
                {.ramp = gold, .bevel = 1, .light = 0.55f, .shine = 0.4f});
        const Mask well = c.circle(px, py, r * 0.150f);
        c.innerShadow(well, 4, 0, 1, 0.28f, Tint(0x6a5040));
        // Half a step on, 22.5 degrees, which is midway between two plates.
        const float mid = turn + kTurn / 16;  // clouds of gold between them
        c.fill(c.circle(x + r * 0.80f * std::sin(mid), y - r * 0.80f * std::cos(mid), r * 0.028f), gold.at(0.6f));
    }
    const Mask tray = c.circle(x, y, r * 0.44f);
    c.shadow(tray, 6, 0, 4, 0.8f);
    c.raise(tray, {.ramp = wood, .bevel = 4, .light = 0.46f, .shine = 0.2f, .woodGrain = 0.2f});
    c.raise(ring(0.44f, 0.415f), {.ramp = gold, .bevel = 2, .light = 0.55f, .shine = 0.5f});
    for (int i = 0; i < 32; ++i) {
        const float turn = kTurn * float(i) / 32, far = r * 0.385f;
        // Every fourth dot is twice as large: eight large ones, 45 degrees apart, each in line
        // with a plate.
        c.fill(c.circle(x + far * std::cos(turn), y + far * std::sin(turn), r * (i % 4 ? 0.006f : 0.012f)),
               gold.at(0.62f).with(0.85f));
    }
    gloss(c, tray, 0.10f);
    return {c.finished(), {}};
}

/// What is served there, as an item.
Painted dish(const Entry& e) {
    // Three times the entry's size, to match the detail of 3 on the canvas below, so the
    // photograph has enough pixels when it is fitted there.
    const studio::Shot shot{.w = 3 * e.w,
                            .h = 3 * e.h,
                            .eye = {0, 4.6f, 4.6f},
                            .at = {0, 0.25f, 0},
                            .lens = 0.25f,
                            .above = {0.95f, 0.86f, 0.74f},
                            .below = {0.34f, 0.22f, 0.14f},
                            .exposure = 1.05f,
                            .rays = 40};
    // Cut to what is not transparent, so the size in the picture depends on the food and not on
    // the space the camera leaves around it.
    const Picture photo = studio::photograph(studio::dish(e.value("of")), shot), food = photo.cut(photo.opaqueBox());
    Canvas c(e.w, e.h, 3), alone(e.w, e.h, 3);
    // The longer side fills the cell but for 5 units, which leave room for shadow and outline; the
    // other keeps the proportion. Food of 300 by 200 in a cell of 64 becomes 59 by about 39.
    const float size = std::min(c.w(), c.h()) - 5, side = float(std::max(food.w, food.h)),
                w = size * float(food.w) / side, h = size * float(food.h) / side;
    // Drawn apart first, because its outline is needed for the shadow and the dark edge, and both
    // must lie beneath it.
    alone.picture(food, (c.w() - w) / 2, (c.h() - h) / 2, w, h);
    const Mask shape = alone.covered();
    c.shadow(shape, 2.4f, 0, 2, 0.7f);
    c.fill(shape.grown(0.9f * float(c.detail())), Tint(0x1c0a04, 0.85f));
    c.add(alone);
    return {c.finished(), {}};
}

/// Porcelain with a golden rim; its bowl is at the foot.
Painted spoon(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), x = w / 2;
    // The stem ends at 0.64 h, below the upper edge of the bowl at 0.59 h. Its corners, 0.24 w
    // from the middle, are inside the bowl there, so the two join without a gap.
    const Mask stem = c.shape([&](cairo_t* k) {
        cairo_move_to(k, x - w * 0.17, h * 0.05);
        cairo_curve_to(k, x - w * 0.17, h * 0.01, x + w * 0.17, h * 0.01, x + w * 0.17, h * 0.05);
        cairo_curve_to(k, x + w * 0.10, h * 0.30, x + w * 0.12, h * 0.50, x + w * 0.24, h * 0.64);
        cairo_line_to(k, x - w * 0.24, h * 0.64);
        cairo_curve_to(k, x - w * 0.12, h * 0.50, x - w * 0.10, h * 0.30, x - w * 0.17, h * 0.05);
        cairo_fill(k);
    });
    const Mask bowl = c.ellipse(x, h * 0.78f, w * 0.42f, h * 0.19f), all = stem + bowl;
    c.shadow(all, 4, 2, 4, 0.75f);
    c.raise(all, {.ramp = gold, .bevel = 3, .light = 0.55f, .shine = 0.6f});
    // Porcelain over the gold, 1.8 units smaller all around: what stays uncovered is the rim.
    c.raise(all.shrunk(1.8f * float(c.detail())),
            {.ramp = silver, .bevel = 5, .light = 0.84f, .slope = 0.1f, .shine = 0.5f});
    const Mask hollow = c.ellipse(x, h * 0.785f, w * 0.31f, h * 0.145f);
    c.fade(hollow, Tint(0xb8a898), Tint(0xfffaf0));
    c.innerShadow(hollow, 4, 0, 3, 0.45f, Tint(0x5a4030));
    c.fill(c.circle(x, h * 0.085f, w * 0.07f), ruby.at(0.55f));
    return {c.finished(), {}};
}

/// The river of stars over a sea of clouds.
Painted milkyway(const Entry& e) {
    Canvas c(e.w, e.h, 1);
    const float w = c.w(), h = c.h();
    c.paint([&](float x, float y) {
        // `across` is the height above or below the middle of the river, as a part of h. That
        // middle slopes from 0.21 h at the left edge through 0.34 h to 0.47 h at the right.
        const float up = 1 - y / h, across = (y - h * 0.34f) / h - 0.26f * (x / w - 0.5f);
        const float dust = layeredNoise(x / 110, y / 70, 6, 310), thick = layeredNoise(x / 40, y / 30, 5, 311);
        // Brightest along the middle and down to 0.37 at 0.15 h from it; `dust` bends the banks.
        const float river = std::exp(-std::pow((across + 0.07f * dust) / 0.15f, 2.f));
        Tint sky = mix(Tint(0x2c2a6a), Tint(0x070a24), std::pow(up, 0.7f));
        sky = mix(sky, Tint(0x86a4f0), 0.66f * river * (0.75f + 0.4f * thick));
        sky = mix(sky, Tint(0xd88ac8), 0.32f * river * std::clamp(0.5f + dust, 0.f, 1.f));
        // Without the noise, clouds begin at 0.80 h and reach full strength at the foot; the noise
        // frays their edge.
        const float cloud = (y / h - 0.80f) * 5 + layeredNoise(x / 130, y / 36, 5, 312) * 0.9f;
        sky = mix(sky, mix(Tint(0x4a4a9a), Tint(0xb8b0e8), std::clamp(cloud - 0.35f + 0.5f * thick, 0.f, 1.f)),
                  std::clamp(cloud, 0.f, 0.92f));
        return sky;
    });
    // The same slope as `across` above, without its noise and a little narrower. Both must change
    // together, or the stars leave the glow.
    const auto river = [&](float x, float y) {
        return std::exp(-std::pow(((y - h * 0.34f) / h - 0.26f * (x / w - 0.5f)) / 0.14f, 2.f));
    };
    for (int i = 0; i < int(w * h / 120); ++i) {  // dust of stars where the river runs
        // Fractions of steady multiples spread the points evenly without clumps, and alike at
        // every painting. At 0.84 h they stop near the upper edge of the clouds.
        const float x = w * std::fmod(0.7548777f * float(i), 1.f),
                    y = h * 0.84f * std::fmod(0.5698403f * float(i), 1.f);
        // The closer to the middle of the river, the more points are kept. The size asks for
        // another seed, so that it does not depend on the throw that kept the star.
        if (dice(uint32_t(i)) < 0.9f * river(x, y))
            c.spot(x, y, 0.7f + 0.8f * dice(uint32_t(i) + 70000), Tint(0xdce6ff, 0.55f));
    }
    for (int i = 0; i < int(w * h / 900); ++i) {
        const float x = w * std::fmod(0.7548777f * float(i), 1.f),
                    y = h * 0.84f * std::fmod(0.5698403f * float(i), 1.f),
                    size = std::pow(std::fmod(0.381966f * float(i), 1.f), 9.f);
        c.spot(x, y, 0.9f + 4.5f * size, Tint(0xf4f2ff, 0.35f + 0.6f * size));
    }
    // Across is a part of the width, but height and radius are parts of the height, so a wider
    // picture does not swell the moon.
    const float mx = w * e.number("moon", 0.5f), my = h * e.number("high", 0.20f), r = h * e.number("size", 0.105f);
    c.spot(mx, my, r * 4.2f, Tint(0xfff0c0, 0.30f)), c.spot(mx, my, r * 1.8f, Tint(0xfff4d0, 0.45f));
    const Mask moon = c.circle(mx, my, r);
    c.fade(moon, Tint(0xfffdf0), Tint(0xf6e4b4));
    c.paint([&](float x, float y) {  // its seas
        // Measured in radii from the moon's middle; `far` is the square of the distance, so 1 is
        // the edge.
        const float dx = (x - mx) / r, dy = (y - my) / r, far = dx * dx + dy * dy;
        if (far >= 1) return Tint(0, 0, 0, 0);
        const float seas = std::clamp(0.9f * layeredNoise(dx * 1.6f + 3, dy * 1.6f, 4, 313) + 0.10f, 0.f, 0.5f);
        // The second term darkens the moon towards its edge. The last factor fades everything out
        // once `far` passes 0.875, so the seas do not end in a hard line.
        return Tint(0xc8a868, (seas * 0.8f + 0.25f * far * far) * std::min(1.f, 8 * (1 - far)));
    });
    return {c.finished(), {}};
}

/// The sign of weddings, joy twice, cut of one piece of paper; as high as `size`.
Mask doubleJoy(const Canvas& c, float x, float y, float size) {
    return c.shape([&](cairo_t* k) {
        // From here the sign runs from about -1 to 1 in both directions. The pen is scaled as
        // well, so its strokes keep their weight at every size.
        cairo_translate(k, x, y), cairo_scale(k, size / 2, size / 2);
        cairo_set_line_width(k, 0.15), cairo_set_line_cap(k, CAIRO_LINE_CAP_SQUARE);
        const auto line = [&](double x0, double y0, double x1, double y1) {
            cairo_move_to(k, x0, y0), cairo_line_to(k, x1, y1);
        };
        for (const double side : {-0.49, 0.49}) {
            line(side, -0.92, side, -0.56), line(side - 0.40, -0.76, side + 0.40, -0.76);
            line(side - 0.30, -0.52, side + 0.30, -0.52);
            cairo_rectangle(k, side - 0.25, -0.30, 0.50, 0.22);
            line(side - 0.17, 0.06, side - 0.12, 0.16), line(side + 0.17, 0.06, side + 0.12, 0.16);
            cairo_rectangle(k, side - 0.29, 0.50, 0.58, 0.36);
        }
        // The halves come within 0.09 of the middle and the square caps add 0.075, so a small gap
        // stays between them. This bar crosses it and makes them one piece.
        line(-0.90, 0.28, 0.90, 0.28);
        cairo_stroke(k);
    });
}

/// Red silk around a candle, hung from above the picture.
void weddingLantern(Canvas& c, float x, float y, float r) {
    // `r` is half the width; the silk is a little flatter than a ball. The cord starts at the
    // picture's upper edge, so `y` has to be greater than `high`.
    const float high = 0.86f * r;
    c.spot(x, y, 2.6f * r, Tint(0xff6a28, 0.42f));
    c.fill(c.box(x - 0.8f, 0, 1.6f, y - high), Tint(0xd89a38));
    const Mask threads = c.shape([&](cairo_t* k) {
        cairo_set_line_width(k, 0.035 * r);
        for (int i = -4; i <= 4; ++i) {
            cairo_move_to(k, x + 0.022 * r * i, y + 1.20 * r);
            // The threads spread downwards, and the square of i shortens the outer ones: the
            // fourth ends 0.19 r above the middle one, which rounds the tassel.
            cairo_line_to(k, x + 0.045 * r * i, y + 1.86 * r - 0.012 * r * i * i);
        }
        cairo_stroke(k);
    });
    c.fill(threads, Tint(0xf0b040));
    c.fill(c.box(x - 0.03f * r, y + high, 0.06f * r, 0.3f * r), Tint(0xf0b040));
    c.raise(c.circle(x, y + 1.17f * r, 0.10f * r), {.ramp = gold, .bevel = 2, .light = 0.6f, .shine = 0.5f});
    const Mask silk = c.ellipse(x, y, r, high);
    Canvas over(int(c.w()), int(c.h()), c.detail());
    over.paint([&](float px, float py) {
        const float dx = (px - x) / r, dy = (py - y) / high, far = std::min(1.f, dx * dx + dy * dy);
        // `rib` is the place across the silk at this height, from -1 to 1, and `fold` the angle
        // around the lantern. The lower bound avoids dividing by nothing at the poles and the
        // clamp keeps asin in its range, also for points outside the silk.
        const float rib = dx / std::sqrt(std::max(0.02f, 1 - dy * dy)), fold = std::asin(std::clamp(rib, -1.f, 1.f));
        // Dark seams at every 30 degrees of `fold`. Seen from the front they lie at 0, 0.5, 0.87
        // and 1 of the half width, closer towards the edge, which makes the silk look round.
        const float seam = std::pow(std::abs(std::cos(fold * 6)), 14.f),
                    candle = std::exp(-2.6f * (dx * dx + (dy - 0.25f) * (dy - 0.25f)));
        const Tint red = mix(Tint(0xe82818), Tint(0x7c0810), std::pow(far, 1.4f));
        return mix(mix(red, Tint(0xff8a3c), 0.62f * candle), Tint(0x6a0608), 0.38f * seam);
    });
    over.keep(silk);
    c.add(over);
    for (const float end : {-1.f, 1.f}) {
        const float wide = 0.46f * r, thick = 0.17f * r;
        c.raise(c.box(x - wide, y + end * high * 0.94f - thick / 2, 2 * wide, thick, thick / 3),
                {.ramp = gold, .bevel = 2, .light = 0.58f, .shine = 0.5f});
    }
    const Mask sign = doubleJoy(c, x, y, 0.92f * r);
    c.shadow(sign, 1.5f, 0, 0.8f, 0.6f, Tint(0x4a0404));
    c.fade(sign, Tint(0xfff2b0), Tint(0xffc648));
}

/// Two are wed before it: the full moon over roofs, lanterns with the sign of joy to both sides.
Painted weddingNight(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h(), x0 = w / 2, y0 = h * 0.44f, r = h * 0.39f;
    // Painted from back to front: sky, stars, moon, towers, mist, lanterns. Each step covers the
    // ones before it, so their order decides what stands in front.
    c.paint([&](float x, float y) {
        const float cloud = layeredNoise(x / 90, y / 26, 5, 320);
        const Tint sky = mix(Tint(0x3c0614), Tint(0xb8321c), std::clamp(1.05f * y / h + 0.28f * cloud, 0.f, 1.f));
        return mix(sky, Tint(0xf0a048), std::clamp(0.9f * cloud + 0.55f * y / h - 0.35f, 0.f, 0.45f));
    });
    for (int i = 0; i < 70; ++i)
        c.spot(w * dice(uint32_t(i)), h * 0.6f * dice(uint32_t(i) + 500), 0.8f + dice(uint32_t(i) + 900),
               Tint(0xffe6b0, 0.6f));
    c.spot(x0, y0, r * 2.5f, Tint(0xffb050, 0.55f)), c.spot(x0, y0, r * 1.5f, Tint(0xffe0a0, 0.5f));
    c.fade(c.circle(x0, y0, r), Tint(0xfffbe4), Tint(0xffd888));
    c.paint([&](float x, float y) {  // its seas
        const float dx = (x - x0) / r, dy = (y - y0) / r, far = dx * dx + dy * dy;
        // The same noise and seed as in the milky way, so both moons show the same face.
        const float seas = std::clamp(0.9f * layeredNoise(dx * 1.6f + 3, dy * 1.6f, 4, 313) + 0.10f, 0.f, 0.5f);
        return Tint(0xd89848, far >= 1 ? 0 : (seas * 0.6f + 0.2f * far * far) * std::min(1.f, 8 * (1 - far)));
    });
    // Mirrored pairs that leave the middle free below the moon. The first entry names the tuple,
    // which gives the braces after it their type. Widths are meant for a height of 240 and grow
    // with it.
    for (const auto& [at, wide, tiers] : {std::tuple{0.05f, 74.f, 2},
                                          {0.20f, 58.f, 3},
                                          {0.345f, 66.f, 1},
                                          {0.655f, 66.f, 1},
                                          {0.80f, 58.f, 3},
                                          {0.95f, 74.f, 2}}) {
        const float x = w * at, size = wide * h / 240;
        c.fade(c.shape([&](cairo_t* k) { tower(k, x, h * 0.98f, size, tiers); }), Tint(0x64141c), Tint(0x2c0810));
        float step = size, base = h * 0.98f;
        // Climbs the storeys to light their windows: `base` rises by the old width before the
        // width shrinks. From a size of 58 the second floor lies 35.4 higher and is 45.2 wide.
        // These ratios have to agree with what tower() draws.
        for (int floor = 0; floor < tiers; ++floor, base -= step * 0.61f, step *= 0.78f)
            for (const float pane : {-0.22f, 0.f, 0.22f}) {
                c.spot(x + pane * step, base - step * 0.16f, step * 0.2f, Tint(0xff8a30, 0.4f));
                c.fill(c.box(x + pane * step - step * 0.06f, base - step * 0.25f, step * 0.12f, step * 0.17f),
                       Tint(0xffc868));
            }
    }
    // Laid after the towers, so it veils their feet; it thickens from about 0.86 h down and stays
    // a little transparent even at its densest.
    c.paint([&](float x, float y) {  // mist lies between them
        const float cloud = layeredNoise(x / 60, y / 20, 5, 321);
        return mix(Tint(0x8a2018), Tint(0xf0a860), std::clamp(0.4f + cloud, 0.f, 1.f))
            .with(std::clamp(4 * (y / h - 0.86f) + 0.7f * cloud, 0.f, 0.85f));
    });
    // The smaller pair hangs higher and nearer the middle, the larger one lower and further out,
    // which gives depth.
    for (const float side : {-1.f, 1.f}) {
        weddingLantern(c, x0 + side * w * 0.255f, h * 0.165f, h * 0.085f);
        weddingLantern(c, x0 + side * w * 0.385f, h * 0.36f, h * 0.165f);
    }
    return {c.finished(), {}};
}

Painted heart(const Entry& e) {
    Canvas c(e.w, e.h, 3);
    const float w = c.w(), h = c.h();
    const Mask shape = c.shape([&](cairo_t* k) {
        // Starts at the lower tip, and the right half mirrors the left around 0.5 w. A change to
        // one side needs its counterpart on the other, such as 0.28 and 0.72.
        cairo_move_to(k, w * 0.5, h * 0.90);
        cairo_curve_to(k, w * 0.02, h * 0.56, w * 0.04, h * 0.12, w * 0.28, h * 0.12);
        cairo_curve_to(k, w * 0.42, h * 0.12, w * 0.50, h * 0.24, w * 0.5, h * 0.30);
        cairo_curve_to(k, w * 0.50, h * 0.24, w * 0.58, h * 0.12, w * 0.72, h * 0.12);
        cairo_curve_to(k, w * 0.96, h * 0.12, w * 0.98, h * 0.56, w * 0.5, h * 0.90);
        cairo_fill(k);
    });
    c.raise(shape, {.ramp = ruby, .bevel = 5, .swell = 0.5f, .light = 0.66f, .shine = 0.6f});
    return {c.finished(), {}};
}

}  // namespace

// Ties the name of each kind to the function that paints it. The painters above are local to this
// file, so a new one can be reached from outside only once it has its row here.
KindTable festiveKinds() {
    return {{"petal", petal},       {"banquet", banquet},      {"dish", dish},   {"spoon", spoon},
            {"milkyway", milkyway}, {"magpies", magpieBridge}, {"heart", heart}, {"weddingnight", weddingNight}};
}

}  // namespace art
