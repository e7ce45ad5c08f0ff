// What rewards come in: chests, coins, ingots, and the letters that bring them.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/paint/Curves.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// Uneven from place to place, from 0 to 1.
float worn(float x, float y) {
    // Both products of sines stay within -1 and 1, so the weights of 0.25 keep the sum between 0
    // and 1. The slow pair makes large patches and the fast pair small ones; the sine inside each
    // sine bends them, so that no straight grid shows.
    return 0.5f + 0.25f * std::sin(7 * x + 3 * std::sin(5 * y)) * std::sin(9 * y + 2 * std::sin(6 * x)) +
           0.25f * std::sin(31 * x + 4 * std::sin(23 * y)) * std::sin(27 * y);
}

/// Forged gold, bright along its middle and dark in its rims, `across` from -1 to 1; a row of rivets `along` it.
Finish strapOf(Colour trim, float across, float along) {
    // `remainder` gives the signed distance to the nearest whole number, so a rivet sits wherever
    // `along` is whole. At `along` 2.1 and `across` 0 the distance is 0.1 * 1.9 = 0.19, which is
    // within its head.
    const float side = std::abs(across), rivet = std::hypot(std::remainder(along, 1.f) * 1.9f, across);
    const Colour gold = mixed(trim * 0.92f, trim * 0.60f, softly(0.25f, 0.85f, side));
    if (rivet < 0.46f) return {mixed(trim, {1, 1, 1}, 0.22f * softly(0.46f, 0.1f, rivet)), 0.62f, 0, 0.032f};
    if (rivet < 0.60f) return {trim * 0.40f, 0.4f, 0, 0.016f};
    return {side > 0.86f ? trim * 0.36f : gold, 0.57f, 0, side > 0.72f ? 0.024f : 0.018f};
}

/// Old boards under red lacquer, between bands of brass with rivets; `x` and `y` run from -1 to 1 over a side.
Finish panel(const Ware& w, Colour trim, float x, float y, float band, float rivets = 3) {
    // The greater of both terms wins, so `edge` measures the nearness to the closest side. The
    // offset makes the level bands start at |y| > 1.15 - 2 * band: at 0.89 for a band of 0.13, at
    // 0.95 for one of 0.10.
    const float edge = std::max(std::abs(x), std::abs(y) + band - 0.15f), old = worn(2 * x + 1.7f, 2 * y);
    const bool strap = std::abs(std::abs(x) - 0.52f) < 0.075f;
    // The two upright straps are tested before the frame, so they run across its level bands
    // without a break.
    if (strap) return strapOf(trim, (std::abs(x) - 0.52f) / 0.075f, y * rivets);
    if (edge > 1 - band) {
        // The same comparison as in `edge`: where x won, the band is upright and its rivets follow
        // y, elsewhere they follow x, one every 0.25.
        const bool upright = std::abs(x) > std::abs(y) + band - 0.15f;
        return strapOf(trim, (edge - 1) * 2 / band + 1, upright ? y * rivets : x * 4);
    }
    // Clouds appear only in the field between the straps, which begin at |x| = 0.445. The division
    // by 0.84 maps x from -0.42 to 0.42 onto 0 to 1.
    const float mark =
        std::abs(y) < 0.45f && std::abs(x) < 0.42f ? softly(0.3f, 0.6f, clouds(x / 0.84f + 0.5f, y + 0.5f, 2, 1)) : 0;
    // Seams lie where y * 2.2 + 0.5 is whole, at |y| of about 0.23 and 0.68. The lacquer is lost
    // where a worn place meets the edge of the panel, and along the seams wherever they are.
    const float seam = std::abs(std::remainder(y * 2.2f + 0.5f, 1.f)),
                grain = 0.5f + 0.5f * std::sin(55 * y + 5 * std::sin(2.5f * x + 3 * y) + 2 * std::sin(11 * x)),
                bare = softly(0.62f, 0.85f, old) * softly(0.25f, 0.9f, edge) +
                       0.5f * softly(0.07f, 0.02f, seam);  // where the lacquer is gone
    const Colour lacquer = w.metal * ((0.52f + 0.10f * grain) * (1 - 0.25f * std::abs(y))),
                 wood = Colour{0.36f, 0.20f, 0.10f} * (0.7f + 0.5f * grain);
    if (seam < 0.022f) return {wood * 0.3f, 0.1f, 0, 0};
    // At most nine tenths of the lacquer gives way to wood. The gilding is mixed in last and
    // therefore lies over bare places too.
    return {mixed(mixed(lacquer, wood, std::min(0.9f, bare)), trim * 0.85f, mark), 0.28f + 0.2f * mark, 0,
            0.008f + 0.0025f * grain + 0.010f * mark};
}

}  // namespace

