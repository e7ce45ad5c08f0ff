#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class DigitLabel;
class HtmlLabel;
class Label;
class PriceTag;
class ProgressBar;
class RewardRow;

/// The own VIP level and the way to the next one; every level with what it grants, its gift and its showpiece.
class VipNewView : public BasePanel {
public:
    VipNewView();
    void onEnter() override;
    void showIndex(int level) override;

private:
    void addHead();
    void addContent();
    void updateData();
    void updateContent(int level);
    void showWhetherSold();
    void showPiece(int level);

    Layout layout_;
    int selectIndex_ = 1;
    bool isInit_ = false;  // a level was asked for: the first answer leaves it there
    DigitLabel* level_;
    Node* heading_ = nullptr;
    ProgressBar* progress_;
    HtmlLabel* way_;
    Node *privileges_ = nullptr, *piece_ = nullptr, *service_;
    Label* gift_;
    RewardRow* goods_;
    PriceTag *full_, *special_;
    UIButton* get_;
    class MultiLabel* from_;  // which level it takes
};
