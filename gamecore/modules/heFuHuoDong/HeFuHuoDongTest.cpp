#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/heFuHuoDong/HeFuHuoDongEvents.h"
#include "gamecore/modules/zhongfu/ZhongfuEvents.h"
#include "proto/activity.h"
#include "proto/bossfb.h"
#include "proto/hefu.h"
#include "proto/openact.h"
#include "proto/shop.h"
#include "proto/siege.h"
#include "tests/harness/TestClient.h"

static void age(int day, bool isMerged) {
    GameGlobal().serverTime = GameGlobal().openedTime + (day - 1) * 86400;
    GameGlobal().isMerge = isMerged;
}

TEST(MergedServer, TabsFollowTheDaysSinceTheMerge) {
    const struct {
        int day;
        bool isMerged, castle, sales;
    } cases[] = {{1, true, true, true},
                 {3, true, true, true},
                 {4, true, false, true},
                 {5, true, false, false},
                 {1, false, false, false}};
    for (const auto& c : cases) {
        TestClient client{inGame(level(60))};
        age(c.day, c.isMerged);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HE_FU_HUO_DONG_VIEW, kOpen);
        client.seconds(0.5);
        const std::string tree = client.tree("HeFuHuoDongView");
        EXPECT_EQ(tree.find("皇城争霸") != std::string::npos, c.castle) << c.day;
        EXPECT_EQ(tree.find("限时抢购") != std::string::npos, c.sales) << c.day;
        EXPECT_EQ(tree.find("垂钓"), std::string::npos) << "the pond has its own window";
    }
}

TEST(MergedServer, ACardShowsTheFirstSizeThatIsLeft) {
    constexpr int kSales = 7, kFirst = 40030022;  // three sizes of the first card's first day
    const std::pair<std::vector<int>, int> cases[] = {
        {{1, 1, 1}, 0}, {{0, 1, 1}, 1}, {{0, 0, 1}, 2}, {{0, 0, 0}, 2}, {{1, 0, 0}, 0}};
    TestClient client{inGame(level(60))};
    age(1, true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HE_FU_HUO_DONG_VIEW, OpenClose{.index = kSales});
    client.seconds(0.5);
    for (const auto& [left, shown] : cases) {
        client.receive(m_shop_items_toc{
            .shop_id = 4002, .sale_list = {kFirst, kFirst + 1, kFirst + 2}, .amount_list = {left.begin(), left.end()}});
        client.seconds(0.1);
        const std::string tree = client.tree("HeFuHuoDongView");
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(tree.find("sale" + std::to_string(kFirst + i)) != std::string::npos, i == shown) << shown;
        EXPECT_EQ(tree.find("已购完") != std::string::npos, left[size_t(shown)] == 0);
    }
}

TEST(MergedServer, TheSecondOfTwoTapsBuysNoLargerSize) {
    constexpr int kSales = 7, kFirst = 40030022;
    TestClient client{inGame(level(60))};
    age(1, true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HE_FU_HUO_DONG_VIEW, OpenClose{.index = kSales});
    client.seconds(0.5);
    const auto buy = [&](int size, double later) {
        m_shop_items_toc offers{.shop_id = 4002};
        for (int i = 0; i < 3; ++i) offers.sale_list.push_back(kFirst + i), offers.amount_list.push_back(i >= size);
        client.receive(offers);
        client.seconds(later);
        client.tap("HeFuHuoDongView/sale" + std::to_string(kFirst + size) + "/buy");
        return client.allSent<m_shop_buy_tos>().size();
    };
    EXPECT_EQ(buy(0, 1), 1u);
    client.receive(m_shop_buy_toc{.shop_id = 4002});
    EXPECT_EQ(buy(1, 0.2), 0u) << "it slid under the finger";
    EXPECT_EQ(buy(1, 0.6), 1u) << "he has seen it";
}

TEST(MergedServer, TheFirstLordTakesHisGiftOnce) {
    constexpr int kCastle = 8, kFirstLord = 10;
    TestClient client{inGame(level(60))};
    age(2, true);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HE_FU_HUO_DONG_VIEW, OpenClose{.index = kCastle});
    client.seconds(0.5);
    const auto reads = [&](const char* text) { return client.tree("HeFuHuoDongView").find(text) != std::string::npos; };
    EXPECT_TRUE(reads("查看详情")) << "nothing is told yet";
    const int64_t own = DataGlobal().myId;
    const struct {
        int64_t lord;
        int state;
        const char* button;
    } cases[] = {{own + 1, 1, "查看详情"}, {own, 0, "查看详情"}, {own, 2, "已领取"}, {own, 1, "领取奖励"}};
    for (const auto& c : cases) {
        client.receive(m_merge_activity_toc{.can_fetch_role = c.lord, .siege_fetch = c.state});
        EXPECT_TRUE(reads(c.button)) << c.lord - own << " " << c.state;
    }
    client.tap("HeFuHuoDongView/领取奖励");
    EXPECT_EQ(client.sent<m_siege_operate_tos>().type, kFirstLord);
    client.allSent<m_merge_activity_tos>();
    client.receive(m_siege_operate_toc{.type = kFirstLord});
    EXPECT_EQ(client.allSent<m_merge_activity_tos>().size(), 1u) << "the button follows the server's answer";
}

TEST(MergedServer, TheIngotBossIsThatOfTheDay) {
    constexpr int kBoss = 6, kActivity = 69;
    for (const int day : {1, 4}) {
        TestClient client{inGame(level(80))};
        age(day, true);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HE_FU_HUO_DONG_VIEW, OpenClose{.index = kBoss});
        client.seconds(0.5);
        const auto press = [&] {
            client.tap("HeFuHuoDongView/enter");
            client.seconds(1.1);
            return client.allSent<m_copy_open_activity_enter_tos>();
        };
        EXPECT_TRUE(press().empty()) << "his hours have not come";
        client.receive(m_activity_start_toc{.id = kActivity});
        client.receive(m_dabao_fb_info_toc{.boss_info = {{.typeid_ = 88000701 + 100 * day, .state = 2}}});
        const auto asked = press();
        ASSERT_EQ(asked.size(), 1u) << day;
        EXPECT_EQ(asked[0].map_id, 880007 + day);
    }
}

TEST(ServerAlone, CelebratesThreeDaysAndNeverAfterAMerge) {
    const std::tuple<int, bool, bool> cases[] = {
        {13, false, false}, {14, false, true}, {16, false, true}, {17, false, false}, {15, true, false}};
    for (const auto& [day, isMerged, opens] : cases) {
        TestClient client{inGame(level(60))};
        age(day, isMerged);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHONGFU_VIEW, kOpen);
        client.seconds(0.5);
        EXPECT_EQ(!client.tree("ZhongfuView").empty(), opens) << day;
    }
}