void makeChest(Bench& b) {  // half turned, so that one sees how deep it is
    // Half the width, half the depth, the full height of the body below y = 0, and the rise of the
    // lid. With its base at 0.02 the lid reaches up to 0.27.
    constexpr float wide = 0.50f, deep = 0.37f, high = 0.50f, arch = 0.25f;
    Ware w = b.w;                                     // its surfaces outlive the bench
    if (w.rank < 3) w.metal = {0.80f, 0.08f, 0.06f};  // of a plain metal are the bands, under them is red lacquer
    else w.metal = w.metal * 1.45f;
    const Colour trim = b.trim;
    // The surface catches `w` and `trim` by value, as both are locals of this function and a
    // reference would dangle after it returns.
    const auto side = [w, trim](float u, float y, float band) {  // u runs around the four sides
        const float angle = 2 * pi * u, x = std::cos(angle), z = std::sin(angle);
        // The larger of |x| and |z| tells which wall this is, and the other one runs across it. At
        // u = 0.25 x is 0 and z is 1, so this is the middle of the front. The exponent 0.28 must
        // match the one in the shape below, or the straps would slide along the walls.
        return panel(w, trim, squared(std::abs(z) > std::abs(x) ? x : z, 0.28f), y, band);
    };
    b.s.shell(
        40, 160,
        [&](float u, float v) {
            // The first and last 4% of v close the box with a floor and a top: there `t` stands
            // still while `grown` moves between axis and wall. At v = 0.02 `grown` is 0.5 and t is
            // 0, a point halfway out on the floor.
            const float angle = 2 * pi * u,
                        grown = v < 0.04f   ? v / 0.04f
                                : v > 0.96f ? (1 - v) / 0.04f
                                            : 1,
                        t = std::clamp((v - 0.04f) / 0.92f, 0.f, 1.f);
            return Vec{squared(std::cos(angle), 0.28f) * wide * 0.96f * grown, -high + high * t,
                       squared(std::sin(angle), 0.28f) * deep * 0.96f * grown};
        },
        [=](float u, float v) { return side(u, (v - 0.5f) * 2.1f, 0.13f); });
    // Here u goes around the cross-section and v from the left end to the right, the other way
    // about than on the body; the outer 3% of v are the two end faces.
    b.s.shell(
        80, 96,
        [&](float u, float v) {  // the lid lies on its flat side
            const float angle = 2 * pi * u,
                        grown = v < 0.03f   ? v / 0.03f
                                : v > 0.97f ? (1 - v) / 0.03f
                                            : 1,
                        t = std::clamp((v - 0.03f) / 0.94f, 0.f, 1.f);
            // The factor 1.45 cuts the arch off flat where the sine exceeds about 0.69; at 0.5 the
            // lid rises by 0.25 * 0.725 = 0.18. Below the axis it sinks by no more than 0.02,
            // which makes the flat underside.
            const float up = std::sin(angle);
            return Vec{wide * (2 * t - 1), 0.02f + (up > 0 ? arch * std::min(1.f, 1.45f * up) : 0.02f * up) * grown,
                       deep * squared(std::cos(angle), 0.9f) * grown};
        },
        [w, trim](float u, float v) {
            // |x| passes 1 at v of about 0.028 and 0.972, close to where the end faces of the
            // shape begin.
            const float x = (v - 0.5f) * 2.12f;
            // Over the arch u runs from 0 to 0.5, so 4 * u - 1 goes from -1 over 0 at the top to
            // 1; the underside is held at 1. As y stays within 0.85, it never reaches the level
            // bands of the panel, and only those at both ends remain.
            if (std::abs(x) <= 1) return panel(w, trim, x, 0.85f * std::clamp(4 * u - 1, -1.f, 1.f), 0.10f, 7);
            // its ends are boards in a hoop
            const float out = std::min(v, 1 - v) / 0.03f, angle = 2 * pi * u;
            if (out > 0.84f) return strapOf(trim, (out - 0.92f) / 0.08f, u * 16);
            // The height on the end face, from 0 at its middle line, places seams at multiples of
            // 0.3125; the part below that line is held at 0.
            const float high = std::max(0.f, std::sin(angle)) * out, seam = std::abs(std::remainder(high * 3.2f, 1.f)),
                        grain = 0.5f + 0.5f * std::sin(70 * high + 3 * std::sin(4 * std::cos(angle) * out));
            return seam < 0.05f ? Finish{w.metal * 0.16f, 0.1f, 0, 0}
                                : Finish{w.metal * (0.50f + 0.12f * grain), 0.28f, 0, 0.008f + 0.0025f * grain};
        });
    for (const float y : {0.02f, -high + 0.03f}) {  // rails where the lid closes, and around the foot
        std::vector<Vec> path;
        // Step 72 repeats step 0, so the 73 points close the ring.
        for (int i = 0; i <= 72; ++i) {
            const float angle = 2 * pi * float(i) / 72;
            path.push_back(
                {squared(std::cos(angle), 0.28f) * wide * 1.01f, y, squared(std::sin(angle), 0.28f) * deep * 1.01f});
        }
        b.s.limb(path, std::vector<float>(path.size(), 0.030f), [trim](float u, float) {
            return Finish{trim * (0.80f + 0.12f * std::sin(2 * pi * u)), 0.57f};
        });
    }
    // The front is at positive z; the lock stands out from the wall, and the stone is set a little
    // further out on it.
    const Vec lock{0, 0.0f, deep + 0.03f};
    disc(
        b.s, lock, {0, 0, 1}, {0, 1, 0}, 0.145f, 0.05f,
        [trim](float u, float v) {
            return Finish{
                v > 0.82f ? mixed(trim, {1, 1, 1}, 0.2f) : trim * (0.75f + 0.25f * std::abs(std::sin(u * 8 * pi))),
                0.92f, 0, v > 0.82f ? 0.02f : 0.008f};
        },
        true);
    // A ware whose `cut` is 0 names no shape for its stone, and then 4, the hexagon, is taken.
    b.setting(lock + Vec{0, 0, 0.04f}, {0, 0, 1}, {0, 1, 0}, 0.075f, w.cut ? w.cut : 4, w.gem, trim);
    // The turns come after all the parts, so that these can be modelled upright and square. Their
    // order matters: tilting first and then turning around y would make the chest lean to one
    // side.
    b.s.turn({0, 1, 0}, -0.48f);
    b.s.turn({1, 0, 0}, 0.30f);  // it stands on the floor before whoever opens it
}

