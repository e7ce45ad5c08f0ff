#include "practice/Feasts.h"

#include <algorithm>

#include "gameconfig/jieri_chongzhifanli.h"
#include "practice/Events.h"
#include "practice/World.h"

static constexpr int kDoubleHour = 34, kFirstQuietPlace = 61001, kLastQuietPlace = 61999;

bool Feasts::isFivefold(World& world) { return bool(Calendar::now(world, "celebration")); }

Calendar::Run Feasts::luckyDays(World& world) {
    for (const char* season : {"hundred", "celebration", "merged", "newyear"})
        if (const auto run = Calendar::now(world, season)) return run;
    return {};
}

bool Feasts::isQuiet(int map) { return map >= kFirstQuietPlace && map <= kLastQuietPlace; }

/// Both feasts go together.
int Feasts::lessons(World& world, int map) {
    if (!isQuiet(map)) return 1;
    return (Event::endOf(world, kDoubleHour) ? 2 : 1) * (Calendar::now(world, "hundred") ? 2 : 1);
}

int64_t Feasts::rebateOf(int64_t gold) {
    int64_t back = 0;
    for (const auto& row : gameconfig::jieri_chongzhifanli.rows())
        if (row.recharge_min <= gold) back = std::max<int64_t>(back, row.return_gold);
    return back;
}

EVENT(doubleHour, 300, kDoubleHour) {}
