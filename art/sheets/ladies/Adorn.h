#pragma once
#include "art/sheets/ladies/Silk.h"

namespace art {

/// What is worn and embroidered.
void petal(Silk& silk, Spot base, Spot tip, float wide, Tint dark, Tint pale);
void blossom(Silk& silk, Spot at, float size, Tint colour, float lean);  // five round petals
void peony(Silk& silk, Spot at, float size, Tint colour);
void pearl(Silk& silk, Spot at, float size, Tint colour);
void bow(Silk& silk, Spot at, float size, Tint colour);
/// It turns as it falls and ends in swallow's tails.
void ribbon(Silk& silk, const Way& way, float wide, Tint colour);

}  // namespace art
