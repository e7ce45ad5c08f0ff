#include "art/figures/model/Pose.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace art {
namespace {

constexpr float turn = 2 * std::numbers::pi_v<float>;

struct Key {
    float at;
    Pose pose;
};

Pose along(const std::vector<Key>& keys, float moment) {
    for (size_t i = 1; i < keys.size(); ++i) {
        if (moment > keys[i].at) continue;
        const float t = (moment - keys[i - 1].at) / (keys[i].at - keys[i - 1].at);
        return mix(keys[i - 1].pose, keys[i].pose, t * t * (3 - 2 * t));
    }
    return keys.back().pose;
}

Pose standing(float moment) {
    Pose p;
    const float breath = std::sin(moment * turn);
    p.hips.y -= 0.006f * breath;
    p.lean = 0.03f + 0.012f * breath;
    p.wings = 0.3f + 0.2f * breath;
    p.rightHand.y += 0.012f * breath, p.leftHand.y += 0.012f * breath;
    return p;
}

/// One stride of both legs; `pace` 0 is a stroll, 1 a run.
Pose striding(float moment, float pace) {
    Pose p;
    const float reach = std::lerp(0.24f, 0.40f, pace), lift = std::lerp(0.10f, 0.26f, pace);
    const auto foot = [&](float phase, float x) {
        const float a = phase * turn, swing = std::max(0.f, std::sin(a));
        return Vec{x, lift * swing * swing, -reach * std::cos(a) + 0.02f};
    };
    p.rightFoot = foot(moment, -0.09f), p.leftFoot = foot(moment + 0.5f, 0.09f);
    p.hips.y =
        0.93f - std::lerp(0.02f, 0.05f, pace) + std::lerp(0.015f, 0.045f, pace) * std::cos(2 * moment * turn + 2.2f);
    p.lean = std::lerp(0.06f, 0.30f, pace);
    const float arms = std::cos(moment * turn);
    p.wings = std::lerp(0.3f, 0.55f, pace) + 0.2f * std::sin(moment * turn);
    p.drag = std::lerp(0.03f, 0.13f, pace) + std::lerp(0.01f, 0.04f, pace) * std::sin(2 * moment * turn);
    p.twist = std::lerp(0.10f, 0.22f, pace) * arms;
    p.leftHand = {0.27f, std::lerp(-0.42f, -0.30f, pace), 0.10f - std::lerp(0.16f, 0.26f, pace) * arms};
    p.rightHand = {-0.30f, std::lerp(-0.40f, -0.32f, pace), 0.06f + std::lerp(0.10f, 0.16f, pace) * arms};
    p.blade = mix(Vec{-0.55f, 0.85f, 0.10f}, Vec{-0.35f, 0.55f, -0.75f}, pace);
    return p;
}

}  // namespace

Pose mix(const Pose& a, const Pose& b, float t) {
    return {mix(a.hips, b.hips, t),
            std::lerp(a.lean, b.lean, t),
            std::lerp(a.twist, b.twist, t),
            std::lerp(a.nod, b.nod, t),
            mix(a.rightHand, b.rightHand, t),
            mix(a.leftHand, b.leftHand, t),
            mix(a.rightFoot, b.rightFoot, t),
            mix(a.leftFoot, b.leftFoot, t),
            mix(a.blade.unit(), b.blade.unit(), t).unit(),
            std::lerp(a.wings, b.wings, t),
            std::lerp(a.fall, b.fall, t),
            std::lerp(a.look, b.look, t),
            std::lerp(a.sway, b.sway, t),
            std::lerp(a.tilt, b.tilt, t),
            std::lerp(a.wind, b.wind, t),
            std::lerp(a.drag, b.drag, t),
            std::lerp(a.raised, b.raised, t)};
}