/// The coin of Qin tells its weight, half a liang, in the script of seals: 半 right of its hole, 兩 left of it.
static bool isWeight(float x, float y) {
    // The distance of each sign's centre from the middle of the coin, half its width and height,
    // and half the breadth of a stroke. Level with the hole a sign spans 0.1515 to 0.3845 and so
    // fits between the raised rims, which end at 0.1495 and begin again at 0.4117.
    constexpr float beside = 0.268f, wide = 0.105f, high = 0.19f, pen = 0.0115f;
    struct Stroke {
        float x0, y0, x1, y1;
    };
    // Straight strokes in a box from -1 to 1 with y upwards; `near` scales them to the size of the
    // sign.
    static constexpr Stroke kHalf[] = {
        {-0.30f, 1, -0.42f, 0.70f},   {-0.42f, 0.70f, -0.95f, 0.52f}, {0.30f, 1, 0.42f, 0.70f},
        {0.42f, 0.70f, 0.95f, 0.52f}, {-0.85f, 0.30f, -0.80f, 0},     {-0.80f, 0, 0.80f, 0},
        {0.80f, 0, 0.85f, 0.30f},     {-1, -0.42f, 1, -0.42f},        {0, 0.42f, 0, -1}};
    static constexpr Stroke kLiang[] = {{-1, 1, 1, 1},
                                        {-1, 0.5f, 1, 0.5f},
                                        {-1, 0.5f, -1, -1},
                                        {1, 0.5f, 1, -1},
                                        {0, 1, 0, -1},
                                        {-0.5f, 0.15f, -0.5f, -0.3f},
                                        {0.5f, 0.15f, 0.5f, -0.3f},
                                        {-0.5f, -0.3f, -0.72f, -0.75f},
                                        {-0.5f, -0.3f, -0.28f, -0.75f},
                                        {0.5f, -0.3f, 0.28f, -0.75f},
                                        {0.5f, -0.3f, 0.72f, -0.75f}};
    const auto near = [&](const Stroke& s) {
        // Moves the point into the frame of the sign on its side, then finds the nearest place on
        // the stroke, with t held to its two ends. A stroke needs some length, or this would
        // divide by zero.
        const float ax = s.x0 * wide, ay = s.y0 * high, bx = s.x1 * wide - ax, by = s.y1 * high - ay,
                    px = x - std::copysign(beside, x) - ax, py = y - ay,
                    t = std::clamp((px * bx + py * by) / (bx * bx + by * by), 0.f, 1.f);
        return std::hypot(px - t * bx, py - t * by) < pen;
    };
    // x = 0 falls to the left sign but hits nothing, since both signs keep clear of the hole.
    return x > 0 ? std::ranges::any_of(kHalf, near) : std::ranges::any_of(kLiang, near);
}

void makeCoin(Bench& b) {  // round as the sky, its hole square as the earth
    // The radius, half the side of the hole and half the thickness.
    constexpr float r = 0.46f, hole = 0.115f, thick = 0.060f;
    const Colour metal = b.w.metal, trim = mixed(b.trim, metal, 0.45f);
    b.s.shell(
        48, 96,
        [&](float u, float v) {
            // The distance from the middle to the square's edge in this direction: 0.115 straight
            // ahead, 0.115 / 0.707 = 0.163 towards a corner.
            const float angle = 2 * pi * u, x = std::cos(angle), y = std::sin(angle),
                        square = hole / std::max(std::abs(x), std::abs(y));
            // The cross-section of the ring: x is 0 at the hole and 1 at the outer rim, y counts
            // in units of `thick`. The last point repeats the first, so the section closes inside
            // the hole. Its ten points make nine steps, on which the surface below relies.
            static const std::vector<Vec> profile = {{0, -0.8f, 0}, {0, 0.8f, 0}, {0.02f, 1, 0}, {0.5f, 0.95f, 0},
                                                     {0.97f, 1, 0}, {1, 0.6f, 0}, {1, -0.6f, 0}, {0.97f, -1, 0},
                                                     {0, -1, 0},    {0, -0.8f, 0}};
            const Vec p = along(profile, v);
            const float far = std::lerp(square, r, p.x);
            return Vec{x * far, y * far, thick * p.y};
        },
        [=](float u, float v) {
            const float at = v * 9;  // 2 to 4 is its face
            if (at < 2 || at > 4) return Finish{trim, 0.92f};
            // Repeats the x of the profile between its points 2, 3 and 4, so both must change
            // together. At `at` = 2.5 it gives 0.26.
            const float out = at < 3 ? 0.02f + 0.48f * (at - 2) : 0.5f + 0.47f * (at - 3);
            if (out < 0.10f || out > 0.86f) return Finish{trim, 0.92f, 0, 0.026f};
            // Finds the same place on the face as the shape does, so that the writing keeps its
            // form although the hole is square and the rim round.
            const float x = std::cos(2 * pi * u), y = std::sin(2 * pi * u),
                        far = std::lerp(hole / std::max(std::abs(x), std::abs(y)), r, out);
            const bool sign = isWeight(x * far, y * far);
            return Finish{sign ? trim : metal * 0.62f, 0.9f, 0, sign ? 0.024f : 0.004f};
        });
    b.s.turn({1, 0, 0}, -0.42f), b.s.turn({0, 1, 0}, 0.62f);
}

