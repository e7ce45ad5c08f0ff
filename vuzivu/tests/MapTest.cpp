/*
 * Checks path search and map reading through small maps written as text rows. Each map goes
 * through VuzivuMcm::parse before MCAstar gets it, so the search tests lean on the parser too. The
 * random test compares found ways with a plain exhaustive search over the same rows, while the
 * others compare with results worked out by hand. Paths come back as byte pairs, which tilesOf
 * turns into steps in walking order.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <queue>
#include <random>

#include "vuzivu/MCAstar.h"
#include "vuzivu/PathBench.h"
#include "vuzivu/VuzivuMcm.h"

using namespace vuzivu;

namespace {

using Rows = std::vector<std::string>;

// Builds the file text around the rows. The width comes from the first row alone, so there has to
// be at least one row and all need the same length.
VuzivuMcm mapOf(const Rows& rows) {
    std::string text =
        "map 1 60 30 " + std::to_string(rows[0].size()) + " " + std::to_string(rows.size()) + " x\ngrid\n";
    for (const std::string& row : rows) text += row + '\n';
    std::string error;
    auto map = VuzivuMcm::parse(text, error);
    EXPECT_TRUE(map) << error;
    return std::move(*map);
}

// A diagonal step needs both tiles beside it free: from (0,0) to (1,1) these are (0,1) and (1,0).
// The tile he leaves is not checked, so a way may start inside a wall.
bool canStep(const Rows& rows, Tile from, Tile to) {
    const auto free = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < int(rows[0].size()) && y < int(rows.size()) && rows[y][x] != '#';
    };
    return free(to.x, to.y) && (from.x == to.x || from.y == to.y || (free(from.x, to.y) && free(to.x, from.y)));
}

// A diagonal at 7 is dearer than one straight step but cheaper than the two it replaces, which
// cost 10.
int costOf(Tile from, Tile to) { return from.x != to.x && from.y != to.y ? 7 : 5; }

/// What the cheapest way to every tile costs, by trying everything.
std::map<std::pair<int, int>, int> costsFrom(const Rows& rows, Tile start) {
    std::map<std::pair<int, int>, int> costs;
    // The queue hands out its largest entry first, so costs go in negated: -5 comes out before -7,
    // the cheapest way first.
    std::priority_queue<std::tuple<int, int, int>> open;
    open.push({0, start.x, start.y});
    while (!open.empty()) {
        const auto [cost, x, y] = open.top();
        open.pop();
        // The first time a tile comes out its cost is final. Later entries for it are dearer or
        // equal and are dropped here, which also ends the loop.
        if (!costs.insert({{x, y}, -cost}).second) continue;
        for (int dx = -1; dx <= 1; ++dx) {
            for (int dy = -1; dy <= 1; ++dy) {
                const Tile from{x, y}, to{x + dx, y + dy};
                if (!(from == to) && canStep(rows, from, to)) open.push({cost - costOf(from, to), to.x, to.y});
            }
        }
    }
    return costs;
}

std::vector<Tile> tilesOf(const std::string& path) {
    std::vector<Tile> tiles;
    // Two bytes make a tile, x then y. Without the unsigned cast a coordinate above 127 would turn
    // negative where char is signed.
    for (size_t i = 0; i + 1 < path.size(); i += 2) tiles.push_back({uint8_t(path[i]), uint8_t(path[i + 1])});
    // The path is told from the destination back, so it is turned round to begin with the first
    // step.
    std::reverse(tiles.begin(), tiles.end());
    return tiles;
}

}  // namespace

TEST(MCAstar, FindsTheShortestWayOnRandomMaps) {
    // A fixed seed gives the same rounds on each run of a build, so a round number in a failure
    // can be found again.
    std::mt19937 random(5);
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    MCAstar astar;
    for (int round = 0; round < 3000; ++round) {
        Rows rows(size_t(1 + below(16)), std::string(size_t(1 + below(16)), '.'));
        // Between 0 and 49 percent of the tiles become walls, so there are open maps as well as
        // ones cut into pieces.
        const int cols = int(rows[0].size()), height = int(rows.size()), walls = below(50);
        for (std::string& row : rows) {
            for (char& tile : row) tile = below(100) < walls ? '#' : '.';
        }
        const Tile start{below(cols), below(height)}, goal{below(cols), below(height)};
        // Has to come before mapOf, or the start could be loaded as a wall while the rows call it
        // free.
        rows[size_t(start.y)][size_t(start.x)] = '.';
        astar.setMap(mapOf(rows));
        astar.setWalkable(start.x, start.y, false);  // by the walker
        // some tiles are taken only after the map was loaded
        for (int taken = below(5); taken > 0; --taken) {
            const Tile tile{below(cols), below(height)};
            // The start stays free in the rows though the search has it as taken. That changes no
            // cost: a cheapest way never returns to the start, and a diagonal round it would end
            // on a tile that is one straight step of 5 from the start.
            if (tile == start) continue;
            rows[size_t(tile.y)][size_t(tile.x)] = '#';
            astar.setWalkable(tile.x, tile.y, false);
        }

        int cost = 0;
        Tile at = start;
        for (const Tile step : tilesOf(astar.findPath(start.x, start.y, goal.x, goal.y))) {
            ASSERT_TRUE(std::max(std::abs(step.x - at.x), std::abs(step.y - at.y)) == 1 && canStep(rows, at, step));
            cost += costOf(at, step);
            at = step;
        }
        const auto costs = costsFrom(rows, start);
        // Holds for whatever tile the way ends on, so a way that stops short of the goal must be
        // the cheapest to its own end too.
        ASSERT_EQ(cost, costs.at({at.x, at.y})) << "round " << round;
        // Stopping elsewhere is allowed only if the exhaustive search could not reach the goal
        // either.
        ASSERT_TRUE(at == goal || !costs.contains({goal.x, goal.y})) << "round " << round;
    }
}

TEST(MCAstar, EndsAsNearAsPossibleWhenTheGoalCannotBeReached) {
    // `end` is where he comes to stand and `steps` how many tiles the way has. In the river case
    // he goes from (0,0) to (3,1), the bank nearest to (3,3), with one diagonal and two straight
    // steps.
    const struct {
        const char* what;
        Rows rows;
        Tile start, goal, end;
        size_t steps;
    } cases[] = {
        {"a river", {"....", "....", "####", "...."}, {0, 0}, {3, 3}, {3, 1}, 3},
        {"somebody stands there", {".....", "...#.", "....."}, {0, 1}, {3, 1}, {2, 1}, 2},
        {"beside him already", {".....", "...#.", "....."}, {2, 0}, {3, 1}, {2, 0}, 0},
        {"beside him in a crowd", {".....", ".###.", "..##.", ".###.", "....."}, {1, 2}, {2, 2}, {1, 2}, 0},
        {"there already", {"..."}, {1, 0}, {1, 0}, {1, 0}, 0},
        {"inside a rock", {"......", ".###..", ".###..", ".###.."}, {0, 3}, {2, 3}, {0, 3}, 0},
        {"no corner is cut", {".#", ".."}, {0, 0}, {1, 1}, {1, 1}, 2},
        {"no way between two corners", {".#", "#."}, {0, 0}, {1, 1}, {0, 0}, 0},
        {"out of a wall", {"#.", ".."}, {0, 0}, {1, 1}, {1, 1}, 1},
        {"outside the map", {"..", ".."}, {0, 0}, {2, 0}, {0, 0}, 0},
    };
    for (const auto& each : cases) {
        MCAstar astar;
        astar.setMap(mapOf(each.rows));
        astar.setWalkable(each.start.x, each.start.y, false);  // the walker's own tile is taken too
        const auto way = tilesOf(astar.findPath(each.start.x, each.start.y, each.goal.x, each.goal.y));
        EXPECT_EQ(way.size(), each.steps) << each.what;
        // An empty path means he stays where he is, so the start itself is compared with the
        // expected end.
        EXPECT_EQ(way.empty() ? each.start : way.back(), each.end) << each.what;
    }
}

TEST(MCAstar, TellsThePathFromTheDestinationBack) {
    MCAstar astar;
    astar.setMap(mapOf(Rows(200, std::string(250, '.'))));
    // The bytes read (249,199) and then (248,199): the destination first, the first step from
    // (247,198) last. The start is not in the path.
    EXPECT_EQ(astar.findPath(247, 198, 249, 199), std::string("\xF9\xC7\xF8\xC7"));  // the diagonal step first
}

TEST(MCAstar, TakenTilesAreFreeAgainButWallsStay) {
    MCAstar astar;
    astar.setMap(mapOf({"..#"}));
    astar.setWalkable(0, 0, false);
    EXPECT_FALSE(astar.isWalkable(0, 0));
    // The last argument limits how far off a free tile may be. With 1 the neighbour (1,0) is
    // found, with 0 only the taken tile itself could be.
    EXPECT_EQ(astar.getValidNodeByPos(0, 0, 1), (Tile{1, 0}));
    EXPECT_EQ(astar.getValidNodeByPos(0, 0, 0), std::nullopt);
    // From x = -5 a reach of 5 gets just to x = 0, so the answer depends on whether that tile is
    // taken.
    EXPECT_EQ(astar.getValidNodeByPos(-5, 0, 5), std::nullopt);
    astar.setWalkable(0, 0, true);
    EXPECT_EQ(astar.getValidNodeByPos(-5, 0, 5), (Tile{0, 0}));
    // The wall came with the map, so freeing the tile must not open it.
    astar.setWalkable(2, 0, true);
    EXPECT_FALSE(astar.isWalkable(2, 0));
    astar.setWalkable(300, -1, true);  // outside: nothing
}

TEST(MCAstar, NoSearchHoldsUpAFrame) {
#if !defined(__OPTIMIZE__) || defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
    // Skipping returns from the test, so the timings below are not run without optimisation or
    // under a sanitizer.
    GTEST_SKIP() << "times mean nothing in this build";
#endif
    for (const PathTiming& timing : benchPathSearch()) {
        printf("%-18s %.3f ms (every tile once: %.3f ms)\n", timing.name.c_str(), timing.milliseconds,
               timing.floorMilliseconds);
        EXPECT_LT(timing.milliseconds, 3) << timing.name;  // under 1 on a quiet machine
    }
}

TEST(VuzivuMcm, ReadsAMap) {
    std::string error;
    // The header line ends in \r\n, and the name still has to come out as "city". Comment lines
    // may stand before the header and among the things.
    const auto map = VuzivuMcm::parse(
        "# a comment\nmap 100002 170 55 3 2 city\r\ngrid\n#.s\n..w\nthings\n# another\ntrees/oak.png 10 -4 50\n",
        error);
    ASSERT_TRUE(map) << error;
    EXPECT_EQ(map->mapId, 100002);
    EXPECT_EQ(map->width, 170);
    EXPECT_EQ(map->rows, 2);
    EXPECT_EQ(map->mapUrl, "city");
    EXPECT_FALSE(map->isWalkable(0, 0));
    EXPECT_TRUE(map->isWalkable(2, 0) && map->isSafe(2, 0) && !map->isSafe(1, 0));
    EXPECT_TRUE(map->isWalkable(2, 1) && map->isWet(2, 1) && !map->isWet(1, 1));
    // Tiles outside the 3 by 2 grid count as not walkable instead of being an error.
    EXPECT_FALSE(map->isWalkable(3, 0) || map->isWalkable(0, -1));
    ASSERT_EQ(map->things.size(), 1u);
    EXPECT_EQ(map->things[0].frame, "trees/oak.png");
    EXPECT_EQ(map->things[0].y, -4);
    EXPECT_EQ(map->things[0].footY, 50);
}

TEST(VuzivuMcm, TellsWhatIsWrongWithABentFile) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "line 0"},
        {"map 1 60 30 1 1", "line 1"},
        {"map 1 60 30 256 1 x\ngrid\n", "line 1"},
        {"map 1 60 30 -1 99999999999 x\ngrid\n", "line 1"},
        {"map 1 60 30 1 1 x\n", "line 1"},
        {"map 1 60 30 2 2 x\ngrid\n..\n", "line 3"},
        {"map 1 60 30 2 1 x\ngrid\n.\n", "line 3"},
        {"map 1 60 30 2 1 x\ngrid\n.?\n", "line 3"},
        {"map 1 60 30 1 1 x\ngrid\n.\nthings\na 1 2\n", "line 5"},
        {"map 1 60 30 1 1 x\ngrid\n.\nthings\na 1 2 3x\n", "line 5"},
    };
    for (const auto& [text, where] : cases) {
        std::string error;
        EXPECT_FALSE(VuzivuMcm::parse(text, error)) << text;
        EXPECT_TRUE(error.starts_with(where)) << text << error;
    }
    std::string error;
    EXPECT_FALSE(VuzivuMcm::load("map/mcm/0.mcm", error));
    // On Linux a folder can be opened for reading and only the read fails, so this takes another
    // way to the error than a missing file.
    EXPECT_FALSE(VuzivuMcm::load("/", error)) << "a folder";
    EXPECT_FALSE(error.empty());
}