Pose poseOf(const std::string& action, float moment) {
    static const Pose ready = standing(0);
    static const Pose drawnBack{.hips = {0, 0.88f, -0.05f},
                                .lean = -0.08f,
                                .twist = -0.75f,
                                .rightHand = {-0.28f, 0.30f, -0.10f},
                                .leftHand = {0.24f, -0.12f, 0.34f},
                                .rightFoot = {-0.15f, 0, -0.22f},
                                .leftFoot = {0.13f, 0, 0.24f},
                                .blade = {-0.25f, 0.75f, -0.65f},
                                .wings = 0};
    static const Pose struck{.hips = {0, 0.80f, 0.14f},
                             .lean = 0.42f,
                             .twist = 0.55f,
                             .rightHand = {0.04f, -0.12f, 0.52f},
                             .leftHand = {0.34f, -0.30f, -0.12f},
                             .rightFoot = {-0.16f, 0, -0.34f},
                             .leftFoot = {0.14f, 0, 0.36f},
                             .blade = {0.15f, -0.12f, 0.98f},
                             .wings = 0.7f,
                             .drag = 0.16f};
    static const Pose through{.hips = {0, 0.82f, 0.12f},
                              .lean = 0.36f,
                              .twist = 0.85f,
                              .rightHand = {0.26f, -0.32f, 0.36f},
                              .leftHand = {0.34f, -0.34f, -0.10f},
                              .rightFoot = {-0.16f, 0, -0.32f},
                              .leftFoot = {0.14f, 0, 0.34f},
                              .blade = {0.75f, -0.30f, 0.55f},
                              .wings = 0.5f,
                              .drag = -0.04f};
    // a spell is thrust at whom it shall hit: the staff swings back over the shoulder, then its head leads
    static const Pose gathered{.hips = {0, 0.86f, -0.07f},
                               .lean = -0.12f,
                               .twist = -0.70f,
                               .nod = 0.05f,
                               .rightHand = {-0.30f, 0.16f, -0.06f},
                               .leftHand = {0.14f, 0.02f, 0.42f},
                               .rightFoot = {-0.15f, 0, -0.22f},
                               .leftFoot = {0.13f, 0, 0.22f},
                               .blade = {-0.15f, 0.92f, -0.35f},
                               .wings = 0.5f,
                               .drag = -0.05f};
    static const Pose released{.hips = {0, 0.83f, 0.13f},
                               .lean = 0.20f,
                               .twist = 0.50f,
                               .nod = -0.10f,
                               .rightHand = {-0.02f, 0.13f, 0.50f},
                               .leftHand = {0.44f, -0.02f, -0.16f},
                               .rightFoot = {-0.16f, 0, -0.34f},
                               .leftFoot = {0.14f, 0, 0.34f},
                               .blade = {0.05f, 0.62f, 0.78f},
                               .wings = -0.1f,
                               .drag = 0.20f};
    static const Pose settled{.hips = {0, 0.85f, 0.10f},
                              .lean = 0.14f,
                              .twist = 0.40f,
                              .nod = -0.08f,
                              .rightHand = {-0.04f, 0.14f, 0.47f},
                              .leftHand = {0.42f, -0.08f, -0.10f},
                              .rightFoot = {-0.16f, 0, -0.32f},
                              .leftFoot = {0.14f, 0, 0.32f},
                              .blade = {0.04f, 0.70f, 0.70f},
                              .wings = 0.2f,
                              .drag = -0.05f};
    // a little further than before, so that a held pose still lives
    static const Pose coiled = mix(ready, drawnBack, 1.12f), pressed = mix(drawnBack, struck, 1.04f),
                      drawn = mix(ready, gathered, 1.10f), held = mix(gathered, released, 1.04f);
    static const Pose hit{.hips = {0, 0.90f, -0.08f},
                          .lean = -0.28f,
                          .twist = 0.2f,
                          .rightHand = {-0.36f, -0.26f, 0.16f},
                          .leftHand = {0.36f, -0.20f, 0.20f},
                          .rightFoot = {-0.14f, 0, -0.16f},
                          .leftFoot = {0.14f, 0, 0.16f},
                          .blade = {-0.5f, 0.6f, 0.4f}};
    static const Pose fallen{.hips = {0, 0.94f, 0},
                             .lean = -0.05f,
                             .rightHand = {-0.45f, -0.15f, 0.05f},
                             .leftHand = {0.42f, -0.25f, 0.05f},
                             .rightFoot = {-0.16f, 0.03f, 0.05f},
                             .leftFoot = {0.18f, 0, 0.02f},
                             .blade = {-0.9f, 0.3f, 0},
                             .wings = 0.2f,
                             .fall = 1};
    if (action == "walk") return striding(moment, 0);
    if (action == "run") return striding(moment, 1);
    if (action == "attack")
        return along({{0, ready},  // he winds up and holds it, strikes in no time, and the blow stands for a moment
                      {0.27f, drawnBack},
                      {0.36f, coiled},
                      {0.50f, struck},
                      {0.67f, pressed},
                      {0.88f, through},
                      {1, through}},
                     moment);
    if (action == "magic")
        return along({{0, ready}, {0.25f, gathered}, {0.36f, drawn}, {0.50f, released}, {0.74f, held}, {1, settled}},
                     moment);
    if (action == "hurt") return along({{0, ready}, {0.5f, hit}, {1, hit}}, moment);
    if (action == "dead") return along({{0, hit}, {0.9f, fallen}, {1, fallen}}, moment);
    if (action == "graceful") {  // how she stands there: her sleeves hang down
        Pose p = poseOf("proud", moment);
        p.hips.x = -0.070f, p.twist = 0.26f, p.sway = -0.12f, p.tilt = 0.16f, p.look = -0.22f, p.nod = 0.12f;
        p.rightHand = {-0.285f, -0.40f, 0.15f}, p.leftHand = {0.235f, -0.50f, 0.07f};
        p.rightFoot = {-0.10f, 0, -0.01f}, p.leftFoot = {0.13f, 0, 0.15f};
        return p;
    }
    if (action == "proud") {  // for a picture of him alone
        Pose p = standing(moment);
        p.hips = {-0.045f, 0.930f - 0.006f * std::sin(moment * turn), 0};  // he rests on his right leg
        p.lean = -0.03f, p.twist = 0.20f, p.look = -0.16f, p.sway = -0.05f, p.tilt = 0.03f;
        p.rightHand = {-0.36f, -0.29f, 0.20f}, p.leftHand = {0.31f, -0.43f, 0.10f};
        p.rightFoot = {-0.13f, 0, -0.02f}, p.leftFoot = {0.20f, 0, 0.13f};
        p.blade = {-0.42f, 0.90f, 0.12f}, p.wind = 0.09f;
        return p;
    }
    if (action == "mighty") {  // a lord who waits for a challenger: legs apart, his weapon away from him
        Pose p = standing(moment);
        const float breath = std::sin(moment * turn);
        p.hips = {-0.02f, 0.855f - 0.006f * breath, 0};
        p.lean = 0.02f, p.nod = 0.10f, p.twist = 0.34f, p.look = -0.24f, p.wind = 0.05f;
        p.rightHand = {-0.44f, -0.20f + 0.012f * breath, 0.14f}, p.leftHand = {0.40f, -0.30f + 0.012f * breath, 0.16f};
        p.rightFoot = {-0.29f, 0, -0.08f}, p.leftFoot = {0.29f, 0, 0.14f};
        p.blade = {-0.58f, 0.78f, 0.22f};
        return p;
    }
    if (action == "rest") {  // hands folded before the belt
        Pose p = standing(moment);
        p.rightHand = {-0.05f, -0.36f, 0.26f}, p.leftHand = {0.05f, -0.34f, 0.27f};
        return p;
    }
    return standing(moment);
}

