#pragma once
#include <optional>
#include <string>

#include "art/common/Vec.h"

namespace art {

/// Where a hero's limbs are at one moment. Hands are seen from the middle between the shoulders, feet from the floor
/// below the hips.
struct Pose {
    bool operator==(const Pose&) const = default;

    Vec hips{0, 0.94f, 0};
    float lean = 0, twist = 0, nod = 0;  // of the upper body, forward and to its left
    Vec rightHand{-0.25f, -0.42f, 0.15f}, leftHand{0.23f, -0.485f, 0.05f};
    Vec rightFoot{-0.12f, 0, 0}, leftFoot{0.12f, 0, 0.04f};
    Vec blade{-0.55f, 0.85f, 0.10f};  // where the weapon points
    float wings = 0.3f;               // 0 spread wide … 1 folded back
    float fall = 0;                   // 1: flat on the back, -1: on the face
    float look = 0;                   // how far the head turns to his left
    float sway = 0;                   // his shoulders sink to his left, as hips rise under the leg that bears him
    float tilt = 0;                   // the head leans to his left
    float wind = 0;                   // how far hems drift to his left
    float drag = 0;                   // how far hems and hair lag behind him
    float raised = 0;                 // 1: the left forearm points up, its elbow below the hand
    bool astride = false;             // in the saddle: a skirt lies over both thighs
    bool stirrups = false;            // which he brings himself: his legs hang down beside a real horse
    float whirl = 0;                  // how far the storm that carries him has turned; 1 is where it began
    std::optional<Vec> other{};       // where a second weapon points, told as for the right hand, if not as the first
};

Pose mix(const Pose& a, const Pose& b, float t);

/// How a class fights: a sword cuts round, a staff is swung from above with both hands, a slender blade pricks while the
/// other hand makes a sign. Trunk and right hand do the same in all of them, for all wear the same wings and feast clothes.
enum class School { Sword, Staff, Blade };

/// `moment` runs from 0 to 1 through the action.
Pose poseOf(const std::string& action, float moment, School school = School::Sword);

/// In the saddle; the action is the animal's.
Pose ridingPose(const std::string& action, float moment);
/// The same of somebody who belongs to his mount, whose body his legs must not sink into.
Pose stirruped(Pose riding);

/// The elbow or knee between two ends, bent toward `hint`.
Vec bend(Vec from, Vec to, float upper, float lower, Vec hint);

}  // namespace art
