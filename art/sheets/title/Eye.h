#pragma once
#include "art/sheets/paint/Painting.h"

namespace art {

/// The dragon's eye from so near that it fills the picture; shut while he isn't `awake`.
void paintEye(Painting& painting, bool awake);

}  // namespace art
