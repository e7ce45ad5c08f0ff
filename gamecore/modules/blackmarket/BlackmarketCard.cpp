/*
 * Shows one offer of the black market and starts its purchase. The constructor builds all the
 * parts once; show() then fills them from an offer and keeps a copy in offer_, which ask() reads
 * when the buy button is pressed. So show() has to run before a press can mean anything. The
 * purchase itself is handed to BlackmarketController after the player has confirmed.
 */
#include "gamecore/modules/blackmarket/BlackmarketCard.h"

#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/blackmarket/BlackmarketController.h"
#include "gamecore/modules/blackmarket/BlackmarketModel.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/ui/ui.h"

BlackmarketCard::BlackmarketCard(Layout& layout)
    : ShopCard(layout, {.size = kSize, .nameSize = 20, .icon = {.clickEnable = true, .isShowNum = true}}) {
    const TextStyle caption{.size = 18, .color = ui::color::plain};
    layout.add(this, ui::newLabel("售价：", caption), "priceText", {0, 0.5f});
    price_ = layout.add(this, make<PriceTag>(PriceTag::Options{24}), "price", {0, 0.5f});
    layout.add(this, ui::newLabel("原价：", {.size = 18, .color = ui::color::grey}), "oldText", {0, 0.5f});
    old_ = layout.add(this, make<PriceTag>(PriceTag::Options{18, true}), "old", {0, 0.5f});
    badge_ = layout.add(this, ui::newSpr("#zhekoushop/9.png"), "badge");
    buy_ = layout.add(this, ui::newRedButton("购买", {130, 46}), "buyBtn");
    buy_->onClick([this] { ask(); });
    buy_->setCoolingTime(1);  // whoever is not asked any more would pay twice
    barred_ = layout.add(this, ui::new9Spr("#common/normalBj.png", {204, 34}), "barred");
    ui::alignCenter(
        *barred_, *barred_->addChild(ui::newLabel("获得入场资格后方可购买", {.size = 16, .color = ui::color::tabOff})));
    stamp_ = layout.add(this, ui::newSpr("#blackmarket/out.png"), "out", 2);
}

// Each call sets visibility, grey and opacity for both outcomes, so a card can be given another
// offer without keeping the look of the last one.
void BlackmarketCard::show(const p_black_market_goods& offer, bool canBuy) {
    offer_ = offer;
    const auto* item = gameconfig::itemVO[offer.type_id];
    // An item missing from the table gets an empty name.
    showGoods({.typeid_ = offer.type_id, .num = offer.unit, .bind = offer.is_bind},
              item ? std::string(item->name) : "");
    price_->show(Money::Gold, offer.price);
    old_->show(Money::Gold, offer.original_price);
    badge_->setVisible(!offer.discount_str.empty());
    // The discount text is part of the picture's name: "5" loads "#zhekoushop/5.png". An empty
    // text names no picture, so the badge is hidden instead.
    if (badge_->isVisible()) ui::changeSpr(badge_, "#zhekoushop/" + offer.discount_str + ".png");
    const bool isOut = BlackmarketModel::isSoldOut(offer);
    stamp_->setVisible(isOut);
    getIcon()->setGrey(isOut);
    getIcon()->setOpacity(isOut ? 110 : 255);
    buy_->setVisible(canBuy);
    buy_->setGrey(isOut);
    constexpr uint8_t kFaint = 120;
    // The casts give the list a single element type; without them it could not be deduced from
    // different pointer types.
    for (Node* part : {static_cast<Node*>(price_), static_cast<Node*>(old_), static_cast<Node*>(badge_)})
        part->setOpacity(isOut ? kFaint : 255);
    barred_->setVisible(!canBuy);
    barred_->setOpacity(isOut ? 90 : 255);
}

void BlackmarketCard::ask() const {
    // Checked at the press, since the sale may end while the card is on screen. The end itself is
    // already too late: with end_time 1000, a press at 1000 is refused.
    if (BlackmarketModel::getInstance().info.end_time <= GameGlobal().serverTime)
        return NotifyOnScreen::add("活动已结束");
    ui::createAlertView(
        {.btns = {{"取 消"}, {"确 定", [typeId = offer_.type_id] { BlackmarketController::buy(typeId); }}},
         .text = "是否确定花费" + std::to_string(offer_.price) + "不绑定元宝购买该道具？",
         .alertTag = "blackmarkettag",
         .silence = AlertView::Silence::Offer});
}
