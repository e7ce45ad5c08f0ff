/*
 * Keeps the races among a young server's activities and translates between three numberings: the
 * window's tab, the race's type and the row's id. ask and claim send the type out; told and
 * waiting take the server's answers and find the tab whose race has that type. rowsOf joins the
 * configured places with the targets of the current schedule, and placeOf tells the two kinds of
 * row apart again by their ids.
 */
#include "gamecore/modules/openServerGift/PassionServiceModel.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/openServerActivity.h"
#include "gameconfig/openServerActivityRank.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/manager/ProtoManager.h"
#include "proto/openact.h"
#include "proto/youngserver.h"

// Rank 2 gets id 102, and placeOf turns 102 back into 2. A target's id has to stay at 100 or
// below, or it would count as a place.
static constexpr int kPlaces = 100;  // claims of places are numbered above it

// The order of this table is the order of the tabs: FirstRace is 5, so the nine races take tabs 5
// to 13, and raceOf answers null for 4 and 14.
std::span<const PassionServiceModel::Race> PassionServiceModel::races() {
    static constexpr Race kRaces[] = {
        {1, "冲级达人", "等级"},     {3, "印绶比拼", "阶位"},        {5, "转生竞技", "境界"},
        {6, "异火现世", "阶位"},     {10, "技能争锋", "斗技总等级"}, {2, "坐骑竞技", "阶位"},
        {7, "强化比拼", "强化等级"}, {4, "翅膀竞技", "阶位"},        {9, "称号争霸", "阶位"}};
    return kRaces;
}
const PassionServiceModel::Race* PassionServiceModel::raceOf(int tab) {
    const int place = tab - FirstRace;
    return place >= 0 && place < int(races().size()) ? &races()[size_t(place)] : nullptr;
}
bool PassionServiceModel::tellsNames(int tab) {
    constexpr int kTitles = 9;
    return raceOf(tab)->type != kTitles;
}
PassionServiceModel& PassionServiceModel::getInstance() { return singleton<PassionServiceModel>(); }

void PassionServiceModel::ask(int tab) {
    const Race* race = raceOf(tab);
    if (!race) return;
    ProtoManager::send(m_open_server_act_info_tos{.type = race->type});
    ProtoManager::send(m_open_server_act_rank_info_tos{.type = race->type});
}
// The tab has to be a race's, since its type goes into the number sent: type times
// kOpenServerKind, plus the row's id.
void PassionServiceModel::claim(int tab, int id) {
    ProtoManager::send(m_open_server_act_reward_tos{.id = raceOf(tab)->type * kOpenServerKind + id});
}

void PassionServiceModel::told(const m_open_server_act_info_toc& m) {
    for (int tab = FirstRace; const Race* race = raceOf(tab); ++tab)
        if (race->type == m.type)
            EventModel::told(tab, {.goals = Goals::of(m.list), .start = m.start_time, .end = m.end_time});
}
// Sets the mark both ways, so a race that is missing from the list loses it.
void PassionServiceModel::waiting(const std::vector<int>& activities) {
    for (int tab = FirstRace; const Race* race = raceOf(tab); ++tab)
        setReady(tab, std::ranges::count(activities, race->type) > 0);
}
bool PassionServiceModel::hasRaces() { return !openServerSchedule().openServerAct.empty(); }

std::vector<Goal> PassionServiceModel::rowsOf(int tab) {
    const int type = raceOf(tab)->type;
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::openServerActivityRank[type])
        goals.push_back({.id = kPlaces + row->rank, .text = std::string(row->name), .rewards = row->reward});
    // A group can hold rows of several types, hence the filter by type. Without a group the places
    // alone remain.
    const auto& all = openServerSchedule().openServerAct;
    if (const auto group = all.find(openServerGroup(type)); group != all.end())
        for (const auto* row : group->second)
            if (row->type == type)
                goals.push_back({.id = row->id, .text = std::string(row->name), .rewards = row->reward});
    // False sorts before true, so places 101 to 103 come ahead of targets 1 and 2 although their
    // ids are higher.
    std::ranges::sort(goals, [](const Goal& a, const Goal& b) {
        return std::pair(!placeOf(a), a.id) < std::pair(!placeOf(b), b.id);
    });
    return goals;
}
int PassionServiceModel::placeOf(const Goal& goal) { return goal.id > kPlaces ? goal.id - kPlaces : 0; }
