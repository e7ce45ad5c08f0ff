/*
 * Drives the tower through a test client: server messages and events go in, then the model, the
 * mark on the main screen, the node tree and the sent requests are checked. The fixture's enter
 * changes the map as the game would, and lose builds on it to bring up a result window. The tests
 * follow progress, the ends of a visit, leaving, and the clock.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/infinitetower/InfiniteTowerModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "proto/dungeon.h"
#include "proto/role.h"
#include "proto/rune.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

InfiniteTowerModel& model() { return InfiniteTowerModel::getInstance(); }

struct Tower : testing::Test {
    TestClient client{inGame(level(80))};
    bool shows(const char* what) { return client.tree().find(what) != std::string::npos; }
    void enter(int map) {
        // The map id has to be set before the event, since the listener reads it to tell the tower
        // from other maps.
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::MAP_ENTER);
        client.frames(5);
    }
    void lose() {
        // Without this step the result would be ignored, because the window appears only on the
        // tower's map.
        enter(InfiniteTowerModel::kMap);
        client.receive(m_rune_challenge_result_toc{.is_win = false, .type = 1, .level = 4, .exit_time = 99});
        ASSERT_TRUE(shows("InfiniteFBResultView"));
    }
};

// Covers the start, the middle of a tower, the step into the next one and the very end. After 1/10
// comes 2/1 with rows 2, 1, 0; at the end the next floor is the cleared one itself, with twelve
// rows from 11 to 0 and no notice.
TEST_F(Tower, FloorToFightAndRowsAroundIt) {
    const int n = TowerFloor::towers();
    const struct {
        TowerFloor cleared, next;
        int first;
        size_t rows;
        bool notice;
    } cases[] = {{{0, 0}, {1, 1}, 2, 3, true},
                 {{1, 3}, {1, 4}, 5, 6, true},
                 {{1, 10}, {2, 1}, 2, 3, true},
                 {{n, 9}, {n, 10}, InfiniteTowerModel::kRoof, 12, true},
                 {{n, 10}, {n, 10}, InfiniteTowerModel::kRoof, 12, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.cleared.type) + "/" + std::to_string(c.cleared.level));
        client.receive(m_rune_info_toc{.type = c.cleared.type, .level = c.cleared.level});
        EXPECT_EQ(model().cleared.next(), c.next);
        EXPECT_EQ(model().isNotice(), c.notice);
        const auto rows = InfiniteTowerModel::getNeedShowTower(c.next);
        ASSERT_EQ(rows.size(), c.rows);
        EXPECT_EQ(rows[0], c.first);
        EXPECT_EQ(rows[1], c.next.level) << "the second row is the floor to fight";
        EXPECT_EQ(rows.back(), InfiniteTowerModel::kFoot);
    }
}

TEST_F(Tower, CallsHimAsSoonAsHeIsStrongEnough) {
    client.receive(m_rune_info_toc{.type = 1, .level = 3});
    bool isTold = false;
    Scope heard;
    Dispatcher::addEventListener(heard, EventType::HUD_NOTICE_CHANGED,
                                 [&](std::string_view key) { isTold |= key == "rune_tower"; });
    // One value far too low, then exactly the recommended one, which must suffice. Attack and
    // magic are set alike so the hero's category does not matter, and combat power differs each
    // time because its change is what renews the mark.
    for (const int attack : {1, model().cleared.next().config().recommended_attack}) {
        client.receive(m_role2_fight_reload_toc{
            .role_fight = {.combat_power = 1000 + attack, .max_attack = attack, .max_magic = attack}});
        EXPECT_TRUE(std::exchange(isTold, false));
        EXPECT_EQ(HudEntries::find("rune_tower")->notice().shown, attack > 1);
    }
}

// Defeat and victory name the same floor, 1/4, so only is_win can make the difference.
TEST_F(Tower, OnlyAVictoryLeadsOn) {
    client.receive(m_rune_info_toc{.type = 1, .level = 3});
    lose();
    EXPECT_EQ(model().cleared, (TowerFloor{1, 3}));
    client.receive(m_rune_challenge_result_toc{.is_win = true, .type = 1, .level = 4, .exit_time = 99});
    EXPECT_EQ(model().cleared, (TowerFloor{1, 4}));
}

TEST_F(Tower, TheResultEndsWithTheVisitHoweverThatEnds) {
    // lose is repeated before each of the four endings: it enters the tower again and insists that
    // the window stands, so no ending profits from the one before.
    lose();
    enter(kCity);
    EXPECT_FALSE(shows("InfiniteFBResultView")) << "another map";
    lose();
    client.receive(m_copy_quit_toc{.map_id = InfiniteTowerModel::kMap});
    EXPECT_FALSE(shows("InfiniteFBResultView")) << "the answer to the request";
    lose();
    Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    client.frames(5);
    EXPECT_FALSE(shows("InfiniteFBResultView")) << "the line broke";
    lose();
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.frames(5);
    EXPECT_FALSE(shows("InfiniteFBResultView")) << "a new login";
}

// The window would be out of place in the city, yet the victory must still reach the model.
TEST_F(Tower, AResultToldLateLocksNobodyIn) {
    enter(kCity);
    client.receive(m_rune_challenge_result_toc{.is_win = true, .type = 1, .level = 4, .exit_time = 99});
    EXPECT_FALSE(shows("InfiniteFBResultView"));
    EXPECT_EQ(model().cleared, (TowerFloor{1, 4}));
}

TEST_F(Tower, AsksToLeaveOnceAndGoesOnOutside) {
    enter(InfiniteTowerModel::kMap);
    client.receive(m_rune_challenge_result_toc{.is_win = true, .type = 1, .level = 1, .exit_time = 99});
    client.frames(30);
    client.tap("InfiniteFBResultView/goOn");
    client.tap("InfiniteFBResultView/exit");
    // The second tap falls on a request still unanswered, so one message is expected for two taps.
    EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), 1u);
    client.receive(m_copy_quit_toc{.err_code = 1, .reason = "请稍后再试"});
    client.tap("InfiniteFBResultView/goOn");
    EXPECT_EQ(client.allSent<m_copy_quit_tos>().size(), 1u) << "refused: he may ask again";
    // The wish alone opens nothing; the tower's window waits until another map is entered.
    EXPECT_FALSE(shows("InfiniteTowerView"));
    enter(kCity);
    EXPECT_TRUE(shows("InfiniteTowerView"));
}

TEST_F(Tower, ARefusedEntryStartsNoClock) {
    enter(InfiniteTowerModel::kMap);
    client.receive(m_rune_enter_toc{.err_code = 1, .reason = "现在不能进入副本"});
    EXPECT_FALSE(shows("TowerClock"));
    // The monsters came 5 seconds ago and the heartbeat moves the time on by 60. With the second
    // that passes, about 114 of 180 seconds remain, 01:54, and the search for 01:5 allows a little
    // play.
    client.receive(m_rune_enter_toc{.monster_born_timestamp = GameGlobal().serverTime - 5, .challenge_time = 180});
    EXPECT_TRUE(shows("TowerClock"));
    client.receive(m_system_heartbeat_toc{.server_time = GameGlobal().serverTime + 60});  // the phone slept
    client.seconds(1.1f);
    EXPECT_TRUE(shows("\"01:5"));
}

}  // namespace
