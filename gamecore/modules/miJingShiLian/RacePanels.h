#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/ui/MultiLabel.h"

class DigitLabel;

/// On the trial's map: the player's points and place.
class MiJingShiLianInfoView : public BossBaseView {
public:
    MiJingShiLianInfoView();
    void onEnter() override;

private:
    void refresh() override;
    MultiLabel *score_, *rank_;
};

/// On the field of honour: the rules until it begins, then who still stands; and what there is to win.
class BattleOfHonorInfoView : public BossBaseView {
public:
    BattleOfHonorInfoView();
    void onEnter() override;

private:
    void refresh() override;
    Node *rules_, *caption_;
    DigitLabel* left_;
};
