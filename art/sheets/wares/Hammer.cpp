// What strikes without an edge: the ancient hammer, a melon on a shaft, from raw iron to gold, and the rod that beats gods.
#include <cmath>

#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

#include "art/common/Numbers.h"

namespace art {
namespace {

// Builds two blunt weapons from simple solids added to the bench's `b.s`. Both stand upright along
// y while they are built, and a turn about z then leans them over, so heights are given as they
// are before leaning. The hammer gains parts with its rank: below 2 it is raw iron, from 2 it has
// a belt, a jewel and a beast's head, above 2 its signs take on some of the gem's colour, above 3
// a lotus opens. Its head reaches from -0.01 to 0.61, and petals, shaft and collars are measured
// from those two ends.
constexpr float kHigh = 0.30f, kWide = 0.39f, kTall = 0.31f;  // of its head: where its middle is, and half of its size
constexpr int kLobes = 8;

/// How high a place around the head lies: 0 in the crease between two of its lobes, 1 on top of one.
float lobe(float u) { return std::abs(std::sin(pi * kLobes * u)); }

}  // namespace

void makeHammer(Bench& b) {
    const Ware& w = b.w;
    const Colour metal = w.metal, trim = b.trim, light = w.gem;
    const int rank = w.rank;
    const bool isRaw = rank < 2;
    const bool isAwake = rank > 2;
    const Surface gilt = plain(isRaw ? mixed(trim, metal, 0.6f) : trim, 0.9f);
    b.s.shell(
        72, 256,
        [](float u, float v) {
            // `a` climbs from pole to pole. A power below 1 fills out the shoulders: at 60 degrees
            // the cosine is 0.5, but `round` is still about 0.61. A crease keeps 0.74 of the
            // radius that the top of a lobe has.
            const float a = pi * (v - 0.5f), round = std::pow(std::cos(a), 0.72f), turn = 2 * pi * u,
                        r = kWide * round * (0.74f + 0.26f * std::pow(lobe(u), 0.8f));
            return Vec{r * std::sin(turn), kHigh + kTall * std::sin(a), r * std::cos(turn)};
        },
        [=](float u, float v) {
            // `y` is -1 to 1 across the belt, which therefore covers v from 0.39 to 0.61.
            const float top = lobe(u), y = (v - 0.5f) / 0.11f;
            if (isRaw) return Finish{metal * (0.34f + 0.60f * top), 0.85f, 0, 0.010f};
            if (std::abs(y) < 1) {  // a belt of thunder signs holds them
                if (std::abs(y) > 0.74f) return Finish{trim, 0.92f, 0, 0.034f};
                // Inside the two rims y stays within 0.74, which lands between 0.007 and 0.993
                // here, so the signs fill the height left to them.
                const bool sign = fret(u, 0.5f + y / 1.5f, 24);
                return sign ? Finish{mixed(trim, light, isAwake ? 0.2f : 0), 0.85f, isAwake ? 0.2f : 0, 0.030f}
                            : Finish{metal * 0.25f, 0.5f, 0, 0.018f};
            }
            // The creases are gilded: 0.34 is reached about a fifth of the way from a crease to
            // the top of its lobe.
            if (top < 0.34f) return Finish{trim * (0.5f + 1.2f * top), 0.9f, 0, 0.004f};
            return Finish{metal * (0.48f + 0.55f * top), 0.90f, 0, 0.008f};
        });
    // petals hold it from below and above
    const float foot = kHigh - kTall, tip = kHigh + kTall;
    for (const float k : {-1.f, 1.f})
        for (int i = 0; i < kLobes; ++i) {
            // The half step puts a petal on top of a lobe, not in a crease, because `lobe` peaks
            // halfway between its zeros. The upper petals are a quarter smaller.
            const float turn = 2 * pi * (float(i) + 0.5f) / kLobes, y = kHigh + k * kTall, far = k < 0 ? 1 : 0.75f;
            const Vec out{std::sin(turn), 0, std::cos(turn)};
            b.s.leaf({out * 0.04f + Vec{0, y + 0.02f * k, 0}, out * (0.13f * far) + Vec{0, y + 0.005f * k, 0},
                      out * (0.235f * far) + Vec{0, y - 0.07f * far * k, 0}},
                     {0.05f, 0.075f * far, 0.004f}, out * 0.3f + Vec{0, k, 0}, gilt, 0.022f);
        }
    b.s.ball({0, tip + 0.03f, 0}, {0.075f, 0.05f, 0.075f}, gilt);
    if (isRaw) b.s.limb({{0, tip + 0.03f, 0}, {0, tip + 0.12f, 0}}, {0.05f, 0.012f}, gilt);
    else b.setting({0, tip + 0.12f, 0.01f}, {0, 0.2f, 1}, {0, 1, 0}, 0.065f, 1, light, trim);
    if (rank > 3)  // in an open lotus
        for (int i = 0; i < 8; ++i) {
            const float turn = 2 * pi * float(i) / 8;
            const Vec out{std::sin(turn), 0, std::cos(turn)};
            b.s.leaf({out * 0.05f + Vec{0, tip + 0.02f, 0}, out * 0.13f + Vec{0, tip + 0.06f, 0},
                      out * 0.15f + Vec{0, tip + 0.15f, 0}},
                     {0.05f, 0.065f, 0.004f}, out, gilt, 0.02f);
        }
    // a long shaft, bound, with a tassel below the head
    const float end = -0.84f;
    // The shaft begins at 0.02, a little inside the head, so that no gap shows.
    b.s.limb({{0, foot + 0.03f, 0}, {0, -0.4f, 0}, {0, end, 0}}, {0.056f, 0.052f, 0.052f}, [=](float u, float v) {
        // Fifteen turns of binding climb as a spiral. Going once around adds exactly 1, which the
        // remainder drops, so the band meets itself at the seam; a broken factor before `u` would
        // show a step there.
        const float band = std::remainder(v * 15 + u, 1.f);
        return std::abs(band) < 0.11f ? Finish{isRaw ? metal : trim * 0.9f, 0.8f, 0, 0.004f}
                                      : Finish{w.cloth * (0.75f + 0.3f * std::abs(band)), 0.3f, 0, 0.010f};
    });
    for (const float y : {foot - 0.03f, foot - 0.15f, end + 0.04f})
        b.wheel({0, y, 0}, {0.060f, 0, 0}, {0, 0, 0.060f}, 0.026f, 0.032f, gilt);
    b.s.ball({0, end - 0.05f, 0}, {0.075f, 0.075f, 0.075f}, gilt);
    if (rank > 1) beastHead(b.s, {0, foot - 0.08f, 0.06f}, {0, 0, 1}, {0, 1, 0}, 0.12f, b.crest, light, false);
    // What is already built leans now. The tassel is added afterwards, so it hangs straight down.
    b.s.turn({0, 0, 1}, -0.72f);
    // Finds by hand where the middle collar, at height -0.16, went when the shaft leaned: to about
    // -0.11, -0.12. The angle must stay the same as in the turn above, or the tassel comes loose
    // from the shaft.
    const Vec knot = Vec{0.055f, 0, 0.06f} + Vec{std::sin(0.72f), std::cos(0.72f), 0} * (foot - 0.15f);
    const Colour red{0.80f, 0.07f, 0.05f};
    b.s.limb({knot, knot - Vec{-0.02f, 0.09f, 0}}, {0.012f, 0.012f}, plain(red, 0.1f));
    b.s.ball(knot - Vec{-0.02f, 0.11f, 0}, {0.045f, 0.04f, 0.045f}, gilt);
    b.s.limb({knot - Vec{-0.02f, 0.13f, 0}, knot - Vec{-0.03f, 0.26f, 0}, knot - Vec{-0.03f, 0.46f, 0}},
             {0.035f, 0.060f, 0.075f}, [=](float u, float v) {
                 return Finish{red * (0.70f + 0.35f * std::abs(std::sin(u * 30)) - 0.1f * v), 0.1f};
             });
}

void makeRod(Bench& b) {
    const Surface steel = plain(b.w.metal, 0.9f), gilt = plain(b.trim, 0.9f);
    constexpr int kJoints = 6;
    constexpr float kGuard = -0.26f, kJoint = 0.168f;
    for (int i = 0; i < kJoints; ++i) {  // thinner toward its end, as bamboo grows
        // The radius falls from 0.078 at the guard to 0.0455 at the sixth joint. A joint ends at
        // 0.94 of its radius, close to where the next begins, and a gilt ring covers the small
        // step.
        const float low = kGuard + kJoint * float(i), r = 0.078f - 0.0065f * float(i);
        b.s.limb({{0, low, 0}, {0, low + 0.5f * kJoint, 0}, {0, low + kJoint, 0}}, {r, 0.88f * r, 0.94f * r}, steel);
        b.wheel({0, low + kJoint, 0}, {r, 0, 0}, {0, 0, r}, 0.014f, 0.020f, gilt);
    }
    const float end = kGuard + kJoint * kJoints;
    b.s.limb({{0, end, 0}, {0, end + 0.10f, 0}}, {0.040f, 0.003f}, gilt);
    b.s.ball({0, kGuard, 0}, {0.175f, 0.040f, 0.13f}, gilt);
    b.setting({0, kGuard, 0.12f}, {0, 0, 1}, {0, 1, 0}, 0.045f, 1, b.w.gem, b.trim);
    // Only the two colours are copied into the surface, not the bench.
    b.s.limb({{0, kGuard, 0}, {0, -0.62f, 0}}, {0.050f, 0.050f}, [cloth = b.w.cloth, trim = b.trim](float u, float v) {
        return std::abs(std::remainder(v * 9 + u, 1.f)) < 0.12f ? Finish{trim, 0.8f, 0, 0.004f}
                                                                : Finish{cloth, 0.25f, 0, 0.010f};
    });
    b.s.ball({0, -0.65f, 0}, {0.078f, 0.062f, 0.078f}, gilt);
    // Comes last, since the parts above are all placed along the upright axis.
    b.s.turn({0, 0, 1}, -0.75f);
}

}  // namespace art
