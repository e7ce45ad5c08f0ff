// What beasts lend: the gear of souls, and that of wings, mounts and seals.
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// A wing of metal feathers at one side: the highest are the longest, each lies over the next.
void wing(Bench& b, Vec at, float k, int count, float length, float from, float to, const Surface& feather) {
    // A count of 1 would divide by zero, so t is then set to 1: a single feather is a full-length
    // one at angle `to`. Otherwise lengths grow from 0.62 of `length` to all of it.
    for (int i = 0; i < count; ++i) {
        const float t = count > 1 ? float(i) / float(count - 1) : 1.f, a = std::lerp(from, to, t),
                    far = length * std::lerp(0.62f, 1.f, t);
        // k is 1 or -1 and mirrors the wing. `bend` is at right angles to `way`; going slightly
        // against it and then with it gives the feather its S-curve. The root moves up and forward
        // with t, which lays the higher feathers in front.
        const Vec way{k * std::cos(a), std::sin(a), 0}, bend{-k * std::sin(a), std::cos(a), 0},
            root = at + Vec{0.02f * k, 0.05f * t, 0.035f * t};
        b.s.leaf({root, root + way * (0.45f * far) - bend * (0.05f * far), root + way * (0.82f * far),
                  root + way * far + bend * (0.10f * far)},
                 {0.045f, 0.066f, 0.052f, 0.004f}, {0.1f * k, 0.15f, 1}, feather, 0.014f);
    }
}

/// A row of blades to both sides, from the lowest to the highest.
void fan(Bench& b, Vec at, int count, float length, float from, float to, const Surface& surface, float wide = 0.05f) {
    for (const float k : {-1.f, 1.f})
        for (int i = 0; i < count; ++i) {
            // Here a single blade takes angle `from`, unlike in `wing`, where it takes `to`; the
            // test also avoids dividing by zero.
            const float a = std::lerp(from, to, count > 1 ? float(i) / float(count - 1) : 0.f);
            const Vec way{k * std::cos(a), std::sin(a), -0.12f};
            b.s.leaf(
                {at + Vec{0.05f * k, 0, 0}, at + way * (0.5f * length), at + way * length + Vec{0, 0.12f * length, 0}},
                {wide * 0.7f, wide, 0.003f}, {0, 0, 1}, surface, 0.016f);
        }
}

}  // namespace

