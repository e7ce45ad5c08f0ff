/*
 * Declares the event at which TitleAttrView opens or closes.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_TITLE_ATTR_VIEW{"OPEN_CLOSE_TITLE_ATTR_VIEW"};
}
