/*
 * Declares the events for the two beast windows; the second carries an ItemWindow, since a bag
 * item opens it too.
 */
#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagEvents.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENSHOU_VIEW{"OPEN_CLOSE_SHENSHOU_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW{"OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW"};
}  // namespace EventType
