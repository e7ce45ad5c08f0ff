#pragma once
#include <vector>

#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/ui/BasePanel.h"

class GoodsItem;
class ProgressBar;

/// Loot that is diced for, one piece after the other; each has half a minute. Who gets it, the server decides.
class TeamBossDropView : public BasePanel {
public:
    explicit TeamBossDropView(const m_team_boss_roll_info_toc& record);
    void onEnter() override;
    void onExit() override;
    void onCloseClickedHandler() override;

    void updateView(const m_team_boss_roll_info_toc& record);
    void onOneRollFinish(int id);

private:
    void startNext();
    void tick();
    void roll();
    void giveUp();

    int64_t endTime_ = 0;
    std::vector<p_team_boss_roll> pieces_;  // still to be diced for; the first is on show
    int id_ = 0;                            // its id
    int ticks_ = 0;                         // since it came
    bool waits_ = false;                    // its time ran out and the question was asked
    bool hasRolled_ = false;                // for that piece
    Ref<AlertView> question_;               // speaks of the piece on show and goes with it
    GoodsItem* item_;
    Label* name_;
    ProgressBar* bar_;
    UIButton* dice_;
};