Pose ridingPose(const std::string& action, float moment) {
    Pose p = standing(moment);
    const float wave = std::sin(moment * turn + 1);
    const float back = action == "run"    ? 0.05f * std::sin(moment * turn - 1.26f) - 0.045f  // as a horse's moves
                       : action == "walk" ? -0.04f
                                          : 0;
    p.hips = {0, 0.97f + back, -0.04f};
    p.lean = action == "run" ? 0.28f : 0.04f;
    p.rightHand = {-0.10f, -0.32f, 0.32f}, p.leftHand = {0.10f, -0.32f, 0.32f};  // at the reins
    p.rightFoot = {-0.27f, 0.42f, 0.10f}, p.leftFoot = {0.27f, 0.42f, 0.10f};
    p.wings = (action == "run" ? 0.5f : 0.3f) + 0.2f * wave;
    return p;
}

Vec bend(Vec from, Vec to, float upper, float lower, Vec hint) {
    const Vec way = to - from;
    const float far = std::clamp(way.length(), std::abs(upper - lower) + 0.01f, upper + lower - 0.004f);
    const Vec ahead = way.unit();
    const float along = (upper * upper - lower * lower + far * far) / (2 * far);
    const float out = std::sqrt(std::max(0.f, upper * upper - along * along));
    return from + ahead * along + (hint - ahead * ahead.dot(hint)).unit() * out;
}

}  // namespace art
