#include "practice/Events.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "gameconfig/activity.h"

// A whole day of events takes a quarter of an hour: there is always something to see. Those that ask take turns.
TEST(Events, SomethingBeginsSoon) {
    constexpr int kDay = 86400, kTwoMinutes = kDay * 2 / 15;
    std::vector<int> starts;
    for (const Event& event : Event::all())
        for (const int id : event.ids) {
            const auto* row = gameconfig::activity[id];
            ASSERT_TRUE(row) << "event " << id << " has no row";
            starts.push_back(row->startTime);
        }
    ASSERT_FALSE(starts.empty());
    std::sort(starts.begin(), starts.end());
    starts.push_back(starts.front() + kDay);
    for (size_t i = 1; i < starts.size(); ++i)
        EXPECT_LE(starts[i] - starts[i - 1], kTwoMinutes) << "nothing begins after " << starts[i - 1] / 3600 << ":00";
}
