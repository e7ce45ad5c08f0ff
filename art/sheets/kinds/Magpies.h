/*
 * Declares the painter that turns an entry into the magpie bridge.
 */
#pragma once
#include "art/sheets/kinds/Kinds.h"

namespace art {
Painted magpieBridge(const Entry& e);
}
