/*
 * Declares the event that opens and closes the trial panel, so that senders needn't include the
 * panel itself.
 */
#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_MISSION_TRIAL_VIEW{"OPEN_CLOSE_MISSION_TRIAL_VIEW"};
}
