// What grows with its owner: magic rings, spirit fires, souls, seals and constellations.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// A tongue of fire: bright at its heart, deep in colour at its tip.
void tongue(Bench& b, Vec foot, float length, float wide, float lean, float hot) {
    // The spine bends in an S: for a positive lean it first gives way to the left by a tenth of
    // the length, then swings right and ends a fifth to that side. A negative lean mirrors it.
    // Points and widths belong together one by one, five of each.
    const Colour colour = b.w.gem;
    const Vec side{1, 0, 0}, up{0, 1, 0};
    b.s.leaf(
        {foot, foot + up * (0.25f * length) - side * (0.10f * lean * length),
         foot + up * (0.60f * length) + side * (0.10f * lean * length),
         foot + up * (0.85f * length) + side * (0.02f * lean * length),
         foot + up * length + side * (0.20f * lean * length)},
        {0.55f * wide, wide, 0.70f * wide, 0.34f * wide, 0.004f}, {0, 0, 1},
        [=](float u, float v) {
            // Heat falls toward the tip and toward the edges. With hot 0.55 the middle of the foot
            // has 0.55 + 0.55 = 1.10, cut to 1; the middle of the tip keeps 0.35, and its edge
            // falls to -0.20, cut to 0, the pure colour of the gem.
            const float edge = std::abs(std::cos(2 * pi * u)),
                        heat = std::clamp(hot + 0.55f * (1 - edge) - 0.75f * v, 0.f, 1.f);
            return Finish{mixed(colour, mixed(colour, {1.0f, 0.97f, 0.75f}, 0.85f), heat), 0.2f, 0.42f + 0.3f * heat};
        },
        0.5f * wide);
}

}  // namespace

void makeMagicRing(Bench& b) {  // rings turn within each other around a burning core
    const Ware& w = b.w;
    // Whole-number division: ranks 1 and 2 have two rings, 3 and 4 three, 5 four.
    const int rings = 1 + (w.rank + 1) / 2;
    for (int i = 0; i < rings; ++i) {
        const float r = 0.44f - 0.075f * float(i), tilt = 0.25f + 1.05f * float(i);
        // x is turned within the picture plane; y gets the same turn and is then tipped around x.
        // So they stay square and equally long and the ring stays round. The tip is about 67
        // degrees for the outermost ring and 21 less for each one further in.
        const Vec x = turned({r, 0, 0}, {0, 0, 1}, 0.35f - 0.75f * float(i)),
                  y = turned(turned({0, r, 0}, {0, 0, 1}, 0.35f - 0.75f * float(i)), x.unit(), 1.25f - 0.35f * tilt);
        // Metal and rim change places from ring to ring, so that neighbours stand apart.
        const Colour metal = i % 2 ? b.trim : w.metal, rim = i % 2 ? w.metal : b.trim;
        b.wheel({}, x, y, 0.024f, 0.050f, [=](float u, float v) {
            // The rims take what lies beyond 0.82, so the fret gets 0.5 + 0.55 * across between
            // 0.05 and 0.95 and stays within its band.
            const float across = std::sin(2 * pi * u);
            if (std::abs(across) > 0.82f) return Finish{rim, 0.9f, 0, 0.008f};
            const bool sign = fret(v, 0.5f + 0.55f * across, 26);
            return sign ? Finish{mixed(w.gem, {1, 1, 1}, 0.4f), 0.3f, 0.6f, 0} : Finish{metal, 0.88f, 0, 0.004f};
        });
        // Inner rings bear fewer stones. The innermost is left with three at an even rank and two
        // at an odd one: at rank 5 the rings have 5, 4, 3 and 2.
        const int stones = 3 + w.rank / 2 - i;
        for (int k = 0; k < stones; ++k) {
            const float a = 2 * pi * (float(k) + 0.25f) / float(stones);
            const Vec out = x * std::cos(a) + y * std::sin(a);
            // out is as long as the ring's radius, at most 0.44, so adding 0.5 in z leaves front
            // at least 0.06 toward the viewer: no stone faces away, wherever on the ring it sits.
            b.setting(out * 1.06f, (out + Vec{0, 0, 0.5f}).unit(), {0, 1, 0.01f}, 0.055f, 5, w.gem, b.trim);
        }
    }
    // The core must fit into the innermost ring. At rank 5 it measures 0.17, and that ring has a
    // radius of 0.44 - 3 * 0.075 = 0.215.
    const float core = 0.11f + 0.012f * float(w.rank);
    b.s.ball({}, {core, core, core}, [gem = w.gem](float u, float v) {
        // A sine within a sine bends the bands into swirls; the share of white moves between 0.10
        // and 0.80.
        return Finish{mixed(gem, {1, 1, 1}, 0.45f + 0.35f * std::sin(u * 19 + 4 * std::sin(v * 9))), 0.6f, 0.75f};
    });
    if (w.rank >= 4)
        for (int i = 0; i < 8; ++i) {
            const float a = 2 * pi * float(i) / 8;
            const Vec out{std::sin(a), std::cos(a), 0};
            // The rays begin at 0.9 of the core's radius, inside the ball, so that no gap shows at
            // their roots. Long and short ones take turns, with a long one on top.
            b.s.leaf({out * (core * 0.9f), out * (core * 1.5f), out * (core * (i % 2 ? 1.9f : 2.4f))},
                     {0.03f, 0.028f, 0.001f}, {0, 0, 1}, plain(mixed(w.gem, {1, 1, 1}, 0.5f), 0.5f, 0.8f), 0.015f);
        }
}

