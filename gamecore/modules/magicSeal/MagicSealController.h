#pragma once
#include "gamecore/common/AskOnce.h"

/// Asks for what is done to seals, one step after the other: none is paid twice.
namespace MagicSealController {
AskOnce& asking();
}  // namespace MagicSealController
