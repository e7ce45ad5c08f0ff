/*
 * Builds the treasures, flowers and festive things of the studio. A shape is mostly a function
 * from u and v, both 0 to 1, to a point, with a second function that gives the surface at the same
 * u and v; so a pattern and the form below it must use the same divisions. Larger pieces make a
 * small Body once and add it many times at different places, as the heap does with coins and the
 * bouquet with roses. Variety comes from numbered random draws. Between calls nothing is kept but
 * constant tables.
 */
#include "art/sheets/studio/Props.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/paint/Curves.h"

namespace art::studio {
namespace {

// Something that already lies in the heap: the place where it rests, and its full width; restsAt
// halves the sum of two widths to find where they touch.
struct Dropped {
    Vec at;
    float reach;
};

/// Falls until it lies on what fell before.
float restsAt(const std::vector<Dropped>& heap, float x, float z, float reach, float high) {
    // The floor. With nothing below, this is the answer.
    float y = 0;
    for (const Dropped& d : heap) {
        // Far is 0 when one lies right over the other and 1 where they just touch. Depth counts
        // 1.25 times, because the things are narrower that way. For two coins of reach 0.7 that
        // lie 0.35 apart in x, far is 0.5 and the upper one is raised by 0.05 * 0.866 = 0.043.
        const float far = std::hypot(d.at.x - x, (d.at.z - z) * 1.25f) / (0.5f * (d.reach + reach));
        // The highest support wins and the rest are not added up. The test also keeps the root
        // from a negative number.
        if (far < 1) y = std::max(y, d.at.y + high * std::sqrt(1 - far * far));
    }
    return y;
}

}  // namespace

Body ingot() {
    // Half a cross-section as distance from the middle, height, and a weight for how much the boat
    // shape acts there. It runs from the middle of the bottom up the outer wall, over the rim and
    // to the top of the dome; as both ends have distance 0, the body is closed.
    static const std::vector<Vec> profile = {
        {0, 0, 0},         {0.20f, 0, 0},      {0.27f, 0.04f, 0},     {0.36f, 0.16f, 0}, {0.45f, 0.26f, 1},
        {0.47f, 0.29f, 1}, {0.44f, 0.29f, 1},  {0.33f, 0.23f, 0.35f}, {0.27f, 0.24f, 0}, {0.25f, 0.32f, 0},
        {0.19f, 0.41f, 0}, {0.10f, 0.455f, 0}, {0, 0.465f, 0}};
    Body b;
    b.sheet(
        48, 40,
        [](float u, float v) {
            // The cube is near 1 only at the two long ends, so only these rise. At the rim point
            // 0.47, 0.29 with weight 1 the end comes to x 0.611 and y 0.53, while the long side
            // stays at y 0.29 and z 0.31.
            const float x = std::cos(2 * pi * u), z = std::sin(2 * pi * u), end = std::pow(std::abs(x), 3.f);
            const Vec p = along(profile, v);
            return Vec{x * p.x * (1.08f + 0.22f * p.z), p.y + 0.24f * end * p.z, z * p.x * (0.66f + 0.1f * (1 - p.z))};
        },
        all(gold()));
    return b;
}

Body coin() {
    Body b;
    b.sheet(
        40, 10,
        [](float u, float v) {
            // The distance to the edge of a square hole in this direction: 0.10 straight along an
            // axis, 0.141 toward a corner. The larger of the two parts is at least 0.707, so the
            // division cannot fail.
            const float x = std::cos(2 * pi * u), z = std::sin(2 * pi * u),
                        hole = 0.10f / std::max(std::abs(x), std::abs(z));
            // The first number is no distance but a share of the way from the hole, 0, to the rim,
            // 1. The face is raised to 0.06 next to both edges and lies at 0.04 between them.
            static const std::vector<Vec> profile = {{0, 0.01f, 0},     {0, 0.05f, 0},     {0.14f, 0.06f, 0},
                                                     {0.16f, 0.04f, 0}, {0.80f, 0.04f, 0}, {0.84f, 0.06f, 0},
                                                     {0.98f, 0.06f, 0}, {1, 0.04f, 0},     {1, 0.01f, 0},
                                                     {0.98f, 0, 0},     {0, 0, 0}};
            const Vec p = along(profile, v);
            // Blends from the square to the circle of 0.36, so that each ring between them is a
            // mixture of both.
            const float far = std::lerp(hole, 0.36f, p.x);
            return Vec{x * far, p.y, z * far};
        },
        all(gold(0.95f, 0.22f)));
    return b;
}

// The coins must fall first, since the ingots come to rest on them and on one another. Counts of 0
// leave that kind out.
Body hoard(int ingots, int coins, float wide, uint32_t seed) {
    Body heap;
    const Body boat = ingot(), money = coin();
    std::vector<Dropped> fallen;
    // Each use has its own second number, so that place, turn and tilt don't depend on one
    // another. Seeds lie 977 apart: with more than 977 coins or 139 ingots neighbouring seeds
    // begin to share draws. The seed must be small enough that its product with 977 fits an int.
    const auto number = [&](int i, int which) { return chance(i + int(seed) * 977, which); };
    for (int i = 0; i < coins; ++i) {  // they roll farther
        // The root spreads the coins evenly over the area; without it they would crowd in the
        // middle. The factor 0.55 below makes the heap shallower than it is wide.
        const float turn = 2 * pi * number(i, 1), far = wide * (0.15f + 1.0f * std::sqrt(number(i, 2)));
        const float x = far * std::cos(turn), z = 0.55f * far * std::sin(turn), y = restsAt(fallen, x, z, 0.7f, 0.05f);
        fallen.push_back({{x, y, z}, 0.7f});
        heap.add(money, Place::of({x, y, z}, 0.85f, 6 * number(i, 3), 0.12f * (number(i, 4) - 0.5f),
                                  y > 0 ? 0.2f * (number(i, 5) - 0.5f) : 0));
    }
    for (int i = 0; i < ingots; ++i) {  // each rolls to the lowest of some places
        // The huge start lets the first try win. During the loop at.y holds the rank and not a
        // height.
        Vec at{0, 1e9f, 0};
        for (int k = 0; k < 7; ++k) {
            const float turn = 2 * pi * number(i * 7 + k, 6),
                        far = wide * 0.85f * std::pow(number(i * 7 + k, 7), 0.85f);
            // The rank adds a price for distance to the height, so ingots pile up in the middle
            // and don't all end on the bare floor. With wide = 1, a place at height 0.21 in the
            // middle ranks 0.21 and beats the floor 0.25 away, which ranks 0.2375.
            const float x = far * std::cos(turn), z = 0.55f * far * std::sin(turn),
                        y = restsAt(fallen, x, z, 0.74f, 0.21f), rank = y + 0.95f * far / std::sqrt(wide);
            if (rank < at.y) at = {x, rank, z};
        }
        // Puts the true height back in place of the rank, before the ingot joins the heap and
        // others rest on it.
        at.y = restsAt(fallen, at.x, at.z, 0.74f, 0.21f);
        fallen.push_back({at, 0.74f});
        // One that lies on others may tip far, one on the floor hardly.
        const float tilt = at.y > 0.06f ? 0.60f : 0.10f;
        heap.add(boat, Place::of(at, 0.90f, 1.5f * (number(i, 8) - 0.5f), 0.28f + tilt * (number(i, 9) - 0.4f),
                                 tilt * (number(i, 10) - 0.5f)));
    }
    return heap;
}

Body casket(Colour lacquer, Colour silk) {
    Body b;
    const Stuff metal = gold(0.98f, 0.2f);
    const Colour dark = lacquer * 0.30f;
    const auto painted = [=](float u, float v, float columns, float rows) {  // clouds in gold between two golden lines
        // The distance to the nearest edge, scaled by columns and rows so that borders are equally
        // broad on long and short sides. With 4.2 columns, far from the other edges, u = 0.03
        // gives 0.126 and the outer gold, 0.05 gives 0.21 and the dark gap, 0.06 gives 0.252 and
        // the thin inner line.
        const float x = std::min(u, 1 - u) * columns, y = std::min(v, 1 - v) * rows;
        const float edge = std::min(x, y);
        if (edge < 0.16f) return Stuff{gold(0.98f, 0.24f)};
        if (edge > 0.24f && edge < 0.29f) return Stuff{gold(0.85f, 0.3f)};
        if (edge < 0.24f) return Stuff{dark, 0.06f};
        const float cloud = clouds(u, v, columns * 0.9f, rows * 0.9f);
        if (cloud > 0.5f) return Stuff{gold(0.92f, 0.28f)};
        return Stuff{lacquer, 0.05f};
    };
    // These are half measures: the box reaches from y 0.10 to 0.64, and that is where foot lets
    // the lid begin.
    constexpr float wide = 0.74f, deep = 0.50f, high = 0.27f;
    b.box({0, 0.10f + high, 0}, {wide, high, deep}, 0.03f, [=](float u, float v) { return painted(u, v, 4.2f, 1.7f); });
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f})
            b.box({x * (wide - 0.10f), 0.07f, z * (deep - 0.10f)}, {0.11f, 0.07f, 0.11f}, 0.03f, all(metal));
    // its lid slopes up to a flat top
    const float foot = 0.10f + 2 * high;
    // Draws four walls between two heights, drawn in by from at the bottom and by to at the top.
    // Equal values give an upright rim, different ones a slope.
    const auto lid = [&](float from, float to, float low, float top, const Skin& skin) {
        for (int side = 0; side < 4; ++side)
            b.sheet(
                12, 6,
                [&](float u, float v) {
                    // The sign of t changes from side to side so that u runs round the lid in one
                    // sense and all four walls face outward.
                    const float in = std::lerp(from, to, v), w = wide + 0.03f - in, d = deep + 0.03f - in,
                                t = 2 * u - 1, y = std::lerp(low, top, v);
                    return side == 0   ? Vec{t * w, y, d}
                           : side == 1 ? Vec{-t * w, y, -d}
                           : side == 2 ? Vec{w, y, -t * d}
                                       : Vec{-w, y, t * d};
                },
                skin);
    };
    // The fret gets the middle part of v stretched back to 0 to 1, between two plain lines of
    // metal.
    lid(0, 0, foot, foot + 0.12f, [=](float u, float v) {
        return v > 0.84f || v < 0.16f             ? Stuff{metal}
               : fret(u, (v - 0.16f) / 0.68f, 16) ? Stuff{gold(0.9f, 0.26f)}
                                                  : Stuff{dark, 0.06f};
    });
    // Starts where the rim ends. At the top its half width is 0.77 - 0.19 = 0.58, just under the
    // 0.59 of the flat box that closes it.
    lid(0, 0.19f, foot + 0.12f, foot + 0.30f, [=](float u, float v) { return painted(u, v, 3.6f, 1.1f); });
    b.box({0, foot + 0.30f, 0}, {wide - 0.15f, 0.022f, deep - 0.15f}, 0.015f,
          [=](float u, float v) { return painted(u, v, 3.4f, 2.2f); });
    // The flat box ends at foot + 0.322, so silk at this height lies barely above it.
    const float top = foot + 0.325f;
    const auto cloth = [=](float u, float v) {
        const bool flower = woven(u, v, 3, 14), hem = u < 0.10f || u > 0.90f;
        return Stuff{silk * (hem ? 0.72f : flower ? 1.12f : 0.94f), 0.42f, false, 0, 0, 0.25f};
    };
    // one band over the lid each way, a little above the lacquer
    const auto band = [&](bool lengthwise) {
        const float out = 0.014f, w = lengthwise ? wide : deep;
        // The outline of the casket from one side to the other, moved out by 0.014 so that the
        // silk does not sink into the lacquer. It repeats the 0.03 overhang of the lid and the
        // 0.15 inset of its top; if the lid changes, so must these points.
        const std::vector<Vec> way = {{w + out, 0.02f, 0},
                                      {w + out, foot, 0},
                                      {w + 0.03f + out, foot, 0},
                                      {w + 0.03f + out, foot + 0.13f, 0},
                                      {w - 0.15f, top, 0},
                                      {-w + 0.15f, top, 0},
                                      {-w - 0.03f - out, foot + 0.13f, 0},
                                      {-w - 0.03f - out, foot, 0},
                                      {-w - out, foot, 0},
                                      {-w - out, 0.02f, 0}};
        // Each straight piece gets a sheet of its own, which keeps the folds at the corners sharp.
        for (size_t i = 0; i + 1 < way.size(); ++i)
            b.sheet(
                8, 8,
                [&](float u, float v) {
                    const Vec p = mix(way[i], way[i + 1], v);
                    // The lift is 0 at both edges and 0.034 in the middle, so the band is arched
                    // across its width of 0.10.
                    const float side = 0.050f * (2 * u - 1), lift = 0.034f * std::sin(pi * u);
                    return lengthwise ? Vec{p.x, p.y + lift, side} : Vec{side, p.y + lift, p.x};
                },
                cloth);
    };
    band(true), band(false);
    // a bow: loops that stand, ends that fall over the lid
    const Vec knot{0, top + 0.07f, 0.02f};
    // A strip of silk along a smooth curve through the points of way, which must be at least two.
    // Its width goes from one end value through broad to the other.
    const auto ribbon = [&](const std::vector<Vec>& way, float from, float broad, float to, Vec across) {
        b.sheet(
            14, 48,
            [&](float u, float v) {
                const float at = v * float(way.size() - 1);
                // At v = 1 the index would point beyond the last piece; the limit keeps it there
                // with s = 1. With six points, v = 0.5 gives at = 2.5, so piece 2 at its half.
                const auto i = std::min(size_t(at), way.size() - 2);
                const auto p = [&](size_t k) { return way[std::min(k, way.size() - 1)]; };
                const float s = at - float(i);
                // The neighbours of the piece on both sides. At the ends, where there is none, the
                // end point is used twice.
                const Vec a = i ? p(i - 1) : p(0), m = p(i), n = p(i + 1), z = p(i + 2);
                // A Catmull-Rom spline: it gives m at s = 0 and n at s = 1, so the silk passes
                // through each point without a kink.
                const Vec place = (m * 2 + (n - a) * s + (a * 2 - m * 5 + n * 4 - z) * (s * s) +
                                   (m * 3 - a - n * 3 + z) * (s * s * s)) *
                                  0.5f;
                // Both halves reach broad at v = 0.5, where the sine is 1, so the width has no
                // jump although the ends differ.
                const float half =
                    v < 0.5f ? std::lerp(from, broad, std::sin(pi * v)) : std::lerp(to, broad, std::sin(pi * v));
                const float fold = 0.020f * std::sin(5 * pi * u + 4 * v) * std::sin(pi * v);
                return place + across * (half * (2 * u - 1)) + Vec{0, fold, fold};
            },
            cloth);
    };
    // To each side a loop that leaves the knot and returns to it, and an end that falls forward
    // over the edge of the lid.
    for (const float k : {-1.f, 1.f}) {
        ribbon({knot, knot + Vec{0.20f * k, 0.17f, 0.02f}, knot + Vec{0.44f * k, 0.20f, 0.03f},
                knot + Vec{0.52f * k, 0.08f, 0.05f}, knot + Vec{0.34f * k, -0.01f, 0.05f}, knot},
               0.03f, 0.052f, 0.03f, Vec{0.15f * k, 0, 1}.unit());
        ribbon({knot, knot + Vec{0.14f * k, -0.02f, 0.24f}, knot + Vec{0.22f * k, -0.10f, 0.50f},
                knot + Vec{0.27f * k, -0.34f, 0.60f}, knot + Vec{0.24f * k, -0.62f, 0.62f}},
               0.03f, 0.045f, 0.035f, Vec{1, 0, -0.2f * k}.unit());
        // The same offset as the last point of the falling end above; the tassel comes loose if
        // only one of them is changed.
        const Vec end = knot + Vec{0.24f * k, -0.62f, 0.62f};  // in a tassel
        b.ball(end, {0.05f, 0.05f, 0.05f}, all(metal));
        b.tube(
            {end, end - Vec{0, 0.09f, 0}, end - Vec{0, 0.24f, 0}}, [](float v) { return 0.030f + 0.035f * v; },
            [=](float u, float) {
                return Stuff{silk * (0.7f + 0.3f * std::abs(std::sin(30 * u))), 0.5f};
            });
    }
    b.ball(knot + Vec{0, 0.01f, 0.01f}, {0.085f, 0.07f, 0.085f}, cloth);
    return b;
}

