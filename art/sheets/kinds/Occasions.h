/*
 * Hands out the table that leads "occasion" and "cameo" to their painters.
 */
#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {
KindTable occasionKinds();  // occasion
}
