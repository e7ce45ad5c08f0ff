/*
 * Shapes the things the companions hold or stand among, each placed by her bones and coloured from
 * her outfit. The functions run while she is being dressed, when w.other, w.rests and w.travels
 * are already set. What belongs in front of her goes into w.body and what belongs at her back into
 * w.behind, which a window paints beneath her and a map joins to her. Loose things also read the
 * drag of the pose, so that they lag when she moves. Where w.o.close is asked, it gives finer
 * shapes for the window.
 */
#include <cmath>

#include "art/common/Numbers.h"
#include "art/companions/Beauty.h"
#include "art/figures/model/Regalia.h"

namespace art {
namespace {

constexpr Vec up{0, 1, 0};

/// Thin silk with a bright edge, that shines a little where light falls through it.
Surface gauze(Colour silk, Colour edge, float shine = 0.15f) {
    // u runs around the flat cross-section, so its cosine is near 1 or -1 at the two edges and
    // passes 0 on the faces. That is how the same test finds both hems. The colours are captured
    // by value, as the surface outlives this call.
    return [=](float u, float v) {
        const float across = std::cos(2 * pi * u), fold = std::sin(across * 6 + 3 * std::sin(v * 9) + v * 7);
        if (std::abs(across) > 0.90f) return Finish{edge, 0.3f, shine};
        return Finish{silk * (0.88f + 0.12f * fold), 0.25f, shine, 0.003f * fold};
    };
}
// Hangs along the world's up and not along the hand, so it falls straight in any pose.
void tassel(Sculpture& s, Vec at, float length, Colour colour) {
    s.limb({at, at - up * (0.3f * length), at - up * length}, {0.005f, 0.014f, 0.020f}, plain(colour, 0.1f));
}
void openFan(Sculpture& s, Vec hand, Vec along, Colour leaf, Colour tip, Colour bone) {
    // along must be a unit vector, and not parallel to face, or flat would have no direction. The
    // 13 leaves spread from -1.30 to 1.30 radians, about 149 degrees in all, and the seventh, at
    // 0, points along.
    constexpr int folds = 13;
    const Vec face = Vec{0, 0.25f, 1}.unit(), flat = along.cross(face).unit();
    for (int i = 0; i < folds; ++i) {
        const float a = 1.30f * (2 * float(i) / (folds - 1) - 1);
        const Vec way = along * std::cos(a) + flat * std::sin(a);
        // Bare sticks up to 0.34 of the length, then the painted leaf, then a rim. Every other
        // leaf is darker, which shows the folds.
        s.leaf({hand, hand + way * 0.14f, hand + way * 0.24f, hand + way * 0.34f}, {0.008f, 0.026f, 0.042f, 0.050f},
               face, [=](float, float v) {
                   if (v < 0.34f) return Finish{bone, 0.5f};
                   if (v > 0.94f) return Finish{bone, 0.6f, 0.1f};
                   return Finish{mixed(leaf, tip, softly(0.45f, 0.95f, v)) * (i % 2 ? 1.f : 0.88f), 0.1f, 0.08f};
               });
    }
    tassel(s, hand - along * 0.02f, 0.16f, tip);
}
void slimSword(Sculpture& s, Vec hand, Vec along, Colour steel, Colour gold, Colour silk) {
    // Two directions across the blade: broad for its width and the guard, face for the flat side.
    // along has to be a unit vector, since the lengths below are real measures.
    const Vec broad = along.cross(Vec{0.2f, 0.2f, 1}).unit(), face = along.cross(broad);
    s.limb({hand - along * 0.09f, hand + along * 0.05f}, {0.013f, 0.013f}, plain(gold * 0.5f, 0.3f));
    s.leaf({hand + along * 0.05f - broad * 0.06f, hand + along * 0.075f, hand + along * 0.05f + broad * 0.06f},
           {0.012f, 0.022f, 0.012f}, face, plain(gold, 0.8f), 0.016f);
    s.leaf(
        {hand + along * 0.06f, hand + along * 0.35f, hand + along * 0.62f, hand + along * 0.74f},
        {0.026f, 0.025f, 0.021f, 0.002f}, face,
        [=](float u, float) {
            // Small on the middle line of the flat side, so the test lights a narrow ridge there.
            const float ridge = std::abs(std::cos(2 * pi * u));
            return Finish{steel * (ridge < 0.25f ? 1.15f : 0.9f), 0.85f, 0.15f};
        },
        0.010f);
    // The silk is tied behind the grip and falls down whichever way the sword points, swaying a
    // little to each side.
    const Vec end = hand - along * 0.10f;
    s.leaf({end, end - up * 0.10f + broad * 0.02f, end - up * 0.24f - broad * 0.02f, end - up * 0.36f + broad * 0.03f},
           {0.008f, 0.020f, 0.024f, 0.018f}, {0, 0, 1}, gauze(silk, silk), 0.006f);
}
/// It winds around her from the floor up to her hand.
void brook(Beauty& w) {
    const Vec hand = w.b.hand[1];
    const float lags = 0.6f * w.pose.drag;
    // One turn around her while t goes from 0 to 1: it starts at her left, is behind her at 0.25,
    // at her right at 0.5 and in front at 0.75. From 0.66 on it is drawn towards her left hand.
    const auto at = [&](float t) {
        const float angle = pi * (0.5f + 2 * t), r = 0.54f - 0.16f * t;
        const Vec round{w.b.hips.x + r * std::sin(angle), 0.10f + 0.78f * t, 0.66f * r * std::cos(angle) - lags};
        return mix(round, hand + Vec{0.02f, 0.06f, 0}, softly(0.66f, 1.04f, t));
    };
    // Two tubes, because the first half passes behind her. The first covers t from -0.04 to 0.52,
    // the second from 0.38 to 1.06, and they overlap so that no gap shows at her side.
    for (const bool isBehind : {true, false}) {
        std::vector<Ring> rings;
        for (int i = 0; i <= 22; ++i) {
            const float t = isBehind ? -0.04f + 0.56f * float(i) / 22 : 0.38f + 0.68f * float(i) / 22;
            // The direction comes from two points close by on either side, and the ring is set
            // square to it.
            const Vec along = (at(t + 0.01f) - at(t - 0.01f)).unit(), out = along.cross(up).unit(),
                      high = out.cross(along);
            // Each tube swells at its beginning and thins out near the hand. The added 0.004 keeps
            // a ring from shrinking to nothing.
            const float wide =
                0.052f * softly(isBehind ? -0.05f : 0.36f, isBehind ? 0.10f : 0.50f, t) * softly(1.08f, 0.90f, t) +
                0.004f;
            rings.push_back({at(t) + up * (0.02f * std::sin(19 * t)), high * wide, out * (0.75f * wide)});
        }
        (isBehind ? w.behind : w.body)
            .tube(
                rings,
                [](float u, float v) {
                    const float across = std::cos(2 * pi * u), foam = std::sin(across * 5 + 16 * v);
                    if (std::abs(across) > 0.86f) return Finish{{0.94f, 0.99f, 1}, 0.5f, 0.35f};
                    return Finish{mixed({0.20f, 0.58f, 0.90f}, {0.70f, 0.92f, 1}, 0.5f + 0.5f * foam), 0.7f, 0.25f};
                },
                w.o.close ? 30 : 10);
    }
    // Between 0.45 and 0.53, where the two tubes overlap, so it also covers the joint. Each use of
    // chance has its own second number, so size and place vary apart.
    for (int i = 0; i < 16; ++i) {  // foam where it turns
        const float r = 0.016f + 0.024f * chance(i, 5);
        w.body.ball(at(0.45f + 0.08f * chance(i, 6)) + Vec{-0.02f, 0.11f * (chance(i, 7) - 0.5f), 0.03f}, {r, r, r},
                    plain({0.90f, 0.97f, 1}, 0.4f, 0.2f));
    }
    for (int i = 0; i < 14; ++i) {  // drops that spring from it
        const float r = 0.008f + 0.010f * chance(i, 1);
        w.body.ball(
            at(0.42f + 0.60f * chance(i, 2)) + Vec{0.16f * (chance(i, 3) - 0.5f), 0.08f + 0.08f * chance(i, 4), 0.04f},
            {r, 1.3f * r, r}, plain({0.75f, 0.93f, 1}, 0.8f, 0.3f));
    }
}
/// They break behind her like two wings.
void waves(Beauty& w) {
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 5; ++i) {
            // Five to a side, from near upright to somewhat below level, at 0.62 to 1.98 radians.
            // Their lengths are 0.84, 0.79, 0.66, 0.61 and 0.48.
            const float a = 0.62f + 0.34f * float(i), far = 0.84f - 0.09f * float(i) + 0.04f * float(i % 2);
            const auto wing = [&](float t) {
                const float turn = a - 0.55f * t * t;  // each curls over at its end
                // The two lowest sag as well, and each lies 0.012 behind the one before, so that
                // they do not cut through each other.
                return w.b.at(side * (0.05f + far * t * std::sin(turn)),
                              -0.16f + far * t * std::cos(turn) - 0.30f * t * t * float(i > 2),
                              -0.16f - (0.18f + 0.6f * w.pose.drag) * t - 0.012f * float(i));
            };
            w.behind.leaf(
                {wing(0), wing(0.3f), wing(0.6f), wing(0.85f), wing(1)}, {0.03f, 0.075f, 0.095f, 0.060f, 0.004f},
                w.b.ahead,
                [](float u, float v) {
                    const float across = std::cos(2 * pi * u), foam = std::sin(7 * across + 9 * v);
                    if (std::abs(across) > 0.86f || v > 0.93f) return Finish{{0.93f, 0.98f, 1}, 0.4f, 0.25f};
                    return Finish{mixed({0.25f, 0.60f, 0.90f}, {0.72f, 0.91f, 1}, softly(0.1f, 1, v + 0.16f * foam)),
                                  0.6f, 0.18f};
                },
                0.012f);
        }
}
void lotus(Beauty& w) {
    for (int ring = 0; ring < 2; ++ring)
        for (int i = 0; i < 12; ++i) {
            // The inner ring is shifted by half a step, 15 degrees, so its petals stand in the
            // gaps of the outer one, and its tips are higher.
            const float a = 2 * pi * (float(i) + 0.5f * float(ring)) / 12, far = ring ? 0.40f : 0.48f;
            const Vec out{std::sin(a), 0, 0.8f * std::cos(a)};
            // Measured from the floor beneath her hips. Petals that point to the front go before
            // her feet and the others behind, which closes the flower around her.
            const auto at = [&](float r, float high) { return out * (r * far) + Vec{w.b.hips.x, high, 0}; };
            (out.z > 0.1f ? w.body : w.behind)
                .leaf(
                    {at(0.55f, 0.0f), at(0.85f, 0.02f), at(1.05f, 0.08f + 0.03f * float(ring)),
                     at(1.08f, 0.16f + 0.05f * float(ring))},
                    {0.04f, 0.085f, 0.075f, 0.003f}, out * -1 + up * 0.6f,
                    [](float, float v) {
                        return Finish{mixed({1, 0.95f, 0.93f}, {1, 0.52f, 0.66f}, softly(0.5f, 1, v)), 0.2f, 0.2f};
                    },
                    0.008f);
        }
}

}  // namespace

