/*
 * Builds the models of things a page still waits for, in a few tones from pale to dark. awaited()
 * is the way in: it looks the name up in a table of makers, hands the chosen one a fresh Bench and
 * lets it fill the bench's Sculpture, then tilts and shades the whole. Travellers take another
 * path, through traveller() and heroBody(). Makers build with y up and the front toward positive
 * z, often with k = -1 and 1 for mirrored halves, and some use the helpers turn(), boards() and
 * roof().
 */
#include "art/sheets/kinds/Awaited.h"

#include <cmath>
#include <map>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Hero.h"
#include "art/sheets/paint/Canvas.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

// the ink that is made of them knows light and dark only
constexpr Colour kPale{0.86f, 0.82f, 0.74f}, kGrey{0.52f, 0.47f, 0.40f}, kDark{0.24f, 0.20f, 0.17f};

/// Turned on a wheel: its outline as pairs of radius and height.
void turn(Sculpture& s, Vec at, const std::vector<std::pair<float, float>>& outline, const Surface& surface,
          const std::function<float(float u, float v)>& relief = {}) {
    // Each pair becomes a level circle around the axis. An open vessel is listed from the foot up
    // the outside, then over the lip and down inside; a radius of 0 closes an end. Surfaces below
    // tell outside from inside by v, which runs along this list from 0 to 1.
    std::vector<Ring> rings;
    for (const auto& [r, y] : outline) rings.push_back({at + Vec{0, y, 0}, {r, 0, 0}, {0, 0, r}});
    s.tube(rounder(rings, 6), surface, 96, relief);
}

/// Boards side by side, `count` of them.
Surface boards(Colour wood, float count) {
    return [=](float u, float) {
        // std::remainder gives the distance to the nearest whole number, so the dark seams lie
        // where u * count is whole: with 4 boards at u = 0, 0.25, 0.5, 0.75 and 1.
        const float seam = std::abs(std::remainder(u * count, 1.f));
        return Finish{wood * (seam < 0.05f ? 0.35f : 0.9f + 0.15f * std::sin(9 * std::floor(u * count + 0.5f))), 0.1f};
    };
}

void teaSet(Bench& b) {
    Sculpture& s = b.s;
    // The rings go out underneath, over the rim and back in on top, which the surface shows darker
    // from v = 0.75. Depth is 0.62 of the width, so the tray is oval.
    std::vector<Ring> tray;
    for (const auto& [r, y] : {std::pair{0.f, -0.08f},
                               {0.84f, -0.08f},
                               {0.90f, -0.02f},
                               {0.92f, 0.03f},
                               {0.88f, 0.03f},
                               {0.85f, -0.01f},
                               {0.f, -0.01f}})
        tray.push_back({{0.06f, y, 0.16f}, {r, 0, 0}, {0, 0, 0.62f * r}});
    s.tube(
        tray,
        [](float, float v) {
            return Finish{v > 0.75f ? kDark * 1.3f : kGrey * 1.1f, 0.2f};
        },
        96);
    const Vec pot{-0.12f, 0, 0};
    turn(s, pot, {{0, 0}, {0.20f, 0}, {0.34f, 0.10f}, {0.40f, 0.25f}, {0.34f, 0.41f}, {0.20f, 0.50f}, {0.18f, 0.52f}},
         plain(kPale, 0.35f));
    turn(s, pot,
         {{0.21f, 0.51f}, {0.20f, 0.55f}, {0.10f, 0.61f}, {0.03f, 0.63f}, {0.055f, 0.68f}, {0.04f, 0.72f}, {0, 0.73f}},
         plain(kPale * 0.9f, 0.35f));
    // The spout begins at 0.32, inside the belly, whose radius here is about 0.37, so no gap
    // shows. The second list holds one radius for each point.
    s.limb({pot + Vec{0.32f, 0.17f, 0}, pot + Vec{0.50f, 0.24f, 0}, pot + Vec{0.57f, 0.42f, 0},
            pot + Vec{0.66f, 0.50f, 0}},
           {0.095f, 0.062f, 0.044f, 0.036f}, plain(kPale, 0.35f));
    s.limb({pot + Vec{-0.30f, 0.42f, 0}, pot + Vec{-0.48f, 0.50f, 0}, pot + Vec{-0.62f, 0.38f, 0},
            pot + Vec{-0.56f, 0.18f, 0}, pot + Vec{-0.36f, 0.12f, 0}},
           {0.034f, 0.036f, 0.036f, 0.034f, 0.030f}, plain(kPale * 0.85f, 0.3f));
    for (const Vec cup : {Vec{0.34f, 0, 0.44f}, Vec{0.70f, 0, 0.26f}})
        turn(s, cup,
             {{0, 0},
              {0.07f, 0},
              {0.075f, 0.03f},
              {0.13f, 0.09f},
              {0.16f, 0.19f},
              {0.145f, 0.19f},
              {0.11f, 0.11f},
              {0, 0.10f}},
             [](float, float v) {
                 return Finish{v > 0.72f ? kDark : kPale, 0.3f};
             });
}

