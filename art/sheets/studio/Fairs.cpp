// What stands and hangs where a whole city keeps a feast: its gate, its drum, its lanterns.
#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/figures/model/Cloth.h"
#include "art/sheets/studio/Props.h"

namespace art::studio {
namespace {

/// It sags between its ridge and its eaves, and its corners rise. Half as wide and deep as told, the ridge by `ridge`.
void roof(Body& b, Vec at, Vec half, float ridge, Colour glaze) {
    for (int side = 0; side < 4; ++side) {
        const float broad = side < 2 ? half.x : half.z;
        b.sheet(
            40, 14,
            [=](float u, float v) {
                const float t = 2 * u - 1, x = std::lerp(half.x, ridge, v), z = std::lerp(half.z, 0.f, v),
                            y = half.y * std::pow(v, 1.6f) + 0.13f * std::pow(std::abs(t), 6.f) * std::pow(1 - v, 3.f);
                const Vec p = side == 0   ? Vec{t * x, y, z}
                              : side == 1 ? Vec{-t * x, y, -z}
                              : side == 2 ? Vec{x, y, -t * z}
                                          : Vec{-x, y, t * z};
                return at + p;
            },
            [=](float u, float v) {
                if (v < 0.10f) return gold(0.9f, 0.3f);
                const float row = std::abs(std::sin(pi * (2 * u - 1) * std::lerp(broad, 0.6f * broad, v) * 15));
                return Stuff{glaze * (0.45f + 0.55f * row), 0.22f};
            });
    }
    b.tube(
        {at + Vec{-ridge - 0.05f, half.y + 0.07f, 0}, at + Vec{-0.8f * ridge, half.y + 0.01f, 0},
         at + Vec{0.8f * ridge, half.y + 0.01f, 0}, at + Vec{ridge + 0.05f, half.y + 0.07f, 0}},
        [](float) { return 0.026f; }, all(gold(0.95f, 0.25f)), 10);
}

/// Red pillars, and windows with light behind their lattice.
Skin hall(int bays) {
    return [=](float u, float v) {
        const float bay = u * float(bays), in = bay - std::floor(bay), pillar = std::min(in, 1 - in);
        if (v > 0.86f) return gold(0.85f, 0.3f);
        if (pillar < 0.10f || v < 0.10f) return kRedLacquer;
        const bool lattice =
            std::abs(std::remainder(in * 7, 1.f)) < 0.10f || std::abs(std::remainder(v * 5, 1.f)) < 0.09f;
        return lattice ? Stuff{{0.34f, 0.09f, 0.05f}, 0.4f} : Stuff{{1, 0.74f, 0.36f}, 0.8f, false, 1.5f};
    };
}

/// Paper windows seen from afar, somebody at home behind most of them.
Skin homes(int bays, int seed) {
    return [=](float u, float v) {
        const float bay = u * float(bays), in = bay - std::floor(bay), pillar = std::min(in, 1 - in);
        if (v > 0.84f) return Stuff{{0.16f, 0.26f, 0.24f}, 0.5f};
        if (pillar < 0.13f || v < 0.14f) return Stuff{kRedLacquer.colour * 0.7f, 0.3f};
        const float light =
            0.16f + 1.1f * std::pow(chance(int(bay), seed), 0.7f) * (1.15f - 0.8f * std::abs(v - 0.45f));
        return Stuff{{1, 0.56f, 0.20f}, 0.8f, false, light};
    };
}

}  // namespace

Body cityGate(float wide, const Writing& name) {
    Body b;
    constexpr float kArch = 0.30f, kSpring = 0.30f, kWall = 0.84f, kDeep = 0.30f;
    const auto bricks = [](float columns, float rows) {
        return [=](float u, float v) {
            const float row = std::floor(v * rows), x = u * columns + 0.5f * std::fmod(row, 2.f);
            const bool joint =
                std::abs(std::remainder(x, 1.f)) < 0.04f || std::abs(std::remainder(v * rows, 1.f)) < 0.10f;
            const float worn = 0.86f + 0.22f * chance(int(std::floor(x)) + 90 * int(row), 5);
            return Stuff{Colour{0.50f, 0.45f, 0.44f} * (joint ? 0.78f : worn), 0.85f};
        };
    };
    const float side = (wide - kArch) / 2;
    for (const float k : {-1.f, 1.f}) {
        b.box({k * (kArch + side), kWall / 2, 0}, {side, kWall / 2, kDeep}, 0.012f, bricks(side * 19, 21));
        b.box({k * (kArch + 0.05f), 0.28f, kDeep + 0.16f}, {0.016f, 0.27f, 0.17f}, 0.008f, [](float u, float v) {
            // a leaf of the gate, open: red with golden studs
            const float x = std::remainder(u * 5, 1.f), y = std::remainder(v * 7, 1.f);
            return x * x + y * y < 0.075f ? gold() : kRedLacquer;
        });
    }
    const auto arch = [=](float x) { return kSpring + kArch * std::sqrt(std::max(0.f, 1 - x * x / (kArch * kArch))); };
    b.sheet(  // what of the wall is over the way
        40, 8,
        [=](float u, float v) {
            const float x = kArch * 1.001f * (2 * u - 1);
            return Vec{x, std::lerp(arch(x), kWall, v), kDeep};
        },
        bricks(11, 7));
    b.tube(  // a golden rim around it
        {{-kArch, 0, kDeep},
         {-kArch, kSpring, kDeep},
         {-0.71f * kArch, arch(0.71f * kArch), kDeep},
         {0, arch(0), kDeep},
         {0.71f * kArch, arch(0.71f * kArch), kDeep},
         {kArch, kSpring, kDeep},
         {kArch, 0, kDeep}},
        [](float) { return 0.018f; }, all(gold()), 10);
    b.box({0, 0.715f, kDeep + 0.02f}, {0.25f, 0.075f, 0.02f}, 0.006f, [=](float u, float v) {
        const float x = (u - 0.5f) / 0.92f + 0.5f, y = (v - 0.5f) / 0.76f + 0.5f;
        if (std::min({x, 1 - x, y, 1 - y}) < 0) return gold();
        return name(x, y) ? Stuff{{1, 0.80f, 0.36f}, 0.4f, false, 0.5f} : Stuff{{0.04f, 0.10f, 0.26f}, 0.3f};
    });
    b.sheet(  // the light of the city
        24, 12,
        [=](float u, float v) {
            const float x = kArch * (2 * u - 1);
            return Vec{x, arch(x) * v, kDeep - 0.16f};
        },
        [](float u, float v) {
            const float middle = std::exp(-7 * (u - 0.5f) * (u - 0.5f) - 1.6f * v * v);
            return Stuff{mixed({1, 0.44f, 0.12f}, {1, 0.86f, 0.52f}, middle), 1, false, 1.4f + 4 * middle};
        });
    b.box({0, kWall, kDeep}, {wide, 0.016f, 0.02f}, 0.006f, all({{0.62f, 0.55f, 0.52f}, 0.8f}));
    for (float x = -wide + 0.06f; x < wide; x += 0.15f)
        b.box({x, kWall + 0.05f, kDeep - 0.02f}, {0.050f, 0.045f, 0.025f}, 0.008f, all({{0.48f, 0.43f, 0.42f}, 0.85f}));
    b.box({0, kWall + 0.13f, -0.02f}, {0.86f, 0.15f, 0.19f}, 0.006f, hall(9));
    const Colour glaze{0.16f, 0.42f, 0.34f};
    roof(b, {0, kWall + 0.27f, -0.02f}, {1.08f, 0.17f, 0.37f}, 0.70f, glaze);
    b.box({0, kWall + 0.47f, -0.02f}, {0.56f, 0.11f, 0.13f}, 0.006f, hall(7));
    roof(b, {0, kWall + 0.57f, -0.02f}, {0.80f, 0.24f, 0.31f}, 0.46f, glaze);
    const Body lantern = doorLantern();
    for (const float k : {-1.f, 1.f}) {
        for (float x = 0.62f; x < wide; x += 0.44f) {
            b.add(lantern, Place::of({k * x, 0.31f, kDeep + 0.14f}, 0.32f, x));
            b.tube(
                {{k * x, 0.63f, kDeep + 0.14f}, {k * x, 0.72f, kDeep + 0.06f}, {k * x, 0.73f, kDeep}},
                [](float) { return 0.008f; }, all(gold()), 8);
        }
        for (float x = 1.26f; x < wide + 0.1f; x += 0.88f) {
            b.tube(
                {{k * x, kWall, 0}, {k * x, kWall + 0.78f, 0}}, [](float) { return 0.012f; }, all(gold()), 8);
            b.sheet(  // a banner in the wind
                30, 20,
                [=](float u, float v) {
                    const float wave = 0.05f * u * std::sin(7 * u + 2 * v + k + x);
                    return Vec{k * x + 0.34f * u, kWall + 0.74f - 0.46f * v * (1 - 0.25f * u) - 0.05f * u, wave};
                },
                [](float u, float v) {
                    const bool hem = std::min({1 - u, v, 1 - v}) < 0.09f;
                    return hem ? Stuff{{0.98f, 0.76f, 0.34f}, 0.4f, false, 0.15f, 0, 0.3f}
                               : Stuff{{0.84f, 0.08f, 0.06f}, 0.5f, false, 0.25f, 0, 0.4f};
                });
        }
    }
    b.sheet(  // a carpet for whoever comes
        8, 30,
        [=](float u, float v) {
            return Vec{(0.21f + 0.05f * v) * (2 * u - 1), 0.016f, kDeep - 0.1f + 2.4f * v};
        },
        [](float u, float v) {
            const float edge = std::min(u, 1 - u);
            return edge < 0.12f                  ? Stuff{{0.98f, 0.72f, 0.28f}, 0.4f}
                   : clouds(u, v, 3, 22) > 0.55f ? Stuff{{0.92f, 0.46f, 0.18f}, 0.5f}
                                                 : Stuff{{0.78f, 0.05f, 0.04f}, 0.6f};
        });
    return b;
}

/// Where a bridge ends: a wall of hewn stone with earth and grass behind it, on to the side and back from the water.
static Body shore(float side) {
    Body b;
    constexpr float kFar = 3.4f, kNear = 0.42f, kBack = -2.6f, kDown = -0.2f;
    // its edge comes out of the water behind the bridge, turns around its end and goes on towards whoever looks
    const auto edge = [=](float v) {
        return curveAt({{1.5f, 0, kBack},
                        {0.75f, 0, -1.7f},
                        {0.22f, 0, -0.9f},
                        {0, 0, -0.34f},
                        {0, 0, 0.26f},
                        {0.22f, 0, kNear},
                        {1.2f, 0, kNear + 0.12f},
                        {kFar, 0, kNear + 0.3f}},
                       v);
    };
    b.sheet(
        300, 6,
        [=](float u, float v) {
            const Vec at = edge(u);
            return Vec{side * at.x, std::lerp(kDown, 0.f, v), at.z};
        },
        [](float u, float v) {
            const float row = std::floor(v * 4), x = u * 46 + 0.5f * std::fmod(row, 2.f);
            const bool joint = std::abs(std::remainder(x, 1.f)) < 0.05f || std::abs(std::remainder(v * 4, 1.f)) < 0.1f;
            return Stuff{Colour{0.62f, 0.55f, 0.52f} *
                             (joint ? 0.7f : 0.8f + 0.25f * chance(int(std::floor(x)) + 80 * int(row), 8)),
                         0.7f};
        });
    b.sheet(
        120, 60,
        [=](float u, float v) {
            const Vec at = edge(u);
            const float x = std::lerp(at.x, kFar, v), z = at.z;
            const float hill = std::clamp((std::abs(z) - 0.3f) * 2, 0.f, 1.f) * std::min(1.f, 3 * v);
            return Vec{side * x, 0.05f * hill * (1 + std::sin(5 * x + 3 * z)), z};
        },
        [=](float u, float v) {
            const float z = edge(u).z;
            if (v < 0.03f) return Stuff{{0.80f, 0.70f, 0.64f}, 0.7f};
            if (std::abs(z) < 0.25f) return Stuff{{0.56f, 0.48f, 0.42f}, 0.8f};
            return Stuff{Colour{0.20f, 0.27f, 0.14f} * (0.5f + layeredNoise(90 * u, 60 * v, 1, 3)), 0.95f};
        });
    // shrubs on the grass, each of many tufts
    for (int i = 0; i < 9; ++i) {
        const float x = 0.32f + 0.19f * float(i) + 0.1f * chance(i, 21), z = -0.55f - 1.1f * chance(i, 22 + int(side)),
                    size = 0.10f + 0.10f * chance(i, 24 + int(side));
        for (int k = 0; k < 46; ++k) {
            const float up = chance(k, 25 + i), around = 2 * pi * chance(k, 40 + i), wide = std::sqrt(1 - up * up);
            const float tuft = size * (0.16f + 0.10f * chance(k, 60 + i)), light = 0.6f + 0.7f * up * chance(k, 70 + i);
            b.ball({side * x + size * 1.2f * wide * std::cos(around), size * up * 1.1f,
                    z + size * wide * std::sin(around)},
                   {tuft, 0.8f * tuft, tuft}, all({Colour{0.20f, 0.34f, 0.15f} * light, 0.9f}));
        }
    }
    return b;
}

Body archBridge() {
    Body b;
    constexpr float kHalf = 2.1f, kDeep = 0.24f;
    const auto top = [](float x) {
        return 0.16f + 0.62f * std::cos(0.5f * pi * x / kHalf) * std::cos(0.5f * pi * x / kHalf);
    };
    const auto under = [](float x) {
        return std::abs(x) < 0.74f ? 0.58f * std::sqrt(1 - x * x / (0.74f * 0.74f)) : 0.f;
    };
    const Skin stone = [](float u, float v) {
        const float row = std::floor(v * 7), x = u * 34 + 0.5f * std::fmod(row, 2.f);
        const bool joint = std::abs(std::remainder(x, 1.f)) < 0.05f || std::abs(std::remainder(v * 7, 1.f)) < 0.09f;
        return Stuff{
            Colour{0.80f, 0.70f, 0.64f} * (joint ? 0.8f : 0.85f + 0.2f * chance(int(std::floor(x)) + 60 * int(row), 6)),
            0.7f};
    };
    for (const float z : {-kDeep, kDeep})
        b.sheet(
            160, 6,
            [=](float u, float v) {
                const float x = kHalf * (2 * u - 1);
                return Vec{x, std::lerp(under(x), top(x), v), z};
            },
            stone);
    b.sheet(
        160, 4,
        [=](float u, float v) {
            const float x = kHalf * (2 * u - 1);
            return Vec{x, top(x), kDeep * (2 * v - 1)};
        },
        stone);
    b.sheet(
        80, 4,
        [=](float u, float v) {
            const float x = 0.74f * (2 * u - 1);
            return Vec{x, under(x), kDeep * (2 * v - 1)};
        },
        stone);
    const Stuff rail{{0.94f, 0.86f, 0.76f}, 0.5f};
    constexpr int kPosts = 13;
    for (const float z : {-kDeep, kDeep}) {
        std::vector<Vec> hand, foot;
        for (int i = 0; i < kPosts; ++i) {
            const float x = kHalf * 0.97f * (2 * float(i) / (kPosts - 1) - 1), y = top(x);
            b.box({x, y + 0.09f, z}, {0.024f, 0.10f, 0.024f}, 0.006f, all(rail));
            b.ball({x, y + 0.225f, z}, {0.040f, 0.046f, 0.040f}, all({{1, 0.70f, 0.34f}, 1, false, 5}));
            hand.push_back({x, y + 0.14f, z}), foot.push_back({x, y + 0.05f, z});
        }
        for (const auto& way : {hand, foot})
            b.tube(
                way, [](float) { return 0.014f; }, all(rail), 8);
    }
    for (const float side : {-1.f, 1.f}) b.add(shore(side), Place::of({side * (kHalf - 0.12f), top(kHalf), 0}));
    return b;
}

Body townHouse(int floors) {
    Body b;
    b.box({0, 0.04f, 0}, {1.15f, 0.04f, 0.70f}, 0.01f, all({{0.46f, 0.42f, 0.40f}, 0.8f}));
    float y = 0.08f, wide = 1;
    for (int floor = floors; floor > 0; --floor, wide *= 0.70f) {
        const float high = 0.15f * std::sqrt(wide), eaves = y + 1.9f * high;
        b.box({0, y + high, 0}, {0.78f * wide, high, 0.40f * wide}, 0.006f,
              homes(floor > 1 ? 5 : 3, floors + 7 * floor));
        const float rise = (floor > 1 ? 0.22f : 0.36f) * wide;
        roof(b, {0, eaves, 0}, {1.14f * wide, rise, 0.72f * wide}, (floor > 1 ? 0.72f : 0.50f) * wide,
             {0.20f, 0.34f, 0.38f});
        if (floor == floors)
            for (const float x : {-0.92f, -0.46f, 0.46f, 0.92f})  // lanterns below them
                b.ball({x, eaves - 0.08f, 0.68f}, {0.050f, 0.058f, 0.050f},
                       all({{1, 0.16f, 0.06f}, 0.6f, false, 2.2f}));
        y = eaves + 0.62f * rise;
    }
    return b;
}

Body greatDrum(const Writing& sign) {
    Body b, drum;
    const auto studded = [](float u, float count) { return std::abs(std::remainder(u * count, 1.f)); };
    drum.lathe(
        {},
        {{0.62f, -0.40f}, {0.66f, -0.34f}, {0.74f, -0.15f}, {0.76f, 0}, {0.74f, 0.15f}, {0.66f, 0.34f}, {0.62f, 0.40f}},
        [=](float u, float v) {
            const float end = std::min(v, 1 - v);
            if (end < 0.05f) return Stuff{{0.86f, 0.72f, 0.50f}, 0.6f};
            if (end < 0.15f) {
                const float x = studded(u, 30), y = (end - 0.10f) * 14;
                return x * x * 4 + y * y < 0.42f ? gold(1, 0.14f) : kRedLacquer;
            }
            if (end < 0.18f) return gold(0.95f, 0.25f);
            return clouds(u, v, 9, 5) > 0.5f ? gold(0.92f, 0.26f) : kRedLacquer;
        });
    for (const float k : {-1.f, 1.f})
        drum.lathe({0, k * 0.40f, 0}, {{0, 0.012f * k}, {0.31f, 0.010f * k}, {0.62f, 0}}, [=](float u, float v) {
            // hide, a wheel of clouds painted on it, and in its middle what is celebrated
            const float r = v;
            const Colour hide = mixed({0.97f, 0.88f, 0.68f}, {0.86f, 0.68f, 0.44f}, r * r), red{0.74f, 0.06f, 0.04f};
            if (r > 0.90f) return Stuff{{0.80f, 0.62f, 0.40f}, 0.6f};
            if ((r > 0.83f && r < 0.87f) || (r > 0.62f && r < 0.645f)) return Stuff{red, 0.5f};
            if (r > 0.65f && r < 0.82f && clouds(u, (r - 0.65f) / 0.17f, 14, 1.6f) > 0.5f) return Stuff{red, 0.5f};
            if (r < 0.58f && k > 0) {
                const float x = r / 0.58f * std::cos(2 * pi * u), y = r / 0.58f * std::sin(2 * pi * u);
                if (sign(0.5f + 0.72f * x, 0.5f - 0.72f * y)) return Stuff{red, 0.5f};
            }
            return Stuff{hide, 0.55f};
        });
    b.add(drum, Place::of({0, 0.98f, 0}, 1, 0, pi / 2 - 0.16f));
    for (const float k : {-1.f, 1.f}) {  // its stand, with dragons' heads of gold
        for (const float z : {-0.32f, 0.30f}) {
            b.tube(
                {{k * 0.98f, 0, z}, {k * 0.80f, 0.34f, z}, {k * 0.84f, 0.90f, z}, {k * 0.96f, 1.16f, z}},
                [](float v) { return 0.060f - 0.018f * v; }, all(kRedLacquer));
            b.ball({k * 0.98f, 1.20f, z}, {0.075f, 0.085f, 0.075f}, all(gold()));
            b.ball({k * 0.99f, 0.05f, z}, {0.10f, 0.06f, 0.10f}, all(gold()));
        }
        b.tube(
            {{k * 0.82f, 0.50f, -0.34f}, {k * 0.82f, 0.50f, 0.34f}}, [](float) { return 0.04f; }, all(kRedLacquer));
    }
    for (const float z : {-0.30f, 0.30f})
        b.tube(
            {{-0.88f, 0.20f, z}, {0.88f, 0.20f, z}}, [](float) { return 0.045f; }, all(kRedLacquer));
    // its sticks, heads in red silk
    for (const float k : {-1.f, 1.f}) {
        b.tube(
            {{k * 0.12f, 0.07f, 1.12f}, {k * 0.85f, 0.05f, 0.85f}}, [](float v) { return 0.030f - 0.010f * v; },
            all({{0.80f, 0.52f, 0.24f}, 0.3f}));
        b.ball({k * 0.10f, 0.09f, 1.13f}, {0.10f, 0.09f, 0.09f}, all({{0.90f, 0.08f, 0.06f}, 0.4f}));
    }
    return b;
}

Body cymbal() {
    Body b;
    b.lathe({}, {{0, 0.17f}, {0.12f, 0.15f}, {0.17f, 0.05f}, {0.30f, 0.035f}, {0.50f, 0}, {0.50f, -0.01f}, {0, 0.02f}},
            [](float, float v) {
                const float groove = std::abs(std::remainder(v * 22, 1.f));
                return gold(0.86f + 0.12f * groove, 0.2f + 0.1f * groove);
            });
    b.ball({0, 0.20f, 0}, {0.05f, 0.05f, 0.05f}, all({{0.86f, 0.07f, 0.06f}, 0.4f}));
    return b;
}

Body palaceLantern() {
    Body b;
    constexpr float kSide = 2 * pi / 6;
    const auto corner = [](float u) {  // a hexagon's rim, one wide at its corners
        const float turn = std::remainder(2 * pi * u - kSide / 2, kSide);
        return std::cos(kSide / 2) / std::cos(turn);
    };
    const auto wall = [&](const std::vector<std::pair<float, float>>& line, const Skin& skin) {
        for (size_t i = 0; i + 1 < line.size(); ++i)
            for (int side = 0; side < 6; ++side)
                b.sheet(
                    10, 4,
                    [&](float u, float v) {
                        const float turn = (float(side) + u) / 6,
                                    r = std::lerp(line[i].first, line[i + 1].first, v) * corner(turn);
                        return Vec{r * std::cos(2 * pi * turn), std::lerp(line[i].second, line[i + 1].second, v),
                                   r * std::sin(2 * pi * turn)};
                    },
                    skin);
    };
    wall({{0.36f, -0.34f}, {0.44f, 0.30f}}, [](float u, float v) {
        const float edge = std::min({u, 1 - u, 0.9f * v, 0.9f * (1 - v)});
        if (edge < 0.07f) return gold(0.9f, 0.25f);
        if (edge < 0.11f) return Stuff{{0.42f, 0.05f, 0.04f}, 0.3f};
        const float lit = std::sin(pi * v) * std::sin(pi * u);  // a branch in bloom on each pane
        const float branch = std::abs(u - 0.35f - 0.4f * v + 0.08f * std::sin(9 * v));
        for (int i = 0; i < 7; ++i) {
            const float y = 0.16f + 0.11f * float(i), x = 0.35f + 0.4f * y + (i % 2 ? 0.13f : -0.12f);
            if (std::hypot(u - x, 1.4f * (v - y)) < 0.065f) return Stuff{{0.92f, 0.10f, 0.10f}, 0.8f, false, 0.9f};
        }
        if (branch < 0.018f) return Stuff{{0.30f, 0.10f, 0.05f}, 0.8f, false, 0.3f};
        return Stuff{mixed({1, 0.56f, 0.22f}, {1, 0.84f, 0.52f}, lit), 0.8f, false, 0.9f + 1.9f * lit};
    });
    wall({{0.60f, 0.33f}, {0.46f, 0.37f}, {0.30f, 0.46f}, {0.12f, 0.56f}},
         [](float u, float v) { return std::min(u, 1 - u) < 0.07f || v < 0.16f ? gold() : kRedLacquer; });
    wall({{0.46f, 0.30f}, {0.60f, 0.33f}}, all(gold(0.9f)));
    wall({{0.18f, -0.46f}, {0.40f, -0.38f}, {0.38f, -0.33f}}, all(kRedLacquer));
    for (int i = 0; i < 6; ++i) {  // tassels at its corners
        const float a = 2 * pi * float(i) / 6, x = std::cos(a), z = std::sin(a);
        b.ball({0.62f * x, 0.34f, 0.62f * z}, {0.035f, 0.05f, 0.035f}, all(gold()));
        b.tube(
            {{0.61f * x, 0.32f, 0.61f * z}, {0.61f * x, 0.14f, 0.61f * z}, {0.60f * x, -0.18f, 0.60f * z}},
            [](float v) { return v < 0.4f ? 0.010f : 0.024f; }, all({{0.90f, 0.08f, 0.06f}, 0.5f}), 8);
    }
    b.ball({0, -0.50f, 0}, {0.06f, 0.06f, 0.06f}, all(gold()));
    b.tube(
        {{0, -0.52f, 0}, {0, -0.62f, 0}, {0, -0.88f, 0}}, [](float v) { return v < 0.3f ? 0.016f : 0.05f + 0.03f * v; },
        all({{0.90f, 0.08f, 0.06f}, 0.5f}), 14);
    b.tube(
        {{0, 0.55f, 0}, {0, 3, 0}}, [](float) { return 0.014f; }, all(gold()), 8);
    return b;
}

Body riverLamp(Colour petal) {
    Body b;
    for (int ring = 0; ring < 3; ++ring)
        for (int i = 0; i < 8; ++i) {
            const float turn = 2 * pi * (float(i) + 0.5f * float(ring % 2)) / 8, out = 0.50f - 0.11f * float(ring),
                        high = 0.26f + 0.13f * float(ring);
            b.sheet(
                12, 14,
                [=](float u, float v) {
                    const float x = 2 * u - 1, wide = 0.19f * std::pow(std::sin(pi * (0.10f + 0.9f * v)), 0.8f),
                                far = 0.10f + out * std::sin(0.5f * pi * std::min(1.f, 1.25f * v)) - 0.06f * v * v;
                    const Vec p{far - 0.05f * x * x, 0.05f + high * std::pow(v, 1.7f) + 0.05f * x * x, x * wide};
                    return turned(p, {0, 1, 0}, turn);
                },
                [=](float u, float v) {
                    const float vein = 0.94f + 0.06f * std::cos(40 * u);
                    const Colour c = mixed(Colour{1, 0.86f, 0.66f}, petal, std::pow(v, 0.8f)) * vein;
                    return Stuff{c, 0.7f, false, 1.15f - 0.70f * v, 0, 0.5f};
                });
        }
    b.tube(
        {{0, 0.05f, 0}, {0, 0.26f, 0}}, [](float) { return 0.05f; }, all({{1, 0.70f, 0.50f}, 0.5f, false, 0.8f}));
    b.ball({0, 0.35f, 0}, {0.035f, 0.09f, 0.035f}, all({{1, 0.86f, 0.50f}, 1, false, 9}));
    b.sheet(  // on a leaf
        60, 4,
        [](float u, float v) {
            const float a = 2 * pi * u, r = 0.66f * v * (1 - 0.25f * std::exp(-40 * (u - 0.5f) * (u - 0.5f)));
            return Vec{r * std::cos(a), 0.03f + 0.03f * v * v, r * std::sin(a)};
        },
        [](float u, float v) {
            const bool vein = std::abs(std::remainder(u * 14, 1.f)) < 0.05f;
            return Stuff{vein ? Colour{0.34f, 0.56f, 0.30f} : Colour{0.12f, 0.36f, 0.20f} * (0.8f + 0.3f * v), 0.4f};
        });
    return b;
}

Body skyLantern() {
    Body b;
    b.lathe({}, {{0.27f, -0.42f}, {0.34f, -0.20f}, {0.41f, 0.12f}, {0.36f, 0.36f}, {0.18f, 0.48f}, {0, 0.50f}},
            [](float u, float v) {
                const float rib = std::abs(std::remainder(u * 8, 1.f));
                const float lit = std::pow(1 - v, 1.3f);
                const Colour paper = mixed({0.92f, 0.26f, 0.10f}, {1, 0.80f, 0.44f}, lit);
                return Stuff{paper * (rib < 0.03f ? 0.7f : 1), 0.9f, false, 0.35f + 2.4f * lit};
            });
    b.ball({0, -0.36f, 0}, {0.07f, 0.10f, 0.07f}, all({{1, 0.84f, 0.46f}, 1, false, 9}));
    return b;
}

}  // namespace art::studio
