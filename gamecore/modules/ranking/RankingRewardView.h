#pragma once
#include "gamecore/ui/BasePanel.h"

struct RankingRewards;

/// Which places of a leaderboard earn what.
class RankingRewardView : public BasePanel {
public:
    explicit RankingRewardView(const RankingRewards& asked);
};