/// Two that have met, or will.
void swords(Bench& b) {
    for (const float k : {-1.f, 1.f}) {
        // Each sword gets a bench of its own, since shift and turn move a whole Sculpture; in the
        // shared one the first sword would be moved again with the second.
        Bench one(b.w);
        Sculpture& s = one.s;
        const Vec inside{0, 0.5f, 0};
        for (const float side : {-1.f, 1.f}) {  // a blade with a ridge has a bright and a dark half
            const Surface steel = [=](float, float v) {
                return Finish{(side > 0 ? kDark * 1.5f : kPale) * (1.12f - 0.22f * v), 0.3f};
            };
            const Vec low{0, 0, 0.035f}, high{0, 1.26f, 0.028f}, point{0, 1.50f, 0}, out{0.094f * side, 0, 0},
                end{0.074f * side, 1.26f, 0};
            // Only the half toward positive z is built; the blade has no back. The first facet
            // runs from guard to shoulder, the second closes to the point, which is why that
            // corner is given twice.
            s.facet(high, end, out, low, inside, steel);
            s.facet(point, point, end, high, inside, steel);
        }
        s.limb({{-0.20f, 0.03f, 0}, {-0.11f, -0.02f, 0}, {0, -0.03f, 0}, {0.11f, -0.02f, 0}, {0.20f, 0.03f, 0}},
               {0.026f, 0.036f, 0.055f, 0.036f, 0.026f}, plain(kPale * 0.95f, 0.4f));
        s.limb({{0, -0.06f, 0}, {0, -0.20f, 0}, {0, -0.36f, 0}}, {0.040f, 0.046f, 0.040f}, [](float, float v) {
            return Finish{std::abs(std::remainder(v * 8, 1.f)) < 0.16f ? kDark : kGrey * 1.25f, 0.1f};
        });
        s.ball({0, -0.40f, 0}, {0.065f, 0.05f, 0.055f}, plain(kPale, 0.4f));
        // The point 0.60 up the blade comes to the origin before the turn, so the swords cross
        // there; 0.06 to either side in depth keeps them from cutting through each other.
        s.shift({0, -0.60f, 0.06f * k}), s.turn({0, 0, 1}, 0.76f * k);
        // The pommel's end after the same shift and turn: -0.40 - 0.60 is its middle, and -1.02
        // lies just inside its lower edge. The tassel is added after the turn so that it hangs
        // straight down; the angle here must match the line above.
        const Vec end = turned({0, -1.02f, 0.06f * k}, {0, 0, 1}, 0.76f * k);
        s.limb({end, end + Vec{0.03f * k, -0.10f, 0.02f}, end + Vec{0.01f * k, -0.17f, 0.02f}}, {0.01f, 0.01f, 0.01f},
               plain(kPale * 0.8f));
        s.limb({end + Vec{0.01f * k, -0.17f, 0.02f}, end + Vec{0, -0.26f, 0.02f}, end + Vec{0.02f * k, -0.36f, 0.02f}},
               {0.022f, 0.036f, 0.046f},
               [](float u, float) { return Finish{kPale * (0.65f + 0.35f * std::abs(std::sin(u * 28)))}; });
        b.s.add(s);
    }
}

