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
    int first, last;  // days of the server, which begins anew when it is merged; 0: each week, from Monday on
    enum Where { Everywhere, Alone, Merged } where = Everywhere;  // alone: it was never merged
    int every = 0;                                                // so many days later it comes again, for good
    int month = 0;                                                // of the year; first and last are its days
};
inline constexpr Season kCalendar[] = {
    {"opening", 1, 7, Season::Alone},    // 开服活动
    {"sevendays", 1, 7, Season::Alone},  // seven-day goals
    {"packages", 1, 7, Season::Alone},   // 新服特惠
    {"merged", 1, 4, Season::Merged},    // 合服活动
    {"hundred", 5, 8},                   // the hundredth server
    {"rechargereturn", 8, 10, Season::Everywhere, 28},
    {"suitreturn", 11, 13, Season::Everywhere, 28},
    {"advancement", 8, 10, Season::Everywhere, 28},   // 进阶日
    {"rebate", 9, 24},                                // rebate goals
    {"celebration", 10, 12, Season::Everywhere, 14},  // 庆典活动: its pages take turns
    {"midserver", 14, 16, Season::Alone},             // 中服活动
    {"theme", 17, 20, Season::Everywhere, 28},
    {"newyear", 21, 24},
    {"festival", 25, 28, Season::Everywhere, 28},
    {"ascent", 25, 31, Season::Everywhere, 28},  // 进阶目标
    {"carnival", 29, 35, Season::Everywhere, 7},
    {"checkin", 1, 7, Season::Everywhere, 0, 10},  // 国庆签到
    {"fair", 0, 0},                                // 节日活动
    {"pond", 0, 0},                                // 神秘鱼塘
};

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
