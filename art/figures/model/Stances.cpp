#include "art/figures/model/Stances.h"

#include <cmath>
#include <map>
#include <numbers>
#include <stdexcept>

namespace art {

Pose stanceOf(const std::string& name, float moment) {
    static const std::map<std::string, Pose> stances = {// both hands on the pommel, the point on the ground before him
                                                        {"planted",
                                                         {.hips = {0, 0.90f, 0},
                                                          .lean = -0.02f,
                                                          .nod = 0.10f,
                                                          .rightHand = {-0.03f, -0.15f, 0.34f},
                                                          .leftHand = {0.05f, -0.19f, 0.35f},
                                                          .rightFoot = {-0.24f, 0, 0},
                                                          .leftFoot = {0.24f, 0, 0.06f},
                                                          .blade = {0.02f, -1, 0.12f},
                                                          .wind = 0.08f}},
                                                        // a great weapon over the shoulder, the other fist at the hip
                                                        {"shouldered",
                                                         {.hips = {-0.03f, 0.90f, 0},
                                                          .lean = -0.05f,
                                                          .twist = 0.22f,
                                                          .rightHand = {-0.27f, -0.10f, 0.22f},
                                                          .leftHand = {0.29f, -0.37f, 0.06f},
                                                          .rightFoot = {-0.20f, 0, -0.04f},
                                                          .leftFoot = {0.24f, 0, 0.14f},
                                                          .blade = {-0.72f, 0.62f, -0.32f},
                                                          .look = -0.14f,
                                                          .tilt = 0.08f,
                                                          .wind = 0.07f}},
                                                        // the blow hangs over whoever comes near
                                                        {"raised",
                                                         {.hips = {0.02f, 0.80f, 0.02f},
                                                          .lean = 0.04f,
                                                          .twist = -0.28f,
                                                          .nod = 0.14f,
                                                          .rightHand = {-0.24f, 0.40f, 0.02f},
                                                          .leftHand = {0.46f, -0.04f, 0.26f},
                                                          .rightFoot = {-0.36f, 0, -0.14f},
                                                          .leftFoot = {0.34f, 0, 0.20f},
                                                          .blade = {-0.62f, 0.78f, 0.05f},
                                                          .look = 0.20f,
                                                          .wind = 0.06f}},
                                                        // bent low, the weapon drawn far back, a hand reaching ahead
                                                        {"prowling",
                                                         {.hips = {0.02f, 0.72f, 0},
                                                          .lean = 0.42f,
                                                          .twist = 0.30f,
                                                          .nod = -0.30f,
                                                          .rightHand = {-0.50f, -0.16f, -0.02f},
                                                          .leftHand = {0.34f, -0.30f, 0.40f},
                                                          .rightFoot = {-0.38f, 0, -0.16f},
                                                          .leftFoot = {0.32f, 0, 0.24f},
                                                          .blade = {-0.93f, 0.30f, 0.10f},
                                                          .look = -0.20f}},
                                                        // carried by wings or by a storm
                                                        {"hovering",
                                                         {.hips = {0, 1.16f, 0},
                                                          .lean = 0.10f,
                                                          .twist = 0.16f,
                                                          .nod = 0.16f,
                                                          .rightHand = {-0.48f, -0.02f, 0.10f},
                                                          .leftHand = {0.46f, -0.14f, 0.18f},
                                                          .rightFoot = {-0.09f, 0.25f, -0.12f},
                                                          .leftFoot = {0.10f, 0.36f, -0.02f},
                                                          .blade = {-0.55f, 0.82f, 0.10f},
                                                          .wings = 0.05f,
                                                          .look = -0.10f,
                                                          .wind = 0.10f}},
                                                        // both arms raised to the sky
                                                        {"invoking",
                                                         {.hips = {0, 0.93f, 0},
                                                          .lean = -0.08f,
                                                          .nod = -0.06f,
                                                          .rightHand = {-0.44f, 0.04f, 0.14f},
                                                          .leftHand = {0.43f, 0.26f, 0.14f},
                                                          .rightFoot = {-0.15f, 0, 0},
                                                          .leftFoot = {0.16f, 0, 0.08f},
                                                          .blade = {-0.16f, 1, 0},
                                                          .wind = 0.10f,
                                                          .raised = 0.6f}},
                                                        // two weapons crossed or spread, one in each hand
                                                        {"twofold",
                                                         {.hips = {0, 0.83f, 0.02f},
                                                          .lean = 0.08f,
                                                          .nod = 0.10f,
                                                          .rightHand = {-0.44f, 0.05f, 0.16f},
                                                          .leftHand = {0.44f, 0.05f, 0.16f},
                                                          .rightFoot = {-0.30f, 0, -0.06f},
                                                          .leftFoot = {0.30f, 0, 0.12f},
                                                          .blade = {-0.62f, 0.78f, 0.08f},
                                                          .wind = 0.05f}},
                                                        // he points at the one whom he has chosen
                                                        {"sentencing",
                                                         {.hips = {-0.03f, 0.93f, 0},
                                                          .lean = -0.02f,
                                                          .twist = -0.20f,
                                                          .nod = 0.12f,
                                                          .rightHand = {-0.50f, -0.02f, 0.10f},
                                                          .leftHand = {0.20f, -0.30f, 0.20f},
                                                          .rightFoot = {-0.14f, 0, 0.02f},
                                                          .leftFoot = {0.16f, 0, 0.04f},
                                                          .blade = {-0.97f, 0.20f, 0.14f},
                                                          .look = -0.12f,
                                                          .wind = 0.12f}}};
    const auto it = stances.find(name);
    if (it == stances.end()) throw std::runtime_error("nobody stands " + name);
    Pose pose = it->second;
    const float breath = std::sin(2 * std::numbers::pi_v<float> * moment), floats = name == "hovering" ? 4.f : 1.f;
    pose.hips.y -= 0.006f * floats * breath;
    pose.rightHand.y += 0.012f * breath, pose.leftHand.y += 0.012f * breath;
    pose.wings += 0.10f * (1 + breath);
    return pose;
}

Pose mirrored(const Pose& pose) {
    const auto flipped = [](Vec v) { return Vec{-v.x, v.y, v.z}; };
    Pose m = pose;
    m.hips = flipped(pose.hips);  // a weapon points outward in either hand
    m.rightHand = flipped(pose.leftHand), m.leftHand = flipped(pose.rightHand);
    m.rightFoot = flipped(pose.leftFoot), m.leftFoot = flipped(pose.rightFoot);
    for (float Pose::*aside : {&Pose::twist, &Pose::look, &Pose::sway, &Pose::tilt, &Pose::wind})
        m.*aside = -(pose.*aside);
    return m;
}

}  // namespace art