void holdBasket(Beauty& w) {
    // The basket hangs upright from the hand. Its handle peaks at 0.12 + 0.21 = 0.33 above the
    // foot, which is exactly the hand, so these numbers change together.
    const Vec hook = w.b.hand[0], foot = hook - up * 0.33f;
    const Surface wicker = [](float u, float v) {
        return Finish{Colour{0.80f, 0.60f, 0.34f} * ((int(u * 24) + int(v * 6)) % 2 ? 1.1f : 0.72f), 0.15f};
    };
    // The rings run from the closed bottom up the outside to the rim at 0.13, then back inside to
    // a closed top at 0.10, on which the filling lies.
    std::vector<Ring> side;
    for (const auto& [high, wide] :
         {std::pair{0.f, 0.001f}, {0.f, 0.10f}, {0.07f, 0.15f}, {0.13f, 0.165f}, {0.11f, 0.15f}, {0.10f, 0.001f}})
        side.push_back({foot + up * high, {wide, 0, 0}, {0, 0, 0.8f * wide}});
    w.body.tube(side, wicker, 24);
    std::vector<Vec> arch;
    for (int i = 0; i <= 8; ++i)
        arch.push_back(foot +
                       Vec{0.155f * std::cos(pi * float(i) / 8), 0.12f + 0.21f * std::sin(pi * float(i) / 8), 0});
    w.body.limb(arch, std::vector<float>(arch.size(), 0.011f), wicker);
    for (int i = 0; i < 9; ++i) {  // white cocoons on leaves
        // A turn of 2.4 radians with a distance that grows by the square root spreads them evenly
        // without rows. The last one is 0.113 from the middle, still inside the rim, and outer
        // ones lie lower, which makes a heap.
        const float a = 2.4f * float(i), out = 0.040f * std::sqrt(float(i));
        const Vec at = foot + Vec{out * std::cos(a), 0.155f - 0.25f * out, 0.8f * out * std::sin(a)};
        w.body.ball(at, {0.044f, 0.034f, 0.032f}, plain({1, 0.98f, 0.93f}, 0.2f, 0.30f));
        if (i % 2)
            w.body.leaf(
                {at, at + Vec{std::cos(a), 0.25f, std::sin(a)} * 0.05f, at + Vec{std::cos(a), 0, std::sin(a)} * 0.10f},
                {0.012f, 0.034f, 0.002f}, up, plain({0.36f, 0.66f, 0.30f}, 0.2f));
    }
}

