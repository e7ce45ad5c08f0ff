/*
 * Checks clock windows, lists of weekdays and ranges of server days. The windows are plain
 * calculations driven by a table of cases. The server days need a client in the game and change
 * the shared GameGlobal, so each expectation there depends on the assignments above it.
 */
#include "gamecore/common/rules/Schedule.h"

#include <gtest/gtest.h>

#include "gamecore/GameGlobal.h"
#include "tests/harness/TestClient.h"

static constexpr TimeOfDay at(int hour, int minute = 0, int second = 0) { return {hour * 3600 + minute * 60 + second}; }

TEST(Schedule, Windows) {
    // The window from 9:00 to 9:20 is tried just before, on and just after its ends. The cases
    // with an empty end cover midnight, and those with both ends empty the whole day.
    const struct {
        TimeOfDay start, end;
        int second;
        bool holds;
        const char* text;
    } cases[] = {
        {at(9), at(9, 20), at(8, 59, 59), false, "9:00-9:20"},
        {at(9), at(9, 20), at(9), true, "9:00-9:20"},
        {at(9), at(9, 20), at(9, 20), true, "9:00-9:20"},
        {at(9), at(9, 20), at(9, 20, 1), false, "9:00-9:20"},
        {at(9), at(9, 20), at(20), false, "9:00-9:20"},
        {at(23, 5), {}, at(23, 59, 59), true, "23:05-24:00"},
        {at(23, 5), {}, at(0), false, "23:05-24:00"},
        {{}, {}, at(0), true, "全天"},
        {{}, {}, at(23, 59, 59), true, "全天"},
    };
    for (const auto& c : cases) {
        // The message names window and second, because all cases fail on the same line.
        EXPECT_EQ(Schedule::holds(c.start, c.end, c.second), c.holds) << c.text << " at " << c.second;
        EXPECT_EQ(Schedule::text(c.start, c.end), c.text);
    }
}

TEST(Schedule, DaysOfTheWeekAndOfTheServer) {
    EXPECT_EQ(Schedule::weekdays({1, 3, 7}), "一、三、日");
    EXPECT_EQ(Schedule::weekdays({1, 2, 3, 4, 5}), "一至五");
    EXPECT_EQ(Schedule::weekdays({1, 2, 4, 5, 6}), "一、二、四至六");
    EXPECT_EQ(Schedule::weekdays({0}), "") << "every day";
    EXPECT_EQ(Schedule::weekdays({}), "");

    TestClient client{inGame()};
    GameGlobal().serverTime = GameGlobal().openedTime + 6 * 86400;  // the seventh day
    EXPECT_TRUE(Schedule::isToday({7, 12}));
    EXPECT_FALSE(Schedule::isToday({3, 6}));
    // The range {-1, -1} fails here and holds further down, once the server is merged.
    EXPECT_FALSE(Schedule::isToday({-1, -1}));
    // The day would fit, since 7 lies within 1 to 7, but the server is not merged yet.
    EXPECT_FALSE(Schedule::isTodayAfterMerge({1, 7}));
    GameGlobal().isMerge = true;
    EXPECT_TRUE(Schedule::isTodayAfterMerge({1, 7}));
    EXPECT_FALSE(Schedule::isTodayAfterMerge({1, 4}));
    // The same day and range held before the merge: an ordinary range does not apply to a merged
    // server.
    EXPECT_FALSE(Schedule::isToday({7, 12}));
    EXPECT_TRUE(Schedule::isToday({-1, -1}));
}
