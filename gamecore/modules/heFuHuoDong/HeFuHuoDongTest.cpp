#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/heFuHuoDong/HeFuHuoDongEvents.h"
#include "gamecore/modules/zhongfu/ZhongfuEvents.h"
#include "proto/shop.h"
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
        EXPECT_EQ(tree.find("已售罄") != std::string::npos, left[size_t(shown)] == 0);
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
