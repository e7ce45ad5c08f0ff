#pragma once
#include "art/sheets/paint/Canvas.h"

namespace art {

/// Darker towards the edges, so that the eye rests where somebody stands.
void vignette(Canvas& c, float x0, float y0, float from, float strength);
/// Three steps of stone with a golden line, for whoever is shown; `rx` is half as wide as its top.
void pedestal(Canvas& c, float x0, float foot, float rx);

}  // namespace art
