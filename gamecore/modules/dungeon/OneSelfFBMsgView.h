#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/dungeon/DungeonRules.h"

class HtmlLabel;
class Label;
class UIButton;

/// The panel of a dungeon that one enters alone: who has to fall, what one gets, and the buttons that take it.
class OneSelfFBMsgView : public BossBaseView {
public:
    OneSelfFBMsgView();
    void onEnter() override;

    /// What the panel offers, by the dungeon's `copyType`; a kind without a row has another panel, or none.
    struct Kind {
        int copyType;
        bool hasButtons = true;  // else the reward is chosen in a window
        bool hasWaves = false;   // the last one is rewarded, once
    };
    static const Kind* kindOf(int mapId);

private:
    void refresh() override;
    void addReward();
    void addButtons();
    void showPrice();
    void showGuide();
    void fetchReward(int times);
    void claimMultiple();

    const struct everyDayFBVORow& row_;
    const Kind kind_;
    DungeonRules::Multiple multiple_;
    HtmlLabel* targets_[3];
    Node* rest_;  // below them
    UIButton *fetchBtn_ = nullptr, *fetchBtnMul_ = nullptr;
    Label *price_ = nullptr, *why_ = nullptr;  // why the buttons are grey
};
