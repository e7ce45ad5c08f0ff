#pragma once
#include "proto/p_skin.h"

class Player;

/// What one player wears and rides takes up to 50 MB of pictures: a hundred of them, each dressed differently, would need
/// more than any phone has. While there is no room for all, those who are far away wear what everybody has.
namespace PlainClothes {
void meet(const Player& newcomer);
bool areWornBy(const Player& player);
/// What he wears, on his mount or beside it.
void dress(const Player& player);
void update();  // one of them changes at most
}  // namespace PlainClothes
