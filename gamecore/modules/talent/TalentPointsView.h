#pragma once
#include <functional>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class CostLine;
class Label;
class MaterialItem;
class MultiLabel;
class UIButton;

/// Nine potential points on one way: each costs crystals and coins, may fail, and gives talent points.
class TalentPointsView : public BaseLayer {
public:
    TalentPointsView(Size room, std::function<void()> train);
    void onEnter() override;

private:
    void refresh() override;
    void addSale();
    void showSale();
    void activate();

    Layout layout_;
    std::vector<Node*> balls_;
    Node *map_, *wires_ = nullptr, *frame_, *crystalName_, *gain_, *top_;
    MultiLabel* chance_;
    MaterialItem* crystals_;
    CostLine* coins_;
    UIButton *activate_, *sale_;
    Label* saleTime_;
};
