#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/BuyBackView.h"
#include "gamecore/modules/shop/ShopContentView.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

namespace {

constexpr int kPotion = 601011;

struct Shop : testing::Test {
    void open(const OpenShop& how) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_SHOP_VIEW, how);
        client.frames(30);
    }
    void play(const std::string& step) { client.play(step); }
    static bool sees(const char* path) { return Drive::find(path) != nullptr; }
    std::vector<int> asked() {
        std::vector<int> shops;
        for (auto& m : client.allSent<m_shop_items_tos>()) shops.push_back(m.shop_id);
        return shops;
    }
    TestClient client;
    ShopModel& model = ShopModel::getInstance();
};

TEST_F(Shop, OpensOnceOnThePageThatIsWanted) {
    open({.typeId = 24000101, .isNeedGuide = true});
    EXPECT_TRUE(sees("ShopView/offer1006005/GuideTip"));
    EXPECT_EQ(asked(), std::vector{1008});
    open({{.index = 1}});
    EXPECT_TRUE(sees("ShopView/offer1006005") && asked().empty()) << "an open window stays as it is";
    Dispatcher::dispatchEvent(OPEN_CLOSE_SHOP_VIEW, OpenShop{{.close = true}});
    client.frames();
    DataGlobal().is_cross_server = true;
    open({});
    EXPECT_FALSE(sees("ShopView"));
}

TEST_F(Shop, AnOfferIsBoughtInTheWantedNumber) {
    open({{.index = 3}});
    EXPECT_FALSE(sees("GoodsBuyView")) << "nothing is chosen by itself";
    play("tap ShopView/offer1006001");
    play("wait GoodsBuyView/金创药 1");
    play("tap GoodsBuyView/num/plus");
    play("tap \"GoodsBuyView/购 买\"");
    const auto bought = client.allSent<m_shop_buy_tos>();
    ASSERT_EQ(bought.size(), 1u);
    EXPECT_EQ(std::tuple(bought[0].shop_id, bought[0].buy_itemid, bought[0].buy_num), std::tuple(1006, 1006001, 2));
    client.frames();
    EXPECT_FALSE(sees("GoodsBuyView"));

    int handled = 0;
    OpenGoodsBuy own{
        .data = *gameconfig::shop3[1006001], .num = 2, .limitNum = 5, .buyHandler = [&](int num) { handled = num; }};
    Dispatcher::dispatchEvent(OPEN_CLOSE_GOODS_BUY_VIEW, own);
    own.data = *gameconfig::shop3[1006002];
    Dispatcher::dispatchEvent(OPEN_CLOSE_GOODS_BUY_VIEW, own);
    client.frames(30);
    EXPECT_TRUE(sees("GoodsBuyView/金创药") && !sees("GoodsBuyView/manyBtn"));
    for (int i = 0; i < 6; ++i) play("tap GoodsBuyView/num/plus");
    play("tap \"GoodsBuyView/购 买\"");
    EXPECT_EQ(handled, 5);
    EXPECT_TRUE(client.allSent<m_shop_buy_tos>().empty());
}

TEST_F(Shop, WhoHasNoRoomIsLedToHisBag) {
    client.receive(m_shop_buy_toc{.err_code = 6});
    client.frames(5);
    EXPECT_FALSE(sees("BagView"));
    client.receive(m_shop_buy_toc{.err_code = 7});
    client.frames(5);
    EXPECT_TRUE(sees("BagView")) << "nothing in it can be recycled";
}

TEST_F(Shop, PurchasesAreAnsweredByShop) {
    int told = 0, festival = 0;
    Scope scope;
    Dispatcher::addEventListener(scope, RECV_BUY_SHOP_SUCESS_TOC_1, [&] { ++told; });
    Dispatcher::addEventListener(scope, REQUEST_FESTIVAL_SHOP_REFRESH, [&] { ++festival; });
    for (const auto& [shop, again] :
         {std::pair{1008, true}, {1022, false}, {1021, true}, {3001, false}, {8010, true}}) {
        client.receive(m_shop_buy_toc{.shop_id = shop, .typeid_ = kPotion, .buy_num = 1});
        EXPECT_EQ(asked(), again ? std::vector{shop} : std::vector<int>{});
    }
    EXPECT_EQ(told, 5);
    client.receive(m_shop_buy_toc{.shop_id = 7001, .typeid_ = kPotion, .buy_num = 1});
    EXPECT_TRUE(told == 5 && festival == 1);

    ShopController::buyGoodsHandler(1008, 1008001, 1, true);
    client.receive(m_shop_buy_toc{.err_code = 4, .shop_id = 1008});
    EXPECT_EQ(asked(), std::vector{1008}) << "how many are left was wrong";
}