void makeCuirass(Bench& b) {  // plates laced over each other; lions hold the shoulders, and their wings lie on the back
    const Ware& w = b.w;
    const Colour gilt = mixed(b.trim, brass, 0.35f), silk = w.cloth * 0.9f, lace = mixed(w.metal * 0.4f, w.cloth, 0.3f);
    const Surface rim = plain(gilt, 0.88f);
    // Wings begin at rank 3 with four feathers of length 0.42, and each further rank adds one
    // feather and 0.02 of length. They are rooted at z = -0.10, behind the body.
    if (w.rank >= 3)
        for (const float k : {-1.f, 1.f})
            wing(b, {0.22f * k, 0.20f, -0.10f}, k, w.rank + 1, 0.36f + 0.02f * float(w.rank), 0.35f, 1.50f,
                 ridged(mixed(gilt, w.metal, 0.3f), gilt));
    const auto ring = [](float y, float wide, float deep) { return Ring{{0, y, 0}, {wide, 0, 0}, {0, 0, deep}}; };
    // The rings must keep this order: they climb from the hem to the neck at 0.40, then go back
    // down inside it with smaller radii, which makes a hollow collar. The darkest silk is for that
    // inside.
    b.s.tube(  // a coat of silk below it all
        rounder({ring(-0.56f, 0.335f, 0.20f), ring(-0.36f, 0.290f, 0.18f), ring(-0.18f, 0.225f, 0.150f),
                 ring(0.02f, 0.255f, 0.170f), ring(0.20f, 0.275f, 0.165f), ring(0.30f, 0.19f, 0.13f),
                 ring(0.40f, 0.125f, 0.10f), ring(0.38f, 0.10f, 0.08f), ring(0.20f, 0.09f, 0.07f)},
                4),
        [=](float u, float v) {
            if (v > 0.80f) return Finish{silk * 0.25f, 0.1f};
            if (v < 0.05f || v > 0.70f) return Finish{gilt, 0.7f, 0, 0.01f};
            return Finish{silk * (0.8f + 0.2f * std::sin(u * 2 * pi * 14)), 0.15f};
        },
        70, pleats(9, 0.05f));
    // Angle 0 is the middle of the front and a quarter turn is the side, so a negated angle gives
    // the mirrored place.
    const auto around = [](float y, float wide, float deep, float a) {
        return Vec{wide * std::sin(a), y, deep * std::cos(a)};
    };
    // skirts, parted in the middle
    for (const float k : {-1.f, 1.f}) {
        // u goes from 0.16 radians beside the middle to 1.75, just past the hip, so the two skirts
        // leave a parting in front and silk showing behind. v widens them as they fall.
        const auto skirt = [=](float u, float v) {
            return around(-0.19f - 0.31f * v, 0.245f + 0.10f * v, 0.175f + 0.055f * v, k * std::lerp(0.16f, 1.75f, u));
        };
        layPlates(b.s, skirt, {0, -0.2f, 0}, 3, 5, w.metal, lace);
        // The border calls the same `skirt`, down the front edge and then along the hem, so it
        // follows any change of shape. Using v = 1.05 sets it just beyond the plates.
        b.s.limb(
            {skirt(0, 0), skirt(0, 0.5f), skirt(0, 1.05f), skirt(0.33f, 1.05f), skirt(0.66f, 1.05f), skirt(1, 1.05f)},
            {0.014f, 0.014f, 0.018f, 0.018f, 0.018f, 0.016f}, rim);
    }
    const auto chest = [=](float u, float v) {
        // y falls from 0.24 to -0.16 while t tells how far up the chest it lies, widening the
        // shell from the waist. The clamp matters at the top, where t would otherwise be 1.1.
        const float y = 0.24f - 0.40f * v, t = std::clamp((y + 0.18f) / 0.38f, 0.f, 1.f);
        return around(y, std::lerp(0.240f, 0.290f, t), std::lerp(0.168f, 0.186f, t), std::lerp(-1.5f, 1.5f, u));
    };
    layPlates(b.s, chest, {0, 0, 0}, 4, 9, w.metal, lace);
    disc(
        b.s, {0, 0.085f, 0.170f}, {0, 0.05f, 1}, {0, 1, 0}, 0.145f, 0.05f,
        [=](float u, float v) {
            if (v > 0.80f) return Finish{gilt, 0.9f, 0, 0.018f};
            // The remainder cuts sixteen dark rays into the disc, each about a third of its
            // spacing wide; v from 0.72 to 0.80 adds a dark ring that sets the rim apart.
            return std::abs(std::remainder(u * 16, 1.f)) < 0.16f || v > 0.72f ? Finish{gilt * 0.35f, 0.5f, 0, 0}
                                                                              : Finish{gilt * 0.8f, 0.85f, 0, 0.01f};
        },
        true);
    beastHead(b.s, {0, 0.085f, 0.235f}, {0, 0, 1}, {0, 1, 0}, 0.095f, gilt, w.gem, false);
    for (const float k : {-1.f, 1.f}) {
        b.s.limb({{0.10f * k, 0.37f, 0.07f}, {0.135f * k, 0.31f, 0.14f}, {0.125f * k, 0.19f, 0.195f}},
                 {0.024f, 0.026f, 0.024f}, rim);
        const Vec out = Vec{k, 0.25f, 0.25f}.unit(), shoulder{0.30f * k, 0.235f, 0.01f};
        // u swings round the arm and v goes down it while r grows from 0.125 to 0.17, so the
        // sleeve flares. Only x carries k, which is enough to mirror it.
        const auto sleeve = [=](float u, float v) {  // from the shoulder down the arm
            const float a = std::lerp(-1.35f, 1.35f, u), r = 0.125f + 0.045f * v;
            return shoulder + Vec{k * (0.01f + 0.13f * v + r * 0.75f * std::cos(a)),
                                  0.06f - 0.32f * v + 0.05f * std::cos(a), r * std::sin(a) * 1.1f};
        };
        layPlates(b.s, sleeve, shoulder - Vec{0.2f * k, 0.1f, 0}, 3, 4, w.metal, lace);
        b.s.limb({sleeve(0, 1.05f), sleeve(0.25f, 1.05f), sleeve(0.5f, 1.05f), sleeve(0.75f, 1.05f), sleeve(1, 1.05f)},
                 {0.016f, 0.018f, 0.018f, 0.018f, 0.016f}, rim);
        beastHead(b.s, shoulder + out * 0.055f + Vec{0, 0.045f, 0.05f}, Vec{0.55f * k, 0.05f, 0.85f}.unit(), {0, 1, 0},
                  0.092f + 0.004f * float(w.rank), gilt, w.gem, false);
    }
    // The belt covers the seam between the chest, which ends at -0.16, and the skirts, which start
    // at -0.19.
    b.wheel({0, -0.175f, 0}, {0.245f, 0, 0}, {0, 0, 0.178f}, 0.022f, 0.034f, plain(silk * 0.7f, 0.3f));
    beastHead(b.s, {0, -0.165f, 0.205f}, {0, 0, 1}, {0, 1, 0}, 0.080f, gilt, w.gem, false);
    // This strip hangs before the parting of the skirts and widens with it: half the gap is 0.245
    // * sin 0.16, about 0.039, at the waist and about 0.055 at the hem. Change the strip when that
    // angle changes.
    b.s.leaf({{0, -0.22f, 0.20f}, {0, -0.38f, 0.235f}, {0, -0.56f, 0.245f}}, {0.040f, 0.050f, 0.056f}, {0, 0, 1},
             rimmed(w.gem * 0.8f, gilt, 0.12f), 0.012f);
}

