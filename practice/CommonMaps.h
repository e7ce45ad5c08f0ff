#pragma once
#include <functional>
#include <map>

class Player;
class World;

/// Places that one enters and leaves by the requests of common instances (`common_fb_enter`, `common_fb_quit`), by map:
///     COMMON_MAP(300001) = {.enter = [](World& world, Player& p) { world.moveTo(p, 300001, {24, 37}); return 0; }};
struct CommonMap {
    std::function<int(World& world, Player& p)> enter;  // 0, or why not
    std::function<void(World& world, Player& p)> quit;  // none: back to the city
};
std::map<int, CommonMap>& commonMaps();
#define COMMON_MAP(id) [[maybe_unused]] static CommonMap& commonMap##id = commonMaps()[id]
