#pragma once
#include "gamecore/modules/shop/ShopCard.h"

class PriceTag;
class UIButton;
struct shop2Row;

/// Something for less, and only so often: the former price struck through, the present one, and how many are left.
class LimitedCard : public ShopCard {
public:
    struct Look {
        Size size{322, 150};
        const char *price = "现价：", *left = "数量：", *unit = "";
    };
    /// Places also `oldText` `old` `priceText` `price` `leftText` `left` `buyBtn`.
    explicit LimitedCard(Layout& layout) : LimitedCard(layout, Look{}) {}
    LimitedCard(Layout& layout, const Look& look);
    void show(const shop2Row& offer, int left);
    UIButton* getBuyBtn() const { return buy_; }

private:
    PriceTag *old_, *price_;
    Label* left_;
    UIButton* buy_;
    const char* unit_;
};
