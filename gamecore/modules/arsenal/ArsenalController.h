#pragma once
#include "gamecore/common/AskOnce.h"

/// Asks for what is done to beast-soul gear, one step after the other: none is paid twice.
namespace ArsenalController {
AskOnce& asking();
void showWays(bool toGear);  // to the material of pieces, or of crystals
}  // namespace ArsenalController
