#pragma once
#include "engine/drive/Drive.h"

namespace Drive {
/// The step `monkey SECONDS [SEED] [LEFT ALONE…]`: what a hand does without looking, mostly on what takes touches. The
/// same seed does the same. A client that ends meanwhile by a fault names the last things the hand did.
Answer monkey(Step& s);
}  // namespace Drive
