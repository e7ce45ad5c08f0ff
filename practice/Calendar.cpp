#include "practice/Calendar.h"

#include <algorithm>
#include <ctime>

#include "practice/Events.h"
#include "practice/World.h"

static constexpr Season kCalendar[] = {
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
std::span<const Season> calendar() { return kCalendar; }

static constexpr int kDay = 86400;
static const Kept<std::map<std::string, int64_t>> wished{"seasons"};  // first days; 0: ended by hand

int64_t Calendar::Run::start() const { return first ? nextMidnight() - (today() + 1 - first) * kDay : 0; }
int64_t Calendar::Run::end() const { return first ? nextMidnight() + (last - today()) * kDay - 1 : 0; }
int64_t Calendar::Run::left() const { return first ? end() - unixTime() : 0; }

static const Season* find(std::string_view name) {
    const auto* season = std::ranges::find(kCalendar, name, &Season::name);
    return season == std::end(kCalendar) ? nullptr : season;
}

/// The first day of the latest time that it has begun.
static int64_t firstDay(World& world, const Season& season) {
    if (!season.first) return today() - (today() + 3) % 7;  // day 0 was a Thursday
    if (season.month) {
        const std::time_t time = std::time_t(unixTime());
        const std::tm now = *std::localtime(&time);
        return now.tm_mon + 1 == season.month ? today() - now.tm_mday + season.first : 0;
    }
    const int64_t first = today() - (unixTime() - world.openedTime()) / kDay + season.first - 1;
    return season.every && first < today() ? today() - (today() - first) % season.every : first;
}

Calendar::Run Calendar::now(World& world, std::string_view name) {
    const Season* season = find(name);
    if (!season) return {};
    const int64_t length = season->first ? season->last - season->first : 6;
    const auto isNow = [length](int64_t first) { return today() >= first && today() <= first + length; };
    if (const auto it = wished(world).find(std::string(name)); it != wished(world).end()) {
        if (!it->second) return {};
        if (isNow(it->second)) return {it->second, it->second + length};
    }
    if (season->where != Season::Everywhere && (season->where == Season::Merged) != world.isMerged()) return {};
    const int64_t first = firstDay(world, *season);
    return isNow(first) ? Run{first, first + length} : Run{};
}

int Calendar::weekday() {
    const std::time_t now = std::time_t(unixTime());
    return (std::localtime(&now)->tm_wday + 6) % 7 + 1;
}
bool Calendar::wish(World& world, std::string_view name, bool begins) {
    if (!find(name)) return false;
    wished(world)[std::string(name)] = begins ? today() : 0;
    return true;
}

void Calendar::follow(std::string_view season, std::function<void(World&, bool)> turned) {
    Event::everySecond().push_back([season, turned = std::move(turned), was = false](World& w) mutable {
        const bool is = bool(now(w, season));
        if (std::exchange(was, is) != is) turned(w, is);
    });
}

COMMAND(season) {
    if (const auto other = otherSeasons.find(words.text(0)); other != otherSeasons.end()) return other->second(world);
    if (!Calendar::wish(world, words.text(0), words.number(1, 1) != 0)) words.refuse("没有这个活动：" + words.text(0));
}
