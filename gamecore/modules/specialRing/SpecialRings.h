#pragma once
#include <cstdint>
#include <vector>

class GoodsModel;

/// The eleven special rings: where each stands, and what it asks for.
namespace SpecialRings {

inline constexpr int kUniversal = 152, kTopLevel = 10;

struct Ring {
    int position = 0;
    GoodsModel* worn = nullptr;     // its slot, filled or not
    int base = 0;                   // the item before level 1; level N is base + N
    int level = 0;                  // 0: not activated
    int64_t needExp = 0, gold = 0;  // what the next level takes

    int item() const { return base + level; }
    bool isTop() const { return level >= kTopLevel; }
    /// Its key lies in the bag; the universal ring needs none once all others are at the top.
    bool canActivate() const;
    bool hasEssence() const;  // for the next level
    bool canUpgrade() const;  // coins, too
};
const std::vector<int>& positions();  // in the order of the window
Ring at(int position);
int64_t essence();
bool isNotice();  // one of them can be activated or upgraded

}  // namespace SpecialRings