/// All that somebody has, in a cloth with clouds and a dark hem whose corners are knotted.
void bundle(Bench& b) {
    Sculpture& s = b.s;
    turn(
        s, {}, {{0, 0}, {0.34f, 0.0f}, {0.54f, 0.14f}, {0.58f, 0.32f}, {0.46f, 0.52f}, {0.22f, 0.66f}, {0.09f, 0.74f}},
        [](float u, float v) {
            // The same wave as in the relief below, 11 folds swayed by 3, so that light and dark
            // sit on the real folds. Whole numbers let the pattern close where u goes from 1 to 0;
            // change both together.
            const float fold = std::sin(2 * pi * 11 * u + 2 * std::sin(2 * pi * 3 * u));
            const bool isCloud = v > 0.40f && v < 0.74f && clouds(u, 1 - (v - 0.40f) / 0.34f, 7, 1) > 0.4f;
            return Finish{(isCloud ? kGrey * 0.9f : kPale) * (0.86f + 0.14f * fold * softly(0.35f, 0.9f, v)),
                          0.05f,
                          0,
                          -1,
                          false,
                          true};
        },
        [](float u, float v) {
            const float a = 2 * pi * u;
            // A factor near 1 for the radius: the folds fade in from v = 0.40 and are deepest at
            // the knot, up to 0.14.
            return 1 + 0.05f * std::sin(2 * a + 1) +
                   0.14f * softly(0.40f, 1, v) * std::sin(11 * a + 2 * std::sin(3 * a));
        });
    const Surface cloth = [](float u, float v) {
        const float aside = std::abs(std::cos(2 * pi * u));
        const bool isHem = aside > 0.62f && aside < 0.80f && v > 0.25f;
        return Finish{(isHem ? kDark * 1.3f : kPale) * (0.75f + 0.25f * aside - 0.15f * v), 0.05f, 0, -1, false, true};
    };
    s.ball({0, 0.78f, 0.02f}, {0.13f, 0.095f, 0.11f}, cloth);
    for (const float k : {-1.f, 1.f}) {
        s.leaf({{0.06f * k, 0.79f, 0.03f},
                {0.24f * k, 0.95f, 0.05f},
                {0.46f * k, 0.98f, 0.04f},
                {0.60f * k, 0.86f, 0.06f}},
               {0.05f, 0.115f, 0.10f, 0.01f}, {0.2f * k, 0.5f, 1}, cloth, 0.03f);
        s.leaf({{0.05f * k, 0.76f, 0.08f}, {0.17f * k, 0.66f, 0.26f}, {0.22f * k, 0.48f, 0.46f}},
               {0.045f, 0.085f, 0.015f}, {0, 0.5f, 1}, cloth, 0.024f);
    }
    s.turn({0, 1, 0}, 0.25f);
}

