#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class GrowthStep;
class Label;
class MultiLabel;
class Sprite;
class TableView;

/// The four types of cultivation and the next star of the chosen one. It follows the player from one that he has led as
/// far as he can to the next.
class CollegeView : public BasePanel {
public:
    explicit CollegeView(const OpenClose& what);
    void onEnter() override;
    void showIndex(int index) override;  // of a type, from 1
    void answered(bool rises);           // to its request

private:
    void refresh() override;
    void showType();
    void pointTheWay();
    void cultivate();
    void buy();
    int getType() const;

    Layout layout_;
    const bool couldRise_;  // when it opened
    bool isDone_ = false;   // nothing is left to do here
    AskOnce& asking_ = askOnceOf<CollegeView>();
    TableView* list_;
    GoodsItem* item_;
    Label* name_;
    MultiLabel* level_;
    Node* condition_;
    Sprite* stars_[10];
    GrowthStep* step_;
    Node* guided_ = nullptr;
};
