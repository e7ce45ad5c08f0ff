/*
 * Declares rankKinds, which hands a table of kinds back by value.
 */
#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {
KindTable rankKinds();  // tier
}
