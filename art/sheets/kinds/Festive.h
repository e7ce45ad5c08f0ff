#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {
KindTable festiveKinds();  // petal, rose, banquet, spoon, magpies, milkyway
}
