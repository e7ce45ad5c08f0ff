// What is worn on arms, waist and legs; and books.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/paint/Canvas.h"
#include "art/sheets/wares/Bench.h"

namespace art {

// Everything is placed in a frame of the arm: a distance toward the hand, one to the side and one
// to the front. A sleeve comes first, then brocade for school 2 and above or plates for the
// others, then the two bands, the ornament and a tassel. Layers lie by small offsets from girth,
// so changing the sleeve's rings means changing girth too.
void makeBracer(Bench& b) {  // it guards the forearm of a warrior; the learned bind their sleeves with one of silk
    const Ware& w = b.w;
    const Vec along = Vec{-0.46f, -0.87f, 0.18f}.unit(), side = Vec{0.87f, -0.46f, 0.05f}.unit();  // toward the hand
    // The order of a cross product decides its sign, so the result with positive z is taken.
    // Ornaments placed with near then sit on the side that faces +z, even if along or side is
    // retuned.
    const Vec front = (along.cross(side).z > 0 ? along.cross(side) : side.cross(along)).unit();
    const auto at = [&](float far, float out = 0, float near = 0) { return along * far + side * out + front * near; };
    // The section is an ellipse, 0.85 as deep as it is wide. The plates below repeat this factor
    // in their own formula; without it they would not follow the sleeve.
    const auto ring = [&](float far, float r) { return Ring{along * far, side * r, front * (r * 0.85f)}; };
    // A straight line just above the sleeve's rings: 0.245 at -0.36 where the ring is 0.240, about
    // 0.202 at 0 over 0.200, and 0.159 at 0.36 over 0.155. What is laid on girth therefore clears
    // the cloth.
    const auto girth = [](float far) { return 0.245f - 0.120f * (far + 0.36f); };  // of the arm
    const Colour gilt = mixed(b.trim, brass, 0.25f), silk = w.cloth * 0.85f;
    const bool isSilk = w.school >= 2;
    // The first and last rings are narrower and lie back inside the ends, so the sleeve turns in
    // at both openings. The surface darkens v below 0.1 and above 0.9 to make these folds look
    // hollow. The 12 waves of the sine are a whole number, so the stripes meet where u wraps from
    // 1 to 0.
    b.s.tube(
        {ring(-0.40f, 0.12f), ring(-0.46f, 0.255f), ring(-0.36f, 0.240f), ring(0, 0.200f), ring(0.36f, 0.155f),
         ring(0.42f, 0.190f), ring(0.46f, 0.210f), ring(0.42f, 0.12f)},
        [=](float u, float v) {
            return Finish{silk * (0.75f + 0.2f * std::sin(u * 2 * pi * 12)) * (v > 0.9f || v < 0.1f ? 0.4f : 1.f),
                          0.15f};
        },
        50, pleats(8, 0.06f));
    if (isSilk)  // brocade
        b.s.tube(
            {ring(-0.37f, 0.19f), ring(-0.37f, girth(-0.37f) + 0.012f), ring(0, girth(0) + 0.012f),
             ring(0.37f, girth(0.37f) + 0.012f), ring(0.37f, 0.10f)},
            [=, metal = w.metal](float u, float v) {
                const float mark = softly(0.3f, 0.6f, clouds(u, v, 6, 6));
                return Finish{mixed(mixed(silk, metal, 0.45f), gilt, 0.8f * mark), 0.3f + 0.4f * mark, 0,
                              0.006f * mark};
            },
            50);
    else
        layPlates(
            b.s,
            [=](float u, float v) {
                // The angle runs 1.9 radians, about 109 degrees, to either side of the front, so
                // the plates reach a little past the sides and leave the back open. Their far end
                // is -0.37 + 0.71 = 0.34, exactly where the lower band begins.
                const float a = std::lerp(-1.9f, 1.9f, u), far = -0.37f + 0.71f * v, r = girth(far) + 0.018f;
                return at(far, r * std::sin(a), 0.85f * r * std::cos(a));
            },
            {}, 5, 6, w.metal, mixed(w.metal * 0.4f, w.cloth, 0.3f));
    // Each band spans 0.035 to either side of its centre, so they cover -0.41 to -0.34 and 0.34 to
    // 0.41. That hides the raw ends of the brocade or the plates, which stop within those spans.
    for (const float far : {-0.375f, 0.375f})
        b.s.tube({ring(far - 0.035f, girth(far)), ring(far - 0.030f, girth(far) + 0.038f),
                  ring(far + 0.030f, girth(far) + 0.034f), ring(far + 0.035f, girth(far))},
                 plain(gilt, 0.88f), 50);
    if (!isSilk) {
        if (w.rank >= 2)
            beastHead(b.s, at(-0.16f, 0, 0.235f), (front + along * 0.15f).unit(), along * -1,
                      0.120f + 0.008f * float(w.rank), gilt, w.gem, w.rank >= 4);
        // One leaf fewer than the rank, so ranks 0 and 1 get none. At rank 4 the roots lie at
        // -0.30, -0.16 and -0.02, and each leaf sweeps outward and back, away from the hand.
        for (int i = 0; i < w.rank - 1; ++i)  // its mane runs along the arm
            b.s.leaf({at(-0.30f + 0.14f * float(i), 0.16f), at(-0.37f + 0.14f * float(i), 0.27f),
                      at(-0.49f + 0.14f * float(i), 0.33f)},
                     {0.045f, 0.042f, 0.003f}, front, rimmed(w.metal, gilt, 0.2f), 0.02f);
    } else {
        disc(b.s, at(-0.04f, 0, 0.185f), front, along * -1, 0.120f, 0.035f, rimmed(w.metal, gilt, 0.25f), true);
        // Seated 0.04 further to the front than the disc, so that the stone stands on it instead
        // of sinking into it.
        b.setting(at(-0.04f, 0, 0.225f), front, along * -1, 0.080f, w.school == 2 ? 3 : 1, w.gem, gilt);
        for (int i = 0; i < w.rank; ++i) {  // and smaller stones around it
            // The half step keeps the place nearest the hand free at every rank: one stone lands
            // at pi, away from the hand, and two land on the left and right. At rank 0 the loop
            // body, and with it the division, is not reached.
            const float a = 2 * pi * (float(i) + 0.5f) / float(w.rank);
            b.setting(at(-0.04f + 0.155f * std::cos(a), 0.150f * std::sin(a), 0.185f), front, along * -1, 0.026f, 1,
                      w.gem, gilt);
        }
    }
    b.tassel(at(0.38f, 0.10f, 0.10f) - Vec{0, 0.02f, 0}, 0.24f, isSilk ? w.gem : w.cloth);
}

// The leg's axis points upward, so the rings climb from the ankle at -0.47 to the knee at 0.14 and
// then turn in. School makes no difference to the shape here; rank only enlarges the head at the
// knee and sets its last flag from 4 on.
void makeGreave(Bench& b) {
    const Ware& w = b.w;
    const Vec along = Vec{0.16f, 0.98f, 0}.unit(), side = Vec{0.90f, -0.15f, 0.42f}.unit(),
              front = side.cross(along).unit();
    const auto ring = [&](float at, float r) { return Ring{along * at, side * r, front * r}; };
    // The colours are copied into the lambda by name. Writing w.metal or b.trim inside it would
    // make the [=] capture copy the whole Ware or Bench, since both are references.
    b.s.tube(
        {ring(-0.46f, 0.15f), ring(-0.47f, 0.17f), ring(-0.2f, 0.165f), ring(0.05f, 0.205f), ring(0.14f, 0.20f),
         ring(0.12f, 0.15f)},
        [=, trim = b.trim, metal = w.metal](float u, float v) {
            if (v < 0.25f || v > 0.70f || std::abs(u - 0.25f) < 0.03f || std::abs(u - 0.75f) < 0.03f)
                return Finish{trim, 0.9f, 0, 0.014f};
            // A sawtooth that climbs from 0 to 1 along each hoop and then drops. At v = 0.30 it is
            // 0.9 and the metal is scaled by 1.07; at v = 0.31 it is 0.03 and the scale falls to
            // about 0.64. That jump draws the edge between two hoops. About six of the 13 show
            // between the trimmed ends.
            const float hoop = v * 13 - std::floor(v * 13);
            return Finish{metal * (0.62f + 0.5f * hoop), 0.85f, 0, 0.010f * hoop};
        },
        50);
    // With the present axes front.z is already positive. The test keeps the knee and its head on
    // the visible side if the axes are changed so that the cross product flips.
    const Vec ahead = front.z > 0 ? front : front * -1;
    b.s.ball(along * 0.24f, side * 0.23f, along * 0.18f, ahead * 0.21f, rimmed(w.metal, b.trim, 0.3f));
    // The knee ball reaches 0.21 forward, so a head rooted at 0.17 starts a little inside it and
    // leaves no gap.
    beastHead(b.s, along * 0.24f + ahead * 0.17f, ahead, along, 0.165f + 0.008f * float(w.rank), b.crest, w.gem,
              w.rank >= 4);
}

// A strap is swept round a tilted ellipse, lower in front than behind, and the front then gets an
// ornament chosen by school. The strap's section, its pattern and the ornament each test school on
// their own, so a new school has to be considered in all three.
void makeBelt(Bench& b) {
    const Ware& w = b.w;
    const Vec x{0.46f, 0, 0}, z{0, -0.12f, 0.34f};
    const Colour strap = w.school == 0 ? Colour{0.42f, 0.27f, 0.16f} : w.cloth;
    std::vector<Ring> rings;
    // There are 57 rings for 56 steps: the last repeats the first and closes the loop. The ripple
    // for school 2 and above uses sin(3a), a whole number of waves, so that it closes as well.
    for (int i = 0; i <= 56; ++i) {
        const float a = 2 * pi * float(i) / 56;
        const Vec out = x * std::cos(a) + z * std::sin(a);
        // The first axis is half the strap's height and the second half its thickness. For school
        // 3 they are nearly equal, 0.060 and 0.055, which makes a round cord instead of a flat
        // band.
        rings.push_back({out + Vec{0, w.school >= 2 ? 0.015f * std::sin(3 * a) : 0.f, 0},
                         Vec{0, 1, 0.12f} * (w.school == 3 ? 0.060f : 0.105f),
                         out.unit() * (w.school == 3 ? 0.055f : 0.022f)});
    }
    b.s.tube(
        rings,
        [=, trim = b.trim, metal = w.metal, school = w.school](float u, float v) {
            // Here v runs along the belt and u around its section. This value is 1 at the upper
            // and lower edge and 0 midway between, on the outer and inner face alike, so one test
            // trims both edges.
            const float edge = std::abs(std::cos(2 * pi * u));
            if (school == 3) {  // a cord of two colours
                // One full turn of u adds 2 pi, so a stripe meets itself around the section while
                // v pushes it forward. The result is a spiral of about 24 winds over the whole
                // belt.
                const float wind = std::sin(v * 150 + u * 2 * pi);
                return Finish{wind > 0 ? strap : metal, wind > 0 ? 0.2f : 0.6f, 0, 0.006f + 0.006f * wind};
            }
            if (edge > 0.86f) return Finish{school == 0 ? strap * 0.6f : trim, school == 0 ? 0.2f : 0.85f, 0, 0.006f};
            // The belt is cut into 20 cells and this is the offset from a cell's middle, -0.5 to
            // 0.5; it hides the Vec x outside. Metal fills the cell where the offset is below the
            // limit: 68 percent of it for school 1, 24 percent for school 0.
            const float x = v * 20 - std::floor(v * 20) - 0.5f;
            if (school <= 1 && std::abs(x) < (school ? 0.34f : 0.12f)) return Finish{metal, 0.86f, 0, 0.012f};
            // The pattern is sampled with edge instead of u, so it mirrors about the strap's
            // middle and shows no seam where u wraps.
            if (school == 2 && clouds(v, edge, 22, 1) > 0.5f) return Finish{trim, 0.7f, 0, 0.006f};
            return Finish{strap, 0.2f, 0, 0};
        },
        30);
    // Ten percent beyond the centre line is about 0.036, more than the flat strap's half thickness
    // of 0.022, so ornaments hung from this point stand clear of the strap.
    const Vec ahead = Vec{0, 0.05f, 1}.unit(), at = z * 1.10f;
    if (w.school == 1) {
        disc(b.s, at, ahead, {0, 1, 0}, 0.185f, 0.05f, rimmed(w.metal, b.trim, 0.2f), true);
        beastHead(b.s, at + ahead * 0.07f, ahead, {0, 1, 0}, 0.14f + 0.008f * float(w.rank), b.crest, w.gem,
                  w.rank >= 4);
    } else if (w.school == 2) {  // plaques of jade, a sash that hangs straight down before the robe
        const Colour jade = mixed(w.gem, {1, 1, 1}, 0.35f);
        // Rank 0 gives one pair and rank 3 or more gives four. The fourth pair sits at 0.46 + 3 *
        // 0.36 = 1.54 radians, almost exactly at the hips; a fifth would go round to the back.
        for (int i = 0; i < std::min(1 + w.rank, 4); ++i)
            for (const float k : {-1.f, 1.f}) {
                // This angle is measured from the front, with sine on x and cosine on z. The loop
                // that builds the strap starts from the side instead, so angles can't be exchanged
                // between the two.
                const float a = k * (0.46f + 0.36f * float(i));
                const Vec out{std::sin(a), 0, std::cos(a)}, right{std::cos(a), 0, -std::sin(a)};
                b.box(x * std::sin(a) + z * std::cos(a) + out * 0.02f, right * 0.062f, Vec{0, 0.085f, 0}, out * 0.022f,
                      plain(b.trim, 0.85f), [=, trim = b.trim](float u, float v) {
                          return std::min({u, 1 - u, v, 1 - v}) < 0.16f ? Finish{trim, 0.88f, 0, 0.012f}
                                                                        : Finish{jade, 0.8f, 0.06f, 0.004f};
                      });
            }
        // The two hanging panels overlap in front, so the one on the negative side is made 1.25
        // times brighter to keep them apart.
        for (const float k : {-1.f, 1.f})
            b.s.leaf({at + Vec{0.050f * k, -0.06f, 0}, at + Vec{0.055f * k, -0.24f, 0.03f},
                      at + Vec{0.060f * k, -0.46f, 0.02f}},
                     {0.046f, 0.050f, 0.054f}, ahead, rimmed(k > 0 ? strap : strap * 1.25f, b.trim), 0.008f);
        disc(b.s, at, ahead, {0, 1, 0}, 0.155f, 0.05f, rimmed(w.metal, b.trim, 0.22f), true);
        b.setting(at + ahead * 0.05f, ahead, {0, 1, 0}, 0.095f, 1, w.gem, b.trim);
    } else if (w.school == 3) {
        b.wheel(at, {0.17f, 0, 0}, {0, 0.17f, 0.01f}, 0.018f, 0.030f, plain(b.trim, 0.9f));
        b.wheel(at, {0.11f, 0, 0}, {0, 0.11f, 0.01f}, 0.050f, 0.036f,
                plain(mixed(w.gem, {1, 1, 1}, 0.25f), 0.85f, 0.12f));
        for (const float k : {-1.f, 1.f}) {
            b.s.limb({at + Vec{0.02f * k, -0.10f, 0.02f}, at + Vec{0.07f * k, -0.20f, 0.05f},
                      at + Vec{0.08f * k, -0.28f, 0.04f}},
                     {0.018f, 0.018f, 0.016f}, plain(strap, 0.1f));
            b.tassel(at + Vec{0.08f * k, -0.30f, 0.04f}, 0.20f, w.rank >= 3 ? w.gem : strap);
        }
    } else {
        // School 0 ends up here, and so does a school above 3, which has no ornament of its own on
        // a belt.
        b.box(at, {0.15f, 0, 0}, {0, 0.14f, 0}, {0, 0, 0.03f}, plain(w.metal, 0.88f),
              [=, metal = w.metal, trim = b.trim](float u, float v) {
                  const float edge = std::min({u, 1 - u, v, 1 - v});
                  return edge < 0.16f ? Finish{trim, 0.9f, 0, 0.012f} : Finish{metal, 0.85f, 0, 0};
              });
        if (w.rank >= 2) b.setting(at + ahead * 0.05f, ahead, {0, 1, 0}, 0.075f, 2, w.gem, b.trim);
    }
}

// Both boots come from one pass of the loop each, in a frame of far, high and out measured from
// the foot. Shaft, shoe and sole are separate tubes that overlap, and the ornaments follow.
// Heights on the shaft are mostly fractions of high, so a shorter boot keeps its proportions.
void makeBoots(Bench& b) {
    const Ware& w = b.w;
    const bool isBird = w.school == 4;  // a bird of thunder lends its feathers and its claws
    // The remainder picks schools 1 and 4 for metal, since 4 % 3 is 1 as well. Schools 2 and 3
    // take the cloth's colour.
    const Colour leather = w.school == 0 ? Colour{0.45f, 0.28f, 0.16f} : w.school % 3 == 1 ? w.metal : w.cloth;
    const float gloss = w.school == 1 ? 0.88f : 0.22f;
    for (const float k : {-1.f, 1.f}) {
        // The boots are shifted against each other in height and depth as well as sideways: one
        // stands at y -0.35 and z 0.12, the other at y -0.25 and z -0.12. So the pair is seen
        // staggered, not side by side.
        const Vec foot{0.06f + 0.20f * k, -0.30f + 0.05f * k, -0.12f * k};
        const Vec ahead = Vec{0.80f, 0, 0.60f}.unit(), side = Vec{0.60f, 0, -0.80f}.unit(), up{0, 1, 0};
        const auto at = [&](float far, float high, float out = 0) {
            return foot + ahead * far + up * high + side * out;
        };
        const float high = w.school == 3 ? 0.46f : 0.68f;
        const auto ring = [&](float y, float r, float shift = 0) {
            return Ring{at(shift, y), ahead * r, side * (r * 0.9f)};
        };
        // After the rim at high the last two rings go down again, narrower, and form the inside of
        // the shaft. The surface relies on that order of rings: v above 0.72 is painted dark as
        // lining, and the stretch from 0.50 to 0.72 as the cuff.
        b.s.tube(
            {ring(0.02f, 0.095f, 0.01f), ring(0.16f, 0.098f), ring(high * 0.55f, 0.120f, -0.01f),
             ring(high * 0.9f, 0.150f, -0.015f), ring(high, 0.162f, -0.015f), ring(high - 0.01f, 0.130f, -0.015f),
             ring(high * 0.8f, 0.10f, -0.01f)},
            [=, trim = b.trim, school = w.school, rank = w.rank,
             down = feathers(w.metal, mixed(w.metal, b.trim, 0.75f), 5, 9)](float u, float v) {
                if (v > 0.72f) return Finish{leather * 0.3f, 0.1f};
                if (v > 0.50f) return Finish{trim, school ? 0.85f : 0.3f, 0, 0.010f};
                // Lining and cuff have returned already, so v is at most 0.5 here and the second
                // argument stays within 0 and 1: 0 at the cuff, 1 at the foot. The return also
                // keeps this school out of the tests for school 2 and above further down.
                if (isBird) return down(u, 1 - v / 0.5f);
                // The strip needs both tests on u because 0 and 1 are the same line on the tube;
                // with one alone only half of its width would appear.
                if (school == 1)
                    return Finish{v < 0.14f || std::abs(u) < 0.02f || u > 0.98f ? trim : leather, gloss, 0,
                                  std::abs(u) < 0.02f || u > 0.98f ? 0.012f : 0.f};
                if (school == 0 && (std::abs(v - 0.16f) < 0.022f || std::abs(v - 0.32f) < 0.022f))
                    return Finish{trim, 0.7f, 0, 0.012f};
                // Maps the band from 0.36 to 0.48 onto 0 to 1 for the pattern, so v = 0.42 gives
                // 0.5. Moving the band means changing the limits and this formula together.
                if (school >= 2 && rank >= 2 && v > 0.36f && v < 0.48f)
                    return Finish{fret(u, (v - 0.36f) / 0.12f, 7) ? trim : leather, 0.5f, 0, 0.004f};
                if (school >= 2 && (std::abs(u - 0.02f) < 0.02f || v < 0.06f)) return Finish{trim, 0.6f, 0, 0.006f};
                return Finish{leather, gloss, 0, 0};
            },
            44);
        // The value lifts the last rings by growing amounts and pulls the final one back. With
        // 0.11 the final ring is at 0.327 far and 0.163 high, behind the one before it at 0.345,
        // so the toe curls over. With 0 it stays low and ends at 0.36.
        const float tip = w.school == 2 ? 0.11f : w.school == 3 ? 0.05f : 0.f;  // toes turn up like clouds
        const auto across = [&](float far, float y, float wide, float tall) {
            return Ring{at(far, y), side * wide, up * tall};
        };
        b.s.tube(
            {across(-0.135f, 0.03f, 0.01f, 0.01f), across(-0.125f, 0.03f, 0.065f, 0.055f),
             across(-0.05f, 0.04f, 0.095f, 0.085f), across(0.08f, 0.035f, 0.100f, 0.090f),
             across(0.20f, 0.018f, 0.098f, 0.065f), across(0.29f, 0.012f + 0.2f * tip, 0.075f, 0.046f),
             across(0.345f, 0.015f + 0.6f * tip, 0.040f, 0.030f),
             across(0.36f - 0.3f * tip, 0.02f + 1.3f * tip, 0.012f, 0.012f)},
            [=, trim = b.trim, school = w.school](float, float v) {
                if (school == 1) {  // plates over the toes
                    const float plate = v * 9 - std::floor(v * 9);
                    return Finish{v > 0.80f || plate > 0.80f ? trim : leather, 0.88f, 0, 0.008f * plate};
                }
                return Finish{v > 0.80f && school ? trim : leather, gloss};
            },
            30);
        // The small constant added to the darkened leather keeps the sole from turning fully black
        // when the leather itself is black.
        const Colour sole = w.school == 3 ? Colour{0.96f, 0.94f, 0.90f} : leather * 0.30f + Colour{0.05f, 0.03f, 0.02f};
        // Slightly wider than the shoe, 0.106 against 0.100 at the broadest rings, so that a rim
        // shows all round. The front rises with tip, though less than the shoe does.
        b.s.tube(
            {across(-0.15f, -0.035f, 0.02f, 0.02f), across(-0.13f, -0.035f, 0.080f, 0.026f),
             across(0.06f, -0.035f, 0.106f, 0.026f), across(0.22f, -0.035f, 0.104f, 0.026f),
             across(0.32f, -0.025f + 0.2f * tip, 0.070f, 0.022f), across(0.36f, -0.01f + 0.5f * tip, 0.02f, 0.012f)},
            plain(sole, 0.2f), 30);
        if (w.school == 1 && w.rank >= 2)
            beastHead(b.s, at(0.10f, high * 0.76f), ahead, up, 0.085f + 0.006f * float(w.rank), b.crest, w.gem,
                      w.rank >= 4);
        if (w.school == 1 && w.rank >= 4)
            for (int i = 0; i < 3; ++i)
                b.s.leaf({at(-0.08f, high * 0.8f - 0.11f * float(i)), at(-0.20f, high * 0.88f - 0.11f * float(i)),
                          at(-0.32f, high * 1.06f - 0.12f * float(i))},
                         {0.05f, 0.045f, 0.003f}, side, plain(b.trim, 0.9f), 0.014f);
        if (isBird) {
            // The three claws start 0.072 apart and spread to 1.4 times that. They end at -0.05,
            // below the sole's centre line at -0.035, as if gripping the ground.
            for (const float out : {-0.072f, 0.f, 0.072f})
                b.s.limb({at(0.20f, 0.05f, out), at(0.33f, 0.055f, 1.2f * out), at(0.42f, 0.01f, 1.4f * out),
                          at(0.44f, -0.05f, 1.4f * out)},
                         {0.036f, 0.036f, 0.026f, 0.004f}, plain(mixed(b.trim, {1, 1, 1}, 0.2f), 0.9f));
            // The division is between integers: ranks 0 and 1 give two bolts, 2 and 3 give three,
            // and 4 gives four. The third point steps back toward the heel, from -0.24 to -0.19,
            // which makes the zigzag.
            for (int i = 0; i < 2 + w.rank / 2; ++i)  // lightning leaps from the heel
                b.s.leaf({at(-0.11f, 0.16f + 0.12f * float(i)), at(-0.24f, 0.22f + 0.13f * float(i)),
                          at(-0.19f, 0.26f + 0.13f * float(i)), at(-0.36f, 0.40f + 0.13f * float(i))},
                         {0.030f, 0.034f, 0.026f, 0.002f}, side, plain(mixed(w.gem, {1, 1, 1}, 0.35f), 0.4f, 0.6f),
                         0.014f);
            // The stone and the pearls below test only for school 2 and above, which would include
            // this school; leaving the pass here keeps them off its boots.
            continue;
        }
        if (w.school >= 2 && w.rank >= 2)
            b.setting(at(0.135f, high * 0.70f), ahead, up, 0.048f, w.school == 2 ? 5 : 1, w.gem, b.trim);
        if (w.school >= 2 && w.rank >= 3)  // pearls around the top
            b.beads(
                14,
                [&](int i) {
                    // The ellipse, 0.160 by 0.145, nearly matches the rim ring of 0.162 by 0.146
                    // and shares its shift of -0.015, so the pearls rest on the rim. Their number
                    // is even, so the two alternating colours also alternate where the circle
                    // closes.
                    const float a = 2 * pi * float(i) / 14;
                    return std::pair{at(-0.015f, high) + ahead * (0.160f * std::cos(a)) + side * (0.145f * std::sin(a)),
                                     0.022f + 0.002f * float(w.rank)};
                },
                [&](int i) {
                    return plain(i % 2 ? b.trim : mixed(w.gem, {1, 1, 1}, 0.4f), 0.9f, 0.05f);
                });
    }
}

/// How black the title of a book is there: a manual of arts that nobody else knows.
static float titleInk(float x, float y) {
    constexpr int wide = 120, high = 360;
    // Drawn once, on the first call, and kept for later ones, because the cover asks for ink at
    // every point it shades. The letters start at 0, 122 and 244, and the last ends at 244 + 116 =
    // 360, exactly the height of the mask.
    static const Mask ink = [] {
        const Canvas slip(wide, high, 1);
        Mask all(wide, high);
        float top = 0;
        for (const char* letter : {"玄", "天", "诀"}) all = all + slip.text(letter, 2, top, 116, 116), top += 122;
        return all;
    }();
    // The cover also asks for points in the margin around the title, so x runs from about -9 to
    // 129 over a mask 120 wide, and y from about -11 to 371 over one 360 high. Indexes outside the
    // mask are thus normal here, and the read has to go through safe.
    return ink.safe(int(x * wide), int(y * high));
}

void makeBook(Bench& b) {  // bound with thread, its slip of paper on the cover
    const Ware& w = b.w;
    const Vec right = Vec{0.94f, -0.10f, -0.32f}.unit(), up = Vec{0.14f, 0.98f, 0.10f}.unit(),
              front = right.cross(up).unit();
    const Colour paper{0.95f, 0.88f, 0.70f};
    b.box(
        {}, right * 0.285f, up * 0.385f, front * 0.060f,
        [=](float, float v) {
            // The product is cut to an integer and its parity picks one of two shades, giving 12
            // alternating stripes that read as leaves of paper.
            return Finish{paper * (0.78f + 0.22f * float(int(v * 12) % 2)), 0.1f};
        },
        plain(paper, 0.1f));
    const auto cover = [=, trim = b.trim, cloth = w.cloth, gem = w.gem, rank = w.rank](float u, float v) {
        // The board is 0.30 by 0.40, so u is scaled by 0.75 to measure both directions in the same
        // unit. Otherwise the border would be thinner at the sides than at the top. The round sign
        // below needs the same factor to stay round.
        const float edge = std::min({u * 0.75f, (1 - u) * 0.75f, v, 1 - v});
        if (rank >= 2 && edge < 0.035f) return Finish{trim, 0.85f, 0, 0.010f};
        if (u < 0.15f) {  // stitches
            // Five cells along the spine, each with a stitch at its middle, so at v = 0.1, 0.3,
            // 0.5, 0.7 and 0.9. The test on u adds the long thread that joins them.
            const float y = v * 5 - std::floor(v * 5);
            return Finish{std::abs(u - 0.135f) < 0.012f || std::abs(y - 0.5f) < 0.04f ? Colour{0.98f, 0.94f, 0.84f}
                                                                                      : cloth * 0.8f,
                          0.15f};
        }
        if (u > 0.20f && u < 0.46f && v > 0.07f && v < 0.62f) {  // the title, written downward
            if (u < 0.22f || u > 0.44f || v < 0.085f || v > 0.605f) return Finish{trim, 0.7f, 0, 0.006f};
            const float ink = titleInk((u - 0.235f) / 0.19f, (v - 0.10f) / 0.49f);
            return Finish{mixed(paper, {0.12f, 0.08f, 0.06f}, ink), 0.1f, 0, 0.004f};
        }
        const float far = std::hypot((u - 0.70f) * 0.75f, v - 0.64f);  // a sign of its school
        if (far < 0.175f) {
            if (far > 0.155f) return Finish{trim, 0.85f, 0, 0.010f};
            const float x = (u - 0.70f) * 0.75f / 0.155f,
                        y = (v - 0.64f) / 0.155f;  // light and dark turn into each other
            // Distances to the centres of the two lobes, each of radius 0.5 within a disc of
            // radius 1. A lobe holds a dot of the opposite shade with radius 0.16.
            const float upper = std::hypot(x, y + 0.5f), lower = std::hypot(x, y - 0.5f);
            // The dots are decided first, then the lobes, then the halves. At (0, -0.5) upper is
            // 0, so the dot is bright; at (0.2, -0.5) the point is in the upper lobe and dark
            // although x is positive; at (0.5, 0) both distances are 0.71 and x alone makes it
            // bright.
            const bool bright = upper < 0.16f || (lower >= 0.16f && (lower < 0.5f || (x > 0 && upper >= 0.5f)));
            return Finish{bright ? mixed(trim, {1, 1, 1}, 0.5f) : gem * 0.45f, 0.5f, 0, 0.004f};
        }
        return Finish{rank >= 3 && clouds(u, v, 6, 8) > 0.6f ? mixed(cloth, trim, 0.4f) : cloth, 0.18f, 0, 0};
    };
    const auto lit = [=](float u, float v) {  // a lamp stands over its corner
        Finish f = cover(u, v);
        // The factor peaks at 1.45 where u is a third and v is 0.18, and falls with distance to
        // about 0.63 at u = 1, v = 1. It stays positive over the whole board.
        f.colour = f.colour * (1.45f - 0.85f * std::hypot(0.75f * u - 0.25f, v - 0.18f));
        return f;
    };
    for (const float k : {-1.f, 1.f})
        b.box(front * (0.072f * k), right * 0.30f, up * 0.40f, front * 0.014f, plain(w.cloth * 0.7f, 0.15f), lit);
}

/// Children are dressed as tigers, so that nothing dares to harm them.
void makeTigerHat(Bench& b) {
    const Ware& w = b.w;
    const Colour white{0.98f, 0.95f, 0.90f}, ink{0.10f, 0.07f, 0.06f};
    b.s.ball({}, {0.34f, 0.31f, 0.32f}, [=, cloth = w.cloth, trim = b.trim](float u, float v) {
        if (v < 0.36f) return Finish{v > 0.32f ? trim : cloth * 0.4f, 0.3f};
        // Turns u into a signed offset from the front, -0.5 to 0.5, so that 0.98 becomes -0.02 and
        // a sign on the brow can lie across the line where u wraps.
        const float across = u > 0.5f ? u - 1 : u;                  // 0 looks ahead
        if (std::abs(across) < 0.075f && v > 0.66f && v < 0.86f) {  // the king's sign on its brow
            // Within the brow patch, one upright at the middle and three bars at y = 0.1, 0.5 and
            // 0.9 make the sign. The stripes below start only at 0.14 from the front, so they
            // can't run into it.
            const float y = (v - 0.66f) / 0.20f;
            if (std::abs(across) < 0.009f || std::abs(y - 0.1f) < 0.07f || std::abs(y - 0.5f) < 0.07f ||
                std::abs(y - 0.9f) < 0.07f)
                return Finish{ink, 0.2f, 0, 0.006f};
        }
        if (std::abs(across) > 0.14f && std::sin(v * 30 + across * 9) > 0.72f) return Finish{ink, 0.1f};
        return Finish{cloth, 0.15f, 0, 0};
    });
    for (const float k : {-1.f, 1.f}) {
        // Ears and eyes are built of two balls each, the second smaller but shifted forward so
        // that its front breaks through: the pupil reaches z 0.334 and the white of the eye only
        // 0.320.
        b.s.ball({0.25f * k, 0.27f, 0}, {0.11f, 0.12f, 0.05f}, plain(w.cloth, 0.1f));
        b.s.ball({0.25f * k, 0.26f, 0.035f}, {0.065f, 0.075f, 0.03f}, plain(white, 0.1f));
        b.s.ball({0.125f * k, 0.045f, 0.285f}, {0.080f, 0.075f, 0.035f}, plain(white, 0.2f));
        b.s.ball({0.115f * k, 0.04f, 0.312f}, {0.045f, 0.048f, 0.022f}, plain(ink, 0.9f));
        b.tassel({0.33f * k, -0.10f, 0.02f}, 0.22f, w.gem);
        for (int i = 0; i < 3; ++i)
            b.s.limb({{0.07f * k, -0.07f, 0.33f}, {0.24f * k, -0.05f - 0.045f * float(i), 0.33f}}, {0.007f, 0.005f},
                     plain(ink, 0.1f));
    }
    b.s.ball({0, -0.045f, 0.325f}, {0.045f, 0.034f, 0.03f}, plain(w.gem, 0.6f));
    b.s.ball({0, 0.33f, 0}, {0.06f, 0.06f, 0.06f}, plain(b.trim, 0.85f));
}

void makeTigerShoes(Bench& b) {
    const Ware& w = b.w;
    const Colour white{0.98f, 0.95f, 0.90f}, ink{0.10f, 0.07f, 0.06f};
    for (const float k : {-1.f, 1.f}) {
        const Vec foot{0.16f * k - 0.06f, 0.09f * k, -0.20f * k}, ahead = Vec{0.72f, -0.10f, 0.68f}.unit(),
                                                                  side = Vec{0.68f, 0, -0.72f}.unit(), up{0, 1, 0};
        const auto at = [&](float far, float high, float out = 0) {
            return foot + ahead * far + up * high + side * out;
        };
        b.s.limb({at(-0.24f, -0.10f), at(0, -0.10f), at(0.20f, -0.10f)}, {0.10f, 0.12f, 0.12f}, plain(white, 0.1f));
        // The cloth covers most of the white limb below it. Its underside is at -0.15 in the
        // middle and the white one's at -0.22, and what is left showing is the sole.
        b.s.limb({at(-0.24f, 0.01f), at(0, 0.0f), at(0.20f, 0.01f)}, {0.125f, 0.150f, 0.158f}, plain(w.cloth, 0.15f));
        // Two rings up the outside and two down the inside make a collar with an opening; from v =
        // 0.6 on it is painted dark as the inside of the shoe.
        b.s.tube(
            {{at(-0.12f, 0.06f), side * 0.10f, ahead * 0.14f},
             {at(-0.13f, 0.15f), side * 0.115f, ahead * 0.155f},
             {at(-0.13f, 0.155f), side * 0.09f, ahead * 0.13f},
             {at(-0.12f, 0.05f), side * 0.07f, ahead * 0.10f}},
            [=, trim = b.trim](float, float v) {
                return v < 0.6f ? Finish{trim, 0.5f} : Finish{Colour{0.3f, 0.08f, 0.06f}, 0.1f};
            },
            30);
        for (const float e : {-1.f, 1.f}) {
            b.s.ball(at(0.20f, 0.17f, 0.095f * e), side * 0.05f, up * 0.06f, ahead * 0.03f, plain(b.trim, 0.4f));
            b.s.ball(at(0.30f, 0.085f, 0.058f * e), side * 0.042f, up * 0.042f, ahead * 0.025f, plain(white, 0.2f));
            b.s.ball(at(0.322f, 0.082f, 0.054f * e), side * 0.022f, up * 0.025f, ahead * 0.014f, plain(ink, 0.9f));
        }
        b.s.ball(at(0.345f, 0.02f), side * 0.03f, up * 0.022f, ahead * 0.02f, plain(w.gem, 0.6f));
    }
}

void makeBib(Bench& b) {  // worn under the coat, a carp for luck on it
    const Ware& w = b.w;
    // The first half of u is the front and the second half the plain lining, as the shell below
    // lays them out. On the front, 4u - 1 runs from -1 at one side to 1 at the other.
    const Surface cloth = [=, trim = b.trim, cloth = w.cloth, gem = w.gem, rank = w.rank](float u, float v) {
        if (u > 0.5f) return Finish{cloth * 0.5f, 0.1f};
        const float x = std::abs(4 * u - 1), out = 1 - std::abs(2 * v - 1);
        if (x > 0.88f || out < 0.10f) return Finish{trim, 0.5f, 0, 0.010f};
        if (x > 0.76f && rank >= 2 && std::sin(v * 90) > 0) return Finish{trim, 0.5f, 0, 0.006f};
        const float dx = (4 * u - 1), dy = (v - 0.50f) * 2.6f, petal = std::hypot(dx, dy);
        // The radius swings between 0.26 and 0.46 five times round the centre, which gives five
        // petals. The middle is tested first, and then a rim 0.05 wide at the petals' edge.
        const float flower = 0.36f + 0.10f * std::cos(5 * std::atan2(dy, dx));
        if (petal < 0.12f) return Finish{trim, 0.6f, 0, 0.012f};
        if (petal < flower)
            return Finish{petal > flower - 0.05f ? trim : mixed(gem, {1, 1, 1}, 0.25f + 0.5f * petal), 0.25f, 0,
                          0.008f};
        return Finish{cloth, 0.15f, 0, 0};
    };
    b.s.shell(
        40, 80,
        [&](float u, float v) {
            // x goes from -1 to 1 over the front and returns over the back, so the two sheets meet
            // at the sides. The term with out holds them 0.016 apart in between.
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 1.f : -1.f;
            // Three pieces that join: 0.19 at v = 0.12, about 0.40 at 0.52, then a quarter ellipse
            // that closes to 0 at the lower tip. The max keeps rounding at v = 1 from passing a
            // negative number to the root.
            const float wide = v < 0.12f   ? 0.13f + 0.5f * v
                               : v < 0.52f ? 0.19f + (v - 0.12f) * 0.52f
                                           : 0.40f * std::sqrt(std::max(0.f, 1 - std::pow((v - 0.52f) / 0.48f, 2.f)));
            return Vec{x * wide, 0.36f - 0.78f * v,
                       0.10f - 0.22f * x * x * wide + 0.008f * out + 0.012f * std::sin(x * 7 + v * 5)};
        },
        cloth);
    for (const float k : {-1.f, 1.f}) {
        // The neck strings of both sides end at x = 0 and so join behind the neck. The lower pair
        // starts at y -0.05, where the bib is widest, and hangs free.
        b.s.limb({{0.12f * k, 0.35f, 0.09f}, {0.16f * k, 0.46f, 0.0f}, {0.07f * k, 0.56f, -0.05f}, {0, 0.58f, -0.06f}},
                 {0.014f, 0.014f, 0.014f, 0.014f}, plain(b.trim, 0.4f));
        b.s.limb({{0.39f * k, -0.05f, 0.03f}, {0.47f * k, 0.0f, -0.02f}, {0.50f * k, -0.12f, 0}},
                 {0.014f, 0.014f, 0.012f}, plain(b.trim, 0.4f));
    }
}

void makeToySword(Bench& b) {  // short and blunt, with a bow and bells
    const Ware& w = b.w;
    const Vec along = Vec{0.70f, 0.70f, 0.1f}.unit(), side = Vec{0.70f, -0.70f, 0.1f}.unit(),
              front = Vec{-0.1f, -0.05f, 1}.unit();
    const auto at = [&](float far, float out = 0, float near = 0) { return along * far + side * out + front * near; };
    b.s.leaf(
        {at(-0.12f), at(0.05f), at(0.34f), at(0.47f), at(0.52f)}, {0.085f, 0.085f, 0.100f, 0.075f, 0.02f}, front,
        [=, trim = b.trim, metal = w.metal](float u, float) {
            const float edge = std::abs(std::cos(2 * pi * u));
            return edge > 0.80f ? Finish{mixed(metal, {1, 1, 1}, 0.4f), 0.6f, 0, 0.004f}
                                : Finish{edge < 0.16f ? trim : metal, 0.45f, 0, 0.006f * (1 - edge)};
        },
        0.035f);
    // The guard covers the joint: the grip ends at -0.15 and the blade starts at -0.12, both
    // inside its thickness.
    b.s.limb({at(-0.15f, -0.17f), at(-0.14f), at(-0.15f, 0.17f)}, {0.045f, 0.055f, 0.045f}, plain(b.trim, 0.7f));
    b.s.limb({at(-0.42f), at(-0.15f)}, {0.040f, 0.042f}, plain(w.cloth * 0.7f, 0.2f));
    b.s.ball(at(-0.45f), {0.060f, 0.060f, 0.060f}, plain(b.trim, 0.8f));
    for (const float k : {-1.f, 1.f}) {
        // Each loop of the bow leaves the grip and returns to almost the same point. The tails
        // further down are offset by plain vectors instead of along the sword, so they hang
        // straight down although it is held aslant.
        b.s.leaf({at(-0.26f, 0, 0.05f), at(-0.22f, 0.13f * k, 0.08f), at(-0.28f, 0.21f * k, 0.05f),
                  at(-0.33f, 0.12f * k, 0.05f), at(-0.27f, 0, 0.05f)},
                 {0.02f, 0.045f, 0.050f, 0.045f, 0.02f}, front, plain(w.gem, 0.15f), 0.012f);
        b.s.leaf({at(-0.27f, 0, 0.05f), at(-0.27f, 0, 0.05f) + Vec{0.06f * k, -0.14f, 0},
                  at(-0.27f, 0, 0.05f) + Vec{0.11f * k, -0.27f, 0}},
                 {0.02f, 0.035f, 0.040f}, front, plain(w.gem, 0.15f), 0.008f);
    }
    // Placed 0.02 further to the front than the ends of the bow, this ball hides where loops and
    // tails meet.
    b.s.ball(at(-0.26f, 0, 0.07f), {0.042f, 0.042f, 0.042f}, plain(b.trim, 0.9f));
}

void makeSash(Bench& b) {  // a child's belt: a broad bow with bells
    const Ware& w = b.w;
    const Surface silk = rimmed(w.cloth, b.trim, 0.12f);
    std::vector<Ring> loop;
    // As on the other belt, one ring more than steps, so that the last lies on the first and
    // closes the loop.
    for (int i = 0; i <= 48; ++i) {
        const float a = 2 * pi * float(i) / 48;
        const Vec out = Vec{0.40f, 0, 0} * std::cos(a) + Vec{0, -0.12f, 0.30f} * std::sin(a);
        loop.push_back({out + Vec{0, 0.08f, 0}, Vec{0, 1, 0.1f} * 0.10f, out.unit() * 0.025f});
    }
    b.s.tube(
        loop,
        [=, trim = b.trim, cloth = w.cloth](float u, float v) {
            if (std::abs(std::cos(2 * pi * u)) > 0.84f) return Finish{trim, 0.6f, 0, 0.006f};
            return Finish{woven(v, 0.5f + 0.5f * std::cos(2 * pi * u), 26, 2) ? trim : cloth, 0.2f, 0, 0};
        },
        26);
    const Vec at{0, -0.06f, 0.36f}, front{0, 0.05f, 1};
    for (const float k : {-1.f, 1.f}) {
        // The loop starts and ends at the knot, so its first and last points are the same. Points
        // and widths are matched one to one; adding a point needs a width as well.
        b.s.leaf({at, at + Vec{0.15f * k, 0.15f, 0.05f}, at + Vec{0.33f * k, 0.13f, 0.03f},
                  at + Vec{0.30f * k, -0.05f, 0.05f}, at + Vec{0.13f * k, -0.05f, 0.06f}, at},
                 {0.03f, 0.07f, 0.075f, 0.075f, 0.06f, 0.03f}, front, silk, 0.014f);
        b.s.leaf({at, at + Vec{0.08f * k, -0.18f, 0.04f}, at + Vec{0.17f * k, -0.38f, 0.02f}}, {0.035f, 0.06f, 0.078f},
                 front, silk, 0.010f);
        b.s.ball(at + Vec{0.17f * k, -0.43f, 0.03f}, {0.042f, 0.042f, 0.042f}, plain(b.trim, 0.9f));
    }
    b.setting(at + Vec{0, 0.02f, 0.07f}, front, {0, 1, 0}, 0.070f, 1, w.gem, b.trim);
}

void makeLocket(Bench& b) {  // a lock that holds a child in life
    const Ware& w = b.w;
    // The second axis leans back, so the hoop's lowest point is at y 0.18 - 0.34 = -0.16 and z
    // -0.02 + 0.08 = 0.06. That is the centre of the lock's widest ring, and moving either part
    // alone would separate them.
    b.wheel({0, 0.18f, -0.02f}, {0.36f, 0, 0}, {0, 0.34f, -0.08f}, 0.026f, 0.026f, plain(w.metal, 0.9f), 0.29f, 1.21f);
    const Surface face = [=, trim = b.trim, metal = w.metal, gem = w.gem](float u, float v) {
        const float x = std::abs(std::cos(2 * pi * u));
        if (v < 0.10f || v > 0.90f || x > 0.93f) return Finish{trim, 0.9f, 0, 0.012f};
        const float mark = clouds(u * 2, v, 2, 1);
        return Finish{mark > 0.4f ? trim : mixed(metal, gem, 0.15f), 0.85f, 0, mark > 0.4f ? 0.010f : 0.f};
    };
    const auto ring = [](float y, float wide, float deep) { return Ring{{0, y, 0.06f}, {wide, 0, 0}, {0, 0, deep}}; };
    // The rings shrink almost to a point at both ends, which closes the body. At the widest one
    // the front is at z 0.06 + 0.065 = 0.125, where the stone is set.
    b.s.tube({ring(-0.02f, 0.02f, 0.01f), ring(-0.03f, 0.15f, 0.04f), ring(-0.08f, 0.215f, 0.06f),
              ring(-0.16f, 0.225f, 0.065f), ring(-0.24f, 0.17f, 0.055f), ring(-0.30f, 0.07f, 0.03f),
              ring(-0.31f, 0.01f, 0.01f)},
             face, 60);
    b.setting({0, -0.15f, 0.125f}, {0, 0, 1}, {0, 1, 0}, 0.055f, 1, w.gem, b.trim);
    for (int i = -1; i <= 1; ++i) {
        // The middle bell hangs 0.05 lower than its neighbours, at -0.34 against -0.29, following
        // the rounded underside of the lock.
        const Vec at{0.11f * float(i), -0.29f - 0.05f * float(1 - std::abs(i)), 0.06f};
        b.s.limb({at, at - Vec{0, 0.07f, 0}}, {0.008f, 0.008f}, plain(b.trim, 0.9f));
        b.s.ball(at - Vec{0, 0.10f, 0}, {0.040f, 0.044f, 0.040f}, [trim = b.trim](float, float v) {
            return Finish{std::abs(v - 0.35f) < 0.06f ? trim * 0.4f : trim, 0.9f};
        });
    }
}

}  // namespace art
