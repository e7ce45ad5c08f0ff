// What warriors, the learned and a people under the sea wear on their heads.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// A helmet with nobody in it: a bowl of eight plates, a curtain that leaves the face open, horsehair on its point.
class Helmet {
public:
    // Works out the colours once for the methods below, which add their parts to the bench and
    // keep nothing in the helmet itself. They can be called in any choice, but the caller turns
    // the piece only after the last of them.
    explicit Helmet(Bench& bench)
        : b(bench),
          metal(b.w.metal),
          gilt(mixed(b.trim, brass, 0.5f)),
          lining(mixed(b.w.cloth, {0.42f, 0.20f, 0.12f}, 0.5f)) {}

    /// Of iron sewn around the skull, or forged in one with ribs between its plates.
    void bowl(bool isSewn) const {
        // The colours are copied into the surface by name, so it holds them itself and does not
        // reach back through the helmet for them.
        b.s.tube(
            rounder({ring(0.00f, 1.00f), ring(0.10f, 1.01f), ring(0.20f, 0.92f), ring(0.29f, 0.72f), ring(0.35f, 0.42f),
                     ring(0.38f, 0.12f)},
                    5),
            [=, gilt = gilt, metal = metal, plates = lamellae(metal, b.w.cloth, 3, 22)](float u, float v) {
                // The top 0.12 is a gilt cap. Dividing by 0.88 stretches the plates over what
                // remains, so v = 0.44 is the middle of their pattern and nothing of it is cut
                // off.
                if (isSewn) return v > 0.88f ? Finish{gilt, 0.8f, 0, 0.012f} : plates(u, v / 0.88f);
                // Distance to the nearest of eight ribs: 0 on a rib, 0.5 in the middle of a plate.
                // Plates grow brighter and higher toward that middle, so they look bulged.
                const float rib = std::abs(u * 8 - std::round(u * 8));
                if (rib < 0.10f * (1 - 0.3f * v)) return Finish{gilt, 0.88f, 0, 0.034f};
                return Finish{metal * (0.42f + 0.62f * rib), 0.80f, 0, 0.002f + 0.012f * rib};
            },
            72);
        // Hides the line where bowl and curtain meet, as both start on the same oval.
        band(0.02f, 0.030f, 0.036f);
        b.s.limb({{0, 0.36f, 0}, {0, 0.42f, 0}, {0, 0.46f, 0}}, {0.075f, 0.040f, 0.028f}, plain(gilt, 0.9f));
    }
    /// Hangs from the rim over neck and ears.
    void curtain(const Surface* scales) const {
        // One place on the curtain: `u` runs from one edge of the face around the neck to the
        // other, `v` from rim to hem. The opening widens on its way down, from 0.62 to 0.92
        // radians on either side of the front. `back` is 0 in front and 1 behind, where the hem
        // hangs deepest, 0.42 below the rim, and flares to 1.4 times the width.
        const auto at = [](float u, float v) {
            const float open = 0.62f + 0.30f * v * v, a = std::lerp(open, 2 * pi - open, u),
                        back = 0.5f - 0.5f * std::cos(a), r = 1.0f + (0.14f + 0.26f * back) * v;
            return Vec{0.29f * r * std::sin(a), 0.01f - (0.29f + 0.13f * back) * v, 0.31f * r * std::cos(a)};
        };
        b.s.shell(
            12, 60,
            [&](float u, float v) {
                // One skin makes both sides: the first half of `u` goes down the outside to the
                // hem, the second half comes back up inside. So u = 0.25 and u = 0.75 lie at the
                // same height, one before the other. Both are drawn in a little from `at`, on
                // which the plates and the gilt edge are laid.
                const float t = u < 0.5f ? 2 * u : 2 - 2 * u;
                const Vec p = at(v, t);
                return u < 0.5f ? p * 0.985f : p * 0.93f;
            },
            [=, lining = lining, own = scales ? *scales : plain(lining)](float u, float v) {
                // The second value is turned over: 0 at the hem, 1 at the rim.
                if (u < 0.5f) return own(v, 1 - 2 * u);
                // Two sets of slanting seams cross, and the nearer one counts, which gives
                // lozenges.
                const float seam =
                    std::min(std::abs(std::sin(pi * (14 * v + 5 * u))), std::abs(std::sin(pi * (14 * v - 5 * u))));
                return Finish{lining * (0.55f + 0.45f * softly(0.02f, 0.30f, seam)), 0.1f, 0.30f};  // quilted
            });
        // With scales the surface alone makes the pattern; without them real plates are laid over
        // the lining.
        if (!scales) layPlates(b.s, at, {0, -0.1f, 0}, 4, 13, metal, b.w.cloth * 1.2f);
        // The border goes down one side of the face, along the hem and up the other side. The
        // second loop starts at 1 and the third at 7, so that the two corners are not entered
        // twice. The rim is left out, since the band of the bowl covers it.
        std::vector<Vec> edge;
        for (int i = 0; i <= 8; ++i) edge.push_back(at(0, float(i) / 8));
        for (int i = 1; i <= 30; ++i) edge.push_back(at(float(i) / 30, 1));
        for (int i = 7; i >= 0; --i) edge.push_back(at(1, float(i) / 8));
        b.s.limb(edge, std::vector<float>(edge.size(), 0.019f), plain(gilt, 0.85f));
    }
    /// Keeps rain and arrows from the eyes; before it a jewel in flames.
    void brow(bool isRich) const {
        b.s.shell(
            16, 50,
            [](float u, float v) {
                // As in the curtain, `u` goes out on one face and returns on the other, with the
                // front edge at 0.5. The cosine lets the brim stand out by 0.30 in the middle and
                // almost vanish at its ends: at 1.05 radians it is about 0.1. A factor above about
                // 1.49 would bend the ends inward.
                const float t = u < 0.5f ? 2 * u : 2 - 2 * u, a = std::lerp(-1.05f, 1.05f, v),
                            r = 1.02f + 0.30f * t * std::cos(a * 1.4f);
                return Vec{0.29f * r * std::sin(a), 0.02f - 0.05f * t + (u < 0.5f ? 0.01f : -0.01f),
                           0.31f * r * std::cos(a)};
            },
            [=, gilt = gilt, metal = metal](float u, float) {
                // Close to the fold on both faces, so the gilt edge is seen from above and from
                // below.
                return std::abs(u - 0.5f) < 0.10f ? Finish{gilt, 0.88f, 0, 0.01f} : Finish{metal * 0.8f, 0.8f};
            });
        // Flames in mirrored pairs. Further pairs lean out and stay lower: the first tip is at
        // 0.05 and 0.24, the third at 0.19 and 0.14.
        for (const float k : {-1.f, 1.f})
            for (int i = 0; i < (isRich ? 3 : 1); ++i)
                b.s.leaf({{0.03f * k, 0.05f, 0.335f},
                          {k * (0.07f + 0.035f * float(i)), 0.13f - 0.02f * float(i), 0.335f - 0.012f * float(i)},
                          {k * (0.05f + 0.07f * float(i)), 0.24f - 0.05f * float(i), 0.30f - 0.02f * float(i)}},
                         {0.030f, 0.036f, 0.003f}, {0, 0.2f, 1}, plain(gilt, 0.9f), 0.016f);
        b.setting({0, 0.09f, 0.345f}, {0, 0.15f, 1}, {0, 1, 0}, isRich ? 0.062f : 0.045f, 1, b.w.gem, gilt);
    }
    /// Plates that hang before the ears, clouds on them.
    void cheeks() const {
        const Surface plate = [gilt = gilt, metal = metal](float u, float v) {
            // `u` goes around the leaf, so its cosine tells how far a place is from the middle
            // line, with -1 and 1 at the two edges. The same measure serves the feathers and the
            // lotus petals below.
            const float across = std::cos(2 * pi * u);
            if (std::abs(across) > 0.80f || v < 0.08f || v > 0.90f) return Finish{gilt, 0.88f, 0, 0.014f};
            // `1 - v` sets the clouds upright, because the plate is drawn from its top downward.
            if (clouds(0.5f + across / 1.8f, 1 - v, 1, 2) > 0.45f) return Finish{gilt, 0.85f, 0, 0.012f};
            return Finish{metal * 0.62f, 0.8f, 0, 0.004f};
        };
        for (const float k : {-1.f, 1.f})
            b.s.leaf({{0.272f * k, 0.02f, 0.165f},
                      {0.290f * k, -0.08f, 0.185f},
                      {0.285f * k, -0.19f, 0.205f},
                      {0.255f * k, -0.30f, 0.230f}},
                     {0.075f, 0.088f, 0.085f, 0.020f}, {0.75f * k, 0, 0.66f}, plate, 0.020f);
    }
    /// A tassel bound to the point: it falls to all sides alike.
    void plume(float grand) const {
        const Colour red = b.w.gem;
        // Takes the gem's colour, whatever that is. The sine darkens it in streaks, like strands.
        const Surface hair = [red](float u, float v) {
            return Finish{red * (0.70f + 0.35f * std::abs(std::sin(u * 22)) + 0.12f * v), 0.15f};
        };
        b.s.limb({{0, 0.44f, 0}, {0, 0.56f, 0}}, {0.026f, 0.022f}, plain(gilt, 0.9f));
        for (int i = 0; i < 18; ++i) {
            // `own` varies the length from 0.9 to 1.1 of `grand`, by a sine of the index, so the
            // tassel is uneven yet the same at each drawing.
            const float a = 2 * pi * float(i) / 18, x = std::sin(a), z = std::cos(a),
                        own = grand * (0.9f + 0.2f * std::abs(std::sin(5.3f * float(i))));
            b.s.limb({{0, 0.55f, 0},
                      {0.07f * x * own, 0.57f, 0.07f * z * own},
                      {0.13f * x * own, 0.53f - 0.04f * own, 0.13f * z * own},
                      {0.16f * x * own, 0.53f - 0.17f * own, 0.16f * z * own}},
                     {0.016f, 0.030f, 0.034f, 0.006f}, hair);
        }
        // Covers the place at 0.55 where the strands start together.
        b.s.ball({0, 0.585f, 0}, {0.040f, 0.045f, 0.040f}, plain(gilt, 0.9f));
    }
    /// A pheasant's, as long as an arm: whoever wears them leads.
    void longFeathers() const {
        const Surface barred = [red = b.w.gem](float u, float v) {
            // Tested before the rest, so the quill runs on through the bars and the red tip.
            if (std::abs(std::cos(2 * pi * u)) < 0.16f) return Finish{Colour{0.32f, 0.16f, 0.08f}, 0.2f};
            return v > 0.90f              ? Finish{red, 0.2f}
                   : std::sin(v * 46) > 0 ? Finish{Colour{0.96f, 0.82f, 0.50f}, 0.25f}
                                          : Finish{Colour{0.55f, 0.28f, 0.12f}, 0.2f};
        };
        for (const float k : {-1.f, 1.f})
            b.s.leaf({{0.12f * k, 0.32f, 0.02f},
                      {0.17f * k, 0.56f, 0.01f},
                      {0.25f * k, 0.74f, -0.02f},
                      {0.38f * k, 0.88f, -0.05f},
                      {0.54f * k, 0.92f, -0.08f}},
                     {0.016f, 0.026f, 0.030f, 0.028f, 0.005f}, {0, 0, 1}, barred, 0.014f);
    }
    void band(float high, float out, float broad) const {
        b.wheel({0, high, 0}, {0.29f, 0, 0}, {0, 0, 0.31f}, out, broad, [gilt = gilt](float u, float v) {
            // `v` runs along the band. A whole number of studs is needed for the pattern to close
            // where v passes from 1 to 0.
            const bool stud = std::abs(std::remainder(v * 24, 1.f)) < 0.24f && std::abs(std::cos(2 * pi * u)) < 0.5f;
            return Finish{stud ? mixed(gilt, {1, 1, 1}, 0.3f) : gilt * 0.8f, 0.85f, 0, stud ? 0.016f : 0.004f};
        });
    }

private:
    // The oval of the skull, 0.29 wide and 0.31 deep, scaled by `grow`. Band, curtain and brow use
    // the same two numbers and must change with it.
    static Ring ring(float high, float grow) { return {{0, high, 0}, {0.29f * grow, 0, 0}, {0, 0, 0.31f * grow}}; }

