#pragma once
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mission/AskOnce.h"

/// Asks for what is done to beast-soul gear, one step after the other: none is paid twice.
namespace ArsenalController {
AskOnce& asking();
template <class M>
void ask(const M& message) {
    if (asking().may()) ProtoManager::send(message);
}
void showWays(bool toGear);  // to the material of pieces, or of crystals
}  // namespace ArsenalController
