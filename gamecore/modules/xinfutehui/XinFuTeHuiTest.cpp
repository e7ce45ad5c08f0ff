/*
 * Feeds the client shop answers with one count each and looks for the bought label in the open
 * view: 1 left must not show it, 0 must. The pack is found by its place, not its number.
 */
#include "proto/hookshop.h"
#include "tests/harness/TestClient.h"

TEST(XinFuTeHui, APackIsSoldOutByItsPlaceInTheGroup) {
    constexpr int kShop = 4001, kClothes = 8, kTab = 2;  // the only pack of this group has the number 2
    TestClient client{inGame(level(80))};
    client.play("open OPEN_CLOSE_XINFUTEHUI_VIEW " + std::to_string(kTab));
    const auto isBought = [&](int left) {
        client.receive(m_shop_hook_shop_toc{.shop_id = kShop, .group = kClothes, .buy_num_array = {left}});
        client.frames();
        return client.tree("XinFuTeHuiView").find("已购买") != std::string::npos;
    };
    EXPECT_FALSE(isBought(1));
    EXPECT_TRUE(isBought(0));
}
