// Offers for less, of the city. Nothing opens it yet.
#include "gameconfig/shop2.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/daySpecial/DaySpecialModel.h"
#include "gamecore/modules/shop/LimitedCard.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

void buy(const shop2Row& offer) {
    ui::createAlertView(
        {.btns = {{}, {.action = [&offer] { ShopController::buyGoodsHandler(offer.shopId, offer.goodsId, 1); }}},
         .text =
             "确定花费" + std::to_string(ShopPrice::total(offer)) + "元宝购买" + std::string(offer.goodName) + "x1吗？",
         .alertTag = "buyDaySpecialGoods",
         .silence = AlertView::Silence::Offer});
}

struct WarOfCityShopView : BasePanel {
    WarOfCityShopView() : BasePanel({.title = "城主特卖"}) {
        constexpr Size kCard{322, 150};
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
        const auto offers = DaySpecialModel::getCityShopItem();
        addChild(ui::newSimpleTableview(
                     {.count = int(offers.size()),
                      .viewSize = {2 * kCard.width + 12, 3 * kCard.height + 8},
                      .cellSize = kCard,
                      .gap = 4,
                      .columns = 2,
                      .selected = 0,
                      .scrollBar = true},
                     [] {
                         Layout layout("DaySpecialCard");
                         return make<LimitedCard>(layout);
                     },
                     [offers](LimitedCard& card, int i) {
                         const shop2Row& offer = *offers[size_t(i) - 1];
                         card.show(offer, offer.totalNum);
                         card.getBuyBtn()->onClick([&offer] { buy(offer); });
                     }),
                 {inner.center().x - kCard.width - 6, inner.center().y - 1.5f * kCard.height - 4});
    }
};

}  // namespace

SHOW_VIEW(WarOfCityShopView) { PanelManager::pushAnew(make<WarOfCityShopView>()); }
