#pragma once
#include "gamecore/common/BossBaseView.h"

class SystemOpenTipView;
class UITabBar;

/// Stands where the quests do while the own team has a demon to fight: where it hides, and who comes along.
class FamilyTeamInfoView : public BossBaseView {
public:
    FamilyTeamInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void showTask(Node& page);
    void showTeam(Node& page);
    UITabBar* tabs_;
    SystemOpenTipView* tip_;  // what opens next
    Ref<> page_;
    double nextCall_[2] = {};  // to the guild, to the team: server seconds
};
