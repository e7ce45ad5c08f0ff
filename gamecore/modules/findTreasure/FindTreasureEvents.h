/*
 * Names the events that open and close the five panels around the treasure hunt, so a sender needs
 * no view's header; FindTreasureController.cpp ties each event to its panel.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FIND_TREASURE_VIEW{"OPEN_CLOSE_FIND_TREASURE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_TREASURE_DEPOT_VIEW{"OPEN_CLOSE_TREASURE_DEPOT_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_TREASURE_RECORD_VIEW{"OPEN_CLOSE_TREASURE_RECORD_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_EXCHANGE_EQUIP_VIEW{"OPEN_CLOSE_EXCHANGE_EQUIP_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_EXCHANGE_RECORD_VIEW{"OPEN_CLOSE_EXCHANGE_RECORD_VIEW"};
}  // namespace EventType