void makeTrousers(Bench& b) {  // for whoever rides a horse of heaven: skirts of plates over silk, greaves below
    const Ware& w = b.w;
    const Colour gilt = mixed(b.trim, brass, 0.35f), silk = w.cloth * 0.9f, lace = mixed(w.metal * 0.4f, w.cloth, 0.3f);
    const Surface rim = plain(gilt, 0.88f);
    for (const float k : {-1.f, 1.f}) {
        const auto ring = [&](float y, float x, float r) { return Ring{{x * k, y, 0}, {r, 0, 0}, {0, 0, 0.88f * r}}; };
        // The last two rings share one height while the radius drops from 0.066 to 0.02, which
        // closes the leg with a flat sole.
        b.s.tube(
            rounder({ring(0.30f, 0.08f, 0.10f), ring(0.05f, 0.120f, 0.125f), ring(-0.16f, 0.140f, 0.125f),
                     ring(-0.25f, 0.145f, 0.090f), ring(-0.40f, 0.150f, 0.076f), ring(-0.62f, 0.155f, 0.066f),
                     ring(-0.62f, 0.155f, 0.02f)},
                    4),
            [=](float u, float v) {
                return Finish{silk * (0.78f + 0.2f * std::sin(u * 2 * pi * 8 + 2 * v)), 0.15f};
            },
            40, pleats(6, 0.08f));
        const auto shin = [&](float y, float r) { return Ring{{0.150f * k, y, 0.012f}, {r, 0, 0}, {0, 0, 0.95f * r}}; };
        // These rings are wider than the leg at the same height (0.094 against 0.076 at -0.40), so
        // the greave stands clear of the silk. The first is narrower than the next and draws the
        // upper end in to the knee.
        b.s.tube(
            {shin(-0.245f, 0.090f), shin(-0.27f, 0.112f), shin(-0.40f, 0.094f), shin(-0.56f, 0.078f),
             shin(-0.59f, 0.084f)},
            [=](float u, float v) {  // a greave of hoops
                if (v < 0.27f || v > 0.76f || std::abs(u - 0.25f) < 0.035f) return Finish{gilt, 0.88f, 0, 0.012f};
                // `row` climbs from 0 to 1 within each ninth of v and falls back at once. Colour
                // and relief follow it, so a hoop brightens toward its lip and ends in a sharp
                // step.
                const float row = v * 9 - std::floor(v * 9);
                return Finish{w.metal * (0.75f + 0.4f * row), 0.82f, 0, 0.006f * row};
            },
            44);
        const auto flap = [=](float u, float v) {  // rounded at its outer end, longest before the thigh
            // `low` is the length of the flap: 0.43 at u = 0.45, about 0.31 at the front edge and
            // 0.23 at the outer end. The absolute value is needed, since a power of 2.5 has no
            // real result for a negative base.
            const float a = k * std::lerp(0.20f - 0.02f * v, 1.65f, u),
                        low = 0.43f - 0.16f * std::pow(std::abs(2 * u - 0.9f), 2.5f);
            return Vec{(0.225f + 0.085f * v) * std::sin(a), 0.245f - low * v, (0.165f + 0.065f * v) * std::cos(a)};
        };
        layPlates(b.s, flap, {0, 0, 0}, 4, 5, w.metal, lace);
        std::vector<Vec> edge;
        for (int i = 0; i <= 6; ++i) edge.push_back(flap(0, 1.04f * float(i) / 6));
        // This starts at 1 because the corner at u = 0 was already added as the last point of the
        // front edge. The widths are then counted from the finished list, so both stay the same
        // length.
        for (int i = 1; i <= 8; ++i) edge.push_back(flap(float(i) / 8, 1.04f));
        b.s.limb(edge, std::vector<float>(edge.size(), 0.018f), rim);
        if (w.rank >= 2)
            beastHead(b.s, {0.150f * k, -0.225f, 0.125f}, Vec{0.15f * k, 0, 1}.unit(), {0, 1, 0},
                      0.066f + 0.004f * float(w.rank), gilt, w.gem, false);
    }
    b.s.leaf({{0, 0.22f, 0.165f}, {0, 0.0f, 0.195f}, {0, -0.34f, 0.205f}}, {0.050f, 0.056f, 0.062f}, {0, 0, 1},
             rimmed(w.gem * 0.8f, gilt, 0.12f), 0.014f);
    b.wheel({0, 0.265f, 0}, {0.235f, 0, 0}, {0, 0, 0.170f}, 0.026f, 0.044f, plain(silk * 0.6f, 0.3f));
    // Two thin hoops frame the belt, 0.04 below and above its middle at 0.265.
    for (const float y : {0.225f, 0.305f}) b.wheel({0, y, 0}, {0.245f, 0, 0}, {0, 0, 0.180f}, 0.012f, 0.010f, rim);
    beastHead(b.s, {0, 0.265f, 0.205f}, {0, 0, 1}, {0, 1, 0}, 0.095f, gilt, w.gem, false);
}

