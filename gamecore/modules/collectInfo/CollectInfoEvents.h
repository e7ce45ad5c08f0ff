/*
 * The event by which the phone verification window is opened and closed.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_COLLECTION_INFO_VIEW{"OPEN_CLOSE_COLLECTION_INFO_VIEW"};
}
