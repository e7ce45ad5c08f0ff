#pragma once
#include "art/figures/model/Hero.h"

namespace art {

/// Somebody small is no shrunken hero: a round head that is a third of him, no neck, a soft belly. His hands and feet are
/// where a hero's are, `childLow` times as high, so that he moves as they do. Not shaded yet.
constexpr float childLow = 0.68f;
Sculpture childBody(const Outfit& dress, bool isGirl, const Pose& pose);

}  // namespace art
