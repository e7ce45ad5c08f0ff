#pragma once
#include "gamecore/common/AskOnce.h"

/// Asks for steps, one after the other: none is paid twice, and no rinse rolls over what the last has just brought.
namespace AlchemistController {
AskOnce& asking();
}  // namespace AlchemistController
