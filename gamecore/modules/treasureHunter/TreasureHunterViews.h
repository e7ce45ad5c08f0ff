#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;
class UIButton;

/// What the envoy offers: a commission for guild contribution, or its end at once for gold.
class TreasureHunterView : public BasePanel {
public:
    TreasureHunterView();
    void onEnter() override;

private:
    void updateView();
    UIButton *accept_, *finish_;
    Label* left_;
};

/// The own fugitive is found: who he is, how long he stays, and the way into his den.
class TreasureHunterFBEntryView : public BasePanel {
public:
    TreasureHunterFBEntryView();
    void onEnter() override;

private:
    void updateTime();
    Label* time_;
};

/// How many of them to finish for gold; also for the endless trial.
class TreasureHunterCompleteView : public BasePanel {
public:
    explicit TreasureHunterCompleteView(const OpenClose& how);
    void showIndex(int) override {}
    static int priceOf(int type);
    static int mostOf(int type);  // only what is left is paid for

private:
    void confirm(int64_t num);
    int type_;
    class MoneyLabel* total_;
};
