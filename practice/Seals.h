#pragma once
#include <vector>

#include "proto/p_goods.h"

class World;
struct moyin_attrRow;

/// What a magic seal gives by luck, beside what all of its type give.
std::vector<p_skill_value> newSealLuck(World& world, const moyin_attrRow& seal);
inline int64_t powerOfLuck(const p_goods& seal) {
    int64_t power = 0;
    for (const p_skill_value& luck : seal.moyin_attr_list) power += luck.value * 20;
    return power;
}