Body crown() {
    Body b;
    const Colour red{0.72f, 0.09f, 0.07f};
    // the cushion
    b.sheet(
        80, 40,
        [](float u, float v) {
            // At v = 1 the sine can come out slightly below 0, and a broken power of that would be
            // NaN; hence the max.
            const float x = std::cos(2 * pi * u), z = std::sin(2 * pi * u), r = std::max(0.f, std::sin(pi * v)),
                        far = std::pow(r, 0.55f);
            // Is largest at u = 1/8, 3/8, 5/8 and 7/8, where it pulls the four corners out by up
            // to a tenth. In the middle of the sides it is 0, and r lets it fade above and below.
            const float corner = 1 + 0.10f * std::pow(std::abs(std::sin(4 * pi * u)), 3.f) * r;
            return Vec{squared(x, 0.55f) * far * 0.98f * corner,
                       0.21f - 0.21f * squared(std::cos(pi * v), 0.75f) - 0.03f * std::exp(-8 * (1 - v)),
                       squared(z, 0.55f) * far * 0.72f * corner};
        },
        [=](float u, float v) {
            if (std::abs(v - 0.5f) < 0.022f) return Stuff{gold(0.95f, 0.3f)};
            const float cloud = clouds(u, v, 16, 10);
            return cloud > 0.5f ? Stuff{Colour{0.95f, 0.62f, 0.22f}, 0.35f} : Stuff{red, 0.5f};
        });
    for (const float x : {-1.f, 1.f}) {
        b.ball({x * 0.90f, 0.20f, 0.66f}, {0.05f, 0.05f, 0.05f}, all(gold()));
        b.tube(
            {{x * 0.93f, 0.17f, 0.69f}, {x * 0.98f, 0.08f, 0.76f}, {x * 1.02f, 0.05f, 0.92f}},
            [](float v) { return 0.03f + 0.035f * v; },
            [](float u, float) {
                return Stuff{Colour{0.95f, 0.62f, 0.2f} * (0.6f + 0.4f * std::abs(std::sin(40 * u))), 0.5f};
            });
    }
    const Colour black{0.035f, 0.030f, 0.040f};
    // The cap's outline ends 0.66 above its foot, so high is its very top, on which the board
    // rests.
    const float foot = 0.40f, high = foot + 0.66f;
    b.lathe(  // a cap of black gauze in golden bands
        {0, foot, 0}, {{0.37f, -0.06f}, {0.39f, 0.08f}, {0.39f, 0.36f}, {0.35f, 0.62f}, {0, 0.66f}},
        [=](float u, float v) {
            // The lowest fifth is the brim, with its own v for the fret. The ribs are asked for
            // only above it.
            if (v < 0.20f) {
                Stuff band = fret(u, v / 0.20f, 22) ? gold(1, 0.2f) : Stuff{red * 0.5f, 0.3f};
                // Only the golden lines are raised, which makes the fret stand out from the red.
                return band.height = band.metal ? 0.012f : 0, band;
            }
            // Six upright ribs, at whole numbers of u * 6, and one hoop round the cap.
            if (std::abs(std::remainder(u * 6, 1.f)) < 0.03f || (v > 0.60f && v < 0.64f)) return gold(1, 0.2f);
            return clouds(u, v, 10, 4) > 0.55f ? Stuff{Colour{0.55f, 0.36f, 0.12f}, 0.3f} : Stuff{black * 1.6f, 0.3f};
        },
        false);
    b.tube(
        {{-0.66f, foot + 0.25f, 0.02f}, {0.66f, foot + 0.25f, 0.02f}}, [](float) { return 0.024f; },
        all(gold(1, 0.15f)));  // the pin that holds it
    for (const float k : {-1.f, 1.f}) {
        b.ball({0.67f * k, foot + 0.25f, 0.02f}, {0.05f, 0.05f, 0.05f},
               all({{0.16f, 0.55f, 0.38f}, 0.05f, false, 0.1f}));
        // cords with a pearl that hangs before each ear: he shall not listen to everybody
        b.tube(
            {{0.58f * k, foot + 0.25f, 0.03f}, {0.59f * k, foot + 0.02f, 0.05f}, {0.58f * k, foot - 0.12f, 0.07f}},
            [](float) { return 0.016f; }, all({{0.85f, 0.16f, 0.08f}, 0.5f}));
        b.ball({0.58f * k, foot - 0.15f, 0.07f}, {0.045f, 0.045f, 0.045f},
               all({{0.97f, 0.94f, 0.86f}, 0.06f, false, 0.15f}));
    }
    // the board on top is round before and square behind, lower before: even he bows
    const auto board = [=](float z) { return high + 0.03f - 0.14f * z; };
    constexpr float half = 0.43f, deep = 0.86f;
    b.sheet(
        72, 26,
        [=](float u, float v) {
            // The factor 1.12 with its limit holds r at 1 for v between about 0.35 and 0.65. That
            // part makes the rim; what comes before and after it closes the underside and the top.
            const float x = std::cos(2 * pi * u), z = std::sin(2 * pi * u), r = std::min(1.f, 1.12f * std::sin(pi * v));
            const float bend = z > 0 ? 0.70f : 0.22f;
            const float px = squared(x, bend) * r * half, pz = squared(z, bend) * r * deep;
            return Vec{px, board(pz) - 0.028f * squared(std::cos(pi * v), 0.6f), pz};
        },
        [=](float u, float v) {
            // The golden rim takes the middle of v, so the test for 0.5 after it only tells the
            // red underside from the dark top.
            if (v > 0.26f && v < 0.70f) return gold(1, 0.18f);
            if (v < 0.5f) return Stuff{red, 0.35f};
            return clouds(u, v, 7, 26) > 0.5f ? gold(0.9f, 0.25f) : Stuff{black * 1.5f, 0.15f};
        });
    // twelve strings of jade before his eyes, and as many behind
    constexpr int strings = 12, beads = 9;
    static constexpr uint32_t colours[]{0xf0e8d0, 0xf0e8d0, 0x2c9468, 0xf0e8d0, 0xd03020};
    for (const float side : {1.f, -1.f})
        for (int i = 0; i < strings; ++i) {
            // The strings stand at the middles of twelve equal parts, so t stays within 0.917 on
            // both sides. In front z follows the round edge, from about 0.86 in the middle to 0.63
            // at the outermost strings; behind it is straight. The 0.88 keeps the inner power
            // below 1 and the outer base positive.
            const float t = 2 * (float(i) + 0.5f) / strings - 1, x = t * 0.39f,
                        z = side > 0 ? deep * std::pow(1 - std::pow(std::abs(t) * 0.88f, 2.66f), 0.375f) : -0.82f;
            const float top = board(z) - 0.03f;
            b.tube(
                {{x, top, z}, {x, top - 0.42f, z}}, [](float) { return 0.005f; }, all({red, 0.5f}), 6);
            // The beads are 0.044 apart and have a radius of 0.022, so they just touch. The last
            // is 0.387 below the top, and the cord of 0.42 shows a little beneath it.
            for (int k = 0; k < beads; ++k)
                b.ball({x, top - 0.035f - 0.044f * float(k), z}, {0.022f, 0.022f, 0.022f},
                       all({Colour::of(colours[k % 5]), 0.06f, false, 0.12f}));
        }
    return b;
}

