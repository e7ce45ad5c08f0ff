/*
 * Checks the reward bands directly, then drives the crystal panel with server messages, passing
 * seconds and taps, and reads the screen tree and what was sent. The driven cases set the map id
 * before they ask for its panels, as the module's handlers compare that id.
 */
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/modules/silverFb/SilverFbModel.h"
#include "proto/dungeon.h"
#include "proto/mission.h"
#include "tests/harness/TestClient.h"

TEST(Crystals, PurityEarnsGoldBars) {
    // 15 and 16 lie on either side of a bound, which belongs to the upper band: 1 bar, then 2. 99
    // earns the same 10 bars as 50.
    for (const auto& [purity, bars] : {std::pair{0, 0}, {1, 1}, {15, 1}, {16, 2}, {45, 6}, {50, 10}, {99, 10}}) {
        const auto reward = SilverFbModel::getRewardByPurity(purity);
        EXPECT_EQ(reward.empty() ? 0 : reward[0].count, bars) << purity;
    }
}

TEST(Crystals, TheEndOfTimeTakesWhatWasEarned) {
    TestClient client{inGame(level(80))};
    // The two purities take the two ways out: 0 ends in a quit, 16 in a reward request.
    for (const int purity : {0, 16}) {
        GameGlobal().map.mapId = SilverFbModel::kMap;
        MapPanels::showFor(SilverFbModel::kMap);
        client.receive(m_copy_silver_fb_toc{.info = {{53000101, purity}}, .total_purity = purity});
        EXPECT_NE(client.tree().find(purity ? "金砖x2" : "未采集"), std::string::npos);
        if (!purity) client.tap("SilverFbMsgView/fetchBtn");  // there is nothing: whether he wants to leave?
        client.receive(m_map_option_toc{.countdown = GameGlobal().serverTime + 3});
        // Six seconds run well past the countdown of three, so the expected single request also
        // shows that later ticks send nothing more.
        client.seconds(6);
        EXPECT_EQ(client.allSent<m_copy_reward_tos>().size(), purity ? 1u : 0u) << purity;
        EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), purity ? 0u : 1u) << purity;
        EXPECT_EQ(client.tree().find("是否确认离开") == std::string::npos, purity > 0);
        // The id has to change before the event goes out, because the handler drops the totals
        // only when it finds another map.
        GameGlobal().map.mapId = kCity;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        MapPanels::showFor(kCity);
        client.frames();
        EXPECT_EQ(client.tree().find("是否确认离开"), std::string::npos) << "he is out";
        EXPECT_EQ(SilverFbModel::getInstance().getPurity(), 0) << "the next visit begins anew";
    }
}

TEST(Crystals, ALineThatWasBrokenAtTheEndOfTimeLosesNothing) {
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = SilverFbModel::kMap;
    MapPanels::showFor(SilverFbModel::kMap);
    client.receive(m_copy_silver_fb_toc{.info = {{53000101, 16}}, .total_purity = 16});
    client.receive(m_map_option_toc{.countdown = GameGlobal().serverTime + 3});
    // Two of the three seconds pass, so the panel has seen the clock running. The line then breaks
    // before the end, and four more seconds carry the time past it with no reward request sent.
    client.seconds(2);
    GameGlobal().alreadyEnterGame = false;
    client.seconds(4);
    EXPECT_TRUE(client.allSent<m_copy_reward_tos>().empty());
    GameGlobal().alreadyEnterGame = true;
    // The panel remembers that the end was reached, so entering again sends the claim.
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.seconds(2);
    EXPECT_EQ(client.allSent<m_copy_reward_tos>().size(), 1u);
}

TEST(Crystals, NobodyIsSentHomeWithoutWhatHisQuestAsksFor) {
    constexpr int kQuest = 10000158, kGreen = 53000101;
    TestClient client{inGame(level(80))};
    GameGlobal().map.mapId = SilverFbModel::kMap;
    MapPanels::showFor(SilverFbModel::kMap);
    // 31 is above the purity the guide asks for, so only the quest decides whether the pointer
    // shows.
    client.receive(m_copy_silver_fb_toc{.info = {{kGreen, 6}}, .total_purity = 31});
    // With 1 of 3 the pointer is absent and a tap only asks, naming the 2 that are missing. With 3
    // the quest is finished, the pointer shows and the tap sends the claim at once.
    for (const int got : {1, 3}) {
        client.receive(m_mission_list_toc{
            .list = {{.id = kQuest,
                      .current_status = got < 3 ? MissionConstant::STATUS_INDO : MissionConstant::STATUS_FINISH,
                      .listener_list = {{MissionConstant::LISTENER_TYPE_COLLECT, kGreen, got, 3}}}}});
        client.frames();
        EXPECT_EQ(Drive::find("SilverFbMsgView/fetchBtn/guideTip") != nullptr, got == 3);
        client.tap("SilverFbMsgView/fetchBtn");
        EXPECT_EQ(client.tree().find("任务还差2块绿水晶") != std::string::npos, got == 1);
        EXPECT_EQ(client.allSent<m_copy_reward_tos>().size(), got == 3 ? 1u : 0u);
        // Closes the question, so the second round starts without one.
        if (got == 1) client.tap("AlertView/取 消");
    }
}
