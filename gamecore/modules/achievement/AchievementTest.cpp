#include "engine/drive/Drive.h"
#include "gameconfig/achievement.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/achievement/AchievementEvents.h"
#include "gamecore/modules/achievement/AchievementModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "proto/exchange.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = AchievementModel;

struct Achievements : testing::Test {
    TestClient client{inGame(level(80))};
    Model& model = Model::getInstance();
    std::vector<int> steps(int classId) {
        std::vector<int> all;
        for (const auto& a : model.getAchievementClassifyID(classId)) all.push_back(a.row->eventID);
        return all;
    }
    void score(int64_t points) {
        ExchangeShopModel::getInstance().setScore(ExchangeShopModel::CHENGJIU, points);
        client.frames(2);
    }
};

TEST_F(Achievements, StatusesGoByClassAndStepWhateverTheirOrder) {
    EXPECT_EQ(model.getHeroTipNum(), 0) << "nobody told yet";
    client.receive(
        m_achievement_info_toc{.achievements = {{5, 3, 1}, {6, 3, 2}, {5, 1, 2}, {5, 6, 1}, {99, 1, 1}, {1, 4, 1}}});
    EXPECT_EQ(steps(5), (std::vector<int>{3, 6, 2, 4, 5, 7, 1}));
    EXPECT_EQ(steps(6), (std::vector<int>{1, 2, 4, 5, 6, 7, 3}));
    EXPECT_EQ(model.getHeroTipNum(), 3);

    client.receive(m_achievement_reward_toc{.err_code = 25, .classify_id = 5, .achieve_id = 3});
    EXPECT_EQ(model.getAchievementRedNumClassifyID(5), 2) << "refused: it still waits";
    client.receive(m_achievement_reward_toc{.classify_id = 5, .achieve_id = 3});
    EXPECT_EQ(model.getAchievementRedNumClassifyID(5), 1);
    client.receive(m_achievement_update_toc{.classify_id = 2, .achieve_id = 1, .reward_status = 1});
    EXPECT_EQ(model.getHeroTipNum(), 3);
}

TEST_F(Achievements, TheNextMedalAndItsScore) {
    const struct {
        std::vector<int> owned;
        int next;
        int64_t needed;
    } cases[] = {{{}, 1110001, 1600},
                 {{1110002, 1110001}, 1110003, 5400},
                 {{1110001, 1110002, 1110003, 1110004, 1110005, 1110006, 1110007, 1110008, 1110009}, 1110010, 18400},
                 {{1110001, 1110002, 1110003, 1110004, 1110005, 1110006, 1110007, 1110008, 1110009, 1110010},
                  1110010,
                  0}};  // no more
    for (const auto& c : cases) {
        client.receive(m_achievement_medal_toc{.deal_list = c.owned});
        EXPECT_EQ(model.getMedalNextID(), c.next);
        score(c.needed ? c.needed - 1 : 99999);
        EXPECT_EQ(model.getScoreTipNum(), 0) << c.next;
        if (!c.needed) continue;
        score(c.needed);
        EXPECT_EQ(model.getScoreTipNum(), 1) << c.next;
    }
}

TEST_F(Achievements, ThePageGoesOnToWhatCanBeClaimed) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACHIEVEMENT_VIEW, kOpen);
    client.frames(5);
    client.receive(m_achievement_info_toc{.achievements = {{3, 1, 1}, {1, 1, 1}}});
    client.frames(5);
    client.tap("HeroAchiView/step1/领取奖励");
    EXPECT_EQ(client.sent<m_achievement_reward_tos>().classify_id, 1);
    client.receive(m_achievement_reward_toc{.classify_id = 1, .achieve_id = 1});
    client.seconds(2);
    client.tap("HeroAchiView/step1/领取奖励");
    EXPECT_EQ(client.sent<m_achievement_reward_tos>().classify_id, 3);
}

TEST_F(Achievements, TooLittleScoreIsToldAndEnoughAsksTheTrader) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACHIEVEMENT_VIEW, OpenClose{.index = 2});
    client.receive(m_achievement_medal_toc{});
    score(1599);
    client.tap("MedalAchiView/升 级");
    EXPECT_NE(client.tree().find("成就积分不足"), std::string::npos);
    EXPECT_TRUE(client.allSent<m_exchange_npc_deal_tos>().empty());
    score(1600);
    const auto* price = dynamic_cast<CostLine*>(Drive::find("MedalAchiView/CostLine"));
    ASSERT_TRUE(price);
    PlayerFacts::getInstance().silver_bind = 600000;
    EXPECT_FALSE(price->isEnough());
    PlayerFacts::getInstance().silver = 1000000;
    EXPECT_TRUE(price->isEnough()) << "he may pay with both kinds of coins";
    client.seconds(2);
    client.tap("MedalAchiView/升 级");
    EXPECT_EQ(client.sent<m_exchange_npc_deal_tos>().deal_id, 1110001);
}

}  // namespace