    // Must stay declared before the colours: members are set up in this order, and the colours are
    // read through `b`.
    Bench& b;
    const Colour metal, gilt, lining;
};

/// A skin between bones that spread from `root`, from one angle between `a` and `b` to another.
void fin(Bench& b, Vec root, Vec a, Vec up, float from, float to, float inner, float outer, int bones, Colour skin) {
    // The fin is thickened along this direction, to both sides of the plane it spreads in.
    const Vec side = a.cross(up).unit();
    // 1 on a bone and 0 halfway between two. Both ends carry a bone, so `bones` = 4 gives five of
    // them, at v = 0, 0.25, 0.5, 0.75 and 1.
    const auto bone = [=](float v) { return std::abs(std::cos(pi * v * float(bones))); };
    b.s.shell(
        12 * bones, 36,
        [=](float u, float v) {
            // `t` is 0 at the root and 1 at the outer edge, which is the fold between the two
            // faces. The edge sinks to 0.84 between bones, so it is scalloped, and it reaches
            // farthest at v of about 0.42. `a` and `up` are used at the length they are given, so
            // a shorter one shortens the fin that way.
            const float t = 1 - std::abs(2 * u - 1), angle = std::lerp(from, to, v), ray = bone(v),
                        reach = std::lerp(inner,
                                          outer * (0.70f + 0.30f * std::sin(pi * (0.25f + 0.6f * v))) *
                                              (0.84f + 0.16f * ray * ray * ray),
                                          t);
            // Bones are 0.024 thick against 0.010 for skin, and both thin toward the edge without
            // reaching zero.
            const float thick = (0.010f + 0.014f * std::max(0.f, ray - 0.8f) / 0.2f) * (1.2f - t);
            return root + (a * std::cos(angle) + up * std::sin(angle)) * reach + side * (u < 0.5f ? thick : -thick);
        },
        [=, trim = b.trim](float u, float v) {
            const float t = 1 - std::abs(2 * u - 1);
            if (bone(v) > 0.93f || t > 0.95f) return Finish{trim, 0.88f, 0, 0.010f};
            return Finish{skin * (0.55f + 0.55f * t), 0.42f, 0.02f, 0};
        });
}

