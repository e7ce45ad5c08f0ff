// What fairs bring onto the table and into the sky.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/studio/Dishes.h"
#include "art/sheets/studio/Props.h"

namespace art::studio {

// Outer and inner walls are two turned profiles, to which three legs and two ears are added. The
// feet end at height 0 and the rim tops out at 0.92. feast() lays its broth by these measures, so
// changed walls need a changed broth.
Body cauldron(Colour metal) {
    Body b;
    const Stuff bronze = {{0.86f * metal.r, 0.75f * metal.g, 0.80f * metal.b}, 0.28f, true}, bright{metal, 0.18f, true},
                inlay{{0.30f, 0.18f, 0.10f}, 0.4f, true};
    // the cauldron
    b.lathe({},
            {{0.02f, 0.30f},
             {0.24f, 0.31f},
             {0.42f, 0.38f},
             {0.52f, 0.54f},
             {0.50f, 0.72f},
             {0.47f, 0.80f},
             {0.50f, 0.85f},
             {0.56f, 0.87f},
             {0.56f, 0.91f},
             {0.50f, 0.92f},
             {0.46f, 0.88f},
             {0.45f, 0.74f}},
            [=](float u, float v) {
                // Stretches v from 0.36 to 0.52 onto 0 to 1, the range the fret is drawn in; v =
                // 0.44 gives 0.5.
                const float band = (v - 0.36f) / 0.16f;
                Stuff s = v > 0.62f ? bright : bronze;
                if (band > 0 && band < 1) {
                    const bool on = fret(u, band, 18);
                    // The whole Stuff is replaced here, so the height must be set after it.
                    s = on ? bright : inlay;
                    s.height = on ? 0.012f : 0;
                }
                // leaves hang from it, raised along their edges and hearts
                const float down = (0.352f - v) / 0.14f, aside = 2 * std::abs(std::remainder(16 * u, 1.f)),
                            within = 0.94f * (1 - down * down) - aside;
                // Sixteen leaves hang around the belly, from v = 0.352 down to 0.212, so they end
                // just short of the fret. `within` is positive inside an outline that narrows to a
                // point at down = 1. Halfway down it is 0.705 - aside: the raised edge lies at
                // aside 0.545 to 0.705, the heart below 0.285, and what is between stays flat.
                if (down > 0 && down < 1 && ((within > 0 && within < 0.16f) || within > 0.42f))
                    s = bright, s.height = 0.008f;
                return s;
            });
    // The inner bowl starts at 0.452 and 0.75, a little outside and above the end of the outer
    // profile at 0.45 and 0.74, so that no gap shows where they meet.
    b.lathe({}, {{0.452f, 0.75f}, {0.42f, 0.62f}, {0.28f, 0.51f}, {0, 0.48f}}, all(bronze));
    for (int i = 0; i < 3; ++i) {
        // The legs stand at 90, 210 and 330 degrees, all turned by 0.3. The ears below carry the
        // same 0.3 in their own angles: -30 degrees is above the last leg, 150 is opposite. Change
        // both together.
        const float a = pi * (0.5f + 2.f * float(i) / 3) + 0.3f;
        const Vec out{std::cos(a), 0, std::sin(a)};
        // Each leg is 0.120 thick in radius at both ends and 0.065 at its thinnest, which the
        // power moves from the middle to about v = 0.59, nearer the foot.
        b.tube(
            {out * 0.33f + Vec{0, 0.46f, 0}, out * 0.43f + Vec{0, 0.31f, 0}, out * 0.42f + Vec{0, 0.13f, 0},
             out * 0.43f + Vec{0, 0, 0}},
            [](float v) { return 0.120f - 0.055f * std::sin(pi * std::pow(v, 1.3f)); }, all(bronze));
    }
    // its ears stand on the rim and bend with it, one of them above a leg
    const std::vector<Vec> arch = {{-0.135f, 0, 0},     {-0.148f, 0.10f, 0}, {-0.145f, 0.20f, 0}, {-0.085f, 0.255f, 0},
                                   {0.085f, 0.255f, 0}, {0.145f, 0.20f, 0},  {0.148f, 0.10f, 0},  {0.135f, 0, 0}};
    // Each ear is a bar swept along the arch, first laid out flat, then wrapped around the rim.
    // Its inlaid lines run at u = 0.25 and 0.75, the middles of its outer and inner face.
    for (const float around : {pi / 6 * -1 + 0.3f, pi / 6 * 5 + 0.3f})
        b.sheet(
            32, 72,
            [&](float u, float v) {
                // A power below 1 pushes a round section toward a square: at 45 degrees 0.707
                // becomes about 0.86. The power is taken of the absolute value and the sign put
                // back, as a negative number to a broken power is not a number.
                const auto squared = [](float k) { return std::copysign(std::pow(std::abs(k), 0.45f), k); };
                // The direction along the arch, from two points close on either side. The clamps
                // keep both within 0 to 1, so at the ends the difference is one-sided.
                const Vec p = curveAt(arch, v),
                          ahead = (curveAt(arch, std::min(1.f, v + 0.01f)) - curveAt(arch, std::max(0.f, v - 0.01f)))
                                      .unit();
                const float wide = 0.042f * squared(std::cos(2 * pi * u)),
                            deep = 0.036f * squared(std::sin(2 * pi * u));
                // `wide` goes across the bar in the plane of the arch, `deep` away from the axis.
                // Dividing by 0.53 turns a length along the rim into an angle: the arch's 0.135 to
                // each side is about 0.25, or 15 degrees. The square of y leans the ear outward as
                // it rises.
                const float y = p.y + ahead.x * wide, r = 0.53f + deep + 0.25f * y * y,
                            a = around + (p.x - ahead.y * wide) / 0.53f;
                return Vec{r * std::cos(a), 0.89f + y, r * std::sin(a)};
            },
            [=](float u, float) { return std::abs(std::remainder(u - 0.25f, 0.5f)) < 0.018f ? inlay : bright; });
    return b;
}

namespace {

constexpr Colour kBlack{0.035f, 0.022f, 0.020f}, kRed{0.62f, 0.045f, 0.030f};

/// Of lacquer, red within and black without, its rim gilded; `wide` across, on a foot `high` above the table.
Body platter(float wide, float high = 0) {
    Body b;
    const float r = wide / 2;
    // With a foot, the two middle points draw in to a stem; for high = 0.34 it runs from 0.166 to
    // 0.302. The floor's middle lies at 0.07 + high, and what feast() puts on it starts 0.01 above
    // that.
    b.lathe({},
            {{0, 0},
             {0.46f * r, 0},
             {(high > 0 ? 0.20f : 0.50f) * r, 0.03f + 0.4f * high},
             {(high > 0 ? 0.24f : 0.56f) * r, 0.03f + 0.8f * high},
             {0.86f * r, 0.06f + high},
             {r, 0.12f + high},
             {0.97f * r, 0.13f + high},
             {0.84f * r, 0.085f + high},
             {0, 0.07f + high}},
            [](float u, float v) {
                // The gilded rim is tested first, so it covers v = 0.72, where black changes to
                // red. Gaps in the fret fall through to black.
                if (v > 0.68f && v < 0.78f) return gold(1, 0.18f);
                const float band = (v - 0.52f) / 0.14f;
                if (band > 0 && band < 1 && fret(u, band, 24)) return gold(0.9f, 0.25f);
                return Stuff{v < 0.72f ? kBlack : kRed, 0.07f};
            });
    return b;
}

/// Of a goose that was turned over the coals for hours: dark where the fire came near, glazed with honey.
Body roast() {
    Body b;
    const Skin skin = [](float u, float v) {
        // Taking the noise at the cosine of the angle gives the same value at u = 0 and u = 1, so
        // the burnt patches close around the body without a seam.
        const float burnt = 0.5f + 0.9f * layeredNoise(7 * std::cos(2 * pi * u) + 9, 9 * v + 3, 4, 301),
                    pore = layeredNoise(60 * u, 40 * v, 2, 302);
        Stuff s{mixed({0.86f, 0.36f, 0.06f}, {0.30f, 0.075f, 0.015f}, std::clamp(burnt + 0.3f * pore, 0.f, 1.f)),
                0.16f};
        // Sets the height first, then returns the whole Stuff, by the comma.
        return s.height = 0.006f * pore, s;
    };
    b.sheet(
        60, 60,
        [](float u, float v) {  // its breast to the right
            // The sine's argument stays between 0.03 and 0.97 of pi, so it is never negative under
            // the power, and both ends keep some width: `full` is about 0.23 at v = 0. The keel
            // swells only the upper side, by 0.16 at the top but only 0.02 at 45 degrees from it.
            const float a = 2 * pi * u, full = std::pow(std::sin(pi * (0.03f + 0.94f * v)), 0.62f),
                        r = 0.30f * full * (0.72f + 0.42f * v),
                        keel = 1 + 0.16f * std::pow(std::max(0.f, std::sin(a)), 6.f);
            return Vec{-0.50f + 1.02f * v, 0.31f + 0.10f * v + 0.94f * r * keel * std::sin(a), 1.08f * r * std::cos(a)};
        },
        skin);
    for (const float k : {-1.f, 1.f}) {
        // The radius grows from 0.115 to about 0.156 at v = 0.225, where the min takes hold, then
        // thins to 0.030 at the tied end.
        b.tube(  // legs, drawn up and tied
            {{0.10f, 0.34f, 0.25f * k},
             {-0.12f, 0.30f, 0.33f * k},
             {-0.40f, 0.40f, 0.24f * k},
             {-0.66f, 0.52f, 0.10f * k}},
            [](float v) { return 0.155f * std::pow(1 - v, 0.8f) * std::min(1.f, 0.55f + 2 * v) + 0.030f; }, skin, 24);
        b.ball({-0.69f, 0.54f, 0.09f * k}, {0.045f, 0.040f, 0.040f}, all({{0.92f, 0.84f, 0.66f}, 0.4f}));
        b.tube(  // wings, folded
            {{0.40f, 0.46f, 0.27f * k},
             {0.16f, 0.36f, 0.37f * k},
             {0.36f, 0.28f, 0.37f * k},
             {0.52f, 0.30f, 0.28f * k}},
            [](float v) { return 0.062f * (1 - 0.5f * v); }, skin, 18);
    }
    b.lathe({-0.60f, 0.48f, 0}, {{0.10f, -0.015f}, {0.125f, 0}, {0.10f, 0.015f}}, all({{0.78f, 0.05f, 0.03f}, 0.5f}));
    return b;
}

/// A carp, braised whole, under leeks and peppers.
Body carp() {
    Body b;
    const auto half = [](float v) {
        // Half the width of the body. The min stops the narrowing from v = 0.956 on, which leaves
        // about 0.08 at the end, wide enough to take the root of the tail, 0.05 to each side.
        return 0.25f * std::pow(std::sin(pi * std::min(0.93f, 0.07f + 0.90f * v)), 0.75f);
    };
    b.sheet(
        60, 90,
        [=](float u, float v) {  // on its side, its head to the left, bent as it was in the pan
            const float a = 2 * pi * u, h = half(v), bend = 0.10f * std::sin(pi * v);
            return Vec{-0.66f + 1.16f * v, 0.10f + 0.52f * h * std::sin(a), h * std::cos(a) + bend};
        },
        [](float u, float v) {
            const Colour sauce{0.42f, 0.12f, 0.02f}, flesh{0.98f, 0.72f, 0.38f}, skin{0.80f, 0.36f, 0.08f};
            // Bare skin shows in a line at v = 0.235, behind the head; 0.1 away from it the sauce
            // has reached its full 0.8.
            if (v < 0.24f) return Stuff{mixed(skin, sauce, std::clamp(8 * std::abs(v - 0.235f), 0.f, 0.8f)), 0.14f};
            // Cuts lie where 6v plus the cosine term is near a whole number, so they slant around
            // the side. At u = 0.25 the cosine is 0 and they fall at v = 1/3, 1/2 and 2/3. They
            // come before the scales, which therefore stop at them.
            const float cut = std::abs(std::remainder(6 * v + 2.2f * std::cos(2 * pi * u), 1.f));
            if (cut < 0.10f && v > 0.30f && v < 0.78f) return Stuff{flesh, 0.3f};
            // Each row is shifted by half a scale against the last. 26 rows, an even number, keep
            // this pattern going across the seam at u = 0.
            const float row = std::floor(26 * u), scale = std::abs(std::remainder(24 * v + 0.5f * row, 1.f)),
                        along = std::abs(std::remainder(26 * u, 1.f));
            Stuff s{mixed(skin, sauce, std::clamp(2.4f * scale * scale + along * along, 0.f, 1.f)), 0.12f};
            return s.height = 0.008f * (0.5f - scale), s;
        });
    b.sheet(  // its tail
        20, 16,
        [](float u, float v) {
            // k runs from -1 to 1 across the tail. The edges reach 0.36 back and the middle only
            // 0.20, which makes the fork.
            const float k = 2 * u - 1;
            return Vec{0.44f + (0.20f + 0.16f * std::abs(k)) * v, 0.12f + 0.02f * std::sin(9 * u),
                       k * (0.05f + 0.24f * v)};
        },
        [](float u, float) {
            return Stuff{Colour{0.62f, 0.22f, 0.05f} * (0.7f + 0.3f * std::cos(50 * u)), 0.2f, false, 0, 0, 0.2f};
        });
    b.ball({-0.53f, 0.17f, 0.06f}, {0.038f, 0.020f, 0.038f}, all({{0.96f, 0.94f, 0.88f}, 0.1f}));
    // The pupil's top is at 0.197 and the white's at 0.190, so it stands just out of it.
    b.ball({-0.53f, 0.187f, 0.06f}, {0.016f, 0.010f, 0.016f}, all({{0.02f, 0.02f, 0.02f}, 0.05f}));
    for (int i = 0; i < 26; ++i) {
        const float x = -0.28f + 0.56f * chance(i, 1), z = 0.10f + 0.22f * (chance(i, 2) - 0.5f),
                    turn = 6 * chance(i, 3), y = 0.235f + 0.05f * chance(i, 4);
        const Vec way{0.11f * std::cos(turn), 0, 0.11f * std::sin(turn)}, at{x, y, z};
        b.tube(
            {at - way, at + Vec{0, 0.03f, 0}, at + way}, [](float) { return 0.010f; },
            all({i % 4 ? Colour{0.36f, 0.66f, 0.16f} : Colour{0.86f, 0.08f, 0.04f}, 0.25f, false, 0, 0, 0.2f}), 8);
    }
    return b;
}

/// So many dates, fresh from the tree, heaped on a dish.
void heapFruit(Body& b, Vec at, float wide, int rings, Vec half, const Skin& skin) {
    // Rings shrink toward the top, but the last still has radius wide / rings. Each rises by 1.5
    // of half.y, less than a fruit's full height, so they sink into each other. With no rings
    // nothing is added.
    for (int ring = 0; ring < rings; ++ring) {
        const float out = wide * (1 - float(ring) / float(rings)), high = 1.5f * half.y * float(ring);
        // As many as fit side by side with a little room, and at least one, which also keeps the
        // division below from zero. The two stands of feast() get 12, 9, 6 and 3, and 5, 3 and 1.
        const int count = std::max(1, int(2 * pi * out / (2.05f * half.x)));
        for (int i = 0; i < count; ++i) {
            const float turn = 2 * pi * (float(i) + 0.5f * float(ring % 2)) / float(count);
            Body one;
            one.ball({}, half, skin);
            b.add(one,
                  Place::of(at + Vec{out * std::cos(turn), half.y + high, out * std::sin(turn)}, 1, 6 * chance(i, ring),
                            0.5f * (chance(i, ring + 7) - 0.5f), 0.8f * (chance(i, ring + 9) - 0.5f)));
        }
    }
}

/// Three legs, a spout and two little posts: out of these they drank.
Body jue() {
    Body b;
    const Stuff bronze = gold(1, 0.3f), dark{{0.50f, 0.28f, 0.12f}, 0.4f, true};
    b.sheet(
        48, 24,
        [](float u, float v) {
            // `lip` is close to 0 until near the rim, then draws the cup out, further toward
            // positive x, where the spout is: about 0.29 against 0.24. The two factors meet
            // without a step, since x is 0 where they change.
            const float a = 2 * pi * u, x = std::cos(a), lip = std::pow(v, 3.f),
                        r = 0.12f * std::sin(pi / 2 * std::min(1.f, 0.1f + 1.6f * v)) * (1 + 0.16f * lip);
            return Vec{x * r * (1 + lip * (x > 0 ? 1.1f : 0.7f)), 0.16f + 0.26f * v + 0.07f * lip * x * x,
                       std::sin(a) * r};
        },
        [=](float u, float v) {
            const float band = (v - 0.35f) / 0.25f;
            return band > 0 && band < 1 && !fret(u, band, 9) ? dark : bronze;
        });
    for (int i = 0; i < 3; ++i) {
        const float a = 2 * pi * float(i) / 3 + 0.5f, x = std::cos(a), z = std::sin(a);
        b.tube(
            {{0.08f * x, 0.20f, 0.08f * z}, {0.11f * x, 0.10f, 0.11f * z}, {0.15f * x, 0, 0.15f * z}},
            [](float v) { return 0.024f - 0.012f * v; }, all(bronze), 10);
    }
    for (const float k : {-1.f, 1.f}) {
        b.tube(
            {{0.05f, 0.40f, 0.11f * k}, {0.05f, 0.54f, 0.12f * k}}, [](float) { return 0.011f; }, all(bronze), 8);
        b.ball({0.05f, 0.55f, 0.12f * k}, {0.032f, 0.024f, 0.032f}, all(bronze));
    }
    return b;
}

/// A bowl of oil on a tall foot of bronze, lit.
Body lampStand() {
    Body b;
    const Stuff bronze{{0.72f, 0.44f, 0.20f}, 0.25f, true};
    b.lathe({},
            {{0, 0},
             {0.22f, 0},
             {0.20f, 0.04f},
             {0.05f, 0.10f},
             {0.035f, 0.40f},
             {0.06f, 0.44f},
             {0.035f, 0.48f},
             {0.035f, 0.86f},
             {0.19f, 0.92f},
             {0.20f, 0.99f},
             {0.18f, 0.98f},
             {0, 0.94f}},
            all(bronze));
    // The flame's foot at 0.96 is below the bowl's rim at 0.99, so it seems to rise out of the
    // oil.
    b.lathe({0, 0.96f, 0}, {{0, 0}, {0.045f, 0.03f}, {0.055f, 0.08f}, {0.03f, 0.16f}, {0, 0.27f}},
            all({{1, 0.72f, 0.30f}, 1, false, 7}));
    return b;
}

}  // namespace

Body feast() {
    Body b;
    b.add(cauldron({0.86f, 0.54f, 0.26f}), Place::of({0, 0, -0.30f}, 1, 0.3f));
    // Must follow the cauldron's place and size above. At height 0.81 the wall is about 0.455 from
    // the axis, so the broth's edge at 0.46 runs into it and leaves no gap.
    const Vec broth{0, 0.81f, -0.30f};
    b.lathe(broth, {{0, 0.02f}, {0.25f, 0.015f}, {0.46f, 0}}, [](float u, float v) {
        const float oil = std::sin(31 * u + 9 * v) * std::sin(23 * v * v);
        return Stuff{mixed({0.62f, 0.15f, 0.03f}, {0.92f, 0.42f, 0.08f}, 0.5f + 0.5f * oil), 0.04f};
    });
    for (int i = 0; i < 60; ++i) {  // ribs of a lamb, leek and mushrooms
        // The root spreads the pieces evenly over the area: a draw of 0.25 lands at 0.20, half of
        // the way out. Those nearer the middle lie higher.
        const float turn = 2 * pi * chance(i, 1), far = 0.40f * std::sqrt(chance(i, 2)),
                    r = 0.055f + 0.03f * chance(i, 3);
        const Vec at = broth + Vec{far * std::cos(turn), 0.03f + 0.05f * (1 - far), far * std::sin(turn)};
        static const Colour kinds[] = {
            {0.46f, 0.15f, 0.05f}, {0.62f, 0.26f, 0.10f}, {0.28f, 0.52f, 0.10f}, {0.88f, 0.74f, 0.50f}};
        const int kind = i % 4;
        // Kind 2 is made thin and flat as leek, so the green must stay third in `kinds`.
        b.ball(at, kind == 2 ? Vec{r, 0.014f, r * 0.35f} : Vec{r * 1.5f, r * 0.8f, r},
               all({kinds[kind], 0.2f, false, 0, 0, 0.1f}));
    }
    // `size` and `around` apply to the food alone; the platter is already built to its width. The
    // lift of 0.08 + high must fit the floor of platter().
    const auto serve = [&](const Body& what, Vec at, float size, float around, float wide, float high = 0) {
        b.add(platter(wide, high), Place::of(at));
        b.add(what, Place::of(at + Vec{0, 0.08f + high, 0}, size, around));
    };
    serve(roast(), {1.12f, 0, 0.42f}, 0.80f, 0.35f, 1.30f);
    serve(carp(), {-1.12f, 0, 0.42f}, 0.86f, 0.12f, 1.30f);
    serve(dish("prawns"), {0, 0, 0.98f}, 0.30f, 0, 0.78f);
    serve(dish("dumplings"), {-2.08f, 0, 0.10f}, 0.38f, 0.2f, 0.98f);
    serve(dish("meatballs"), {2.16f, 0, 0.16f}, 0.36f, 0, 0.92f);
    const auto stand = [&](Vec at, float wide, int rings, Vec half, const Skin& skin) {
        b.add(platter(0.80f, 0.34f), Place::of(at));
        // 0.42 is the platter's 0.34 and the same lift of 0.08 as in `serve`.
        heapFruit(b, at + Vec{0, 0.42f, 0}, wide, rings, half, skin);
    };
    stand({1.02f, 0, -0.62f}, 0.27f, 4, {0.065f, 0.050f, 0.050f}, [](float u, float v) {
        return Stuff{mixed({0.34f, 0.02f, 0.01f}, {0.62f, 0.10f, 0.03f}, 0.5f + 0.5f * std::sin(5 * u + 4 * v)), 0.10f};
    });
    stand({-1.02f, 0, -0.62f}, 0.22f, 3, {0.125f, 0.125f, 0.125f}, [](float u, float v) {
        return Stuff{mixed({0.98f, 0.74f, 0.40f}, {0.86f, 0.20f, 0.18f},
                           std::clamp(1.3f * v - 0.2f + 0.3f * std::sin(2 * pi * u), 0.f, 1.f)),
                     0.45f,
                     false,
                     0,
                     0,
                     0.15f};
    });
    for (const float k : {-1.f, 1.f}) {
        b.add(lampStand(), Place::of({2.05f * k, 0, -1.15f}, 1.15f));
        // The spout points along x, so a mirrored cup needs about pi less the other's angle: 0.3
        // goes with 2.8, and 0.8 below with 2.3.
        b.add(jue(), Place::of({0.56f * k, 0, 0.72f}, 0.95f, k > 0 ? 0.3f : 2.8f));
        b.add(jue(), Place::of({1.78f * k, 0, 0.80f}, 0.95f, k > 0 ? 0.8f : 2.3f));
    }
    return b;
}

Body hareLantern() {
    Body b;
    const auto paper = [](float glow) {
        // Copies `glow`, as the returned skin outlives the call that made it.
        return [=](float u, float v) {  // light shows between its ribs
            // The distance to the nearest of 14 ribs around and 7 along, in parts of their
            // spacing. Paper between them glows at 0.45 of `glow` at the ends and 0.90 in the
            // middle, wires at a steady 0.10.
            const float rib = std::min(std::abs(std::remainder(u * 14, 1.f)), std::abs(std::remainder(v * 7, 1.f)));
            const bool wire = rib < 0.035f;
            return Stuff{wire ? Colour{0.86f, 0.48f, 0.22f} : Colour{1.0f, 0.80f, 0.54f}, 0.9f, false,
                         wire ? 0.10f : glow * (0.45f + 0.45f * std::sin(pi * v))};
        };
    };
    const Stuff red{{0.86f, 0.08f, 0.07f}, 0.25f};
    b.ball({0, 0.58f, 0}, {0.62f, 0.42f, 0.38f}, paper(0.95f));
    b.ball({0.62f, 0.86f, 0}, {0.31f, 0.27f, 0.26f}, paper(1.1f));
    b.ball({-0.64f, 0.66f, 0}, {0.15f, 0.15f, 0.15f}, paper(0.8f));
    for (const float k : {-1.f, 1.f}) {
        b.sheet(
            22, 26,
            [=](float u, float v) {  // ears, laid back a little
                // Widest at about v = 0.43, nearly a point at the tip. The max keeps a sine
                // rounded below 0 from going into the power.
                const float half = 0.105f *
                                   std::pow(std::max(0.f, std::sin(pi * std::min(0.995f, 0.12f + 0.88f * v))), 0.7f),
                            a = 2 * pi * u;
                return Vec{0.55f - 0.42f * v + half * std::cos(a), 1.06f + 0.66f * v - 0.10f * v * v,
                           k * (0.11f + 0.12f * v) + 0.4f * half * std::sin(a)};
            },
            [=](float u, float v) {
                // The pink inside is centred on u = 0.02 and so crosses the seam: u below 0.18 is
                // caught by the first test, the rest of it, above 0.86, by the second.
                return std::abs(u - 0.02f) < 0.16f || u > 0.86f
                           ? Stuff{{1, 0.52f, 0.52f}, 0.8f, false, 0.5f}
                           : Stuff{{1, 0.82f, 0.58f}, 0.9f, false, 0.7f - 0.2f * v};
            });
        b.ball({0.76f, 0.92f, 0.205f * k}, {0.052f, 0.060f, 0.035f}, all({{0.75f, 0.02f, 0.02f}, 0.03f, false, 0.3f}));
        b.ball({0.70f, 0.79f, 0.235f * k}, {0.065f, 0.045f, 0.03f}, all({{1, 0.48f, 0.44f}, 0.8f, false, 0.5f}));
        for (const float x : {-0.36f, 0.40f}) {
            Body wheel;
            wheel.sheet(
                40, 14,
                [](float u, float v) {
                    const float a = 2 * pi * u, c = 2 * pi * v;
                    return Vec{(0.15f + 0.03f * std::cos(c)) * std::cos(a), (0.15f + 0.03f * std::cos(c)) * std::sin(a),
                               0.03f * std::sin(c)};
                },
                all(red));
            // Each tube goes right through the hub, so three at steps of 60 degrees make six
            // spokes.
            for (int i = 0; i < 3; ++i)
                wheel.tube(
                    {{0.15f * std::cos(float(i) * pi / 3), 0.15f * std::sin(float(i) * pi / 3), 0},
                     {-0.15f * std::cos(float(i) * pi / 3), -0.15f * std::sin(float(i) * pi / 3), 0}},
                    [](float) { return 0.016f; }, all(gold()), 8);
            wheel.ball({}, {0.045f, 0.045f, 0.045f}, all(gold()));
            // The wheel's outer radius is 0.15 + 0.03, so with its middle at 0.18 it just touches
            // the table. Change them together.
            b.add(wheel, Place{{x, 0.18f, 0.34f * k}});
        }
    }
    b.ball({0.92f, 0.86f, 0}, {0.035f, 0.03f, 0.04f}, all({{0.95f, 0.35f, 0.36f}, 0.4f}));
    b.box({0.02f, 0.20f, 0}, {0.56f, 0.035f, 0.26f}, 0.02f, all(red));
    // a ribbon around its neck
    b.sheet(
        60, 8,
        [](float u, float v) {
            // Adding the sine to x as well tilts the ring: its top lies 0.26 further forward than
            // its bottom.
            const float a = 2 * pi * u, r = 0.275f + 0.03f * std::sin(pi * v);
            return Vec{0.40f + 0.08f * (v - 0.5f) + 0.13f * std::sin(a), 0.80f + r * std::sin(a),
                       r * 0.92f * std::cos(a)};
        },
        all(red));
    b.ball({0.56f, 0.60f, 0.12f}, {0.06f, 0.06f, 0.06f}, all(gold()));
    return b;
}

}  // namespace art::studio
