#include "gamecore/modules/crossQualifying/crossQualifyingShop.h"

#include <algorithm>

#include "gameconfig/cross_rankmatch_dan.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossQualifying/TierPicture.h"
#include "gamecore/modules/shop/LimitedCard.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/shop.h"

static constexpr LimitedCard::Look kCard{.size = {290, 210}, .price = "特价：", .left = "可购买：", .unit = "次"};
static const Tier& ownTier() {
    static const Tier lowest;
    const auto& tier = CrossQualifyingModel::getInstance().tier;
    return tier && tier->row() ? *tier : lowest;
}

crossQualifyingShop::crossQualifyingShop() : BasePanel({.title = "段位商城"}), shopId_(ownTier().row()->shop_id) {
    Layout layout("crossQualifyingShop");
    layout.add(this, ui::newPage({getInner().width, getInner().height}), "page", -1);
    layout.add(this, ui::newSpr(TierPicture::iconOf(ownTier().dan)), "tier");
    layout.add(this, ui::newCaption(std::string(ownTier().row()->shop_name), 28), "name", {0, 0.5f});
    layout.add(
        this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold}, .label = {.background = "#common/normalBj.png"}}),
        "money", {0, 0.5f});
    list_ = layout.add(this,
                       ui::newSimpleTableview(
                           {.viewSize = {kCard.size.width * 3 + 8, 428},
                            .cellSize = kCard.size,
                            .columns = 3,
                            .selected = 0,
                            .scrollBar = true},
                           [] {
                               Layout card("crossQualifyingCard");
                               return make<LimitedCard>(card, kCard);
                           },
                           [this](LimitedCard& card, int index) {
                               const Offer& offer = offers_[size_t(index) - 1];
                               card.setName("offer" + std::to_string(offer.id));
                               card.show(*gameconfig::shop3[offer.id], offer.count);
                               card.getBuyBtn()->onClick([this, id = offer.id] { buy(id); });
                               card.getBuyBtn()->enable(offer.count > 0);
                           }),
                       "shopTableView");
}

/// A refusal, too, tells that the counts on show are old.
void crossQualifyingShop::buy(int goodsId) {
    ShopController::buyGoodsHandler(gameconfig::shop3[goodsId]->shopId, goodsId, 1);
    ShopController::requestShopItems(shopId_);
}

void crossQualifyingShop::onEnter() {
    BasePanel::onEnter();
    askAnew(scope, [this] { ShopController::requestShopItems(shopId_); });
}

void crossQualifyingShop::stocked(const m_shop_items_toc& m) {
    if (m.err_code || m.shop_id != shopId_) return;
    offers_.clear();
    for (size_t i = 0; i < m.sale_list.size(); ++i)
        if (gameconfig::shop3[m.sale_list[i]])
            offers_.push_back({int(m.sale_list[i]), i < m.amount_list.size() ? int(m.amount_list[i]) : 0});
    std::ranges::sort(offers_, {}, [](const Offer& o) { return std::pair(o.count <= 0, o.id); });
    list_->flushView(int(offers_.size()));
}
