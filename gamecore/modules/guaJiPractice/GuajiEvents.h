/*
 * Names three events that each carry an OpenClose; a sender dispatches one with kOpen or kClose to
 * steer a window.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_GUAJI_PRACTICE_VIEW{"OPEN_CLOSE_GUAJI_PRACTICE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_GUAJIPARACTICE_VIEW{"OPEN_CLOSE_GUAJIPARACTICE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_HANGUPPRACTICE_VIEW{"OPEN_CLOSE_HANGUPPRACTICE_VIEW"};
}  // namespace EventType
