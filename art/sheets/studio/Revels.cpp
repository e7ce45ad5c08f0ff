// What fairs bring onto the table and into the sky.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/studio/Props.h"

namespace art::studio {

Body cauldron(Colour metal) {
    Body b;
    const Stuff bronze = {{0.86f * metal.r, 0.75f * metal.g, 0.80f * metal.b}, 0.28f, true}, bright{metal, 0.18f, true};
    // the cauldron
    b.lathe({},
            {{0.02f, 0.30f},
             {0.24f, 0.31f},
             {0.42f, 0.38f},
             {0.52f, 0.54f},
             {0.50f, 0.72f},
             {0.47f, 0.80f},
             {0.50f, 0.85f},
             {0.56f, 0.87f},
             {0.56f, 0.91f},
             {0.50f, 0.92f},
             {0.46f, 0.88f},
             {0.45f, 0.74f}},
            [=](float u, float v) {
                const float band = (v - 0.36f) / 0.16f;
                Stuff s = v > 0.62f ? bright : bronze;
                if (band > 0 && band < 1) {
                    const bool on = fret(u, band, 18);
                    s = on ? bright : Stuff{{0.30f, 0.18f, 0.10f}, 0.4f, true};
                    s.height = on ? 0.012f : 0;
                }
                return s;
            });
    for (int i = 0; i < 3; ++i) {
        const float a = pi * (0.5f + 2.f * float(i) / 3) + 0.3f;
        const Vec out{std::cos(a), 0, std::sin(a)};
        b.tube(
            {out * 0.34f + Vec{0, 0.42f, 0}, out * 0.45f + Vec{0, 0.28f, 0}, out * 0.42f + Vec{0, 0.12f, 0},
             out * 0.48f + Vec{0, 0, 0}},
            [](float v) { return 0.115f - 0.05f * std::sin(pi * v); }, all(bronze));
    }
    for (const float k : {-1.f, 1.f})
        b.tube(
            {{0.50f * k, 0.86f, -0.15f},
             {0.60f * k, 1.08f, -0.14f},
             {0.63f * k, 1.17f, 0},
             {0.60f * k, 1.08f, 0.14f},
             {0.50f * k, 0.86f, 0.15f}},
            [](float) { return 0.042f; }, all(bright));
    return b;
}

Body feast() {
    const Stuff bright = gold(1, 0.18f);
    Body b = cauldron(bright.colour);
    b.lathe({0, 0.80f, 0}, {{0, 0.02f}, {0.25f, 0.015f}, {0.46f, 0}}, [](float u, float v) {
        const float oil = std::sin(31 * u + 9 * v) * std::sin(23 * v * v);
        return Stuff{mixed({0.82f, 0.24f, 0.05f}, {0.98f, 0.56f, 0.12f}, 0.5f + 0.5f * oil), 0.04f};
    });
    for (int i = 0; i < 34; ++i) {  // what swims in it
        const float turn = 2 * pi * chance(i, 1), far = 0.40f * std::sqrt(chance(i, 2)),
                    r = 0.05f + 0.035f * chance(i, 3);
        const Vec at{far * std::cos(turn), 0.825f, far * std::sin(turn)};
        static const Colour kinds[] = {{0.98f, 0.92f, 0.80f},
                                       {0.62f, 0.26f, 0.12f},
                                       {0.26f, 0.62f, 0.16f},
                                       {0.86f, 0.10f, 0.06f},
                                       {0.96f, 0.66f, 0.20f}};
        const int kind = i % 5;
        b.ball(at,
               kind == 2   ? Vec{r * 1.3f, 0.016f, r * 0.5f}
               : kind == 1 ? Vec{r * 1.3f, r * 0.75f, r * 0.9f}
                           : Vec{r, r, r},
               all({kinds[kind], 0.18f, false, 0, 0, 0.2f}));
    }
    // dishes around it
    const auto dish = [&](Vec at, float size, const Colour& glaze) {
        Body d;
        d.lathe({},
                {{0, 0.03f},
                 {0.22f, 0.02f},
                 {0.30f, 0},
                 {0.32f, 0.02f},
                 {0.44f, 0.10f},
                 {0.50f, 0.14f},
                 {0.48f, 0.15f},
                 {0.36f, 0.08f},
                 {0, 0.06f}},
                [=](float u, float v) {
                    const float rim = (v - 0.62f) / 0.16f;
                    return rim > 0 && rim < 1 && fret(u, rim, 20) ? Stuff{{0.16f, 0.28f, 0.62f}, 0.06f}
                                                                  : Stuff{glaze, 0.06f};
                });
        b.add(d, Place::of(at, size));
    };
    const Colour white{0.95f, 0.94f, 0.90f};
    const auto bun = [&](Vec at, float r) {
        b.sheet(
            40, 18,
            [=](float u, float v) {
                const float fold = 1 + 0.05f * v * std::sin(2 * pi * 12 * u + 3 * v),
                            far = r * std::cos(pi / 2 * std::pow(v, 1.6f)) * fold;
                return at +
                       Vec{far * std::cos(2 * pi * u), r * 0.92f * std::sin(pi / 2 * v), far * std::sin(2 * pi * u)};
            },
            [](float, float v) {
                return Stuff{mixed({0.98f, 0.94f, 0.86f}, {1, 0.90f, 0.80f}, v), 0.5f, false, 0, 0, 0.3f};
            });
    };
    dish({-1.02f, 0, 0.25f}, 0.92f, white);
    for (int i = 0; i < 6; ++i)
        bun({-1.02f + 0.22f * std::cos(float(i) * 2 * pi / 6), 0.07f, 0.25f + 0.22f * std::sin(float(i) * 2 * pi / 6)},
            0.135f);
    bun({-1.02f, 0.20f, 0.25f}, 0.14f);
    // a roast duck
    dish({1.08f, 0, 0.20f}, 1.12f, white);
    const Skin roast = [](float u, float v) {
        return Stuff{mixed({0.72f, 0.24f, 0.06f}, {0.94f, 0.50f, 0.14f}, 0.5f + 0.5f * std::sin(9 * u + 5 * v)), 0.10f};
    };
    b.ball({1.05f, 0.24f, 0.18f}, {0.36f, 0.19f, 0.23f}, roast);
    b.ball({0.86f, 0.30f, 0.20f}, {0.17f, 0.14f, 0.17f}, roast);
    for (const float k : {-1.f, 1.f}) {
        b.tube(
            {{1.16f, 0.24f, 0.18f + 0.18f * k}, {1.34f, 0.30f, 0.18f + 0.20f * k}, {1.50f, 0.37f, 0.18f + 0.14f * k}},
            [](float v) { return 0.10f * (1 - v) + 0.026f; }, roast);
        b.ball({1.52f, 0.38f, 0.18f + 0.135f * k}, {0.04f, 0.035f, 0.035f}, all({white, 0.4f}));
        b.ball({0.96f, 0.26f, 0.18f + 0.22f * k}, {0.17f, 0.07f, 0.05f}, roast);
    }
    for (int i = 0; i < 12; ++i) {
        const float a = 2 * pi * float(i) / 12;
        b.ball({1.08f + 0.44f * std::cos(a), 0.13f, 0.20f + 0.44f * std::sin(a)}, {0.075f, 0.03f, 0.05f},
               all({i % 3 ? Colour{0.30f, 0.62f, 0.18f} : Colour{0.90f, 0.16f, 0.10f}, 0.2f}));
    }
    // peaches behind, wine before it
    dish({-0.78f, 0, -0.55f}, 0.9f, white);
    for (int i = 0; i < 5; ++i) {
        const float a = 2 * pi * float(i) / 4;
        const Vec at = i == 4 ? Vec{-0.78f, 0.38f, -0.55f}
                              : Vec{-0.78f + 0.17f * std::cos(a), 0.19f, -0.55f + 0.17f * std::sin(a)};
        b.ball(at, {0.15f, 0.155f, 0.15f}, [](float u, float v) {
            return Stuff{mixed({0.98f, 0.80f, 0.46f}, {0.94f, 0.28f, 0.30f},
                               std::clamp(v + 0.3f * std::sin(2 * pi * u), 0.f, 1.f)),
                         0.4f,
                         false,
                         0,
                         0,
                         0.2f};
        });
    }
    for (const Vec at : {Vec{-0.42f, 0, 0.78f}, Vec{0.45f, 0, 0.80f}})
        b.lathe(at,
                {{0, 0},
                 {0.10f, 0},
                 {0.05f, 0.05f},
                 {0.04f, 0.10f},
                 {0.11f, 0.15f},
                 {0.15f, 0.26f},
                 {0.14f, 0.26f},
                 {0.10f, 0.17f},
                 {0, 0.16f}},
                all(bright));
    return b;
}

Body hareLantern() {
    Body b;
    const auto paper = [](float glow) {
        return [=](float u, float v) {  // light shows between its ribs
            const float rib = std::min(std::abs(std::remainder(u * 14, 1.f)), std::abs(std::remainder(v * 7, 1.f)));
            const bool wire = rib < 0.035f;
            return Stuff{wire ? Colour{0.86f, 0.48f, 0.22f} : Colour{1.0f, 0.80f, 0.54f}, 0.9f, false,
                         wire ? 0.10f : glow * (0.45f + 0.45f * std::sin(pi * v))};
        };
    };
    const Stuff red{{0.86f, 0.08f, 0.07f}, 0.25f};
    b.ball({0, 0.58f, 0}, {0.62f, 0.42f, 0.38f}, paper(0.95f));
    b.ball({0.62f, 0.86f, 0}, {0.31f, 0.27f, 0.26f}, paper(1.1f));
    b.ball({-0.64f, 0.66f, 0}, {0.15f, 0.15f, 0.15f}, paper(0.8f));
    for (const float k : {-1.f, 1.f}) {
        b.sheet(
            22, 26,
            [=](float u, float v) {  // ears, laid back a little
                const float half = 0.105f *
                                   std::pow(std::max(0.f, std::sin(pi * std::min(0.995f, 0.12f + 0.88f * v))), 0.7f),
                            a = 2 * pi * u;
                return Vec{0.55f - 0.42f * v + half * std::cos(a), 1.06f + 0.66f * v - 0.10f * v * v,
                           k * (0.11f + 0.12f * v) + 0.4f * half * std::sin(a)};
            },
            [=](float u, float v) {
                return std::abs(u - 0.02f) < 0.16f || u > 0.86f
                           ? Stuff{{1, 0.52f, 0.52f}, 0.8f, false, 0.5f}
                           : Stuff{{1, 0.82f, 0.58f}, 0.9f, false, 0.7f - 0.2f * v};
            });
        b.ball({0.76f, 0.92f, 0.205f * k}, {0.052f, 0.060f, 0.035f}, all({{0.75f, 0.02f, 0.02f}, 0.03f, false, 0.3f}));
        b.ball({0.70f, 0.79f, 0.235f * k}, {0.065f, 0.045f, 0.03f}, all({{1, 0.48f, 0.44f}, 0.8f, false, 0.5f}));
        for (const float x : {-0.36f, 0.40f}) {
            Body wheel;
            wheel.sheet(
                40, 14,
                [](float u, float v) {
                    const float a = 2 * pi * u, c = 2 * pi * v;
                    return Vec{(0.15f + 0.03f * std::cos(c)) * std::cos(a), (0.15f + 0.03f * std::cos(c)) * std::sin(a),
                               0.03f * std::sin(c)};
                },
                all(red));
            for (int i = 0; i < 3; ++i)
                wheel.tube(
                    {{0.15f * std::cos(float(i) * pi / 3), 0.15f * std::sin(float(i) * pi / 3), 0},
                     {-0.15f * std::cos(float(i) * pi / 3), -0.15f * std::sin(float(i) * pi / 3), 0}},
                    [](float) { return 0.016f; }, all(gold()), 8);
            wheel.ball({}, {0.045f, 0.045f, 0.045f}, all(gold()));
            b.add(wheel, Place{{x, 0.18f, 0.34f * k}});
        }
    }
    b.ball({0.92f, 0.86f, 0}, {0.035f, 0.03f, 0.04f}, all({{0.95f, 0.35f, 0.36f}, 0.4f}));
    b.box({0.02f, 0.20f, 0}, {0.56f, 0.035f, 0.26f}, 0.02f, all(red));
    // a ribbon around its neck
    b.sheet(
        60, 8,
        [](float u, float v) {
            const float a = 2 * pi * u, r = 0.275f + 0.03f * std::sin(pi * v);
            return Vec{0.40f + 0.08f * (v - 0.5f) + 0.13f * std::sin(a), 0.80f + r * std::sin(a),
                       r * 0.92f * std::cos(a)};
        },
        all(red));
    b.ball({0.56f, 0.60f, 0.12f}, {0.06f, 0.06f, 0.06f}, all(gold()));
    return b;
}

}  // namespace art::studio
