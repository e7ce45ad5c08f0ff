#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

TEST(Discounts, OffersOfASystemAreBoughtInItsShop) {
    TestClient client;
    const auto ask = [](int type) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, type});
    };
    ask(6);
    ask(7);
    client.frames(30);
    const auto asked = client.allSent<m_shop_items_tos>();
    ASSERT_EQ(asked.size(), 1u) << "an open window stays as it is";
    EXPECT_EQ(asked[0].shop_id, 8006);

    client.receive(m_shop_items_toc{.shop_id = 8007, .sale_list = {8007001}, .amount_list = {3}});
    EXPECT_FALSE(Drive::find("ShenQiZheKouView/offer8007001")) << "those of another system";
    client.receive(m_shop_items_toc{.shop_id = 8006, .sale_list = {8006002, 8006001}, .amount_list = {4, 0}});
    client.frames();
    const Node *there = Drive::find("ShenQiZheKouView/offer8006002"),
               *gone = Drive::find("ShenQiZheKouView/offer8006001");
    ASSERT_TRUE(there && gone);
    EXPECT_GT(there->getPosition().y, gone->getPosition().y) << "what is sold out stands at the end";
    for (int taps = 0; taps < 2; ++taps) client.tap("ShenQiZheKouView/offer8006002/buyBtn");
    const auto bought = client.sent<m_shop_buy_tos>();
    EXPECT_EQ(std::tuple(bought.shop_id, bought.buy_itemid, bought.buy_num), std::tuple(8006, 8006002, 1));
    EXPECT_TRUE(client.allSent<m_shop_buy_tos>().empty()) << "a double tap buys one";
    client.receive(m_shop_buy_toc{.shop_id = 8006, .typeid_ = 23500111, .buy_num = 1});
    EXPECT_EQ(client.sent<m_shop_items_tos>().shop_id, 8006);

    client.receive(m_shop_items_toc{.err_code = 3, .shop_id = 8006});
    EXPECT_EQ(DiscountOffers::getInstance().of(8006).size(), 2u) << "a refusal takes nothing away";
}