/// A mage's: a tall cap of gauze between golden ridges, bent back, a mountain of gold before it.
void highCap(Bench& b) {
    const Ware& w = b.w;
    const Colour gilt = mixed(b.trim, brass, 0.4f), gauze = w.cloth * 0.55f + Colour{0.02f, 0.02f, 0.04f};
    // The depth also rises by a quarter, so the rings tilt up in front. Their middles move back
    // from 0 to -0.20, which bends the cap.
    const auto ring = [](float y, float z, float wide, float deep) {
        return Ring{{0, y, z}, {wide, 0, 0}, {0, 0.25f * deep, deep}};
    };
    const float ridges = 3 + float(w.rank);
    b.s.tube(
        rounder(
            {ring(-0.28f, 0, 0.255f, 0.24f), ring(-0.12f, -0.01f, 0.26f, 0.22f), ring(0.08f, -0.05f, 0.285f, 0.17f),
             ring(0.26f, -0.11f, 0.30f, 0.13f), ring(0.36f, -0.17f, 0.27f, 0.10f), ring(0.40f, -0.20f, 0.14f, 0.03f)},
            5),
        [=](float u, float v) {
            // Ridges are spaced by the distance across the cap, not by the angle around it, so
            // front and back carry the same lines and nothing breaks at the seam. A higher rank
            // sets them closer.
            const float x = std::cos(2 * pi * u), ridge = std::abs(std::remainder(x * ridges / 1.9f, 1.f));
            if (ridge < 0.13f) return Finish{gilt, 0.85f, 0, 0.022f};
            const bool net = std::abs(std::remainder(v * 16 + x * 9, 1.f)) < 0.14f ||
                             std::abs(std::remainder(v * 16 - x * 9, 1.f)) < 0.14f;
            return Finish{gauze * (net ? 1.9f : 1.f), 0.3f, 0, net ? 0.004f : 0.f};
        },
        64);
    b.wheel({0, -0.28f, 0}, {0.27f, 0, 0}, {0, 0.05f, 0.255f}, 0.026f, 0.055f, [=, metal = w.metal](float u, float v) {
        const float across = std::sin(2 * pi * u);
        if (std::abs(across) > 0.8f) return Finish{gilt, 0.9f, 0, 0.010f};
        return Finish{fret(v, 0.5f + 0.49f * across, 20) ? gilt : metal * 0.8f, 0.85f, 0, 0.005f};
    });
    const Surface gold = ridged(w.metal, gilt);
    // Peaks fall away to the sides by 0.11 a step: at rank 4 the tips stand at 0.22, 0.11 and 0.
    // The middle one is also farthest forward.
    for (int i = 2; i >= 0; --i)  // peaks, the middle one before the others
        for (const float k : {-1.f, 1.f})
            b.s.leaf(
                {{k * 0.075f * float(i), -0.27f, 0.275f - 0.010f * float(i)},
                 {k * 0.090f * float(i), -0.10f, 0.285f - 0.020f * float(i)},
                 {k * 0.095f * float(i), 0.12f + 0.025f * float(w.rank) - 0.11f * float(i), 0.23f - 0.02f * float(i)}},
                {0.085f, 0.095f, 0.004f}, {0, 0.2f, 1}, gold, 0.024f);
    b.setting({0, -0.13f, 0.325f}, {0, 0.1f, 1}, {0, 1, 0}, 0.078f, 3, w.gem, gilt);
    b.s.limb({{-0.45f, -0.09f, 0.0f}, {0.45f, -0.09f, 0.0f}}, {0.017f, 0.017f}, plain(gilt, 0.9f));
    for (const float k : {-1.f, 1.f}) {  // the pin, and strings of pearls from its ends
        b.s.ball({0.45f * k, -0.09f, 0}, {0.042f, 0.042f, 0.042f}, plain(gilt, 0.9f));
        // Halves are dropped: ranks 2 and 3 both have five pearls. The tassel's height is counted
        // from this number, so it stays just below the last pearl.
        const int pearls = 4 + w.rank / 2;
        b.beads(
            pearls,
            [&](int i) {
                return std::pair{Vec{0.45f * k, -0.16f - 0.062f * float(i), 0.01f}, 0.029f};
            },
            [&](int i) {
                return plain(i % 2 ? gilt : mixed(w.gem, {1, 1, 1}, 0.35f), 0.88f, 0.05f);
            });
        b.tassel({0.45f * k, -0.15f - 0.062f * float(pearls), 0.01f}, 0.12f, w.gem);
        if (w.rank >= 3)
            for (int i = 0; i < w.rank - 1; ++i)  // phoenix feathers behind
                b.s.leaf({{0.24f * k, -0.02f + 0.04f * float(i), -0.04f},
                          {k * (0.38f - 0.01f * float(i)), 0.08f + 0.08f * float(i), -0.06f},
                          {k * (0.50f - 0.03f * float(i)), 0.24f + 0.09f * float(i), -0.10f}},
                         {0.04f, 0.055f, 0.004f}, {0, 0.1f, 1}, gold, 0.018f);
    }
    b.s.turn({0, 1, 0}, 0.28f);
}