void makeSpiritFire(Bench& b) {
    const Ware& w = b.w;
    // A pair of side flames is added with each second rank: one pair at rank 1, two at 2, three at
    // 4. Further out they stand deeper and are shorter, 0.51, 0.40 and 0.29 long, and k leans each
    // pair apart.
    const int side = 1 + w.rank / 2;
    for (int i = side; i >= 1; --i)
        for (const float k : {-1.f, 1.f})
            tongue(b, {0.095f * k * float(i), -0.26f + 0.015f * float(i), -0.05f * float(i)}, 0.62f - 0.11f * float(i),
                   0.135f, k, 0.40f);
    tongue(b, {0, -0.28f, 0}, 0.80f, 0.22f, 0.6f, 0.55f);
    // The hot heart stands in front of the great flame. With hot 0.95 its middle stays at full
    // heat until v = 0.5 / 0.75, two thirds of the way up.
    tongue(b, {0.01f, -0.27f, 0.13f}, 0.46f, 0.12f, -0.5f, 0.95f);
    for (int row = 0; row < (w.rank >= 2 ? 2 : 1); ++row)  // it burns on a lotus
        for (int i = 0; i < 9; ++i) {
            // Nine petals are 40 degrees apart; the second row is shifted by half of that, so its
            // petals show in the gaps of the first.
            const float a = 2 * pi * (float(i) + 0.5f * float(row)) / 9;
            const Vec out{std::sin(a), 0, 0.8f * std::cos(a)}, foot{0, -0.36f, 0};
            // The outer row reaches further but rises only 0.07 against 0.15, so it lies flatter
            // and leaves the inner one in sight.
            const float far = row ? 0.36f : 0.27f;
            b.s.leaf({foot + out * 0.08f, foot + out * (0.75f * far) - Vec{0, 0.015f, 0},
                      foot + out * far + Vec{0, row ? 0.07f : 0.15f, 0}},
                     {0.05f, 0.10f, 0.005f}, out + Vec{0, 0.7f, 0}, rimmed(w.metal, b.trim, 0.3f), 0.016f);
        }
    // Covers the spot where the petals meet: they start around y = -0.36, and the ball reaches up
    // to -0.35.
    b.s.ball({0, -0.40f, 0}, {0.17f, 0.05f, 0.14f}, plain(b.trim, 0.9f));
}

