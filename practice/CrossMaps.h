#pragma once
#include <functional>
#include <string>

#include "vuzivu/MCAstar.h"

class Map;
class Player;
class World;

/// Maps that servers share. Whoever holds a contest there opens the door and says why somebody stays outside:
///     CrossMaps::door(300007, 300007, [](World& world, Player& p) { …; CrossMaps::take(world, p, 300007, {40, 40}); return ""; });
/// Out of all of them "leave" leads back to where he came from, as does a new start of the world.
namespace CrossMaps {
using Door = std::function<std::string(World& world, Player& p)>;
void door(int firstMap, int lastMap, Door door);
void take(World& world, Player& p, int map, vuzivu::Tile at);
void take(World& world, Player& p, Map& map, vuzivu::Tile at);
void home(World& world, Player& p);
bool isShared(const Map& map);  // whoever fells somebody there is no murderer
/// Why he may not take part in an event of all servers: its level, his rebirth, the server's days; nothing: he may.
std::string unfit(World& world, const Player& p, int activity);
/// The same for who knocks at its door, and whether it is on.
std::string refusal(World& world, const Player& p, int activity);
/// It is over: strangers go, heroes find themselves at home, and nothing of it stays.
void clear(World& world, int map);
void clear(World& world, Map& map);
}  // namespace CrossMaps
