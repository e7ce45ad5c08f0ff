#pragma once
#include <string>

namespace gameconfig {

/// How long a table of 5,000 rows and 100 columns takes to load.
struct TableTiming {
    double milliseconds = 0;       // the best of several runs
    double floorMilliseconds = 0;  // a copy of the same bytes, in the same run
};
/// Writes the table below `folder` and leaves that as the root of all tables.
TableTiming benchTable(const std::string& folder);

}  // namespace gameconfig
