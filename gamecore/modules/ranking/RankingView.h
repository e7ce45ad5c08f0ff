#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The leaderboards of this server and of the battles across servers.
class RankingView : public UITabBasePanel {
public:
    explicit RankingView(const OpenClose& asked);
};
