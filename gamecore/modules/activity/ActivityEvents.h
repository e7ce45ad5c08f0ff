#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<> ICON_STATUS_CHANGE{"ICON_STATUS_CHANGE"};            // an activity began or ended
inline constexpr Event<> MAINUI_ACTNOTICE_CHANGE{"MAINUI_ACTNOTICE_CHANGE"};  // another one may be the most important
inline constexpr Event<int> MAINUI_CREATE_ACTNOTICE{"MAINUI_CREATE_ACTNOTICE"};        // "go there?", by its id
inline constexpr Event<OpenClose> OPEN_CLOSE_ACTIVITY_BOX{"OPEN_CLOSE_ACTIVITY_BOX"};  // the chests that fall
}  // namespace EventType
