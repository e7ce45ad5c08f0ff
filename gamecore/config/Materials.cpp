#include "gamecore/config/Materials.h"

#include "gameconfig/compose.h"

std::vector<IdCount> gameconfig::materialsOf(const composeRow& r) {
    std::vector<IdCount> all{{r.material1, r.num1}, {r.material2, r.num2}, {r.material3, r.num3},
                             {r.material4, r.num4}, {r.material5, r.num5}, {r.material6, r.num6},
                             {r.material7, r.num7}, {r.material8, r.num8}};
    std::erase_if(all, [](const IdCount& m) { return !m.id || !m.count; });
    return all;
}
