#pragma once
#include "gameconfig/equipReinforce2.h"

namespace GameUtil {

/// What strengthening the piece itself gives and costs at a level: weapons, clothes and all others each have their own.
struct Tempering {
    int power = 0, cost = 0;
};
inline Tempering temperingOf(int kind, int level) {
    constexpr int kWeapon = 101, kClothes = 102;
    const auto* row = gameconfig::equipReinforce2[level];
    if (!row) return {};
    return kind == kWeapon    ? Tempering{row->weaponCombatPower, row->weapon_gold}
           : kind == kClothes ? Tempering{row->clothCombatPower, row->cloth_gold}
                              : Tempering{row->equipCombatPower, row->equip_goal};
}

}  // namespace GameUtil
