#pragma once
#include <vector>

class Player;
class World;

/// Loot that belongs to nobody yet.
namespace Dice {
/// Whoever stands beside him dices with him for these. False: there is nobody.
bool begin(World& world, Player& p, const std::vector<int>& goods);
}  // namespace Dice
