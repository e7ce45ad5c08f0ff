#pragma once
#include <vector>

class Player;
class World;

namespace Teams {
std::vector<Player*> of(World& world, const Player& player);  // the leader first; nobody without a team
void recruit(World& world, const Player& leader, int count);  // wanderers, wherever they are, come a moment later
}  // namespace Teams
