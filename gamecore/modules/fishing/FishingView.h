#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class ReelGauge;

/// The pond at dusk: a cast, a bite, a fight with what bit. At the side the rewards for many casts.
class FishingView : public BasePanel {
public:
    FishingView();
    void onEnter() override;
    void onCloseClickedHandler() override;

private:
    void addPond();
    void addCast(int type, const char* words, int price, const char* button, const char* place);
    void addRewards();
    void showLine();
    void refresh() override;

    Layout layout_;
    Label *todayNum_ = nullptr, *time_ = nullptr;
    Node *ripples_ = nullptr, *reeling_ = nullptr, *held_ = nullptr, *rod_ = nullptr, *bent_ = nullptr,
         *rewards_ = nullptr;
    ReelGauge* gauge_ = nullptr;
    std::vector<class UIButton*> casts_;
    std::vector<Node*> prices_;
};