/// Long letters, one behind the other, with a cord around them.
void letter(Bench& b) {
    Sculpture& s = b.s;
    const Canvas face(68, 112);
    const Mask words = face.text("亲", 24, 12, 20, 20) + face.text("启", 24, 34, 20, 20);
    // Built on its own bench because the turn acts on a whole Sculpture. It turns about a point
    // near the lower end, so the sheets fan out at the top.
    const auto sheet = [&](float turn, float back, float light) {
        Bench one(b.w);
        const Colour paper = kPale * light;
        one.box({0, 0, -back}, {0.34f, 0, 0}, {0, 0.56f, 0}, {0, 0, 0.022f}, plain(paper * 0.7f),
                [=](float u, float v) {  // a strip for whom it is
                    const float x = std::abs(u - 0.5f);
                    // The strip's two lines run 0.15 to 0.175 from the middle. A u or v of 1 gives
                    // an index one past the mask, 68 or 112, hence safe().
                    const bool line = x > 0.15f && x < 0.175f && v > 0.07f &&
                                      v<0.93f, ink = words.safe(int(u * float(words.w)), int(v * float(words.h)))> 0.5f;
                    return Finish{paper * (line || ink ? 0.40f : x < 0.16f ? 1.08f : 0.92f), 0.05f};
                });
        one.s.turn({0, 0, 1}, turn, {0, -0.3f, 0});
        s.add(one.s);
    };
    // Steps of 0.05 in depth exceed the thickness of 0.044, so the sheets do not cut each other,
    // and those behind are darker.
    sheet(-0.26f, 0.10f, 0.62f), sheet(0.20f, 0.05f, 0.78f), sheet(0, 0, 1);
    const Surface cord = [](float u, float v) {
        return Finish{kDark * (1.1f + 0.4f * std::sin(2 * pi * u + 60 * v)), 0.2f};
    };
    const float z = 0.045f;
    s.limb({{-0.36f, -0.06f, -0.12f},
            {-0.35f, -0.07f, z},
            {0, -0.08f, z + 0.01f},
            {0.35f, -0.07f, z},
            {0.36f, -0.06f, -0.12f}},
           {0.02f, 0.02f, 0.02f, 0.02f, 0.02f}, cord);
    for (const float k : {-1.f, 1.f}) {  // a bow
        s.limb({{0, -0.08f, z + 0.03f},
                {0.13f * k, 0.03f, z + 0.06f},
                {0.25f * k, -0.01f, z + 0.05f},
                {0.17f * k, -0.10f, z + 0.05f},
                {0, -0.08f, z + 0.03f}},
               {0.016f, 0.02f, 0.02f, 0.02f, 0.016f}, cord);
        s.limb({{0, -0.08f, z + 0.03f}, {0.07f * k, -0.24f, z + 0.05f}, {(k > 0 ? 0.16f : -0.11f), -0.42f, z + 0.03f}},
               {0.016f, 0.018f, 0.022f}, cord);
    }
    s.ball({0, -0.08f, z + 0.04f}, {0.045f, 0.04f, 0.035f}, cord);
    s.turn({0, 0, 1}, -0.16f), s.turn({0, 1, 0}, 0.22f);
}

/// An upswept roof of tiles, its eaves `deep` before and behind the ridge.
void roof(Sculpture& s, Vec at, float wide, float deep, float high) {
    // The fourth power keeps the middle nearly level and lifts the ends: 0.019 of the height at x
    // = 0.5, 0.30 at x = 1.
    const auto lift = [=](float x) { return 0.30f * high * std::pow(std::abs(x), 4.f); };
    s.shell(
        72, 60,
        [=](float u, float v) {
            // The first half of u goes from the ridge down the front slope, the second comes back
            // up the rear one. Beyond t = 0.85 the surface folds under the eaves, drawing in by a
            // quarter.
            const float x = 2 * v - 1, side = u < 0.5f ? 1.f : -1.f, t = u < 0.5f ? 2 * u : 2 - 2 * u;
            const float out = std::min(1.f, t / 0.85f), under = std::max(0.f, t - 0.85f) / 0.15f;
            return at + Vec{x * wide * (0.90f + 0.10f * out),
                            high * std::pow(1 - out, 1.5f) + lift(x) * (0.4f + 0.6f * out) - 0.05f * under,
                            side * deep * out * (1 - 0.25f * under)};
        },
        [](float u, float v) {
            const float t = u < 0.5f ? 2 * u : 2 - 2 * u, rib = std::abs(std::remainder(v * 30, 1.f)) * 2;
            if (t > 0.82f) return Finish{rib < 0.5f ? kPale * 0.9f : kDark, 0.1f};  // round tiles end the rows
            return Finish{mixed(kGrey * 1.1f, kDark * 0.7f, softly(0.35f, 0.75f, rib)), 0.15f, 0, 0.02f * (1 - rib)};
        });
    std::vector<Vec> ridge;
    for (int i = -4; i <= 4; ++i) {
        const float x = float(i) / 4;
        ridge.push_back(at + Vec{x * wide * 0.93f, high * 1.04f + 1.4f * lift(x), 0});
    }
    s.limb(ridge, std::vector<float>(ridge.size(), 0.045f), plain(kPale * 0.8f));
}