Body petal(Colour colour) {
    Body b;
    b.sheet(
        14, 14,
        [](float u, float v) {
            // The power moves the broadest place to about v = 0.38. As the sine starts at 0.08 and
            // stops short of pi, neither end runs out to a point.
            const float x = 2 * u - 1, wide = 0.5f * std::max(0.f, std::sin(pi * std::pow(v, 0.7f) * 0.93f + 0.08f));
            return Vec{x * wide, 0.05f + 0.16f * x * x + 0.14f * v * v, (v - 0.5f) * 0.95f};
        },
        [=](float, float v) { return Stuff{mixed(colour * 0.6f, colour, v), 0.5f, false, 0, 0, 0.4f}; });
    return b;
}

// Petals are set from the heart outward; open from 0 to 1 spreads the outer ones and lowers them,
// while the innermost hardly change.
Body rose(Colour colour, float open, bool leaves) {
    Body b;
    constexpr int kPetals = 34;
    for (int i = 0; i < kPetals; ++i) {
        // t is 0 for the innermost petal and 1 for the outermost. The turn is the golden angle in
        // radians, which keeps petals from standing in line behind one another.
        const float t = float(i) / (kPetals - 1), turn = 2.399963f * float(i) + 0.3f * chance(i, 3);
        // For the last petal r is 0.442 when open is 0 and 0.69 when it is 1; the first has 0.07
        // either way.
        const float r = 0.07f + 0.62f * std::pow(t, 1.15f) * (0.6f + 0.4f * open),
                    high = 0.66f - 0.24f * t * t * open + 0.04f * chance(i, 4);
        // Half the angle a petal spans: 1.9 radians inside, so that one wraps more than half round
        // the heart, and 0.78 outside. The square of t in flare leaves the inner petals closed.
        const float wide = std::lerp(1.9f, 0.78f, std::pow(t, 0.5f)),
                    flare = t * t * open * (0.9f + 0.3f * chance(i, 5)), lean = 0.10f * (chance(i, 6) - 0.5f);
        b.sheet(
            22, 22,
            [=](float u, float v) {
                // Shortens the petal toward its sides, which rounds its upper edge: at the sides v
                // = 1 reaches only 0.74. The narrow second term cuts a small notch in the middle,
                // deepest in the outer petals.
                const float x = 2 * u - 1,
                            reach = v * (1 - 0.26f * std::pow(std::abs(x), 2.6f) - 0.05f * std::exp(-40 * x * x) * t);
                const float angle =
                    turn + x * wide * (0.55f + 0.45f * std::sin(pi * std::min(1.f, reach * 0.62f + 0.12f)));
                // 0 up to a reach of 0.70 and then rising to 1; only this outer rim is rolled back
                // and ruffled.
                const float lip = std::max(0.f, reach - 0.70f) / 0.30f;
                // The wall swells from 0.30 r to the full r at a reach of 0.8, and then flare and
                // lip carry it farther out. The last term tips even and odd petals opposite ways,
                // so neighbours don't lie in the same surface.
                const float far = r * (0.30f + 0.70f * std::sin(pi / 2 * std::min(1.f, reach * 1.25f))) +
                                  0.16f * flare * reach * reach + (0.035f + 0.15f * flare) * lip * lip +
                                  0.02f * x * (i % 2 ? 1.f : -1.f);
                const float ruffle = 0.016f * std::sin(7 * x + float(i)) * lip * (0.4f + t);
                const float y =
                    high * (reach - 0.30f * flare * reach * reach) - 0.14f * flare * lip * lip + ruffle + lean * x;
                return Vec{far * std::cos(angle), y, far * std::sin(angle)};
            },
            [=](float u, float v) {
                const float vein = 0.03f * std::sin(60 * u + 3 * std::sin(9 * v));
                // pale ones are warm inside, not grey
                const float dim = 0.52f + 0.25f * std::min(colour.g, colour.b);
                // Squaring green and blue, which are below 1, makes the depth redder than the lit
                // edge: a green of 0.5 falls to 0.25 even before it is dimmed.
                const Colour deep = Colour{colour.r, colour.g * colour.g, colour.b * colour.b} * dim,
                             lit = mixed(colour, {1, 0.72f, 0.70f}, 0.16f * std::pow(v, 8.f));
                return Stuff{mixed(deep, lit, std::pow(v, 1.4f)) * (1 + vein), 0.62f, false, 0.0f, 0, 0.45f};
            });
    }
    // Fills the heart, as broad as the innermost petals are wide.
    b.ball({0, 0.28f, 0}, {0.07f, 0.30f, 0.07f}, all({colour * 0.6f, 0.6f}));
    if (!leaves) return b;
    for (int i = 0; i < 5; ++i) {
        const float turn = 2 * pi * float(i) / 5 + 0.4f, size = 0.85f + 0.25f * chance(i, 8);
        b.sheet(
            16, 20,
            [=](float u, float v) {
                // The fast sine gives the leaf its toothed edge. It starts 0.30 from the stem,
                // under the petals, and is turned into its place only after it is shaped.
                const float x = 2 * u - 1,
                            wide = 0.24f * std::sin(pi * std::pow(v, 0.75f)) * (1 + 0.05f * std::sin(50 * v)),
                            far = (0.30f + 0.80f * v) * size;
                const Vec p{far,
                            0.10f + 0.16f * std::sin(pi * v * 0.8f) - 0.12f * v * v + 0.10f * std::abs(x) * wide * 4,
                            x * wide * size};
                return turned(p, {0, 1, 0}, turn);
            },
            [](float u, float v) {
                // Using the distance from the midrib makes the veins slant alike on both halves.
                const float x = std::abs(2 * u - 1), vein = std::abs(std::remainder(v * 9 - x * 2.2f, 1.f));
                const bool line = x < 0.05f || vein < 0.07f;
                return Stuff{
                    line ? Colour{0.42f, 0.60f, 0.26f} : Colour{0.16f, 0.42f, 0.14f}, 0.36f, false, 0, 0, 0.3f};
            });
    }
    return b;
}

