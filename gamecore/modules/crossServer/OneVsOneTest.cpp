/*
 * Checks the tournament model in two ways: directly, for pairs and outcome texts, and through a
 * client, for what received messages do to the shared model and to the windows. The direct cases
 * build a fresh model for each row, so no row sees the state of another. The client cases depend
 * on the order in which messages and map changes arrive.
 */
#include <gtest/gtest.h>

#include "engine/drive/Drive.h"
#include "gameconfig/cross1V1.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "proto/crossserver.h"
#include "tests/harness/TestClient.h"

static std::vector<p_duel_rank> players(std::initializer_list<int> ids) {
    std::vector<p_duel_rank> all;
    // The rank comes from the position, not from the id: the size before the push plus one. So {2,
    // 3} gives role 2 rank 1 and role 3 rank 2.
    for (const int id : ids) all.push_back({.rank_id = int(all.size()) + 1, .role_id = id, .role_name = "p"});
    return all;
}

// Nobody has won before the server says who goes on, also when nobody stands against him.
TEST(OneVsOne, ADuelHasAWinnerOnceItIsDecided) {
    // In the second row role 2 went on, so the first pair turns round to 2, 1 and is decided,
    // while 3, 4 keeps its order and stays open. A 0 as second is the empty partner of an odd
    // player.
    const struct {
        std::vector<p_duel_rank> now, next;
        std::vector<std::array<int64_t, 3>> duels;  // first, second, whether it is decided
    } cases[] = {
        {players({1, 2, 3, 4}), {}, {{1, 2, 0}, {3, 4, 0}}},
        {players({1, 2, 3, 4}), players({2}), {{2, 1, 1}, {3, 4, 0}}},
        {players({1, 2, 3, 4}), players({1, 4}), {{1, 2, 1}, {4, 3, 1}}},
        {players({1, 2, 3}), players({2}), {{2, 1, 1}, {3, 0, 0}}},
        {players({1, 2, 3}), players({2, 3}), {{2, 1, 1}, {3, 0, 1}}},
        {{}, {}, {}},
    };
    for (const auto& c : cases) {
        OneVsOneModel model;
        // Round 2 pairs `promote_four` and looks the winners up in `promote_twe`, so these two
        // lists are all it needs.
        model.bracket = {.promote_four = c.now, .promote_twe = c.next};
        const auto duels = model.duels(2);
        // It has to stop here on a mismatch, since the loop below indexes both lists with the same
        // number.
        ASSERT_EQ(duels.size(), c.duels.size());
        for (size_t i = 0; i < duels.size(); ++i)
            EXPECT_EQ((std::array<int64_t, 3>{duels[i].first.role_id, duels[i].second.role_id, duels[i].isDecided}),
                      c.duels[i])
                << "pair " << i << " of " << c.now.size() << ", " << c.next.size() << " went on";
    }
}

// At a login the own place may be told before the stage; it goes only with its tournament, whose reward is then asked.
TEST(OneVsOne, TheOwnPlaceStaysUntilItsTournamentIsOver) {
    TestClient client{inGame(level(120))};
    const auto& own = OneVsOneModel::getInstance().own;
    // The place comes before any stage is known, and the first stage after it must not wipe it.
    client.receive(m_cross_1v1_rank_toc{.type = 2, .rank = players({7})});
    client.receive(m_cross_1v1_state_toc{.type = OneVsOneModel::kFirstRounds, .parm = 43});
    EXPECT_TRUE(own);
    // Takes away what was asked so far, so that the request expected below can only come from the
    // end of the tournament.
    client.allSent<m_cross_1v1_reward_info_tos>();
    client.receive(m_cross_1v1_state_toc{.type = OneVsOneModel::kOver});
    EXPECT_FALSE(own);
    client.sent<m_cross_1v1_reward_info_tos>();
}

