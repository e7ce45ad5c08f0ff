/*
 * Builds a pair of wings as one Sculpture, fitted to the back of a posed figure. heroWings()
 * shifts and twists a copy of the pose, takes the bones from it, and for either side makes a
 * short-lived Wing that turns a place t, 0 at the shoulder and 1 at the tip, into points and
 * directions. The chosen form then walks along t and adds leaves, limbs, balls or shells to the
 * shared Sculpture. What lies over what is settled by small shifts along ahead, so those offsets
 * matter as much as the shapes. A falling pose tips the finished pair at the end.
 */
#include "art/figures/model/Plumage.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "art/common/Numbers.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"

namespace art {
namespace {

/// One wing of a pair. From afar only its great shapes are seen: thin bright lines would flicker there.
class Wing {
public:
    // The root sits behind the chest and a little to its own side, so the two wings spring from
    // separate points. It is worked out once here, and bone() measures from it.
    Wing(Sculpture& s, const Wings& w, const Bones& b, float side, float folded, float span, float lift = 0)
        : s(s),
          w(w),
          b(b),
          side(side),
          fold(folded),
          span(span),
          lift(lift),
          root(b.chest - b.ahead * 0.13f + b.right * (side * 0.05f) + b.up * 0.02f) {}

    /// Away from the back; it bends back toward its tip, so that it is broad from every side.
    Vec out(float t) const {
        // With a fold of 0.25 the angle runs from 0 at the root to 0.85 at the tip, half way to
        // straight back. With 1.35 it runs from 0.88 to 1.73, past a quarter turn, so the tips
        // begin to point toward the other side.
        const float angle = fold * 0.8f - 0.2f + 0.85f * t;
        return b.right * (side * std::cos(angle)) - b.ahead * std::sin(angle);
    }
    /// The arm of the wing rises steeply, then bends outward at its wrist.
    Vec bone(float t) const {
        // The height is a parabola in t. Without lift it climbs to 0.60 of the span near t = 0.85
        // and ends at 0.58. A greater lift lowers the wing: at 1.75 the tip hangs 0.82 of the span
        // below the root. The outward direction is taken at 0.6 t, so the arm bends back less than
        // the feathers that stand on it.
        return root + out(t * 0.6f) * (span * 0.80f * t * (0.72f + 0.28f * t)) +
               b.up * (span * ((1.42f - lift) * t - (0.84f - 0.2f * lift) * t * t));
    }
    // Stands at right angles to the plane in which way() turns, so blades laid along way() can be
    // given their flat side by it.
    Vec broad(float t) const { return out(t).cross(b.up); }
    // An angle of 0 points outward, a positive one upward and a negative one downward. Past -1.57,
    // as the inmost feathers have it, the direction leans back toward the body.
    Vec way(float t, float angle) const { return out(t) * std::cos(angle) + b.up * std::sin(angle); }
    /// Lies `behind` the arm, so that rows never cut through each other.
    void feather(float t, float angle, float length, float width, float droop, float behind, const Surface& surface,
                 float pointed = 0.3f) {
        // The droop grows from 0.12 through 0.5 and 0.86 to 1 along the feather, so it leaves the
        // arm straight and bends only further out. Five points go with five widths; pointed takes
        // width from the third and fourth, which shrink from 1 and 0.75 of it to 0.7 and 0.25.
        const Vec at = bone(t) - b.ahead * behind, along = way(t, angle), down = b.up * (-droop * length);
        s.leaf({at, at + along * (length * 0.35f) + down * 0.12f, at + along * (length * 0.7f) + down * 0.5f,
                at + along * (length * 0.93f) + down * 0.86f, at + along * length + down},
               {width * 0.5f, width, width * (1 - 0.3f * pointed), width * (0.75f - 0.5f * pointed), width * 0.08f},
               broad(t), surface, 0.007f);
    }
    /// Colour of a feather by its place in the row; a quill and barbs are seen from near.
    Surface down(float light, float from = 0.35f, std::optional<Colour> ink = {}) const {
        // The ink replaces the tip colour in a copy, and the surface keeps that copy, so neither w
        // nor this Wing needs to outlive it. Ink sets in within 0.16 of the length like a dipped
        // edge, while the usual tip colour blends in until the end.
        Wings wings = w;
        if (ink) wings.tip = *ink;
        return [wings, light, from, to = ink ? from + 0.16f : 1.f](float u, float v) {
            Colour c = mixed(wings.feather, wings.tip, softly(from, to, v)) * (light * (0.86f + 0.14f * v));
            const float lit = softly(0.72f, 1, v);  // its tip gives light
            if (!wings.close) return Finish{c, 0, 0.20f + 0.45f * lit};
            // across swings between 1 and -1 as u goes round the feather and is near 0 along the
            // middle, where the quill is drawn. Its absolute value in the barbs makes them slant
            // alike on both sides of the quill.
            const float across = std::cos(2 * pi * u), barb = std::sin(v * 150 + std::abs(across) * 26);
            if (std::abs(across) < 0.07f) return Finish{mixed(c, {1, 1, 1}, 0.5f), 0.3f, 0.2f, 0.004f};
            return Finish{c * (1 + 0.03f * barb), 0.15f, 0.28f + 0.55f * lit,
                          0.002f + 0.0006f * barb};  // light comes through its end
        };
    }
    // Thickest near the shoulder end and thin at the tip. The measures don't depend on span, so a
    // form that wants a stouter arm has to pass thick.
    void arm(const Surface& surface, float thick = 1) {
        s.limb({root, bone(0.3f), bone(0.65f), bone(1)}, {0.03f * thick, 0.04f * thick, 0.032f * thick, 0.012f * thick},
               surface);
    }
    /// Rows of feathers as birds have them, each over the roots of the longer ones behind it, the short ones rimmed in
    /// colour as painters of flowers and birds do it; the tips of `sharp` ones part like fingers. A crane's are dipped
    /// in `ink` where they fold over the back.
    void bird(int count, float sharp, float length, std::optional<Colour> ink = {}) {
        // Lengths of the rows as shares of the first. Row 0 is the longest and lies furthest back;
        // row 3 is the shortest and lies in front.
        static constexpr float far[] = {1, 0.66f, 0.42f, 0.24f};
        for (int row = 0; row < 4; ++row)
            for (int i = 0; i < count; ++i) {
                // It starts at 0.04, a little away from the root, and ends at 1. The count has to
                // be at least 2, or this divides by zero.
                const float t = 0.04f + 0.96f * float(i) / float(count - 1);
                // The feathers fan from hanging down by the body to pointing outward at the tip.
                // With sharp at 0.35 and no lift, row 0 goes from about -1.76 to 0.20. The power
                // of t keeps more of the inner ones hanging, and only a positive lift, which
                // lowers the wing, turns the outer ones down with it.
                const float angle =
                    std::lerp(-1.80f, std::lerp(0.12f, 0.34f, sharp) - 0.10f * float(row) - 0.5f * std::max(0.f, lift),
                              std::pow(t, 1.25f));
                // Without sharp the longest feathers stand near t = 0.73, at 1.10, and the tip
                // falls back to 1.07. With sharp at 1 the last term brings the tip to 1.27, which
                // makes it the longest.
                const float grown =
                    0.66f + 0.44f * std::sin(std::min(1.f, t + 0.08f) * pi * 0.62f) + 0.20f * sharp * t * t;
                // The width goes down as the count goes up, so a row stays closed: 13 feathers get
                // 0.10 of the span each in row 0 before sharp narrows them by up to 14 percent.
                const float wide = 1.30f / float(count) * (1 - 0.10f * float(row)) * std::lerp(1.f, 0.86f, sharp);
                // At the same i a shorter row lies 0.016 before the next longer one, and within a
                // row the outer feather lies 0.0035 before its inner neighbour. Without these
                // steps they would share a plane and cut into each other. The ink begins at 0.38
                // of the length near the body and later further out, and from t = 0.85 on the long
                // feathers have none; odd ones elsewhere are slightly darker, so that neighbours
                // can be told apart.
                feather(t, angle, span * length * far[row] * grown, span * wide, 0.08f,
                        0.016f * float(3 - row) + 0.0035f * float(count - i),
                        ink && row == 0 && t < 0.85f
                            ? down(1, 0.38f + 0.42f * t * t, ink)
                            : down(1.04f - 0.07f * float(3 - row) - 0.03f * float(i % 2), row == 0   ? 0.45f
                                                                                          : row == 1 ? 0.62f
                                                                                                     : 0.10f),
                        0.15f + 0.85f * sharp);
            }
        arm(down(1.04f, 2), 0.85f);
    }

