#pragma once
#include "art/figures/Cel.h"

namespace art {

/// Takes the package's baked ground shadow out of a picture and returns it as a picture of its own.
Picture takeShadow(Picture& picture);

void brighten(Picture& picture, float light);

/// Brings a drawing of the package to the size of our figures and makes it crisp again. All parts of a figure get
/// the same sub-pixel position, whatever their size, so that they fit together afterwards.
Cel enlarged(const Cel& cel, double scale);
Cel enlargedSoftly(const Cel& cel, double scale);

/// Puts a soft light behind the drawing that follows its outline.
Cel withHalo(const Cel& cel, Pixel colour);
/// One drawing over another, both seen from the same foot point.
Cel over(const Cel& below, const Cel& above);

/// The mean of each value and `half` neighbours on both sides; `step` is 1 along rows, their length along columns.
std::vector<float> averaged(const std::vector<float>& values, int step, int half);

Pixel pixelOf(uint32_t rgb);

}  // namespace art
