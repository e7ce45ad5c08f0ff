// What one strikes with, and what one holds against it.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Regalia.h"
#include "art/sheets/wares/Bench.h"

namespace art {
namespace {

/// A plate with the same edge on both sides of its middle: `wide` gives half its width at a height from 0, its foot, to 1.
/// `surface` gets places from -1 to 1 across and from 0 to 1 up.
void plate(Bench& b, float high, const std::function<float(float)>& wide, float bulge,
           const std::function<Finish(float x, float y)>& surface) {
    // The sheet is folded along u: its first half crosses the front from x = -1 to 1, its second
    // comes back across the rear. Both formulas give 1 at u = 0.5, so the halves turn at the same
    // side.
    b.s.shell(
        70, 70,
        [=](float u, float v) {
            // With 0.96 instead of 1 the root is still 0.2 at x = 1 or -1, so the front keeps a
            // fifth of its bulge at the sides.
            const float x = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, far = wide(v),
                        round = std::sqrt(std::max(0.f, 1 - 0.96f * x * x));
            return Vec{
                x * far, high * (v - 0.5f),
                u < 0.5f ? bulge * round * (0.35f + 0.65f * std::sin(pi * std::clamp(v, 0.04f, 0.96f))) : -0.02f};
        },
        [=](float u, float v) {
            // `surface` is asked about the front alone, which keeps its x within -1 to 1; the rear
            // is the same dark brown for any caller.
            return u < 0.5f ? surface(4 * u - 1, v) : Finish{Colour{0.20f, 0.12f, 0.07f}, 0.2f};
        });
}

/// Through points (height, width), without corners.
float profile(const std::vector<std::pair<float, float>>& points, float at) {
    // The points must rise in height, and there must be at least one, as the end returns the last.
    // On the shield, 0.10 lies between heights 0.05 and 0.24, so width 0.41 is blended toward
    // 0.39.
    for (size_t i = 1; i < points.size(); ++i)
        if (at <= points[i].first) {
            const auto &from = points[i - 1], &to = points[i];
            return std::lerp(from.second, to.second, softly(from.first, to.first, at));
        }
    return points.back().second;
}

}  // namespace

void makeAxe(Bench& b) {  // a giant's: one broad blade of bronze that parted the sky from the earth
    const Ware& w = b.w;
    // `along` and `out` stand at right angles (-0.48 + 0.48 = 0), so `at` can place parts by
    // distance on the haft, to its side and before it. To change the slant, change both together.
    const Vec along = Vec{0.60f, 0.80f, 0}.unit(), out = Vec{-0.80f, 0.60f, 0}, front{0, 0, 1};
    const auto at = [&](float far, float aside, float near = 0) { return along * far + out * aside + front * near; };
    const Colour wood{0.34f, 0.17f, 0.08f}, bronze = mixed(w.metal, brass, 0.35f);
    b.s.limb({at(-0.50f, 0), at(-0.1f, 0), at(0.42f, 0)}, {0.040f, 0.036f, 0.036f},
             [=, cloth = w.cloth, trim = b.trim](float u, float v) {
                 if (v < 0.05f || v > 0.97f) return Finish{trim, 0.85f, 0, 0.01f};
                 if (v < 0.34f) {  // wound with cloth where hands hold it
                     // Adding one turn of u to the phase makes the stripes climb round the haft as
                     // a spiral, about nine windings between v = 0.05 and 0.34.
                     const float wind = std::sin(v * 190 + 2 * pi * u);
                     return Finish{cloth * (0.8f + 0.25f * wind), 0.15f, 0, 0.004f + 0.004f * wind};
                 }
                 return Finish{wood * (0.8f + 0.3f * std::sin(u * 30 + 6 * std::sin(v * 9))), 0.35f};
             });
    b.s.ball(at(-0.52f, 0), {0.055f, 0.055f, 0.055f}, plain(b.trim, 0.9f));
    // The cube holds the blade narrow near the haft and flares it late: 0.135 at t = 0, about 0.17
    // halfway, 0.435 at the edge.
    const auto half = [](float t) { return 0.135f + 0.30f * t * t * t; };  // the blade widens toward its edge
    b.s.shell(
        80, 80,
        [&](float u, float v) {
            // u is folded as in `plate`. Thickness falls from 0.059 at the haft to 0.004 at the
            // edge, and the last term of `far` bows that edge: it reaches 0.605 in the middle but
            // 0.52 at the horns.
            const float s = u < 0.5f ? 4 * u - 1 : 3 - 4 * u, thick = 0.055f * (1 - v) + 0.004f,
                        far = 0.02f + 0.50f * v + 0.085f * v * (1 - s * s);
            return at(0.17f + s * half(v), far,
                      (u < 0.5f ? thick : -thick) * std::sqrt(std::max(0.f, 1 - 0.9f * s * s * s * s)));
        },
        [=, trim = b.trim, gem = w.gem](float u, float v) {
            const float s = u < 0.5f ? 4 * u - 1 : 3 - 4 * u;
            // The tests go from the cutting edge inward and the first match wins, so the band at
            // 0.80 ends where the bright edge begins at 0.86.
            if (v > 0.86f)
                return Finish{mixed(bronze, {1, 0.96f, 0.84f}, 0.55f * softly(0.86f, 1, v)), 0.92f, 0, 0.002f};
            if (v > 0.80f) return Finish{trim, 0.85f, 0, 0.020f};
            if (std::abs(s) > 0.90f) return oldBronze(bronze, 1);
            // Multiplying by half(v) undoes the flare, so the face keeps its proportions as the
            // blade widens. y falls from 1 at v = 0.10 to -1 at v = 0.76, and the absolute value
            // of x gives two eyes for one formula.
            const float x = s * half(v) / 0.24f, y = 1 - 2 * (v - 0.10f) / 0.66f,
                        eye = std::hypot(std::abs(x) - 0.42f, y - 0.05f);
            if (eye < 0.11f) return Finish{gem, 0.8f, 0.45f, 0.02f};
            return oldBronze(bronze, std::abs(y) < 1 ? glutton(x, y) : 0.f);
        });
    b.s.limb({at(0.02f, 0), at(0.17f, 0), at(0.32f, 0)}, {0.066f, 0.070f, 0.066f}, [=, trim = b.trim](float, float v) {
        const bool ring = v < 0.16f || v > 0.84f || std::abs(v - 0.5f) < 0.08f;
        return ring ? Finish{trim, 0.88f, 0, 0.016f} : oldBronze(bronze, 0.6f);
    });
    b.box(at(0.17f, -0.13f), out * 0.085f, along * 0.070f, front * 0.040f, plain(bronze * 0.7f, 0.7f),
          plain(bronze, 0.8f));
    beastHead(b.s, at(0.17f, -0.01f, 0.085f), front, along, 0.070f, b.trim, w.gem, false);
    b.tassel(at(0.0f, -0.075f, 0.02f), 0.30f, w.gem);
}

void makeSpear(Bench& b) {  // its head burns
    const Ware& w = b.w;
    const Vec along = Vec{0.72f, 0.70f, 0}.unit(), out = Vec{-0.70f, 0.72f, 0}, front{0, 0, 1};
    const auto at = [&](float far, float aside, float near = 0) { return along * far + out * aside + front * near; };
    b.s.limb({at(-0.72f, 0), at(0.16f, 0)}, {0.030f, 0.030f}, [=, trim = b.trim](float, float v) {
        // The remainder is the distance to the nearest whole number, so rings fall at v = 0, 0.2,
        // 0.4 and so on to 1, the two at the ends cut in half.
        const bool ring = std::abs(std::remainder(v * 5, 1.f)) < 0.07f;
        return ring ? Finish{trim, 0.88f, 0, 0.01f} : Finish{Colour{0.42f, 0.05f, 0.03f}, 0.5f};
    });
    for (const float k : {-1.f, 1.f})
        for (int i = 0; i < 3; ++i) {  // flames of gold lick along the blade
            // Each pair starts 0.10 farther up, reaches 0.03 less to the side (0.17, 0.14, 0.11)
            // and takes more brass, so the flames close in as the blade narrows.
            const float far = 0.20f + 0.10f * float(i);
            b.s.leaf({at(far - 0.06f, 0.03f * k), at(far + 0.02f, (0.13f - 0.02f * float(i)) * k),
                      at(far + 0.16f, (0.17f - 0.03f * float(i)) * k)},
                     {0.035f, 0.045f, 0.003f}, front, plain(mixed(w.gem, brass, 0.35f + 0.2f * float(i)), 0.6f, 0.35f),
                     0.020f);
        }
    b.s.leaf(
        {at(0.16f, 0), at(0.30f, 0), at(0.44f, 0), at(0.74f, 0)}, {0.045f, 0.090f, 0.075f, 0.002f}, front,
        [=, trim = b.trim](float u, float) {
            // The cosine is the place across the blade. Near zero it marks the midrib; its sign
            // then whitens one half more than the other, which makes the blade look ridged.
            const float edge = std::cos(2 * pi * u);
            if (std::abs(edge) < 0.14f) return Finish{trim, 0.88f, 0, 0.012f};
            return Finish{mixed(w.metal, {1, 1, 1}, edge > 0 ? 0.45f : 0.05f), 0.9f, 0, 0.008f};
        },
        0.040f);
    b.s.limb({at(0.09f, 0), at(0.19f, 0)}, {0.048f, 0.055f}, plain(b.trim, 0.9f));
    for (int i = 0; i < 9; ++i) {  // a collar of horsehair
        const float a = 2 * pi * float(i) / 9;
        const Vec way = out * std::cos(a) + front * std::sin(a);
        // Nine strands leave the shaft 40 degrees apart. The last point also drops along the
        // world's y, not along the shaft, so the hair hangs down although the spear slants. The
        // sine varies the shade by a fixed rule, so a redraw gives the same hair.
        b.s.limb({at(0.09f, 0), at(0.04f, 0) + way * 0.09f, at(-0.10f, 0) + way * 0.10f - Vec{0, 0.06f, 0}},
                 {0.018f, 0.036f, 0.006f}, plain(w.gem * (0.7f + 0.3f * std::abs(std::sin(3.f * float(i)))), 0.15f));
    }
}

void makeCarver(Bench& b) {  // a clerk scrapes slips of bamboo with it: a ring at the end of its handle
    const Ware& w = b.w;
    const Vec along = Vec{0.70f, 0.72f, 0}.unit(), out = Vec{-0.72f, 0.70f, 0}, front{0, 0, 1};
    const auto at = [&](float far, float aside) { return along * far + out * aside; };
    b.s.leaf(
        {at(-0.06f, 0), at(0.25f, 0.01f), at(0.46f, 0.0f), at(0.60f, -0.065f)}, {0.058f, 0.070f, 0.066f, 0.004f}, front,
        [=](float u, float) {
            // The two sides of the blade differ: below -0.2 it is whitened as the cutting side,
            // above 0.6 it carries the back. The tip bends toward negative `out`.
            const float edge = std::cos(2 * pi * u);
            return Finish{mixed(w.metal, {1, 1, 1}, edge < -0.2f ? 0.5f : 0.f), 0.9f, 0, edge > 0.6f ? 0.012f : 0.f};
        },
        0.032f);
    b.s.limb({at(-0.34f, 0), at(-0.04f, 0)}, {0.042f, 0.050f}, [=, trim = b.trim](float u, float v) {
        if (v < 0.08f || v > 0.90f) return Finish{trim, 0.88f, 0, 0.012f};
        return Finish{w.cloth * (0.8f + 0.3f * std::sin(v * 60 + 2 * pi * u)), 0.2f, 0, 0.004f};
    });
    // The centre is set so that the ring meets the handle: -0.43 + 0.085 is -0.345, beside the
    // handle's end at -0.34. Moving one means moving the other.
    b.wheel(at(-0.43f, 0), along * 0.085f, out * 0.085f, 0.026f, 0.030f, plain(b.trim, 0.9f));
    b.tassel(at(-0.50f, 0) - Vec{0, 0.03f, 0}, 0.20f, w.gem);
}

void makeShield(Bench& b) {  // lacquered wood with shoulders and a waist, as soldiers carried it; a bull stares from it
    const Ware& w = b.w;
    const Colour ground = mixed(w.metal, w.cloth, 0.15f) * 1.35f, trim = mixed(b.trim, brass, 0.35f);
    const auto wide = [](float y) {
        return profile({{0, 0.31f},
                        {0.05f, 0.41f},
                        {0.24f, 0.39f},
                        {0.46f, 0.300f},
                        {0.62f, 0.36f},
                        {0.70f, 0.41f},
                        {0.76f, 0.39f},
                        {0.84f, 0.22f},
                        {0.94f, 0.190f},
                        {0.98f, 0.12f},
                        {1, 0.02f}},
                       y);
    };
    plate(b, 1.02f, wide, 0.16f, [=](float x, float y) {
        // `edge` is the nearer of the distances to the side and to foot or top, in the shield's
        // own units, so the bands keep their width where the outline narrows. At x = 0.9, y = 0.24
        // it is 0.1 * 0.39 = 0.039, inside the dark groove.
        const float edge = std::min((1 - std::abs(x)) * wide(y), std::min(y, 1.04f - y) * 1.02f);
        if (edge < 0.036f) return Finish{trim, 0.9f, 0, 0.022f};
        if (edge < 0.046f) return Finish{trim * 0.2f, 0.4f, 0, 0};
        if (edge > 0.070f && edge < 0.086f) return Finish{trim, 0.8f, 0, 0.010f};
        const float cloud = edge > 0.095f && y > 0.55f ? softly(0.30f, 0.55f, clouds(x * 0.5f + 0.5f, y, 2, 5)) : 0.f;
        return Finish{mixed(ground, trim, 0.85f * cloud), 0.35f + 0.3f * cloud, 0.04f, 0.006f * cloud};
    });
    const Vec face{0, -0.16f, 0.19f};
    beastHead(b.s, face, {0, 0, 1}, {0, 1, 0}, 0.200f + 0.006f * float(w.rank), trim, w.gem, false);
    const Colour horn = mixed({0.90f, 0.82f, 0.64f}, w.metal, 0.12f);
    for (const float k : {-1.f, 1.f}) {
        // Leaving the loop at k = -1 drops both horns; the head placed above stays for any school.
        if (w.school) break;  // a god's bears no bull
        b.s.limb({face + Vec{0.07f * k, 0.10f, 0.03f}, face + Vec{0.22f * k, 0.12f, 0.08f},
                  face + Vec{0.29f * k, 0.26f, 0.10f}, face + Vec{0.20f * k, 0.40f, 0.09f}},
                 {0.052f, 0.054f, 0.038f, 0.004f}, [=](float, float v) {
                     return v < 0.25f ? Finish{trim, 0.9f, 0, 0.006f}
                                      : Finish{mixed(horn, {0.20f, 0.12f, 0.07f}, softly(0.6f, 1, v)), 0.5f, 0, 0};
                 });
    }
    if (w.rank >= 3) b.setting({0, 0.34f, 0.10f}, {0, 0.2f, 1}, {0, 1, 0}, 0.050f, 1, w.gem, trim);
    if (w.rank >= 4)
        for (const float k : {-1.f, 1.f})
            b.setting({0.21f * k, 0.17f, 0.13f}, {0.3f * k, 0, 1}, {0, 1, 0}, 0.040f, 1, w.gem, trim);
    // The turn comes after the last part, because all positions above are given for a shield that
    // faces straight forward.
    b.s.turn({0, 1, 0}, 0.34f);
}

void makeWard(
    Bench& b) {  // as many stones as its tier; `school` cuts its outline as mirrors are cut: round, a begonia, a mallow
    const Ware& w = b.w;
    // The outer circle takes up to eight stones and the rest go within: 4 gives 4 and 0, 5 gives 4
    // and 1, 9 gives 8 and 1, 10 gives 8 and 2, 15 gives 8 and 7.
    const int stones = std::clamp(w.rank, 1, 15), inner = stones > 9 ? 1 + stones - 9 : stones > 4 ? 1 : 0;
    const auto outline = [form = w.school](float a) {
        if (form == 0) return 0.43f;
        // Four lobes at top, bottom and sides, a little taller than wide: radius 0.46 at the top,
        // 0.415 at the side, about 0.36 in the notches between. The absolute value is needed, as a
        // negative base under a broken power is not a number.
        if (form == 1)
            return (0.415f + 0.045f * std::abs(std::cos(a))) *
                   (0.80f + 0.20f * std::pow(std::abs(std::sin(2 * a + pi / 2)), 0.6f));
        return 0.455f * (0.86f + 0.14f * std::pow(std::abs(std::cos(4 * a)), 0.7f));
    };
    // Shell and stones both use this one surface, so the stones stay on the dome when the outline
    // or its height changes. The angle starts at the top.
    const auto at = [=](float a, float v) {
        const float r = outline(a) * v;
        return Vec{r * std::sin(a), r * std::cos(a), 0.16f * std::sqrt(std::max(0.f, 1 - 0.98f * v * v))};
    };
    b.s.shell(
        26, 120, [=](float u, float v) { return at(2 * pi * u, v); },
        [=, trim = b.trim](float u, float v) {
            if (v > 0.86f) return Finish{trim, 0.86f, 0, 0.022f};
            if (v > 0.82f) return Finish{trim * 0.25f, 0.5f, 0, 0};
            if (v > 0.40f && v < 0.45f) return Finish{trim, 0.86f, 0, 0.014f};
            if (v < 0.40f) return Finish{w.metal * 0.55f, 0.76f, 0, 0};
            const float mark = softly(0.3f, 0.6f, clouds(u, (v - 0.47f) / 0.33f, 12, 1));
            return Finish{mixed(w.metal * 0.7f, mixed(w.metal, trim, 0.5f), mark), 0.78f, 0, 0.014f * mark};
        });
    const auto stone = [&](float a, float v, float r) {
        b.setting(at(a, v) + Vec{0, 0, 0.012f}, {0.4f * std::sin(a) * v, 0.4f * std::cos(a) * v, 1}, {0, 1, 0}, r, 1,
                  w.gem, b.trim);
    };
    // A lone stone sits large in the middle. The count here is at least 1 for any tier, and below
    // the loop does not run when `inner` is 0, so neither divides by zero.
    for (int i = 0; i < stones - inner; ++i)
        stone(2 * pi * float(i) / float(stones - inner), stones < 2 ? 0 : 0.64f, stones < 2 ? 0.12f : 0.056f);
    for (int i = 0; i < inner; ++i)
        stone(2 * pi * float(i) / float(inner), inner < 2 ? 0 : 0.22f, inner < 2 ? 0.095f : 0.045f);
    // Two to four stones leave the middle bare, so a boss fills it.
    if (stones > 1 && !inner) b.s.ball(at(0, 0), {0.085f, 0.085f, 0.060f}, plain(b.trim, 0.86f));
    b.s.turn({0, 1, 0}, 0.32f);
}

}  // namespace art