void makePauldron(Bench& b) {  // one for each shoulder; the python that joins them lies around the neck
    const Ware& w = b.w;
    const Colour gilt = mixed(b.trim, brass, 0.3f), skin = mixed(gilt, {1, 1, 1}, 0.12f);
    constexpr int kHoops = 4;
    for (const float k : {-1.f, 1.f}) {
        // `way` goes down the arm and slightly outward. `out` is at right angles to it, and the
        // factors of k make it point away from the body on both sides.
        const Vec way = Vec{0.28f * k, -0.96f, 0}.unit(), out{-way.y * k, way.x * k, 0}, top{0.235f * k, 0.30f, 0};
        for (int i = kHoops - 1; i >= 0; --i) {  // a broad cap, then hoops that grow narrow with the arm
            std::vector<Ring> rings;
            for (int n = 0; n <= 8; ++n) {
                // The cap, i = 0, is a quarter circle that opens from 0.01 to 0.255; the 0.01
                // keeps its first ring from shrinking to a point. Hoops start 0.10 apart but are
                // 0.15 long, and each starts narrower than the one above ends, so it tucks under
                // it.
                const float t = float(n) / 8, far = i ? 0.15f + 0.10f * float(i) + 0.15f * t : 0.30f * t,
                            r = i ? 0.225f - 0.024f * float(i) + 0.014f * t
                                  : 0.245f * std::sqrt(1 - (1 - t) * (1 - t)) + 0.01f;
                rings.push_back({top + way * far, out * r, {0, 0, r}});
            }
            b.s.tube(
                rings,
                [=, metal = w.metal](float u, float v) {
                    if (v > (i ? 0.72f : 0.84f)) return Finish{gilt, 0.9f, 0, 0.018f};
                    const float mark = i ? 0.f : softly(0.30f, 0.5f, clouds(u, v, 5, 2));
                    return Finish{mixed(metal * (0.75f + 0.5f * v), gilt, 0.8f * mark), 0.85f, 0, 0.010f * mark};
                },
                56);
        }
        // There are rank - 1 blades to a shoulder, two at rank 3, and each next one stands farther
        // out, lower and with a lower tip.
        if (w.rank >= 3)  // what the shoulder throws up against blades
            for (int i = 0; i < w.rank - 1; ++i)
                b.s.leaf({top + Vec{0.02f * k + 0.06f * k * float(i), -0.02f - 0.03f * float(i), 0},
                          top + Vec{0.10f * k + 0.07f * k * float(i), 0.12f - 0.03f * float(i), 0},
                          top + Vec{0.24f * k + 0.05f * k * float(i), 0.22f - 0.06f * float(i), 0}},
                         {0.05f, 0.06f, 0.004f}, {0, 0, 1}, ridged(w.metal, gilt), 0.02f);
    }
    std::vector<Vec> snake;
    std::vector<float> thick;
    for (int i = 0; i <= 24; ++i) {
        // The coil sweeps 5.6 radians, about 321 degrees, so head and tail do not meet, and it
        // rises by 0.03 on the way. Its thickness grows from 0.016 at the tail and stays at 0.060
        // from i = 8 on.
        const float t = float(i) / 24, a = 0.9f + 5.6f * t;
        snake.push_back({0.21f * std::sin(a), 0.30f + 0.03f * t, 0.21f * std::cos(a)});
        thick.push_back(std::min(0.060f, 0.016f + 0.006f * float(i)));
    }
    b.s.limb(snake, thick, scales(skin, skin * 0.3f, 40, 8));
    // The head is placed from the last point of the body and the eyes from the head, so they
    // follow when the coil changes.
    const Vec head = snake.back() + Vec{0.05f, -0.02f, 0.05f};
    b.s.ball(head, {0.095f, 0.062f, 0.085f}, scales(skin, skin * 0.4f, 9, 8));
    for (const float k : {-1.f, 1.f})
        b.s.ball(head + Vec{0.045f * k, 0.03f, 0.062f}, {0.020f, 0.020f, 0.016f}, plain(w.gem, 0.9f, 0.5f));
}

