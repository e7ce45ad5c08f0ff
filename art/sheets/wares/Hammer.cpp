// What strikes without an edge: the ancient hammer, from raw iron to thunder in gold, and the rod that beats gods.
#include <cmath>

#include "art/sheets/wares/Bench.h"

#include "art/common/Numbers.h"

namespace art {
namespace {

struct Cut {
    float x, r;
};
constexpr Cut kHead[] = {{-0.47f, 0},       {-0.47f, 0.19f}, {-0.45f, 0.225f}, {-0.35f, 0.235f},
                         {-0.325f, 0.195f}, {-0.27f, 0.18f}, {0.27f, 0.18f},   {0.325f, 0.195f},
                         {0.35f, 0.235f},   {0.45f, 0.225f}, {0.47f, 0.19f},   {0.47f, 0}};
constexpr float kHigh = 0.30f;  // of its head's middle

/// A place along the head; `at` counts the cuts.
Cut along(float at) {
    const auto i = std::min(size_t(at), std::size(kHead) - 2);
    const float t = at - float(i);
    return {std::lerp(kHead[i].x, kHead[i + 1].x, t), std::lerp(kHead[i].r, kHead[i + 1].r, t)};
}
float squared(float wave) { return std::copysign(std::pow(std::abs(wave), 0.42f), wave); }

}  // namespace

void makeHammer(Bench& b) {
    const Ware& w = b.w;
    const Colour metal = w.metal, trim = b.trim, light = w.gem;
    const int rank = w.rank;
    constexpr float kLast = float(std::size(kHead)) - 1;
    b.s.shell(
        132, 120,
        [](float u, float v) {
            const Cut cut = along(v * kLast);
            const float turn = 2 * pi * u;
            return Vec{cut.x, kHigh + cut.r * squared(std::sin(turn)), cut.r * squared(std::cos(turn))};
        },
        [=](float u, float v) {
            const float at = v * kLast, end = std::min(at, kLast - at), side = std::remainder(4 * u, 1.f);
            if (end < 1) {  // the face that strikes, with a ring cut into it
                const bool ring = (end > 0.30f && end < 0.38f) || (end > 0.60f && end < 0.72f);
                if (end > 0.88f || ring)
                    return Finish{mixed(trim, metal, rank > 1 ? 0.1f : 0.8f) * 0.9f, 0.9f, 0, 0.02f};
                return Finish{metal * (end < 0.3f ? 0.42f : 0.30f), 0.7f, 0, 0.006f};
            }
            if (end < 3)
                return Finish{rank > 1 ? trim : metal * 0.8f, 0.92f, 0, end < 1.3f || end > 2.7f ? 0.03f : 0.012f};
            if (end < 5) return Finish{metal * 0.45f, 0.8f, 0, 0};
            // between the bands thunder runs in the metal, once it is awake
            const float x = (at - 5) / (kLast - 10), out = std::abs(side) * 2;
            if (out > 0.80f) return Finish{rank > 2 ? trim : metal * 0.7f, 0.92f, 0, 0.022f};
            if (rank < 2) {
                const float blow = std::sin(31 * x + 5 * std::sin(17 * u)) * std::sin(43 * u + 3 * std::sin(19 * x));
                return Finish{metal * (0.72f + 0.22f * blow), 0.55f, 0, 0.012f + 0.010f * blow};
            }
            const float sign = clouds(x, out / 1.6f + 0.5f, 3, 1);
            if (sign > 0.5f)
                return Finish{rank > 2 ? mixed(light, {1, 1, 1}, 0.35f) : trim, 0.6f, rank > 2 ? 0.75f : 0, 0};
            return Finish{metal * 0.72f, 0.85f, 0, 0.014f};
        });
    // its heart, where the shaft goes through
    const Surface collar = [=](float u, float) {
        return Finish{mixed(trim, metal, rank > 1 ? 0 : 0.7f) * (0.85f + 0.15f * std::sin(8 * pi * u)), 0.92f};
    };
    for (const float x : {-0.135f, 0.135f})
        for (const float k : {-1.f, 1.f}) {
            b.s.limb({{x, kHigh + 0.20f, 0.19f * k}, {x, kHigh - 0.20f, 0.19f * k}}, {0.022f, 0.022f}, collar);
            b.s.limb({{x, kHigh + 0.20f * k, 0.19f}, {x, kHigh + 0.20f * k, -0.19f}}, {0.022f, 0.022f}, collar);
        }
    b.setting({0, kHigh, 0.195f}, {0, 0, 1}, {0, 1, 0}, rank > 1 ? 0.095f : 0.06f, rank > 3 ? 5 : 4,
              rank > 1 ? light : metal * 0.5f, rank > 1 ? trim : metal);
    b.s.ball({0, kHigh + 0.215f, 0}, {0.085f, 0.045f, 0.085f}, collar);
    if (rank > 2) b.s.limb({{0, kHigh + 0.24f, 0}, {0, kHigh + 0.36f, 0}}, {0.045f, 0.004f}, collar);
    if (rank > 3)  // flames of metal rise from both ends
        for (const float k : {-1.f, 1.f})
            for (int i = 0; i < 3; ++i) {
                const float x = k * (0.24f + 0.09f * float(i)), high = 0.10f + 0.055f * float(i);
                b.s.leaf({{x, kHigh + 0.19f, 0.04f},
                          {x + 0.05f * k, kHigh + 0.21f + high * 0.5f, 0.04f},
                          {x + 0.02f * k, kHigh + 0.21f + high, 0.04f}},
                         {0.055f, 0.042f, 0.003f}, {0, 0, 1}, plain(trim, 0.92f), 0.02f);
            }
    // the shaft, bound with leather
    const float foot = -0.62f;
    b.s.limb({{0, kHigh - 0.15f, 0}, {0, -0.2f, 0}, {0, foot, 0}}, {0.055f, 0.050f, 0.050f}, [=](float u, float v) {
        const float band = std::remainder(v * 13 + u, 1.f);
        if (v < 0.16f) return Finish{metal * 0.8f, 0.9f};
        return std::abs(band) < 0.10f ? Finish{trim * 0.9f, 0.8f, 0, 0.004f}
                                      : Finish{w.cloth * (0.75f + 0.3f * std::abs(band)), 0.3f, 0, 0.010f};
    });
    for (const float y : {kHigh - 0.235f, -0.02f, foot + 0.03f})
        b.wheel({0, y, 0}, {0.058f, 0, 0}, {0, 0, 0.058f}, 0.022f, 0.026f, collar);
    b.s.ball({0, foot - 0.045f, 0}, {0.075f, 0.065f, 0.075f}, collar);
    b.s.turn({0, 1, 0}, 0.42f);  // one sees a face of it
    b.s.turn({0, 0, 1}, -0.62f);
}

void makeRod(Bench& b) {
    const Surface steel = plain(b.w.metal, 0.9f), gilt = plain(b.trim, 0.9f);
    constexpr int kJoints = 6;
    constexpr float kGuard = -0.26f, kJoint = 0.168f;
    for (int i = 0; i < kJoints; ++i) {  // thinner toward its end, as bamboo grows
        const float low = kGuard + kJoint * float(i), r = 0.078f - 0.0065f * float(i);
        b.s.limb({{0, low, 0}, {0, low + 0.5f * kJoint, 0}, {0, low + kJoint, 0}}, {r, 0.88f * r, 0.94f * r}, steel);
        b.wheel({0, low + kJoint, 0}, {r, 0, 0}, {0, 0, r}, 0.014f, 0.020f, gilt);
    }
    const float end = kGuard + kJoint * kJoints;
    b.s.limb({{0, end, 0}, {0, end + 0.10f, 0}}, {0.040f, 0.003f}, gilt);
    b.s.ball({0, kGuard, 0}, {0.175f, 0.040f, 0.13f}, gilt);
    b.setting({0, kGuard, 0.12f}, {0, 0, 1}, {0, 1, 0}, 0.045f, 1, b.w.gem, b.trim);
    b.s.limb({{0, kGuard, 0}, {0, -0.62f, 0}}, {0.050f, 0.050f}, [cloth = b.w.cloth, trim = b.trim](float u, float v) {
        return std::abs(std::remainder(v * 9 + u, 1.f)) < 0.12f ? Finish{trim, 0.8f, 0, 0.004f}
                                                                : Finish{cloth, 0.25f, 0, 0.010f};
    });
    b.s.ball({0, -0.65f, 0}, {0.078f, 0.062f, 0.078f}, gilt);
    b.s.turn({0, 0, 1}, -0.75f);
}

}  // namespace art
