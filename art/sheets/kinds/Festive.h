#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {
KindTable festiveKinds();  // petal, banquet, spoon, milkyway, heart
}
