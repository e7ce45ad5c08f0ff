#pragma once
#include <map>
#include <string>

#include "practice/Kept.h"
#include "proto/p_tile.h"

/// Where he is called to, by who calls: that way costs no shoes, also when a pack lies on that very tile.
///     calledTo(p)["leader"] = {map, x, y};
inline std::map<std::string, p_tile>& calledTo(Player& p) {
    static const Kept<std::map<std::string, p_tile>> places{"calledTo"};
    return places(p);
}
