/*
 * Plays the star soul floors and the sale of their challenges through a test client: notices are
 * fed in with receive, time passes with seconds or frames, taps go to nodes by path, and the
 * messages sent are counted. allSent hands over what was sent since it was last asked for that
 * type, so each count covers only the steps since the one before.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gameconfig/xinghunFB_monster.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "proto/dungeon.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kFirst = 640017, kLast = 640013;

p_role_details reborn() {
    p_role_details role = level(80);
    role.attr.grade = 15;
    return role;
}

struct StarSouls : testing::Test {
    TestClient client{inGame(reborn())};
    void enter(int map) {
        // Set before the events, because listeners read the map from here. The countdown of 600
        // seconds outlasts every wait in the tests, so the floor's own time never runs out.
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.receive(m_map_option_toc{.countdown = GameGlobal().serverTime + 600});
        client.frames(5);
    }
    // Reports the first monster the config lists for the map, so the map must be a floor that has
    // one.
    void tellFall(int map) {
        client.receive(
            m_dabao_fb_boss_update_toc{.boss_info = {(*gameconfig::xinghunFB_monster[map].begin())->monster, 1}});
    }
    size_t quits() { return client.allSent<m_copy_quit_tos>().size(); }
};

TEST_F(StarSouls, AFallenBeastOpensTheNextFloorAndTheLastOneLeadsOutOnce) {
    enter(kFirst);
    client.tap("XingHunFBMsgView/nextBtn");
    EXPECT_TRUE(client.allSent<m_xinghun_fb_next_tos>().empty()) << "it lives";
    // The same fall is told three times, as repeated notices must not matter. The 40 seconds
    // exceed the thirty after which the last floor is left.
    for (int i = 0; i < 3; ++i) tellFall(kFirst);
    client.seconds(40);
    EXPECT_EQ(quits(), 0u) << "the way leads on";
    client.tap("XingHunFBMsgView/nextBtn");
    client.tap("XingHunFBMsgView/nextBtn");
    EXPECT_EQ(client.allSent<m_xinghun_fb_next_tos>().size(), 1u) << "once a second";
    enter(kLast);
    client.seconds(40);
    EXPECT_EQ(quits(), 0u) << "he has just arrived";
    // Notices come at 0, 8 and 16 seconds, and the loop ends at 24. Twenty more make 28 since the
    // last notice, still too early; five more make 33, and he is led out. Counted from the first
    // notice, the exit would have come at 30.
    for (int i = 0; i < 3; ++i) tellFall(kLast), client.seconds(8);
    client.seconds(20);
    EXPECT_EQ(quits(), 0u);
    client.seconds(5);
    EXPECT_EQ(quits(), 1u) << "thirty seconds after the last notice";
}

TEST_F(StarSouls, WhoIsOnHisWayGoesOnWithoutAnotherChallenge) {
    GameGlobal().isMerge = true;  // whatever the server's age
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, OpenClose{.index = 7});
    const Node* detail = Drive::find("CaiLiaoFBView/detail");
    ASSERT_TRUE(detail);
    // Feeds in a floor and a number of challenges, and tells whether the button to enter is grey
    // after the redraw.
    const auto looksClosed = [&](int floor, int challenges) {
        client.receive(m_xinghun_fb_info_toc{.gk_num = floor, .tz_num = challenges});
        client.frames(2);
        return detail->getChildByName("enterBtn")->isGrey();
    };
    EXPECT_FALSE(looksClosed(1, 1));
    EXPECT_TRUE(looksClosed(1, 0));
    // On floor 3 a run is under way, so the lack of challenges does not close the button as it
    // does on floor 1.
    EXPECT_FALSE(looksClosed(3, 0));
}

TEST_F(StarSouls, ASlowLineSellsOneChallengeForOnePrice) {
    GameGlobal().isMerge = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, OpenClose{.index = 7});
    // One purchase: tap, confirm in the alert, and count the requests that this round sent.
    const auto buy = [&] {
        client.frames(2);
        client.tap("CaiLiaoFBView/more");
        client.seconds(0.5);
        client.tap("AlertView/确 定");
        client.seconds(0.5);
        return client.allSent<m_xinghun_fb_buy_tos>().size();
    };
    client.receive(m_xinghun_fb_info_toc{.gk_num = 1, .gm_num = 2});
    EXPECT_EQ(buy(), 1u);
    EXPECT_EQ(buy(), 0u) << "the next one has another price";
    // The answer to the first purchase brings the new counts, and only then does the next one go
    // through.
    client.receive(m_xinghun_fb_info_toc{.gk_num = 1, .tz_num = 1, .gm_num = 1, .ygm_num = 1});
    EXPECT_EQ(buy(), 1u);
}

}  // namespace