/// A taoist's: a lotus of gold on his knot of hair, held by a pin of jade.
void lotus(Bench& b) {
    const Ware& w = b.w;
    const Colour gilt = mixed(b.trim, brass, 0.35f), jade = mixed(w.gem, {1, 1, 1}, 0.30f);
    const Vec x{0.30f, 0, 0}, z{0, -0.05f, 0.27f};
    // A place on the crown: `a` goes around from the front, `up` is the height above its foot at
    // -0.24, `grow` widens the oval of the ring.
    const auto around = [&](float a, float up, float grow) {
        return x * (std::sin(a) * grow) + z * (std::cos(a) * grow) + Vec{0, up - 0.24f, 0};
    };
    b.wheel({0, -0.25f, 0}, x, z, 0.034f, 0.050f, chased(gilt));
    const Surface petal = [=, metal = w.metal](float u, float v) {
        const float across = std::cos(2 * pi * u), edge = std::abs(across);
        if (edge > 0.84f || v > 0.93f) return Finish{mixed(gilt, {1, 1, 1}, 0.2f), 0.9f, 0, 0.010f};
        // Veins lie where the product is whole: on the middle line and at about 0.31 and 0.63 to
        // either side.
        const float vein = std::abs(std::remainder(across * 3.2f, 1.f));
        return Finish{mixed(metal, jade, 0.25f * v) * (vein < 0.14f ? 0.6f : 0.78f + 0.3f * v), 0.80f, 0,
                      vein < 0.14f ? 0.001f : 0.005f};
    };
    // A darker core, so that one does not look through between the petals.
    b.s.ball({0, 0.06f, 0}, {0.18f, 0.26f, 0.17f}, plain(w.metal * 0.5f, 0.5f));
    const int rows = w.rank >= 4 ? 3 : 2;
    for (int row = rows - 1; row >= 0; --row)  // the inner ones are closed, the outer ones bend away
        for (int i = 0; i < 7; ++i) {
            // Odd rows are shifted by half a petal to cover the gaps of their neighbours. Row 0 is
            // the outermost, 0.30 high and spread to about 1.53 at its tips; row 2 is 0.64 high
            // and closes to about 0.79.
            const float a = 2 * pi * (float(i) + 0.5f * float(row % 2)) / 7, n = float(row), high = 0.30f + 0.17f * n,
                        open = 1.34f - 0.26f * n;
            b.s.leaf({around(a, 0.0f, 0.88f), around(a, 0.42f * high, 1.18f - 0.06f * n),
                      around(a, 0.80f * high, 1.02f * open), around(a, high, 0.96f * open + (row ? 0.f : 0.24f))},
                     {0.08f, 0.165f, 0.120f, 0.006f}, {std::sin(a), 0.15f, std::cos(a)}, petal, 0.022f);
        }
    // Follows the innermost row, whose tips end near 0.40 with three rows and near 0.23 with two.
    b.s.ball({0, rows > 2 ? 0.42f : 0.29f, 0}, {0.070f, 0.085f, 0.070f}, plain(jade, 0.9f, 0.12f));
    b.s.limb({{-0.56f, -0.17f, 0.10f}, {0.50f, -0.08f, 0.10f}}, {0.018f, 0.024f}, plain(jade, 0.88f, 0.08f));
    b.s.ball({0.52f, -0.078f, 0.10f}, {0.060f, 0.052f, 0.052f}, plain(jade, 0.9f, 0.12f));
    b.s.turn({0, 1, 0}, 0.15f);
}

}  // namespace

