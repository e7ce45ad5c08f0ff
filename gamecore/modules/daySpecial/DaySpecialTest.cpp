#include "engine/drive/Drive.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/daySpecial/DaySpecialController.h"
#include "gamecore/modules/daySpecial/DaySpecialModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

namespace {

struct DaySpecial : testing::Test {
    void open() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAYSPECIAL_VIEW, kOpen);
        client.frames(30);
    }
    static bool sees(const char* path) { return Drive::find(path) != nullptr; }
    std::vector<int> asked() {
        std::vector<int> shops;
        for (auto& m : client.allSent<m_shop_items_tos>()) shops.push_back(m.shop_id);
        return shops;
    }
    TestClient client{inGame(level(80))};
};

TEST_F(DaySpecial, PartsOfACoinAreForgivenOnlyWhenAllIsBought) {
    const int64_t price = ShopPrice::total({.price = 99, .discount = 33});
    EXPECT_EQ(price, 33);
    EXPECT_EQ(DaySpecialModel::oneKeyShare(price, 1), 26);
    EXPECT_EQ(DaySpecialModel::oneKeyShare(price, 3), 79);
}

TEST_F(DaySpecial, AShopIsAskedOnceAndAfterAPurchase) {
    open();
    EXPECT_FALSE(sees("DaySpecialView")) << "not on sale yet";
    DaySpecialController::init();
    open();
    EXPECT_EQ(asked(), std::vector{6001});
    client.receive(
        m_shop_items_toc{.shop_id = 6001, .sale_list = {6001001, 6001002}, .amount_list = {2, 0}, .time_list = {0, 0}});
    client.frames(2);
    EXPECT_TRUE(sees("DaySpecialView/offer6001001") && sees("DaySpecialView/offer6001002"));
    EXPECT_TRUE(sees("DaySpecialView/32")) << "four fifths of twice 20";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAYSPECIAL_VIEW, OpenClose{.index = 2});
    client.frames(2);
    EXPECT_TRUE(sees("VIP等级不足，无法查看") && sees("DaySpecialView/offer6001001") && asked().empty());

    for (int tap = 0; tap < 2; ++tap) client.tap("DaySpecialView/offer6001001/buyBtn");
    EXPECT_EQ(client.sent<m_shop_buy_tos>().buy_itemid, 6001001);
    EXPECT_TRUE(client.allSent<m_shop_buy_tos>().empty()) << "a hurried thumb buys one";
    client.tap("DaySpecialView/allBtn");
    client.tap("AlertView/确 定");
    EXPECT_EQ(client.sent<m_shop_auto_buy_tos>().shop_id, 6001);
    client.receive(m_shop_auto_buy_toc{.shop_id = 6001});
    EXPECT_EQ(asked(), std::vector{6001});
    client.receive(m_shop_items_toc{.shop_id = 6001, .sale_list = {6001001}, .amount_list = {0}, .time_list = {0}});
    client.frames(30);
    client.tap("DaySpecialView/allBtn");
    EXPECT_FALSE(sees("AlertView")) << "nothing is left";
    client.receive(m_shop_items_toc{.shop_id = 6001});
    client.frames(2);
    EXPECT_TRUE(!sees("DaySpecialView/offer6001001") && sees("DaySpecialView/今日没有特卖商品"));
}

TEST_F(DaySpecial, AStoredShopIsShownAgainWithoutAsking) {
    myRole().attr.super_vip_level = 1;
    DaySpecialController::init();
    open();
    EXPECT_EQ(asked(), std::vector{6001});
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_EQ(asked(), std::vector{6001}) << "the line broke before the answer came";
    client.receive(m_shop_items_toc{.shop_id = 6001, .sale_list = {6001001}, .amount_list = {2}, .time_list = {0}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAYSPECIAL_VIEW, OpenClose{.index = 2});
    client.frames(2);
    EXPECT_FALSE(sees("DaySpecialView/offer6001001")) << "another shop's";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAYSPECIAL_VIEW, OpenClose{.index = 1});
    client.frames(2);
    EXPECT_TRUE(sees("DaySpecialView/offer6001001"));
    EXPECT_EQ(asked(), std::vector{6002});
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    EXPECT_EQ(asked(), std::vector{6001}) << "what was left yesterday counts no more";
}

}  // namespace
