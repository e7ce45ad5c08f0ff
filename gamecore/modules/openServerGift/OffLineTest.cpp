#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerGift/OffLineEvents.h"
#include "gamecore/modules/openServerGift/OffLineModel.h"
#include "tests/harness/TestClient.h"

TEST(Away, AThresholdIsAWholeNumberWithinItsLimits) {
    const std::pair<const char*, std::optional<int>> cases[] = {{"85", 80},
                                                                {"80", 80},
                                                                {"0", 1},
                                                                {"-3", 1},
                                                                {"45", 45},
                                                                {" 7 ", 7},
                                                                {"2.5", {}},
                                                                {"", {}},
                                                                {"级", {}},
                                                                {"5a", {}},
                                                                {"99999999999999999999", 80}};
    for (const auto& [typed, wanted] : cases) EXPECT_EQ(OffLineModel::thresholdOf(typed, 80), wanted) << typed;
}

TEST(Away, EachRoleIsWelcomedOnce) {
    const auto isWelcomed = [](TestClient& client, int seconds) {
        client.receive(m_offline_hang_info_toc{.offline_time = seconds, .offline_exp = 1000});
        client.seconds(0.5);
        const bool isThere = Drive::find("OffLineRewardView");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kClose);
        client.seconds(0.5);
        return isThere;
    };
    {
        TestClient client{inGame(level(78))};
        EXPECT_FALSE(isWelcomed(client, 3600)) << "too young";
    }
    TestClient client{inGame(level(79))};
    EXPECT_TRUE(isWelcomed(client, 60));
    EXPECT_FALSE(isWelcomed(client, 3600)) << "a line that broke";
    DataGlobal().myId += 1;
    EXPECT_FALSE(isWelcomed(client, 59)) << "hardly away";
    EXPECT_FALSE(isWelcomed(client, 3600)) << "the first record decides";
    DataGlobal().myId += 1;
    EXPECT_TRUE(isWelcomed(client, 60));
}

TEST(Away, TenPiecesAreTakenAtOnce) {
    TestClient client{inGame(level(80))};
    std::vector<p_goods> goods;
    for (int i = 1; i <= 12; ++i) goods.push_back({.id = i, .typeid_ = 1031008, .num = 1});
    client.receive(m_offline_hang_info_toc{.offline_time = 10, .get_equip_num = 12});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kOpen);
    client.receive(m_offline_depot_info_toc{.depot_num = 50, .goods_lst = goods});
    client.tap("OffLineRewardView/take");
    EXPECT_EQ(client.sent<m_offline_depot_fetch_tos>().goodsid.size(), 10u);
    goods.resize(10);
    client.receive(m_offline_depot_fetch_toc{.goods = goods});
    EXPECT_EQ(OffLineModel::getInstance().infor->get_equip_num, 2);
    EXPECT_NE(client.tree("OffLineRewardView").find("2/50"), std::string::npos);
}
