#pragma once
#include "gamecore/modules/recharge/GrowthModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class RewardRows;
class UIButton;

/// Gold given once, and the steps in which it returns: the pages of the investment and of the growth fund.
class FundPage : public BaseLayer {
public:
    FundPage(GrowthModel::Type type, Size room);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void ask() const;

    GrowthModel::Type type_;
    Layout layout_;
    RewardRows* rows_;
};
