// What feasts and sales promise: wine, gold, scrolls, arms, and what shows them.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/studio/Props.h"

namespace art::studio {

Body wine(const Writing& label) {
    Body b;
    const Stuff glaze{{0.36f, 0.15f, 0.08f}, 0.10f};
    b.lathe(
        {}, {{0, 0}, {0.34f, 0}, {0.50f, 0.20f}, {0.58f, 0.52f}, {0.48f, 0.82f}, {0.26f, 0.94f}, {0.25f, 1.02f}},
        [=](float u, float v) {
            const float band = (v - 0.70f) / 0.08f;
            if (band > 0 && band < 1) return fret(u, band, 22) ? gold(0.9f, 0.3f) : glaze;
            const float x = 0.5f + 4.6f * std::remainder(u - 0.25f, 1.f), y = (v - 0.24f) / 0.42f;
            if (const float far = std::abs(x - 0.5f) + std::abs(y - 0.5f); far < 0.62f) {  // red paper on its corner
                if (far > 0.54f) return gold(0.95f, 0.3f);
                return label(0.5f + 1.5f * (0.5f - x), 0.5f + 1.5f * (y - 0.5f)) ? gold(1, 0.25f)
                                                                                 : Stuff{{0.82f, 0.05f, 0.04f}, 0.5f};
            }
            return v > 0.45f ? Stuff{mixed(glaze.colour, {0.62f, 0.30f, 0.12f}, 0.5f + 0.5f * std::sin(13 * u + 9 * v)),
                                     0.08f}
                             : glaze;
        });
    b.sheet(  // red cloth over its mouth, tied
        120, 18,
        [](float u, float v) {
            const float a = 2 * pi * u, fold = std::sin(13 * a) + 0.5f * std::sin(22 * a + 1);
            const float r = v < 0.5f ? 0.30f * std::sin(pi * v) : std::lerp(0.30f, 0.45f, std::pow(2 * v - 1, 0.8f));
            const float y = v < 0.5f ? 1.12f - 0.12f * std::pow(2 * v, 2.f) : 1.00f - 0.20f * (2 * v - 1);
            return Vec{r * (1 + 0.06f * fold * v) * std::cos(a), y, r * (1 + 0.06f * fold * v) * std::sin(a)};
        },
        all({{0.84f, 0.06f, 0.05f}, 0.45f, false, 0, 0, 0.2f}));
    b.lathe({0, 0.985f, 0}, {{0.29f, -0.02f}, {0.33f, 0}, {0.29f, 0.02f}}, all(gold()));
    return b;
}

Body wineCup() {
    Body b;
    b.lathe({},
            {{0, 0},
             {0.13f, 0},
             {0.09f, 0.05f},
             {0.08f, 0.12f},
             {0.20f, 0.20f},
             {0.25f, 0.38f},
             {0.235f, 0.38f},
             {0.18f, 0.30f},
             {0, 0.29f}},
            [](float u, float v) {
                if (v > 0.92f) return Stuff{{0.80f, 0.50f, 0.16f}, 0.03f};
                const float band = (v - 0.58f) / 0.10f;
                return band > 0 && band < 1 && !fret(u, band, 14) ? Stuff{{0.08f, 0.30f, 0.26f}, 0.2f} : gold(1, 0.15f);
            });
    return b;
}

Body abacus() {
    Body b;
    const Stuff wood{{0.40f, 0.15f, 0.07f}, 0.16f};
    constexpr float kWide = 1.0f, kHigh = 0.50f, kBar = 0.20f;
    for (const float k : {-1.f, 1.f}) {
        b.box({0, k * kHigh, 0}, {kWide, 0.05f, 0.075f}, 0.015f, all(wood));
        b.box({k * kWide, 0, 0}, {0.05f, kHigh + 0.05f, 0.08f}, 0.015f, all(wood));
        for (const float y : {-1.f, 1.f}) b.box({k * kWide, y * kHigh, 0}, {0.085f, 0.085f, 0.09f}, 0.02f, all(gold()));
    }
    b.box({0, kBar, 0}, {kWide, 0.028f, 0.06f}, 0.01f, all(wood));
    constexpr int kRods = 11;
    for (int i = 0; i < kRods; ++i) {
        const float x = kWide * 0.92f * (2 * (float(i) + 0.5f) / kRods - 1);
        b.tube(
            {{x, -kHigh, 0}, {x, kHigh, 0}}, [](float) { return 0.011f; }, all(gold(0.9f)), 8);
        const int up = int(6 * chance(i, 3)), five = int(3 * chance(i, 4));
        const auto bead = [&](float y) {
            b.lathe({x, y, 0}, {{0.012f, -0.046f}, {0.05f, -0.040f}, {0.078f, 0}, {0.05f, 0.040f}, {0.012f, 0.046f}},
                    all({{0.62f, 0.08f, 0.05f}, 0.06f}));
        };
        for (int k = 0; k < 5; ++k)
            bead(k < up ? kBar - 0.075f - 0.095f * float(k) : -kHigh + 0.095f + 0.095f * float(4 - k));
        for (int k = 0; k < 2; ++k)
            bead(k < five ? kBar + 0.075f + 0.095f * float(k) : kHigh - 0.095f - 0.095f * float(1 - k));
    }
    return b;
}

Body treasureBowl() {
    Body b;
    b.lathe({},
            {{0.30f, 0},
             {0.42f, 0},
             {0.40f, 0.10f},
             {0.62f, 0.24f},
             {0.86f, 0.46f},
             {0.90f, 0.62f},
             {0.98f, 0.66f},
             {0.98f, 0.71f},
             {0.88f, 0.70f},
             {0.80f, 0.52f},
             {0, 0.44f}},
            [](float u, float v) {
                const float band = (v - 0.36f) / 0.13f, lotus = (v - 0.20f) / 0.14f;
                if (band > 0 && band < 1) {
                    Stuff s = fret(u, band, 26) ? gold(1, 0.16f) : Stuff{{0.50f, 0.05f, 0.04f}, 0.2f};
                    return s.height = s.metal ? 0.012f : 0, s;
                }
                if (lotus > 0 && lotus < 1) {  // petals hold it
                    const float x = std::remainder(u * 16, 1.f) * 2, edge = std::sqrt(std::max(0.f, 1 - x * x));
                    return lotus < edge - 0.14f ? Stuff{{0.70f, 0.08f, 0.05f}, 0.12f} : gold(1, 0.18f);
                }
                return gold(0.94f, 0.20f);
            });
    for (const float k : {-1.f, 1.f})
        b.tube(
            {{0.92f * k, 0.60f, -0.16f},
             {1.10f * k, 0.66f, -0.13f},
             {1.16f * k, 0.70f, 0},
             {1.10f * k, 0.66f, 0.13f},
             {0.92f * k, 0.60f, 0.16f}},
            [](float) { return 0.040f; }, all(gold()));
    return b;
}

static Colour parchment(float u, float v) {
    const float edge = std::min({u, 1 - u, v, 1 - v});
    return mixed({0.52f, 0.34f, 0.16f}, {0.93f, 0.80f, 0.55f},
                 std::clamp(6 * edge + 0.4f + 0.5f * layeredNoise(4 * u, 4 * v, 4, 71), 0.f, 1.f));
}

Body openScroll(const Picture& ink) {
    constexpr float kFlat = 0.72f;  // as much of its width
    Body b;
    b.sheet(
        90, 20,
        [](float u, float v) {  // its ends roll up
            const float x = 2 * u - 1, over = std::max(0.f, std::abs(x) - kFlat) / (1 - kFlat), turn = 4.4f * over;
            const float side = std::copysign(1.f, x);
            return Vec{over > 0 ? side * (0.80f + 0.10f * std::sin(turn)) : 1.11f * x,
                       0.02f + 0.10f * (1 - std::cos(turn)), 0.62f * (2 * v - 1)};
        },
        [ink](float u, float v) {
            const Colour paper = parchment(u, v);
            const int x = int(std::floor((0.5f + (u - 0.5f) / kFlat) * float(ink.w))), y = int(v * float(ink.h));
            if (x < 0 || x >= ink.w || y < 0 || y >= ink.h) return Stuff{paper, 0.7f};
            const Pixel p = ink.at(x, y);
            const Colour stroke{float(p.r) / 255, float(p.g) / 255, float(p.b) / 255};
            return Stuff{mixed(paper, stroke, float(p.a) / 255), 0.7f};
        });
    return b;
}

Body key() {
    Body b;
    std::vector<Vec> bow;
    for (int i = 0; i <= 12; ++i) {
        const float a = 2 * pi * float(i) / 12;
        bow.push_back({0.22f * std::cos(a) * (1 + 0.16f * std::cos(4 * a)), 0.05f,
                       0.22f * std::sin(a) * (1 + 0.16f * std::cos(4 * a))});
    }
    b.tube(
        bow, [](float) { return 0.045f; }, all(gold()));
    b.tube(
        {{0.24f, 0.05f, 0}, {0.60f, 0.05f, 0}, {1.0f, 0.05f, 0}}, [](float) { return 0.040f; }, all(gold()));
    for (const float x : {0.80f, 0.93f}) b.box({x, 0.05f, 0.11f}, {0.035f, 0.03f, 0.10f}, 0.01f, all(gold()));
    return b;
}

Body notice(const Writing& letter) {
    Body b;
    for (const float y : {0.06f, 1.16f}) {
        b.tube(
            {{-0.50f, y, 0}, {0.50f, y, 0}}, [](float) { return 0.052f; }, all({{0.36f, 0.13f, 0.06f}, 0.15f}));
        for (const float k : {-1.f, 1.f}) b.ball({0.53f * k, y, 0}, {0.06f, 0.075f, 0.075f}, all(gold()));
    }
    b.sheet(
        40, 40,
        [](float u, float v) {
            return Vec{0.84f * (u - 0.5f), 0.06f + 1.1f * v, 0.035f + 0.03f * std::sin(pi * v)};
        },
        [=](float u, float v) {
            const float edge = std::min({u, 1 - u, v, 1 - v});
            if (edge < 0.05f) return Stuff{{0.70f, 0.10f, 0.06f}, 0.5f};
            if (u > 0.70f && u < 0.88f && v > 0.10f && v < 0.24f) return Stuff{{0.78f, 0.06f, 0.04f}, 0.6f};  // a seal
            return letter(0.5f + (u - 0.5f) / 0.78f, 0.5f + (v - 0.56f) / 0.62f) ? Stuff{{0.10f, 0.05f, 0.04f}, 0.6f}
                                                                                 : Stuff{parchment(u, v), 0.7f};
        });
    return b;
}

Body sword() {
    Body b;
    b.sheet(
        40, 50,
        [](float u, float v) {
            const float across = std::abs(std::remainder(4 * u, 4.f)) - 1, wide = 0.062f * std::min(1.f, 9 * v);
            return Vec{across * wide, 1.15f * v,
                       (u < 0.5f ? 1.f : -1.f) * 0.020f * (1 - std::abs(across)) * std::min(1.f, 9 * v)};
        },
        [](float, float v) {
            return Stuff{{0.86f, 0.90f, 0.96f}, 0.10f + 0.1f * v, true};
        });
    b.tube(
        {{-0.19f, 1.13f, 0}, {-0.08f, 1.17f, 0}, {0.08f, 1.17f, 0}, {0.19f, 1.13f, 0}}, [](float) { return 0.042f; },
        all(gold()));
    b.tube(
        {{0, 1.17f, 0}, {0, 1.48f, 0}}, [](float) { return 0.036f; },
        [](float u, float v) {
            return std::abs(std::remainder(9 * v + u, 1.f)) < 0.16f ? gold() : Stuff{{0.50f, 0.05f, 0.05f}, 0.4f};
        });
    b.ball({0, 1.52f, 0}, {0.065f, 0.055f, 0.05f}, all(gold()));
    b.tube(
        {{0, 1.54f, 0.02f}, {0.10f, 1.50f, 0.06f}, {0.14f, 1.30f, 0.07f}, {0.15f, 1.08f, 0.07f}},
        [](float v) { return 0.010f + 0.034f * v; }, all({{0.86f, 0.06f, 0.05f}, 0.5f}));
    return b;
}

Body moneyTree(bool ripe) {
    Body b;
    const Stuff old{{0.36f, 0.26f, 0.15f}, 0.34f, true};
    const Skin bronze = [=](float u, float v) {  // greenish where no hand rubs it
        const float green = std::clamp(0.4f + 1.2f * layeredNoise(5 * u, 9 * v, 3, 311), 0.f, 1.f);
        return Stuff{mixed(old.colour, {0.20f, 0.30f, 0.22f}, 0.75f * green * green), 0.34f + 0.2f * green, true};
    };
    const std::vector<Vec> trunk = {{0, 0.1f, 0}, {0.04f, 0.8f, 0.02f}, {-0.03f, 1.6f, 0}, {0, 2.5f, 0}};
    b.lathe({}, {{0, 0}, {0.52f, 0}, {0.50f, 0.06f}, {0.34f, 0.12f}, {0.24f, 0.26f}, {0.10f, 0.34f}}, bronze);
    b.tube(
        trunk, [](float v) { return 0.085f - 0.05f * v; }, bronze);
    Body money = coin();
    for (int tier = 0; tier < 5; ++tier) {
        static constexpr float kReach[] = {0.86f, 1.12f, 1.10f, 0.92f, 0.60f};  // a round crown
        const float up = 0.36f + 0.145f * float(tier), reach = kReach[tier];
        const int arms = 7 - tier / 2;
        for (int i = 0; i < arms; ++i) {
            const float turn = 2 * pi * (float(i) + 0.5f * float(tier % 2)) / float(arms) + 0.3f, x = std::cos(turn),
                        z = std::sin(turn);
            const Vec root = curveAt(trunk, up);
            const auto at = [&](float far, float high) {
                return root + Vec{x * far * reach, high * (0.7f + 0.3f * reach), z * far * reach};
            };
            const std::vector<Vec> way = {at(0, 0),         at(0.30f, 0.24f), at(0.68f, 0.30f),
                                          at(0.96f, 0.12f), at(1, -0.04f),    at(0.92f, -0.05f)};
            b.tube(
                way, [](float v) { return 0.030f * (1 - 0.6f * v); }, bronze, 10);
            const int coins = 5 - tier / 2;
            for (int k = 0; k < coins; ++k) {
                if (!ripe && chance(17 * tier + i, k + 3) < 0.35f) continue;  // shaken off
                const Vec twig = curveAt(way, 0.30f + 0.66f * float(k) / float(coins - 1));
                const float size = ripe ? 0.34f : 0.28f;
                b.add(money, Place::of(twig - Vec{0, 0.36f * size + 0.02f, 0}, size, 1.4f * (chance(i, k) - 0.5f),
                                       pi / 2, 0.3f * (chance(k, i) - 0.5f)));
            }
        }
    }
    // a phoenix on its top
    const Skin bird = all(gold(1, 0.16f));
    b.ball({0, 2.60f, 0}, {0.13f, 0.08f, 0.07f}, bird);
    b.tube(
        {{0.08f, 2.63f, 0}, {0.16f, 2.72f, 0}, {0.15f, 2.81f, 0}, {0.23f, 2.81f, 0}},
        [](float v) { return 0.040f * (1 - 0.8f * v) + 0.004f; }, bird);
    for (int i = 0; i < 5; ++i) {  // its tail, an eye on each feather
        const float up = 0.06f * float(i) - 0.06f, aside = 0.10f * float(i % 3 - 1);
        const Vec end{-0.52f + 0.05f * float(i), 2.62f + 2.2f * up, aside};
        b.tube(
            {{-0.08f, 2.62f, 0}, {-0.26f, 2.70f + up, 0.5f * aside}, end}, [](float) { return 0.014f; }, bird, 8);
        b.ball(end, {0.045f, 0.030f, 0.030f}, i % 2 ? bird : all({{0.16f, 0.46f, 0.36f}, 0.2f}));
    }
    return b;
}

Body steps() {
    Body b;
    for (int i = 0; i < 3; ++i) {
        const float x = -0.78f + 0.74f * float(i), high = 0.16f + 0.24f * float(i), r = 0.12f + 0.055f * float(i);
        b.lathe(
            {x, 0, 0},
            {{0.36f, 0},
             {0.36f, 0.05f},
             {0.30f, 0.07f},
             {0.30f, high - 0.07f},
             {0.36f, high - 0.05f},
             {0.36f, high},
             {0, high}},
            [=](float u, float v) {
                const float part = v * 6;
                if (part > 2 && part < 3)
                    return clouds(u, part - 2, 8, 1.f + float(i)) > 0.5f ? gold(0.95f, 0.2f)
                                                                         : Stuff{{0.30f, 0.10f, 0.46f}, 0.12f};
                return part > 5 ? Stuff{{0.40f, 0.14f, 0.58f}, 0.10f} : gold(0.95f, 0.2f);
            },
            false);
        b.lathe({x, high, 0}, {{0.10f, 0}, {0.16f, 0.05f}, {0.11f, 0.07f}}, all(gold()));
        b.ball({x, high + 0.05f + r, 0}, {r, r, r}, [=](float u, float v) {
            const float swirl = 0.5f + 0.5f * std::sin(14 * v + 6 * std::sin(2 * pi * u));
            return Stuff{mixed({0.62f, 0.26f, 1}, {1, 0.84f, 1}, swirl), 0.04f, false, 0.35f + 0.45f * float(i)};
        });
    }
    return b;
}

Body plinth() {
    Body b;
    b.lathe(
        {},
        {{0, 0.26f},
         {0.76f, 0.26f},
         {0.80f, 0.24f},
         {0.80f, 0.20f},
         {0.74f, 0.18f},
         {0.74f, 0.07f},
         {0.84f, 0.05f},
         {0.84f, 0},
         {0, 0}},
        [](float u, float v) {
            const float band = (v - 0.50f) / 0.125f;
            if (band > 0 && band < 1) return fret(u, band, 30) ? gold(0.95f, 0.2f) : kRedLacquer;
            return v < 0.125f ? Stuff{{0.50f, 0.04f, 0.04f}, 0.10f} : gold(0.95f, 0.22f);
        },
        false);
    return b;
}

}  // namespace art::studio
