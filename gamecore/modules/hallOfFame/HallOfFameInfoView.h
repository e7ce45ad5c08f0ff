#pragma once
#include "gamecore/common/BossBaseView.h"

/// The panel of a stage: who has to fall, and what that brings.
class HallOfFameInfoView : public BossBaseView {
public:
    HallOfFameInfoView();
    void onEnter() override;

private:
    void refresh() override;

    class MultiLabel *target_, *rewardName_;
    class RewardRow* rewards_;
};