void makeSoul(Bench& b) {
    const Ware& w = b.w;
    const Colour ghost = mixed(w.gem, {1, 1, 1}, 0.25f);
    const auto robe = [=](float u, float v) {
        // Seven whole waves around the limb, so the folds meet at u = 0 and 1. The term with v
        // lets them run aslant.
        const float fold = 0.5f + 0.5f * std::sin(u * 2 * pi * 7 + 2 * v);
        return Finish{mixed(ghost, w.gem * 0.55f, softly(0.25f, 1, v)) * (0.75f + 0.3f * fold), 0.15f,
                      0.30f + 0.35f * (1 - v)};
    };
    if (w.rank >= 3) {  // of a leader his helmet is left
        Ware helm = w;
        // other keeps a reference to helm, not a copy, so helm has to be a named variable that
        // outlives it. The rank is one lower than the soul's own.
        helm.school = 1, helm.form = "helmet", helm.rank = w.rank - 1;
        Bench other(helm);
        // makeHelmet is called directly, not through modelled, which would tilt and shade the
        // helmet once here and again with the whole soul.
        makeHelmet(other);
        // Turn before shift: the helmet rotates around its own origin and is lifted afterwards.
        // The other way round the lift would be turned along with it.
        other.s.turn({0, 1, 0}, -0.50f);
        other.s.shift({0, 0.14f, 0});
        b.s.add(other.s);
    } else {
        b.s.ball({0, 0.05f, -0.04f}, {0.29f, 0.30f, 0.27f}, plain(ghost * 0.9f, 0.15f, 0.35f));
        for (int i = -3; i <= 3; ++i) {  // a crest of flame
            // The middle flame is the longest, 0.44 at rank 2 against 0.305 for the outermost. The
            // feet drop by 0.02 * k * k to follow the round of the head, and each tip drifts 0.07
            // to the same side, as in one wind.
            const float k = float(i), far = 0.34f - 0.045f * std::abs(k) + 0.05f * float(w.rank);
            b.s.limb({{0.075f * k, 0.22f - 0.02f * k * k, 0.05f},
                      {0.10f * k, 0.26f - 0.02f * k * k + 0.5f * far, 0.0f},
                      {0.09f * k + 0.07f, 0.24f - 0.02f * k * k + far, -0.06f}},
                     {0.085f, 0.070f, 0.004f}, plain(mixed(ghost, {1, 1, 1}, 0.15f), 0.1f, 0.45f));
        }
    }
    // The darkness of the face has to come out of the hood: it reaches z = 0.24, the hood only
    // -0.04 + 0.27 = 0.23. The eyes in turn start at 0.245, just before it.
    b.s.ball({0, 0.02f, 0}, {0.235f, 0.22f, 0.24f}, plain(w.gem * 0.22f, 0.1f, 0.10f));
    for (const float k : {-1.f, 1.f})  // his eyes burn in the dark
        b.s.limb({{0.035f * k, 0.020f, 0.245f}, {0.09f * k, 0.040f, 0.240f}, {0.155f * k, 0.085f, 0.205f}},
                 {0.014f, 0.030f, 0.004f}, plain(mixed(w.gem, {1, 1, 1}, 0.75f), 0.2f, 1.5f));
    for (int i = 0; i < 7; ++i) {  // and his spirit trails behind
        // Strands shorten from the middle outward, and odd ones get 0.04 more, so the hem is
        // ragged: 0.66 in the middle, then 0.57, 0.56 and 0.47.
        const float k = float(i) - 3, far = 0.62f - 0.05f * std::abs(k) + 0.04f * float(i % 2);
        b.s.limb({{0.065f * k, -0.10f, 0.10f - 0.02f * std::abs(k)},
                  {0.085f * k, -0.12f - 0.35f * far, 0.12f - 0.03f * std::abs(k)},
                  {0.060f * k + 0.06f, -0.12f - 0.70f * far, 0.08f},
                  {0.045f * k - 0.05f, -0.12f - far, 0.04f}},
                 {0.075f, 0.080f, 0.052f, 0.004f}, robe);
    }
}

