#include "gamecore/modules/openServerGift/PassionServiceModel.h"

#include "engine/base/Singleton.h"
#include "gameconfig/openServerActivity.h"
#include "gameconfig/openServerActivityRank.h"
#include "gamecore/common/OpenServerSchedule.h"
#include "gamecore/manager/ProtoManager.h"
#include "proto/youngserver.h"

static constexpr int kPlaces = 100;  // claims of places are numbered above it

std::span<const PassionServiceModel::Race> PassionServiceModel::races() {
    static constexpr Race kRaces[] = {
        {1, "冲级达人", "等级"},     {3, "印绶比拼", "阶位"},        {5, "转生竞技", "境界"},
        {6, "异火现世", "阶位"},     {10, "技能争锋", "技能总等级"}, {2, "坐骑竞技", "阶位"},
        {7, "强化比拼", "强化等级"}, {4, "翅膀竞技", "阶位"},        {9, "称号争霸", "称号"}};
    return kRaces;
}
const PassionServiceModel::Race* PassionServiceModel::raceOf(int tab) {
    const int place = tab - FirstRace;
    return place >= 0 && place < int(races().size()) ? &races()[size_t(place)] : nullptr;
}
PassionServiceModel& PassionServiceModel::getInstance() { return singleton<PassionServiceModel>(); }

void PassionServiceModel::ask(int tab) {
    const Race* race = raceOf(tab);
    if (!race || !opening_) return;
    opening_->ask(race->type);
    ProtoManager::send(m_open_server_act_rank_info_tos{.type = race->type});
}
void PassionServiceModel::claim(int tab, int id) {
    if (opening_) opening_->claim(raceOf(tab)->type, id);
}

void PassionServiceModel::follow(EventModel& opening) {
    opening_ = &opening;
    const auto each = [](const std::function<void(int tab, int type)>& fn) {
        for (int tab = FirstRace; const Race* race = raceOf(tab); ++tab) fn(tab, race->type);
    };
    opening.changed
        .connect([=, this](int told) {
            each([&](int tab, int type) {
                if (type == told) this->told(tab, opening_->get(type));
            });
        })
        .keep();
    opening.dots.connect([=, this] { each([&](int tab, int type) { setReady(tab, opening_->isReady(type)); }); })
        .keep();
}

std::vector<Goal> PassionServiceModel::rowsOf(int tab) {
    const int type = raceOf(tab)->type;
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::openServerActivityRank[type])
        goals.push_back({.id = kPlaces + row->rank, .text = std::string(row->name), .rewards = row->reward});
    const auto& all = openServerSchedule().openServerAct;
    if (const auto group = all.find(type); group != all.end())
        for (const auto* row : group->second)
            goals.push_back({.id = row->id, .text = std::string(row->name), .rewards = row->reward});
    return goals;
}
int PassionServiceModel::placeOf(const Goal& goal) { return goal.id > kPlaces ? goal.id - kPlaces : 0; }
