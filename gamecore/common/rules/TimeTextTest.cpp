/*
 * Checks the texts for durations and dates, the arithmetic of months and the count of server days.
 * Tests with calendar readings set a time zone through Zone first, since their results would
 * otherwise depend on the device. Those that need a server clock write to the shared GameGlobal
 * and put it back to 0 at the end, so that the next test does not inherit it.
 */
#include "gamecore/common/rules/TimeText.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "gamecore/GameGlobal.h"

using namespace GameUtil;

namespace {

/// The device's time zone for one test.
struct Zone {
    explicit Zone(const char* name) {
        setenv("TZ", name, 1);
        // The C library takes over the changed variable here, and the destructor has to do the
        // same after removing it.
        tzset();
    }
    ~Zone() {
        // This returns to the system's own zone, not to a TZ value that was set before the test.
        unsetenv("TZ");
        tzset();
    }
};

TEST(TimeText, Durations) {
    // kAll has one of each part, 90061 seconds, which shows whether a style folds days into hours.
    // kHour is 3725 seconds, or 62 minutes and 5.
    constexpr int64_t kAll = 86400 + 3600 + 60 + 1, kHour = 3600 + 2 * 60 + 5;
    const std::pair<std::string, const char*> cases[] = {{getFormatTimes(0), "0天0时0分0秒"},
                                                         {getFormatTimes(3661), "0天01时01分01秒"},
                                                         {getFormatTimes3(kAll), "01天01时01分"},
                                                         {getFormatTimes4(kAll), "25时01分"},
                                                         {getFormatTimes5(0), "00天00小时00分钟00秒"},
                                                         {getFormatTimes5(kAll), "01天01小时01分钟01秒"},
                                                         {getFormatTimes2(kAll), "01:01:01"},
                                                         {secondFormatTime(59), "00:00:59"},
                                                         {secondFormatTime(360000), "100:00:00"},
                                                         {secondFormatTime3(kHour), "02:05"},
                                                         {secondFormatTime3(-5), "00:00"},
                                                         {getBuffTimeFormat(60), "00小时1分00秒"},
                                                         {getBuffTimeFormat2(125), "2分5秒"},
                                                         {getBuffTimeFormat2(kHour), "1小时2分5秒"},
                                                         {getRankTimeFormat(kHour), "62分5秒"},
                                                         {getRankTimeFormat(0), "0分0秒"},
                                                         {getFormatSec(125), "05"}};
    for (const auto& [got, wanted] : cases) EXPECT_EQ(got, wanted);
}

TEST(TimeText, Dates) {
    const Zone zone("Asia/Shanghai");
    const int64_t t = getSecondsByDate({.year = 2024, .month = 3, .day = 5, .hour = 9, .min = 5});
    // A fixed number ties the conversion to the zone: 9:05 in Shanghai is 1:05 UTC.
    EXPECT_EQ(t, 1709600700);
    EXPECT_EQ(getFormatDate(t), "2024年3月5日");
    EXPECT_EQ(getFormatDate3(t), "2024-3-5   09:05:00");
    EXPECT_EQ(secondFormatTime2(t), "2024:03:05:09:05:00");
    // 30 February 2024 is 1 March, and its hour 24 is the start of 2 March.
    EXPECT_EQ(getSecondsByDate({.year = 2024, .month = 2, .day = 30, .hour = 24}), getSecondsByDate({2024, 3, 2}));
    EXPECT_FALSE(compareTime("23:00:00", "00:00:00"));
    // Midnight as the first text is plain 0. It means the end of the day just as the second one.
    EXPECT_FALSE(compareTime("00:00:00", "23:00:00"));
    EXPECT_TRUE(compareTime("9:30:0", "09:30:00"));
    EXPECT_EQ(getTimeRange(t, t + 6 * 86400), "2024年3月5日-2024年3月11日");
    // -5 is raised to 0, so both ends show the first day of the epoch.
    EXPECT_EQ(getTimeRange(-5, 0), "1970年1月1日-1970年1月1日");
    GameGlobal().serverTime = t;
    EXPECT_EQ(getFormatDate3(getSecondsByHour("20:30")), "2024-3-5   20:30:00");
    GameGlobal().serverTime = 0;
}

TEST(TimeText, Months) {
    // 2000 is divisible by 400 and has a leap day, 1900 is divisible by 100 alone and has none.
    EXPECT_EQ(getDays({2000, 2}), 29);
    EXPECT_EQ(getDays({1900, 2}), 28);
    EXPECT_EQ(getDays(2024), 366);
    int days = 0;
    Month month{2025, 12};
    // The month moves on before it is counted, so the sum runs from January to December 2026.
    for (int i = 0; i < 12; ++i) days += getDays(month = getNextMonth(month));
    EXPECT_EQ(days, getDays(2026));
    EXPECT_EQ(month, (Month{2026, 12}));
    EXPECT_EQ(getPreMonth({2026, 1}), (Month{2025, 12}));
}

TEST(TimeText, ServerDaysBeginAtTheDevicesMidnight) {
    // Shanghai has no clock change in these days, New York has one, and the expected days are the
    // same for both.
    for (const char* name : {"Asia/Shanghai", "America/New_York"}) {
        SCOPED_TRACE(name);
        const Zone zone(name);
        GameGlobal().openedTime = GameGlobal().serverTime = 0;
        EXPECT_EQ(getFewDaysAfterOpenSever(), 1);
        // across the day of 23 hours on which New York's summer begins
        GameGlobal().openedTime = getSecondsByDate({2024, 3, 9, 15});
        const auto dayAt = [](int day, int hour, int min, int sec) {
            // The server time stays set after the call, and the checks after the last dayAt rely
            // on it being 12 March, 0:00.
            GameGlobal().serverTime = getSecondsByDate({2024, 3, day, hour, min, sec});
            return getFewDaysAfterOpenSever();
        };
        EXPECT_EQ(dayAt(9, 23, 59, 59), 1);
        EXPECT_EQ(dayAt(10, 0, 0, 0), 2);
        EXPECT_EQ(dayAt(11, 23, 59, 59), 3);
        EXPECT_EQ(dayAt(12, 0, 0, 0), 4);
        EXPECT_EQ(getEndTimeByDays(3), GameGlobal().serverTime) << "the first second of day 4";
        EXPECT_EQ(daysConvertToEndSec(0), 0);
        // One day means the rest of today, up to the midnight that begins 13 March.
        EXPECT_EQ(daysConvertToEndSec(1), getSecondsByDate({2024, 3, 13}));
        // 12 March 2024 is a Tuesday.
        EXPECT_EQ(getDayOfTheWeek(), 2);
    }
    GameGlobal().openedTime = GameGlobal().serverTime = 0;
}

}  // namespace
