#pragma once
#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

/// Times as players read them, and the days since the server opened. Calendar readings use the device's time zone.
namespace GameUtil {

// Durations in seconds.
std::string getFormatTimes(int64_t s);      // 01天01时01分01秒, zero parts as a single 0
std::string getFormatTimes3(int64_t s);     // 01天01时01分
std::string getFormatTimes4(int64_t s);     // 25时01分
std::string getFormatTimes5(int64_t s);     // 01天01小时01分钟01秒, zero parts as 00
std::string getFormatTimes2(int64_t s);     // 01:01:01, hours within the day
std::string secondFormatTime(int64_t s);    // 100:00:00, hours go on
std::string secondFormatTime3(int64_t s);   // 02:05, minutes within the hour
std::string getBuffTimeFormat(int64_t s);   // 1小时2分5秒, zero parts as 00
std::string getBuffTimeFormat2(int64_t s);  // the same without hours when there are none
std::string getRankTimeFormat(int64_t s);   // 62分5秒, minutes go on
std::string getFormatSec(int64_t s);        // 05
struct DayParts {
    int64_t days, hours, minutes, seconds;
};
DayParts convertTimeFormTSFM(int64_t s);

// Moments in seconds since the epoch.
std::string getFormatDate(int64_t t);                // 2024年3月5日
std::string getFormatDate2(int64_t t);               // 09:05:00
std::string getFormatDate3(int64_t t);               // 2024-3-5   09:05:00
std::string getFormatDate4(int64_t t);               // 2024-3-5    09:05:00
std::string secondFormatTime2(int64_t t);            // 2024:03:05:09:05:00
std::string getTimeRange(int64_t from, int64_t to);  // 2024年3月5日-2024年3月11日

/// Clock texts "h:m:s": whether a is at least b. 00:00:00 as b means the end of the day.
bool compareTime(std::string_view a, std::string_view b);

/// 1 until 23:59:59 of the day the server opened, one more at every midnight.
int getFewDaysAfterOpenSever();
int64_t getEndTimeByDays(int n);     // end of server day n
int64_t daysConvertToEndSec(int n);  // end of today plus n − 1 days; 0 for none
struct DateFields {
    int year = 1970, month = 1, day = 1, hour = 0, min = 0, sec = 0;
};
int64_t getSecondsByDate(const DateFields& fields);  // fields out of range carry over
int getDayOfTheWeek();                               // 1 Monday … 7 Sunday
std::tm localTime(int64_t t);
int64_t getSecondsByHour(std::string_view clock);  // "20:30" of today

struct Month {
    int year, month;
    bool operator==(const Month&) const = default;
};
constexpr Month getPreMonth(Month m) { return m.month == 1 ? Month{m.year - 1, 12} : Month{m.year, m.month - 1}; }
constexpr Month getNextMonth(Month m) { return m.month == 12 ? Month{m.year + 1, 1} : Month{m.year, m.month + 1}; }
constexpr bool isLeapYear(int year) { return (year % 4 == 0 && year % 100 != 0) || year % 400 == 0; }
constexpr int getDays(int year) { return isLeapYear(year) ? 366 : 365; }
constexpr int getDays(Month m) {
    if (m.month == 2) return isLeapYear(m.year) ? 29 : 28;
    return m.month == 4 || m.month == 6 || m.month == 9 || m.month == 11 ? 30 : 31;
}

}  // namespace GameUtil
