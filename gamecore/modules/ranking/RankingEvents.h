#pragma once
#include "gamecore/manager/Event.h"

/// What places of a leaderboard earn.
struct RankingRewards : OpenClose {
    int type = 0;  // group of the table of rewards
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_RANKING_VIEW{"OPEN_CLOSE_RANKING_VIEW"};  // `index`: a tab
inline constexpr Event<RankingRewards> OPEN_CLOSE_RANDKING_REWARD_VIEW{"OPEN_CLOSE_RANDKING_REWARD_VIEW"};
}  // namespace EventType
