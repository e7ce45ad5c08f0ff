#pragma once
#include "gamecore/common/tell/SellingHand.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class ProgressBar;
struct mount2Row;

/// Leads a system to its next order: what it takes, and what it becomes.
class RoleStrongerUpgradeView : public BasePanel {
public:
    explicit RoleStrongerUpgradeView(int system);
    void onEnter() override;

private:
    void refresh() override;
    bool isLast() const;
    void askForGold();
    void buyMissing();
    void advance();
    int64_t getMissingExp() const;
    int64_t getExpInBag() const;  // that his pills would give
    int countMissing() const;
    int countToBuy() const;
    int64_t getDiscountPrice() const;
    void showPrice(int missing, bool isDiscounted);
    void showCoins();
    void pointTheWay(bool canAdvance);

    Layout layout_{"RoleStrongerUpgradeView"};
    const int system_;
    const mount2Row* row_ = nullptr;  // of the order it has
    int order_ = 0;
    int64_t expInBag_ = 0;  // as it is shown
    Node *name_ = nullptr, *model_ = nullptr, *gainBand_ = nullptr;
    ProgressBar* exp_ = nullptr;
    Label *cost_ = nullptr, *owned_ = nullptr, *gain_ = nullptr, *bought_ = nullptr;
    class PriceTag* price_ = nullptr;
    UIButton *advance_ = nullptr, *quick_ = nullptr, *guided_ = nullptr;
    SellingHand offer_{"元宝快速进阶"};
};
