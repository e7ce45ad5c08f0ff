#pragma once
#include <array>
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

/// Path search on the current map's tiles: eight directions, never through corners.
class MCAstar {
public:
    MCAstar();
    /// Takes the map's walls; whoever stood on the old map is forgotten.
    void setMap(const VuzivuMcm& map);

    /// Marks a tile as taken or free again. A wall stays a wall.
    void setWalkable(int tx, int ty, bool walkable);
    bool isWalkable(int tx, int ty) const;

    /// The shortest way as tile x, tile y bytes from the destination back to the step next to the start. When nobody
    /// can get to the goal it ends as near as possible: beside somebody who stands there, on the near bank of a river.
    /// Empty when no step leads nearer.
    std::string findPath(int startX, int startY, int goalX, int goalY);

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

    bool isInside(int tx, int ty) const { return tx >= 0 && ty >= 0 && tx < cols_ && ty < rows_; }
    void nameRegions();
    std::optional<Tile> nearestWalkable(Tile to, int range, uint16_t region) const;
    std::string pathTo(Place start, Place end) const;

    int cols_ = 0, rows_ = 0;
    std::vector<uint16_t> regions_;  // tiles that the walls don't part have the same number; 0 is a wall
    std::vector<uint8_t> around_;    // which of a tile's eight neighbours are free, one bit a direction
    std::vector<Visit> visits_;
    uint16_t search_ = 0;
    std::array<std::vector<Place>, 16> queue_;  // by estimated cost modulo 16: no step raises it by more than 14
};

}  // namespace vuzivu