/// Silk tied to two loops, its knot at 0.
static Body bow(Colour colour) {
    Body b;
    const Skin silk = all({colour, 0.3f});
    for (const float side : {-1.f, 1.f}) {
        // The loop ends where it began, inside the knot; the second tube is the loose end below.
        b.tube(
            {{0, 0, 0},
             {side * 0.22f, 0.17f, 0.07f},
             {side * 0.46f, 0.12f, 0.05f},
             {side * 0.40f, -0.06f, 0.07f},
             {0, 0, 0.03f}},
            [](float v) { return 0.035f + 0.035f * std::sin(pi * v); }, silk);
        b.tube(
            {{0, 0, 0.01f}, {side * 0.14f, -0.22f, 0.11f}, {side * 0.26f, -0.50f, 0.13f}},
            [](float v) { return 0.03f + 0.03f * v; }, silk);
    }
    b.ball({0, 0, 0.04f}, {0.09f, 0.08f, 0.07f}, silk);
    return b;
}

// Needs at least two rings, because the tilt is divided by rings - 1. Three rings hold 1 + 6 + 12
// = 19 roses, and from three on the roses are smaller and the dome rounder.
Body bouquet(int rings, Colour colour, Colour lacquer) {
    Body b;
    const float size = rings > 2 ? 0.36f : 0.52f, round = rings > 2 ? 0.72f : 0.62f;
    // Two roses are modelled and then placed again and again; only the outermost ring takes the
    // one made without turning its leaves off.
    const Body bloom = rose(colour, 0.85f, false), leafy = rose(colour, 0.95f);
    for (int ring = 0; ring < rings; ++ring) {
        const int count = std::max(1, 6 * ring);
        for (int i = 0; i < count; ++i) {
            // Odd rings are turned by half a step, so their roses sit in the gaps. The tilt goes
            // from about 0 in the middle to 1.25 radians, some 72 degrees, at the rim.
            const float around = 2 * pi * (float(i) + 0.5f * float(ring % 2)) / float(count),
                        out = 1.25f * float(ring) / float(rings - 1) + 0.06f * (chance(i, ring + 5) - 0.5f);
            // Read from right to left: the rose is shrunk and raised to the dome's radius, then
            // tilted, then turned round the axis and lifted to the mouth of the vessel. Another
            // order would not give a dome.
            b.add(
                ring + 1 == rings ? leafy : bloom,
                Place::of({0, 0.55f, 0}, 1, around) * Place::of({}, 1, 0, out) *
                    Place::of({0, round - 0.45f * size, 0}, size * (0.94f + 0.12f * chance(i, ring)), float(i + ring)));
        }
    }
    b.lathe(  // in a vessel as they once held wine, with a mouth like a trumpet's
        {},
        {{0, -0.95f},
         {0.40f, -0.95f},
         {0.37f, -0.84f},
         {0.27f, -0.66f},
         {0.33f, -0.50f},
         {0.46f, -0.28f},
         {0.35f, -0.05f},
         {0.34f, 0.12f},
         {0.46f, 0.42f},
         {0.68f, 0.62f},
         {0.64f, 0.64f},
         {0.30f, 0.40f}},
        [=](float u, float v) {
            // Stretches two slices of the outline, v 0.10 to 0.17 and 0.33 to 0.46, to 0 to 1 for
            // the fret. These follow the points of the outline and shift if points are added to
            // it.
            const float foot = (v - 0.10f) / 0.07f, belly = (v - 0.33f) / 0.13f;
            const bool onFoot = foot > 0 && foot < 1;
            const bool onBelly = belly > 0 && belly < 1;
            if (v > 0.80f || (onFoot && fret(u, foot, 14)) || (onBelly && fret(u, belly, 12))) return gold(1, 0.2f);
            return Stuff{lacquer, 0.10f};
        });
    b.add(bow({0.80f, 0.05f, 0.06f}), Place::of({0, 0.04f, 0.32f}, 0.7f));
    return b;
}

