/*
 * Holds what the server told about the tower, finds the way from floor to floor and words the
 * arrival. Walking goes one exit at a time: walkOn() asks wayTo() for an exit and must be called
 * again after each map change until the goal is reached.
 */
#include "gamecore/modules/crossServer/ClimbTowerModel.h"

#include <algorithm>
#include <random>

#include "gameconfig/crossClimbPoint.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/scene/SkillModule.h"

int ClimbTowerModel::pointOf(int floor) const {
    return floor >= 1 && floor <= int(points.size()) ? points[size_t(floor) - 1] : 0;
}
bool ClimbTowerModel::isKnown() const {
    return std::ranges::any_of(points, [](int point) { return point != 0; });
}

// Up leads only the told exit of this floor; down leads any other, so one of those is drawn by
// chance.
const crossClimbPointRow* ClimbTowerModel::wayTo(int map, int target) const {
    const int right = pointOf(floorOf(map));
    if (!right) return nullptr;
    if (target > map) return gameconfig::crossClimbPoint[right];
    static std::mt19937 dice{std::random_device()()};
    std::vector<const crossClimbPointRow*> down;
    for (const auto& row : gameconfig::crossClimbPoint.rows())
        if (row.id != right) down.push_back(&row);
    return down.empty() ? nullptr : down[std::uniform_int_distribution<size_t>(0, down.size() - 1)(dice)];
}

void ClimbTowerModel::walkOn() {
    const int here = GameGlobal().map.mapId;
    const auto* exit = goal && goal != here && isIn(here) ? wayTo(here, goal) : nullptr;
    // Reaching the goal, leaving the tower or not knowing the exit all end the walk.
    if (exit) SkillModule::mapMove(here, exit->x, exit->y);
    else goal = 0;
}

std::string ClimbTowerModel::arrive(int map) {
    // Both are reset before any return, so an old jump can't colour a later arrival.
    const int from = std::exchange(jumpedFrom, 0);
    const bool risen = std::exchange(hasRisen, false);
    const auto* row = gameconfig::mapClientVO[map];
    if (!isIn(map) || !row) return "";
    const std::string name(row->mapName);
    if (risen) return "安全复活，退回到" + name;
    if (!from) return "";
    return map > from ? "恭喜您进入正确入口，进入" + name : "非常遗憾，您进入错误入口，退回到" + name;
}

void ClimbTowerModel::clear() {
    setModel(&ClimbTowerModel::points, std::vector<int32_t>());
    setModel(&ClimbTowerModel::ranks, std::vector<p_climber>());
    std::ranges::fill(counts, 0);
    nextPig = jumpedFrom = goal = 0;
    hasRisen = wasGuided = false;
}
