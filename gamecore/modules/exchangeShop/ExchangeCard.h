#pragma once
#include "gameconfig/npcExchange.h"
#include "gamecore/modules/shop/ShopCard.h"

class MultiLabel;
class PriceTag;
class UIButton;

/// One thing of the exchange: what it is, what it costs, and the button that gets it.
class ExchangeCard : public ShopCard {
public:
    static constexpr Size kSize{286, 124};
    explicit ExchangeCard(Layout& layout);
    void show(const npcExchangeRow& row);

private:
    void press() const;
    const npcExchangeRow* row_ = nullptr;
    PriceTag* price_;
    MultiLabel* cost_;
    UIButton* button_;
};
