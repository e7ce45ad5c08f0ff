/*
 * Builds small props for the landscape, picked by name in the function at the end. Each builder
 * starts an empty Sculpture, adds shells, facets, tubes, limbs, leaves and balls to it, and
 * returns it. Stones and crystal columns are shared helpers that add to a Sculpture handed in by
 * the caller. Variety comes from noise fed with loop counters and fixed seeds, so no state is kept
 * between calls.
 */
#include "art/figures/model/Minerals.h"

#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"

namespace art {
namespace {

/// A rough stone; `seed` makes another one.
void boulder(Sculpture& s, Vec at, Vec half, float seed, Colour colour) {
    // Walks over a sphere, u around it and v from the bottom to the top, and stretches each
    // direction by the half axes and by noise.
    s.shell(
        14, 26,
        [&](float u, float v) {
            const float a = 2 * pi * u, high = pi * (v - 0.5f);
            const Vec way{std::cos(high) * std::sin(a), std::sin(high), std::cos(high) * std::cos(a)};
            // The noise is taken from the direction and not from u and v, so the surface closes
            // where u wraps and at both poles. Adding 5 and 7 keeps the first two arguments
            // positive for seeds from 0 up, as the direction's part is never below about -2.2.
            const float rough = 0.80f + 0.45f * mottle(way.x * 1.7f + seed + 5, way.y * 1.7f + way.z * 1.3f + 7, seed);
            return at + Vec{way.x * half.x, way.y * half.y, way.z * half.z} * rough;
        },
        [=](float u, float v) {
            const float grain = mottle(u * 23, v * 11, seed + 3);
            return Finish{mixed(colour, colour * 1.35f, grain) * (0.8f + 0.3f * v), 0.15f, 0, 0.010f * grain};
        });
}

/// A six-sided column that leans as it grows, with a cut tip.
void prism(Sculpture& s, Vec foot, Vec way, float length, float r, Colour colour, float turn) {
    // `way` may have any length but must be neither zero nor parallel to the z axis, or the cross
    // product below vanishes and there is no side to build on.
    way = way.unit();
    const Vec side = Vec{0, 0, 1}.cross(way).unit(), other = way.cross(side), middle = foot + way * (0.5f * length);
    // `far` is a share of the length, `wide` a share of the radius, and `turn` counts in sixths of
    // a circle. Corner 6 falls on corner 0, which closes the last face.
    const auto at = [&](int i, float far, float wide) {
        const float a = 2 * pi * (float(i) + turn) / 6;
        return foot + way * (far * length) + (side * std::cos(a) + other * std::sin(a)) * (wide * r);
    };
    // The tip lies a quarter of the radius off the axis, so the point looks cut at a slant.
    const Vec tip = foot + way * length + side * (0.25f * r);
    for (int i = 0; i < 6; ++i) {
        // Neighbouring faces differ in brightness, so the edges show even in flat light.
        const float bright = i % 2 ? 1.12f : 0.80f;
        // The column widens from 0.85 of its radius at the foot to its full radius at 0.76 of its
        // length: with length 1 and radius 0.135 it grows from 0.115 to 0.135.
        s.facet(at(i, 0, 0.85f), at(i + 1, 0, 0.85f), at(i + 1, 0.76f, 1), at(i, 0.76f, 1), middle,
                [=](float u, float v) {
                    const float edge =
                        std::min(u, 1 - u) < 0.06f ? 0.45f : 0.f;  // light gathers in its edges, and toward the tip
                    return Finish{mixed(colour * (bright * (0.45f + 0.55f * v)), {1, 1, 1}, edge + 0.12f * v), 0.55f,
                                  0.10f + 0.35f * v};
                });
        // Giving the tip twice turns the four-cornered facet into a triangle.
        s.facet(at(i, 0.76f, 1), at(i + 1, 0.76f, 1), tip, tip, middle,
                plain(mixed(colour, {1, 1, 1}, i % 2 ? 0.55f : 0.25f), 0.6f, 0.40f));
    }
}

Sculpture crystals(Colour colour) {
    Sculpture s;
    prism(s, {0, 0, 0}, {0.03f, 1, 0.02f}, 1.00f, 0.135f, colour, 0.2f);
    struct Shoot {
        float x, z, lean, length, r;
    };
    // The lean has the same sign as x, and the z slant follows z, so the shoots spread away from
    // the main column. Their x also sets the turn, so that faces don't line up from one to the
    // next.
    for (const Shoot& p : {Shoot{-0.17f, 0.04f, -0.34f, 0.70f, 0.100f},
                           {0.19f, 0.02f, 0.36f, 0.62f, 0.095f},
                           {-0.28f, 0.12f, -0.75f, 0.42f, 0.070f},
                           {0.30f, 0.12f, 0.80f, 0.38f, 0.070f},
                           {-0.07f, 0.20f, -0.10f, 0.46f, 0.085f},
                           {0.12f, 0.22f, 0.22f, 0.34f, 0.075f},
                           {-0.10f, -0.16f, -0.28f, 0.66f, 0.085f},
                           {0.13f, -0.16f, 0.22f, 0.74f, 0.080f}})
        prism(s, {p.x, 0, p.z}, {p.lean, 1, 0.9f * p.z}, p.length, p.r, colour, 0.5f + 3 * p.x);
    for (int i = 0; i < 9; ++i) {
        // Nine stones 40 degrees apart hide the feet of the columns; the ring is flattened to 0.8
        // in depth.
        const float a = 2 * pi * float(i) / 9 + 0.3f, r = 0.34f + 0.05f * chance(i, 5);
        boulder(s, {r * std::sin(a), 0.03f, 0.8f * r * std::cos(a)},
                Vec{1.2f, 0.8f, 1} * (0.10f + 0.05f * chance(i, 6)), float(i), {0.36f, 0.34f, 0.36f});
    }
    return s;
}

Sculpture ore(Colour colour) {
    Sculpture s;
    boulder(s, {0, 0.24f, 0}, {0.46f, 0.42f, 0.40f}, 3, {0.40f, 0.36f, 0.33f});
    boulder(s, {-0.36f, 0.12f, 0.14f}, {0.24f, 0.20f, 0.22f}, 8, {0.34f, 0.31f, 0.29f});
    boulder(s, {0.38f, 0.10f, 0.16f}, {0.22f, 0.18f, 0.20f}, 12, {0.38f, 0.34f, 0.31f});
    for (int i = 0; i < 22; ++i) {  // nuggets break through wherever it is turned to the light
        // Steps of 2.6 radians, about 149 degrees, scatter the nuggets without lining them up in
        // columns.
        const float a = 2.6f * float(i), high = 0.15f + 1.05f * chance(i, 1);
        const Vec way{std::cos(high) * std::sin(a), std::sin(high), std::cos(high) * std::cos(a)};
        // These half axes are slightly smaller than those of the main boulder, so the nuggets
        // start close to its rough surface.
        const Vec at =
            Vec{0, 0.24f, 0} + Vec{way.x * 0.44f, way.y * 0.40f, way.z * 0.39f} * (0.98f + 0.06f * chance(i, 2));
        const float r = 0.045f + 0.045f * chance(i, 3);
        // The foot is set back by r along the nugget's direction, which sinks it into the stone,
        // while the length of 2.4 r lets the tip stand out.
        prism(s, at - way * r, way + Vec{0.4f * (chance(i, 4) - 0.5f), 0.2f, 0}, 2.4f * r, r, colour, chance(i, 5));
    }
    return s;
}

Sculpture grave() {
    Sculpture s;
    const Colour stone{0.60f, 0.59f, 0.56f};
    s.ball({0, 0.02f, -0.34f}, {0.62f, 0.46f, 0.50f}, [](float u, float v) {
        const float grass = mottle(u * 60, v * 24, 4);
        return Finish{mixed({0.30f, 0.28f, 0.15f}, {0.46f, 0.50f, 0.24f}, grass), 0, 0};
    });
    for (int i = 0; i < 11; ++i) {
        // The angle runs from 63 to 297 degrees, so the border stays open at the front, where the
        // gravestone stands.
        const float a = pi * (0.35f + 1.30f * float(i) / 10);
        boulder(s, {0.66f * std::sin(a), 0.04f, -0.34f + 0.55f * std::cos(a)}, {0.12f, 0.10f, 0.10f}, float(i),
                stone * 0.8f);
    }
    const auto slab = [&](float y, float wide, float deep) { return Ring{{0, y, 0.20f}, {wide, 0, 0}, {0, 0, deep}}; };
    s.tube({slab(0, 0.30f, 0.15f), slab(0.10f, 0.30f, 0.15f), slab(0.12f, 0.22f, 0.10f)}, plain(stone * 0.85f, 0.1f),
           4);
    std::vector<Ring> tablet;
    for (int i = 0; i <= 14; ++i) {  // with a round head
        // Up to y = 0.60 the sides are straight; above that `over` grows from 0 to 1 and the width
        // follows a quarter ellipse down to 0.002 at y = 0.78. Near the top, i = 12 gives over =
        // 0.48 and a half width of 0.165. The inner max keeps rounding from putting a negative
        // number under the root.
        const float y = 0.12f + 0.66f * float(i) / 14, over = std::max(0.f, (y - 0.60f) / 0.18f);
        tablet.push_back(slab(y, 0.185f * std::sqrt(std::max(0.f, 1 - over * over)) + 0.002f, 0.05f));
    }
    s.tube(
        tablet,
        [=](float u, float v) {
            const float across = std::cos(2 * pi * u) / 0.9f;
            const bool front = std::sin(2 * pi * u) > 0;
            if (front && std::abs(across) < 0.22f && v > 0.14f && v < 0.80f) {  // a name, cut deep
                // v is cut into seven rows, and y is the place within a row. Leaving out 0.15 at
                // both ends separates the signs; within them the sine gives cross strokes and the
                // narrow `across` test an upright one.
                const float y = v * 7 - std::floor(v * 7);
                if (y > 0.15f && y < 0.85f && (std::abs(std::sin(y * 14)) < 0.45f || std::abs(across) < 0.05f))
                    return Finish{{0.16f, 0.10f, 0.09f}, 0, 0, 0};
            }
            return Finish{stone * (0.9f + 0.2f * mottle(u * 30, v * 30, 2)), 0.15f, 0, 0.006f};
        },
        20);
    s.ball({0, 0.10f, 0.46f}, {0.10f, 0.08f, 0.08f}, plain(brass * 0.7f, 0.7f));
    // The outer two sticks lean apart, from 0.03 at the foot to 0.048 at the top, while the middle
    // one stays upright as its x is 0.
    for (const float x : {-0.03f, 0.f, 0.03f}) {
        s.limb({{x, 0.14f, 0.46f}, {x * 1.6f, 0.34f, 0.46f}}, {0.008f, 0.008f}, plain({0.62f, 0.20f, 0.12f}));
        s.ball({x * 1.6f, 0.35f, 0.46f}, {0.014f, 0.014f, 0.014f}, plain({1, 0.55f, 0.2f}, 0, 1.5f));
    }
    return s;
}

/// A bush in full bloom, low enough to be picked while one stands before it.
Sculpture blossoms(Colour colour) {
    Sculpture s;
    const auto green = [](float u, float v) {
        const float vein = std::abs(u - 0.25f) < 0.03f ? 0.25f : 0.f;
        return Finish{mixed({0.16f, 0.34f, 0.12f}, {0.46f, 0.66f, 0.24f}, v + vein), 0.2f};
    };
    const auto petal = [=](float, float v) {
        return Finish{mixed(colour * 0.5f, mixed(colour, {1, 1, 1}, 0.15f), v), 0.15f, 0.10f};
    };
    constexpr int kStems = 9;
    for (int i = 0; i < kStems; ++i) {
        // Turning by 2.4 radians, close to the golden angle, keeps stems from standing behind each
        // other. Later stems reach further out and stay lower, from 0.07 out and 0.86 high to 0.43
        // out and 0.42 high, which rounds the bush into a dome.
        const float a = 2.4f * float(i), out = 0.07f + 0.045f * float(i), high = 0.86f - 0.055f * float(i);
        const Vec way{std::sin(a), 0, std::cos(a)}, top = way * out + Vec{0, high, 0};
        s.limb({way * 0.04f, way * (0.45f * out) + Vec{0, 0.55f * high, 0}, top}, {0.020f, 0.017f, 0.013f},
               plain({0.26f, 0.44f, 0.16f}));
        for (int leaf = 0; leaf < 6; ++leaf) {
            // Leaves sit between 0.06 and 0.71 of the stem's height. Their feet lie on the
            // straight line from the root to the top, so they only roughly follow the bent stem.
            const float b = a + 1.9f * float(leaf) + 0.6f, from = high * (0.06f + 0.13f * float(leaf));
            const Vec side{std::sin(b), 0, std::cos(b)}, foot = way * (out * from / high) + Vec{0, from, 0};
            s.leaf({foot, foot + side * 0.16f + Vec{0, 0.09f, 0}, foot + side * 0.33f + Vec{0, 0.03f, 0}},
                   {0.014f, 0.075f, 0.005f}, {0, 1, 0.25f}, green);
        }
        const Vec face = (way * 0.55f + Vec{0, 1, 0.35f}).unit();
        // Face always has an upward part, so it can't be parallel to the z axis and this cross
        // product can't vanish.
        const Vec right = face.cross({0, 0, 1}).unit(), ahead = right.cross(face);
        // Three whorls, from wide open to nearly closed. `opened` also shifts the starting angle,
        // so petals of one whorl don't cover those of the next.
        for (const auto& [count, length, opened] :
             {std::tuple{6, 0.150f, 0.95f}, {5, 0.105f, 0.55f}, {3, 0.065f, 0.2f}})
            for (int k = 0; k < count; ++k) {
                const float b = 2 * pi * float(k) / float(count) + opened;
                const Vec spread = right * std::cos(b) + ahead * std::sin(b);
                // The more open a petal, the more of its length goes outward: the outer whorl ends
                // 0.143 out and 0.043 up, the inner one 0.013 out and 0.079 up.
                const Vec end = top + spread * (length * opened) + face * (length * (1.1f - opened) + 0.02f);
                s.leaf({top, (top + end) * 0.5f + spread * (0.2f * length), end},
                       {0.014f, 0.42f * length, 0.22f * length}, face - spread * 0.3f, petal);
            }
        s.ball(top + face * 0.035f, {0.024f, 0.024f, 0.024f}, plain({0.98f, 0.80f, 0.28f}, 0.2f, 0.3f));
    }
    return s;
}

/// Boards of red lacquer between bands of `metal`, under a round lid.
Sculpture chest(Colour metal) {
    Sculpture s;
    constexpr float wide = 0.44f, deep = 0.30f, high = 0.34f, arch = 0.22f;
    const auto boards = [=](float u, float v) {
        // x is 0 in the middle of the side and 1 at both ends, so one test serves both halves:
        // metal lies at 0.46 to 0.66 and beyond 0.90. `rim` does the same for the top and bottom
        // tenth.
        const float x = std::abs(2 * u - 1), band = std::min(std::abs(x - 0.56f), 1 - x), rim = std::min(v, 1 - v);
        if (band < 0.10f || rim < 0.10f) return Finish{metal * 0.95f, 0.6f, 0, 0.02f};
        // The remainder is the distance to the nearest whole number, which puts dark seams at v =
        // 1/3 and 2/3, between three boards.
        const float seam = std::abs(std::remainder(v * 3, 1.f));
        return Finish{Colour{0.52f, 0.13f, 0.09f} * (seam < 0.07f ? 0.35f : 0.85f + 0.2f * mottle(u * 30, v * 5, 2)),
                      0.3f, 0, 0};
    };
    const Vec inside{0, high / 2, 0};
    const auto corner = [=](float x, float y, float z) { return Vec{x * wide, y * high, z * deep}; };
    for (const float z : {-1.f, 1.f})
        s.facet(corner(-1, 0, z), corner(1, 0, z), corner(1, 1, z), corner(-1, 1, z), inside, boards);
    for (const float x : {-1.f, 1.f})
        s.facet(corner(x, 0, -1), corner(x, 0, 1), corner(x, 1, 1), corner(x, 1, -1), inside, boards);
    constexpr int kStaves = 8;
    const auto stave = [=](int i, float x) {
        // The lid is half an ellipse from the front (i = 0) over the top (i = 4, height 0.56) to
        // the back (i = 8). The factors 1.03 and 1.05 let it overhang the box a little.
        const float a = pi * float(i) / kStaves;
        return Vec{x * wide * 1.03f, high + arch * std::sin(a), deep * 1.05f * std::cos(a)};
    };
    for (int i = 0; i < kStaves; ++i) {
        s.facet(stave(i, -1), stave(i, 1), stave(i + 1, 1), stave(i + 1, -1), inside, [=](float u, float v) {
            const float x = std::abs(2 * u - 1);
            // The same positions as on the box let the bands run on over the lid; the first and
            // last staves are metal throughout, as a rim.
            const bool isBand = std::abs(x - 0.56f) < 0.10f || x > 0.90f || i == 0 || i == kStaves - 1;
            return Finish{isBand ? metal : Colour{0.60f, 0.15f, 0.10f} * (v < 0.08f ? 0.5f : 1), 0.5f, 0, 0};
        });
        // Closes the round ends with a fan of triangles that meet in the middle of the box's upper
        // edge, hence the repeated point.
        for (const float x : {-1.f, 1.f})
            s.facet(stave(i, x), stave(i + 1, x), {x * wide, high, 0}, {x * wide, high, 0}, inside,
                    plain(i % 2 ? metal * 0.8f : Colour{0.45f, 0.11f, 0.08f}, 0.3f));
    }
    s.ball({0, high, deep * 1.08f}, {0.075f, 0.10f, 0.05f}, plain(metal * 1.15f, 0.8f, 0.1f));  // its lock
    s.ball({0, high - 0.02f, deep * 1.08f + 0.05f}, {0.016f, 0.032f, 0.012f}, plain({0.1f, 0.06f, 0.04f}));
    // This must stay after the last part, so that the chest turns as a whole.
    s.turn({0, 1, 0}, 0.5f);  // one sees how deep it is
    return s;
}

/// A pole with a cloth in the wind, on a heap of stones; a golden knob and fringe.
Sculpture flag(Colour cloth) {
    Sculpture s;
    constexpr float high = 2.2f, wide = 1.05f, deep = 0.95f;
    const Colour wood{0.34f, 0.20f, 0.12f}, gold{0.90f, 0.66f, 0.24f};
    s.limb({{0, 0, 0}, {0, high, 0}}, {0.045f, 0.036f}, plain(wood, 0.35f));
    s.ball({0, high + 0.06f, 0}, {0.07f, 0.10f, 0.07f}, plain(gold, 0.9f, 0.1f));
    for (int i = 0; i < 7; ++i) {
        const float a = 2 * pi * float(i) / 7;
        boulder(s, {0.17f * std::sin(a), 0.05f, 0.15f * std::cos(a)}, {0.13f, 0.10f, 0.12f}, float(i),
                {0.40f, 0.38f, 0.36f});
    }
    constexpr int kFolds = 14;
    const auto at = [=](int i, float down) {  // it hangs a little toward its free end
        // At the pole u is 0, so droop and ripple vanish and the cloth stays attached. At the free
        // end the top hangs at 1.94 instead of 2.10, and the cloth is 22 percent shorter.
        const float u = float(i) / kFolds;
        return Vec{0.03f + wide * u, high - 0.10f - deep * down * (1 - 0.22f * u) - 0.16f * u * u,
                   0.13f * u * std::sin(u * 8.5f + down)};
    };
    for (int i = 0; i < kFolds; ++i)
        for (const float side : {-1.f, 1.f})  // both faces of the cloth
            s.facet(at(i, 0), at(i + 1, 0), at(i + 1, 1), at(i, 1), at(i, 0.5f) + Vec{0, 0, side},
                    [=](float u, float v) {
                        // Counts across the whole cloth and not within one fold, so hem and sign
                        // run on over the 14 strips.
                        const float along = (float(i) + u) / kFolds;
                        const bool isHem = v < 0.07f || v > 0.93f || along > 0.94f;
                        // Scaling by the cloth's size before measuring keeps the sign round though
                        // the cloth is wider than deep.
                        const float disc = std::hypot((along - 0.48f) * wide, (v - 0.5f) * deep);
                        const bool isSign = disc < 0.24f && (disc > 0.19f || std::abs(along - 0.48f) < 0.035f);
                        return Finish{isHem || isSign ? gold : cloth * (0.85f + 0.2f * std::cos(along * 8.5f)), 0.15f,
                                      0, 0};
                    });
    s.turn({0, 1, 0}, 0.25f);
    return s;
}

}  // namespace

// Names are matched exactly, and an unknown one gives an empty optional that the caller has to
// check. The grave has its own fixed colours and ignores `colour`.
std::optional<Sculpture> mineral(const std::string& kind, Colour colour) {
    if (kind == "crystals") return crystals(colour);
    if (kind == "ore") return ore(colour);
    if (kind == "blossoms") return blossoms(colour);
    if (kind == "grave") return grave();
    if (kind == "chest") return chest(colour);
    if (kind == "flag") return flag(colour);
    return {};
}

}  // namespace art
