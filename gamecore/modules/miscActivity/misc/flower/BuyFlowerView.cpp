/*
 * Lays out a card for each kind in Roses::kKinds, with its picture, name, price and a button. It
 * is all built once in the constructor and keeps no state; a click only sends the offer on with an
 * event that asks for the shop's window.
 */
#include "gamecore/modules/miscActivity/misc/flower/BuyFlowerView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/miscActivity/misc/flower/Roses.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/ui.h"

BuyFlowerView::BuyFlowerView() : BasePanel({.style = 2, .size = {680, 400}, .title = "购买玫瑰花"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    constexpr Size kCard{206, 300};
    constexpr float kStep = 216;
    for (size_t i = 0; i < std::size(Roses::kKinds); ++i) {
        const int type = Roses::kKinds[i];
        const auto* item = gameconfig::itemVO[type];
        const auto* offer = gameconfig::quickbuyshop2[type];
        // The place follows from i, so a kind that is left out leaves its gap and doesn't shift
        // the others.
        if (!item || !offer) continue;
        // Card 1 is in the middle and the others 216 to either side, which leaves 10 between cards
        // of 206.
        Node* card = addChild(ui::newNode(kCard),
                              inner.center() + Vec2{(float(i) - 1) * kStep - kCard.width / 2, -kCard.height / 2});
        const float middle = kCard.width / 2;
        card->addChild(ui::new9Spr("#common/celBg1_1.png", kCard), Vec2{middle, kCard.height / 2}, -1);
        card->addChild(ui::newGoodsItem(type, 1, 1.2f), Vec2{middle, 216});
        card->addChild(ui::newLabelViaGoodsColor(std::string(item->name), 20, item->color), Vec2{middle, 144});
        Node* price = card->addChild(make<CostLine>(Money::Gold, offer->price), Vec2{middle, 104});
        // Its width is known only once it is made: one of 60 begins at 103 - 30 = 73.
        price->setPosition(middle - price->getContentSize().width / 2, 104);
        UIButton* buy = card->addChild(ui::newRedButton("购 买", {140, 52}), Vec2{middle, 48});
        buy->setName("buy" + std::to_string(type));
        buy->onClick(
            [offer] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer}); });
    }
}
