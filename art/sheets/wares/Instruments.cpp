// What tells the hour and the way, what smokes before a lord, and what keeps a remedy.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"

#include "art/sheets/studio/Studio.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

// Builds five small objects from boxes, discs, limbs and turned outlines, colouring them by
// functions of the two surface coordinates `u` and `v`. `stone` and `turned` are shared helpers;
// bowl and gourd both go through `turned`, and their surfaces find parts of the outline again from
// `v`. An object is put together upright or flat around the origin, and only then turned toward
// the viewer, so a part added after the turn would be left behind.
constexpr Colour kStone{0.62f, 0.58f, 0.50f};

// Gives back a surface that keeps its own copy of the colour. Two products of bent sines make an
// uneven grain from -1 to 1, and the outer twentieth of a face is 0.15 lighter, like a worn edge.
// That border expects `u` and `v` to go from 0 to 1 over a face.
Surface stone(Colour colour) {
    return [=](float u, float v) {
        const float grain = std::sin(37 * u + 5 * std::sin(23 * v)) * std::sin(41 * v + 4 * std::sin(19 * u));
        const float edge = std::min({u, 1 - u, v, 1 - v});
        return Finish{colour * (0.92f + 0.07f * grain + (edge < 0.05f ? 0.15f : 0.f)), 0.12f, 0, 0.002f * grain};
    };
}

/// Turned on a wheel: radius and height along a smooth outline.
void turned(Bench& b, const std::vector<Vec>& outline, const Surface& surface) {
    // In an outline, x is the radius, y the height, and z is not used. An outline should begin and
    // end at radius 0, as both below do, or the body stays open there.
    b.s.shell(
        90, 120,
        [&](float u, float v) {
            const Vec p = studio::curveAt(outline, v);
            return Vec{std::sin(2 * pi * u) * p.x, p.y, std::cos(2 * pi * u) * p.x};
        },
        surface);
}

}  // namespace

void makeSundial(Bench& b) {  // a disc of stone leans back toward the sky, a needle of bronze through its middle
    // `ahead` is the way the disc faces. Disc and needle both use it, so the needle stays square
    // to the face if it is changed.
    const Vec ahead = Vec{0.10f, 0.66f, 0.75f}.unit(), middle{0, 0.12f, 0};
    const Colour bronze = mixed(b.w.metal, brass, 0.4f);
    b.box({0, -0.40f, 0}, {0.40f, 0, 0}, {0, 0.055f, 0}, {0, 0, 0.30f}, stone(kStone * 0.9f), stone(kStone * 0.75f));
    // Reaches from -0.36 to -0.08 and so sinks slightly into the foot, whose top is at -0.345.
    b.box({0, -0.22f, -0.06f}, {0.24f, 0, 0}, {0, 0.14f, 0}, {0, 0, 0.16f}, stone(kStone * 0.8f),
          [own = stone(kStone * 0.7f)](float u, float v) {
              Finish finish = own(u, v);
              if (fret(3 * u, 2 * v, 1)) finish.colour = finish.colour * 1.35f, finish.height = 0.012f;
              return finish;
          });
    constexpr float shadow = 0.62f;  // where the needle's lies, in turns
    disc(
        b.s, middle, ahead, {0, 1, 0}, 0.47f, 0.11f,
        [=](float u, float v) {
            // On the disc `u` is the turn and `v` the distance from the middle. `hour` and `away`
            // are multiplied by `v` to become widths along the arc; without that, marks and shadow
            // would be wedges that widen outward.
            const float grain = std::sin(60 * u + 9 * v) * std::sin(31 * v + 9 * u), x = std::sin(2 * pi * u) * v,
                        hour = std::abs(std::remainder(u * 12, 1.f)) / 12 * v,
                        away = std::abs(std::remainder(u - shadow, 1.f)) * v;
            const float vein = softly(0.10f, 0.02f, std::abs(std::sin(5 * x + 3 * std::sin(4 * v + 9 * u))));
            const Colour face = mixed(kStone * 0.95f, Colour{0.46f, 0.56f, 0.47f}, 0.45f) *
                                (0.92f + 0.06f * grain - 0.10f * vein);  // green as old jade
            if (v > 0.93f) return Finish{face * 1.15f, 0.3f, 0, 0.018f};
            // The belt of 0.18 holds three rows of 0.06. `line` is 0 in the middle of a row, for
            // instance at v = 0.75, and the bronze takes up about half of the row.
            if (v > 0.72f && v < 0.90f) {  // three lines for each hour, as trigrams have them
                const float line = std::remainder((v - 0.72f) / 0.06f - 0.5f, 1.f);
                const bool isBroken = int((v - 0.72f) / 0.06f + u * 12 + 0.5f) % 2 && hour < 0.006f;
                if (std::abs(line) < 0.24f && hour < 0.024f && !isBroken) return Finish{bronze, 0.85f, 0, 0.014f};
            }
            if (std::abs(v - 0.66f) < 0.015f || std::abs(v - 0.26f) < 0.015f) return Finish{bronze, 0.85f, 0, 0.012f};
            // Reached last, so the shadow darkens only stone and leaves the bronze marks bright.
            return Finish{face * (away < 0.018f && v < 0.80f ? 0.42f : 1.f), 0.3f, 0, 0.006f};
        },
        true);
    // Goes through the disc and comes out on both sides, thinning to a point in front.
    b.s.limb({middle - ahead * 0.12f, middle + ahead * 0.20f, middle + ahead * 0.50f}, {0.028f, 0.024f, 0.006f},
             plain(bronze, 0.92f));
    b.s.ball(middle + ahead * 0.08f, {0.060f, 0.060f, 0.060f}, plain(bronze, 0.9f));
    b.s.turn({0, 1, 0}, -0.42f);
}

