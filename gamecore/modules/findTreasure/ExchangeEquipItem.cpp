/*
 * Draws one offer of the exchange list and carries out its deal. The list hands a row to show,
 * possibly many times for the same cell, and press then acts on the row shown last. What the
 * player wears in the matching place matters twice: its level is shown on the offered piece, and
 * its ronglian decides whether a tap first asks for confirmation.
 */
#include "gamecore/modules/findTreasure/ExchangeEquipItem.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

/// What he wears where the piece that the row asks for is worn; id 0 or nothing when that place is free.
static const GoodsModel* wornFor(const npcExchangeRow& row) {
    // The amount in deduct2 is used as an item id, while the one in deduct1 is a number of points.
    // An id without an item means that no worn piece is asked for.
    const auto* wanted = gameconfig::itemVO[ExchangeShopModel::amountOf(row.deduct2)];
    return wanted ? myRole().getEquipsByLoadPosition(wanted->kind) : nullptr;
}

ExchangeEquipItem::ExchangeEquipItem(Layout& layout) : Node(kSize) {
    addChild(ui::new9Spr("#common/smallBj.png", {kSize.width, kSize.height - 6}), getBox().center(), -1);
    item_ = layout.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}), "goodsItem");
    name_ = layout.add(this, ui::newLabel("", {.size = 24}), "nameLab", {0, 0.5f});
    layout.add(this, ui::newLabel("消耗", {.size = 20, .color = ui::color::def}), "needScoreLab", {0, 0.5f});
    cost_ = layout.add(this, make<MultiLabel>(MultiLabel::Parts{{""}, {""}, {""}}), "needScoreContent", {0, 0.5f});
    button_ = layout.add(this, ui::newBlueButton("兑 换", {130, 50}), "exchangeBtn");
    button_->onClick([this] { press(); });
}

// Keeps the address of the row, not a copy, so the row has to live as long as the cell can be
// tapped.
void ExchangeEquipItem::show(const npcExchangeRow& row) {
    // other news of the points show the same row anew: a second tap is still one too many
    if (std::exchange(row_, &row) != &row) button_->setCoolingTime(1);
    const GoodsModel* worn = wornFor(row);
    // The worn piece's level is carried over to the offered one, in its icon and both names; with
    // nothing worn it is 0.
    const int godLevel = worn ? worn->p_goods.shenhua_level : 0;
    item_->setGoods({.typeid_ = row.exchangeId, .bind = row.bind, .shenhua_level = godLevel});
    const auto named = [&](const itemVORow* item) {
        return item ? GameUtil::getNameWithSuit(std::string(item->name), godLevel > 0, godLevel) : std::string();
    };
    const auto* item = gameconfig::itemVO[row.exchangeId];
    name_->setString(named(item));
    name_->setColor(ui::goodsColor(item ? item->color : 1));

    const auto offer = ExchangeShopModel::getInstance().isEquipCanExchange(row.exchangeId);
    const auto met = [](bool yes) { return yes ? ui::color::green : ui::color::red; };
    // The cost has three parts, counted from 1: points, plus sign, required piece. An offer of 500
    // points without such a piece leaves the last two blank and reads "500积分". Points and piece
    // are coloured separately, so the player sees which of them is lacking.
    const auto* before = gameconfig::itemVO[ExchangeShopModel::amountOf(row.deduct2)];
    cost_->setString(std::to_string(ExchangeShopModel::amountOf(row.deduct1)) + "积分", 1);
    cost_->setColor(met(offer.scoreEnough), 1);
    cost_->setString(before ? " + " : "", 2);
    cost_->setString(named(before), 3);
    cost_->setColor(met(offer.wornRight), 3);
    button_->setGrey(!offer.possible);
}

void ExchangeEquipItem::press() const {
    if (!row_) return;
    // Copies the id, because the question may be answered after the cell has been given another
    // row.
    const auto exchange = [id = row_->exchangeId] { ExchangeShopController::deal(id); };
    const GoodsModel* worn = wornFor(*row_);
    // Only a worn piece with ronglian above 0 brings up the question, as that is lost in the
    // exchange; otherwise the deal goes out at once.
    if (!worn || worn->p_goods.ronglian <= 0) return exchange();
    ui::createAlertView({.btns = {{"取消"}, {"确定", exchange}}, .text = "兑换后熔炼属性消失，是否确认兑换？"});
}
