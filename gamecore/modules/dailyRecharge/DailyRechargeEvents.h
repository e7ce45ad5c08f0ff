#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_DAILY_RECHARGE_VIEW{"OPEN_CLOSE_DAILY_RECHARGE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_RECHARGE_FANG_SONG_VIEW{"OPEN_CLOSE_RECHARGE_FANG_SONG_VIEW"};
}  // namespace EventType

bool hasDailyTiersLeft();  // of today's recharges: some reward was not taken yet