    // The first three are references, so the Sculpture, the Wings and the Bones have to live as
    // long as the Wing does. In heroWings() they outlast the loop that makes it.
    Sculpture& s;
    const Wings& w;
    const Bones& b;
    const float side, fold, span, lift;
    const Vec root;
};

// Ordinary feathers come first, then four long plumes hang from the arm behind its middle line,
// with an eye laid at the end of each.
void phoenix(Wing& g) {
    g.bird(13, 0.35f, 0.80f);
    for (int i = 0; i < 4; ++i) {  // long plumes with eyes at their ends
        const float k = float(i), t = 0.12f + 0.20f * k;
        const Vec at = g.bone(t) - g.b.ahead * 0.035f, out = g.out(t);
        const float length = g.span * (1.25f - 0.13f * k);
        // The inmost plume is the longest and falls most steeply, 0.92 of its length down and 0.30
        // out. The fourth goes 0.62 down and 0.78 out, so the four spread like a fan and don't
        // hang in one bundle.
        const Vec end =
            at + out * (length * (0.30f + 0.16f * k)) - g.b.up * (length * (0.92f - 0.10f * k)) - g.b.ahead * 0.06f;
        g.s.leaf({at, mix(at, end, 0.4f) + out * (0.10f * length), mix(at, end, 0.75f) + out * (0.09f * length), end},
                 {0.018f, 0.022f, 0.026f, 0.020f}, g.broad(t), g.down(1.f, 0.1f), 0.008f);
        // Copied out so that the surface below captures two colours and not a whole Wing with its
        // references.
        const Colour tip = g.w.tip, feather = g.w.feather;
        // Points from the end back up the plume. The eye is laid along it, from 0.10 above the end
        // to 0.15 below, and so follows the way the plume hangs.
        const Vec high = (mix(at, end, 0.75f) - end).unit();
        g.s.leaf(
            {end + high * 0.10f, end + high * 0.02f, end - high * 0.08f, end - high * 0.15f},
            {0.020f, 0.062f, 0.050f, 0.004f}, g.broad(t),
            [=](float u, float v) {
                // A distance from the eye's centre at v = 0.45, stretched to make ovals. Along the
                // middle line the dark heart reaches 0.16 of the length to either side and the
                // pale ring 0.30; beyond that comes the tip colour.
                const float far = std::hypot(std::cos(2 * pi * u) * 0.8f, (v - 0.45f) * 2.2f);
                return Finish{far < 0.35f   ? feather * 0.45f
                              : far < 0.65f ? mixed(feather, {1, 1, 1}, 0.6f)
                                            : tip,
                              0.2f, 0.3f};
            },
            0.010f);
    }
}

// Two broad leaves make the wing. The lower one is added first and set 0.02 further back, so the
// upper one covers it where they meet. Both use the one direction out(0.35), which keeps them flat
// where other forms bend back along the arm.
void butterfly(Wing& g) {
    const Colour feather = g.w.feather, tip = g.w.tip;
    for (const bool low : {true, false}) {
        const Vec at = g.root - g.b.ahead * (low ? 0.02f : 0.f), o = g.out(0.35f), up = g.b.up;
        const float s = g.span;
        const std::vector<Vec> path =
            low ? std::vector{at, at + o * (0.26f * s) - up * (0.20f * s), at + o * (0.50f * s) - up * (0.52f * s),
                              at + o * (0.62f * s) - up * (0.86f * s), at + o * (0.56f * s) - up * (1.18f * s)}
                : std::vector{at, at + o * (0.30f * s) + up * (0.26f * s), at + o * (0.68f * s) + up * (0.62f * s),
                              at + o * (0.98f * s) + up * (0.86f * s), at + o * (1.12f * s) + up * (0.94f * s)};
        // Five widths for the five points of the path above; the two lists have to keep the same
        // length.
        const std::vector<float> wide = low ? std::vector{0.02f * s, 0.20f * s, 0.26f * s, 0.14f * s, 0.010f * s}
                                            : std::vector{0.02f * s, 0.24f * s, 0.40f * s, 0.34f * s, 0.08f * s};
        g.s.leaf(
            path, wide, g.broad(0.35f),
            [=](float u, float v) {
                const float across = std::cos(2 * pi * u), x = std::abs(across);
                // The greater of the two joins the long edges and the far end into one hem. The
                // spots need x between 0.84 and 0.97, so they sit along the edges, one every 0.185
                // of the length.
                const float rim = std::max(x, softly(0.70f, 1.05f, v));
                if (rim > 0.84f) {  // pale spots on a dark hem
                    const bool spot = std::sin(v * 34) > 0.6f && x > 0.84f && x < 0.97f;
                    return Finish{spot ? mixed(feather, {1, 1, 1}, 0.8f) : tip * 0.35f, 0.15f, spot ? 0.5f : 0.05f};
                }
                // The sine is zero at across = 0 and near 0.57 to either side, which gives three
                // veins running lengthwise.
                const float vein = std::abs(std::sin(across * 5.5f));
                const Colour c = mixed(feather, tip, softly(0.15f, 0.75f, v));
                if (vein < 0.13f) return Finish{tip * 0.45f, 0.1f, 0.1f};
                return Finish{c, 0.2f, 0.40f};
            },
            0.008f);
    }
}

// Three rows of ten stiff blades stand on the arm with one shared surface, the shorter rows in
// front. Knobs are set before the arm at four places.
void shards(Wing& g) {  // blades of crystal, joined at an arm of the same
    const Colour feather = g.w.feather, tip = g.w.tip;
    const bool close = g.w.close;
    // Is 1 at x = 0 and falls to 0.37 at a distance of width, alike on both sides.
    const auto bell = [](float x, float width) { return std::exp(-(x * x) / (width * width)); };
    const Surface blade = [=](float u, float v) {
        const float across = std::cos(2 * pi * u), side = std::abs(across);  // one side of the ridge lies in the light
        if (side > 0.88f || v > 0.97f) return Finish{mixed(feather, {1, 1, 1}, 0.6f), 0.7f, 0.45f};
        const Colour lit = mixed(feather, tip, 0.35f + 0.55f * v) * (across > 0 ? 1.08f : 0.66f);
        if (!close) return Finish{lit, 0.60f, 0.16f + 0.22f * v};
        // The middle of the gleam moves with across, from v = 0.37 at one edge to 0.87 at the
        // other, so the light crosses the blade as a slanting streak.
        const float deep = softly(0.75f, 0.05f, v),
                    gleam = bell(v - 0.62f - 0.25f * across, 0.07f);  // dark at its root
        return Finish{mixed(lit * (1 - 0.62f * deep), {1, 1, 1}, 0.5f * gleam), 0.65f, 0.03f + 0.20f * v};
    };
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 10; ++i) {
            const float t = 0.06f + 0.94f * float(i) / 9,
                        angle = std::lerp(-1.72f, 0.42f - 0.1f * float(row), std::pow(t, 1.2f)),
                        length = g.span * (0.62f + 0.46f * t) *
                                 (row == 0   ? 1.f
                                  : row == 1 ? 0.58f
                                             : 0.30f);
            // Row 0 is set back by 0.040 and row 2 by nothing; within a row the step of 0.005
            // brings the outer blades forward. It is the same layering as in Wing::bird().
            const Vec way = g.way(t, angle),
                      at = g.bone(t) - g.b.ahead * (0.020f * float(2 - row) + 0.005f * float(10 - i));
            g.s.leaf({at, at + way * (0.35f * length), at + way * (0.74f * length), at + way * length},
                     {g.span * 0.015f, g.span * (0.082f - 0.008f * float(row)), g.span * 0.066f, 0.001f}, g.broad(t),
                     blade, 0.016f);
        }
    g.arm(
        [=](float u, float v) {
            // The product of the two waves makes a chequered pattern along and around the arm,
            // with the share of the tip colour between 0.1 and 0.9.
            return Finish{mixed(feather, tip, 0.5f + 0.4f * std::sin(v * 26) * std::sin(4 * pi * u)), 0.7f, 0.25f};
        },
        1.2f);
    for (int i = 0; i < 4; ++i)
        g.s.ball(g.bone(0.08f + 0.28f * float(i)) + g.b.ahead * 0.045f, Vec{1, 1, 1} * (0.034f - 0.004f * float(i)),
                 plain(mixed(tip, {1, 1, 1}, 0.3f), 0.8f, 0.6f));
}

void cloud(Wing& g) {
    const Colour feather = g.w.feather, tip = g.w.tip;
    for (int i = 0; i < 10; ++i) {  // wisps that roll up
        const float t = 0.06f + 0.94f * float(i) / 9, length = g.span * (0.62f + 0.40f * t),
                    angle = std::lerp(-1.65f, 0.25f, t);
        // turn is the wisp's own direction swung on by 1.35, a little under a quarter turn. The
        // last points run back from 1.02 to 0.77 of the length while they step aside along it, and
        // that closes the curl. Odd wisps lie 0.015 further back, so neighbours don't share a
        // plane.
        const Vec at = g.bone(t) - g.b.ahead * (0.015f * float(i % 2)), way = g.way(t, angle),
                  turn = g.way(t, angle + 1.35f);
        g.s.leaf(
            {at, at + way * (0.4f * length), at + way * (0.85f * length) + turn * (0.03f * length),
             at + way * (1.02f * length) + turn * (0.17f * length),
             at + way * (0.90f * length) + turn * (0.29f * length),
             at + way * (0.77f * length) + turn * (0.20f * length)},
            {0.03f * g.span, 0.095f * g.span, 0.085f * g.span, 0.060f * g.span, 0.042f * g.span, 0.008f}, g.broad(t),
            [=](float, float v) {
                return Finish{mixed(feather, tip, v), 0, 0.3f};
            },
            0.024f);
    }
    for (int i = 0; i < 17; ++i) {  // puffs of all sizes hide where they begin
        // i / 2 is a whole number, so the puffs come in pairs at the same t and the seventeenth
        // stands alone at the tip. The odd one of a pair hangs lower. The sizes vary by a sine of
        // i and not by chance, so both wings match and repeat from picture to picture.
        const float t = float(i / 2) / 8,
                    r = g.span * (0.070f + 0.030f * std::sin(pi * t) + 0.018f * std::sin(float(i) * 2.3f));
        g.s.ball(
            g.bone(t) + g.b.ahead * 0.01f - g.b.up * (i % 2 ? 0.085f * g.span : 0.f) + g.out(t) * (i % 2 ? 0.03f : 0.f),
            {r, r, r * 0.7f}, plain(mixed(feather, tip, 0.15f * float(i % 3)), 0, 0.25f));
    }
}

void flames(Wing& g) {  // tongues of fire, each licking over the next
    const Colour feather = g.w.feather, tip = g.w.tip;
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 13; ++i) {
            const float t = 0.04f + 0.96f * float(i) / 12,
                        angle = std::lerp(-1.60f, 0.75f - 0.12f * float(row), std::pow(t, 1.15f));
            // Odd tongues are longer by 0.13, which makes the outline ragged. The sine peaks near
            // t = 0.65, so the longest stand beyond the middle.
            const float length = g.span *
                                 (row == 0   ? 1.f
                                  : row == 1 ? 0.62f
                                             : 0.34f) *
                                 (0.62f + 0.36f * std::sin(t * 2.4f) + (i % 2 ? 0.13f : 0.f));
            // lick points nearly square to the tongue. The path goes half of it to one side, a
            // quarter to the other and one and a half at the end, which bends the tongue into an
            // S.
            const Vec at = g.bone(t) - g.b.ahead * (0.018f * float(2 - row) + 0.004f * float(13 - i)),
                      way = g.way(t, angle), lick = g.way(t, angle + 1.4f) * (0.15f * length);
            const float wide = g.span * 0.082f;
            g.s.leaf(
                {at, at + way * (0.3f * length) - lick * 0.5f, at + way * (0.65f * length) + lick * 0.25f,
                 at + way * length + lick * 1.5f},
                {0.6f * wide, wide, 0.72f * wide, 0.002f}, g.broad(t),
                [=](float u, float v) {
                    const float edge = std::abs(std::cos(2 * pi * u));
                    // The shorter rows in front are whiter at their root, and the edge term brings
                    // the tip colour in sooner along the sides than in the middle.
                    const Colour c = mixed(mixed(feather, {1, 1, 1}, 0.18f * float(row)), tip,
                                           softly(0.10f, 0.90f, v + 0.22f * edge - 0.1f));
                    return Finish{c, 0.1f, 0.50f};
                },
                0.010f);
        }
    g.arm(plain(mixed(feather, {1, 1, 1}, 0.4f), 0.2f, 0.7f), 0.9f);
}

