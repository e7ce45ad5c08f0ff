/*
 * Shows one row of the exchange shop as a card and acts on a tap of its button. The same card can
 * be given another row, so show sets each part that depends on the kind of row anew, and press
 * works with the row shown last. Merit rows are claimed directly, while the others open the
 * exchange window.
 */
#include "gamecore/modules/exchangeShop/ExchangeCard.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

using Types = ExchangeShopModel::TYPES;

ExchangeCard::ExchangeCard(Layout& layout)
    : ShopCard(layout, {.size = kSize, .nameSize = 20, .icon = {.clickEnable = true}}) {
    // Price and cost share one place in the layout; show makes exactly one of them visible, the
    // price for silver and the cost for the rest.
    price_ = layout.add(this, make<PriceTag>(), "price", {0, 0.5f});
    cost_ = layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"", ui::color::plain}, {"", ui::color::yellow}}),
                       "price", {0, 0.5f});
    button_ = layout.add(this, ui::newBlueButtonSmall("兑 换", {104, 44}), "button");
    button_->onClick([this] { press(); });
}

void ExchangeCard::show(const npcExchangeRow& row) {
    const ExchangeShopModel& model = ExchangeShopModel::getInstance();
    // Only the address is kept and press reads it later, so the row must outlive its time on the
    // card.
    row_ = &row;
    const int amount = ExchangeShopModel::amountOf(row.deduct1);
    const bool isSilver = row.moduleId == Types::JIBI, isMerit = row.moduleId == Types::ZHANGONG;
    const auto* item = gameconfig::itemVO[row.exchangeId];
    showGoods({.typeid_ = row.exchangeId, .num = 1, .bind = row.bind}, std::string(row.name));
    price_->setVisible(isSilver);
    cost_->setVisible(!isSilver);
    // An item missing from the table counts as paid for with unbound silver.
    if (isSilver) price_->show(item && item->bind ? Money::BoundSilver : Money::Silver, amount);
    const std::string token(model.getActivityTokenName());
    // Part 1 is the caption and part 2 the amount. A kind not named in the chain is captioned with
    // the activity's token.
    cost_->setString(isMerit                           ? "战功："
                     : row.moduleId == Types::GEMSTONE ? "积分："
                     : row.moduleId == Types::HONOUR   ? "荣誉："
                                                       : token + "：",
                     1);
    cost_->setString(std::to_string(amount), 2);

    const bool isClaimed = isMerit && model.getZhangongHasGotExchangeId().contains(row.exchangeId);
    button_->changeBtnImg(ui::facesOf(isMerit ? "greenBtn" : "blueSmallBtn"));
    button_->setString(isClaimed ? "已领取" : isMerit ? "领 取" : "兑 换");
    // Merit and activity rows alone are checked against what he owns; the other kinds keep a lit
    // button even if he has too little.
    bool isReady = true;
    if (isMerit) isReady = !isClaimed && model.getScoreByType(ExchangeShopModel::ZHANGONG) >= amount;
    if (row.moduleId == Types::ACTIVITY)
        isReady = BagModel::getInstance().getGoodsNumByTypeId(model.getActivityToken()) >= amount;
    button_->setGrey(!isReady);
    // The 0 matters as well: without it a card that showed a merit row before would keep its
    // pause.
    button_->setCoolingTime(isMerit ? 1 : 0);  // a second tap would be refused, or claim what slid under it
}

void ExchangeCard::press() const {
    // Before the first show there is no row to act on.
    if (!row_) return;
    if (row_->moduleId == Types::ZHANGONG) return ExchangeShopController::deal(row_->exchangeId);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_EXCHANGE_VIEW, OpenGoodsExchange{{}, row_});
}
