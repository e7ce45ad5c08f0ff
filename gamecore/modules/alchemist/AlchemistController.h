#pragma once
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mission/AskOnce.h"

/// Asks for steps, one after the other: none is paid twice, and no rinse rolls over what the last has just brought.
namespace AlchemistController {
AskOnce& asking();
template <class M>
void ask(const M& message) {
    if (asking().may()) ProtoManager::send(message);
}
}  // namespace AlchemistController
