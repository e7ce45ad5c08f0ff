#pragma once
#include <string>
#include <vector>

#include "gamecore/config/Cells.h"

/// What every timed feature asks of its table, about the server's clock and age.
namespace Schedule {

/// Whether a range of server days holds today.
bool isToday(const ServerDays& days);
/// The same for tables that count from the day on which the server was merged: on any other server nothing is on.
bool isTodayAfterMerge(const ServerDays& days);
/// "一、三、日"; nothing for every day.
std::string weekdays(const std::vector<int32_t>& days);
/// Both ends included. An end of 0:00:00 is midnight, so a window from 0:00:00 to 0:00:00 is the whole day.
bool holds(TimeOfDay start, TimeOfDay end, int secondOfDay);
bool isNow(TimeOfDay start, TimeOfDay end);
int secondOfDay();
/// "9:00-9:20", or "全天".
std::string text(TimeOfDay start, TimeOfDay end);

}  // namespace Schedule
