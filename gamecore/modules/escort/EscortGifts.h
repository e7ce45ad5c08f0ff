#pragma once
#include <vector>

#include "gameconfig/sendNpcExp.h"
#include "gamecore/config/Cells.h"

inline constexpr int kBestPrisoner = 5;  // grade

/// What leading a prisoner of this grade away brings besides experience.
inline std::vector<Reward> escortGifts(const sendNpcExpRow& pay, int grade) {
    constexpr int kBeadPiece = 20000515, kGems = 2060042;
    std::vector<Reward> gifts{{.id = kBeadPiece, .count = 2 * grade, .boundMark = true},
                              {.id = kGems, .count = 1, .boundMark = true}};
    if (grade == kBestPrisoner) gifts.push_back({.id = pay.reward, .count = pay.num, .boundMark = pay.bind});
    return gifts;
}
