/*
 * Checks the plan of a new server's activities at three levels. Made-up rows test the grouping,
 * the real table tests which groups are on, and a running client tests entry names and the change
 * of day. The client tests depend on order: the version or the server time has to be received
 * before its effect can be read.
 */
#include "gamecore/common/rules/OpenServerSchedule.h"

#include <gtest/gtest.h>

#include <set>

#include "gameconfig/openServerActivity.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "proto/openact.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

TEST(OpenServerSchedule, GroupsWhatTheVersionPlans) {
    // The arguments are version, kind, id, first day and last day.
    const auto row = [](int version, int type, int id, int from, int to) {
        openServerActivityRow r;
        r.version = version, r.type = type, r.id = id, r.startDay = from, r.endDay = to;
        return r;
    };
    // Kinds 2, 27 and 18 share group 2. The row of version 2 covers days 1 to 9, so letting it in
    // would change both the ids and the days of group 5.
    const std::vector<openServerActivityRow> rows = {row(1, 2, 7, 3, 5), row(1, 27, 9, 4, 8), row(1, 18, 3, 1, 3),
                                                     row(1, 5, 2, 6, 7), row(1, 5, 1, 6, 7),  row(2, 5, 4, 1, 9)};
    const auto s = OpenServerSchedule::of(rows, 1, 4);
    const auto ids = [&](int group) {
        std::vector<int> out;
        for (const auto* r : s.openServerAct.at(group)) out.push_back(r->id);
        return out;
    };
    using Days = std::map<int, int>;
    EXPECT_EQ(ids(2), (std::vector{9, 7, 3}));
    EXPECT_EQ(ids(5), (std::vector{1, 2}));
    EXPECT_EQ(s.openserver_startDay, (Days{{2, 1}, {5, 6}}));
    EXPECT_EQ(s.openserver_endDay, (Days{{2, 8}, {5, 7}}));
    // On day 4 ids 7 and 9 are on, and 7 - 1 = 6. Id 3 ended on day 3, and group 5 does not begin
    // before day 6.
    EXPECT_EQ(s.openServerStartId, (Days{{2, 6}})) << "only entries that are on today count";
    EXPECT_TRUE(OpenServerSchedule::of(rows, 3, 4).openServerAct.empty());
}

TEST(OpenServerSchedule, TheWeekThatIsInForce) {
    const auto& rows = gameconfig::openServerActivity.rows();
    const auto on = [&](int day) {
        std::set<int> groups;
        // A group has a start id exactly when one of its entries is on that day, so the keys are
        // the groups in force.
        for (const auto& [group, before] : OpenServerSchedule::of(rows, 3, day).openServerStartId) groups.insert(group);
        return groups;
    };
    // These sets follow the real table for version 3 and have to change along with it.
    EXPECT_EQ(on(1), (std::set{1, 2, 5, 23, 24, 26, 28, 29, 32, 33}));
    EXPECT_EQ(on(7), (std::set{1, 2, 5, 23, 24, 26, 29, 30, 31, 32, 33, 34}));
    EXPECT_TRUE(on(8).empty());
}

TEST(OpenServerSchedule, AnEntryIsNamedByKindAndId) {
    TestClient client{inGame()};
    client.receive(m_open_server_act_version_toc{.version = 3});
    EXPECT_EQ(openServerEntryName(240003), "累计充值600元宝");
    EXPECT_EQ(openServerEntryName(180002), "灵火进阶到4阶") << "one of a group that shares its page";
    EXPECT_EQ(openServerEntryName(240099), "");
    // 24 is below 10000, so it reads as kind 0 with id 24, not as kind 24.
    EXPECT_EQ(openServerEntryName(24), "");
}

TEST(OpenServerSchedule, EveryNewDayIsAnnouncedOnce) {
    TestClient client{inGame()};
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.seconds(6);
    int days = 0;
    Dispatcher::addEventListener(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK, [&] { ++days; });
    client.seconds(11);
    // Eleven seconds within the same day must not raise the event, so the counts below come from
    // the new days.
    EXPECT_EQ(days, 0);
    for (int day = 1; day <= 2; ++day) {
        // Each heartbeat puts the server's clock one more day after the start, and the count must
        // rise by exactly one each time.
        client.receive(m_system_heartbeat_toc{.server_time = TestApp::kStart + day * 86400});
        client.seconds(11);
        EXPECT_EQ(days, day);
    }
}
