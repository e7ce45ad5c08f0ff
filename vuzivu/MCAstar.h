#pragma once
#include <array>
#include <bitset>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace vuzivu {
class VuzivuMcm;

struct Tile {
    int x = 0, y = 0;
    bool operator==(const Tile&) const = default;
};

/// What a walk does when nobody can get to its goal.
enum class Unreachable { stay, goNear };

/// Path search on the current map's tiles: eight directions, never through corners.
class MCAstar {
public:
    MCAstar();
    /// Takes the map's walls; what stood on the old map is forgotten.
    void setMap(const VuzivuMcm& map);

    /// Marks a tile as taken or free again. A wall stays a wall.
    void setWalkable(int tx, int ty, bool walkable);
    bool isWalkable(int tx, int ty) const;

    /// The shortest way as tile x, tile y bytes from the destination back to the step next to the start; empty when
    /// there is no step to take. `goNear` ends at the reachable tile nearest to the goal, as beside somebody who stands
    /// on his tile.
    std::string findPath(int startX, int startY, int goalX, int goalY, Unreachable unreachable = Unreachable::goNear);

    /// The walkable tile nearest to this one, at most `range` tiles away in each direction.
    std::optional<Tile> getValidNodeByPos(int tx, int ty, int range) const;

private:
    // A tile's place in a 256 × 256 grid whose last row and column are walls. Steps wrap around onto them, so that no
    // step needs a check for the map's edge.
    using Place = uint16_t;

    struct Visit {
        uint32_t cost = 0;
        uint16_t search = 0;  // the search that wrote this
        uint8_t from = 0;     // direction of the step that led here
        uint8_t open = 0;     // directions still to try from here
    };

    std::string pathTo(Place start, Place end) const;

    int cols_ = 0, rows_ = 0;
    std::bitset<65536> walls_;
    std::vector<uint8_t> around_;  // per tile: which of its eight neighbours are free, one bit a direction
    std::vector<Visit> visits_;
    uint16_t search_ = 0;
    std::array<std::vector<Place>, 16> queue_;  // by estimated cost modulo 16: no step raises it by more than 14
};

}  // namespace vuzivu