void makeSeal(Bench& b) {
    const Ware& w = b.w;
    // The seal is turned about 28 degrees so that two of its sides show. The two vectors are
    // square to each other and nearly of unit length; changing one means changing the other, as
    // all of the seal and its beast is placed by them.
    const Vec right = Vec{0.88f, 0, -0.47f}, front = Vec{0.47f, 0, 0.88f}, up{0, 1, 0};
    // Turns everything in the sculpture so far, so it must be the last step, and each way out of
    // this function has to pass through it. What is added later would stand upright on a tilted
    // seal.
    const auto stand = [&] { b.s.turn({1, 0, 0}, 0.42f); };          // on the floor: one sees its upper side, too
    const auto stone = [=, trim = b.trim](float light) -> Surface {  // its sides have each their own light
        return [=](float u, float v) {
            // The distance to the nearest border, 0 at the border and 0.5 in the middle. The tests
            // below go inward from there: rim, jade, a fine line, then the sign.
            const float edge = std::min({u, 1 - u, v, 1 - v});
            // The seventh power leaves only the crests of the waves as thin veins: 0.9 still gives
            // 0.48, but 0.5 less than 0.01.
            const float vein = std::pow(
                std::abs(std::sin(u * 5 + 3.2f * std::sin(v * 4 + u * 3) + 1.3f * std::sin(u * 17 + v * 11))), 7.f);
            const Colour jade = mixed(w.metal * (light * std::lerp(1.05f, 0.72f, v)), {1, 1, 1}, light * 0.16f * vein),
                         rim = trim * light;
            if (edge < 0.06f) return Finish{rim, 0.6f, 0.05f, 0.014f};
            if (edge < 0.15f) return Finish{jade, 0.45f, 0.05f, 0.004f};
            if (edge < 0.18f) return Finish{rim * 0.8f, 0.6f, 0.05f, 0.010f};
            const bool mark =
                fret((u - 0.21f) / 0.58f, (v - 0.21f) / 0.58f, 2);  // its owner's sign, bent as on old bronze
            return mark ? Finish{rim * 1.1f, 0.6f, 0.08f, 0.014f} : Finish{jade * 0.40f, 0.4f, 0, 0};
        };
    };
    // The block spans y from -0.43 to -0.03. The slab above starts at -0.037 and overlaps it, and
    // the paste below ends exactly at -0.43; moving or resizing one means adjusting its
    // neighbours.
    b.box({0, -0.23f, 0}, right * 0.30f, up * 0.20f, front * 0.30f, stone(0.62f), stone(1));
    b.box({0, -0.015f, 0}, right * 0.325f, up * 0.022f, front * 0.325f, plain(b.trim * 0.7f, 0.6f),
          plain(b.trim, 0.6f, 0.05f));
    // box gives its top the darker finish of its sides, so a plate of its own lies on the slab, at
    // 0.009 just above the slab's top at 0.007.
    b.s.facet(right * -0.32f + front * -0.32f + up * 0.009f, right * 0.32f + front * -0.32f + up * 0.009f,
              right * 0.32f + front * 0.32f + up * 0.009f, right * -0.32f + front * 0.32f + up * 0.009f, {0, -1, 0},
              [=, trim = b.trim](float u, float v) {
                  const float edge = std::min({u, 1 - u, v, 1 - v});
                  return Finish{edge < 0.07f ? trim * 1.1f : w.metal * 0.85f, 0.4f, 0.08f, edge < 0.07f ? 0.01f : 0.f};
              });
    const Colour paste{0.66f, 0.08f, 0.05f};
    b.box({0, -0.455f, 0}, right * 0.315f, up * 0.025f, front * 0.315f, plain(paste * 0.6f, 0.4f), plain(paste, 0.4f));
    // At 0.33 the cords hang just outside the slab, which ends at 0.325. The sign of front is
    // opposite to k, so one hangs nearer the viewer than the other.
    for (const float k : {-1.f, 1.f}) b.tassel(right * (0.33f * k) + front * (0.12f * -k) + up * 0.02f, 0.30f, w.cloth);
    const Colour metal = b.trim * 0.84f;
    const Surface hide = scales(metal, metal * 0.5f, 18, 16), smooth = plain(metal, 0.85f),
                  crest = plain(mixed(metal, w.metal * 0.8f, 0.6f), 0.85f);
    // Places points in the seal's own frame, so the beasts below can be written as if they looked
    // straight ahead.
    const auto at = [&](float x, float y, float z) { return right * x + up * y + front * z; };
    if (w.school) {  // a snake in its coils
        std::vector<Vec> body;
        std::vector<float> thick;
        for (int i = 0; i <= 44; ++i) {
            // From tail to neck the body winds 2.1 times inward. The height grows with t squared,
            // so the outer coil lies nearly flat and the inner one climbs.
            const float t = float(i) / 44, a = 2 * pi * (0.15f + 2.1f * t), r = std::lerp(0.235f, 0.085f, t);
            body.push_back(at(r * std::sin(a), 0.055f + 0.16f * t * t, r * std::cos(a)));
            // The tail starts at 0.012 and is at its full 0.068 from t = 0.19 on. body and thick
            // must grow together, one width for each point.
            thick.push_back(std::min(0.068f, 0.012f + 0.30f * t));
        }
        // The coil ends at (0.085, 0.215, 0); these two points carry the neck up and forward to
        // the head at (0, 0.41, 0.19).
        body.push_back(at(0.02f, 0.32f, 0.06f)), thick.push_back(0.060f);
        body.push_back(at(0, 0.40f, 0.15f)), thick.push_back(0.058f);
        b.s.limb(body, thick, scales(metal, mixed(w.gem * 0.6f, metal * 0.4f, 0.5f), 44, 8));
        beastHead(b.s, at(0, 0.41f, 0.19f), (front + Vec{0, -0.1f, 0.35f}).unit(), up, 0.098f + 0.007f * float(w.rank),
                  metal, w.gem * 0.6f, w.rank >= 4);
        return stand();
    }
    if (w.rank < 3) {  // officials have a tortoise on theirs
        // A flat plate, wider than the shell upon it, 0.25 against 0.215, so that its edge shows
        // all around.
        b.s.ball(at(0, 0.05f, -0.03f), right * 0.25f, up * 0.05f, front * 0.28f, crest);
        b.s.ball(at(0, 0.07f, -0.03f), right * 0.215f, up * 0.17f, front * 0.245f, scales(metal, metal * 0.45f, 9, 9));
        for (const float k : {-1.f, 1.f})
            for (const float z : {-0.20f, 0.13f})
                b.s.limb({at(k * 0.15f, 0.05f, z), at(k * 0.24f, 0.04f, z + 0.03f), at(k * 0.26f, 0.0f, z + 0.07f)},
                         {0.05f, 0.05f, 0.045f}, smooth);
        b.s.limb({at(0, 0.06f, 0.17f), at(0, 0.13f, 0.26f), at(0, 0.20f, 0.29f), at(0, 0.21f, 0.36f)},
                 {0.06f, 0.055f, 0.07f, 0.045f}, smooth);
        for (const float k : {-1.f, 1.f})
            b.s.ball(at(k * 0.05f, 0.235f, 0.32f), {0.018f, 0.018f, 0.018f}, plain(w.gem * 0.7f, 0.9f));
        return stand();
    }
    // a beast lies on the others: haunches and paws, a scaled back with its crest, the tail curled up behind
    b.s.limb({at(0, 0.05f, -0.25f), at(0, 0.10f, -0.14f), at(0, 0.11f, 0.0f), at(0, 0.19f, 0.10f)},
             {0.06f, 0.125f, 0.125f, 0.10f}, hide);
    // The tail leaves the body behind, rises to 0.36 and curls forward again, ending in a point.
    b.s.limb({at(0, 0.07f, -0.24f), at(0.06f, 0.17f, -0.33f), at(0.05f, 0.31f, -0.30f), at(-0.03f, 0.36f, -0.20f),
              at(-0.05f, 0.29f, -0.17f)},
             {0.045f, 0.05f, 0.065f, 0.04f, 0.005f}, crest);
    for (int i = 0; i < 5; ++i) {
        // The spines of the crest stand 0.06 apart but lean back by 0.08, so each overlaps the one
        // behind it.
        const float z = -0.20f + 0.06f * float(i);
        b.s.leaf({at(0, 0.18f, z), at(0, 0.25f, z - 0.03f), at(0, 0.30f, z - 0.08f)}, {0.035f, 0.03f, 0.002f}, right,
                 crest, 0.012f);
    }
    for (const float k : {-1.f, 1.f}) {
        b.s.ball(at(k * 0.12f, 0.06f, -0.14f), right * 0.07f, up * 0.09f, front * 0.11f, smooth);
        b.s.limb({at(k * 0.12f, 0.02f, -0.12f), at(k * 0.16f, 0.0f, -0.02f), at(k * 0.16f, 0.0f, 0.04f)},
                 {0.045f, 0.035f, 0.04f}, smooth);
        b.s.limb({at(k * 0.10f, 0.13f, 0.06f), at(k * 0.14f, 0.04f, 0.12f), at(k * 0.13f, 0.0f, 0.25f)},
                 {0.06f, 0.045f, 0.045f}, smooth);
    }
    // The added z turns the head further toward the viewer than the body, from 28 to about 21
    // degrees aside. It grows from 0.149 at rank 3 to 0.165 at rank 5.
    beastHead(b.s, at(0, 0.25f, 0.15f), (front + Vec{0.0f, 0, 0.35f}).unit(), up, 0.125f + 0.008f * float(w.rank),
              metal, w.gem * 0.45f, true);
    stand();
}