Body heartOfRoses(Colour colour) {
    Body b;
    const auto rim = [](float u, float wide) {  // its tip toward whoever looks
        // The known heart curve. At u = 0 z is -5/16 of wide, the notch, and at u = 0.5 it is
        // 17/16, the tip.
        const float a = 2 * pi * u, s = std::sin(a);
        return Vec{wide * s * s * s, 0,
                   -wide * (13 * std::cos(a) - 5 * std::cos(2 * a) - 2 * std::cos(3 * a) - std::cos(4 * a)) / 16};
    };
    const Body bloom = rose(colour, 0.85f, false);
    constexpr float kApart = 0.25f;
    for (int ring = 0; ring < 5; ++ring) {  // each follows the edge
        const float wide = 1.15f - 0.25f * float(ring);
        // Starts full, so the first point of each ring gets a rose at once; even the smallest
        // ring, with wide 0.15, is not left empty.
        float gone = kApart;
        Vec last = rim(0, wide);
        for (int i = 0; i < 400; ++i) {
            const Vec at = rim(float(i) / 400, wide);
            gone += (at - last).length(), last = at;
            // Waits until a rose's width has been walked along the edge. In the second half of the
            // round it also skips places within 0.15 of the start, where the last rose would run
            // into the first.
            if (gone < kApart || (i > 200 && (at - rim(0, wide)).length() < 0.6f * kApart)) continue;
            gone = 0;
            b.add(bloom, Place::of(at + Vec{0, 0.05f * float(ring) - 0.04f, 0}, 0.25f + 0.03f * chance(i, ring),
                                   float(i + ring)));
        }
    }
    b.sheet(  // a box of red velvet between golden edges
        160, 24,
        [=](float u, float v) {
            // Here the first number is the wide of the heart at this height. It begins at 1.16,
            // just outside the outer ring of roses, goes over the golden edge and down the wall,
            // and nearly closes the bottom at 0.02.
            static const std::vector<Vec> profile = {{1.16f, 0.02f, 0},  {1.29f, 0.12f, 0},  {1.36f, 0.06f, 0},
                                                     {1.33f, -0.06f, 0}, {1.30f, -0.30f, 0}, {1.34f, -0.38f, 0},
                                                     {0.02f, -0.40f, 0}};
            const Vec p = curveAt(profile, v);
            return rim(u, p.x) + Vec{0, p.y, 0};
        },
        [](float, float v) {
            return v < 0.52f || v > 0.70f ? gold() : Stuff{Colour{0.50f, 0.02f, 0.05f}, 0.4f};
        });
    // At the tip: the wall there has a wide of 1.33, which puts it at z 1.41, so the bow sits
    // right on it.
    b.add(bow({1, 0.74f, 0.32f}), Place::of({0, -0.06f, 1.42f}, 0.72f, 0, -0.9f));
    return b;
}

