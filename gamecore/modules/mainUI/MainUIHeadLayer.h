#pragma once
#include "engine/node/Node.h"

class DigitLabel;
class Label;
class ProgressBar;
class Sprite;
class UIButton;

/// The player: portrait, level, strength, life and mana; beside him his buffs, his PK mode, the VIP and recharge buttons.
class MainUIHeadLayer : public Node {
public:
    static constexpr Size kSize{272, 170};
    MainUIHeadLayer();
    void onEnter() override;

private:
    void addBars();
    void addSideButtons();
    void updateBars(bool moving);
    void updatePKMode(int mode);
    void updateForMap();

    Label *level_, *hpLabel_, *mpLabel_;
    ProgressBar *hpProgress_, *mpProgress_;
    DigitLabel* power_;
    Sprite *pkModeImg_, *vipLevel_;
    UIButton *vipBtn_, *rechargeBtn_;
};