void gate(Bench& b) {
    Sculpture& s = b.s;
    const Surface wall = plain(kGrey * 0.9f), wood = plain(kDark * 1.5f, 0.1f);
    for (const float k : {-1.f, 1.f}) {
        b.box({1.02f * k, 0.42f, 0}, {0.36f, 0, 0}, {0, 0.44f, 0}, {0, 0, 0.10f}, wall, wall);
        roof(s, {1.04f * k, 0.86f, 0}, 0.40f, 0.20f, 0.12f);
        s.limb({{0.66f * k, 0, 0.14f}, {0.66f * k, 1.24f, 0.14f}}, {0.065f, 0.06f}, plain(kPale * 0.75f, 0.15f));
        b.box({0.30f * k, 0.52f, 0.02f}, {0.285f, 0, 0}, {0, 0.52f, 0}, {0, 0, 0.03f}, wood, boards(kGrey * 0.85f, 4));
        // Five rows of four studs: i = 6 is column 2 in row 1, at 0.37 from the middle and 0.345
        // up. Their centres lie 0.005 before the door, so nearly half of each is sunk in it.
        for (int i = 0; i < 20; ++i)
            s.ball({k * (0.10f + 0.135f * float(i % 4)), 0.17f + 0.175f * float(i / 4), 0.055f},
                   {0.026f, 0.026f, 0.026f}, plain(kPale, 0.4f));
        b.wheel({0.10f * k, 0.43f, 0.085f}, {0.05f, 0, 0}, {0, 0.05f, 0}, 0.012f, 0.012f, plain(kPale, 0.5f));
    }
    b.box({0, 1.10f, 0.08f}, {0.70f, 0, 0}, {0, 0.07f, 0}, {0, 0, 0.07f}, wood, plain(kPale * 0.6f));
    b.box({0, 1.14f, 0.20f}, {0.24f, 0, 0}, {0, 0.10f, 0}, {0, 0, 0.03f}, wood, [](float u, float v) {
        const float edge = std::max(std::abs(u - 0.5f) * 2, std::abs(v - 0.5f) * 2 * 0.9f);
        return Finish{edge > 0.84f ? kPale : kDark, 0.1f};
    });
    roof(s, {0, 1.28f, 0.04f}, 1.00f, 0.42f, 0.40f);
    // The topmost tread lies at y = 0, the ground of the gate. Each one below is wider and 0.07
    // lower, and its front edge comes 0.15 farther forward: 0.36, 0.51, 0.66.
    for (int i = 0; i < 3; ++i)  // steps
        b.box({0, -0.035f - 0.07f * float(i), 0.20f + 0.10f * float(i)}, {0.74f + 0.08f * float(i), 0, 0},
              {0, 0.035f, 0}, {0, 0, 0.16f + 0.05f * float(i)}, plain(kPale * 0.8f), plain(kGrey * 0.9f));
    s.turn({0, 1, 0}, 0.42f);
}

