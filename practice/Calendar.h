#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

class World;

/// What runs on which days of the server, in one place, so that it is never empty and never drowned. Each has a name;
/// `gm season NAME` begins one today, whatever the day, and `gm season NAME 0` ends it.
struct Season {
    std::string_view name;
    int first, last;        // days of the server; 0: each week anew, for good
    bool isMerged = false;  // days since the merge, and only then
};
inline constexpr Season kCalendar[] = {
    {"opening", 1, 7},    // 开服活动
    {"sevendays", 1, 7},  // seven-day goals
    {"hundred", 5, 8},    // the hundredth server
    {"rechargereturn", 8, 10},
    {"suitreturn", 11, 13},
    {"advancement", 8, 10},   // 进阶日
    {"rebate", 9, 24},        // rebate goals
    {"celebration", 10, 12},  // 庆典活动
    {"checkin", 10, 12},      // 国庆签到
    {"midserver", 14, 16},    // the feast of a server that stays alone
    {"theme", 17, 20},
    {"newyear", 21, 24},
    {"festival", 25, 28},
    {"carnival", 29, 99999},
    {"merged", 1, 4, true},  // 合服活动
    {"fair", 0, 0},          // 节日活动
};

namespace Calendar {
/// One time that it runs, by calendar days as `today()` counts them. Claims and counts belong to it.
struct Run {
    int64_t first = 0, last = 0;
    explicit operator bool() const { return first != 0; }
    int64_t start() const;  // in unixTime()
    int64_t end() const;
};
Run now(World& world, std::string_view season);                 // none: it isn't on
int weekday();                                                  // Monday is 1
bool wish(World& world, std::string_view season, bool begins);  // false: there is none of that name
}  // namespace Calendar

/// Contests with seasons of their own: `gm season ladder` ends the present one.
inline std::map<std::string, std::function<void(World& world)>> otherSeasons;
