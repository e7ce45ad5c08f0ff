#pragma once
#include <cstdint>

class Player;
class World;

/// Players who fight each other.
namespace Rivals {
/// Why he may not strike the other one here and in his mode, as the client calls it; 0: he may.
int refusal(World& world, const Player& player, const Player& other);
/// The other one has taken a blow. Whoever fells somebody innocent is told so by his name's colour.
void wound(World& world, Player& player, Player& other, int damage);
/// What gets through a blow that his armour has not stopped: his shield takes a part, his puppet and a ring others.
int64_t behindShield(Player& player, int64_t damage, const Player* striker = nullptr);
bool isRed(const Player& player);  // he has felled too many innocents
/// What the towers teach: whoever has climbed higher ones strikes the other harder and is struck less, in percent.
int awe(Player& who, Player& other);
/// What heaven grants with the eleventh order may hold down whom he has struck.
void hinder(World& world, Player& player, Player& rival);
bool isHindered(const Player& player, int skill);  // or what holds him down otherwise: he can't strike
}  // namespace Rivals
