#pragma once
#include "gamecore/modules/shop/ShopCard.h"
#include "proto/p_black_market_goods.h"

class PriceTag;
class Sprite;
class UIButton;

/// One offer: what it is, what it costs now and cost before, and whether any is left.
class BlackmarketCard : public ShopCard {
public:
    static constexpr Size kSize{305, 176};
    explicit BlackmarketCard(Layout& layout);
    void show(const p_black_market_goods& offer, bool canBuy);

private:
    void ask() const;

    p_black_market_goods offer_;
    PriceTag *price_, *old_;
    UIButton* buy_;
    Sprite* badge_;
    Node *stamp_, *barred_;
};
