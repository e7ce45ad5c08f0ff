#pragma once
#include <string>
#include <vector>

namespace vuzivu {

/// How long one kind of search takes on a map of full size.
struct PathTiming {
    std::string name;
    double milliseconds = 0;       // the best of several runs
    double floorMilliseconds = 0;  // one look at every tile, in the same run
};

/// The searches that cost most: round long walls, through mazes and thickets, to where nobody can get.
std::vector<PathTiming> benchPathSearch();

}  // namespace vuzivu
