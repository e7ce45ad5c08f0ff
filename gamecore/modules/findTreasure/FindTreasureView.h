#pragma once
#include <array>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class HtmlLabel;
class Label;
class MultiLabel;

/// The chamber with its twelve prizes and the rarest one in their middle; below, what a draw costs.
class FindTreasureView : public BasePanel {
public:
    FindTreasureView();
    void onEnter() override;

private:
    void addStage();
    void addOffers();
    void addWays();
    void refresh() override;
    void showPrizes();
    void showTime();
    void showFree();
    void press(int draws) const;

    Layout layout_;
    GoodsItem* rarest_ = nullptr;
    std::array<GoodsItem*, 12> prizes_{};
    Node* sealed_;  // chests in their places, until the server tells what they hold
    std::array<UIButton*, 3> draws_{};
    UIButton *exchange_ = nullptr, *depot_ = nullptr;
    Node* time_ = nullptr;
    Label *clock_ = nullptr, *points_ = nullptr;
    HtmlLabel* advert_ = nullptr;
    Node* advertPlate_ = nullptr;
    MultiLabel *keys_ = nullptr, *free_ = nullptr;
};
