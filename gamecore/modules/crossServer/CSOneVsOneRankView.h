#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/ui/BasePanel.h"
#include "proto/crossserver.h"

/// Who leads the tournament now.
class CSOneVsOneRankView : public BasePanel {
public:
    CSOneVsOneRankView();
    void onEnter() override;

private:
    void refresh() override;
    RankTable<p_duel_rank>* table_;
};
