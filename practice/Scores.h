#pragma once
#include "practice/Kept.h"

class Player;

/// Points of each player that buy something, by their number. Those of skills stand with the skills.
inline const Kept<std::map<int, int64_t>> scores{"scores"};

/// More of one, or less; his client learns it.
void gainScore(Player& player, int type, int64_t amount);

/// Nobody of his class is stronger.
bool isFirstOfClass(const Player& player);
