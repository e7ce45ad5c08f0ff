#pragma once
#include <cstdint>
#include <string_view>

class Player;
class World;
struct Beast;

/// What a hero's talents do where he fights, in percent as their texts have it.
namespace Talents {
inline constexpr int kProfound = 1000;          // what became of a skill is numbered from there on
int of(Player& player, std::string_view name);  // 0: he has not learnt it
/// More harm than without them; one of the two he strikes.
int harm(World& world, Player& player, int skill, const Beast* beast, const Player* rival);
int pierces(Player& player, int skill);  // so much armour does not count
int spares(Player& player, const Player* striker, int skill = 0);
int returns(Player& player);             // of what gets through his shield
int hurries(Player& player, int skill);  // milliseconds by which it cools down sooner
}  // namespace Talents