void makeCompass(Bench& b) {  // a spoon of lodestone on a plate of bronze: its handle shows the south
    const Colour metal = b.w.metal, trim = b.trim, lacquer = b.w.cloth;
    const Surface side = [=](float u, float v) {
        return Finish{metal * (fret(u * 6, v, 1) ? 1.05f : 0.55f), 0.8f, 0, 0.01f};
    };
    // Here the third direction is up, while the sundial's blocks have theirs to the front: the
    // last surface is the dial, which has to lie on top. The minus keeps the three directions in
    // the same handedness as there.
    b.box({0, -0.10f, 0}, {0.47f, 0, 0}, {0, 0, -0.47f}, {0, 0.045f, 0}, side, [=](float u, float v) {
        // `far` measures in circles and `edge` in squares. The tests below go from the rim inward
        // and rely on that order: square frames first, then the corners outside the circle, then
        // the polished middle, and last the ring between 0.40 and 0.70.
        const float x = 2 * u - 1, y = 2 * v - 1, far = std::hypot(x, y), edge = std::max(std::abs(x), std::abs(y)),
                    turn = std::atan2(x, y) / (2 * pi);
        // Raised marks are of brass, and what lies between them takes the given ground.
        const auto mark = [&](bool high, Colour ground) {
            return Finish{high ? mixed(trim, brass, 0.4f) : ground, high ? 0.9f : 0.5f, 0, high ? 0.014f : 0.f};
        };
        if (edge > 0.93f || (edge > 0.74f && edge < 0.77f)) return mark(true, metal);
        if (edge > 0.77f) return mark(fret(10 * u, 10 * v, 1), lacquer * 0.8f);
        if (far > 0.70f) return mark(std::abs(std::abs(x) - std::abs(y)) < 0.02f, metal * 0.55f);
        if (far < 0.40f) return Finish{mixed(trim, {1, 1, 1}, 0.1f) * (0.75f + 0.25f * far), 0.95f};
        // Twenty-four ticks outside 0.55, eight within. Whole numbers of them hide the place where
        // the angle jumps from half a turn to minus half a turn. Multiplying by `far` keeps the
        // ticks from fanning out.
        const float ring = std::abs(far - 0.55f), tick = std::abs(std::remainder(turn * 24, 1.f)) * far;
        return mark(far > 0.67f || far < 0.43f || ring < 0.012f || (far > 0.55f && tick < 0.10f) ||
                        (far < 0.55f && std::abs(std::remainder(turn * 8, 1.f)) * far < 0.07f),
                    metal * 0.45f);
    });
    const Surface ore = [](float u, float v) {
        const float mirrored = 0.5f + 0.5f * std::sin(2 * pi * u + 2.6f * v);
        return Finish{mixed({0.10f, 0.11f, 0.14f}, {0.42f, 0.44f, 0.50f}, mirrored * mirrored), 0.95f};
    };
    // The handle's direction, level and of length 1. `across` is the same vector turned by a
    // quarter, so the bowl stays in line with the handle whichever way that points.
    const Vec way = Vec{0.86f, 0, -0.50f}.unit(), across{-way.z, 0, way.x};
    const Vec bowl = way * -0.12f + Vec{0, 0.035f, 0};
    b.s.ball(bowl, way * 0.23f, Vec{0, 0.11f, 0}, across * 0.18f, ore);
    // A paler, flatter body inside the first. Its top is at 0.115 above the bowl's middle against
    // 0.11, so it just shows and looks like the polished hollow.
    b.s.ball(bowl + Vec{0, 0.055f, 0}, way * 0.18f, Vec{0, 0.060f, 0}, across * 0.135f,
             plain({0.62f, 0.64f, 0.70f}, 0.9f));
    // Starts within the bowl, which reaches to 0.23, and rises toward its end.
    b.s.limb({bowl + way * 0.14f + Vec{0, 0.03f, 0}, bowl + way * 0.27f + Vec{0, 0.05f, 0},
              bowl + way * 0.40f + Vec{0, 0.10f, 0}, bowl + way * 0.50f + Vec{0, 0.17f, 0}},
             {0.070f, 0.044f, 0.040f, 0.050f}, ore);
    // The order counts: the plate first swings around in its own plane, then tips forward. The
    // other way round it would swing while already tilted.
    b.s.turn({0, 1, 0}, -0.62f), b.s.turn({1, 0, 0}, 0.62f);
}

