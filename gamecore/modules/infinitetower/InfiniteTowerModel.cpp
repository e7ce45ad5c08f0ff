#include "gamecore/modules/infinitetower/InfiniteTowerModel.h"

std::vector<int> InfiniteTowerModel::getNeedShowTower(TowerFloor challenge) {
    std::vector<int> rows;
    for (int level = challenge.level + 1; level >= kFoot; --level) rows.push_back(level);
    return rows;
}
