#pragma once
#include "gamecore/manager/Event.h"

/// A part of an advancing system: what lies in its slot grows here.
struct EquipAdvanceWindow : OpenClose {
    int equipId = 0;  // item type; 0: the slot is empty
    int loadposition = 0;
};
namespace EventType {
inline constexpr Event<EquipAdvanceWindow> OPEN_CLOSE_EQUIPADVANCE_VIEW{"OPEN_CLOSE_EQUIPADVANCE_VIEW"};
}