void makeCenser(Bench& b) {  // three sticks of incense glow in a bronze bowl
    const Colour metal = b.w.metal, trim = mixed(b.trim, brass, 0.3f);
    // Made once and kept for good. The surface below reads its size directly, not through a copy.
    static const std::vector<Vec> outline = {{0, -0.27f, 0},     {0.16f, -0.26f, 0}, {0.30f, -0.20f, 0},
                                             {0.37f, -0.09f, 0}, {0.36f, 0.01f, 0},  {0.31f, 0.06f, 0},
                                             {0.31f, 0.09f, 0},  {0.39f, 0.11f, 0},  {0.40f, 0.14f, 0},
                                             {0.33f, 0.145f, 0}, {0.31f, 0.08f, 0},  {0, 0.10f, 0}};
    turned(b, outline, [=](float u, float v) {
        // Turns `v` into a place along the outline: with twelve points, `at` = 9 is the tenth one,
        // at the inner lip. The limits below are such places, so they have to be set anew whenever
        // a point is added or removed.
        const float at = v * float(outline.size() - 1);
        if (at > 9.3f) {  // ashes
            const float grain = std::sin(90 * u + 7 * v) * std::sin(70 * v);
            return Finish{Colour{0.52f, 0.47f, 0.42f} * (0.9f + 0.2f * grain), 0.05f};
        }
        if (at > 5.4f) return Finish{trim, 0.9f, 0, 0.012f};
        if (at < 1.7f) return oldBronze(metal, 0.5f);
        // `y` spans the belly, and its rims are the places beyond 0.9. `x` runs from -1 to 1 three
        // times around, which gives three masks.
        const float y = (at - 3.3f) / 1.6f, x = std::remainder(u * 3, 1.f) * 2;
        return std::abs(y) > 0.9f ? Finish{trim, 0.88f, 0, 0.014f} : oldBronze(metal, glutton(x * 1.02f, -y));
    });
    // Angles from the front: two legs stand before, one behind. They begin inside the bowl, so
    // their upper ends are hidden.
    for (const float a : {-0.85f, 0.60f, 2.9f}) {
        const Vec out{std::sin(a), 0, std::cos(a)};
        b.s.limb({out * 0.25f + Vec{0, -0.17f, 0}, out * 0.31f + Vec{0, -0.28f, 0}, out * 0.29f + Vec{0, -0.38f, 0},
                  out * 0.32f + Vec{0, -0.45f, 0}},
                 {0.085f, 0.065f, 0.045f, 0.060f}, [=](float, float v) {
                     return v > 0.85f ? Finish{trim, 0.9f, 0, 0.01f} : oldBronze(metal, 0.8f);
                 });
    }
    for (const float k : {-1.f, 1.f})  // its ears bend outwards
        b.s.limb({{0.36f * k, 0.10f, -0.07f},
                  {0.47f * k, 0.20f, -0.08f},
                  {0.49f * k, 0.30f, -0.05f},
                  {0.49f * k, 0.30f, 0.05f},
                  {0.47f * k, 0.20f, 0.08f},
                  {0.36f * k, 0.10f, 0.07f}},
                 {0.028f, 0.032f, 0.032f, 0.032f, 0.032f, 0.028f}, plain(trim, 0.88f));
    // The sticks begin just below the ashes, whose middle is at 0.10, and fan out upward. The
    // outer two are 0.05 lower.
    for (const float k : {-1.f, 0.f, 1.f}) {
        const Vec foot{0.075f * k, 0.09f, 0.02f}, tip{0.13f * k, 0.60f - 0.05f * std::abs(k), 0.0f};
        // The last tenth of a stick glows, and a small ball of ember closes it.
        b.s.limb({foot, tip}, {0.017f, 0.017f}, [](float, float v) {
            return v > 0.90f ? Finish{{1, 0.55f, 0.16f}, 0.2f, 0.9f} : Finish{{0.62f, 0.13f, 0.08f}, 0.15f, 0.05f};
        });
        b.s.ball(tip, {0.021f, 0.024f, 0.021f}, plain({1, 0.50f, 0.14f}, 0.2f, 0.9f));
    }
    b.s.turn({1, 0, 0}, 0.18f);
}

