#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "tests/harness/TestClient.h"

TEST(SevenDays, TheNextGiftIsTheFirstThatIsLeft) {
    TestClient client{inGame(level(80, 2))};
    auto& model = OpenServerGiftModel::getInstance();
    const std::pair<std::vector<int32_t>, int> cases[] = {
        {{2, 2, 1, 0, 0, 0, 0}, 3}, {{2, 2, 2, 0, 0, 0, 0}, 4}, {{2, 2, 2, 2, 2, 2, 2}, 0}, {{}, 0}};
    for (const auto& [status, day] : cases) {
        client.receive(m_welfare_query_toc{.welfare_type = 3, .reward_status = status});
        EXPECT_EQ(model.getNextDay(), day);
    }
    EXPECT_EQ(OpenServerGiftModel::rewardsOf(3).front().typeid_, 1012109) << "a mage gets her staff";
    EXPECT_EQ(OpenServerGiftModel::iconOf(3), "icon/sevenday/icon_3_2.png");
    EXPECT_EQ(OpenServerGiftModel::iconOf(2), "icon/sevenday/icon_2.png");
}
