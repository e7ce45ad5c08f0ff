#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/dungeon/ExitTimer.h"

class HtmlLabel;

/// In the demon's hall: whom to fell, and how long one has for it. Then it leads out.
class FamilyTeamFBInfoView : public BossBaseView {
public:
    FamilyTeamFBInfoView();
    void onEnter() override;

private:
    void refresh() override;
    HtmlLabel* target_;
    ExitTimer exit_{"", "秒后退出副本"};
};
