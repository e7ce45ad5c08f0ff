#pragma once
#include "art/figures/Cel.h"

namespace art {

/// Takes the package's baked ground shadow out of a picture and returns it as a picture of its own.
Picture takeShadow(Picture& picture);

/// Dyes cloth and metal; skin and hair keep their colour.
void dye(Picture& picture, Pixel colour);

/// Multiplies the colours; `light` 1 leaves them as they are.
void shade(Picture& picture, Pixel colour, float light);

/// Brings a drawing of the package to the size of our figures and makes it crisp again. All parts of a figure get
/// the same sub-pixel position, whatever their size, so that they fit together afterwards.
Cel enlarged(const Cel& cel, double scale);
Cel enlargedSoftly(const Cel& cel, double scale);

}  // namespace art