void makeIngot(Bench& b) {  // a boat with a dome in it
    const Colour metal = b.w.metal, trim = mixed(b.trim, metal, 0.45f);
    b.s.shell(
        64, 96,
        [&](float u, float v) {
            // `end` is 1 at both tips of the boat and falls off fast, to 0.35 at an eighth of a
            // turn, so only the tips are drawn upwards.
            const float x = std::cos(2 * pi * u), z = std::sin(2 * pi * u), end = std::pow(std::abs(x), 3.f);
            // From under the keel out to the rim and back in over the dome. The third number tells
            // how far a point belongs to the rim and shares in its rise and stretching.
            static const std::vector<Vec> profile = {
                {0, -0.24f, 0},    {0.20f, -0.24f, 0}, {0.27f, -0.20f, 0},     {0.36f, -0.08f, 0}, {0.45f, 0.02f, 1},
                {0.47f, 0.05f, 1}, {0.44f, 0.05f, 1},  {0.33f, -0.01f, 0.35f}, {0.27f, 0, 0},      {0.25f, 0.08f, 0},
                {0.19f, 0.17f, 0}, {0.10f, 0.215f, 0}, {0, 0.225f, 0}};
            const Vec p = along(profile, v);
            // At the rim point {0.47, 0.05, 1} the tip lies at x = 0.61 and y = 0.29, while the
            // middle of the long side stays at z = 0.31 and y = 0.05.
            return Vec{x * p.x * (1.08f + 0.22f * p.z), p.y + 0.24f * end * p.z, z * p.x * (0.66f + 0.1f * (1 - p.z))};
        },
        [=](float, float v) {
            // Twelve steps lie between the points, so this covers steps 3.6 to 6.5, which is the
            // rim.
            return Finish{v > 0.30f && v < 0.54f ? trim : metal, 0.90f, 0.36f};
        });
    b.s.turn({0, 1, 0}, 0.22f), b.s.turn({1, 0, 0}, 0.12f);
}

void makeLetter(Bench& b) {  // slips of bamboo: rolled up, the sender's mark pressed into clay, or from rank 2 on open
    const Colour bamboo = mixed({0.86f, 0.70f, 0.40f}, b.w.metal, 0.10f), cord = b.w.gem;
    // `i` only gives each slip its own shade and shifts its writing, so that neighbours do not
    // look alike.
    const auto slip = [&](int i, Vec at, Vec right, Vec front, bool isWritten) {
        const Surface face = [=](float u, float v) {
            if (std::abs(v - 0.20f) < 0.022f || std::abs(v - 0.80f) < 0.022f)
                return Finish{cord * 0.8f, 0.1f, 0, 0.010f};
            // Ink keeps between the two cords and off the slip's edges; the sine breaks it up into
            // separate marks.
            const bool isInk = isWritten && v > 0.27f && v < 0.73f && std::abs(u - 0.5f) < 0.26f &&
                               std::abs(std::sin(46 * v + 3 * float(i))) > 0.45f;
            const float tone = 0.80f + 0.16f * std::sin(5.1f * float(i)) + 0.05f * std::sin(60 * u + 9 * v);
            return Finish{isInk ? Colour{0.12f, 0.08f, 0.06f} : bamboo * tone, 0.25f};
        };
        b.box(at, right, {0, 0.33f, 0}, front, face, face);
    };
    const auto flat = [&](int i, Vec at) { slip(i, at, {0.031f, 0, 0.002f}, {0, 0, 0.010f}, true); };
    const auto stand = [&] { b.s.turn({0, 1, 0}, -0.20f), b.s.turn({0, 0, 1}, -0.16f), b.s.turn({1, 0, 0}, 0.36f); };
    // From rank 2 on the letter is finished in this branch. Both branches call `stand` last, as it
    // turns what has been built.
    if (b.w.rank >= 2) {
        for (int i = 0; i < 12; ++i) {
            // Centres the twelve slips: x runs from -5.5 to 5.5, which places them from -0.385 to
            // 0.385, with the tassel just beyond.
            const float x = float(i) - 5.5f;
            flat(i, {0.070f * x, 0.004f * x, 0.05f * std::sin(0.55f * float(i))});
        }
        b.tassel({0.42f, -0.18f, 0.02f}, 0.26f, cord);
        return stand();
    }
    constexpr int kRolled = 24, kOpen = 6;
    constexpr float kTurns = 2.35f;
    for (int i = 0; i < kRolled; ++i) {  // wound up from the inside
        // From a fifth of a turn to 2.35 turns, while the radius grows from 0.065 to 0.19.
        const float t = float(i) / (kRolled - 1), a = 2 * pi * std::lerp(0.20f, kTurns, t), r = 0.065f + 0.125f * t;
        const Vec out{-std::cos(a), 0, std::sin(a)};
        // The slip's width lies at a right angle to `out`, so each one faces away from the axis;
        // these bear no writing.
        slip(i, out * r, Vec{out.z, 0, -out.x} * 0.026f, out * 0.010f, false);
    }
    // The open end goes on from where the roll stops: 0.19 is the radius of the last slip, so it
    // depends on the numbers in the loop above. The roll ends at x = 0.11, and the first open slip
    // lies at 0.18.
    const float last = 2 * pi * kTurns;
    for (int i = 1; i <= kOpen; ++i)
        flat(i, {-0.19f * std::cos(last) + 0.068f * float(i), 0,
                 0.19f * std::sin(last) + 0.11f + 0.03f * std::sin(float(i))});
    for (const float y : {-0.045f, 0.045f})
        b.wheel({0, y, 0}, {0.215f, 0, 0}, {0, 0, 0.215f}, 0.012f, 0.016f, plain(cord, 0.2f));
    const Colour clay{0.62f, 0.20f, 0.12f};
    b.box({0.0f, 0, 0.235f}, {0.085f, 0, 0}, {0, 0.085f, 0}, {0, 0, 0.030f}, plain(clay * 0.55f, 0.3f),
          [=](float u, float v) {
              const float edge = std::min({u, 1 - u, v, 1 - v});
              // A raised rim, a groove from 0.12 to 0.20, then the fret. The test for 0.20 comes
              // first, so the fret's coordinates stay between 0 and 1.
              const bool isHigh = edge < 0.12f || (edge > 0.20f && fret((u - 0.2f) / 0.6f, (v - 0.2f) / 0.6f, 2));
              return Finish{clay * (isHigh ? 1.15f : 0.65f), 0.3f, 0, isHigh ? 0.014f : 0.f};
          });
    b.tassel({-0.10f, -0.06f, 0.22f}, 0.30f, cord);
    stand();
}