Body shadowBlade() {
    Body b;
    const Colour violet{0.50f, 0.20f, 0.95f}, steel{0.86f, 0.88f, 0.96f}, night{0.10f, 0.08f, 0.17f};
    const Skin gilt = [](float u, float v) {  // dark where hands don't polish it
        return gold(0.62f + 0.38f * noise(9 * u, 14 * v, 41), 0.24f);
    };
    // A ridge in its middle. Waves of silver are laid into the dark steel beside it; the ground edge is bright, with the
    // nicks of many fights.
    const auto edge = [&](const std::vector<Vec>& way, const std::vector<Vec>& widths, float thick, float waves) {
        b.sheet(
            64, 220,
            [=](float u, float v) {
                // The direction is taken from two near points, limited to 0 and 1 at the ends. Its
                // cross product with z gives the side of the blade, so way has to stay in the
                // plane of the picture.
                const Vec at = curveAt(way, v),
                          ahead =
                              (curveAt(way, std::min(1.f, v + 0.01f)) - curveAt(way, std::max(0.f, v - 0.01f))).unit(),
                          out = ahead.cross({0, 0, 1});
                // As u goes once round, across runs from -1 to 1 on the front and back again on
                // the rear. The sixth power lets the nicks bite only at the very edge. The least
                // width of 0.001 keeps something of the blade where the widths end in 0.
                const float turn = 4 * u, across = std::abs(std::remainder(turn, 4.f)) - 1,
                            nick = 1 - 0.06f * std::pow(std::abs(across), 6.f) *
                                           std::max(0.f, noise(26 * v, across > 0 ? 3.f : 8.f, 43) - 0.45f),
                            wide = std::max(0.001f, curveAt(widths, v).x) * nick;
                return at + out * (across * wide) +
                       Vec{0, 0, (u < 0.5f ? 1.f : -1.f) * thick * (1 - std::abs(across)) * std::min(1.f, wide * 12)};
            },
            [=](float u, float v) {
                // The same folding of u as in the shape above, so the pattern meets ridge and
                // edges. Keep the two alike.
                const float side = std::abs(std::remainder(4 * u, 4.f)) - 1, across = std::abs(side),
                            worn = noise(90 * v, 12 * side, 47);
                // The bands are asked from the ridge outward: the glowing line, then the ground
                // edge from 0.70 and the dark groove beside it. Only what is left between 0.07 and
                // 0.63 can carry waves.
                if (across < 0.07f) return Stuff{mixed(violet, {1, 1, 1}, 0.35f), 0.3f, false, 1.3f};
                if (across > 0.70f) return Stuff{steel * (0.97f + 0.08f * worn), 0.24f + 0.08f * worn, true, 0.34f};
                if (across > 0.63f) return Stuff{night * 0.5f, 0.4f, true};
                // Two sines that mirror each other about 0.36 and swing between 0.19 and 0.53, so
                // they cross like a braid. They stop at v = 0.88, before the point grows too
                // narrow.
                const float wave = 0.36f + 0.17f * std::sin(waves * v * 2 * pi),
                            back = 0.36f - 0.17f * std::sin(waves * v * 2 * pi);
                if (v < 0.88f && (std::abs(across - wave) < 0.045f || std::abs(across - back) < 0.045f))
                    return Stuff{mixed(steel, violet, 0.25f), 0.22f, true, 0.16f, 0.006f};
                return Stuff{mixed(night, violet, 0.16f + 0.10f * worn), 0.34f, true, 0.03f};
            });
    };
    edge({{0, -0.05f, 0}, {0, 0.6f, 0}, {0, 1.3f, 0}, {0, 2.05f, 0}},
         {{0.15f, 0, 0}, {0.15f, 0, 0}, {0.20f, 0, 0}, {0.15f, 0, 0}, {0, 0, 0}}, 0.08f, 7);
    for (const float k : {-1.f, 1.f}) {
        // Mirrors x, so one description serves for both side blades and both halves of the guard.
        const auto side = [k](float x, float y, float z = 0) { return Vec{k * x, y, z}; };
        edge({side(0.16f, -0.06f), side(0.40f, 0.28f), side(0.44f, 0.80f), side(0.30f, 1.42f)},
             {{0.07f, 0, 0}, {0.13f, 0, 0}, {0.11f, 0, 0}, {0, 0, 0}}, 0.06f, 4);
        // the guard is a cloud of bronze that curls up at both ends
        std::vector<Vec> cloud{side(0, -0.12f, 0.03f), side(0.20f, -0.11f, 0.03f), side(0.40f, -0.02f, 0.02f)};
        for (int i = 0; i <= 10; ++i) {
            // A spiral of a little more than one turn whose radius shrinks from 0.125 to 0.0425.
            // Meanwhile z grows, so the inner end lies before the outer.
            const float t = float(i) / 10, a = -0.25f * pi + 2.2f * pi * t, r = 0.125f * (1 - 0.66f * t);
            cloud.push_back(side(0.49f + r * std::cos(a), 0.10f + r * std::sin(a), 0.02f + 0.03f * t));
        }
        b.tube(
            cloud, [](float v) { return 0.088f * (1 - 0.62f * v); }, gilt);
        b.tube(
            {side(0.10f, -0.15f, 0.03f), side(0.25f, -0.24f, 0.03f), side(0.36f, -0.20f, 0.03f),
             side(0.33f, -0.12f, 0.05f), side(0.27f, -0.14f, 0.05f)},
            [](float v) { return 0.050f * (1 - 0.55f * v); }, gilt);
    }
    b.ball({0, -0.09f, 0.05f}, {0.17f, 0.16f, 0.09f}, gilt);
    b.ball({0, -0.09f, 0.12f}, {0.085f, 0.10f, 0.06f}, all({{0.58f, 0.16f, 1}, 0.05f, false, 0.6f}));
    b.tube(
        {{0, -0.20f, 0}, {0, -0.42f, 0}, {0, -0.68f, 0}}, [](float) { return 0.060f; },
        [](float u, float v) {  // laced over the skin of a ray
            // Stripes that climb one way and the other. Round the grip they shift by 2, a whole
            // number, so they meet again at the seam.
            const auto lace = [&](float way) { return std::abs(std::remainder(7 * v + 2 * way * u, 1.f)) < 0.13f; };
            return lace(1) || lace(-1) ? Stuff{{0.42f, 0.20f, 0.62f}, 0.55f, false, 0, 0.012f}
                                       : Stuff{{0.09f, 0.05f, 0.15f}, 0.6f};
        });
    b.lathe({0, -0.74f, 0}, {{0, -0.07f}, {0.07f, -0.06f}, {0.11f, 0}, {0.085f, 0.06f}, {0.06f, 0.08f}}, gilt);
    b.ball({0, -0.86f, 0}, {0.045f, 0.05f, 0.045f}, gilt);
    // In C++ i % 2 is -1 for the odd numbers below 0. The colour treats both odd kinds alike, but
    // the threads end at -1.05, -1.04 or -1.03, which makes the tassel uneven.
    for (int i = -3; i <= 3; ++i) {  // its tassel hangs aslant as the blade is shown
        const float out = 0.030f * float(i);
        const Colour silk = mixed({0.30f, 0.06f, 0.52f}, {0.66f, 0.30f, 0.95f}, i % 2 ? 0.9f : 0.2f);
        b.tube(
            {{0.3f * out, -0.89f, 0},
             {out + 0.02f, -0.96f, 0.01f},
             {1.1f * out + 0.07f, -1.04f + 0.01f * float(i % 2), 0}},
            [](float v) { return 0.013f * (1 - 0.5f * v); }, all({silk, 0.6f, false, 0.05f}), 8);
    }
    return b;
}

