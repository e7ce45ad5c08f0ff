/*
 * Builds hair out of many thin tubes. The three public functions share one plan: first a darker
 * sheet beneath or inside the hairs, so that gaps between them show shade, then loops that work
 * out a few points for each hair and pass them to hair(), which adds the tube to the Body. A lock
 * follows a free curve with a frame across it, while the two heads set their points through
 * Scalp::at. Numbers from chance, keyed by the hair's index, vary place, length and tone.
 */
#include "art/sheets/studio/Tresses.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"

namespace art::studio {
namespace {

void hair(Body& body, const std::vector<Vec>& way, float thick, Colour colour) {
    const int steps = int(way.size()) * 2;
    body.sheet(
        3, steps,
        [&](float u, float v) {
            const Vec p = curveAt(way, v),
                      along = (curveAt(way, std::min(1.f, v + 0.03f)) - curveAt(way, std::max(0.f, v - 0.03f))).unit();
            // Any vector that does not run along the hair serves to find a side. Where the hair
            // runs nearly along z that cross product shrinks toward zero, so x takes over.
            const Vec side = along.cross(std::abs(along.z) < 0.9f ? Vec{0, 0, 1} : Vec{1, 0, 0}).unit(),
                      up = side.cross(along);
            // Full thickness until v = 0.7075, where 3.2 * (1.02 - v) is 1; at the tip 0.064 of it
            // is left, so the tube never closes to a point.
            const float r = thick * std::min(1.f, 3.2f * (1.02f - v));
            return p + (side * std::cos(2 * pi * u) + up * std::sin(2 * pi * u)) * r;
        },
        all({colour, 0.40f}));
}

// lock draws nothing else with seed + 4, so a hair's tone is not tied to its length or place.
Colour toned(Colour colour, int i, int seed) { return colour * (0.62f + 0.62f * chance(i, seed + 4)); }

}  // namespace

Body lock(const std::vector<Vec>& way, const std::function<float(float)>& wide, float flat, int hairs, Colour colour,
          int seed) {
    Body body;
    const auto frame = [&](float v) {
        const Vec along = (curveAt(way, std::min(1.f, v + 0.02f)) - curveAt(way, std::max(0.f, v - 0.02f))).unit();
        const Vec side = along.cross(std::abs(along.z) < 0.95f ? Vec{0, 0, 1} : Vec{0, 1, 0}).unit();
        return std::pair{side, side.cross(along)};
    };
    // where it thins out, it parts into strands that the wind keeps from each other
    const float half = wide(0.5f);
    // With 0.3 in the middle, 0.1 at the end is loose, being under 0.15, while 0.2 stays whole.
    const bool loose = wide(1) < 0.5f * half;
    const auto parted = [&](float v) { return loose ? softly(0.40f, 1, v) : 0; };
    // no light comes through its middle
    body.sheet(
        20, 40,
        [&](float u, float v) {
            const auto [side, up] = frame(v);
            // In a loose lock the sheet shrinks from 0.50 on and is gone by 0.85, or it would fill
            // the gaps between the strands.
            const float r = 0.80f * wide(v) * (loose ? softly(0.85f, 0.50f, v) : 1);
            return curveAt(way, v) + side * (r * std::cos(2 * pi * u)) + up * (r * flat * std::sin(2 * pi * u));
        },
        all({colour * 0.55f, 0.6f}));
    const int last = std::max(8, int(way.size()) * 2);
    for (int i = 0; i < hairs; ++i) {
        // Each hair turns about 137.5 degrees on from the last, which spreads them around without
        // lining up. The square root pushes them outward: a chance of 0.25 gives 0.5, and far
        // becomes 0.87.
        const float turn = 2.399963f * float(i), far = 0.72f + 0.30f * std::sqrt(chance(i, seed + 1)),
                    end = 0.80f + 0.20f * chance(i, seed + 2), twist = 0.9f * (chance(i % 11, seed + 3) - 0.5f),
                    stray = chance(i, seed + 5) > 0.96f ? 1.25f : 1.f;
        const int strand = i % 7;
        const float aside = 2.4f * float(strand) + float(seed),
                    spread = half * (0.5f + 1.3f * chance(strand, seed + 6));
        std::vector<Vec> points;
        for (int k = 0; k <= last; ++k) {
            // Up to 0.40 of the way open is 0, and so is off. Beyond it each of the seven strands
            // is drawn toward its own angle, aside, while r shrinks to as little as 0.45 of
            // itself.
            const float t = end * float(k) / float(last), a = turn + twist * t * 2 + 0.12f * std::sin(9 * t + turn),
                        open = parted(t), off = spread * open * (1 + 0.3f * std::sin(7 * t + aside)),
                        r = wide(t) * far * (1 + (stray - 1) * t) * (1 - 0.55f * open);
            const auto [side, up] = frame(t);
            points.push_back(curveAt(way, t) + side * (r * std::cos(a) + off * std::cos(aside)) +
                             up * (r * flat * std::sin(a) + off * flat * std::sin(aside)));
        }
        hair(body, points, 0.0068f, toned(colour, i, seed));
    }
    return body;
}

Body parted(const Scalp& scalp, Colour colour) {
    Body body;
    // from the parting to behind the ear: along the forehead, and over the crown
    const std::vector<Vec> front{Scalp::hairline.begin(), Scalp::hairline.end()},
        back{{0.01f, 0.90f, -0.62f}, {0.30f, 0.70f, -0.72f},  {0.60f, 0.40f, -0.80f},
             {0.74f, 0.05f, -0.80f}, {0.74f, -0.25f, -0.74f}, {0.66f, -0.50f, -0.66f}},
        top{{0.01f, 1.0f, 0.10f},   {0.46f, 0.90f, 0.08f},   {0.82f, 0.52f, 0.02f},
            {0.96f, 0.10f, -0.14f}, {0.92f, -0.22f, -0.32f}, {0.80f, -0.50f, -0.42f}};
    const auto at = [&](float side, float s, float v, float lift) {
        const Vec a = curveAt(front, v), b = curveAt(top, v), c = curveAt(back, v);
        // s leads from the forehead at 0 over the crown at 0.5 to the back at 1. Only x takes the
        // sign of side, so the same curves serve both halves.
        const Vec way = s < 0.5f ? mix(a, b, 2 * s) : mix(b, c, 2 * s - 1);
        // Starts at 0.069 by the parting, swells to 0.11 near v = 0.42 and ends at 0.045; without
        // the min the sine would turn negative at the end.
        const float full = 0.045f + 0.065f * std::sin(pi * std::min(1.f, 0.12f + 0.9f * v));
        return scalp.at({side * way.x, way.y, way.z}, full * std::lerp(0.45f, 1.f, softly(0, 0.14f, s)) + lift);
    };
    for (const float side : {-1.f, 1.f}) {
        // The least height is 0.045 * 0.45 = 0.02025, so a lift of -0.02 keeps the sheet just
        // above zero.
        body.sheet(60, 40, [&](float u, float v) { return at(side, u, v, -0.02f); }, all({colour * 0.5f, 0.6f}));
        constexpr int count = 1500;
        for (int i = 0; i < count; ++i) {
            const float s = float(i) / count, wave = 0.010f * (chance(i % 17, 3) - 0.5f);
            std::vector<Vec> points;
            for (int k = 0; k <= 9; ++k) {
                const float v = float(k) / 9;
                // The wave would carry the first and last hairs past the outer curves, hence the
                // clamp.
                points.push_back(at(side, std::clamp(s + wave * std::sin(7 * v + float(i % 17)), 0.f, 1.f), v,
                                    0.012f * chance(i, 7) + 0.008f * std::sin(float(i) * 0.11f)));
            }
            hair(body, points, 0.0072f, toned(colour, i, 11));
        }
        for (int i = 0; i < 620; ++i) {  // short ones grow before the others, and join them
            const float from = 0.02f + 0.62f * float(i) / 620, far = 0.02f + 0.09f * chance(i, 21) * chance(i, 22);
            std::vector<Vec> points;
            for (int k = 0; k <= 5; ++k) {
                const float t = float(k) / 5, v = from + 0.16f * t;
                // The root lies up to far ahead of the hairline; the square lets the hair bend
                // back onto it by t = 1.
                const Vec edge = curveAt(front, v), way = mix(edge, {0, 0.05f, 1}, far * (1 - t) * (1 - t));
                points.push_back(scalp.at({side * way.x, way.y, way.z}, 0.002f + 0.030f * t));
            }
            hair(body, points, 0.0036f, toned(colour, i, 13));
        }
    }
    return body;
}

Body combedBack(const Scalp& scalp, Vec knot, Colour colour) {
    Body body;
    const Vec end = knot.unit();
    const auto at = [&](float a, float v, float lift) {  // `a` runs around the head, 0 is ahead
        // The hairline's height as an angle. Each softly has run out before its bound, and the
        // next begins after it, so neighbouring pieces meet: both give -0.16 at 1.25. Change such
        // values in pairs.
        const float side = std::abs(a), low = side < 0.75f   ? std::lerp(0.52f, 0.50f, side / 0.75f)
                                              : side < 1.25f ? std::lerp(0.50f, -0.16f, softly(0.80f, 1.22f, side))
                                              : side < 1.60f ? std::lerp(-0.16f, 0.22f, softly(1.28f, 1.45f, side))
                                                             : std::lerp(0.22f, -0.55f, softly(1.75f, 2.4f, side));
        const Vec from{std::sin(a) * std::cos(low), std::sin(low), std::cos(a) * std::cos(low)};
        return scalp.at(mix(from, end, v).unit(), 0.012f + 0.034f * softly(0, 0.25f, v) + lift);
    };
    body.sheet(
        120, 30, [&](float u, float v) { return at(2 * pi * u - pi, 0.03f + 0.96f * v, -0.012f); },
        all({colour * 0.5f, 0.6f}));
    constexpr int count = 2600;
    for (int i = 0; i < count; ++i) {
        const float a = 2 * pi * float(i) / count - pi, from = 0.06f * chance(i, 3);
        std::vector<Vec> points;
        for (int k = 0; k <= 8; ++k) {
            const float v = from + (0.99f - from) * float(k) / 8;
            // The wave may carry a slightly past pi; low has settled by 2.4, so the hair closes
            // behind the head without a step.
            points.push_back(at(a + 0.03f * std::sin(6 * v + 5 * chance(i % 13, 2)), v, 0.014f * chance(i, 7)));
        }
        hair(body, points, 0.0070f, toned(colour, i, 12));
    }
    return body;
}

}  // namespace art::studio