void makeMantle(Bench& b) {  // a cape like a bird of fire
    const Ware& w = b.w;
    const Colour cloth = w.cloth * 0.62f;
    const Surface down = feathers(cloth, mixed(cloth, b.trim, 0.7f), 6, 9);
    b.s.shell(
        40, 130,
        [&](float u, float v) {
            // The first half of u is the outside and the second the lining; `out` parts them by
            // 0.012 in depth.
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 1.f : -1.f;
            // The cosine cuts the hem into points, longest at x = 0.2, 0.6 and 1 on either side
            // and shortest at the middle. Blending by v below lets them fade out toward the
            // shoulders.
            const float tail = 1 - 0.16f * (0.5f + 0.5f * std::cos(x * 5 * pi)) + 0.05f * std::abs(x);
            // The root of v spreads the cape quickly below the neck and lets the folds grow from
            // nothing there, while the square of x draws the sides back round the body.
            return Vec{x * std::lerp(0.16f, 0.42f, std::sqrt(v)), 0.36f - 0.80f * v * std::lerp(1.f, tail, v),
                       0.14f - 0.16f * x * x + 0.060f * std::cos(x * 14) * std::sqrt(v) + 0.006f * out};
        },
        [=, trim = b.trim](float u, float v) {
            const float x = u < 0.5f ? 2 * u : 2 - 2 * u;
            if (u > 0.5f) return Finish{cloth * 0.5f, 0.1f};
            if (std::min(x, 1 - x) < 0.035f) return Finish{trim, 0.7f, 0, 0.006f};
            return down(x, v);
        });
    // Seven blades fan out from the neck, their spacing growing from 0.05 at the root to 0.12 at
    // the tip. The square of i lowers the outer tips, from 0.56 in the middle to about 0.42.
    for (int i = -3; i <= 3; ++i)
        b.s.leaf({{0.05f * float(i), 0.35f, 0.10f},
                  {0.085f * float(i), 0.44f, 0.10f},
                  {0.12f * float(i), 0.56f - 0.016f * float(i * i), 0.04f}},
                 {0.03f, 0.045f, 0.003f}, {0, 0, 1}, ridged(w.metal, b.trim), 0.012f);
    b.setting({0, 0.33f, 0.16f}, {0, 0, 1}, {0, 1, 0}, 0.070f, 3, w.gem, b.trim);
}

void makeClaws(Bench& b) {  // an arm of scales; the head of a kylin is its fist
    const Ware& w = b.w;
    const Colour gilt = mixed(b.trim, brass, 0.3f), claw = mixed(gilt, {1, 1, 1}, 0.45f);
    const auto ring = [](float y, float r) { return Ring{{0, y, 0}, {r, 0, 0}, {0, 0, 0.80f * r}}; };
    // The first two rings are 0.01 apart but go from 0.02 to 0.235 in radius, which closes the
    // broad end of the arm with an almost flat plate.
    b.s.tube({ring(-0.50f, 0.02f), ring(-0.49f, 0.235f), ring(-0.36f, 0.215f), ring(-0.16f, 0.180f), ring(0.02f, 0.19f),
              ring(0.10f, 0.16f)},
             scales(w.metal, w.metal * 0.35f, 7, 14), 44);
    for (const auto& [y, r] : {std::pair{-0.46f, 0.235f}, {-0.14f, 0.185f}})
        b.wheel({0, y, 0}, {r, 0, 0}, {0, 0, 0.80f * r}, 0.022f, 0.036f, plain(gilt, 0.9f));
    for (const float k : {-1.f, 1.f}) {
        // The division is whole: rank 1 gives two flames to a side, ranks 2 and 3 three, ranks 4
        // and 5 four.
        for (int i = 0; i < 2 + w.rank / 2; ++i) {  // flames along the arm
            const float y = -0.36f + 0.13f * float(i);
            b.s.leaf({{0.17f * k, y, 0.03f}, {0.29f * k, y + 0.05f, 0.02f}, {0.36f * k, y + 0.20f, 0}},
                     {0.045f, 0.050f, 0.003f}, {0.2f * k, 0, 1}, rimmed(w.gem, gilt, 0.2f), 0.020f);
        }
        b.s.limb({{0.10f * k, 0.20f, 0.02f}, {0.17f * k, 0.38f, 0.08f}, {0.12f * k, 0.56f, 0.20f}},
                 {0.052f, 0.042f, 0.003f}, plain(claw, 0.9f));
    }
    b.s.limb({{0, 0.22f, 0.0f}, {0, 0.43f, 0.06f}, {0, 0.62f, 0.19f}}, {0.055f, 0.044f, 0.003f}, plain(claw, 0.9f));
    beastHead(b.s, {0, 0.07f, 0.12f}, {0, 0.05f, 1}, {0, 1, 0}, 0.215f + 0.006f * float(w.rank), gilt, w.gem, false);
    // The order counts: turning about the upright axis first and tilting after gives another pose
    // than the reverse. Both must follow the last part.
    b.s.turn({0, 1, 0}, 0.25f), b.s.turn({0, 0, 1}, -0.30f);
}