void makeFinder(Bench& b) {  // one sees through its lens
    const Colour gilt = mixed(b.trim, brass, 0.4f);
    const Vec middle{-0.12f, 0.14f, 0};
    disc(
        b.s, middle, {0, 0, 1}, {0, 1, 0}, 0.31f, 0.03f,
        [](float u, float v) {
            // Back from turn and distance to flat x and y, so that the two streaks of light can
            // run straight across the glass where x + y is 0.35 and 0.62. The sum is held at 1 so
            // as not to go beyond the palest colour.
            const float x = v * std::cos(2 * pi * u), y = v * std::sin(2 * pi * u),
                        gleam = softly(0.10f, 0.04f, std::abs(x + y - 0.35f)) +
                                softly(0.05f, 0.02f, std::abs(x + y - 0.62f));
            return Finish{mixed({0.60f, 0.78f, 0.84f}, {0.97f, 1, 1}, std::min(1.f, 0.35f + 0.4f * y + gleam)), 0.3f,
                          0.35f};
        },
        true);
    // Slightly wider than the lens, 0.33 against 0.31, so the frame covers its edge.
    b.wheel(middle, {0.33f, 0, 0}, {0, 0.33f, 0}, 0.045f, 0.06f, chased(gilt));
    const Vec way = Vec{1, -1, 0}.unit();
    // Places along the handle, counted from the middle of the lens. The first part begins at 0.36,
    // close to the frame, and the grip takes over where it ends, at 0.46.
    const auto at = [=](float far) { return middle + way * far; };
    b.s.limb({at(0.36f), at(0.46f)}, {0.040f, 0.046f}, plain(gilt, 0.9f));
    b.s.limb({at(0.46f), at(0.62f), at(0.86f)}, {0.052f, 0.066f, 0.058f}, plain(b.w.cloth, 0.7f, 0.06f));
    b.s.ball(at(0.88f), {0.066f, 0.066f, 0.066f}, plain(gilt, 0.9f));
    b.s.turn({1, 0, 0}, pi / 6);
}

