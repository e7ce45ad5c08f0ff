#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/ui/BasePanel.h"
#include "proto/p_cross_team_row.h"

/// The teams that one may join.
class BattleTeamListView : public BasePanel {
public:
    BattleTeamListView();
    void onEnter() override;

private:
    void refresh() override;
    RankTable<p_cross_team_row>* table_;
};
