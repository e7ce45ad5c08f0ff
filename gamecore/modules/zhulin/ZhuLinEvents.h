/*
 * Declares the event on which ZhuLinController.cpp opens the tabbed window.
 */
#pragma once
#include "gamecore/modules/bag/BagEvents.h"

namespace EventType {
inline constexpr Event<ItemWindow> OPEN_CLOSE_ZHULIN_VIEW{"OPEN_CLOSE_ZHULIN_VIEW"};
}
