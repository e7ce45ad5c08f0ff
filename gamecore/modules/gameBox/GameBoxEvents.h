/*
 * The window's open and close event, and the news of the installation.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_GAMEBOX_VIEW{"OPEN_CLOSE_GAMEBOX_VIEW"};
inline constexpr Event<> INTALLED_GAME_BOX{"INTALLED_GAME_BOX"};
}  // namespace EventType
