#pragma once
#include <cstdint>
#include <string>

class Player;
class World;

/// Who belongs to whom.
namespace Couples {
bool isSingle(World& world, Player& player);
int gradeOf(const Player& player);  // how often he was reborn, also of those who wander about
int64_t love(World& world, Player& player);
int64_t spouse(World& world,
               const Player& player);  // the role he belongs to; 0: one of those who wander about, or none
/// He marries that one at once, or whoever would like to; false: nobody would.
bool marry(World& world, Player& player, const std::string& name = {});
/// His record anew: about the other one, and the children.
void tell(World& world, Player& player);
}  // namespace Couples
