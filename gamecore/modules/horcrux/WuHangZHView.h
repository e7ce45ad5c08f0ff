#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class Label;
class MultiLabel;
class PrizeRing;
class UIButton;

/// A worn artifact takes another element, by chance.
class WuHangZHView : public BasePanel {
public:
    WuHangZHView();
    void onEnter() override;

private:
    void choose(int hole);
    void showHoles();
    void showElement();
    void setBusy(bool isBusy);
    void ask(bool forGold);

    Layout layout_;
    Node* holes_ = nullptr;
    PrizeRing* ring_;
    GoodsItem* item_;
    Label* name_;
    MultiLabel* element_;
    UIButton *normal_, *advanced_;
    int hole_ = 0;
    Ref<> turns_;  // there while the ring does
};
