#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/figures/model/Bones.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Hero.h"

namespace art {

static constexpr float pi = std::numbers::pi_v<float>;

Sculpture heroWings(const Wings& w, const Pose& pose) {
    Sculpture s;
    const Bones b(pose, w.female);
    const float span = 0.62f + 0.09f * float(w.splendour), fold = std::clamp(pose.wings, -0.2f, 1.f) * 1.1f + 0.25f;
    const int feathers = 9 + w.splendour;
    for (const float side : {-1.f, 1.f}) {
        const auto out = [&](float t) {  // it bends back towards its tip, so that it is broad from every side
            const float angle = fold * 0.8f - 0.2f + 0.85f * t;
            return b.right * (side * std::cos(angle)) - b.ahead * std::sin(angle);
        };
        const Vec root = b.chest - b.ahead * 0.13f + b.right * (side * 0.05f) + b.up * 0.02f;
        const auto bone = [&](float t) {  // rises steeply, then reaches out
            return root + out(t * 0.6f) * (span * 0.78f * t) + b.up * (span * (1.15f * t - 0.55f * t * t));
        };
        for (int layer = 0; layer < 2; ++layer) {
            for (int i = 0; i < feathers; ++i) {
                const float t = 0.12f + 0.88f * float(i) / float(feathers - 1);
                const float angle = std::lerp(-1.75f, layer ? 0.15f : 0.55f, t);  // from hanging down to pointing out
                const float length =
                    span * (layer ? 0.52f : 1) * (0.55f + 0.75f * std::sin(std::min(1.f, t + 0.12f) * pi * 0.62f));
                const Vec flat = out(t).cross(b.up), way = out(t) * std::cos(angle) + b.up * std::sin(angle),
                          wide = way.cross(flat).unit();
                const Vec base = bone(t) + b.ahead * (layer ? 0.012f : -0.004f * float(i));
                std::vector<Ring> feather;
                for (int k = 0; k <= 7; ++k) {
                    const float u = float(k) / 7,
                                breadth = span * 0.075f * std::sqrt(std::max(0.f, std::sin(pi * (0.12f + 0.88f * u))));
                    const Vec droop = b.up * (-0.10f * span * u * u);
                    feather.push_back({base + way * (length * u) + droop, wide * breadth, flat * 0.006f});
                }
                s.tube(
                    feather,
                    [=](float u, float v) {
                        const float quill = std::abs(std::cos(u * 2 * pi)) < 0.16f ? 1.18f : 1.f;
                        return Finish{mixed(w.feather, w.tip, std::clamp(v * 1.5f - 0.45f, 0.f, 1.f)) *
                                          (quill * (0.84f + 0.16f * v)),
                                      0.2f, 0.25f};
                    },
                    10);
            }
        }
        s.limb({root, bone(0.3f), bone(0.65f), bone(1)}, {0.03f, 0.04f, 0.032f, 0.012f}, plain(w.feather, 0.3f));
    }
    if (pose.fall > 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    return s;
}

}  // namespace art
