#pragma once
#include <cstdint>
#include <string_view>

class Player;
class World;
struct Beast;

/// What a hero's talents do where he fights, in percent as their texts have it.
namespace Talents {
int of(Player& player, std::string_view name);  // 0: he has not learnt it
/// More harm than without them; one of the two he strikes.
int harm(World& world, Player& player, int skill, const Beast* beast, const Player* rival);
int pierces(Player& player, int skill);  // so much armour does not count
int spares(Player& player, const Player* striker);
}  // namespace Talents