void makeGirdle(Bench& b) {  // a dragon that bites its own tail
    const Ware& w = b.w;
    std::vector<Vec> body;
    std::vector<float> thick;
    for (int i = 0; i <= 40; ++i) {
        // The body sweeps 1.90 pi, or 342 degrees, and leaves a small gap in front for the bite.
        // The first sine sinks the front and lifts the back; the second makes the body wave. It
        // thickens over the first third and then keeps 0.077.
        const float t = float(i) / 40, a = pi * (0.58f + 1.90f * t);
        body.push_back({0.42f * std::cos(a), -0.13f * std::sin(a) + 0.020f * std::sin(t * 30), 0.36f * std::sin(a)});
        thick.push_back(0.022f + 0.055f * std::min(1.f, 3 * t));
    }
    b.s.limb(body, thick, scales(w.metal, w.cloth * 0.5f, 46, 10));
    // Fins stand on every second point from 4 to 36, leaving out the thin tail and the neck. `out`
    // has no height, so they lean level away from the middle, and 0.8 of the thickness sinks their
    // roots into the back.
    for (int i = 4; i < 38; i += 2) {
        const Vec out = Vec{body[size_t(i)].x, 0, body[size_t(i)].z}.unit(),
                  at = body[size_t(i)] + Vec{0, thick[size_t(i)] * 0.8f, 0};
        b.s.leaf({at, at + Vec{0, 0.05f, 0} + out * 0.02f, at + Vec{0, 0.10f, 0} + out * 0.01f},
                 {0.028f, 0.022f, 0.002f}, out, plain(b.trim, 0.85f), 0.012f);
    }
    // The head faces on across the gap, toward the start of the body, where the tail is.
    beastHead(b.s, body.back() + Vec{0.02f, 0.02f, 0.05f}, {-0.55f, -0.05f, 0.85f}, {0, 1, 0},
              0.135f + 0.006f * float(w.rank), b.trim, w.gem, true);
}

void makeFeather(Bench& b) {
    const Ware& w = b.w;
    const int count = w.school ? 3 : 1;  // school 1: a bunch of them in a socket
    for (int i = 0; i < count; ++i) {
        // Three feathers lean by -0.42, 0 and 0.42 from one foot, and the middle one lies 0.03 in
        // front so that they do not cut through each other. A single one leans by 0.35.
        const float lean = count > 1 ? -0.42f + 0.42f * float(i) : 0.35f, z = 0.03f * float(i % 2);
        const Vec way = Vec{std::sin(lean + 0.25f), std::cos(lean + 0.25f), 0}, side{way.y, -way.x, 0},
                  foot{-0.12f, -0.42f, z};
        const Colour one = i == 1 || count == 1 ? w.metal : w.gem;
        b.s.leaf(
            {foot, foot + way * 0.25f, foot + way * 0.60f - side * 0.05f, foot + way * 0.88f - side * 0.02f,
             foot + way * 0.98f + side * 0.03f},
            {0.012f, 0.105f, 0.135f, 0.085f, 0.006f}, {0, 0, 1},
            [=, trim = b.trim](float u, float v) {
                // Taking the absolute value of `across` slants the barbs the same way on both
                // sides, so they meet at the shaft in a V.
                const float across = std::cos(2 * pi * u), barb = std::sin(v * 90 + std::abs(across) * 24);
                if (std::abs(across) < 0.09f) return Finish{mixed(trim, {1, 1, 1}, 0.4f), 0.8f, 0, 0.010f};
                // An oval eye around v = 0.68, shown from rank 3: dark within 0.28, then trim out
                // to 0.62. The shaft is tested first and so runs through it.
                const float eye = std::hypot(across * 0.9f, (v - 0.68f) * 4);
                if (w.rank >= 3 && eye < 0.62f) return Finish{eye < 0.28f ? one * 0.3f : trim, 0.6f, 0.1f, 0.004f};
                return Finish{mixed(one, {1, 1, 1}, 0.25f * v) * (1 + 0.10f * barb), 0.35f, 0.10f,
                              0.003f + 0.003f * barb};
            },
            0.012f);
    }
    b.s.limb({{-0.17f, -0.52f, 0.02f}, {-0.11f, -0.38f, 0.02f}}, {0.035f, count > 1 ? 0.060f : 0.036f},
             rimmed(w.metal, b.trim, 0.4f));
    b.s.ball({-0.115f, -0.40f, 0.07f}, {0.035f, 0.035f, 0.030f}, plain(w.gem, 0.9f, 0.3f));
}