void sun(Wing& g) {  // golden feathers before a fan of rays
    const Colour feather = g.w.feather, tip = g.w.tip;
    for (int i = 0; i < 15; ++i) {
        const float t = 0.05f + 0.95f * float(i) / 14, length = g.span * (i % 2 ? 0.84f : 1.16f) * (0.74f + 0.30f * t);
        // The rays start at least 0.088 behind the arm. At the same t that is further back than
        // the feathers added below, which therefore stay in front.
        const Vec way = g.way(t, std::lerp(-1.62f, 0.62f, std::pow(t, 1.15f))),
                  at = g.bone(t) - g.b.ahead * (0.085f + 0.003f * float(15 - i));
        g.s.leaf(
            {at, at + way * (0.45f * length), at + way * (0.8f * length), at + way * length},
            {g.span * 0.04f, g.span * 0.060f, g.span * 0.036f, 0.001f}, g.broad(t),
            [=](float u, float v) {
                return Finish{mixed(feather, tip, softly(0.25f, 1, v + 0.3f * std::abs(std::cos(2 * pi * u)))), 0.3f,
                              0.62f};
            },
            0.010f);
    }
    g.bird(13, 0.5f, 0.66f);
}

// Five fingers carry four webs of skin. along() gives a point on a finger, and both the webs and
// the bones are built from it, so they keep together when the finger tables change.
void dragon(Wing& g) {
    const Colour skin = g.w.feather, edge = g.w.tip;
    const Vec wrist = g.bone(0.62f);
    struct Finger {
        Vec way;
        float length;
    };
    const auto finger = [&](int i) {  // the last one reaches back to the hip
        static constexpr float angles[] = {0.75f, 0.10f, -0.55f, -1.10f, -1.62f},
                               lengths[] = {1.05f, 1.20f, 1.12f, 0.95f, 0.78f};
        return Finger{g.way(0.35f + 0.12f * float(i), angles[i]), lengths[i] * g.span};
    };
    const auto along = [&](int i, float v) {
        const Finger f = finger(i);
        // The last finger starts at the root and not at the wrist, so the fourth web closes the
        // space between hand and body.
        const Vec from = i == 4 ? g.root : wrist;
        return from + f.way * (f.length * v) - g.b.up * (0.10f * f.length * v * v) -
               g.b.ahead * (0.02f * std::sin(pi * v));
    };
    for (int i = 0; i < 4; ++i)
        g.s.shell(
            g.w.close ? 24 : 8, g.w.close ? 40 : 16,
            [&](float u, float v) {
                // x runs from 0 to 1 and back while u goes round once, so the first half makes one
                // face of the web and the second half the other. The scallop draws the free edge
                // in by 24 percent midway between two fingers and by nothing at the fingers
                // themselves.
                const float x = u < 0.5f ? 2 * u : 2 - 2 * u, scallop = 1 - 0.24f * std::sin(pi * x);
                // The faces lie 0.004 to either side of the web, and both bulge the same way, most
                // at the middle of the free edge.
                const Vec thin = g.broad(0.4f) * ((u < 0.5f ? 0.004f : -0.004f) + 0.030f * std::sin(pi * x) * v);
                return mix(along(i, v * scallop), along(i + 1, v * scallop), x) + thin;
            },
            [=](float u, float v) {
                const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
                return Finish{mixed(skin * (0.70f + 0.25f * std::sin(pi * x)), edge, softly(0.55f, 1, v)), 0.2f,
                              0.12f + 0.25f * v};
            });
    const Surface horn = plain(mixed(skin * 0.5f, edge, 0.35f), 0.5f);
    g.s.limb({g.root, mix(g.root, wrist, 0.5f) + g.b.up * 0.06f, wrist}, {0.042f, 0.040f, 0.032f}, horn);
    // The bones run to 1.04, a little past the skin, so their points stick out. The fifth finger
    // gets none and is only the edge of the last web.
    for (int i = 0; i < 4; ++i)
        g.s.limb({along(i, 0), along(i, 0.5f), along(i, 1.04f)}, {0.024f, 0.018f, 0.004f}, horn);
    g.s.limb({wrist, wrist + g.b.up * (0.10f * g.span) + g.out(0.3f) * 0.01f,
              wrist + g.b.up * (0.24f * g.span) + g.out(0.3f) * (0.09f * g.span)},
             {0.028f, 0.022f, 0.002f}, plain(edge, 0.6f, 0.2f));
}

}  // namespace

