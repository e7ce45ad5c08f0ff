#pragma once
#include "gamecore/manager/Event.h"

/// The hall of all activities: 1 the calendar, 2 what is always there, 3 rewards.
struct OpenActivityHall : OpenClose {
    int detailindex = 3;  // of the calendar: 1 every day, 2 for a short time, 3 others
};

/// The panel of the chests that fall: open for whoever comes for them, folded where they begin by themselves.
struct OpenChests : OpenClose {
    bool isWished = true;
};

namespace EventType {
inline constexpr Event<> ICON_STATUS_CHANGE{"ICON_STATUS_CHANGE"};            // an activity began or ended
inline constexpr Event<> MAINUI_ACTNOTICE_CHANGE{"MAINUI_ACTNOTICE_CHANGE"};  // another one may be the most important
inline constexpr Event<int> MAINUI_CREATE_ACTNOTICE{"MAINUI_CREATE_ACTNOTICE"};  // "go there?", by its id
inline constexpr Event<OpenChests> OPEN_CLOSE_ACTIVITY_BOX{"OPEN_CLOSE_ACTIVITY_BOX"};
inline constexpr Event<OpenActivityHall> OPEN_CLOSE_ACTIVITY_VIEW{"OPEN_CLOSE_ACTIVITY_VIEW"};
inline constexpr Event<bool> ACTIVITY_LIST_UPDATE{
    "ACTIVITY_LIST_UPDATE"};  // counts of today; whether they are the first
}  // namespace EventType