TEST_F(Shop, WhatAShopHasGoesToWhoShowsIt) {
    int refused = 0;
    ShopController::shownBy(
        7777, 7777, [&](const m_shop_items_toc& m) { refused = m.err_code; }, true);
    client.receive(m_shop_items_toc{.err_code = 3, .shop_id = 7777});
    EXPECT_EQ(refused, 3);
    open({{.index = 2}});
    EXPECT_FALSE(sees("ShopView/offer1008001"));
    const int64_t now = GameGlobal().serverTime;
    client.receive(m_shop_items_toc{
        .shop_id = 1008, .sale_list = {1008002, 1008001}, .amount_list = {7, 3}, .time_list = {now + 3725, now - 1}});
    client.frames();
    EXPECT_EQ(model.getDisCountInfos().front().goodsId, 1008001) << "the next to end first";
    EXPECT_TRUE(sees("ShopView/offer1008002/01:02:05")) << client.tree();
    EXPECT_TRUE(sees("ShopView/offer1008001/3"));

    client.allSent<m_shop_items_tos>();
    Dispatcher::dispatchEvent(NEW_DAY);
    EXPECT_EQ(client.sent<m_shop_items_tos>().shop_id, 1008) << "a new day has other offers";
    client.receive(m_shop_items_toc{.shop_id = 1011, .sale_list = {1}, .amount_list = {1}, .time_list = {now}});
    EXPECT_EQ(model.getDisCountInfos().size(), 2u) << "the offers of another shop are others";
    Dispatcher::dispatchEvent(OPEN_CLOSE_SHOP_VIEW, OpenShop{{.close = true}});
    client.frames();
    DataGlobal().is_cross_server = true;
    client.receive(m_shop_items_toc{.shop_id = 1011});
    EXPECT_FALSE(sees("ShopView")) << "nobody shops there";
}

TEST_F(Shop, VipGiftsAreTakenOnce) {
    open({});
    const auto saysWhyNot = [] { return sees("ShopView/offer1007001/VIP1"); };
    EXPECT_TRUE(saysWhyNot());
    myRole().attr.super_vip_level = 1;
    Dispatcher::dispatchEvent(EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, RoleChange{});
    client.frames();
    EXPECT_FALSE(saysWhyNot()) << "he has just become one";
    for (const auto* gift : gameconfig::shopIds[1007]) {
        EXPECT_TRUE(sees(("ShopView/offer" + std::to_string(gift->goodsId)).c_str()));
        client.receive(m_shop_buy_toc{.shop_id = 1007, .typeid_ = gift->typeId, .buy_num = 1});
        client.frames();
    }
    EXPECT_TRUE(sees("ShopView/已购买全部VIP礼包"));
}