void makeGift(Bench& b) {  // a box of lacquer with a roof for its lid, tied with a cord of silk
    const Colour lacquer = b.w.gem, gilt = mixed(b.trim, brass, 0.35f), silk = mixed(b.trim, {1, 0.93f, 0.76f}, 0.35f);
    const bool isRich = b.w.rank > 1;
    const auto board = [=](float across, float rows, float light) -> Surface {  // clouds in a frame of gold
        return [=](float u, float v) {
            // `across` and `rows` bring both directions to one scale, so the frame keeps its
            // breadth on long and on square boards alike.
            const float edge = std::min({u * across, (1 - u) * across, v * rows, (1 - v) * rows});
            if (edge < 0.13f) return Finish{gilt * light, 0.8f, 0, 0.014f};
            if (edge < 0.20f) return Finish{lacquer * (0.30f * light), 0.5f, 0, 0};
            const float mark = isRich && edge > 0.26f ? softly(0.35f, 0.6f, clouds(u, v, across, rows)) : 0.f;
            const float deep = 0.74f + 0.34f * std::min(1.f, edge);
            return Finish{mixed(lacquer * (deep * light), gilt * light, 0.9f * mark), 0.72f, 0.05f, 0.010f * mark};
        };
    };
    const auto slab = [&](float middle, float high, float wide, float rows) {
        b.box({0, middle, 0}, {wide, 0, 0}, {0, high, 0}, {0, 0, wide}, board(rows, 4, 0.82f), board(4, rows, 1));
    };
    // Body, brim of the lid and foot. With `rows` of 0.5 and 0.3 the edge distance of the sides of
    // the last two stays below 0.26, so these bear no clouds at any rank.
    slab(-0.20f, 0.20f, 0.39f, 2), slab(0.055f, 0.050f, 0.42f, 0.5f), slab(-0.42f, 0.025f, 0.42f, 0.3f);
    // `low` is the top of the brim, 0.055 + 0.050; if the brim moves, the roof has to follow.
    constexpr float eaves = 0.42f, ridge = 0.34f, low = 0.105f, top = 0.165f;
    for (int side = 0; side < 4; ++side) {
        const float turn = 0.5f * pi * float(side);
        const Vec out{std::sin(turn), 0, std::cos(turn)}, along{out.z, 0, -out.x};
        const auto at = [&](float x, float far, float y) { return along * x + out * far + Vec{0, y, 0}; };
        // Slopes next to each other differ in light, which keeps the corners of the roof visible.
        b.s.facet(at(-ridge, ridge, top), at(ridge, ridge, top), at(eaves, eaves, low), at(-eaves, eaves, low), {},
                  board(4, 1.4f, side % 2 ? 0.85f : 1.05f));
    }
    b.s.facet({-ridge, top, -ridge}, {ridge, top, -ridge}, {ridge, top, ridge}, {-ridge, top, ridge}, {},
              board(2, 2, 1.1f));
    const Surface cord = [=](float u, float v) {  // twisted
        return Finish{silk * (0.90f + 0.11f * std::sin(2 * pi * (u + 9 * v))), 0.35f, 0.10f};
    };
    const Vec knot{0, 0.205f, 0.02f};
    for (int side = 0; side < 4; ++side) {
        const float turn = 0.5f * pi * float(side);
        const Vec out{std::sin(turn), 0, std::cos(turn)};
        // Each cord clears the eaves at 0.42 by passing at 0.435 and 0.440, then runs down just
        // outside the wall at 0.39 to the bottom of the body.
        b.s.limb({knot, out * 0.34f + Vec{0, 0.185f, 0}, out * 0.435f + Vec{0, 0.115f, 0}, out * 0.440f,
                  out * 0.410f + Vec{0, -0.02f, 0}, out * 0.410f + Vec{0, -0.40f, 0}},
                 {0.032f, 0.032f, 0.032f, 0.032f, 0.032f, 0.032f}, cord);
    }
    // Turned at this point, the box shows a corner while the loops and tassels added afterwards
    // still face the viewer. The tilt at the end then takes all of it together.
    b.s.turn({0, 1, 0}, -0.42f);
    for (const float k : {-1.f, 1.f}) {  // four loops, and tassels over the front
        for (const auto& [wide, high] : {std::pair{0.31f, 0.05f}, {0.18f, 0.22f}})
            b.s.limb(
                {knot, knot + Vec{0.55f * wide * k, high + 0.060f, 0.0f}, knot + Vec{wide * k, high + 0.03f, 0.02f},
                 knot + Vec{0.75f * wide * k, high - 0.030f, 0.08f}, knot + Vec{0.02f * k, 0, 0.05f}},
                {0.036f, 0.042f, 0.042f, 0.042f, 0.036f}, cord);
        const Vec edge{0.07f * k, 0.10f, 0.48f};
        b.s.limb({knot + Vec{0.02f * k, 0, 0.05f}, knot + Vec{0.05f * k, -0.02f, 0.25f}, edge},
                 {0.022f, 0.020f, 0.020f}, cord);
        // The left tassel is 0.22 long and the right one 0.28, so they do not hang as twins.
        b.tassel(edge, 0.25f + 0.03f * k, silk * 0.9f);
    }
    // Covers the place where the loops and cords begin and end.
    b.s.ball(knot + Vec{0, 0.01f, 0.05f}, {0.075f, 0.065f, 0.062f}, cord);
    b.s.turn({1, 0, 0}, 0.25f);
}

