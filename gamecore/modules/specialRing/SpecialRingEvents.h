/*
 * Declares the event that opens or closes the special ring panel.
 */
#pragma once
#include "gamecore/modules/bag/BagEvents.h"

namespace EventType {
inline constexpr Event<ItemWindow> OPEN_CLOSE_SPECIAL_RING_VIEW{"OPEN_CLOSE_SPECIAL_RING_VIEW"};
}
