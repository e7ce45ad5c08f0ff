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
        static constexpr Size kCard{290, 184};
        constexpr int kColumns = 3;
        constexpr float kBanner = 100;
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
        const Size wide{inner.width - 4, kBanner};
        const Vec2 top{inner.center().x, inner.top() - 2 - kBanner / 2};
        addChild(ui::new9Spr("#daySpecial/banner.png", wide), top);
        addChild(ui::newSpr("#daySpecial/desc0.png"), top, 1);
        const auto offers = DaySpecialModel::getCityShopItem();
        const int count = int(offers.size()), rows = (count + kColumns - 1) / kColumns;
        addChild(ui::newSimpleTableview(
                     {.count = rows * kColumns,  // the last row is full: what is not on offer stays an empty place
                      .viewSize = {kColumns * kCard.width + 16, inner.height - kBanner - 16},
                      .cellSize = kCard,
                      .gap = 4,
                      .columns = kColumns,
                      .selected = 0,
                      .scrollBar = true},
                     [] {
                         Layout layout("WarOfCityCard");
                         auto card = make<LimitedCard>(layout, LimitedCard::Look{.size = kCard});
                         Node* stall = card->addChild(ui::newSpr("#nothing/stall.png"), card->getBox().center());
                         stall->setName("stall"), stall->setOpacity(130);
                         return card;
                     },
                     [offers](LimitedCard& card, int i) {
                         const bool isOffer = size_t(i) <= offers.size();
                         for (const auto& part : card.getChildren())
                             part->setVisible(part->getName() == "back" || (part->getName() == "stall") != isOffer);
                         if (!isOffer) return;
                         const shop2Row& offer = *offers[size_t(i) - 1];
                         card.show(offer, offer.totalNum);
                         card.getBuyBtn()->onClick([&offer] { buy(offer); });
                     }),
                 {inner.center().x - kColumns * kCard.width / 2 - 4, inner.y + 6});
    }
};

}  // namespace

SHOW_VIEW(WarOfCityShopView) { PanelManager::pushAnew(make<WarOfCityShopView>()); }
