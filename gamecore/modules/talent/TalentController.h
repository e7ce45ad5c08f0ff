#pragma once
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mission/AskOnce.h"

/// Asks for steps, one after the other: none is paid twice, and nothing is claimed or reset that is gone already.
namespace TalentController {
AskOnce& asking();
template <class M>
void ask(const M& message) {
    if (asking().may()) ProtoManager::send(message);
}
}  // namespace TalentController