void makeStar(Bench& b) {  // a piece of the night sky in a golden frame
    const Ware& w = b.w;
    const Colour night{0.10f, 0.13f, 0.34f};
    disc(
        b.s, {}, {0, 0, 1}, {0, 1, 0}, 0.40f, 0.06f,
        [=, trim = b.trim](float u, float v) {
            // Tested from the outside in: the frame, then a band with 28 marks, where u * 28 comes
            // within 0.10 of a whole number, then the sky.
            if (v > 0.90f) return Finish{trim, 0.9f, 0, 0.012f};
            if (v > 0.80f)
                return Finish{std::abs(u * 28 - std::round(u * 28)) < 0.10f ? trim : w.metal * 0.6f, 0.8f, 0, 0};
            // The product passes 0.965 only where both sines are near their extremes together,
            // which leaves rare, scattered specks.
            const float dust = std::sin(u * 87 + v * 61) * std::sin(u * 43 - v * 97);
            return Finish{dust > 0.965f ? Colour{1, 1, 1} : mixed(night, w.gem * 0.6f, 0.5f * v), 0.5f,
                          dust > 0.965f ? 1.f : 0.10f};
        },
        true);
    static constexpr float places[][2] = {{-0.24f, 0.10f}, {-0.12f, 0.17f}, {-0.02f, 0.05f}, {0.10f, 0.00f},
                                          {0.13f, -0.16f}, {0.25f, -0.12f}, {0.22f, 0.07f}};
    // Only seven places are listed. Rank 4 uses them all, and the subtraction holds rank 5 at 3 +
    // 5 - 1 = 7 as well; a higher rank would need more places.
    const int stars = 3 + w.rank - (w.rank > 4);
    const auto at = [&](int i) {
        // Each rank turns the figure by 0.9 radians more. Turning keeps the distance from the
        // middle, at most 0.28, so no star leaves the disc of 0.40.
        const float a = 0.9f * float(w.rank);
        return Vec{places[i][0] * std::cos(a) - places[i][1] * std::sin(a),
                   places[i][0] * std::sin(a) + places[i][1] * std::cos(a), 0.085f};
    };
    for (int i = 0; i < stars; ++i) {
        // The first star has none before it to be joined to.
        if (i) b.s.limb({at(i - 1), at(i)}, {0.0075f, 0.0075f}, plain({1.0f, 0.86f, 0.52f}, 0.3f, 0.5f));
        // dots joined by lines, as on the star charts of the court
        b.s.ball(at(i) + Vec{0, 0, 0.012f}, Vec{1, 1, 0.6f} * (i % 3 ? 0.034f : 0.044f),
                 plain({1.0f, 0.95f, 0.80f}, 0.5f, 0.75f));
    }
    if (w.rank >= 3)  // a bead for each mansion of the moon, a jewel for each quarter of the sky
        for (int i = 0; i < 28; ++i) {
            const float a = 2 * pi * float(i) / 28;
            const bool isQuarter = i % 7 == 0;
            // Beads sit about 0.095 apart. A jewel and its neighbour need 0.056 + 0.030 = 0.086,
            // so they fit without touching; larger ones would run into each other.
            b.s.ball(Vec{std::sin(a), std::cos(a), 0} * (isQuarter ? 0.440f : 0.425f),
                     Vec{1, 1, 0.8f} * (isQuarter ? 0.056f : 0.030f), plain(isQuarter ? w.gem : b.trim, 0.9f));
        }
}