void makeTrophy(Bench& b) {  // a cauldron on three legs: who owns one has won a land
    const Colour metal = b.w.metal, trim = mixed(b.trim, metal, 0.35f), gem = b.w.gem;
    // Up the outside, over the lip and down the inside. Being static, it can be used by the shape
    // below without a capture, and by the surface even after this function has returned.
    static const std::vector<Vec> profile = {
        {0, -0.20f, 0},      {0.14f, -0.19f, 0}, {0.26f, -0.14f, 0}, {0.335f, -0.04f, 0}, {0.355f, 0.06f, 0},
        {0.345f, 0.17f, 0},  {0.33f, 0.21f, 0},  {0.375f, 0.22f, 0}, {0.385f, 0.25f, 0},  {0.375f, 0.275f, 0},
        {0.315f, 0.275f, 0}, {0.30f, 0.22f, 0},  {0.30f, 0.05f, 0},  {0, -0.10f, 0}};
    b.s.shell(
        90, 160,
        [](float u, float v) {
            const Vec p = along(profile, v);
            return Vec{std::sin(2 * pi * u) * p.x, p.y, std::cos(2 * pi * u) * p.x};
        },
        [=](float u, float v) {
            // The place counted in points of the profile. The limits below are such counts, so a
            // point added or removed shifts them all.
            const float at = v * float(profile.size() - 1);
            if (at > 10.2f) return Finish{metal * 0.20f, 0.3f};  // its inside
            if (at > 6) return Finish{trim, 0.9f, 0, 0.010f};
            if (at > 2.9f && at < 5.9f) {  // faces around it, between two bands
                // Four faces, centred at u = 0, 0.25, 0.5 and 0.75, with x and y from -1 to 1 on
                // each. The ribs further down stand at the eighths between them.
                const float y = (at - 4.4f) / 1.5f, x = std::remainder(u * 4, 1.f) * 2;
                if (std::abs(y) > 0.90f) return Finish{trim, 0.88f, 0, 0.018f};
                return oldBronze(metal, glutton(x * 1.02f, y * 1.05f));
            }
            // Sixteen leaves that widen from a point at step 1 to full breadth at step 2.9; only a
            // strip of 0.35 along the outline is bright. Below step 1 `tip` is negative and
            // nothing is drawn.
            const float leaf = std::abs(std::remainder(u * 16, 1.f)) * 2, tip = (at - 1) / 1.9f;
            return oldBronze(metal, leaf < tip && leaf > tip - 0.35f ? 0.9f : 0.45f);
        });
    for (int i = 0; i < 4; ++i) {  // ribs part the faces
        const float a = pi * (0.25f + 0.5f * float(i));
        const Vec out{std::sin(a), 0, std::cos(a)};
        b.s.limb({out * 0.355f + Vec{0, -0.04f, 0}, out * 0.375f + Vec{0, 0.06f, 0}, out * 0.355f + Vec{0, 0.19f, 0}},
                 {0.014f, 0.020f, 0.014f}, plain(trim, 0.88f));
    }
    for (const float k : {-1.f, 1.f}) {  // its ears stand on the rim
        // The ear leans outwards as it rises: from about 0.345 at the rim to 0.38 at a height of
        // 0.48, mirrored by `k`.
        const auto at = [&](float x, float y) { return Vec{0.345f * k + 0.035f * k * (y - 0.26f) / 0.22f, y, x}; };
        b.s.limb({at(-0.105f, 0.25f), at(-0.110f, 0.40f), at(-0.06f, 0.48f), at(0.06f, 0.48f), at(0.110f, 0.40f),
                  at(0.105f, 0.25f)},
                 {0.036f, 0.042f, 0.042f, 0.042f, 0.042f, 0.036f}, [=](float u, float) {
                     return Finish{trim * (std::abs(std::cos(2 * pi * u)) < 0.3f ? 0.55f : 1.f), 0.88f, 0, 0.006f};
                 });
    }
    for (const float a : {-0.95f, 0.62f, 2.9f}) {
        const Vec out{std::sin(a), 0, std::cos(a)};
        b.s.limb({out * 0.24f + Vec{0, -0.06f, 0}, out * 0.285f + Vec{0, -0.17f, 0}, out * 0.275f + Vec{0, -0.30f, 0},
                  out * 0.295f + Vec{0, -0.42f, 0}},
                 {0.100f, 0.084f, 0.058f, 0.078f}, [=](float, float v) {
                     return v > 0.88f || std::abs(v - 0.62f) < 0.04f ? Finish{trim, 0.88f, 0, 0.012f}
                                                                     : oldBronze(metal, 0.8f);
                 });
        // The two legs in front bear a head; the one at 2.9 stands behind the cauldron and goes
        // without.
        if (a < 1) beastHead(b.s, out * 0.33f + Vec{0, -0.13f, 0}, out, {0, 1, 0}, 0.098f, trim, gem, false);
    }
    b.s.turn({0, 1, 0}, 0.18f), b.s.turn({1, 0, 0}, 0.30f);
}

