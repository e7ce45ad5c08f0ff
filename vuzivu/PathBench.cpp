#include "vuzivu/PathBench.h"

#include <algorithm>
#include <chrono>
#include <random>

#include "vuzivu/MCAstar.h"
#include "vuzivu/VuzivuMcm.h"

namespace vuzivu {
namespace {

constexpr int SIDE = VuzivuMcm::LONGEST_SIDE, LAST = SIDE - 1;
using Rows = std::vector<std::string>;

template <class Work>
double best(Work&& work) {
    double least = 1e9;
    for (int run = 0; run < 20; ++run) {
        const auto start = std::chrono::steady_clock::now();
        work();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        least = std::min(least, took.count());
    }
    return least;
}

PathTiming time(std::string name, const Rows& rows) {
    std::string text = "map 1 15300 7650 255 255 bench\ngrid\n", error;
    for (const std::string& row : rows) text += row + '\n';
    const auto map = VuzivuMcm::parse(text, error);
    MCAstar astar;
    astar.setMap(*map);
    volatile size_t kept = 0;
    const double search = best([&] { kept = astar.findPath(0, 0, LAST, LAST).size(); });
    const double floor = best([&] {
        size_t walkable = 0;
        for (int y = 0; y < SIDE; ++y) {
            for (int x = 0; x < SIDE; ++x) walkable += astar.isWalkable(x, y);
        }
        kept = walkable;
    });
    return {std::move(name), search, floor};
}

/// Walls from side to side, each with one gap, by turns at the left and at the right end.
Rows winding(int distance) {
    Rows rows(SIDE, std::string(SIDE, '.'));
    for (int y = distance - 1, wall = 0; y < LAST; y += distance, ++wall) {
        rows[y].assign(SIDE, '#');
        rows[y][wall % 2 ? 0 : LAST] = '.';
    }
    return rows;
}

Rows thicket(int percent) {
    std::mt19937 random(7);
    Rows rows(SIDE, std::string(SIDE, '.'));
    for (std::string& row : rows) {
        for (char& tile : row) tile = int(random() % 100) < percent ? '#' : '.';
    }
    rows[0][0] = rows[LAST][LAST] = '.';
    return rows;
}

}  // namespace

std::vector<PathTiming> benchPathSearch() {
    const Rows open(SIDE, std::string(SIDE, '.'));
    Rows hook = open;  // the whole map lies before a wall whose only gap is behind the walker
    hook[LAST - 1].replace(1, LAST, LAST, '#');
    Rows shut = open;
    shut[LAST - 1][LAST] = shut[LAST][LAST - 1] = '#';
    return {time("open ground", open),     time("round a long wall", hook), time("maze", winding(2)),
            time("corridors", winding(8)), time("thicket", thicket(25)),    time("shut away", shut)};
}

}  // namespace vuzivu