Sculpture heroWings(const Wings& w, const Pose& pose) {
    Sculpture s(w.close);
    Pose carried = pose;
    // of runners they lag behind the shoulders, or from behind each in turn would be a narrow strip; elbows need room
    const float lag = std::clamp(0.6f * pose.twist, -0.10f, 0.10f) * std::min(1.f, 10 * pose.drag);
    carried.twist -= lag, carried.hips.z -= 0.40f * std::abs(lag) + 0.45f * pose.drag;
    const Bones b(carried, false);
    // The pose's value from -0.2 to 1 becomes a fold from 0.03 to 1.35, the range out() works with
    // before a pair adds its own.
    const float fold = std::clamp(pose.wings, -0.2f, 1.f) * 1.1f + 0.25f;
    for (const float side : {-1.f, 1.f}) {
        const auto wing = [&](float span, float lift = 0, float more = 0) {
            return Wing(s, w, b, side, fold + more, span, lift);
        };
        switch (w.form) {
            case Wings::Form::Feathers:
                wing(0.68f).bird(15, 0.40f, 0.94f, Colour{0.05f, 0.06f, 0.10f});
                break;
            case Wings::Form::Hawk:
                wing(0.74f).bird(12, 1, 0.90f);
                break;
            case Wings::Form::Butterfly: {
                // The form functions take a Wing&, which can't bind to the temporary that wing()
                // returns, so it gets a name here. bird() is a member and can be called on the
                // temporary directly.
                Wing g = wing(0.72f);
                butterfly(g);
                break;
            }
            case Wings::Form::Phoenix: {
                Wing g = wing(0.76f);
                phoenix(g);
                break;
            }
            case Wings::Form::Shards: {
                Wing g = wing(0.80f);
                shards(g);
                break;
            }
            case Wings::Form::Cloud: {
                Wing g = wing(0.78f);
                cloud(g);
                break;
            }
            case Wings::Form::Sun: {
                Wing g = wing(0.82f);
                sun(g);
                break;
            }
            case Wings::Form::Flames: {
                Wing g = wing(0.84f);
                flames(g);
                break;
            }
            case Wings::Form::Dragon: {
                Wing g = wing(0.84f);
                dragon(g);
                break;
            }
            case Wings::Form::Roc:
                wing(0.92f).bird(15, 0.55f, 0.92f);
                break;
            case Wings::Form::Seraph:  // three pairs
                // The pairs go from lowest to highest, as a greater lift lowers a wing. Measured
                // from the root, the tips of the arms end about 0.41 below, 0.07 below and 0.76
                // above. The last value folds the low pair further back and spreads the high one,
                // which at rest even starts out slightly ahead of the shoulders.
                wing(0.50f, 1.75f, 0.30f).bird(8, 0.6f, 1.0f);
                wing(0.66f, 0.85f, 0.05f).bird(10, 0.6f, 0.85f);
                wing(0.88f, -0.35f, -0.75f).bird(12, 0.6f, 0.76f);
        }
    }
    // Done after both sides are built, so they tip as one piece. A fall of 1 gives 0.47 pi, about
    // 85 degrees.
    if (pose.fall != 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    return s;
}

}  // namespace art