void stall(Bench& b) {
    Sculpture& s = b.s;
    const Surface pole = plain(kGrey, 0.1f);
    for (const float k : {-1.f, 1.f}) {
        s.limb({{0.86f * k, 0, 0.42f}, {0.86f * k, 1.22f, 0.42f}}, {0.028f, 0.028f}, pole);
        s.limb({{0.86f * k, 0, -0.40f}, {0.86f * k, 1.52f, -0.40f}}, {0.028f, 0.028f}, pole);
    }
    b.box({0, 0.26f, 0.20f}, {0.76f, 0, 0}, {0, 0.24f, 0}, {0, 0, 0.24f}, plain(kGrey * 0.8f), boards(kGrey * 0.8f, 7));
    b.box({0, 0.52f, 0.20f}, {0.84f, 0, 0}, {0, 0.025f, 0}, {0, 0, 0.30f}, plain(kPale * 0.85f), plain(kPale * 0.8f));
    s.shell(
        60, 80,
        [](float u, float v) {  // a cloth from pole to pole, its hem hangs down in front
            const float x = 2 * v - 1, side = u < 0.5f ? 1.f : -1.f, t = u < 0.5f ? 2 * u : 2 - 2 * u;
            // The first 0.8 of t falls from back to front, the rest is the hem. Over the front
            // poles, at z = 0.42, the cloth hangs near 1.24, just above their tops at 1.22; move
            // one and the other must follow.
            const float slope = std::min(1.f, t / 0.8f), hem = std::max(0.f, t - 0.8f) / 0.2f;
            const float sag = 0.06f * std::sin(pi * slope) * (0.5f + 0.5f * std::cos(2 * pi * x));
            return Vec{x * 1.02f,
                       1.56f - 0.36f * slope - sag - hem * (0.13f + 0.05f * std::abs(std::cos(pi * 3.5f * x))),
                       -0.50f + 1.10f * slope + 0.01f * side + 0.02f * hem * std::sin(x * 25)};
        },
        [](float, float v) {
            const bool stripe = int(v * 7) % 2;
            return Finish{stripe ? kGrey * 0.75f : kPale, 0.05f, 0, -1, false, true};
        });
    // 0.545 is the top of the counter, 0.52 plus half its thickness of 0.05.
    for (const float x : {-0.52f, 0.04f})  // empty baskets
        turn(s, {x, 0.545f, 0.20f},
             {{0, 0}, {0.14f, 0}, {0.19f, 0.07f}, {0.22f, 0.15f}, {0.20f, 0.15f}, {0.15f, 0.06f}, {0, 0.04f}},
             [](float u, float v) {
                 // A checker of 28 by 18 cells; 28 is even, so the pattern also alternates across
                 // the seam where u closes.
                 const bool weave = (int(u * 28) + int(v * 18)) % 2;
                 return Finish{v > 0.62f ? kDark : weave ? kPale * 0.9f : kGrey * 0.8f, 0.05f};
             });
    turn(s, {0.54f, 0.545f, 0.18f},
         {{0, 0}, {0.09f, 0}, {0.15f, 0.10f}, {0.14f, 0.20f}, {0.07f, 0.27f}, {0.09f, 0.31f}, {0, 0.31f}},
         plain(kGrey * 1.2f, 0.3f));
    s.limb({{0.80f, 1.18f, 0.56f}, {0.80f, 1.02f, 0.56f}}, {0.008f, 0.008f}, plain(kDark));
    turn(s, {0.80f, 0.74f, 0.56f}, {{0.05f, 0}, {0.12f, 0.05f}, {0.15f, 0.14f}, {0.12f, 0.23f}, {0.05f, 0.28f}},
         [](float u, float) {
             return Finish{kPale * (std::abs(std::sin(pi * 9 * u)) < 0.25f ? 0.6f : 1.05f), 0.1f, 0.15f};
         });
    s.turn({0, 1, 0}, 0.36f);
}

/// Old bronze on three feet: whoever asks for its weight wants to be the first of all.
void cauldron(Bench& b) {
    Sculpture& s = b.s;
    const Colour bronze = kGrey * 1.15f;
    turn(s, {},
         {{0, 0.30f},
          {0.24f, 0.31f},
          {0.42f, 0.40f},
          {0.50f, 0.58f},
          {0.47f, 0.78f},
          {0.46f, 0.84f},
          {0.54f, 0.87f},
          {0.54f, 0.92f},
          {0.46f, 0.92f},
          {0.42f, 0.74f},
          {0, 0.60f}},
         [=](float u, float v) {
             // Asked from the top down, since the inside would pass the test for the rim too. v =
             // 0.40 gives band 0.5, the middle of the ornament.
             if (v > 0.80f) return Finish{kDark * 0.6f};
             if (v > 0.56f) return Finish{kPale, 0.4f};
             const float band = (v - 0.33f) / 0.14f;
             if (band > 0 && band < 1) return Finish{fret(u, band, 18) ? kPale : kDark, 0.3f};
             return Finish{bronze, 0.35f};
         });
    for (int i = 0; i < 3; ++i) {
        const float a = pi * (0.5f + 2.f * float(i) / 3) + 0.25f;
        const Vec out{std::cos(a), 0, std::sin(a)};
        // Legs start at 0.34 from the axis, inside the belly, a third of a turn apart, and splay
        // out to 0.46 at the feet.
        s.limb({out * 0.34f + Vec{0, 0.44f, 0}, out * 0.42f + Vec{0, 0.26f, 0}, out * 0.40f + Vec{0, 0.08f, 0},
                out * 0.46f + Vec{0, -0.06f, 0}},
               {0.12f, 0.085f, 0.062f, 0.085f}, plain(bronze, 0.35f));
    }
    for (const float k : {-1.f, 1.f})
        s.limb({{0.48f * k, 0.86f, -0.13f},
                {0.56f * k, 1.10f, -0.13f},
                {0.58f * k, 1.18f, 0},
                {0.56f * k, 1.10f, 0.13f},
                {0.48f * k, 0.86f, 0.13f}},
               {0.045f, 0.045f, 0.045f, 0.045f, 0.045f}, plain(kPale * 0.9f, 0.4f));
    s.turn({0, 1, 0}, 0.30f);
}