// Hand 0 is her right one and follows the blade, hand 1 follows w.other. Both directions are made
// unit vectors, as openFan needs.
void holdFans(Beauty& w) {
    for (int side = 0; side < 2; ++side)
        openFan(w.body, w.b.hand[side], (side ? w.other : w.pose.blade).unit(), w.silk(), w.gem(), w.gold());
}

void swingSilk(Beauty& w) {
    // from her raised hand it flies in a wide bow over her head, and falls past the other hand
    const Vec from = w.b.hand[0], to = w.b.hand[1];
    const float lags = 2 * w.pose.drag;
    const Surface red = gauze(w.gem(), w.gold());
    // Eight points, to go with the eight widths in the last call. The fall grows with the square
    // of t, so the silk leaves the hand almost level and then drops.
    const auto wave = [&](Vec hand, float out) {
        std::vector<Vec> way;
        for (int i = 0; i <= 7; ++i) {
            const float t = float(i) / 7;
            way.push_back(hand + Vec{out * (0.05f + 0.40f * t + 0.09f * std::sin(6.5f * t)),
                                     -0.80f * t * t + 0.16f * std::sin(5 * t) * (1 - t), -0.05f - (0.12f + lags) * t});
        }
        return way;
    };
    std::vector<Vec> bow;
    // The sine is zero at both ends, so the bow stays above the hands there; in the middle it is
    // 0.34 higher than the line between them and farther back.
    for (int i = 0; i <= 12; ++i) {
        const float t = float(i) / 12, arch = std::sin(pi * t);
        bow.push_back(mix(from, to, t) +
                      Vec{-0.16f * std::sin(2 * pi * t), 0.34f * arch, -0.10f - (0.22f + lags) * arch});
    }
    std::vector<float> widths(bow.size(), 0.058f);
    // Gathered at the ends, where she holds it.
    widths.front() = widths.back() = 0.022f;
    w.behind.leaf(bow, widths, {0, 0.5f, 1}, red, 0.005f);
    for (int side = 0; side < 2; ++side)
        w.body.leaf(wave(w.b.hand[side], side ? 1.f : -1.f),
                    {0.020f, 0.045f, 0.058f, 0.060f, 0.060f, 0.058f, 0.046f, 0.003f}, {0, 0.3f, 1}, red, 0.005f);
}

