#pragma once
#include <functional>
#include <map>

class Map;
class Player;
class World;

/// What somebody takes from the ground of a map: pickedOn()[300008] = [](Player& p, int typeId) { … };
std::map<int, std::function<void(Player&, int typeId)>>& pickedOn();

/// A map may be about to be gone: what lies there goes to whose it is, by letter.
void sendLoot(World& world, Map& map);
/// What a boss has left there follows whose it is, once its time is over.
void sendTreasure(World& world, Map& map, double time);
