/*
 * Plays the new year activity through a test client: messages from the server go in, controls are
 * tapped by name, and the checks read the tree of nodes or the message sent back. The cases cover
 * how many coins can be wished with, the ranking at the beast, and when its call appears and
 * vanishes.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/newYearActivity/NewYearEvents.h"
#include "proto/newyear.h"
#include "tests/harness/TestClient.h"

TEST(NewYear, NobodyWishesMoreThanHeHasOrMay) {
    constexpr int kWishes = 1, kCoin = 2000690;
    // The offer is the smaller of his coins and what is left of 20 wishes: with 50 coins and 5
    // wished it is 20 - 5 = 15, with 20 wished it is 0 whatever he holds.
    const struct { int coins, wished, offered; } cases[] = {{7, 5, 7}, {50, 5, 15}, {0, 5, 0}, {7, 20, 0}};
    for (const auto& c : cases) {
        TestClient client{inGame(level(80))};
        BagModel::getInstance().getKindOfGoodsModelByTypeid(kCoin).p_goods.num = c.coins;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NEWYEAR_ACTIVITY_VIEW, OpenClose{.index = kWishes});
        client.seconds(1);
        client.receive(m_yuan_dan_xu_yuan_info_toc{.num = c.wished, .total_num = 100});
        client.tap("NewYearActivityView/wish");
        client.seconds(1);
        // With nothing to offer the window must not open at all, so there is no button to tap.
        if (!c.offered) {
            EXPECT_TRUE(client.tree("UseXuYuanItemView").empty()) << c.coins;
            continue;
        }
        client.tap("UseXuYuanItemView/use");
        EXPECT_EQ(client.sent<m_yuan_dan_xu_yuan_tos>().num, c.offered);
    }
}

TEST(NewYear, WhoFightsTheBeastSeesHisPlaceAlsoWhereNoStrengthIsSold) {
    constexpr int kMap = 10001;
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = kMap;
    // No shop_list: the info alone must be enough to bring up the panel.
    client.receive(m_yuan_dan_fb_info_toc{.end_time = GameGlobal().serverTime + 600});
    client.receive(m_yuan_dan_fb_rank_toc{.my_info = {3, "慕容剑心", 128000}});
    client.seconds(1);
    EXPECT_NE(client.tree("MonsterDamageRankingView").find("128000"), std::string::npos);
}

TEST(NewYear, TheBeastCallsWhoeverIsElsewhereUntilItHasGone) {
    const auto sees = [](TestClient& client, const char* text) {
        return client.tree("AlertView").find(text) != std::string::npos;
    };
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = 650001;  // an instance
    client.receive(m_yuan_dan_fb_event_toc{1});
    client.seconds(5);
    EXPECT_FALSE(sees(client, "已刷新"));
    GameGlobal().map.mapId = kCity;
    client.seconds(5);
    EXPECT_TRUE(sees(client, "已刷新"));
    // Closes the first call, or the checks below would find it instead of a new one.
    client.tap("AlertView/取 消");

    GameGlobal().map.mapId = 650001;
    client.receive(m_yuan_dan_fb_event_toc{1});
    // An end in the past must withdraw the call that still waits in the instance, before he gets
    // back to the city.
    client.receive(m_yuan_dan_fb_info_toc{.start_time = 1, .end_time = 1});
    GameGlobal().map.mapId = kCity;
    client.seconds(5);
    EXPECT_TRUE(client.tree("AlertView").empty()) << "he took no part, and it has gone";

    client.receive(m_yuan_dan_fb_event_toc{1});
    client.seconds(5);
    ASSERT_TRUE(sees(client, "已刷新"));
    // This time the question is already open and has to be taken off the screen. The notice of the
    // end has other words, so the check looks for the call's text alone.
    client.receive(m_yuan_dan_fb_event_toc{2});
    client.frames();
    EXPECT_FALSE(sees(client, "已刷新")) << "there is nobody left to fight";
}
