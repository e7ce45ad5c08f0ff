/*
 * Wraps the buy-back page of RoleShopContentView in a window with a hint and a money bar. The page
 * keeps its own list current; the window only listens for when to close.
 */
#include "gamecore/modules/shop/BuyBackView.h"

#include "gamecore/common/MoneyLabel.h"
#include "gamecore/modules/shop/RoleShopContentView.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

BuyBackView::BuyBackView() : BasePanel({.style = 2, .size = {650, 516}, .title = "回 购"}) {
    const Rect inner = getInner();
    addChild(make<RoleShopContentView>(RoleShopContentView::kSold, Size{inner.width, inner.height}),
             {inner.x, inner.y});
    Layout layout("BuyBackView");
    layout.add(this, ui::newLabel("可回购最近出售的8个物品", {.size = 18, .color = ui::color::plain}), "hint",
               {0, 0.5f}, 5);
    layout.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Silver, Money::BoundSilver}, .step = 150}),
               "moneyBar", {0, 0.5f}, 5);
}

void BuyBackView::onEnter() {
    BasePanel::onEnter();
    // The model must have dropped the goods before this event is sent, because the window closes
    // only if its list is empty by then.
    Dispatcher::addEventListener(scope, EventType::BUY_BACK_GOODS_RES, [this] {
        if (ShopModel::getInstance().getAllSelledGoods().empty()) onCloseClickedHandler();
    });
}
