/*
 * Lists a recipe's filled material slots and works out from them how many crafted pieces are
 * bound.
 */
#include "gamecore/config/Materials.h"

#include <algorithm>

#include "gameconfig/compose.h"

std::vector<IdCount> gameconfig::materialsOf(const composeRow& r) {
    std::vector<IdCount> all{{r.material1, r.num1}, {r.material2, r.num2}, {r.material3, r.num3},
                             {r.material4, r.num4}, {r.material5, r.num5}, {r.material6, r.num6},
                             {r.material7, r.num7}, {r.material8, r.num8}};
    std::erase_if(all, [](const IdCount& m) { return !m.id || !m.count; });
    return all;
}

int64_t gameconfig::boundPiecesOf(const composeRow& recipe, int64_t pieces,
                                  const std::function<int64_t(int, int64_t)>& boundAmong) {
    int64_t bound = recipe.isBind > 0 ? pieces : 0;
    // Bound things of every kind go into the first pieces, so the kinds overlap and the largest
    // number counts, not the sum. Rounded up: 5 bound at 4 a piece touch (5 + 4 - 1) / 4 = 2
    // pieces. materialsOf() drops counts of 0, so the division holds.
    for (const auto& [type, count] : materialsOf(recipe))
        bound = std::max<int64_t>(bound, (boundAmong(type, count * pieces) + count - 1) / count);
    return bound;
}
