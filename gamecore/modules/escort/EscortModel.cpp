/*
 * Answers from the tables what a grade or the player's level is worth, and tells by his main
 * mission whether the story itself calls for a prisoner.
 */
#include "gamecore/modules/escort/EscortModel.h"

#include <algorithm>

#include "gameconfig/sendNpc.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"

bool EscortModel::isWanted() {
    const missionVO* story = MissionModel::getInstance().getMainMissionUnderWay();
    return story && story->config->model == MissionConstant::MODEL_62;
}
const sendNpcExpRow& EscortModel::getPay() {
    // A level below or above the table takes its first or last row, which needs rows sorted by
    // level, with one for each level between.
    const auto& rows = gameconfig::sendNpcExp.rows();
    const int level = std::clamp<int>(myRole().attr.level, rows.front().level, rows.back().level);
    return *gameconfig::sendNpcExp[level];
}
int EscortModel::getExp(int grade) {
    const sendNpcExpRow& pay = getPay();
    const int exp[] = {pay.m1exp, pay.m2exp, pay.m3exp, pay.m4exp, pay.m5exp};
    return grade >= 1 && grade <= kBest ? exp[grade - 1] : 0;
}
std::string EscortModel::getName(int grade) {
    const auto* row = gameconfig::sendNpc[grade];
    return row ? std::string(row->monsterName) : "";
}