/// It hangs from a cloud of gold by a knotted cord.
static void hangMedal(Bench& b, float top, Colour gilt, Colour jade) {
    const Ware& w = b.w;
    const float hook = top + 0.13f;
    b.s.limb({{0, top - 0.04f, 0.03f}, {0, hook, 0.03f}}, {0.017f, 0.017f}, plain(w.cloth, 0.15f));
    for (const float k : {-1.f, 1.f}) {
        b.s.limb({{0, top + 0.035f, 0.05f},
                  {0.080f * k, top + 0.085f, 0.05f},
                  {0.13f * k, top + 0.045f, 0.05f},
                  {0.080f * k, top + 0.005f, 0.05f},
                  {0, top + 0.035f, 0.05f}},
                 {0.019f, 0.019f, 0.019f, 0.019f, 0.019f}, plain(w.cloth, 0.15f));
        // Below rank 4 a plain loop of cord takes the place of the golden scrolls, and the rest of
        // the pass is skipped.
        if (w.rank < 4) {
            b.s.limb({{0, hook - 0.03f, 0.03f}, {0.045f * k, hook + 0.02f, 0.03f}, {0, hook + 0.07f, 0.03f}},
                     {0.017f, 0.017f, 0.017f}, plain(w.cloth, 0.15f));
            continue;
        }
        b.s.limb({{0, hook, 0.03f},
                  {0.06f * k, hook + 0.035f, 0.03f},
                  {0.13f * k, hook + 0.01f, 0.03f},
                  {0.14f * k, hook - 0.04f, 0.03f},
                  {0.09f * k, hook - 0.04f, 0.035f}},
                 {0.028f, 0.028f, 0.026f, 0.020f, 0.012f}, plain(gilt, 0.9f));
    }
    if (w.rank >= 4)
        b.s.ball({0, hook + 0.025f, 0.035f}, {0.050f, 0.044f, 0.040f},
                 plain(w.rank >= 6 ? jade : gilt, 0.9f, w.rank >= 6 ? 0.1f : 0.f));
    if (w.rank >= 10) b.setting({0, hook + 0.10f, 0.035f}, {0, 0, 1}, {0, 1, 0}, 0.050f, 3, w.gem, gilt);
}

