#pragma once
#include "gamecore/ui/BaseLayer.h"

class GoodsItem;
class GrowthStep;
class Label;
class MultiLabel;
class TableView;

/// The ladder of medals: those that he has, and what the next one gives and costs.
class MedalAchiView : public BaseLayer {
public:
    explicit MedalAchiView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void markNext();
    void upgrade() const;

    TableView* list_;
    Label* name_;
    GoodsItem* icon_;
    GrowthStep* step_;
    MultiLabel* coins_;  // that he owns
};
