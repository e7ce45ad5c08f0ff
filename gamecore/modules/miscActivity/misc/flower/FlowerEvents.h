/*
 * Declares the event that asks for a receiver of flowers from the bag.
 */
#pragma once
#include "gamecore/modules/bag/BagEvents.h"

namespace EventType {
inline constexpr Event<ItemWindow> OPEN_SELECT_FLOWER_TARGET_VIEW{"OPEN_SELECT_FLOWER_TARGET_VIEW"};
}
