#include "vuzivu/MCAstar.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <utility>

#include "vuzivu/VuzivuMcm.h"

namespace vuzivu {
namespace {

// Directions: 0 up, clockwise; the odd ones are diagonal.
constexpr int kStep[8] = {-256, -255, 1, 257, 256, 255, -1, -257};
constexpr int kStraight = 5, kDiagonal = 7;
constexpr int kCost[8] = {kStraight, kDiagonal, kStraight, kDiagonal, kStraight, kDiagonal, kStraight, kDiagonal};

constexpr uint8_t bit(int direction) { return uint8_t(1u << (direction & 7)); }

/// By the free neighbours: the steps that can be taken. A diagonal one needs both tiles beside it.
constexpr auto kSteps = [] {
    std::array<uint8_t, 256> steps{};
    for (int free = 0; free < 256; ++free) {
        for (int d = 0; d < 8; ++d) {
            const int needed = d % 2 ? bit(d - 1) | bit(d) | bit(d + 1) : bit(d);
            if ((free & needed) == needed) steps[free] |= bit(d);
        }
    }
    return steps;
}();

/// By the step taken and the free neighbours of the tile it left: the directions worth trying next. Of all ways of the
/// same length only the one with its diagonal steps first is followed, so open ground is visited once, not eight times,
/// and walks have few turns.
constexpr auto kNext = [] {
    std::array<std::array<uint8_t, 256>, 8> next{};
    for (int d = 0; d < 8; ++d) {
        for (int free = 0; free < 256; ++free) {
            uint8_t& directions = next[d][free];
            directions = bit(d);
            if (d % 2) {
                directions |= bit(d - 1) | bit(d + 1);
            } else {
                if (!(free & bit(d - 2))) directions |= bit(d - 2) | bit(d - 1);
                if (!(free & bit(d + 2))) directions |= bit(d + 2) | bit(d + 1);
            }
        }
    }
    return next;
}();

constexpr uint16_t kWall = 0, kUnnamed = 1;

constexpr uint16_t placeOf(int tx, int ty) { return uint16_t(ty * 256 + tx); }

/// Of two places so many columns and rows apart on open ground.
uint32_t distance(int dx, int dy) {
    return uint32_t(kStraight * std::max(dx, dy) + (kDiagonal - kStraight) * std::min(dx, dy));
}

uint32_t between(Tile a, Tile b) { return distance(std::abs(a.x - b.x), std::abs(a.y - b.y)); }

}  // namespace

MCAstar::MCAstar() : regions_(65536), around_(65536), visits_(65536) {}

void MCAstar::setMap(const VuzivuMcm& map) {
    cols_ = map.cols;
    rows_ = map.rows;
    std::fill(regions_.begin(), regions_.end(), kWall);
    std::fill(around_.begin(), around_.end(), uint8_t(0));
    for (int ty = 0; ty < rows_; ++ty) {
        for (int tx = 0; tx < cols_; ++tx) {
            if (!map.isWalkable(tx, ty)) continue;
            regions_[placeOf(tx, ty)] = kUnnamed;
            setWalkable(tx, ty, true);
        }
    }
    nameRegions();
}

void MCAstar::nameRegions() {
    uint16_t name = kUnnamed;
    std::vector<Place> open;
    for (size_t first = 0; first < regions_.size(); ++first) {
        if (regions_[first] != kUnnamed) continue;
        regions_[first] = ++name;
        open.push_back(Place(first));
        while (!open.empty()) {
            const Place place = open.back();
            open.pop_back();
            for (int d = 0; d < 8; d += 2) {  // no diagonal step leads where straight ones don't
                const Place next = Place(place + kStep[d]);
                if (regions_[next] != kUnnamed) continue;
                regions_[next] = name;
                open.push_back(next);
            }
        }
    }
}

void MCAstar::setWalkable(int tx, int ty, bool walkable) {
    if (!isInside(tx, ty) || regions_[placeOf(tx, ty)] == kWall) return;
    for (int d = 0; d < 8; ++d) {
        uint8_t& neighbour = around_[Place(placeOf(tx, ty) - kStep[d])];
        neighbour = uint8_t(walkable ? neighbour | bit(d) : neighbour & ~bit(d));
    }
}

bool MCAstar::isWalkable(int tx, int ty) const { return isInside(tx, ty) && around_[placeOf(tx - 1, ty)] & bit(2); }

std::string MCAstar::findPath(int startX, int startY, int goalX, int goalY) {
    if (!isInside(startX, startY) || !isInside(goalX, goalY)) return {};
    const Place start = placeOf(startX, startY);

    Tile goal{goalX, goalY};
    int reach = 0;  // the walk ends this near to the goal
    if (!isWalkable(goalX, goalY) || regions_[placeOf(goalX, goalY)] != regions_[start]) {
        const auto near = nearestWalkable(goal, VuzivuMcm::kLongestSide, regions_[start]);
        if (!near) return {};
        if (std::max(std::abs(near->x - goalX), std::abs(near->y - goalY)) == 1) {
            reach = 1;  // any side of him will do
        } else if (between({startX, startY}, goal) <= between(*near, goal)) {
            return {};  // others take the tiles that are as near
        } else {
            goal = *near;
        }
    }
    const auto toGoal = [&](Place place) {
        return distance(std::max(std::abs(place % 256 - goal.x) - reach, 0),
                        std::max(std::abs(place / 256 - goal.y) - reach, 0));
    };

    if (++search_ == 0) {
        std::fill(visits_.begin(), visits_.end(), Visit{});
        search_ = 1;
    }
    for (auto& bucket : queue_) bucket.clear();

    Place nearest = start;
    uint32_t nearestLeft = toGoal(start);
    visits_[start] = {.cost = 0, .search = search_, .from = 0, .open = kSteps[around_[start]]};
    uint32_t estimate = nearestLeft;
    queue_[estimate % 16].push_back(start);

    for (int empty = 0; empty < 16; ++estimate, ++empty) {
        auto& bucket = queue_[estimate % 16];
        while (!bucket.empty()) {
            empty = -1;
            const Place place = bucket.back();
            bucket.pop_back();
            if (place == nearest && nearestLeft == 0) return pathTo(start, place);
            Visit& here = visits_[place];
            for (uint8_t open = std::exchange(here.open, uint8_t(0)); open; open &= open - 1) {
                const int d = std::countr_zero(open);
                const Place there = Place(place + kStep[d]);
                const uint32_t cost = here.cost + kCost[d];
                Visit& visit = visits_[there];
                if (visit.search == search_ && visit.cost <= cost) continue;
                const uint8_t next = kNext[d][around_[place]] & kSteps[around_[there]];
                visit = {.cost = cost, .search = search_, .from = uint8_t(d), .open = next};
                const uint32_t left = toGoal(there);
                if (left < nearestLeft || (left == nearestLeft && cost < visits_[nearest].cost)) {
                    nearest = there;
                    nearestLeft = left;
                } else if (!next) {
                    continue;
                }
                queue_[(cost + left) % 16].push_back(there);
            }
        }
    }
    return pathTo(start, nearest);  // others stand in the way
}

std::string MCAstar::pathTo(Place start, Place end) const {
    std::string path;
    for (Place place = end; place != start; place = Place(place - kStep[visits_[place].from])) {
        path += char(place % 256);
        path += char(place / 256);
    }
    return path;
}

std::optional<Tile> MCAstar::getValidNodeByPos(int tx, int ty, int range) const {
    return nearestWalkable({tx, ty}, range, kWall);
}

/// In this region, or in any when it is kWall.
std::optional<Tile> MCAstar::nearestWalkable(Tile to, int range, uint16_t region) const {
    std::optional<Tile> nearest;
    uint32_t nearestDistance = UINT32_MAX;
    const auto look = [&](int dx, int dy) {
        const Tile tile{to.x + dx, to.y + dy};
        const uint32_t there = between(tile, to);
        if (there >= nearestDistance || !isWalkable(tile.x, tile.y)) return;
        if (region != kWall && regions_[placeOf(tile.x, tile.y)] != region) return;
        nearest = tile;
        nearestDistance = there;
    };
    // ring by ring, as long as a further one can be nearer than a corner of those before
    for (int ring = 0; ring <= range && uint32_t(ring * kStraight) < nearestDistance; ++ring) {
        for (int side = -ring; side <= ring; ++side) {
            look(side, -ring);
            look(side, ring);
            look(-ring, side);
            look(ring, side);
        }
    }
    return nearest;
}

}  // namespace vuzivu
