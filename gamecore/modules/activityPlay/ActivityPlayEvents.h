#pragma once
#include "gamecore/manager/Event.h"

/// What one should know before going to an activity, and the ways there.
struct OpenActivityDetail : OpenClose {
    enum Kind { Timed = 1, Calendar, Dungeon } kind = Timed;
    int id = 0;          // a row of `activity`, `activityplay` or `everyDayFBInfo`
    bool enters = true;  // it goes on: one can go there
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_ACTIVITY_PLAY_VIEW{"OPEN_CLOSE_ACTIVITY_PLAY_VIEW"};
inline constexpr Event<OpenActivityDetail> OPEN_CLOSE_ACTIVITY_DETAIL_VIEW{"OPEN_CLOSE_ACTIVITY_DETAIL_VIEW"};
}  // namespace EventType
