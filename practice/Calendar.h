#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>

class World;

/// What runs on which days of the server, in one place, so that it is never empty and never drowned. Each has a name;
/// `gm season NAME` begins one today, whatever the day, and `gm season NAME 0` ends it.
struct Season {
    std::string_view name;
    int first, last;  // days of the server, which begins anew when it is merged; 0: each week, from Monday on
    enum Where { Everywhere, Alone, Merged } where = Everywhere;  // alone: it was never merged
    int every = 0;                                                // so many days later it comes again, for good
    int month = 0;                                                // of the year; first and last are its days
};
std::span<const Season> calendar();  // rows in Calendar.cpp: a new one compiles that file alone

namespace Calendar {
/// One time that it runs, by calendar days as `today()` counts them. Claims and counts belong to it.
struct Run {
    int64_t first = 0, last = 0;
    explicit operator bool() const { return first != 0; }
    int64_t start() const;  // in unixTime(); 0: it isn't on
    int64_t end() const;
    int64_t left() const;  // seconds
};
Run now(World& world, std::string_view season);                 // none: it isn't on
int weekday();                                                  // Monday is 1
bool wish(World& world, std::string_view season, bool begins);  // false: there is none of that name
/// Called when it begins and when it is over, also while heroes play.
void follow(std::string_view season, std::function<void(World& world, bool isOn)> turned);
}  // namespace Calendar

/// Contests with seasons of their own: `gm season ladder` ends the present one.
inline std::map<std::string, std::function<void(World& world)>> otherSeasons;
