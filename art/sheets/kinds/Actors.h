#pragma once
#include <string>

#include "art/figures/Cel.h"
#include "art/figures/model/Pose.h"

namespace art {

/// Somebody dressed in figures/players.txt in one moment of what he does, about `side` pixels high.
Picture actorOf(const std::string& who, const std::string& action, float moment, int direction, int side);

/// Somebody armed, large and at full detail, by lamplight as in windows, and what is held once more by itself: it may
/// give light. Both are seen from the point between the feet.
struct Champion {
    Cel all, weapon;
};
/// Half turned (`turn`, in radians) to whoever looks; `pixels` for one unit of the model.
Champion championOf(const std::string& who, const std::string& weapon, const Pose& pose, float turn, double pixels);

}  // namespace art
