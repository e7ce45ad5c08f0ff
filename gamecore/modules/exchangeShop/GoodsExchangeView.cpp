/*
 * Asks how many pieces of one exchange row the player wants and shows what that number costs. The
 * number selector reports each change to showCost, which works out the total, picks the currency
 * from the row's module and greys the button when the player's means fall short. The button hands
 * the row's id and the chosen number to ExchangeShopController::deal and then closes the panel.
 */
#include "gamecore/modules/exchangeShop/GoodsExchangeView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

using Model = ExchangeShopModel;

GoodsExchangeView::GoodsExchangeView(const OpenGoodsExchange& how)
    : BasePanel({.style = 3, .size = {460, 340}, .title = "兑 换", .isQuestion = true}),
      row_(how.row ? *how.row : npcExchangeRow{}) {
    Layout layout("GoodsExchangeView");
    layout.add(this, ui::newPage({440, 206}), "back", -1);
    const p_goods goods{.typeid_ = row_.exchangeId, .num = 1, .bind = row_.bind};
    auto* icon = layout.add(this, make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true}), "icon");
    // An id without an item config leaves item null; the name then takes colour 0.
    const auto* item = icon->getModel()->itemConfig;
    layout.add(this, ui::newLabelViaGoodsColor(std::string(row_.name), 22, item ? item->color : 0), "name", {0, 0.5f});
    cost_ = layout.add(this, make<CostLine>(), "cost", {0.5f, 0.5f});
    num_ = layout.add(
        this, make<NumberSelect>(NumberSelect::Options{.onChange = [this](int64_t n) { showCost(n); }, .width = 240}),
        "num");
    button_ = layout.add(this, ui::newRedButton("兑 换", {140, 52}), "button");
    button_->onClick([this] {
        ExchangeShopController::deal(row_.exchangeId, int(num_->getNum()));
        onCloseClickedHandler();
    });
    // Prices a single piece before the player touches the selector. It has to come after cost_ and
    // button_ are made, as showCost writes to both.
    showCost(1);
}

void GoodsExchangeView::showCost(int64_t count) {
    const Model& model = Model::getInstance();
    // A price of 30 and a count of 5 give 150.
    const int64_t total = count * Model::amountOf(row_.deduct1);
    if (row_.moduleId == Model::TYPES::GEMSTONE) {
        cost_->setCost("积分", total, model.getScoreByType(Model::JEMSTONE));
    } else if (row_.moduleId == Model::TYPES::HONOUR) {
        cost_->setCost("荣誉", total, model.getScoreByType(Model::HONOUR));
    } else if (row_.moduleId == Model::TYPES::ACTIVITY) {
        cost_->setCost(std::string(model.getActivityTokenName()), total,
                       BagModel::getInstance().getGoodsNumByTypeId(model.getActivityToken()));
    } else {
        // Rows of the remaining modules cost silver. The item's own bind flag, not the row's,
        // picks bound silver; an id without an item config falls to plain silver.
        const auto* item = gameconfig::itemVO[row_.exchangeId];
        cost_->setCost(item && item->bind ? Money::BoundSilver : Money::Silver, total, false);
    }
    button_->setGrey(!cost_->isEnough());  // a tap still tells what is missing
}
