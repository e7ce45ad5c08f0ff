// The shops' windows with something to buy.
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/BuyBackView.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void becomeRich() {
    auto& role = myRole().attr;
    auto& facts = PlayerFacts::getInstance();
    facts.gold = role.gold = 1288666, facts.gold_bind = role.gold_bind = 56800;
    facts.silver = role.silver = 98765432, facts.silver_bind = role.silver_bind = 123456789;
}
static void openPage(int index) {
    becomeRich();
    const ViewRegistry::AsPlayer asPlayer;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW, OpenShop{{.index = index}});
}

SHOW_VIEW(ShopView) { openPage(6); }
SHOW_VIEW(ShopGifts) {
    myRole().attr.super_vip_level = 4;
    openPage(1);
}
SHOW_VIEW(ShopDiscounts) {
    std::vector<int> goods, amounts;
    std::vector<int64_t> ends;
    for (const auto* offer : gameconfig::shopIds[1008]) {
        goods.push_back(offer->goodsId);
        amounts.push_back(offer->saleNum);
        ends.push_back(GameGlobal().serverTime + 86399 - int(goods.size()) * 5000);
    }
    ShopModel::getInstance().setDisCountInfos(goods, amounts, ends);
    openPage(2);
}
SHOW_VIEW(GoodsBuyView) {
    becomeRich();
    const ViewRegistry::AsPlayer asPlayer;
    Dispatcher::dispatchEvent(
        EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
        OpenGoodsBuy{.data = *gameconfig::shopIds[3001].front(), .num = 20, .tips = "出城前多备一些！"});
}
SHOW_VIEW(RoleShopView) {
    becomeRich();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_SHOP_VIEW, kOpen);
}
static void sellThings() {
    becomeRich();
    std::vector<p_goods> sold;
    for (const int type : {601011, 1011003, 1030004, 1012103, 2110106})
        sold.push_back({.id = type,
                        .typeid_ = type,
                        .num = type == 601011 ? 99 : 1,
                        .name = std::string(gameconfig::itemVO[type]->name),
                        .shenhua_level = type == 1012103 ? 2 : 0});
    ShopModel::getInstance().addSelledGoods(sold);
}
SHOW_VIEW(RoleShopSold) {
    sellThings();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_SHOP_VIEW, OpenClose{.index = 3});
}
SHOW_VIEW(BuyBackView) {
    sellThings();
    PanelManager::push(make<BuyBackView>());
}
