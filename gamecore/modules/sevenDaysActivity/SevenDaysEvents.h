#pragma once
#include <vector>

#include "gamecore/manager/Event.h"

struct SevenDaysState : OpenClose {
    std::vector<bool> done;  // from the first day on
};

int getDayOfSevenGoals();           // from 1 on; 0: not told yet
int getOfferOfSevenGoals(int day);  // the item that the day offers for less; 0: none

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW{"OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW"};
inline constexpr Event<SevenDaysState> OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW{
    "OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW"};
}  // namespace EventType