Body doorLantern() {
    Body b;
    const Skin silk = [](float u, float v) {
        // Twelve panels between dark folds. The light is strongest halfway up a panel, 0.35 + 1.5,
        // and falls to 0.35 in the folds and at both ends.
        const float rib = std::abs(std::sin(12 * pi * u)), lit = std::sin(pi * v);
        return Stuff{
            Colour{0.92f, 0.10f, 0.05f} * (0.65f + 0.35f * rib), 0.6f, false, 0.35f + 1.5f * lit * rib, 0, 0.3f};
    };
    b.lathe({0, 0.48f, 0}, {{0.13f, -0.30f}, {0.34f, -0.22f}, {0.45f, 0}, {0.34f, 0.22f}, {0.13f, 0.30f}}, silk);
    // The caps reach 0.015 over the ends of the silk. The foot below and the ring above start
    // inside them, so no gap shows.
    for (const float end : {-1.f, 1.f})
        b.lathe({0, 0.48f + 0.33f * end, 0}, {{0, -0.045f}, {0.15f, -0.045f}, {0.16f, 0}, {0.15f, 0.045f}, {0, 0.045f}},
                all(gold()));
    b.lathe({0, 0, 0}, {{0, 0}, {0.17f, 0}, {0.13f, 0.04f}, {0.05f, 0.08f}, {0.05f, 0.14f}}, all(gold()));  // its foot
    b.tube(
        {{0, 0.84f, 0}, {0.07f, 0.94f, 0}, {0, 1.02f, 0}, {-0.07f, 0.94f, 0}, {0, 0.84f, 0}},
        [](float) { return 0.014f; }, all(gold()), 10);
    return b;
}