/// Somebody on his way who has not turned around yet: two men, their hair tied in cloth, and a lady in a cloak.
Sculpture traveller(int which) {
    // `which` must be 1, 2 or 3, since it picks the crown by which - 1.
    constexpr const char* crowns[]{"kerchief", "lotus", "scarf"};
    Outfit outfit{.cut = which == 2 ? Outfit::Cut::Robe : Outfit::Cut::Coat,
                  .splendour = 1,
                  .cloth = which == 1 ? kPale : kGrey * (which == 2 ? 1.3f : 0.9f),
                  .under = kGrey,
                  .metal = kDark,
                  .hair = kDark * 0.5f,
                  .female = which == 2,
                  .close = true,
                  .ornaments = {{"crown", crowns[which - 1]},
                                {"plume", which == 1 ? "6c5c4c" : "a8987c"},
                                {which == 2 ? "cape" : "build", which == 2 ? "long" : "hero"},
                                {"back", which == 3 ? "sheath" : "none"}}};
    Pose pose = poseOf("walk", which == 1 ? 0.05f : which == 2 ? 0.45f : 0.62f);
    if (which == 1) pose.rightHand = {-0.30f, -0.16f, 0.26f};
    // Taken only after the hand was moved, so the staff goes where heroBody() will put that hand;
    // it stands on y = 0.
    const Bones bones(pose, outfit.female);
    Sculpture s = heroBody(outfit, pose);
    if (which == 1) {  // a staff
        const Vec hand = bones.hand[0];
        s.limb({{hand.x, 0, hand.z + 0.03f}, hand, hand + Vec{0, 0.62f, -0.02f}}, {0.016f, 0.017f, 0.018f},
               plain(kPale * 0.8f));
    }
    return s;
}

}  // namespace

Sculpture awaited(const std::string& thing, int which) {
    static const std::map<std::string, void (*)(Bench&)> makers = {
        {"teaset", teaSet}, {"swords", swords}, {"bundle", bundle},    {"letter", letter},
        {"gate", gate},     {"stall", stall},   {"cauldron", cauldron}};
    if (thing == "traveller") {
        Sculpture s = traveller(which);
        // Half a turn shows the back, a little aside for each. This must come before the tilt:
        // afterwards it would lean the body the other way.
        s.turn({0, 1, 0}, pi + (which == 1 ? 0.3f : which == 2 ? -0.15f : -0.4f));
        s.turn({1, 0, 0}, -0.42f);  // seen from the height of his eyes
        s.shade();
        return s;
    }
    const auto maker = makers.find(thing);
    // An unknown name gives an empty Sculpture, which callers must check for; `which` matters to
    // travellers alone.
    if (maker == makers.end()) return Sculpture();
    static const Ware none;
    Bench bench(none);
    maker->second(bench);
    const bool hangs = thing == "letter" || thing == "swords";  // what stands lies lower than the eyes
    bench.s.turn({1, 0, 0}, hangs ? -0.45f : -0.26f);
    bench.s.shade();
    // A member is not moved out by itself on return; without std::move the whole model would be
    // copied.
    return std::move(bench.s);
}

}  // namespace art
