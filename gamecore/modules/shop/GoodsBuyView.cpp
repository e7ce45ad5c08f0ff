/*
 * Asks how many of one offer to buy and shows the total next to what the player holds. The number
 * select drives showTotal() on each change, and the buy button passes its number to buy(), which
 * uses the caller's handler or else the shop's own request. The offer is kept in how_, which all
 * the callbacks read.
 */
#include "gamecore/modules/shop/GoodsBuyView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

static constexpr int kUnlimited = 1000, kMany = 500;

GoodsBuyView::GoodsBuyView(const OpenGoodsBuy& how)
    : BasePanel({.style = 3, .size = {500, 370}, .title = "购 买", .isQuestion = true}), how_(how) {
    Layout layout("GoodsBuyView");
    // Refers to the member's copy, not to the parameter, since the buttons' callbacks run long
    // after the constructor's argument may be gone.
    const shop2Row& offer = how_.data;
    layout.add(this, ui::newPage({480, 236}), "back", -1);
    const p_goods goods{.typeid_ = offer.typeId, .num = 1, .bind = offer.isBind || how.isBind};
    auto* icon = layout.add(this, make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true}), "icon");
    // May be null for goods without a table row; the name then takes the colour of quality 0.
    const auto* item = icon->getModel()->itemConfig;
    layout.add(this, ui::newLabelViaGoodsColor(std::string(offer.goodName), 22, item ? item->color : 0), "name",
               {0, 0.5f});
    if (!how.tips.empty())
        layout.add(this, ui::newLabel(how.tips, {.size = 18, .color = ui::color::gold}), "tips", {0, 0.5f});
    // Must come before the number select, because its onChange writes to total_, which is null
    // until addMoney() has made it.
    addMoney(layout);
    const NumberSelect::Options range{
        .max = how.limitNum, .start = how.num, .onChange = [this](int64_t num) { showTotal(int(num)); }, .width = 240};
    num_ = layout.add(this, make<NumberSelect>(range), "num");
    layout.add(this, ui::newCommonButton("取 消", {130, 52}), "cancelBtn")->onClick([this] {
        onCloseClickedHandler();
    });
    layout.add(this, ui::newRedButton("购 买", {130, 52}), "buyBtn")->onClick([this] {
        // Bought before closing, while num_ and how_ are sure to exist.
        buy(int(num_->getNum()));
        onCloseClickedHandler();
    });
    // Only for debugging and only where the limit is exactly 1000. It ignores the chosen number
    // and buyHandler, and leaves the window open.
    if (GameGlobal().isDebug && how.limitNum == kUnlimited)
        layout.add(this, ui::newBlueButtonSmall("买500个"), "manyBtn")->onClick([this] {
            ShopController::buyGoodsHandler(how_.data.shopId, how_.data.goodsId, kMany, how_.isDiscount);
        });
}

void GoodsBuyView::addMoney(Layout& layout) {
    const int currency = how_.data.currency;
    const TextStyle style{.size = 20, .color = ui::color::plain};
    layout.add(this, ui::newLabel("总价：", style), "totalText", {0, 0.5f});
    layout.add(this, ui::newLabel("持有：", style), "heldText", {0, 0.5f});
    total_ = layout.add(this, make<PriceTag>(), "total", {0, 0.5f});
    showTotal(how_.num);
    layout.add(this, make<PriceTag>(), "held", {0, 0.5f})->show(ShopPrice::typeOf(currency), ShopPrice::held(currency));
}

void GoodsBuyView::showTotal(int num) {
    total_->show(ShopPrice::typeOf(how_.data.currency), ShopPrice::total(how_.data, num));
}

void GoodsBuyView::buy(int num) {
    if (how_.buyHandler) how_.buyHandler(num);
    else ShopController::buyGoodsHandler(how_.data.shopId, how_.data.goodsId, num, how_.isDiscount);
}