void playZither(Beauty& w) {
    const Bones& b = w.b;
    // travels is also true when she is dead, so then too it stays on her back and not before her.
    const bool isCarried = w.travels;  // on her back
    // along is the length of the instrument, top the side with the strings. On her back it slants
    // up to her right and faces backwards; otherwise it lies across in front of her, tilted up and
    // forward.
    const Vec along = isCarried ? (b.right * 0.55f + b.up * 0.85f).unit() : (b.right * -1 - b.up * 0.10f).unit(),
              top = isCarried ? b.ahead * -1 : (b.up * 0.66f + b.ahead * 0.75f).unit(),
              across = along.cross(top).unit(),
              middle = isCarried ? b.at(0, -0.06f, -0.19f) : b.at(0.02f, -0.17f, 0.36f);
    const auto ring = [&](float far, float wide, float thick) {
        return Ring{middle + along * far, across * wide, top * thick};
    };
    const Colour wood{0.30f, 0.10f, 0.06f}, gold = w.gold(), light = w.gem();
    // The rings of almost no size at either end close the body. For windows more rings are put
    // between and 160 steps go around, since a string is narrow enough to slip between coarse
    // ones.
    w.body.tube(
        rounder({ring(-0.58f, 0.001f, 0.001f), ring(-0.575f, 0.060f, 0.012f), ring(-0.40f, 0.070f, 0.018f),
                 ring(0.0f, 0.080f, 0.022f), ring(0.36f, 0.090f, 0.022f), ring(0.54f, 0.086f, 0.016f),
                 ring(0.56f, 0.001f, 0.001f)},
                w.o.close ? 4 : 1),
        [=, fine = w.o.close](float u, float v) {
            const float x = std::cos(2 * pi * u), side = std::abs(x);
            // The second half of the way around is the underside, which gets plain wood.
            if (u > 0.5f) return Finish{wood * 0.6f, 0.4f};
            // On maps single strings would be too thin to see, so one shining band stands for
            // them.
            if (!fine)
                return side < 0.35f             ? Finish{light, 0.4f, 0.5f}
                       : v < 0.08f || v > 0.92f ? Finish{gold, 0.6f}
                                                : Finish{wood * 1.3f, 0.4f};
            if (v < 0.05f || v > 0.95f || std::abs(v - 0.86f) < 0.014f || side > 0.95f) return Finish{gold, 0.8f};
            // Zero in the middle of a string. The lines fall at x of 0.139, 0.417 and 0.694 on
            // either side, so the bound of 0.70 lets six of them through.
            const float string = x * 3.6f - std::floor(x * 3.6f) - 0.5f;
            if (side < 0.70f && std::abs(string) < 0.055f) return Finish{light, 0.5f, 0.7f};
            if (side > 0.76f && side < 0.88f && std::sin(v * 84) > 0.80f) return Finish{{1, 0.97f, 0.9f}, 0.7f, 0.2f};
            return Finish{wood * (0.9f + 0.15f * std::sin(v * 30 + 5 * x)), 0.75f};
        },
        w.o.close ? 160 : 20);
    for (const float side : {-1.f, 1.f}) tassel(w.body, middle + along * (0.50f * side) - top * 0.03f, 0.26f, light);
}