TEST_F(Shop, SoldThingsComeBackForTwiceTheirPrice) {
    std::vector<p_goods> sold;
    for (int id = 1; id <= 7; ++id) sold.push_back({.id = id, .typeid_ = kPotion, .num = 5, .name = "金创药"});
    Dispatcher::dispatchEvent(SELL_GOODS_SUCC, sold);
    sold = {{.id = 8, .typeid_ = kPotion, .num = 1},
            {.id = 9, .typeid_ = 1011003, .num = 1, .name = "青锋长刀", .shenhua_level = 2}};
    Dispatcher::dispatchEvent(SELL_GOODS_SUCC, sold);
    const auto ids = [&] {
        std::string out;
        for (auto& g : model.getAllSelledGoods()) out += std::to_string(g.id);
        return out;
    };
    EXPECT_EQ(ids(), "98765432");
    Dispatcher::dispatchEvent(OPEN_CLOSE_ROLE_SHOP_VIEW, OpenClose{.index = 3});
    client.frames(30);
    EXPECT_TRUE(sees("RoleShopView/【神】青锋长刀") && sees("RoleShopView/goods601011/10"));
    play("tap RoleShopView/goods1011003/buyBtn");
    play("tap RoleShopView/goods1011003/buyBtn");  // before the answer
    play("tap RoleShopView/goods601011/buyBtn");
    ASSERT_EQ(client.allSent<m_shop_repo_tos>().size(), 2u);
    client.receive(m_shop_repo_toc{.err_code = 5});
    EXPECT_EQ(ids(), "98765432");
    client.receive(m_shop_repo_toc{});
    EXPECT_EQ(ids(), "9765432") << "each answer belongs to the oldest question";

    play("tap RoleShopView/goods1011003/buyBtn");
    play("tap RoleShopView/药品");
    client.receive(m_shop_repo_toc{});
    EXPECT_EQ(ids(), "765432") << "also when its page is closed by then";
    ShopController::requestBuyBackGoods(7);  // never answered: the connection is lost
    Dispatcher::dispatchEvent(GAME_ENTER);
    GameGlobal().alreadyEnterGame = false;
    ShopController::requestBuyBackGoods(6);  // never sent
    GameGlobal().alreadyEnterGame = true;
    ShopController::requestBuyBackGoods(5);
    client.receive(m_shop_repo_toc{});
    EXPECT_EQ(ids(), "76432");
}

TEST_F(Shop, AWindowOfWhatWasSoldFollowsEverySaleAndClosesWithTheLast) {
    PanelManager::push(make<BuyBackView>());
    for (const int type : {601011, 1011003})
        Dispatcher::dispatchEvent(SELL_GOODS_SUCC, std::vector<p_goods>{{.id = type, .typeid_ = type, .num = 1}});
    client.frames(30);
    for (const char* item : {"goods1011003", "goods601011"}) {
        ASSERT_TRUE(sees(("BuyBackView/" + std::string(item)).c_str()));
        play("tap BuyBackView/" + std::string(item) + "/buyBtn");
        client.receive(m_shop_repo_toc{});
        client.frames(30);
    }
    EXPECT_FALSE(sees("BuyBackView"));
}

TEST_F(Shop, DevelopersFindEverything) {
    open({});
    play("type ShopView/searchBox \"  疗伤药 \"");
    play("tap ShopView/searchBtn");
    EXPECT_TRUE(sees("ShopView/offer24000101") && sees("ShopView/offer20500101") && !sees("ShopView/offer1007001"));
    EXPECT_EQ(model.lastSearchName, "  疗伤药 ");
    play("tap ShopView/offer24000101");
    play("tap GoodsBuyView/manyBtn");
    const auto bought = client.allSent<m_shop_buy_tos>();
    ASSERT_EQ(bought.size(), 1u);
    EXPECT_EQ(std::tuple(bought[0].shop_id, bought[0].buy_itemid, bought[0].buy_num), std::tuple(99901, 24000101, 500));
}

TEST_F(Shop, PricesAndDaysOfSale) {
    EXPECT_EQ(ShopPrice::total({.price = 98, .discount = 85}, 3), 250);
    EXPECT_EQ(ShopPrice::total({.price = 3, .discount = 50}), 2);
    EXPECT_EQ(ShopPrice::total({.price = 100, .discount = 55}), 55);
    EXPECT_EQ(ShopPrice::total({.price = 100}, 2), 200) << "no discount is the full price";
    myRole().attr.silver = 5, myRole().attr.silver_bind = 7;
    EXPECT_EQ(ShopPrice::held(3), 12);
    GameGlobal().openedTime = GameGlobal().serverTime = 1700000000;
    EXPECT_EQ(getLimitStrs("6|5"), (std::vector<std::string>{"开服", "第5天", "开售"}));
    EXPECT_EQ(getLimitStrs(std::string_view("6|51").substr(0, 3))[1], "第5天") << "what lies behind a cell counts";
    EXPECT_TRUE(getLimitStrs("0").empty() && getLimitStrs("5|9").empty() && getLimitStrs("6|1").empty());
    GameGlobal().isMerge = true;
    EXPECT_TRUE(getLimitStrs("6|5").empty());
}

}  // namespace
