/*
 * Shapes swords, a staff, a tassel and a mane from simple pieces added to one Body. A blade is
 * four mirrored quarters stretched along an Outline of widths, while flames and feathers are horns
 * swept along a curve. Skins are functions of u and v that give the stuff at each point; u runs
 * across or around a piece and v along it. Pieces are not joined but pushed into one another, so
 * moving one can open a gap at its neighbour.
 */
#include "art/sheets/studio/Arms.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "art/common/Numbers.h"

namespace art::studio {
namespace {

using Outline = std::vector<std::pair<float, float>>;  // how far along the blade, and half its width there

// The distances have to rise from point to point. Past the last one the width is 0; before the
// first one the curve would be drawn on, which blade avoids by starting there.
float widthAt(const Outline& outline, float far) {
    for (size_t i = 1; i < outline.size(); ++i)
        if (far <= outline[i].first) {
            const auto [a, wa] = outline[i - 1];
            const auto [b, wb] = outline[i];
            const float t = (far - a) / (b - a);
            // Between inner points the width eases in and out, so no kink shows. The last stretch
            // only eases in and still narrows at its end, which makes a point: halfway from 0.034
            // to 0 it is 0.034 * 0.75 = 0.0255.
            return std::lerp(wa, wb, i + 1 == outline.size() ? t * t : t * t * (3 - 2 * t));
        }
    return 0;
}

/// Ground flat on both sides, with a ridge beside its groove.
Body blade(const Outline& outline, float thick, const Skin& bevel, const Skin& groove) {
    Body b;
    const float from = outline.front().first, to = outline.back().first;
    for (const float front : {-1.f, 1.f})
        for (const float side : {-1.f, 1.f}) {
            const auto at = [=](float across, float v, float deep) {
                const float far = std::lerp(from, to, v), w = widthAt(outline, far);
                // Below a half width of 0.02 the thickness shrinks along with it, so the tip thins
                // out too: at 0.005 a quarter of it is left.
                return Vec{side * across * w, far, front * thick * deep * std::min(1.f, w / 0.02f)};
            };
            // Across it the face is straight, so one step will do, while 90 follow the outline.
            // This sheet and the next are both at full depth at 0.30 of the half width and meet
            // there as the ridge.
            b.sheet(
                1, 90, [&](float u, float v) { return at(std::lerp(0.30f, 1.f, u), v, std::lerp(1.f, 0.04f, u)); },
                bevel);
            b.sheet(
                1, 90, [&](float u, float v) { return at(std::lerp(0.f, 0.30f, u), v, std::lerp(0.45f, 1.f, u)); },
                groove);
        }
    return b;
}

// Made for the bevel, where u is 0 at the ridge and 1 at the cutting edge: the brightening from
// 0.66 to 0.74 lies on the outer part, and a roughness of 0.20 falls to 0.13 at the edge.
Skin steel(Colour colour, float rough) {
    return [=](float u, float v) {
        // fine lines of the whetstone, a bright edge
        const float ground = 0.5f * std::sin(v * 900 + 3 * std::sin(v * 171)) + 0.5f * std::sin(v * 2310),
                    edge = std::lerp(0.90f, 1.18f, softly(0.66f, 0.74f, u));
        return Stuff{colour * ((0.97f + 0.03f * ground) * edge * (0.86f + 0.22f * v)),
                     rough * (1 - 0.35f * u)};  // polished, yet it is seen in the dark
    };
}

Skin cord(Colour colour) {
    return [=](float u, float v) {
        // Two windings cross in opposite ways. Each goes through one whole wave in u, so the
        // pattern closes around the grip.
        const float wound = std::sin(2 * pi * (u + 16 * v)) * std::sin(2 * pi * (u - 16 * v));
        return Stuff{colour * (0.75f + 0.45f * std::max(0.f, wound)), 0.8f, false, 0, 0.002f * wound};
    };
}

/// Light that turns slowly inside: it is never one colour.
Skin living(Colour colour, float power) {
    return [=](float u, float v) {
        // The swirl is taken from the place on a unit ball, not from u and v: so it has no seam
        // where u comes round to 0 and does not bunch up at the poles.
        const float x = std::cos(2 * pi * u) * std::sin(pi * v), y = std::cos(pi * v),
                    z = std::sin(2 * pi * u) * std::sin(pi * v);
        const float swirl =
                        std::sin(5 * x + 4 * std::sin(3 * y + 2 * z)) * std::sin(4 * y + 3 * std::sin(4 * z + 3 * x)),
                    pale = std::clamp(0.42f + 0.5f * swirl, 0.f, 1.f);
        // Pale places also shine more: half of `power` where pale is 0, about 1.43 times at its
        // highest, 0.92.
        return Stuff{colour * (1 - pale) + Colour{1, 1, 1} * pale, 0.08f, false, power * (0.5f + 1.1f * pale * pale)};
    };
}

}  // namespace

void horn(Body& b, const std::vector<Vec>& way, float wide, float deep, const Skin& skin) {
    b.sheet(
        12, 40,
        [&](float u, float v) {
            // The direction comes from two near points on either side, held within the way at its
            // ends, where it is then taken from one side only.
            const Vec p = curveAt(way, v),
                      along = (curveAt(way, std::min(1.f, v + 0.02f)) - curveAt(way, std::max(0.f, v - 0.02f))).unit();
            // The way must not run straight along z: the cross product would be zero there, and
            // the horn would have no breadth to lie in.
            const Vec flat = along.cross({0, 0, 1}).unit(), out = flat.cross(along);
            // Begins at sin(0.12 * pi), about 0.37 of the full size, is fullest about a third of
            // the way along and closes to 0 at the tip.
            const float r = std::sin(pi * (0.12f + 0.88f * std::pow(v, 0.75f)));
            // A negative sine has no power of 0.8, so the power is taken of its size and the sign
            // is put back.
            return p + flat * (wide * r * std::cos(2 * pi * u)) +
                   out *
                       (deep * r * std::copysign(std::pow(std::abs(std::sin(2 * pi * u)), 0.8f), std::sin(2 * pi * u)));
        },
        skin);
}

Body tassel(Vec at, float length, Colour silk, Vec aside) {
    Body b;
    const Skin gilt = all(gold());
    // Here `far` is the share of the length below `at`. The wind enters by its square, so the knot
    // stays in place and the ends swing furthest: halfway down it is a quarter of `aside`.
    const auto hangs = [&](float far, float wide, float turn) {
        return at - Vec{0, length * far, 0} + aside * (far * far) +
               Vec{wide * std::cos(turn), 0, wide * std::sin(turn)} + Vec{0.004f * std::sin(7 * far + turn), 0, 0};
    };
    b.tube({at, hangs(0.16f, 0, 0), hangs(0.30f, 0, 0)}, [](float) { return 0.0035f; }, all({silk, 0.7f}), 8);
    b.ball(hangs(0.20f, 0, 0), {0.013f, 0.013f, 0.013f}, all({{0.45f, 0.85f, 0.66f}, 0.12f, false, 0.1f}));
    b.ball(hangs(0.31f, 0, 0), {0.012f, 0.016f, 0.012f}, gilt);
    for (int i = 0; i < 90; ++i) {
        // Equal turns and a root fill the disc evenly, as area grows with the square of the
        // radius: thread 22 lies at sqrt(22.5 / 90) = 0.5, with about a quarter of the threads
        // inside it.
        const float turn = 2.399963f * float(i), far = std::sqrt((float(i) + 0.5f) / 90),
                    end = 0.90f + 0.10f * chance(i, 3);
        std::vector<Vec> thread;
        for (int k = 0; k <= 5; ++k) {
            const float t = float(k) / 5;
            thread.push_back(hangs(std::lerp(0.32f, end, t), far * (0.009f + 0.011f * std::sqrt(t)), turn + 0.5f * t));
        }
        const Colour own = silk * (0.70f + 0.45f * chance(i, 5));
        b.tube(thread, [](float v) { return 0.0019f * (1.15f - 0.5f * v); }, all({own, 0.55f, false, 0, 0, 0.2f}), 5);
    }
    return b;
}

Body mane(const std::vector<Vec>& way, float wide, int hairs, Colour colour) {
    Body b;
    for (int i = 0; i < hairs; ++i) {
        // Hairs whose numbers leave the same remainder by 9 share one phase and so wave together.
        // Turn and distance spread them over a disc as in the tassel.
        const float turn = 2.399963f * float(i), far = std::sqrt((float(i) + 0.5f) / float(hairs)),
                    end = 0.62f + 0.38f * chance(i, 3), lock = chance(i % 9, 5),
                    tone = 0.6f + 0.8f * chance(i, 4);  // nine locks, each its own way
        std::vector<Vec> hair;
        for (int k = 0; k <= 9; ++k) {
            // The hair opens from 0.35 of its width at the root to 1.15 at the end of the way. The
            // waves added below grow with t or its square, so the roots do not move.
            const float t = end * float(k) / 9, r = wide * far * (0.35f + 1.5f * t - 0.7f * t * t);
            hair.push_back(curveAt(way, t) + Vec{r * std::cos(turn) * 0.5f, r * std::sin(turn), r * std::cos(turn)} +
                           Vec{0, 0.10f * t * t * std::sin(5 * t + 9 * lock), 0.04f * t * std::sin(7 * t + 6 * lock)});
        }
        b.tube(hair, [](float v) { return 0.0021f * (1.1f - v); }, all({colour * tone, 0.34f}), 4);
    }
    return b;
}

Body greatSword(Colour glow) {
    const Skin gilt = all(gold(0.95f, 0.20f)), bevel = steel({0.54f, 0.55f, 0.60f}, 0.20f);
    const Skin fuller = [=](float u, float v) {  // dark, an ember glows along its ground
        if (v > 0.80f) return Stuff{Colour{0.29f, 0.28f, 0.29f} * (1 + 0.85f * softly(0.80f, 0.90f, v)), 0.25f};
        // The ember takes 0.11 of the groove, itself 0.30 of the half width: about 0.0013 where
        // the blade has 0.040. Its light has faded to 0 at v = 0.80, where the upper part takes
        // over, so it does not break off there.
        if (u < 0.11f && v > 0.05f && v < 0.80f) return Stuff{glow, 0.5f, false, 2.6f * (1 - softly(0.50f, 0.80f, v))};
        return Stuff{Colour{0.30f, 0.28f, 0.29f} * (0.75f + 0.5f * u), 0.30f, true};
    };
    Body b = blade({{0.11f, 0.036f}, {0.26f, 0.040f}, {0.62f, 0.035f}, {0.80f, 0.040f}, {0.91f, 0.034f}, {1.04f, 0.0f}},
                   0.024f, bevel, fuller);
    // the guard: two beasts' horns, flames over them
    for (const float k : {-1.f, 1.f}) {
        horn(b, {{0, 0.075f, 0}, {k * 0.065f, 0.070f, 0}, {k * 0.128f, 0.095f, 0}, {k * 0.150f, 0.165f, 0}}, 0.020f,
             0.017f, gilt);
        horn(b, {{k * 0.02f, 0.080f, 0}, {k * 0.060f, 0.110f, 0}, {k * 0.078f, 0.165f, 0}, {k * 0.064f, 0.235f, 0}},
             0.013f, 0.012f, gilt);
        horn(b, {{k * 0.03f, 0.066f, 0}, {k * 0.075f, 0.045f, 0}, {k * 0.105f, 0.010f, 0}}, 0.012f, 0.011f, gilt);
        b.ball({k * 0.045f, 0.082f, 0}, {0.014f, 0.014f, 0.020f}, gilt);
    }
    b.lathe({0, 0, 0},
            {{0.0f, 0.050f}, {0.026f, 0.052f}, {0.034f, 0.066f}, {0.034f, 0.088f}, {0.024f, 0.104f}, {0.0f, 0.112f}},
            gilt);
    for (const float front : {-1.f, 1.f}) {
        b.lathe({0, 0.078f, 0}, {{0, 0}}, gilt);
        b.ball({0, 0.080f, front * 0.030f}, {0.021f, 0.025f, 0.012f}, all({glow * 0.75f, 0.05f, false, 0.8f}));
    }
    // Both ends are hidden in other pieces: the upper one, at 0.055, in the guard that starts at
    // 0.050, the lower one, at -0.20, in the knob below, whose top is -0.235 + 0.038 = -0.197.
    b.tube(
        {{0, 0.055f, 0}, {0, -0.05f, 0}, {0, -0.20f, 0}}, [](float v) { return 0.0165f + 0.003f * std::sin(pi * v); },
        cord({0.30f, 0.07f, 0.05f}), 20);
    b.lathe({0, -0.235f, 0},
            {{0, -0.018f}, {0.020f, -0.012f}, {0.028f, 0.006f}, {0.022f, 0.024f}, {0.017f, 0.036f}, {0, 0.038f}}, gilt);
    return b;
}

Body phoenixStaff(Colour glow) {
    Body b;
    const Skin gilt = all(gold(0.98f, 0.18f));
    const Skin shaft = [](float u, float v) {
        // Eleven rings of gold: v * 11 passes a half once in each eleventh, so the first ring is
        // at 0.5 / 11, about 0.045.
        const float band = std::abs(std::fmod(v * 11, 1.f) - 0.5f);
        if (band < 0.05f) return gold(0.9f, 0.22f);
        // Both take whole multiples of u, so vine and leaves close around the shaft. A leaf counts
        // only near the vine, where its wave is under 0.34.
        const float vine = std::sin(2 * pi * (u + 9 * v)), leaf = std::sin(2 * pi * (2 * u - 18 * v));
        if (std::abs(vine) < 0.10f || (std::abs(vine) < 0.34f && leaf > 0.75f)) return gold(0.7f, 0.3f);
        return Stuff{{0.15f, 0.06f, 0.13f}, 0.12f};
    };
    constexpr float top = 0.56f, r = 0.060f;
    b.tube(
        {{0, -0.75f, 0}, {0, -0.2f, 0}, {0, 0.2f, 0}, {0, top - 0.08f, 0}},
        [](float v) { return 0.0135f + 0.003f * v; }, shaft, 24);
    b.lathe({0, top - 0.13f, 0},
            {{0.016f, 0},
             {0.028f, 0.010f},
             {0.020f, 0.024f},
             {0.030f, 0.044f},
             {0.040f, 0.060f},
             {0.030f, 0.070f},
             {0, 0.074f}},
            gilt);
    b.ball({0, top + 0.020f, 0}, {r, r, r}, living(glow, 0.75f));
    // feathers hold it; two wings spread wide
    for (int i = 0; i < 7; ++i) {
        // The added quarter leaves the front open: straight toward +z would be feather 1.5, so the
        // ball shows between feathers 1 and 2.
        const float a = 2 * pi * (float(i) + 0.25f) / 7, c = std::cos(a), s = std::sin(a);
        const auto at = [&](float out, float up) { return Vec{out * c, top + up, out * s}; };
        horn(b, {at(0.018f, -0.08f), at(0.066f, -0.050f), at(0.078f, 0.010f), at(0.060f, 0.085f)}, 0.0095f, 0.006f,
             gilt);
    }
    for (const float k : {-1.f, 1.f})
        for (int i = 0; i < 5; ++i) {
            // Each further feather ends 0.026 nearer to the staff and 0.036 higher: the tips go
            // from 0.180 out and 0.075 above `top` to 0.076 out and 0.219 above it.
            const float n = float(i);
            horn(b,
                 {{k * 0.025f, top - 0.085f, 0},
                  {k * (0.100f - 0.004f * n), top - 0.070f + 0.026f * n, 0.010f},
                  {k * (0.165f - 0.014f * n), top - 0.010f + 0.040f * n, 0.006f},
                  {k * (0.180f - 0.026f * n), top + 0.075f + 0.036f * n, 0}},
                 0.0130f, 0.005f, gilt);
        }
    for (const float front : {-1.f, 1.f})
        b.ball({0, top - 0.075f, front * 0.036f}, {0.012f, 0.016f, 0.008f}, all({glow * 0.8f, 0.05f, false, 1.0f}));
    return b;
}

Body jadeSword(Colour glow) {
    const Skin gilt = all(gold(0.98f, 0.18f)), jade = all({{0.36f, 0.74f, 0.58f}, 0.14f, false, 0.05f, 0, 0.2f});
    const Skin light = [=](float u, float v) {
        if (v > 0.04f && v < 0.90f && u < 0.34f) return Stuff{glow, 0.5f, false, 3.2f};
        return Stuff{{0.62f, 0.74f, 0.75f}, 0.25f};
    };
    Body b = blade({{0.07f, 0.0230f}, {0.30f, 0.0205f}, {0.70f, 0.0195f}, {0.84f, 0.0185f}, {0.93f, 0.0f}}, 0.0075f,
                   steel({0.74f, 0.82f, 0.84f}, 0.20f), light);
    for (const float k : {-1.f, 1.f}) {
        horn(b,
             {{0, 0.058f, 0},
              {k * 0.045f, 0.050f, 0},
              {k * 0.078f, 0.070f, 0},
              {k * 0.072f, 0.104f, 0},
              {k * 0.048f, 0.100f, 0}},
             0.0125f, 0.011f, gilt);
        horn(b, {{k * 0.01f, 0.066f, 0}, {k * 0.030f, 0.088f, 0}, {k * 0.026f, 0.128f, 0}}, 0.008f, 0.007f, gilt);
    }
    b.lathe({0, 0, 0}, {{0, 0.036f}, {0.019f, 0.040f}, {0.024f, 0.056f}, {0.018f, 0.074f}, {0, 0.080f}}, gilt);
    for (const float front : {-1.f, 1.f})
        b.ball({0, 0.057f, front * 0.020f}, {0.012f, 0.014f, 0.008f}, all({glow, 0.05f, false, 0.8f}));
    b.tube({{0, 0.042f, 0}, {0, -0.04f, 0}, {0, -0.135f, 0}}, [](float) { return 0.0125f; }, jade, 20);
    // The rings begin and end at 0.0125, the radius of the grip, so they sit on it without a gap;
    // change both together.
    for (const float at : {0.036f, -0.045f, -0.128f})
        b.lathe({0, at, 0}, {{0.0125f, -0.006f}, {0.0155f, 0}, {0.0125f, 0.006f}}, gilt);
    b.lathe({0, -0.150f, 0}, {{0, -0.016f}, {0.016f, -0.010f}, {0.020f, 0.004f}, {0.013f, 0.018f}, {0, 0.020f}}, gilt);
    return b;
}

Body spiritSword(Colour glow) {
    // A quarter of the glow on a fixed grey keeps the tint faint: pure red gives {0.77, 0.57,
    // 0.58}.
    const Colour pale = glow * 0.25f + Colour{0.52f, 0.57f, 0.58f};  // steel, with a breath of light
    const Skin edge = [=](float u, float v) {
        // The light grows with the square of u, from 0.30 at the ridge to 0.90 at the edge, while
        // the core stays at 0.60: the outline shines most.
        return Stuff{pale, 0.30f, false, 0.30f + 0.60f * u * u, 0, 0, 0.50f + 0.30f * u + 0.1f * v};
    };
    const Skin core = [=](float, float v) { return Stuff{pale * 0.8f, 0.35f, false, 0.60f, 0, 0, 0.55f + 0.2f * v}; };
    Body b = blade({{0.05f, 0.0165f}, {0.45f, 0.0135f}, {0.52f, 0.0f}}, 0.006f, edge, core);
    for (const float k : {-1.f, 1.f})
        horn(b, {{0, 0.045f, 0}, {k * 0.035f, 0.040f, 0}, {k * 0.055f, 0.065f, 0}}, 0.008f, 0.006f,
             all({pale, 0.3f, false, 0.40f}));
    b.tube(
        {{0, 0.04f, 0}, {0, 0, 0}, {0, -0.06f, 0}}, [](float) { return 0.0075f; }, all({pale, 0.4f, false, 0.30f}), 10);
    return b;
}

}  // namespace art::studio