void holdSwords(Beauty& w) {
    for (int side = 0; side < 2; ++side)
        slimSword(w.body, w.b.hand[side], (side ? w.other : w.pose.blade).unit(), {0.90f, 0.93f, 1}, w.gold(), w.gem());
}

void standBeforeMoon(Beauty& w) {
    const Bones& b = w.b;
    const Vec middle = b.at(0.0f, 0.13f, -0.26f);
    const auto at = [&](float angle, float r) {
        // Angle 0 is straight above and grows towards her left.
        return middle + b.right * (-r * std::sin(angle)) + b.up * (r * std::cos(angle));
    };
    std::vector<Vec> bow;
    std::vector<float> widths;
    constexpr int steps = 28;
    // The arc runs from 0.85 to 5.85 radians and leaves about 74 degrees open. The sine makes it
    // thin at both horns and widest, 0.079, halfway.
    for (int i = 0; i <= steps; ++i) {  // a crescent, open to her left above
        const float t = float(i) / steps, angle = 0.85f + 5.0f * t;
        bow.push_back(at(angle, 0.50f - 0.055f * std::sin(pi * t)));
        widths.push_back(0.004f + 0.075f * std::sin(pi * t));
    }
    const Colour light = w.silk();
    w.behind.leaf(
        bow, widths, b.ahead,
        [=](float u, float v) {
            const float across = std::cos(2 * pi * u),
                        sea = std::sin(21 * v + 4 * across) * std::sin(9 * v - 6 * across);
            return Finish{mixed(light, light * 0.72f, softly(0.1f, 0.6f, sea)), 0.2f, 0.32f};
        },
        0.014f);
    for (const int i : {0, 1, 3, 4})  // stars in its opening
        w.behind.ball(at(0.72f - 0.36f * float(i), 0.54f + 0.03f * float(i % 2)),
                      Vec{1, 1, 1} * (i % 2 ? 0.014f : 0.022f), plain({1, 0.97f, 0.8f}, 0.5f, 0.9f));
}

void standInWater(Beauty& w) {
    brook(w), waves(w);
    // The flower lies on the floor around her, so it is left out as soon as she does anything but
    // stand.
    if (w.rests) lotus(w);
}

}  // namespace art
