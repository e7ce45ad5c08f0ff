#include "gamecore/manager/TimerManager.h"

#include <gtest/gtest.h>

#include "tests/harness/TestApp.h"

namespace {

struct Timers : testing::Test {
    TestApp app{{.start = TimerManager::init}};
    std::string told;
    TimerManager::Handler tell(char name) {
        return [this, name](float) { told += name; };
    }
    std::string after(float seconds) {
        told.clear();
        TimerManager::update(seconds);
        return told;
    }
};

TEST_F(Timers, FireOnceAFrameHoweverLongItWas) {
    float elapsed = 0;
    TimerManager::addTimer(
        "second", [&](float s) { elapsed = s, told += 's'; }, 1);
    TimerManager::addTimeOut(tell('o'), 1);
    EXPECT_EQ(after(0.5f), "");
    EXPECT_EQ(after(3.5f), "os") << "time-outs first";
    EXPECT_FLOAT_EQ(elapsed, 4);
    EXPECT_EQ(after(0.75f), "") << "what went beyond is not made up for";
    EXPECT_EQ(after(0.25f), "s");
    app.seconds(60);
    EXPECT_EQ(told.size(), 61u);
}

TEST_F(Timers, ComeAndGoInTheirOwnHandlers) {
    int second = 0;
    const int first = TimerManager::addTimeOut(
        [&](float) {
            told += '1';
            TimerManager::clearTimeOut(second);
            TimerManager::addTimeOut(tell('3'), 0);
            TimerManager::addTimer("new", tell('n'), 0);
        },
        0);
    second = TimerManager::addTimeOut(tell('2'), 0);
    EXPECT_EQ(after(0), "1n");
    TimerManager::clearTimeOut(first);
    EXPECT_EQ(after(0), "3n");
    TimerManager::clearTimer("new");

    // restarted from within: the new one keeps the head start it was given
    TimerManager::addTimer(
        "again",
        [&](float) {
            told += 'a';
            TimerManager::clearTimer("again");
            TimerManager::addTimer("again", tell('b'), 1, 0.75f);
        },
        0);
    EXPECT_EQ(after(0), "a");
    EXPECT_EQ(after(0.25f), "b");
}

TEST_F(Timers, RememberWhatTheyCounted) {
    TimerManager::addTimer(
        "counter", [this, n = 0](float) mutable { told += std::to_string(++n); }, 0);
    for (const char* count : {"1", "2", "3"}) EXPECT_EQ(after(0), count);
}

TEST_F(Timers, TheFirstOfANameStays) {
    TimerManager::addTimer("name", tell('1'), 0);
    TimerManager::addTimer("name", tell('2'), 0);
    EXPECT_EQ(after(0), "1");
    EXPECT_EQ(TimerManager::getTimerInformation(), " timer:1 timerout:0");
}

TEST_F(Timers, AFaultStopsNobodyElse) {
    for (const char* name : {"a", "b", "c"})
        TimerManager::addTimer(
            name,
            [this, name](float) {
                told += name;
                if (*name == 'b') throw std::runtime_error("a fault of one timer");
            },
            0);
    EXPECT_EQ(after(0), "abc");
    EXPECT_EQ(after(0), "abc");
}

TEST_F(Timers, EndWithTheirScope) {
    Scope view;
    TimerManager::after(view, 0, [&] { told += 'a'; });
    TimerManager::every(view, 0, tell('e'));
    EXPECT_EQ(after(0), "ae");
    TimerManager::after(view, 0, [&] { told += 'a'; });
    view.end();
    EXPECT_EQ(after(0), "");
    EXPECT_EQ(TimerManager::getTimerInformation(), " timer:0 timerout:0");
}

}  // namespace
