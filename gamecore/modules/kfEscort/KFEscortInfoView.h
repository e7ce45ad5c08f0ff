#pragma once
#include "gamecore/modules/dungeon/BossBaseView.h"

class HtmlLabel;

/// On the escort's map: where a cart is taken, where it goes, and the way back to one that was left behind.
class KFEscortInfoView : public BossBaseView {
public:
    KFEscortInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void lookForCart();
    HtmlLabel* words_;
    Node* ranks_;  // the way to them
    bool isFar_ = false;
};
