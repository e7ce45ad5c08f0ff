#pragma once
#include <cstdint>
#include <set>
#include <vector>

class Player;
class World;

/// Loot that belongs to nobody yet.
namespace Dice {
/// Who stands beside him and is in his team, or has struck, too, dices with him for these. False: there is nobody.
bool begin(World& world, Player& p, const std::vector<int>& goods, const std::set<int64_t>& strikers);
}  // namespace Dice
