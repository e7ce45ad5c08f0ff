#pragma once
#include "gamecore/manager/Event.h"
#include "proto/p_slot_foster.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FORGE_VIEW{"OPEN_CLOSE_FORGE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_JEWELER_VIEW{"OPEN_CLOSE_JEWELER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_FURNACE_VIEW{"OPEN_CLOSE_FURNACE_VIEW"};
inline constexpr Event<p_slot_foster> EQUIP_SLOT_UPDATE_SINGLE{"EQUIP_SLOT_UPDATE_SINGLE"};  // a slot grew
inline constexpr Event<int> SHOW_RECIPE{"SHOW_RECIPE"};           // of that item, in the window that is open
inline constexpr Event<> ITEM_COMPOSE_SUCC{"ITEM_COMPOSE_SUCC"};  // for every window that makes items
inline constexpr Event<> UPDATE_SMELT_VIEW{"UPDATE_SMELT_VIEW"};
inline constexpr Event<bool> UPDATE_SMELT_VIEW_RESULT{"UPDATE_SMELT_VIEW_RESULT"};  // whether it succeeded
}  // namespace EventType
