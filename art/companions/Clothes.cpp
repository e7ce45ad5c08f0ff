/*
 * Dresses a companion by adding tubes, leaves and balls to her sculptures: skirt, petals, sash,
 * panel and sleeves to w.body, feathers, train and veil to w.behind. Places are taken from the
 * bones of her pose, so clothes follow her stance, and pose.drag pulls the loose ones backwards.
 * Along with each shape goes a function that picks the Finish for a place (u, v). In leaves,
 * |cos(2 * pi * u)| is read as the distance from the middle line, 1 at both edges, and v near 1 as
 * the far end.
 */
#include <cmath>

#include "art/companions/Beauty.h"

#include "art/common/Numbers.h"

namespace art {
namespace {

/// Around her trunk; `high` is seen from her hips.
Ring girdle(const Beauty& w, float high, float wide, float deep) {
    // Above the hips the ring follows the lean of her trunk; dividing by the axis's length keeps
    // `high` in units of the model. From the hips down it sinks straight, as cloth hangs, however
    // she bends.
    const Bones& b = w.b;
    const Vec axis = b.chest - b.hips;
    const Vec at = high > 0 ? b.hips + axis * (high / axis.length()) : b.hips + Vec{0, high, 0};
    return {at + b.ahead * 0.008f, b.right * -wide, b.ahead * deep};
}

}  // namespace

void wearHighSkirt(Beauty& w, Colour cloth, Colour stripes) {
    const Colour gold = w.gold();
    // The rings go from the breast, 0.455 above the hips, down to 0.14 below them, and widen from
    // 0.118 to 0.236.
    w.body.tube(
        rounder({girdle(w, 0.455f, 0.118f, 0.112f), girdle(w, 0.40f, 0.136f, 0.138f), girdle(w, 0.30f, 0.134f, 0.134f),
                 girdle(w, 0.18f, 0.142f, 0.134f), girdle(w, 0.04f, 0.172f, 0.160f), girdle(w, -0.14f, 0.236f, 0.212f)},
                5),
        [=](float u, float v) {
            if (v > 0.955f) return Finish{gold, 0.5f, 0, 0.004f};
            // The top fifth is a band: gold up to 0.03 and again from 0.16, with the stripes'
            // colour between.
            if (v < 0.20f) return Finish{v < 0.03f || v > 0.16f ? gold : stripes, 0.3f, 0, 0.004f};
            // The sine gives 13 stripes around her, each a little under a third of its period. The
            // same 13 goes to pleats below: change both together, or stripes and pleats drift
            // apart.
            return Finish{std::sin(2 * pi * 13 * u) > 0.55f ? stripes : cloth, 0.15f};
        },
        w.o.close ? 120 : 30, pleats(13, 0.10f, 0.2f));
    const Vec knot = w.b.at(0, 0.01f, 0.150f);
    for (const float side : {-1.f, 1.f}) {  // a bow and its ends
        // Each side gets a short loop going outwards, and below it a long end.
        w.body.leaf({knot, knot + w.b.right * (side * 0.045f) + w.b.up * 0.022f, knot + w.b.right * (side * 0.085f)},
                    {0.012f, 0.028f, 0.012f}, w.b.ahead, plain(w.gem(), 0.3f), 0.012f);
        // The end comes forward while it falls, by 0.03, 0.085 and 0.125, because the skirt
        // beneath gets deeper towards its hem.
        w.body.leaf({knot, knot + w.b.right * (side * 0.02f) - w.b.up * 0.16f + w.b.ahead * 0.03f,
                     knot + w.b.right * (side * 0.045f) - w.b.up * 0.40f + w.b.ahead * 0.085f,
                     knot + w.b.right * (side * 0.060f) - w.b.up * 0.60f + w.b.ahead * 0.125f},
                    {0.010f, 0.018f, 0.022f, 0.026f}, w.b.ahead, plain(w.gem(), 0.3f), 0.006f);
    }
}

void wearPetals(Beauty& w, Colour cloth, Colour edge, float length, int petals) {
    const Vec waist = w.b.waist();
    for (int i = 0; i < petals; ++i) {
        // The half step leaves a gap straight ahead of her for any number of petals: five stand at
        // 36, 108, 180, 252 and 324 degrees.
        const float a = 2 * pi * (float(i) + 0.5f) / float(petals);
        const Vec out{std::sin(a), 0, std::cos(a)};
        const auto at = [&](float far) {
            // A petal falls by `far` while it moves outwards, ever more slowly: 0.112 from the
            // middle at the waist, 0.307 at half a unit down. Beyond about 1.14 it would turn
            // inwards again.
            return waist + out * (0.112f + 0.50f * far - 0.22f * far * far) - Vec{0, far, 0};
        };
        // The widths shrink as the number of petals grows, so that together they go round her
        // about equally densely; the last one, 0.004, makes the point.
        w.body.leaf(
            {at(0), at(0.35f * length), at(0.75f * length), at(length)},
            {0.035f, 0.55f / float(petals) + 0.02f, 0.62f / float(petals) + 0.02f, 0.004f}, out,
            [=](float u, float v) {
                const float across = std::abs(std::cos(2 * pi * u));
                if (across > 0.86f || v > 0.93f) return Finish{edge, 0.5f, 0, 0.003f};
                return Finish{mixed(cloth, edge, 0.25f * v), 0.15f, 0, 0.001f};
            },
            0.008f);
    }
}

void wearSash(Beauty& w, Colour cloth) {
    // The first and last rings are narrower than those beside them, which rounds the sash off
    // towards her body.
    w.body.tube(
        rounder({girdle(w, 0.045f, 0.124f, 0.110f), girdle(w, 0.055f, 0.130f, 0.116f), girdle(w, 0.10f, 0.126f, 0.114f),
                 girdle(w, 0.155f, 0.124f, 0.112f), girdle(w, 0.165f, 0.112f, 0.100f)},
                3),
        [=, gold = w.gold()](float u, float v) {
            if (std::abs(v - 0.5f) < 0.05f) return Finish{gold, 0.6f, 0, 0.006f};
            // The shade runs between 0.76 and 1. The inner sine lets the folds waver around her
            // and has the same value at u = 0 and 1, so no seam shows.
            return Finish{cloth * (0.88f + 0.12f * std::sin(30 * v + 2 * std::sin(2 * pi * u))), 0.2f};
        },
        w.o.close ? 72 : 24);
    const Vec clasp = w.b.waist() + w.b.ahead * 0.125f;
    w.body.ball(clasp, w.b.right * -0.034f, w.b.up * 0.034f, w.b.ahead * 0.016f, plain(w.gold(), 0.9f));
    // Smaller than the gold and 0.010 further ahead, so that a golden rim stays visible around the
    // gem.
    w.body.ball(clasp + w.b.ahead * 0.010f, w.b.right * -0.020f, w.b.up * 0.020f, w.b.ahead * 0.016f,
                plain(w.gem(), 0.9f, 0.2f));
}

void wearPanel(Beauty& w, Colour cloth, Colour edge) {
    // The strip falls 0.80 in all and swings forward on the way, from 0.125 before the waist to
    // 0.345 at its end, to stay clear of the skirt.
    const auto at = [&](float t) {
        return w.b.waist() + w.b.ahead * (0.125f + 0.30f * t - 0.08f * t * t) - Vec{0, 0.80f * t, 0};
    };
    w.body.leaf(
        {at(0), at(0.25f), at(0.5f), at(0.8f), at(1)}, {0.050f, 0.066f, 0.076f, 0.084f, 0.040f},
        w.b.ahead + w.b.up * 0.35f,
        [=, gem = w.gem()](float u, float v) {
            const float across = std::cos(2 * pi * u), side = std::abs(across);
            if (side > 0.84f || v > 0.95f) return Finish{edge, 0.6f, 0, 0.004f};
            // The pattern repeats 4.2 times along v. At 0.95, where the border begins, that makes
            // 3.99, so four whole flowers fit. `x` and `y` count from the centre of a flower.
            const float x = across, y = std::fmod(v * 4.2f, 1.f) - 0.5f, far = std::hypot(x, 1.5f * y);
            if (far < 0.20f) return Finish{gem, 0.6f, 0.2f, 0.003f};
            // The cosine of six times the angle cuts the ring around the gem into six petals.
            if (far < 0.62f && std::cos(6 * std::atan2(x, y)) > -0.1f) return Finish{edge, 0.5f, 0, 0.002f};
            return Finish{cloth, 0.15f, 0, 0};
        },
        0.010f);
}

void wearFeathers(Beauty& w, Colour down, Colour tip) {
    const Bones& b = w.b;
    const float lags = w.pose.drag;
    for (int row = 0; row < 2; ++row)
        for (int i = -4; i <= 4; ++i) {
            // Row 0 holds the long feathers, row 1 the short ones before them. The outermost are a
            // tenth shorter and lean about 54 degrees to the side.
            const float side = float(i) / 4, far = (row ? 0.62f : 0.92f) * (1 - 0.10f * std::abs(side)),
                        a = 0.95f * side;
            // The sideways share grows along the feather, from 0.7 to 1.2, while the downward one
            // shrinks from 1.15 to 0.9: that bends the feathers outwards. The middle one, with
            // side = 0, hangs without a bend.
            const auto at = [&](float t) {
                return b.at(0.02f * side, 0.02f, -0.13f - 0.02f * float(1 - row)) +
                       b.right * (-far * t * std::sin(a) * (0.7f + 0.5f * t)) -
                       b.up * (far * t * std::cos(a) * (1.15f - 0.25f * t)) - b.ahead * ((0.22f + lags) * t);
            };
            w.behind.leaf(
                {at(0), at(0.35f), at(0.7f), at(0.9f), at(1)}, {0.020f, 0.060f, 0.078f, 0.062f, 0.004f}, b.ahead * -1,
                [=](float u, float v) {
                    // `quill` is 0 on the middle line and 1 at both edges, so both halves of a
                    // feather look alike.
                    const float across = std::cos(2 * pi * u), quill = std::abs(across);
                    if (quill < 0.07f) return Finish{mixed(tip, {1, 1, 1}, 0.4f), 0.5f, 0, 0.004f};
                    if (quill > 0.90f) return Finish{tip, 0.4f, 0.1f};
                    // `quill` within the sine makes the fine lines run slantwise from the middle
                    // to the edges.
                    return Finish{
                        mixed(down, tip, softly(0.55f, 1, v)) * (0.90f + 0.10f * std::sin(70 * v + 14 * quill)), 0.25f,
                        0.05f};
                },
                0.008f);
        }
}

void wearTrain(Beauty& w, Colour cloth, Colour edge, float wide) {
    // Goes into the backward distances below the waist only, so the train stretches behind her
    // while its top stays at her belt.
    const float drawn = 0.5f * w.pose.drag;
    // The last three points have fixed heights, 0.22, 0.03 and 0.02, instead of heights from her
    // hips: the end stays low whatever her pose. It drifts a little to one side.
    w.behind.leaf(
        {w.b.waist() - w.b.ahead * 0.10f, w.b.hips - Vec{0, 0.20f, 0.25f + drawn},
         Vec{w.b.hips.x, 0.22f, -0.44f - drawn}, Vec{w.b.hips.x + 0.06f, 0.03f, -0.66f - drawn},
         Vec{w.b.hips.x + 0.14f, 0.02f, -0.95f - drawn}},
        {0.10f, 0.20f, 0.8f * wide, wide, 0.7f * wide}, {0, 0.7f, -0.7f},
        [=](float u, float v) {
            const float across = std::abs(std::cos(2 * pi * u));
            if (across > 0.9f || v > 0.95f) return Finish{edge, 0.5f};
            return Finish{woven(u, v, 8, 9) ? mixed(cloth, edge, 0.6f) : cloth, 0.15f};
        },
        0.008f);
}

void wearWideSleeves(Beauty& w, Colour cloth, Colour edge, float length) {
    for (int side = 0; side < 2; ++side) {
        // The sleeve begins a little beyond the middle of the forearm, at 0.55 of the way from
        // elbow to hand.
        const Vec arm = w.b.hand[side] - w.b.elbow[side], at = w.b.elbow[side] + arm * 0.55f;
        const float out = side ? 1.f : -1.f;
        // Hangs straight down whichever way the arm points: from 0.03 above its beginning to
        // `length` below it.
        const auto low = [&](float t) { return at + Vec{out * 0.03f * t, 0.03f - (length + 0.03f) * t, -0.06f * t}; };
        w.body.leaf(
            {low(0), low(0.3f), low(0.6f), low(0.85f), low(0.96f), low(1)},
            {0.050f, 0.085f, 0.118f, 0.120f, 0.085f, 0.030f}, (w.b.ahead + w.b.right * (-0.35f * out)).unit(),
            [=](float u, float v) {
                // This `side` is the distance from the middle line and hides the number of the arm
                // outside.
                const float across = std::cos(2 * pi * u), side = std::abs(across), fold = std::sin(7 * across + 2 * v);
                // The border begins at 0.88 in the middle but only near 0.93 at the edges, so its
                // upper line is curved.
                if (v > 0.88f + 0.05f * side || side > 0.93f) return Finish{edge, 0.45f, 0.05f, 0.003f};
                // One and the same fold sets the shade and the last value, so that both change in
                // the same places.
                return Finish{cloth * (0.94f + 0.06f * fold), 0.15f, 0.10f, 0.004f * (1 + fold)};
            },
            0.020f);
    }
}

void wearVeil(Beauty& w, Colour gauze) {
    const Bones& b = w.b;
    // who runs or strikes would drag it behind her like a board: then it is short and parts into three strips
    const float loose = softly(0.02f, 0.10f, w.pose.drag), lags = 0.5f * w.pose.drag;
    // The middle strip comes first and is there in any case; the other two only once the veil has
    // come loose.
    for (const float side : {0.f, -1.f, 1.f}) {
        if (side != 0 && loose == 0) continue;
        const auto at = [&](float low, float back) {
            // Fully loose, the veil keeps 65 of 100 parts of its length: 1.12 becomes 0.728.
            // Negative `low` lies above the head's point; there `wave` is 0, so the veil flutters
            // only below it.
            const float far = low * (1 - 0.35f * loose), wave = loose * std::max(0.f, low);
            return b.head - b.up * far - b.ahead * (back + lags * far - 0.05f * wave * std::sin(7 * low + 2 * side)) +
                   b.right * (side * loose * (0.07f + 0.16f * wave));
        };
        // Narrows just the four lower places, to 0.4 when fully loose; around the head the width
        // stays.
        const float wide = 1 - 0.6f * loose;
        w.behind.leaf(
            {at(-0.17f, 0.02f), at(-0.06f, 0.13f), at(0.16f, 0.19f), at(0.50f, 0.24f), at(0.86f, 0.30f),
             at(1.12f, 0.36f)},
            {0.09f, 0.185f, 0.225f * wide, 0.25f * wide, 0.28f * wide, 0.16f * wide}, b.ahead * -1 + b.up * 0.2f,
            [=, gold = w.gold()](float u, float v) {
                const float across = std::cos(2 * pi * u);
                if (std::abs(across) > 0.94f || v > 0.965f) return Finish{gold, 0.5f, 0.1f};
                const float fold = std::sin(11 * across + 2 * std::sin(5 * v));
                return Finish{gauze * (0.86f + 0.12f * fold), 0.2f, 0.08f, 0.006f * (1 + fold)};
            },
            0.006f);
    }
}

}  // namespace art
