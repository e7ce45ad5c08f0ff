#pragma once
#include <string>
#include <vector>

#include "art/maps/Facts.h"
#include "art/maps/Ground.h"
#include "art/maps/models/Thing.h"

namespace art {

/// A place with everything in it: what stands where, and where one can walk. Several maps may share it.
class Land {
public:
    Land(const std::vector<Facts>& maps, const Layout& layout);

    struct Kind {
        std::string name;
        int variant, turn;
        Thing model;  // turned
        Vec low, high;
        /// One walks over it, and it hides nobody: gravel, grass.
        bool isUnderfoot() const { return model.blocked.empty() && high.y <= 0.6f; }
    };
    struct Standing {
        int kind;
        Vec at;
    };
    const std::vector<Kind>& kinds() const { return kinds_; }
    const std::vector<Standing>& things() const { return things_; }

    int cols() const { return cols_; }
    int rows() const { return rows_; }
    /// On any of the maps.
    bool isWalkable(int tx, int ty) const { return isOpen(tiles_, tx, ty); }
    bool isWet(int tx, int ty) const;  // one wades there
    /// What can be reached on one of them, row by row.
    std::vector<uint8_t> tilesOf(const Facts& map) const;
    /// What is wrong: unknown models, and places of the tables that cannot be reached.
    const std::vector<std::string>& faults() const { return faults_; }

private:
    /// The ground in quarters of a tile.
    static constexpr int fine = 4;
    enum : uint8_t { Street = 1, Water = 2, Built = 4, Kept = 8, Wet = 16 };

    int kindOf(const std::string& model, int variant, int turn);
    template <typename Fn>
    void eachCell(const Patch& patch, Vec at, float margin, Fn&& fn) const;
    void survey();
    void put(int kind, Vec at);
    bool fits(const Kind& kind, Vec at, float margin, uint8_t against) const;
    bool hidesSomebody(const Kind& kind, Vec at) const;
    void settle(const Layout::Crowd& crowd, int seed);
    void makeTiles(const std::vector<Facts>& maps);
    bool isOpen(const std::vector<uint8_t>& tiles, int tx, int ty) const {
        return tx >= 0 && ty >= 0 && tx < cols_ && ty < rows_ && tiles[size_t(ty) * cols_ + tx];
    }

    const int cols_, rows_;
    std::vector<Facts::Place> places_;  // of all maps
    const std::vector<Layout::Clearing>& clearings_;
    const Ground ground_;
    std::vector<Kind> kinds_;
    std::vector<Standing> things_;
    std::vector<uint8_t> cells_;
    std::vector<uint8_t> open_, tiles_;  // free ground; what of it can be reached
    std::vector<std::string> faults_;
};

}  // namespace art
