#pragma once
#include "practice/Kept.h"

class Player;

/// Points of each player that buy something, by their number. Those of skills stand with the skills.
inline const Kept<std::map<int, int64_t>> scores{"scores"};

/// War merit as it was earned, whatever he bought for it, by week.
inline const Kept<std::map<int64_t, int64_t>> earnedMerit{"earned merit"};
inline int64_t weekOf(int64_t day) { return (day + 3) / 7; }  // they begin on Mondays

/// More of one, or less; his client learns it.
void gainScore(Player& player, int type, int64_t amount);

/// Who was the strongest of his class when titles were last given; the first one is that of warriors.
inline const Kept<bool> isChampion{"champion of class"};
inline constexpr int kChampionTitle = 1013;
