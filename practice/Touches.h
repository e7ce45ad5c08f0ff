#pragma once
#include <functional>
#include <map>
#include <string>

class Player;
class World;
struct Beast;

/// What a touched thing does in place of being gathered, by the `status` of `monster_touch`.
inline std::map<int, std::function<void(World& world, Player& p, Beast& thing)>>& touches() {
    static std::map<int, std::function<void(World&, Player&, Beast&)>> all;
    return all;
}

/// What not everybody may gather at any time, by its kind: why not, or nothing.
inline std::map<int, std::function<std::string(Player& p)>>& guards() {
    static std::map<int, std::function<std::string(Player&)>> all;
    return all;
}
