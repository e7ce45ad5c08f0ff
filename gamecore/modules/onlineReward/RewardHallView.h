#pragma once
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/ui/UITabBasePanel.h"

/// All that is given away, a tab for each kind.
class RewardHallView : public UITabBasePanel {
public:
    explicit RewardHallView(const OpenClose& how) : RewardHallView(RewardHall::places(), how.index) {}
    void onEnter() override;
    void showIndex(int place) override;

private:
    RewardHallView(std::vector<int> places, int first);
    std::vector<int> places_;
};
