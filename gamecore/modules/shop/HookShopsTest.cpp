/*
 * Feeds four answers through the test client and records which of two listeners' conditions each
 * one meets, then checks the counts that HookShops has kept.
 */
#include "gamecore/modules/shop/HookShops.h"

#include "proto/hookshop.h"
#include "tests/harness/TestClient.h"

// Two windows show shops that the same answer serves.
TEST(HookShopWindows, HearOnlyOfTheirOwnGroup) {
    TestClient client{inGame()};
    auto& shops = HookShops::getInstance();
    std::string heard;
    Scope scope;
    shops.changed.connect(scope, [&](int shop, int group) {
        if (shop == HookShops::kNewServer && group == 6) heard += 'a';
        if (shop == HookShops::kSevenDays) heard += 'b';
    });
    client.receive(m_shop_hook_shop_toc{.shop_id = 4001, .group = 6, .buy_num_array = {1, 0}});
    client.receive(m_shop_hook_shop_toc{.shop_id = 4004, .group = 21, .buy_num_array = {0, 1, 1}});
    // An error without counts. Were it stored, 'a' would be heard a second time, making "aba", and
    // place 1 would count as sold out.
    client.receive(m_shop_hook_shop_toc{.err_code = 6, .shop_id = 4001, .group = 6});
    // The right shop but group 7, so neither condition adds a letter.
    client.receive(m_shop_hook_shop_toc{.shop_id = 4001, .group = 7, .buy_num_array = {0}});
    EXPECT_EQ(heard, "ab");
    EXPECT_FALSE(shops.isSoldOut(4001, 6, 1)) << "a refusal changes nothing";
    EXPECT_TRUE(shops.isSoldOut(4001, 6, 2) && shops.isSoldOut(4001, 6, 3)) << "what is left out is sold out";
    EXPECT_FALSE(shops.isSoldOut(4001, 5, 1)) << "nobody has told it";
}
