// What a contest of all servers tells concerns nobody who is elsewhere.
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/modules/crossFight/CrossFightModel.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "proto/crossfight.h"
#include "proto/crossgvg.h"
#include "tests/harness/TestClient.h"

// Tells the news of four contests twice each, first to a player elsewhere, then to one on the
// contest's own map. Only the second may get a panel and a running clock.
TEST(ContestNews, ConcernWhoIsThere) {
    constexpr int kElsewhere = 51002;
    const struct {
        const char* name;
        int map;
        void (*tell)(TestClient&);
    } cases[] = {
        {"guild boss", Cs_FamilyBossModel::kMap, [](auto& c) { c.receive(m_cross_magic_info_toc{.left_time = 90}); }},
        {"melee", CrossFightModel::kMap, [](auto& c) { c.receive(m_cross_fighting_info_toc{.remain_time = 90}); }},
        {"guild war", CrossConflictModel::kMap,
         [](auto& c) { c.receive(m_cross_familylol_info_toc{.enmy_door_hp = 100, .left_time = 90}); }},
        {"flags", CrossGVGModel::kMap, [](auto& c) { c.receive(m_cross_gvg_info_toc{.remain_time = 90}); }},
    };
    for (const auto& c : cases)
        for (const bool isThere : {false, true}) {
            // Each pass has a client of its own, since a panel or clock left from the pass before
            // would spoil the checks of the next.
            TestClient client{inGame(level(126))};
            MapPanels::showFor(GameGlobal().map.mapId = isThere ? c.map : kElsewhere);
            c.tell(client);
            EXPECT_EQ(MapPanels::current() != nullptr, isThere) << c.name;
            // Each message grants 90 seconds, so more than 80 left means the clock was set by it,
            // with some room for time that passes.
            EXPECT_EQ(MapTime::left() > 80, isThere) << c.name;
        }
}

TEST(ContestNews, CountsDownOnlyThere) {
    TestClient client{inGame(level(126))};
    const auto counts = [&](int map) {
        GameGlobal().map.mapId = map;
        client.receive(m_cross_fighting_battle_change_toc{});
        return Drive::find("greatCountDown") != nullptr;
    };
    // Elsewhere is tried first: once a countdown stands on the screen, finding one would not tell
    // whether this message raised it.
    EXPECT_FALSE(counts(51002));
    EXPECT_TRUE(counts(CrossFightModel::kMap));
    // Changes the map without a new message, so a countdown found here can only be the one raised
    // above. It must outlast an arrival on the same map and go on any other.
    const auto arrives = [&](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames(2);
        return Drive::find("greatCountDown") != nullptr;
    };
    EXPECT_TRUE(arrives(CrossFightModel::kMap)) << "he was only led to his new camp";
    EXPECT_FALSE(arrives(51002));
}

// The place in a ranking while it goes on is that of the row; the last one tells the places. News reach an open one.
TEST(ContestNews, RankingsFollow) {
    TestClient client{inGame(level(126))};
    GameGlobal().map.mapId = CrossFightModel::kMap;
    // The only row has rank 7, which is not its position in the list, so the number on the screen
    // tells how places are worked out.
    const auto told = [&](int kind, const char* name) {
        client.receive(m_cross_fighting_rank_toc{
            .kind = kind, .rank_list = {{.rank = 7, .role_id = 5, .server_name = "一区", .role_name = name}}});
    };
    client.open("SeeCrossFightRankView");
    EXPECT_EQ(client.sent<m_cross_fighting_rank_tos>().kind, 1);
    told(1, "先来");
    EXPECT_TRUE(Drive::find("SeeCrossFightRankView/先来"));
    told(1, "后到");
    EXPECT_TRUE(Drive::find("SeeCrossFightRankView/后到"));
    EXPECT_TRUE(Drive::find("SeeCrossFightRankView/后")) << "his seal";
    // While the contest goes on rows are counted through, so the row of rank 7 shows 1.
    EXPECT_TRUE(Drive::find("SeeCrossFightRankView/1"));
    EXPECT_FALSE(Drive::find("CrossFightRankView"));
    client.receive(m_cross_fighting_info_toc{.score = 90, .rank = 3, .remain_time = 1});
    const ScoreBoard& board = CrossFightModel::getInstance().board;
    // Kind 2 fills the final list and starts the one second wait before the final ranking opens.
    told(2, "后到");
    // The first round stays on the contest's map, which the listener only notes, so the score is
    // still 90 when the second round begins. That one moves to the city, and leaving clears the
    // board.
    for (const int map : {CrossFightModel::kMap, kCity}) {
        EXPECT_EQ(board.score, 90);
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    }
    EXPECT_TRUE(board.score == 0 && board.rank == 0 && board.places.empty()) << "the next one begins without them";
    // Outlasts the timeout of 1 second after which the final ranking is asked for.
    client.seconds(1.5f);
    // The final list is not cleared on leaving, and it shows the rank from the message: 7.
    EXPECT_TRUE(Drive::find("CrossFightRankView/7")) << "read at home";
}