void makeSaddle(Bench& b) {
    const Ware& w = b.w;
    const Colour leather = w.cloth;
    b.s.shell(
        30, 70,
        [&](float u, float v) {  // a cloth over the back, the seat upon it
            // `a` runs from -1.55 to 1.55, almost a half circle over the back, and `out` lifts the
            // upper face off the lower.
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, out = u < 0.5f ? 0.012f : -0.012f, a = (v - 0.5f) * 3.1f;
            // Past 0.9 radians the last term pulls the cloth down, by 0.22 at its ends, so the
            // sides hang below the curve instead of stopping level with its centre.
            return Vec{0.34f * x, (0.24f + out) * std::cos(a) - 0.34f * std::max(0.f, std::abs(a) - 0.9f),
                       (0.30f + out) * std::sin(a)};
        },
        [=, trim = b.trim](float u, float v) {
            const float x = u < 0.5f ? 2 * u : 2 - 2 * u, edge = std::min({x, 1 - x, v, 1 - v});
            return edge < 0.06f ? Finish{trim, 0.6f, 0, 0.006f} : Finish{leather, 0.15f, 0, 0};
        });
    b.s.shell(
        20, 50,
        [&](float u, float v) {
            // The seat is a flattened ball; x runs along the horse, and its square raises both
            // ends from 0.27 to 0.43, which leaves the dip for the rider.
            const float a = 2 * pi * u, high = pi * (v - 0.5f), x = std::cos(high) * std::sin(a);
            return Vec{0.27f * x, 0.27f + 0.16f * x * x + 0.045f * std::sin(high),
                       0.16f * std::cos(high) * std::cos(a)};
        },
        rimmed(leather * 0.55f + Colour{0.08f, 0.04f, 0.02f}, b.trim, 0.2f));
    for (const float k : {-1.f, 1.f}) {
        // One upright board at either end; they start at 0.34, below the seat's surface there, so
        // no gap shows.
        b.s.leaf({{0.24f * k, 0.34f, 0}, {0.28f * k, 0.44f, 0}, {0.30f * k, 0.55f, 0}}, {0.13f, 0.115f, 0.03f},
                 {1, 0, 0}, rimmed(w.metal, b.trim, 0.3f), 0.028f);
        b.s.limb({{0.02f, 0.16f, 0.27f}, {0.02f, -0.12f, 0.36f}}, {0.014f, 0.014f}, plain(leather * 0.5f, 0.2f));
    }
    b.wheel({0.02f, -0.20f, 0.36f}, {0.075f, 0, 0}, {0, 0.085f, 0}, 0.016f, 0.022f, plain(w.metal, 0.9f));
    if (w.rank >= 3) b.setting({0.20f, 0.02f, 0.33f}, {0, 0, 1}, {0, 1, 0}, 0.050f, 1, w.gem, b.trim);
    b.s.turn({0, 1, 0}, 0.55f), b.s.turn({1, 0, 0}, 0.42f);
}

void makeHorseshoe(Bench& b) {
    const Ware& w = b.w;
    std::vector<Ring> rings;
    for (int i = 0; i <= 48; ++i) {
        // The arc covers 1.44 pi, about 259 degrees, centred on the top, so the opening is at the
        // bottom. The sine makes the shoe broadest at the toe, 0.105 against 0.085 at the heels.
        const float t = float(i) / 48, a = pi * (-0.22f + 1.44f * t);
        const Vec out{std::cos(a), std::sin(a), 0}, at{0.30f * out.x, 0.36f * out.y, 0};
        rings.push_back({at, out * (0.085f + 0.020f * std::sin(pi * t)), {0, 0, 0.045f}});
    }
    b.s.tube(
        rings,
        [=, trim = b.trim, metal = w.metal](float u, float v) {
            const float x = v * 8 - std::floor(v * 8) - 0.5f, across = std::cos(2 * pi * u);
            // A positive sine picks the front face, where a groove runs along the middle third
            // with eight dark nail holes. x is the distance from the centre of its eighth.
            if (std::sin(2 * pi * u) > 0 && std::abs(across) < 0.30f) {
                if (std::abs(x) < 0.16f) return Finish{metal * 0.25f, 0.4f, 0, 0};
                return Finish{trim, 0.88f, 0, 0.004f};
            }
            return Finish{metal, 0.9f, 0, 0.010f};
        },
        32);
    // These cover the two cut ends of the tube, which lie at about 0.231 to either side and -0.229
    // in height; move them if the arc changes.
    for (const float k : {-1.f, 1.f})
        b.s.ball({0.235f * k, -0.235f, 0.02f}, {0.085f, 0.06f, 0.06f}, plain(b.trim, 0.9f));
    if (w.rank >= 3) fan(b, {0, 0.32f, 0}, 2, 0.42f, 0.25f, 0.85f, plain(mixed(b.trim, {1, 1, 1}, 0.4f), 0.6f, 0.1f));
    if (w.rank >= 2) b.setting({0, 0.37f, 0.05f}, {0, 0, 1}, {0, 1, 0}, 0.060f, 5, w.gem, b.trim);
}