Body crackers(float length) {
    Body one, b;
    one.lathe(
        {}, {{0, -0.12f}, {0.045f, -0.12f}, {0.045f, 0.12f}, {0, 0.12f}},
        [](float, float v) {
            return v > 0.36f && v < 0.42f   ? gold()
                   : v > 0.58f && v < 0.64f ? gold()
                                            : Stuff{{0.82f, 0.05f, 0.04f}, 0.45f};
        },
        false);
    // The line of the string as a function of t; crackers and string both use it, and so they stay
    // together in its bends.
    const auto at = [=](float t) { return Vec{length * (t - 0.5f), 0.06f, 0.10f * std::sin(7 * t)}; };
    std::vector<Vec> string;
    for (int i = 0; i <= 8; ++i) string.push_back(at(float(i) / 8));
    b.tube(
        string, [](float) { return 0.012f; }, all({{0.75f, 0.55f, 0.25f}, 0.7f}), 8);
    // One pair for each full 0.085 of length: 11 pairs for a length of 1. Below 0.085 there are
    // none, and the division by count is not reached.
    const int count = int(length / 0.085f);
    for (int i = 0; i < count; ++i)
        for (const float side : {-1.f, 1.f})
            b.add(one, Place::of(at((float(i) + 0.5f) / float(count)) + Vec{0, 0, 0.10f * side}, 1,
                                 0.25f * (chance(i, 3) - 0.5f), pi / 2 + 0.2f * side, 0.3f * (chance(i, 4) - 0.5f)));
    return b;
}

}  // namespace art::studio
