// Where beasts wait: a stone disc in a cave, chained to columns of basalt that rise around it.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/sheets/kinds/Kinds.h"
#include "art/sheets/kinds/Rooms.h"
#include "art/sheets/studio/Studio.h"

namespace art {
namespace {

using namespace studio;

// Radius and top height of the disc. The profile and the top sheet in addDisc meet at these two,
// and the camera in lair() aims at kHigh and takes its lens from kDisc, so a change moves both
// stone and view.
constexpr float kDisc = 1, kHigh = 0.10f;  // the place in the middle

Colour mixed(Colour a, Colour b, float t) { return a * (1 - t) + b * t; }

Stuff rock(float x, float y, float light = 1) {
    const float grain = roughness(x * 3, y * 3, 5, 5), vein = roughness(x * 0.7f, y * 0.7f, 9, 3);
    return {mixed({0.12f, 0.125f, 0.14f}, {0.36f, 0.36f, 0.39f}, 0.7f * grain + 0.3f * vein) * light, 0.75f};
}

void addCave(Body& b) {
    constexpr float kWide = 11, kLong = 9;
    b.sheet(  // flags, worn and cracked
        4, 4,
        [](float u, float v) {
            return Vec{kWide * (u - 0.5f), 0, 2.6f - kLong * v};
        },
        [](float u, float v) {
            // Rows are 0.62 deep and slabs 0.95 wide. Moving each row on by 0.37 of a slab keeps
            // the joints from lining up, and the noise bends them a little.
            const float x = kWide * u, z = kLong * v, row = std::floor(z / 0.62f);
            const float across = x / 0.95f + 0.37f * row + 0.08f * roughness(x * 2, z * 2, 31);
            const float fx = across - std::floor(across), fz = z / 0.62f - row;
            // Distance to the nearest joint, brought back to lengths on the floor so that joints
            // are equally wide both ways: fx 0.1 and fz 0.5 give min(0.095, 0.31) = 0.095, which
            // is beyond the 0.05 used below.
            const float edge = std::min(std::min(fx, 1 - fx) * 0.95f, std::min(fz, 1 - fz) * 0.62f);
            Stuff s = rock(x, z, 0.65f + 0.5f * random(int(std::floor(across)), int(row), 3));
            const float joint = 1 - softly(0.005f, 0.05f, edge);
            s.colour = s.colour * (1 - 0.75f * joint);
            s.height = 0.02f * (1 - joint) + 0.035f * roughness(x * 4, z * 4, 12, 4);
            return s;
        });
    b.sheet(  // the wall leans over whoever stands there
        260, 150,
        [](float u, float v) {
            const float turn = pi * (1.04f - 1.08f * u), up = 5.2f * v;
            // The radius shrinks with the square of the height: with the noise at 0.5 it is 4.3 at
            // the foot and 4.3 - 2.7 = 1.6 at the top.
            const float out = 4.3f + 1.0f * (roughness(9 * u, 4 * v, 21, 5) - 0.5f) - 0.10f * up * up;
            return Vec{1.05f * out * std::cos(turn), up - 0.1f, 0.9f - out * std::sin(turn)};
        },
        [](float u, float v) { return rock(9 * u, 4 * v, 0.8f); });
    for (int i = 0; i < 34; ++i) {  // rubble at its foot
        const float turn = pi * chance(i, 41), out = 2.5f + 1.2f * chance(i, 42), size = 0.10f + 0.24f * chance(i, 43);
        b.ball({out * std::cos(turn), 0.3f * size, 0.5f - out * std::sin(turn)},
               {size * (0.8f + 0.6f * chance(i, 44)), size * 0.7f, size}, [i](float u, float v) {
                   Stuff s = rock(3 * u + float(i), 2 * v, 0.9f);
                   s.height = 0.12f * roughness(6 * u + float(i), 4 * v, 8, 4);
                   return s;
               });
    }
}

void addDisc(Body& b) {
    const auto stone = [](float u, float v) {
        Stuff s = rock(12 * u, 2 * v, 1.1f);
        s.height = 0.015f * roughness(40 * u, 6 * v, 3, 4);
        return s;
    };
    // The last point of this profile is also the outer edge of the sheet below, at radius kDisc
    // and height kHigh; if the two differ, a gap opens.
    b.lathe({}, {{1.30f, 0.0f}, {1.28f, 0.04f}, {1.14f, 0.05f}, {1.12f, 0.08f}, {kDisc, kHigh}}, stone, false);
    b.sheet(
        144, 24,
        [](float u, float v) {
            return Vec{kDisc * v * std::cos(2 * pi * u), kHigh, kDisc * v * std::sin(2 * pi * u)};
        },
        [](float u, float v) {
            // Sampled by the place on the disc, not by u and v, so the stone has no seam where u
            // returns to its start and is not squeezed at the centre.
            Stuff s = rock(6 * v * std::cos(2 * pi * u), 6 * v * std::sin(2 * pi * u), 1.15f);
            const float ring = std::abs(v - 0.90f) < 0.022f ? 1.f : 0.f;
            if (ring > 0) return Stuff{{1.0f, 0.66f, 0.26f}, 0.3f, true, 0.9f};
            // flames cut into the stone run around it
            const float wave = 24 * u, t = wave - std::floor(wave), tongue = 0.60f + 0.22f * (1 - t) * (1 - t);
            // The 24 tongues start at v = 0.58. Their tips reach 0.82 where t is 0 and sink in a
            // curve to 0.60 where t nears 1, so they stay inside the ring, which begins at 0.878.
            const float cut = v > 0.58f && v < tongue ? 1.f : 0.f;
            s.colour = s.colour * (1 - 0.45f * cut);
            return s;
        });
}

/// Six-sided, broken off aslant; it glows where it left the ground.
void addColumn(Body& b, Vec foot, float radius, float high, int seed) {
    const float turn = chance(seed, 81), aslant = 0.5f * (chance(seed, 82) - 0.5f);
    constexpr float kEdge = 0.93f;  // of its side; the rest closes its top
    b.sheet(
        72, 60,
        [=](float u, float v) {
            // face is the angle from the middle of one of the six sides, -30 to 30 degrees.
            // Dividing by its cosine makes the side straight: 0.87 of the radius at its middle,
            // the full radius at a corner. Past kEdge the width shrinks, to one half at v = 0.965.
            const float a = 2 * pi * u, face = std::fmod(a, pi / 3) - pi / 6,
                        wide = radius * std::cos(pi / 6) / std::cos(face) * std::min(1.f, (1 - v) / (1 - kEdge));
            const float x = wide * std::cos(a + turn), z = wide * std::sin(a + turn);
            // The slant grows from none at the foot to its full amount at the top edge. It follows
            // x, so the lid stays in one tilted plane while it closes.
            return foot + Vec{x, high * std::min(1.f, v / kEdge) + aslant * x * std::min(1.f, v / kEdge), z};
        },
        [=](float u, float v) {
            const float y = high * v, joint = std::abs(std::fmod(y / 0.62f + 0.7f * chance(seed, 83), 1.f) - 0.5f);
            Stuff s = rock(4 * u + float(seed), 1.3f * y, 0.8f + 0.9f * chance(seed + int(6 * u), 84));
            s.height = 0.03f * roughness(9 * u + float(seed), 3 * y, 14, 4) - 0.03f * (1 - softly(0.f, 0.03f, joint));
            // it cracked, and what lies below shines through
            const float vein = std::abs(roughness(7 * u + float(seed), 3.2f * y, 19, 4) - 0.5f),
                        ember = (1 - softly(0.012f, 0.04f, vein)) * std::max(0.f, 1 - y / (0.35f + 0.4f * high));
            // Cracks lie where the noise passes 0.5, and their light fades with height: in a
            // column 1 high, ember reaches 0 at y = 0.35 + 0.4 = 0.75.
            if (ember > 0) s.colour = mixed(s.colour, {1.0f, 0.34f, 0.07f}, ember), s.glow = 2.4f * ember;
            return s;
        });
}

/// Hangs between two places, link by link.
void addChain(Body& b, Vec from, Vec to, float sag) {
    const Skin iron = [](float u, float v) {
        const float rust = roughness(6 * u, 5 * v, 23, 3);
        return Stuff{mixed({0.42f, 0.33f, 0.20f}, {0.20f, 0.11f, 0.06f}, rust), 0.38f + 0.3f * rust, true};
    };
    // A parabola: 4 * t * (1 - t) is 0 at both ends and 1 in the middle, where the chain drops by
    // exactly sag.
    const auto at = [&](float t) { return from + (to - from) * t - Vec{0, 4 * sag * t * (1 - t), 0}; };
    constexpr float kLink = 0.085f;
    // Links are 0.17 long but stand about 0.123 apart, so they reach into one another; 1.04 allows
    // for the sag. A span of 1.53 gives 12.9, cut to 12, and a span too short for one link draws
    // nothing.
    const int links = int((to - from).length() * 1.04f / (1.45f * kLink));
    for (int i = 0; i < links; ++i) {
        const float t = (float(i) + 0.5f) / float(links);
        // Neighbouring links are a quarter turn apart about the chain. A chain must not run along
        // z, because the cross product that gives side would then be zero.
        const Vec along = (at(t + 0.01f) - at(t - 0.01f)).unit(), side = along.cross({0, 0, 1}).unit(),
                  across = i % 2 ? side : along.cross(side);
        std::vector<Vec> ring;
        for (int k = 0; k <= 12; ++k) {
            const float a = 2 * pi * float(k) / 12;
            ring.push_back(at(t) + along * (kLink * std::cos(a)) + across * (0.6f * kLink * std::sin(a)));
        }
        b.tube(
            ring, [](float) { return 0.021f; }, iron, 8);
    }
}

void addColumns(Body& b) {
    int seed = 0;
    for (const float side : {-1.f, 1.f}) {
        for (int i = 0; i < 4; ++i)  // the further out, the higher
            for (int k = 0; k < 4; ++k) {
                // ++seed has to come first, so that x, the height and addColumn share the new
                // number. It runs on through both sides, so one side is not a mirror of the other.
                const float z = 0.05f - 0.72f * float(i) + 0.3f * (chance(++seed, 61) - 0.5f),
                            x = 1.36f + 0.03f * float(i) + 0.27f * float(k) + 0.06f * chance(seed, 62);
                addColumn(b, {side * x, -0.05f, z - 0.13f * float(k)}, 0.17f,
                          (0.34f + 0.62f * float(k) + 0.2f * float(i)) * (0.75f + 0.6f * chance(seed, 63)), seed);
            }
        addChain(b, {side * 1.78f, 1.45f, 0.05f}, {side * 1.06f, 0.12f, 0.25f}, 0.16f);
        addChain(b, {side * 1.82f, 1.75f, -0.75f}, {side * 0.86f, 0.12f, -0.55f}, 0.2f);
        addChain(b, {side * 1.86f, 1.95f, -1.5f}, {side * 0.5f, 0.12f, -0.86f}, 0.24f);
    }
}

Painted lair(const Entry& e) {
    Body b;
    addCave(b), addDisc(b), addColumns(b);
    // the disc lies where the pedestal of the hall does
    constexpr float kAway = 6.2f, kDown = 0.285f;
    Shot shot{.w = e.w * 3 / 2, .h = e.h * 3 / 2};
    shot.eye = {0, kHigh + kAway * std::sin(kDown), kAway * std::cos(kDown)};
    shot.at = {0, kHigh, 0};
    // Solved so that kDisc, seen from kAway, spans 0.27 of the picture's width whatever its
    // height. A square picture gives 0.5 / 0.27 / 6.2, about 0.3.
    shot.lens = float(e.h) / 2 / (0.27f * float(e.w)) / kAway * kDisc;
    shot.down = e.number("foot", 0.8f);
    shot.lamps = {{{-0.70f, 0.80f, 0.60f}, 0.30f, {9.5f, 7.0f, 4.6f}},
                  {{0.85f, 0.40f, 0.30f}, 0.25f, {5.0f, 2.6f, 1.1f}},
                  {{-0.75f, 0.35f, -0.55f}, 0.20f, {13.0f, 5.6f, 1.8f}},
                  {{0.75f, 0.35f, -0.55f}, 0.20f, {13.0f, 5.6f, 1.8f}}};
    shot.above = {0.42f, 0.38f, 0.36f}, shot.below = {0.16f, 0.10f, 0.07f};
    shot.rays = int(e.number("rays", 28));
    const Picture photo = photograph(b, shot);
    Canvas c(e.w, e.h, 1);
    c.picture(photo, 0, 0, c.w(), c.h());
    const float x0 = c.w() / 2, foot = c.h() * shot.down;
    c.paint([&](float x, float y) {  // smoke that the fires light: dark beasts stand out before it
        // The smoke hangs from the same foot line as the disc: with foot at 0.8, its middle lies
        // at 0.38 of the height.
        const float far = std::hypot((x - x0) / (c.h() * 0.42f), (y - foot + c.h() * 0.42f) / (c.h() * 0.40f));
        const float smoke = 0.75f + 0.5f * roughness(x / 60, y / 45, 25, 4);
        return Tint(0xac7c58u).with(0.50f * smoke * std::exp(-far * far * 1.4f));
    });
    vignette(c, x0, c.h() * 0.5f, 0.48f, 0.6f);
    for (int i = 0; i < 46; ++i) {  // sparks
        const float x = c.w() * chance(i, 71), y = c.h() * 0.85f * chance(i, 72), r = 0.6f + 0.9f * chance(i, 73);
        c.spot(x, y, r * 4, Tint(0xff8030, 0.20f)), c.spot(x, y, r, Tint(0xffd090, 0.75f));
    }
    return {c.finished(), {}};
}

}  // namespace

KindTable lairKinds() { return {{"lair", lair}}; }

}  // namespace art
