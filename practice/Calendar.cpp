#include "practice/Calendar.h"

#include <algorithm>
#include <ctime>

#include "practice/World.h"

static constexpr int kDay = 86400;
static const Kept<std::map<std::string, int64_t>> wished{"seasons"};  // first days; 0: ended by hand

int64_t Calendar::Run::start() const { return nextMidnight() - (today() + 1 - first) * kDay; }
int64_t Calendar::Run::end() const { return nextMidnight() + (last - today()) * kDay - 1; }

static const Season* find(std::string_view name) {
    const auto* season = std::ranges::find(kCalendar, name, &Season::name);
    return season == std::end(kCalendar) ? nullptr : season;
}

Calendar::Run Calendar::now(World& world, std::string_view name) {
    const Season* season = find(name);
    if (!season) return {};
    const int64_t length = season->first ? std::min(season->last - season->first, 6) : 6;
    if (const auto it = wished(world).find(std::string(name)); it != wished(world).end()) {
        if (!it->second) return {};
        if (today() >= it->second && today() <= it->second + length) return {it->second, it->second + length};
    }
    if (!season->first) {  // weeks begin on Monday; day 0 was a Thursday
        const int64_t monday = today() - (today() + 3) % 7;
        return {monday, monday + 6};
    }
    if (season->isMerged != world.isMerged()) return {};
    const int64_t opened = today() - (unixTime() - world.openedTime()) / kDay;  // the server's first day
    const Run run{opened + season->first - 1, opened + season->last - 1};
    return today() >= run.first && today() <= run.last ? run : Run{};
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

COMMAND(season) {
    if (const auto other = otherSeasons.find(words.text(0)); other != otherSeasons.end()) return other->second(world);
    if (!Calendar::wish(world, words.text(0), words.number(1, 1) != 0)) words.refuse("没有这个活动：" + words.text(0));
}
