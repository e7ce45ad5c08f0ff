/*
 * Answers what the hero may still do at the statues and which side his guild is on, from what the
 * server has told and the champions in RankingModel. The list of statues and the day's tally are
 * combined on each question, so no stored count can go stale.
 */
#include "gamecore/modules/warOfCity/WarOfCityModel.h"

#include <algorithm>

#include "gameconfig/mobai.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/modules/ranking/RankingModel.h"

std::vector<int> WarOfCityModel::getCanWorshipType() const {
    std::vector<int> all;
    for (const auto& [category, champion] : RankingModel::getInstance().getFirstCateData())
        if (champion.role_id) all.push_back(category + 1);
    // Until siege_info has come the lord counts as present; once it has come, a king_id of 0 takes
    // him off the list.
    if (!siege_info || siege_info->king_id) all.push_back(Lord);
    return all;
}

int WarOfCityModel::getLeftWorshipByType(int figure, bool unchecked) const {
    const auto* rules = gameconfig::mobai1[figure];
    if (!rules || (!unchecked && std::ranges::count(getCanWorshipType(), figure) == 0)) return 0;
    const auto done = worships.find(figure);
    return std::max(0, rules->num - (done == worships.end() ? 0 : done->second));
}

int WarOfCityModel::getLeftWorshipType() const {
    return int(std::ranges::count_if(getCanWorshipType(),
                                     [this](int figure) { return getLeftWorshipByType(figure, true) > 0; }));
}

// One mark for each operation: Reward is "siege2", Salary "siege9". New numbers in the enum would
// lose the marks already set.
static std::string markOf(int operation) { return "siege" + std::to_string(operation); }
bool WarOfCityModel::isFetchedToday(int operation) { return GameUtil::isMarkedToday(markOf(operation)); }
void WarOfCityModel::setFetched(int operation, bool isFetched) {
    GameUtil::setAlertTag(markOf(operation), isFetched);
    modelChanged(&WarOfCityModel::siege_info);
}

std::string WarOfCityModel::getSide(int64_t guild) const {
    if (!guild || !siege_info) return {};
    return siege_info->king_family == guild ? "守城方" : "攻城方";
}

void WarOfCityModel::forget() {
    siege_info.reset();
    worships.clear();
    offices = {};
    families.clear();
}
