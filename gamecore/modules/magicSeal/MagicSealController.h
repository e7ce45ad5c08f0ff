#pragma once
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mission/AskOnce.h"

/// Asks for what is done to seals, one step after the other: none is paid twice.
namespace MagicSealController {
AskOnce& asking();
template <class M>
void ask(const M& message) {
    if (asking().may()) ProtoManager::send(message);
}
}  // namespace MagicSealController
