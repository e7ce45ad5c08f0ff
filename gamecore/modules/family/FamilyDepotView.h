#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_goods.h"

class CheckBoxButton;
class GoodsGrid;
class GoodsModel;
class MultiLabel;
class UIButton;

/// The guild's depot beside what the player could give. Contribution is earned here, and spent.
class FamilyDepotView : public BaseLayer {
public:
    explicit FamilyDepotView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    void addControls();
    void refresh() override;
    void tapStored(GoodsModel& goods);
    void destroyChosen();
    void stopSelecting();

    Layout layout_;
    GoodsGrid *depot_, *bag_;
    MultiLabel *contribution_, *count_;
    UIButton* destroy_ = nullptr;
    std::vector<p_goods> gifts_;
    bool isGuided_ = false;
};
