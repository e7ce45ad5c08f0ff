#pragma once
#include <functional>
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class Label;
struct m_jieri_jidc_info_toc;

/// A table of eight dishes. A spoon turns to the one that was tasted; who has had them all on one day is a god of
/// eating.
class JieRiDacan : public BasePanel {
public:
    static constexpr int kDishes = 8, kRest = 5;  // the place to which the spoon points at first

    JieRiDacan();
    void onEnter() override;
    void onExit() override;
    /// How far it turns from one place to another, after its whole turns.
    static float lastTurn(int from, int to);
    bool isSpinning() const { return isSpinning_; }
    void tasted(const std::vector<int32_t>& won);  // items, a piece each

private:
    struct Tier {
        class UIButton* button;
        class MultiLabel* price;
    };
    void refresh() override;
    void showDishes(const m_jieri_jidc_info_toc& feast);
    void taste(int tier);
    void ask(int count, int tickets);
    void spinTo(int place, std::function<void()> stopped);
    void stop();
    void buyAchievement();

    Layout layout_;
    Node* spoon_;
    GoodsItem* onTable_[kDishes] = {};
    GoodsItem* cells_[kDishes] = {};
    Label* count_;
    Tier tiers_[3];
    class RewardRow* preview_;
    UIButton *achievements_, *buy_;
    int at_ = kRest, paid_ = 0;  // tickets of the tasting under way
    bool isSpinning_ = false;
    std::function<void()> stopped_;  // what follows when the spoon stands still
};
