#pragma once
#include <string>

#include "art/figures/model/Pose.h"

namespace art {

/// How a lord waits for whoever challenges him, or what somebody of the town is busy with, by its word in creatures.txt;
/// `moment` runs through one breath.
Pose stanceOf(const std::string& name, float moment);
/// As a mirror shows it: the left hand has what the right one had.
Pose mirrored(const Pose& pose);

}  // namespace art
