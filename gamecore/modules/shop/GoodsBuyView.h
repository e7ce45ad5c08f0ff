#pragma once
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class NumberSelect;
class PriceTag;

/// How many of it? What it costs, and what the player has.
class GoodsBuyView : public BasePanel {
public:
    explicit GoodsBuyView(const OpenGoodsBuy& how);

private:
    void addMoney(Layout& layout);
    void showTotal(int num);
    void buy(int num);

    OpenGoodsBuy how_;
    NumberSelect* num_ = nullptr;
    PriceTag* total_ = nullptr;
};
