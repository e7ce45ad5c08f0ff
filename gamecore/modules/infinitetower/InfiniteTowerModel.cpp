/*
 * Supplies the attack compared with recommendations, max_magic for every category but 1, and the
 * window's rows: level 4 gives 5, 4, 3, 2, 1, 0.
 */
#include "gamecore/modules/infinitetower/InfiniteTowerModel.h"

#include "gamecore/modules/role/RoleModel.h"

int InfiniteTowerModel::getAttack() {
    const auto& hero = myRole();
    return hero.attr.category == 1 ? hero.fight.max_attack : hero.fight.max_magic;
}

std::vector<int> InfiniteTowerModel::getNeedShowTower(TowerFloor challenge) {
    std::vector<int> rows;
    for (int level = challenge.level + 1; level >= kFoot; --level) rows.push_back(level);
    return rows;
}