void makeReins(Bench& b) {
    const Ware& w = b.w;
    // One strap surface serves coils and loose ends: narrow bands of trim across it, and cloth
    // darkened where the cosine passes 0.8, which shades its edges.
    const Surface strap = [=, trim = b.trim, cloth = w.cloth](float u, float v) {
        return Finish{
            std::abs(std::sin(v * 70)) < 0.18f ? trim : cloth * (std::abs(std::cos(2 * pi * u)) > 0.8f ? 0.6f : 1.f),
            0.3f, 0, 0.002f};
    };
    // Three loops, smaller by 0.05 each time and set as much farther forward, so they lie as a
    // coil and not inside one another.
    for (int turn = 0; turn < 3; ++turn) {
        const float r = 0.34f - 0.05f * float(turn);
        b.wheel({0.02f * float(turn), 0.10f - 0.015f * float(turn), 0.05f * float(turn)}, {r, 0.03f * float(turn), 0},
                {0, 0.86f * r, 0}, 0.026f, 0.030f, strap);
    }
    b.s.limb({{-0.10f, -0.16f, 0.14f}, {-0.16f, -0.32f, 0.14f}, {-0.30f, -0.42f, 0.10f}}, {0.026f, 0.026f, 0.024f},
             strap);
    b.s.limb({{0.12f, -0.16f, 0.14f}, {0.16f, -0.32f, 0.14f}, {0.30f, -0.42f, 0.10f}}, {0.026f, 0.026f, 0.024f}, strap);
    for (const float k : {-1.f, 1.f})
        b.wheel({0.36f * k, -0.43f, 0.10f}, {0.075f, 0, 0}, {0, 0.075f, 0}, 0.018f, 0.020f, plain(w.metal, 0.9f));
    // The clasp lies before the straps, at z = 0.17 against 0.14, and hides where both loose ends
    // begin.
    b.s.limb({{-0.15f, -0.15f, 0.17f}, {0.15f, -0.15f, 0.17f}}, {0.050f, 0.050f}, rimmed(w.metal, b.trim, 0.3f));
    if (w.rank >= 2) b.setting({0, -0.15f, 0.23f}, {0, 0, 1}, {0, 1, 0}, 0.055f, 2, w.gem, b.trim);
}

void makeStirrup(Bench& b) {
    const Ware& w = b.w;
    b.wheel({0, -0.08f, 0}, {0.28f, 0, 0}, {0, 0.29f, 0}, 0.032f, 0.045f, ridged(w.metal, b.trim), -0.08f, 0.58f);
    b.box({0, -0.24f, 0}, {0.30f, 0, 0}, {0, 0.030f, 0}, {0, 0, 0.13f}, plain(b.trim, 0.9f), plain(w.metal, 0.88f));
    // Seven studs for grip, their centres at -0.205, just above the tread's top at -0.24 + 0.030 =
    // -0.21, so they are half sunk in it.
    for (int i = -3; i <= 3; ++i)
        b.s.ball({0.08f * float(i), -0.205f, 0.06f}, {0.022f, 0.016f, 0.022f}, plain(b.trim, 0.9f));
    b.s.leaf({{0, 0.24f, 0}, {0, 0.36f, 0}, {0, 0.52f, 0}}, {0.060f, 0.060f, 0.060f}, {0, 0, 1},
             rimmed(w.cloth, b.trim, 0.2f), 0.014f);
    // From rank 2 a head covers the joint where the strap, which starts at 0.24, meets the top of
    // the ring at 0.21.
    if (w.rank >= 2) beastHead(b.s, {0, 0.23f, 0.06f}, {0, 0, 1}, {0, 1, 0}, 0.095f, b.trim, w.gem, w.rank >= 4);
}

}  // namespace art
