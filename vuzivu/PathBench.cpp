/*
 * Measures `MCAstar::findPath` from corner to corner on generated maps of full size. Each map is
 * drawn as rows of characters, turned into map text and parsed like a real one; `time` then
 * measures the search and, as a yardstick, a plain scan of all tiles.
 */
#include "vuzivu/PathBench.h"

#include <algorithm>
#include <ctime>
#include <random>

#include "vuzivu/MCAstar.h"
#include "vuzivu/VuzivuMcm.h"

namespace vuzivu {
namespace {

constexpr int kSide = VuzivuMcm::kLongestSide, kLast = kSide - 1;
using Rows = std::vector<std::string>;

// Other load can only add to a run's time, so the least of 20 runs comes nearest to the true cost.
template <class Work>
double best(Work&& work) {
    double least = 1e9;
    for (int run = 0; run < 20; ++run) {
        const std::clock_t start = std::clock();  // the own work, however busy the machine is
        work();
        least = std::min(least, 1000. * double(std::clock() - start) / CLOCKS_PER_SEC);
    }
    return least;
}

PathTiming time(std::string name, const Rows& rows) {
    std::string text = "map 1 15300 7650 255 255 bench\ngrid\n", error;
    for (const std::string& row : rows) text += row + '\n';
    const auto map = VuzivuMcm::parse(text, error);
    MCAstar astar;
    astar.setMap(*map);
    // Volatile, so that the compiler can't drop work whose result nobody reads.
    volatile size_t kept = 0;
    const double search = best([&] { kept = astar.findPath(0, 0, kLast, kLast).size(); });
    const double floor = best([&] {
        size_t walkable = 0;
        for (int y = 0; y < kSide; ++y) {
            for (int x = 0; x < kSide; ++x) walkable += astar.isWalkable(x, y);
        }
        kept = walkable;
    });
    return {std::move(name), search, floor};
}

/// Walls from side to side, each with one gap, by turns at the left and at the right end.
Rows winding(int distance) {
    Rows rows(kSide, std::string(kSide, '.'));
    // Distance 8 puts walls on rows 7, 15 and so on to 247, the first with its gap at the right.
    // The last row stays free for the goal.
    for (int y = distance - 1, wall = 0; y < kLast; y += distance, ++wall) {
        rows[y].assign(kSide, '#');
        rows[y][wall % 2 ? 0 : kLast] = '.';
    }
    return rows;
}

Rows thicket(int percent) {
    // A fixed seed and the generator's raw numbers give the same thicket in each run, so timings
    // can be compared.
    std::mt19937 random(7);
    Rows rows(kSide, std::string(kSide, '.'));
    for (std::string& row : rows) {
        for (char& tile : row) tile = int(random() % 100) < percent ? '#' : '.';
    }
    rows[0][0] = rows[kLast][kLast] = '.';
    return rows;
}

}  // namespace

std::vector<PathTiming> benchPathSearch() {
    const Rows open(kSide, std::string(kSide, '.'));
    Rows hook = open;  // the whole map lies before a wall whose only gap is behind the walker
    hook[kLast - 1].replace(1, kLast, kLast, '#');
    Rows shut = open;
    // The goal's diagonal neighbour stays free, yet a step from there would cut the corner between
    // these two walls. The search must therefore exhaust the map.
    shut[kLast - 1][kLast] = shut[kLast][kLast - 1] = '#';
    return {time("open ground", open),     time("round a long wall", hook), time("maze", winding(2)),
            time("corridors", winding(8)), time("thicket", thicket(25)),    time("shut away", shut)};
}

}  // namespace vuzivu
