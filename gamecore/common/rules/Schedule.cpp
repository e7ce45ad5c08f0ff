/*
 * Decides whether a timed feature is on and writes its days and hours as text. Day ranges are
 * compared with the server's age and merge state, and clock windows with the second of the day
 * taken from the server's time. isNow joins that second with holds, which can also be called with
 * a given second.
 */
#include "gamecore/common/rules/Schedule.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"

static constexpr int kDay = 86400;

bool Schedule::isToday(const ServerDays& days) {
    return days.holds(GameUtil::getFewDaysAfterOpenSever(), GameGlobal().isMerge.value_or(false));
}
bool Schedule::isTodayAfterMerge(const ServerDays& days) {
    // a merged server opens anew: its age is the time since then
    return GameGlobal().isMerge.value_or(false) && days.holds(GameUtil::getFewDaysAfterOpenSever(), false);
}

std::string Schedule::weekdays(const std::vector<int32_t>& days) {
    static constexpr const char* kNames[] = {"一", "二", "三", "四", "五", "六", "日"};
    const auto follows = [&](size_t i) { return i < days.size() && days[i] == days[i - 1] + 1; };
    std::string text;
    for (size_t i = 0; i < days.size(); ++i) {
        // Numbers outside 1 to 7 are skipped, so {0} leaves the text empty.
        if (days[i] < 1 || days[i] > 7) continue;
        text += (text.empty() ? "" : "、") + std::string(kNames[days[i] - 1]);
        size_t last = i;
        while (follows(last + 1) && days[last + 1] <= 7) ++last;
        // {1, 2, 4, 5, 6} gives 一、二、四至六: the run from 1 to 2 is too short, the one from 4 to 6 is
        // joined.
        if (last < i + 2) continue;  // two are as short one by one
        // Moving i to the end of the run keeps its days from being listed again.
        text += "至" + std::string(kNames[days[i = last] - 1]);
    }
    return text;
}

bool Schedule::holds(TimeOfDay start, TimeOfDay end, int second) {
    // A window does not wrap around midnight: with a start later than a nonzero end, no second
    // fits.
    return second >= start && second <= (end ? int(end) : kDay);
}

int Schedule::secondOfDay() {
    const std::tm now = GameUtil::localTime(GameGlobal().serverTime);
    return now.tm_hour * 3600 + now.tm_min * 60 + now.tm_sec;
}
bool Schedule::isNow(TimeOfDay start, TimeOfDay end) { return holds(start, end, secondOfDay()); }

std::string Schedule::text(TimeOfDay start, TimeOfDay end) {
    if (!start && !end) return "全天";
    const auto clock = [](int t) {
        return std::to_string(t / 3600) + (t / 60 % 60 < 10 ? ":0" : ":") + std::to_string(t / 60 % 60);
    };
    // Seconds are left out, and an end of zero is written as 24:00.
    return clock(start) + "-" + clock(end ? int(end) : kDay);
}
