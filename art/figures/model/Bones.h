#pragma once
#include "art/figures/model/Pose.h"

namespace art {

/// The joints of a hero in a pose.
struct Bones {
    Vec hips, chest, neck, head, right, up, ahead;                 // the last three: axes of the upper body
    Vec shoulder[2], elbow[2], hand[2], hip[2], knee[2], foot[2];  // right, left
    bool astride;

    Bones(const Pose& pose, bool female);
    Vec waist() const { return hips + Vec{0, 0.10f, 0}; }
    /// Seen from the chest, in the axes of the upper body; `side` is his left.
    Vec at(float side, float high, float front) const { return chest + right * -side + up * high + ahead * front; }
};

}  // namespace art