void makeMedal(Bench& b) {  // an officer wears it at his belt; up to rank 10 it gains one ornament after the other
    const Ware& w = b.w;
    const Vec middle{0, -0.02f, 0.02f}, ahead{0, 0, 1}, up{0, 1, 0};
    const Colour gilt = mixed(b.trim, brass, 0.4f), jade = mixed(w.gem, {1, 1, 1}, 0.22f);
    // `turn` counts whole turns clockwise from the top: 0 is above, 0.25 to the right. A negative
    // one mirrors the place to the left, which the dragons use.
    const auto around = [&](float turn, float far, float deep) {
        return middle + Vec{far * std::sin(2 * pi * turn), far * std::cos(2 * pi * turn), deep};
    };
    // From rank 5 on the disc is smaller, to leave room for the petals around it.
    const float r = w.rank >= 5 ? 0.235f : 0.265f;
    if (w.rank >= 5)  // a mallow of eight petals behind the disc
        for (int i = 0; i < 8; ++i) {
            const float turn = float(i) / 8;
            disc(b.s, around(turn, 0.245f, -0.035f), ahead, up, 0.108f, 0.035f, rimmed(w.metal, gilt, 0.24f), true);
            if (w.rank >= 8) b.setting(around(turn, 0.295f, 0.012f), ahead, up, 0.028f, 1, w.gem, gilt);
        }
    // `w` is a reference here, yet capturing it by value copies the ware itself, so the surface
    // does not depend on the bench.
    disc(
        b.s, middle, ahead, up, r, 0.05f,
        [=](float u, float v) {
            if (v > 0.86f) return Finish{gilt, 0.9f, 0, 0.020f};
            if (v > 0.82f) return Finish{gilt * 0.25f, 0.4f, 0, 0};
            if (v < 0.46f) return Finish{v > 0.40f ? gilt : w.metal * 0.4f, 0.85f, 0, v > 0.40f ? 0.016f : 0.f};
            const float mark = softly(0.3f, 0.6f, clouds(u, (v - 0.48f) / 0.32f, 9, 1));
            return Finish{mixed(w.metal * 0.85f, mixed(w.metal, gilt, 0.6f), mark), 0.8f, 0, 0.016f * mark};
        },
        true);
    if (w.rank >= 3)
        b.beads(
            20,
            [&](int i) {
                return std::pair{around(float(i) / 20, 0.93f * r, 0.045f), 0.013f};
            },
            [&](int) {
                return plain(mixed(gilt, {1, 1, 1}, 0.4f), 0.95f);
            });
    if (w.rank >= 4) beastHead(b.s, middle + Vec{0, -0.005f, 0.09f}, ahead, up, 0.105f, gilt, w.gem, w.rank >= 7);
    else b.setting(middle + Vec{0, 0, 0.055f}, ahead, up, 0.090f, 1, w.gem, gilt);
    if (w.rank >= 7)  // two dragons climb along its rim
        for (const float k : {-1.f, 1.f}) {
            std::vector<Vec> body;
            std::vector<float> thick;
            for (int i = 0; i <= 12; ++i) {
                // The body climbs from 0.47 of a turn, nearly at the bottom, to 0.062, close to
                // the top. It is thin at the tail and has its full thickness from the sixth point
                // on.
                body.push_back(
                    around(k * (0.47f - 0.034f * float(i)), 0.375f + 0.014f * std::sin(1.6f * float(i)), 0.0f));
                thick.push_back(0.010f + 0.020f * std::min(1.f, float(i) / 5));
            }
            b.s.limb(body, thick, scales(b.crest, b.crest * 0.5f, 64, 10));
            // The rank is part of the condition, so below 9 the loop ends at once. The fins leave
            // out the tail's end and the head, and their `turn` must follow the formula of the
            // body.
            for (int i = 2; w.rank >= 9 && i < 12; ++i) {  // fins along their backs, each over the next
                const float turn = k * (0.47f - 0.034f * float(i)), high = 0.5f + 0.5f * std::sin(pi * float(i) / 13);
                b.s.leaf({around(turn, 0.375f, -0.01f), around(turn + 0.008f * k, 0.390f + 0.040f * high, -0.01f),
                          around(turn + 0.030f * k, 0.390f + 0.085f * high, -0.01f)},
                         {0.034f, 0.024f, 0.002f}, ahead, plain(b.crest, 0.9f, 0.1f), 0.012f);
            }
            beastHead(b.s, body.back() + Vec{-0.01f * k, 0.025f, 0.03f}, Vec{-0.55f * k, 0.1f, 0.8f}.unit(), up, 0.058f,
                      b.crest, w.gem, true);
        }
    // Every school but the warrior's gets the cord; it starts at the upper edge of the petals, or
    // of the disc where there are none.
    if (w.school != 1) hangMedal(b, middle.y + (w.rank >= 5 ? 0.34f : r), gilt, jade);
    // The lowest edge of what the rank has added, so that the tassels hang below the dragons or
    // petals and not in front of them.
    const float low = middle.y - (w.rank >= 9 ? 0.40f : w.rank >= 5 ? 0.34f : r);
    const int tassels = w.rank >= 6 ? 3 : w.rank >= 2 ? 2 : 1;
    for (int i = 0; i < tassels; ++i) {
        // Centres the row: three tassels hang at -0.095, 0 and 0.095, two at -0.0475 and 0.0475.
        // Of three, the outer ones are raised by 0.03, as the round edge is higher there.
        const float x = 0.095f * (float(i) - 0.5f * float(tassels - 1)),
                    y = low + (tassels > 2 && i != 1 ? 0.03f : 0.f);
        b.s.ball({x, y - 0.015f, 0.03f}, {0.030f, 0.030f, 0.030f}, plain(jade, 0.88f, 0.08f));
        b.tassel({x, y - 0.05f, 0.03f}, 0.16f, w.cloth);
    }
    b.s.turn({0, 1, 0}, 0.22f), b.s.turn({1, 0, 0}, 0.42f);
}

}  // namespace art
