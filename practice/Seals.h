#pragma once
#include <vector>

#include "proto/p_goods.h"

class World;
struct moyin_attrRow;

/// What a magic seal gives by luck, beside what all of its type give.
std::vector<p_skill_value> newSealLuck(World& world, const moyin_attrRow& seal);