void makeGourd(Bench& b) {  // porcelain with clouds of gold, a silk cord around its waist
    static const std::vector<Vec> outline = {
        {0, -0.47f, 0},     {0.15f, -0.46f, 0}, {0.27f, -0.38f, 0}, {0.325f, -0.24f, 0}, {0.30f, -0.09f, 0},
        {0.19f, 0.03f, 0},  {0.135f, 0.09f, 0}, {0.165f, 0.16f, 0}, {0.185f, 0.23f, 0},  {0.155f, 0.31f, 0},
        {0.075f, 0.37f, 0}, {0.050f, 0.41f, 0}, {0.060f, 0.44f, 0}, {0, 0.45f, 0}};
    const Colour glaze = b.w.metal, gilt = mixed(b.trim, brass, 0.4f);
    turned(b, outline, [=](float u, float v) {
        // Counts along the fourteen points as in the censer: the foot ends at 0.9, the waist is at
        // 6, the neck starts at 10.3. A changed outline moves all of these.
        const float at = v * float(outline.size() - 1);
        if (at < 0.9f || at > 10.3f) return Finish{gilt, 0.92f, 0, 0.012f};
        const bool isLow = at < 5.2f;
        // Either bulb gets its own height from 0 to 1. Clouds keep to the middle of it, so none
        // are drawn from about 4.8 to 6.7, where the cord goes around the waist.
        const float y = isLow ? (at - 1.0f) / 4.2f : (at - 6.3f) / 4.0f;
        const float mark = y > 0.1f && y < 0.9f ? softly(0.35f, 0.6f, clouds(u, y, isLow ? 5 : 4, 1)) : 0.f;
        // A painted gleam, strongest at u = 0.91, where it brings the glaze to 1.15. Without the
        // cut at 0 the cube would turn negative and darken the far side.
        const float light = 0.80f + 0.35f * std::pow(std::max(0.f, std::cos(2 * pi * (u + 0.09f))), 3.f);
        return Finish{mixed(glaze * light, gilt, 0.85f * mark), 0.93f, 0.05f, 0.010f * mark};
    });
    b.s.limb({{0, 0.43f, 0}, {0.01f, 0.49f, 0}, {0.05f, 0.53f, 0.01f}}, {0.040f, 0.034f, 0.016f},
             plain({0.50f, 0.26f, 0.12f}, 0.3f));
    // Two windings with radius 0.150 around a waist of 0.135, so they lie on the porcelain.
    for (const float y : {0.070f, 0.105f})
        b.wheel({0, y, 0}, {0.150f, 0, 0}, {0, 0, 0.150f}, 0.020f, 0.020f, plain(b.w.cloth, 0.3f, 0.06f));
    for (const float k : {-1.f, 1.f}) {
        b.s.limb({{0.02f * k, 0.09f, 0.17f},
                  {0.12f * k, 0.15f, 0.20f},
                  {0.15f * k, 0.07f, 0.23f},
                  {0.03f * k, 0.07f, 0.19f}},
                 {0.016f, 0.020f, 0.020f, 0.016f}, plain(b.w.cloth, 0.3f, 0.06f));
        // `k` also changes the second value, 0.23 on one side and 0.29 on the other, so that the
        // pair is not alike.
        b.tassel({0.055f * k, 0.00f, 0.285f}, 0.26f + 0.03f * k, b.w.cloth);
    }
    b.s.turn({0, 0, 1}, -0.06f), b.s.turn({1, 0, 0}, 0.32f);
}

}  // namespace art
