#pragma once
#include "gamecore/common/BossBaseView.h"
#include "proto/p_monster_statistic.h"

class TableView;

/// At the edge of the maps where many fight one boss: who of them is alive. A tap leads there.
class BossView : public BossBaseView {
public:
    BossView();
    void onEnter() override;

    /// Those of a list that are shown: with guilds only the greater ones; the living first, the strongest on top.
    static std::vector<p_monster_statistic> sorted(std::vector<p_monster_statistic> all, bool ofGuild);
    static bool isAlive(const p_monster_statistic& boss) { return boss.cur_num > 0; }

private:
    void refresh() override;
    std::vector<p_monster_statistic> shown_;
    TableView* list_;
    class UIButton* where_;
};
