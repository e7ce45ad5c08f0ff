#pragma once
#include <algorithm>
#include <map>
#include <string>

#include "practice/World.h"
#include "proto/p_tile.h"

struct Calling {
    p_tile to;
    int64_t gate = 0;  // the beast that stands for it: when that is gone, so is the call; 0: there is none
};
/// Where he is called to, by who calls: that way costs no shoes, also when a pack lies on that very tile.
///     calledTo(p)["leader"] = {{map, x, y}};
inline std::map<std::string, Calling>& calledTo(Player& p) {
    static const Kept<std::map<std::string, Calling>> callings{"callings"};
    return callings(p);
}
inline bool isCalledTo(World& world, Player& p, const p_tile& there) {
    return std::ranges::any_of(calledTo(p), [&](const auto& by) {
        const auto& [to, gate] = by.second;
        Map* map = to == there ? world.map(to.map_id) : nullptr;
        const Beast* stands = map && gate ? map->beast(gate) : nullptr;
        return map && (!gate || (stands && !stands->isDead()));
    });
}
