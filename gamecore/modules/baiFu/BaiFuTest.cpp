/*
 * Plays the server to a test client and checks what the celebration view does in return. Each test
 * first delivers m_bf_time_toc with the activity it needs, then opens the view by event with that
 * same index and lets time pass so that the view can settle. The outcome is read from the packets
 * the client sent or from the text in the view's tree.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/baiFu/BaiFuEvents.h"
#include "proto/baifu.h"
#include "proto/ranking.h"
#include "tests/harness/TestClient.h"

/// Gold that was drawn is fetched once, whatever else is told, and wherever the player has gone.
TEST(HundredServers, ThePrizeOfTheWheelIsNeverLost) {
    constexpr int kLottery = 10, kCollect = 2, kGold = 3;
    enum Meanwhile { Nothing, OtherDraws, ToldTwice, Packet, Leaves, LeftBefore };
    for (const Meanwhile what : {Nothing, OtherDraws, ToldTwice, Packet, Leaves, LeftBefore}) {
        TestClient client{inGame(level(80))};
        client.receive(m_bf_time_toc{.bf_info = {{kLottery, true, 0, 200000}}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAIFU_VIEW, OpenClose{.index = kLottery});
        client.seconds(0.5);
        const auto leave = [&] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAIFU_VIEW, OpenClose{.close = true});
            client.seconds(0.5);
        };
        // Here the view is already closed when the draw arrives, so the fetch can't depend on an
        // open view.
        if (what == LeftBefore) leave();
        const m_bf_lottery_toc drawn{.times = 2, .reward_id = kGold, .is_reward = true};
        client.receive(drawn);
        client.seconds(1);
        if (what == ToldTwice || what == LeftBefore) client.receive(drawn);
        if (what == OtherDraws) client.receive(m_bf_lottery_toc{.times = 3});
        if (what == Packet) client.receive(m_bf_hongbao_toc{.status = true});
        if (what == Leaves) leave();
        // Long enough for a delayed fetch to go out, and for a wrong second one to show up as
        // well.
        client.seconds(12);
        int collected = 0;
        // Only fetches of type 10 with id 2 count. A sum of 0 means the prize was lost, 2 that it
        // was asked for twice; both fail.
        for (const auto& asked : client.allSent<m_bf_fetch_tos>())
            collected += asked.type == kLottery && asked.id == kCollect;
        EXPECT_EQ(collected, 1) << what;
    }
}

/// Whose guild has won is known to the server alone: it hears whoever asks.
TEST(HundredServers, AnybodyMayAskForTheGiftOfTheSiege) {
    constexpr int kSiege = 4, kNobility = 99;
    TestClient client{inGame(level(80))};
    client.receive(m_bf_time_toc{.bf_info = {{kSiege, true, 0, 200000}}});
    GameGlobal().server_name = "";  // of less than a hundred servers the one without a number
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAIFU_VIEW, OpenClose{.index = kSiege});
    client.seconds(1.5);
    client.tap("BaiFuView/claim");
    const auto asked = client.sent<m_bf_fetch_tos>();
    // The request carries type 99, not the index 4 under which the view was opened.
    EXPECT_EQ(asked.type, kNobility);
}

TEST(HundredServers, TheRankingTellsAHeroHisOwnPlace) {
    constexpr int kRanking = 11, kBoard = 113;
    TestClient client{inGame(level(80))};
    client.receive(m_bf_time_toc{.bf_info = {{kRanking, true, 0, 200000}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAIFU_VIEW, OpenClose{.index = kRanking});
    client.seconds(1);
    // Until a ranking has arrived the view says that the hero is not listed; self_ranking 2 then
    // turns this into "第2名".
    EXPECT_NE(client.tree("BaiFuView").find("未上榜"), std::string::npos);
    client.receive(
        m_ranking_list_toc{.succ = true, .rank_key = kBoard, .ranking_list = {"1|甲", "2|乙"}, .self_ranking = 2});
    client.seconds(0.5);
    EXPECT_NE(client.tree("BaiFuView").find("第2名"), std::string::npos);
}
