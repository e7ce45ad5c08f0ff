/*
 * Writes durations and moments as text and works out calendar days for the server. Durations are
 * mostly split by convertTimeFormTSFM and then joined in the wanted style. Moments pass through
 * localTime and come back through getSecondsByDate, both in the device's time zone. The functions
 * about today and server days read serverTime and openedTime from GameGlobal, so their answers are
 * as current as those two values.
 */
#include "gamecore/common/rules/TimeText.h"

#include <algorithm>
#include <charconv>

#include "gamecore/GameGlobal.h"

namespace GameUtil {

static constexpr int64_t kDay = 86400;

static std::string padded(int64_t part) { return (part < 10 ? "0" : "") + std::to_string(part); }
static std::string paddedOr0(int64_t part) { return part <= 0 ? "0" : padded(part); }
static std::string plainOr(const char* zero, int64_t part) { return part <= 0 ? zero : std::to_string(part); }

DayParts convertTimeFormTSFM(int64_t s) {
    // The % of C++ keeps the sign of a negative number. Adding b brings the remainder into 0 to b
    // - 1, so -5 splits into day -1 and 23:59:55.
    const auto floorMod = [](int64_t a, int64_t b) { return (a % b + b) % b; };
    return {(s - floorMod(s, kDay)) / kDay, floorMod(s, kDay) / 3600, floorMod(s, 3600) / 60, floorMod(s, 60)};
}

std::string getFormatTimes(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    return getFormatTimes3(s) + paddedOr0(p.seconds) + "秒";
}
std::string getFormatTimes3(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    return paddedOr0(p.days) + "天" + paddedOr0(p.hours) + "时" + paddedOr0(p.minutes) + "分";
}
std::string getFormatTimes4(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    // Days are folded into the hours: 90061 seconds give 25时01分.
    return paddedOr0(p.days * 24 + p.hours) + "时" + paddedOr0(p.minutes) + "分";
}
std::string getFormatTimes5(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    return padded(p.days) + "天" + padded(p.hours) + "小时" + padded(p.minutes) + "分钟" + padded(p.seconds) + "秒";
}
std::string getFormatTimes2(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    return padded(p.hours) + ":" + padded(p.minutes) + ":" + padded(p.seconds);
}
std::string secondFormatTime(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    return padded(p.days * 24 + p.hours) + ":" + padded(p.minutes) + ":" + padded(p.seconds);
}
std::string secondFormatTime3(int64_t s) {
    // Without the limit, -5 would show as 59:55 instead of 00:00.
    const auto p = convertTimeFormTSFM(std::max<int64_t>(s, 0));
    return padded(p.minutes) + ":" + padded(p.seconds);
}
std::string getBuffTimeFormat(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    return plainOr("00", p.days * 24 + p.hours) + "小时" + plainOr("00", p.minutes) + "分" + plainOr("00", p.seconds) +
           "秒";
}
std::string getBuffTimeFormat2(int64_t s) {
    const auto p = convertTimeFormTSFM(s);
    if (p.days * 24 + p.hours > 0) return getBuffTimeFormat(s);
    return plainOr("00", p.minutes) + "分" + plainOr("00", p.seconds) + "秒";
}
std::string getRankTimeFormat(int64_t s) { return std::to_string(s / 60) + "分" + std::to_string(s % 60) + "秒"; }
std::string getFormatSec(int64_t s) { return padded(convertTimeFormTSFM(s).seconds); }

std::tm localTime(int64_t t) {
    // Moments before the epoch are read as the epoch itself.
    const std::time_t seconds = std::max<int64_t>(t, 0);
    std::tm tm{};
    localtime_r(&seconds, &tm);
    return tm;
}

static std::string clockText(const std::tm& d) {
    return padded(d.tm_hour) + ":" + padded(d.tm_min) + ":" + padded(d.tm_sec);
}
static std::string dayText(const std::tm& d) {
    return std::to_string(d.tm_year + 1900) + "-" + std::to_string(d.tm_mon + 1) + "-" + std::to_string(d.tm_mday);
}
std::string getFormatDate(int64_t t) {
    const auto d = localTime(t);
    return std::to_string(d.tm_year + 1900) + "年" + std::to_string(d.tm_mon + 1) + "月" + std::to_string(d.tm_mday) +
           "日";
}
std::string getFormatDate2(int64_t t) { return clockText(localTime(t)); }
std::string getFormatDate3(int64_t t) { return dayText(localTime(t)) + "   " + clockText(localTime(t)); }
std::string getFormatDate4(int64_t t) { return dayText(localTime(t)) + "    " + clockText(localTime(t)); }
std::string secondFormatTime2(int64_t t) {
    const auto d = localTime(t);
    return std::to_string(d.tm_year + 1900) + ":" + padded(d.tm_mon + 1) + ":" + padded(d.tm_mday) + ":" + clockText(d);
}

std::string getTimeRange(int64_t from, int64_t to) { return getFormatDate(from) + "-" + getFormatDate(to); }

static int secondsOf(std::string_view clock) {
    int parts[3] = {};
    for (int& part : parts) {
        // A part that cannot be read stays 0, and reading stops at the colon. "20:30" thus gives
        // 20, 30 and 0, or 73800 seconds.
        std::from_chars(clock.data(), clock.data() + clock.size(), part);
        const size_t colon = clock.find(':');
        clock = colon == std::string_view::npos ? "" : clock.substr(colon + 1);
    }
    return parts[0] * 3600 + parts[1] * 60 + parts[2];
}
bool compareTime(std::string_view a, std::string_view b) {
    const int end = secondsOf(b);
    // An end of 0 becomes 86400, which 23:00:00 with its 82800 does not reach.
    return secondsOf(a) >= (end == 0 ? kDay : end);
}

int64_t getSecondsByDate(const DateFields& f) {
    std::tm tm{};
    tm.tm_year = f.year - 1900, tm.tm_mon = f.month - 1, tm.tm_mday = f.day;
    tm.tm_hour = f.hour, tm.tm_min = f.min, tm.tm_sec = f.sec;
    // -1 lets mktime find out whether summer time applies on that date. A fixed value could shift
    // the result by an hour.
    tm.tm_isdst = -1;
    return std::mktime(&tm);
}
int64_t getSecondsByHour(std::string_view clock) {
    const auto today = localTime(GameGlobal().serverTime);
    const int second = secondsOf(clock);
    // Passing hour and minute as fields, not adding seconds to midnight, keeps 20:30 right on a
    // day when the clocks change.
    return getSecondsByDate(
        {today.tm_year + 1900, today.tm_mon + 1, today.tm_mday, second / 3600, second / 60 % 60, second % 60});
}
/// That began the day of t, or the one so many days later: not every day has 24 hours.
static int64_t midnight(int64_t t, int daysLater = 0) {
    const auto d = localTime(t);
    // A day past the end of the month carries over in mktime: 30 March plus 3 is day 33, which
    // becomes 2 April.
    return getSecondsByDate({d.tm_year + 1900, d.tm_mon + 1, d.tm_mday + daysLater});
}
static int64_t dayOfCalendar(int64_t t) {
    auto d = localTime(t);
    d.tm_hour = d.tm_min = d.tm_sec = 0;
    // Reading the local date as if it were UTC makes every day exactly 86400 seconds long, so two
    // results differ by the number of midnights between them.
    return timegm(&d) / kDay;
}

int getFewDaysAfterOpenSever() {
    // A server time before the opening still counts as day 1.
    return int(std::max<int64_t>(dayOfCalendar(GameGlobal().serverTime) - dayOfCalendar(GameGlobal().openedTime), 0)) +
           1;
}
// Day 1 is the opening day itself, so n midnights later day n ends: opened on 9 March, day 3 ends
// as 12 March begins.
int64_t getEndTimeByDays(int n) { return midnight(GameGlobal().openedTime, n); }
int64_t daysConvertToEndSec(int n) { return n > 0 ? midnight(GameGlobal().serverTime, n) : 0; }
// tm_wday counts from Sunday as 0: Sunday gives 6 % 7 + 1 = 7 and Monday 7 % 7 + 1 = 1.
int getDayOfTheWeek() { return (localTime(GameGlobal().serverTime).tm_wday + 6) % 7 + 1; }

}  // namespace GameUtil
