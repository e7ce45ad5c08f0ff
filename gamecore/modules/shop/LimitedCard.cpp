/*
 * Fills a ShopCard with a struck former price, the present price, the number left and a button
 * that buys one piece at once. The constructor places the parts, and show() can be called again to
 * put another offer or number on the same card.
 */
#include "gamecore/modules/shop/LimitedCard.h"

#include "gameconfig/shop2.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/ui.h"

// Only the pointer to the unit is kept, so it must outlive the card, as a string literal does.
LimitedCard::LimitedCard(Layout& layout, const Look& look)
    : ShopCard(layout, {.size = look.size, .nameSize = 20, .icon = {.clickEnable = true}}), unit_(look.unit) {
    const TextStyle caption{.size = 18, .color = ui::color::plain};
    layout.add(this, ui::newLabel("原价：", {.size = 18, .color = ui::color::grey}), "oldText", {0, 0.5f});
    old_ = layout.add(this, make<PriceTag>(PriceTag::Options{18, true}), "old", {0, 0.5f});
    layout.add(this, ui::newLabel(look.price, caption), "priceText", {0, 0.5f});
    price_ = layout.add(this, make<PriceTag>(), "price", {0, 0.5f});
    layout.add(this, ui::newLabel(look.left, caption), "leftText", {0, 0.5f});
    left_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::yellow}), "left", {0, 0.5f});
    buy_ = layout.add(this, ui::newBlueButtonSmall("购   买", {104, 44}), "buyBtn");
    buy_->setCoolingTime(1);  // nobody is asked: two taps would buy two
}

void LimitedCard::show(const shop2Row& offer, int left) {
    showGoods({.typeid_ = offer.typeId, .num = 1, .bind = offer.isBind}, std::string(offer.goodName));
    // Both prices are shown in gold without looking at the offer's currency, so the card suits
    // gold offers only.
    old_->show(Money::Gold, offer.price);
    price_->show(Money::Gold, ShopPrice::total(offer));
    left_->setString(std::to_string(left) + unit_);
    buy_->setGrey(left <= 0);
    // Takes the two ids by value, so the offer's row needn't outlive this call.
    buy_->onClick([shop = offer.shopId, id = offer.goodsId] { ShopController::buyGoodsHandler(shop, id, 1); });
}
