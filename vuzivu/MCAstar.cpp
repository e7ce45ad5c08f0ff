#include "vuzivu/MCAstar.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <utility>

#include "vuzivu/VuzivuMcm.h"

namespace vuzivu {
namespace {

// Directions: 0 up, clockwise; the odd ones are diagonal.
constexpr int STEP[8] = {-256, -255, 1, 257, 256, 255, -1, -257};
constexpr int STRAIGHT = 5, DIAGONAL = 7;
constexpr int COST[8] = {STRAIGHT, DIAGONAL, STRAIGHT, DIAGONAL, STRAIGHT, DIAGONAL, STRAIGHT, DIAGONAL};

constexpr uint8_t bit(int direction) { return uint8_t(1u << (direction & 7)); }

/// By the free neighbours: the steps that can be taken. A diagonal one needs both tiles beside it.
constexpr auto STEPS = [] {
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
constexpr auto NEXT = [] {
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

uint32_t distance(int dx, int dy) {
    return uint32_t(STRAIGHT * std::max(dx, dy) + (DIAGONAL - STRAIGHT) * std::min(dx, dy));
}

}  // namespace

MCAstar::MCAstar() : around_(65536), visits_(65536) { walls_.set(); }

void MCAstar::setMap(const VuzivuMcm& map) {
    cols_ = map.cols;
    rows_ = map.rows;
    walls_.set();
    std::fill(around_.begin(), around_.end(), uint8_t(0));
    for (int ty = 0; ty < rows_; ++ty) {
        for (int tx = 0; tx < cols_; ++tx) {
            if (!map.isWalkable(tx, ty)) continue;
            walls_.reset(size_t(ty * 256 + tx));
            setWalkable(tx, ty, true);
        }
    }
}

void MCAstar::setWalkable(int tx, int ty, bool walkable) {
    if (tx < 0 || ty < 0 || tx >= cols_ || ty >= rows_) return;
    const Place place = Place(ty * 256 + tx);
    if (walls_[place]) return;
    for (int d = 0; d < 8; ++d) {
        uint8_t& neighbour = around_[Place(place - STEP[d])];
        neighbour = walkable ? neighbour | bit(d) : neighbour & ~bit(d);
    }
}

bool MCAstar::isWalkable(int tx, int ty) const {
    return tx >= 0 && ty >= 0 && tx < cols_ && ty < rows_ && around_[Place(ty * 256 + tx - 1)] & bit(2);
}

std::string MCAstar::findPath(int startX, int startY, int goalX, int goalY, Unreachable unreachable) {
    const auto inside = [&](int x, int y) { return x >= 0 && y >= 0 && x < cols_ && y < rows_; };
    if (!inside(startX, startY) || !inside(goalX, goalY)) return {};

    // The search ends at the goal or, when that is taken, on the first ring around it with a free tile.
    int ring = 0;
    if (!isWalkable(goalX, goalY)) {
        const auto beside = getValidNodeByPos(goalX, goalY, VuzivuMcm::LONGEST_SIDE);
        if (!beside || unreachable == Unreachable::stay) return {};
        ring = std::max(std::abs(beside->x - goalX), std::abs(beside->y - goalY));
    }
    const auto toGoal = [&](Place place) {
        return distance(std::max(std::abs(place % 256 - goalX) - ring, 0),
                        std::max(std::abs(place / 256 - goalY) - ring, 0));
    };

    if (++search_ == 0) {
        std::fill(visits_.begin(), visits_.end(), Visit{});
        search_ = 1;
    }
    for (auto& bucket : queue_) bucket.clear();

    const Place start = Place(startY * 256 + startX);
    Place nearest = start;
    uint32_t nearestLeft = toGoal(start);
    visits_[start] = {.cost = 0, .search = search_, .from = 0, .open = STEPS[around_[start]]};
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
                const Place there = Place(place + STEP[d]);
                const uint32_t cost = here.cost + COST[d];
                Visit& visit = visits_[there];
                if (visit.search == search_ && visit.cost <= cost) continue;
                const uint8_t next = NEXT[d][around_[place]] & STEPS[around_[there]];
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
    return unreachable == Unreachable::goNear ? pathTo(start, nearest) : std::string();
}

std::string MCAstar::pathTo(Place start, Place end) const {
    std::string path;
    for (Place place = end; place != start; place = Place(place - STEP[visits_[place].from])) {
        path += char(place % 256);
        path += char(place / 256);
    }
    return path;
}

std::optional<Tile> MCAstar::getValidNodeByPos(int tx, int ty, int range) const {
    for (int ring = 0; ring <= range; ++ring) {
        // from the middles of the ring's sides to its corners
        for (int side = 0; side <= ring; ++side) {
            for (const Tile& offset : {Tile{side, ring}, Tile{-side, ring}, Tile{side, -ring}, Tile{-side, -ring},
                                       Tile{ring, side}, Tile{ring, -side}, Tile{-ring, side}, Tile{-ring, -side}}) {
                const Tile tile{tx + offset.x, ty + offset.y};
                if (isWalkable(tile.x, tile.y)) return tile;
            }
        }
    }
    return std::nullopt;
}

}  // namespace vuzivu
