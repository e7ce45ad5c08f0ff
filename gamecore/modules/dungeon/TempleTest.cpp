/*
 * Plays the temples through a test client at level 80: the clock of a floor, the way on, automatic
 * advance, the last exit, the tracker's reminder and the window where a challenge begins. Each
 * test changes maps and feeds in server notices by hand, then checks the requests sent and the
 * texts on screen. allSent hands over what was sent since it was last asked for that type, so a
 * request is counted once.
 */
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/TempleModel.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/dungeon.h"
#include "tests/harness/TestClient.h"

namespace {

// Map ids count up with the floors, so kFloor3 + 1 is where the way on leads.
constexpr int kFloor3 = 520003, kLast = 520012;

struct Temple : testing::Test {
    TestClient client{inGame(level(80))};
    // Searches the text of the whole node tree, so a match says that something is shown, not
    // where.
    bool shows(const char* what) { return client.tree().find(what) != std::string::npos; }
    // Gives no countdown, so each test decides with tellEnd when the clock is told.
    void enter(int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames(5);
    }
    // The server names a moment, not a duration, hence the current server time plus the seconds.
    void tellEnd(int seconds) { client.receive(m_map_option_toc{.countdown = GameGlobal().serverTime + seconds}); }
    // With alive at 0 the guardian has fallen.
    void guardian(int alive) {
        client.receive(m_common_fb_boss_list_toc{.monster_statistic = {{52000301, "<青羊>", alive, 1}}});
    }
    size_t quits() { return client.allSent<m_common_fb_quit_tos>().size(); }
    std::vector<int> entered() {
        std::vector<int> maps;
        for (const auto& m : client.allSent<m_common_fb_enter_tos>()) maps.push_back(m.fb_map_id);
        return maps;
    }
};

TEST_F(Temple, TheClockRunsWhetherItsNoticeComesBeforeOrAfterTheMap) {
    // The notice comes once while he is still in the city and once on the floor; both must leave
    // about 300 seconds, with 2 allowed for the frames that pass. Moving on without a new notice
    // must clear the clock.
    for (const bool before : {true, false}) {
        enter(kCity);
        client.seconds(10);
        if (before) tellEnd(300);
        enter(kFloor3);
        if (!before) tellEnd(300);
        EXPECT_NEAR(double(MapTime::left()), 300, 2) << before;
        client.seconds(10);
        enter(kFloor3 + 1);
        EXPECT_EQ(MapTime::left(), 0) << "of another floor";
    }
}

TEST_F(Temple, TheWayOnOpensWhenTheGuardianHasFallen) {
    enter(kFloor3);
    tellEnd(300);
    guardian(1);
    EXPECT_TRUE(shows("<青羊>")) << "a name is a text";
    client.tap("ShenDianFBInforView/nextBtn");
    EXPECT_TRUE(entered().empty());
    guardian(0);
    client.receive(m_shendian_result_toc{.result = 1});
    client.seconds(2);
    // Two taps in a row, yet one request is expected.
    client.tap("ShenDianFBInforView/nextBtn");
    client.tap("ShenDianFBInforView/nextBtn");
    EXPECT_EQ(entered(), std::vector<int>{kFloor3 + 1}) << "asked once";
}

TEST_F(Temple, GoesOnByItselfForHoldersOfTheCardUntilHeLeaves) {
    enter(kFloor3);
    tellEnd(300);
    client.tap("ShenDianFBInforView/trustBtn");
    EXPECT_FALSE(TempleModel::getInstance().isTrust) << "without the card";
    EXPECT_FALSE(PanelManager::hasView()) << "the time runs";
    client.seconds(1);
    // Stands for holding the card, without which the first tap did nothing.
    DataGlobal().month_vip_lv = 2;
    client.tap("ShenDianFBInforView/trustBtn");
    EXPECT_TRUE(TempleModel::getInstance().isTrust);
    client.seconds(20);
    EXPECT_TRUE(entered().empty()) << "nobody has fallen";
    guardian(0);
    // The advance comes some time after the fall: nothing at 14 seconds, one request by 18.
    client.seconds(14);
    EXPECT_TRUE(entered().empty());
    client.seconds(4);
    EXPECT_EQ(entered(), std::vector<int>{kFloor3 + 1});
    // The fall told on the floor before is still in the model when the map changes, and the
    // listener of CHANGED_MAP_A has to drop it. Otherwise these 20 seconds would send him on
    // again.
    enter(kFloor3 + 1);
    tellEnd(300);
    client.seconds(20);
    EXPECT_TRUE(entered().empty()) << "the one who fell stood on the floor before";
    EXPECT_TRUE(TempleModel::getInstance().isTrust);
    // The city has no row in the temple config, and that is what switches the advance off.
    enter(kCity);
    EXPECT_FALSE(TempleModel::getInstance().isTrust);
}

TEST_F(Temple, TheLastOneIsLeftOnlyAfterItsGuardianHasFallen) {
    enter(kLast);
    tellEnd(300);
    guardian(1);
    // Longer than the wait after a fall, so a living guardian is shown to keep him here. After the
    // fall nothing is sent at 28 seconds, and one request by 38.
    client.seconds(40);
    EXPECT_EQ(quits(), 0u) << "he has just arrived";
    guardian(0);
    tellEnd(60);
    client.seconds(28);
    EXPECT_EQ(quits(), 0u);
    client.seconds(10);
    EXPECT_EQ(quits(), 1u);
}

TEST_F(Temple, TheTrackerRemindsOfChallengesThatAreLeft) {
    const struct {
        int level, easy, hard;
        bool isThere;
    } cases[] = {{53, 1, 0, true}, {52, 1, 0, false}, {79, 0, 2, false}, {80, 0, 2, true}, {80, 0, 0, false}};
    for (const auto& c : cases) {
        myRole().attr.level = c.level;
        client.receive(m_shendian_info_toc{.fighted_list = {{c.easy}, {c.hard}, {0}}});
        const auto rows = TrackerRows::all();
        const bool isThere =
            std::ranges::any_of(rows, [](auto& row) { return row.title.find("培养丹、特戒碎片") != row.title.npos; });
        EXPECT_EQ(isThere, c.isThere) << c.level << " " << c.easy << " " << c.hard;
    }
    // Throws away the questions sent so far, so that the next two checks count only their own map
    // change.
    client.allSent<m_shendian_info_tos>();
    enter(kFloor3);
    EXPECT_TRUE(client.allSent<m_shendian_info_tos>().empty());
    enter(520001);
    EXPECT_EQ(client.allSent<m_shendian_info_tos>().size(), 1u) << "one less";
}

TEST_F(Temple, WhatCanBeBegun) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENDIAN_FB_VIEW, kOpen);
    client.seconds(0.5);
    EXPECT_FALSE(shows("开始挑战")) << "nothing was told yet";
    client.receive(m_shendian_info_toc{.fighted_list = {{2}, {0}, {2}}});
    // 3725 seconds are 62 minutes and 5 seconds, as minutes are not turned into hours. The name
    // looks like markup and has to appear as plain text.
    client.receive(m_shendian_rank_toc{.list = {{"<font>", 3725}}});
    client.seconds(0.5);
    for (const char* text : {"开始挑战", "已挑战", "90级开启", "<font>", "62分5秒", "虚位以待", "*分*秒"})
        EXPECT_TRUE(shows(text)) << text;
    // The request goes out although the scroll is lacking, and the offer to buy opens beside it.
    client.tap("ShenDianFBView/enterBtn1");
    EXPECT_EQ(entered(), std::vector<int>{520001});
    EXPECT_TRUE(shows("GoodsBuyView")) << "he has no scroll";
}

}  // namespace
