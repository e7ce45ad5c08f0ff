#pragma once
#include <cmath>

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiVO.h"

/// How the element of a soul artifact suits it: each type has one that raises its effect, and one that lowers it.
namespace SoulElement {

enum Fit { Usual, Best, Worst };

inline Fit fit(int type, int element) {
    const auto* row = gameconfig::hunqiVO[type];
    if (!row || !element) return Usual;
    return element == row->optimal_wx ? Best : element == row->worst_wx ? Worst : Usual;
}
/// What that adds to a hundred; below 0: what it takes.
inline int percent(Fit fit) {
    const auto& rules = gameconfig::hunqiBasic.rows().front();
    return (fit == Best ? rules.optimal_add : fit == Worst ? rules.worst_add : rules.general_add) - 100;
}
/// What it adds to the artifact's power.
inline int64_t ofPower(int64_t power, int percent) {
    const int64_t size = (power * std::abs(percent) + 99) / 100;
    return percent < 0 ? -size : size;
}

}  // namespace SoulElement