void makeHelmet(Bench& b) {
    const Ware& w = b.w;
    // School 2 gets the cap, higher ones the lotus; only the schools below go on to the helmet.
    if (w.school >= 2) return w.school == 2 ? highCap(b) : lotus(b);
    const Helmet helmet(b);
    // School 0 always wears the sewn helmet, and so does the next one below rank 2. Whatever is
    // not a soldier's therefore has at least rank 2, and the brow comes at rank 2 for both.
    const bool isSoldiers = !w.school || w.rank < 2;
    helmet.curtain(nullptr);
    helmet.bowl(isSoldiers);
    if (!isSoldiers || w.rank >= 2) helmet.brow(!isSoldiers && w.rank >= 3);
    if (!isSoldiers) helmet.cheeks();
    if (!isSoldiers && w.rank >= 4) helmet.longFeathers();
    helmet.plume(isSoldiers ? 0.75f : 0.95f);
    // Turns the finished helmet, so parts added later would keep facing straight ahead.
    b.s.turn({0, 1, 0}, 0.50f);
}

void makeFinHat(Bench& b) {  // of a people under the sea
    const Ware& w = b.w;
    const Helmet helmet(b);
    const Colour skin = mixed(w.metal, {0.06f, 0.30f, 0.40f}, 0.55f);
    // Lives until the function ends, which is long enough for the pointer given to `curtain`.
    const Surface fishes = scales(skin * 1.1f, skin * 0.3f, 6, 22);
    helmet.curtain(&fishes);
    helmet.bowl(false);
    helmet.brow(w.rank >= 3);
    // The crest. Its angles are counted from the front upward: it starts at 1.15, a little before
    // the crown, and ends at 2.9, almost straight behind. At rank 4 it has six spans and reaches
    // for 0.66.
    fin(b, {0, 0.05f, -0.06f}, {0, 0, 1}, {0, 1, 0}, 1.15f, 2.9f, 0.26f, 0.50f + 0.04f * float(w.rank), 4 + w.rank / 2,
        skin);
    // An ear fin on either side, mirrored by `k` and swept backward.
    for (const float k : {-1.f, 1.f})
        fin(b, {0.27f * k, -0.02f, 0.04f}, Vec{0.85f * k, 0, -0.40f}, {0, 1, 0}, -0.25f, 1.25f, 0.05f,
            0.28f + 0.035f * float(w.rank), 3 + w.rank / 3, skin);
    if (w.rank >= 4)  // pearls along the rim
        b.beads(
            9,
            [](int i) {
                // Nine pearls centred on the front: i = 4 hangs in the middle, the ends at 1.2
                // radians to either side.
                const float a = 0.30f * float(i - 4);
                return std::pair{Vec{0.40f * std::sin(a), -0.035f, 0.40f * std::cos(a)}, 0.026f};
            },
            [](int) {
                return plain({0.95f, 0.93f, 0.90f}, 0.9f, 0.1f);
            });
    b.s.turn({0, 1, 0}, -0.55f);
}

}  // namespace art