void makeStarlight(Bench& b) {  // a star of many planes; a great one holds smaller ones on its way around it
    const auto star = [&](Vec at, float r, float turn) {
        const auto point = [&](int i) {
            // Ten corners, 36 degrees apart, far and near in turn. Corner 10 falls on corner 0
            // again, angle and distance alike, so the loop below may ask for i + 1 without a
            // remainder.
            const float a = turn + pi * float(i) / 5, far = i % 2 ? 0.46f * r : r;
            return at + Vec{far * std::sin(a), far * std::cos(a), 0};
        };
        // Each edge is joined to a peak 0.42 r in front, given twice to make a triangle. The two
        // halves of a point differ in shade, which makes the ridge between them visible.
        for (int i = 0; i < 10; ++i)
            b.s.facet(point(i), point(i + 1), at + Vec{0, 0, 0.42f * r}, at + Vec{0, 0, 0.42f * r}, at - Vec{0, 0, r},
                      plain(mixed(b.w.metal, b.trim, i % 2 ? 0.5f : 0.f) * (i % 2 ? 1.f : 0.72f), 0.85f, 0.12f));
    };
    const bool isGreat = b.w.rank >= 3;
    star({}, isGreat ? 0.34f : 0.30f, isGreat ? 0.12f : 0);
    if (isGreat) {
        // The track is an oval: x is 0.54 long, y 0.43. y points mostly toward the viewer, so half
        // of the track passes before the great star and half behind it.
        const Vec x{0.50f, 0.20f, 0}, y{0.06f, -0.16f, 0.40f};
        b.wheel({}, x, y, 0.012f, 0.022f, [gem = b.w.gem](float, float v) {
            return Finish{mixed(gem, {1, 1, 1}, 0.25f + 0.25f * std::sin(2 * pi * v)), 0.6f, 0.45f};
        });
        // turn serves twice: as a fraction of the track, by the same sum of x and y that wheel
        // uses, and in radians as the small star's own rotation. At 0.60 the sine is negative,
        // which puts that star behind the great one.
        for (const auto& [turn, r] : {std::pair{0.05f, 0.10f}, {0.36f, 0.13f}, {0.60f, 0.08f}})
            star(x * std::cos(2 * pi * turn) + y * std::sin(2 * pi * turn) + Vec{0, 0, 0.04f}, r, turn);
    } else star({-0.30f, -0.30f, 0.05f}, 0.15f, 0.3f), star({0.31f, -0.26f, 0.05f}, 0.18f, -0.25f);
    // modelled turns by -pi / 6 around the same axis afterwards, so the two cancel and the star
    // faces the viewer squarely.
    b.s.turn({1, 0, 0}, pi / 6);
}

}  // namespace art