// Unlike the case above, he stands on the waiting map when it ends. There the own entry outlives
// the end, because the text still needs it, and goes only when he leaves the map.
TEST(OneVsOne, WhoWaitsReadsHowItEndedForHim) {
    TestClient client{inGame(level(120))};
    const auto goTo = [](int map) {
        // The id has to be set before the event, so that whoever hears it finds the new map.
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    };
    const OneVsOneModel& model = OneVsOneModel::getInstance();
    goTo(gameconfig::cross1V1[1]->waitMapID);
    client.receive(m_cross_1v1_rank_toc{.type = 2, .rank = {{.rank_id = 5, .role_id = 1, .score = 1790}}});
    client.receive(m_cross_1v1_state_toc{.type = OneVsOneModel::kOver});
    client.receive(m_cross_1v1_reward_info_toc{.rank = 2});
    // The rank of the reward wins over the 5 by merit, which is still stored in `own`.
    EXPECT_EQ(model.place(), 2);
    ASSERT_TRUE(model.own);
    EXPECT_EQ(model.own->score, 1790);
    client.seconds(2);
    EXPECT_TRUE(Drive::find("恭喜您在本届跨服英雄会中获得第2名！"));
    goTo(kCity);
    EXPECT_FALSE(model.own);
}

TEST(OneVsOne, WhoWaitsReadsHowFarHeCame) {
    // A row passes the checks in order. {11, 16, 2, 1} is within the sixteen, but its result is
    // from before stage 11, so nothing is told. {13, 3, 3, 12} has type 3, and any type but 2
    // counts as a success. Stages 1 and 100 lie outside the last rounds and tell nothing.
    const struct {
        int stage, place, type, state;
        const char* told;
    } cases[] = {{1, 20, 2, 1, ""},
                 {11, 17, 1, 1, "预选赛 已淘汰"},
                 {11, 16, 2, 1, ""},
                 {12, 3, 1, 11, "晋级16强决赛成功"},
                 {13, 3, 3, 12, "晋级8强决赛成功"},
                 {13, 3, 2, 12, "晋级8强决赛失败"},
                 {14, 3, 2, 13, "晋级季军赛"},
                 {100, 3, 1, 15, ""}};
    for (const auto& c : cases) {
        OneVsOneModel model;
        model.state.type = c.stage;
        model.own = p_duel_rank{.rank_id = c.place};
        model.result = m_cross_1v1_result_toc{.type = c.type, .state = c.state};
        EXPECT_EQ(model.outcome(), c.told) << c.stage << ", " << c.place;
    }
}

TEST(OneVsOne, OnlyADuelHasAnOutcome) {
    TestClient client{inGame(level(120))};
    // The two types that show nothing come first, as the loop closes no window between its rows.
    for (const auto& [type, isShown] : {std::pair{-1, false}, {0, false}, {1, true}, {2, true}, {3, true}}) {
        client.receive(m_cross_1v1_result_toc{.type = type, .server_name = "一区", .role_name = "甲"});
        client.frames(2);
        EXPECT_EQ(Drive::find("CSFinishView") != nullptr, isShown) << type;
    }
}

// It may begin on the map where one waits.
TEST(OneVsOne, TheCountDownGoesOnWhereOneFights) {
    TestClient client{inGame(level(120))};
    // Moves to the map, lets two frames pass and tells whether the count down is on the screen.
    const auto counts = [&](int map) {
        GameGlobal().map.mapId = map;
        for (const auto& event : {EventType::CHANGED_MAP, EventType::MAP_ENTER}) Dispatcher::dispatchEvent(event);
        client.frames(2);
        return Drive::find("greatCountDown") != nullptr;
    };
    const auto& maps = *gameconfig::cross1V1[1];
    EXPECT_FALSE(counts(maps.waitMapID));
    client.receive(m_cross_1v1_notify_toc{.type = 2, .time = GameGlobal().serverTime + 5});
    // This second has already passed; the notice must not put an end to the count down that the
    // one before it began.
    client.receive(m_cross_1v1_notify_toc{.type = 2, .time = GameGlobal().serverTime - 1});
    EXPECT_TRUE(counts(maps.primaryPkMapID));
    EXPECT_FALSE(counts(kCity));
    // Six seconds reach past the five that were announced.
    client.seconds(6);
    EXPECT_FALSE(counts(maps.primaryPkMapID)) << "it has begun";
}
