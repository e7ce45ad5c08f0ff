#pragma once
#include "gamecore/common/tell/SellingHand.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

/// The seal bead grows with the soul value that recycled gear leaves.
class SealBeadView : public BaseLayer {
public:
    explicit SealBeadView(Size room);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void upgrade();

    Layout layout_;
    class GoodsItem* bead_ = nullptr;
    class Label* name_ = nullptr;
    class UIButton* packs_ = nullptr;
    class GrowthStep* step_ = nullptr;
    SellingHand offer_{"购买折扣礼包"};
};
