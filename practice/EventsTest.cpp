#include "practice/Events.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Dice.h"
#include "practice/Guilds.h"
#include "practice/TestPlay.h"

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

namespace {

TEST(Events, OneOfAKindAtATimeAndSeldomNone) {
    Play play({.others = 12});
    constexpr int kLong = 18000, kLongest = 302, kPeace = 590;  // the real clock ticks between, too
    const bool before = std::exchange(Event::onlyWished, false);
    for (const Event& event : Event::all())
        for (const int id : event.ids) Event::end(play.world, id);  // what another test has begun
    int quiet = 0;
    int64_t asked = 0;
    std::map<const Event*, int> begun;
    std::set<const Event*> going;
    for (int second = 0; second < kLong; ++second) {
        shiftTime(1);
        Event::step(play.world);
        bool any = false;
        for (const Event& event : Event::all()) {
            const auto on = std::count_if(event.ids.begin(), event.ids.end(),
                                          [&](int id) { return Event::endOf(play.world, id) > 0; });
            ASSERT_LE(on, 1) << event.ids[0];
            any = any || on;
            if (!on) going.erase(&event);
            if (!on || !going.insert(&event).second) continue;
            ++begun[&event];
            if (event.asks()) ASSERT_GE(unixTime() - std::exchange(asked, unixTime()), kPeace) << event.ids[0];
        }
        quiet = any ? 0 : quiet + 1;
        ASSERT_LE(quiet, kLongest);
    }
    Event::onlyWished = before;
    for (const Event& event : Event::all()) {
        const bool hasItsDays = std::ranges::any_of(event.ids, [](int id) { return Event::onlyWhen().contains(id); });
        EXPECT_TRUE(begun[&event] || hasItsDays) << event.ids[0] << " never had its turn";
        for (const int id : event.ids) Event::end(play.world, id);
    }
}

TEST(Events, SomeOfTheChestsFallWhereTheirPanelLeads) {
    constexpr int kChests = 42, kStatue = 10000218, kDragonChest = 51002014, kFineChest = 51002015, kNear = 6;
    Play play({.others = 0});
    ASSERT_TRUE(Event::begin(play.world, kChests));
    const auto& statue = *gameconfig::npcBaseVo[kStatue];
    const auto isNear = [&](const Beast& b) {
        const bool isChest = b.row->typeid_ == kDragonChest || b.row->typeid_ == kFineChest;
        return isChest && distance(b.tile, {statue.xpos, statue.ypos}) <= kNear;
    };
    EXPECT_GE(std::ranges::count_if(play.world.map(kCity)->beasts, isNear), 4);
    Event::end(play.world, kChests);
}

}  // namespace
