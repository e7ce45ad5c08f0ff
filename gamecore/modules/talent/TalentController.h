#pragma once
#include "gamecore/common/AskOnce.h"

/// Asks for steps, one after the other: none is paid twice, and nothing is claimed or reset that is gone already.
namespace TalentController {
AskOnce& asking();
}  // namespace TalentController
