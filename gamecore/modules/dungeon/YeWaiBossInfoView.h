#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/MultiLabel.h"
#include "proto/dungeon.h"

class Sprite;
class UIButton;

/// On the fields: the boss of the floor below, whether he lives, and the way to him. Strong players see it, as long as
/// the main screen shows its everyday state and nobody fights.
class YeWaiBossInfoView : public BaseLayer {
public:
    YeWaiBossInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void showWithMainUI();
    bool isInTheWay() const;
    void look();
    void go();
    p_dabao_boss boss_;
    bool isAway_ = false;
    double awayUntil_ = 0;  // Clock seconds
    Sprite* head_;
    MultiLabel* line_;
    Label* state_;
    UIButton* go_;  // in looks only: all of the strip leads there
};
