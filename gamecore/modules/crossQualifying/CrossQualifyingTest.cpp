#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingEvents.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/ui/UIButton.h"
#include "proto/map.h"
#include "proto/shop.h"
#include "tests/harness/Arrival.h"

namespace {

TEST(Ladder, AResultTellsWhatItChanged) {
    const struct {
        Tier before, now;
        const char* told;
    } cases[] = {
        {{1, 1, 1}, {1, 1, 2}, "倔强青铜III增加1颗星"},       {{1, 1, 0}, {1, 1, 2}, "倔强青铜III增加2颗星"},
        {{1, 1, 2}, {1, 1, 1}, "倔强青铜III减少1颗星"},       {{1, 1, 0}, {1, 1, 0}, "倔强青铜III保持不变"},
        {{1, 3, 2}, {2, 1, 0}, "倔强青铜I提升到秩序白银III"}, {{3, 2, 0}, {3, 1, 3}, "荣耀黄金III下降到荣耀黄金IV"},
        {{6, 1, 12}, {6, 2, 13}, "最强王者增加1颗星"},  // it has one row for all levels
    };
    for (const auto& c : cases) EXPECT_EQ(tellChange(c.before, c.now), "本局比赛结果：" + std::string(c.told));
    EXPECT_EQ((Tier{7, 1, 0}.name()), "") << "there is no such tier";
}

// It is told as soon as the two are chosen, while the map still loads.
TEST(Ladder, WhatIsLeftToTheFightIsSeenOnItsMap) {
    for (const float loading : {1.f, 6.f}) {
        TestClient client{inGame(level(80))};
        client.receive(m_map_change_toc{.map_id = CrossQualifyingModel::kMap, .tx = 10, .ty = 10});
        const int64_t now = GameGlobal().serverTime;
        client.receive(m_cross_rankmatch_map_enter_toc{.start_attack_time = now + 4, .end_attack_time = now + 60});
        client.seconds(loading);
        EXPECT_FALSE(Drive::find("greatCountDown")) << "over the map that he leaves";
        arrive(client);
        client.frames(2);
        EXPECT_EQ(bool(Drive::find("greatCountDown/3")), loading < 4);
        client.seconds(4);
        EXPECT_FALSE(Drive::find("greatCountDown"));
        EXPECT_TRUE(Drive::find("CrossQualifyingFbView")) << "and then how long they fight";
    }
}

struct LadderWindows : testing::Test {
    LadderWindows() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_VIEW, kOpen);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW, kOpen);
        client.receive(m_cross_rankmatch_info_toc{.dan = 1, .dan_level = 3, .star_num = 2});
        offer(14, 0);
    }
    void offer(int fights, int refreshes, int64_t seconds = 90) {
        client.receive(m_cross_rankmatch_mirror_info_toc{
            .free_mirror_num = refreshes,
            .free_challenge_num = fights,
            .auto_refresh_now = GameGlobal().serverTime + seconds,
            .mirror_list = {{.role_id = 7, .category = 1, .dan = 1, .dan_level = 3}}});
        client.frames(2);
    }
    void press(const char* path) {
        auto* button = dynamic_cast<UIButton*>(Drive::find(path));
        ASSERT_TRUE(button) << path;
        button->simulateClick();
        client.frames(2);
    }
    static bool sees(const char* path) { return Drive::find(path) != nullptr; }
    TestClient client{inGame(level(80))};
};
constexpr const char *kFight = "crossQualifyingChallengeView/mirror/btn",
                     *kMore = "crossQualifyingChallengeView/addBtn";

TEST_F(LadderWindows, ARefusedChallengeLeavesThemOpen) {
    press(kFight), press(kFight);
    EXPECT_EQ(client.allSent<m_cross_rankmatch_challenge_tos>().size(), 1u);
    client.receive(m_cross_rankmatch_challenge_toc{.err_code = 6});
    EXPECT_TRUE(sees("crossQualifyingChallengeView") && sees("CrossQualifyingView"));
    press(kFight);
    EXPECT_EQ(client.sent<m_cross_rankmatch_challenge_tos>().mirror_role_id, 7);
    client.receive(m_cross_rankmatch_challenge_toc{});
    EXPECT_FALSE(sees("crossQualifyingChallengeView") || sees("CrossQualifyingView"));
}

TEST_F(LadderWindows, WithoutAFightLeftNobodyIsChallenged) {
    offer(0, 0);
    press(kFight);
    EXPECT_TRUE(client.allSent<m_cross_rankmatch_challenge_tos>().empty());
    EXPECT_TRUE(Drive::find("今日挑战次数已用完，请明日再来！"));
}

TEST_F(LadderWindows, ARefusedPurchaseBringsNothing) {
    client.receive(m_cross_rankmatch_buy_refresh_num_toc{.err_code = 6, .buy_num = 1});
    client.frames(2);
    EXPECT_TRUE(sees(kMore));
    client.receive(m_cross_rankmatch_buy_refresh_num_toc{.buy_num = 1});
    client.frames(2);
    EXPECT_FALSE(sees(kMore));
}

TEST_F(LadderWindows, AfterAPurchaseTheCountsAreAskedForWhateverItsAnswer) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_SHOP_VIEW, kOpen);
    client.frames(2);
    client.receive(m_shop_items_toc{.shop_id = 8101, .sale_list = {8101001}, .amount_list = {3}});
    client.allSent<m_shop_items_tos>();
    press("crossQualifyingShop/offer8101001/buyBtn");
    EXPECT_EQ(client.sent<m_shop_buy_tos>().buy_itemid, 8101001);
    client.receive(m_shop_buy_toc{.err_code = 4, .shop_id = 8101});
    const auto asked = client.allSent<m_shop_items_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].shop_id, 8101);
}

TEST_F(LadderWindows, AnOfferThatCameTooLateIsAskedForOnce) {
    client.allSent<m_cross_rankmatch_mirror_info_tos>();
    offer(14, 0, -5);
    client.seconds(3);
    EXPECT_EQ(client.allSent<m_cross_rankmatch_mirror_info_tos>().size(), 1u);
    offer(14, 0, 2);
    client.seconds(4);
    EXPECT_EQ(client.allSent<m_cross_rankmatch_mirror_info_tos>().size(), 1u) << "its time is over";
}

TEST_F(LadderWindows, ANewSeasonChangesTheTierAtOnce) {
    client.receive(m_cross_rankmatch_cycle_update_toc{.new_dan = 3, .new_dan_level = 1});
    EXPECT_EQ(CrossQualifyingModel::getInstance().tier, (Tier{3, 1, 0}));
    client.receive(
        m_cross_rankmatch_challenge_result_toc{.is_win = true, .new_dan = 3, .new_dan_level = 1, .new_star_num = 2});
    client.frames(2);
    EXPECT_TRUE(Drive::find("本局比赛结果：荣耀黄金IV增加2颗星"));
}

TEST_F(LadderWindows, AnOpenLeaderboardFills) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW, kClose);
    press("CrossQualifyingView/ranks");
    client.seconds(1);
    EXPECT_TRUE(Drive::find("暂无排名"));
    client.receive(m_cross_rankmatch_cross_rank_toc{
        {{.rank_index = 2, .role_name = "乙", .dan = 1}, {.rank_index = 1, .role_name = "甲", .dan = 1}}});
    client.frames(2);
    EXPECT_TRUE(Drive::find("甲"));
}

}  // namespace
