#pragma once
#include <functional>

#include "art/figures/model/Bust.h"

namespace art {

/// Where a place in the measure of model/Head lies in the model.
std::function<Vec(Vec)> placesOnHead(const Outfit& o, const Bones& b, const Pose& pose);

/// How high above his eyes hair begins, at an angle from the middle of the face.
float hairlineOf(const Outfit& o, float around);

/// Head, face and hair, and the helmet or crown on it.
void addHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);
void addBeard(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose);

}  // namespace art
