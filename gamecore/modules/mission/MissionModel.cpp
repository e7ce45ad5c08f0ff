/*
 * Keeps the player's quests by id in all_, fed by the server's messages, and answers questions
 * about them. Each record is joined with its table row, and its rewards are worked out as it is
 * stored. sorted_ is a second view in display order, made of pointers into all_, so it must be
 * rebuilt by dispatchMissionListUpdate after entries are erased. Changes to the list or to a
 * status refresh the townspeople's signs and send MISSION_LIST_UPDATE; a new counter or star sends
 * only MISSION_ROW_UPDATE and leaves the order alone.
 */
#include "gamecore/modules/mission/MissionModel.h"

#include <algorithm>
#include <tuple>

#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionTarget.h"
#include "gamecore/modules/mission/NpcSigns.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/scene/ElementsManager.h"

using namespace MissionConstant;

// --- records ---

/// "{id,count,0}" or several of them.
static void addItems(std::vector<missionVO::Reward::Item>& items, const CellLiteral& cell) {
    // A number in first place marks a single item: {7,2,0} gives two of kind 7, and the third
    // value is not read. Otherwise the cell is a list, and each entry is taken apart the same way.
    if (cell[0].kind == CellLiteral::Kind::Number)
        return items.push_back({int(cell[0].integer()), int(cell[1].integer())});
    for (const CellLiteral& one : cell.list) addItems(items, one);
}

// Only experience, money and grade grow with times: 500 experience at three stars make 1500, while
// items keep their count. The casts come before the products so that these are worked out in 64
// bits.
static missionVO::Reward rewardOf(const missionRow& row, int times) {
    missionVO::Reward reward{
        int64_t(row.expReward) * times, int64_t(row.moneyReward) * times, int64_t(row.grade) * times, {}};
    const CellLiteral* own[] = {&row.reward1, &row.reward2, &row.reward3};
    // The clamp keeps the index inside the three cells: category 0 reads reward1, and 5 reads
    // reward3.
    addItems(reward.rewardArray, *own[std::clamp(DataGlobal().myCategory, 1, 3) - 1]);
    addItems(reward.rewardArray, row.reward4);
    return reward;
}

void MissionModel::store(const p_mission& record) {
    const auto* row = gameconfig::mission[record.id];
    if (!row) return;  // from a newer server
    missionVO mission{record, row};
    // A star quest counts at least one star, even if the server sends no list or a zero; otherwise
    // its rewards would be multiplied by nothing.
    if (row->type == MISSION_TYPE_STAR)
        mission.star = std::max(1, record.int_list_1.empty() ? 0 : int(record.int_list_1[0]));
    mission.rewardData = rewardOf(*row, row->type == MISSION_TYPE_STAR ? mission.star : 1);
    makeMissionVO(mission);
    // Replaces the whole entry, earlier counters included. An entry that exists already keeps its
    // address in the map.
    all_[record.id] = std::move(mission);
}

// --- what the server says ---

void checkNpcSigns() {
    ElementsManager::eachElement([](Element& e) {
        // The cast relies on eletype alone, so the test has to come first.
        if (e.eletype == ElementsManager::TYPE_NPC) static_cast<Npc&>(e).checkNpcSign();
    });
}

// Nothing is handed in from here: quests that are already finished when the whole list arrives do
// not send the player off.
void MissionModel::initMissionList(const std::vector<p_mission>& list) {
    all_.clear();
    for (auto& record : list) store(record);
    checkNpcSigns();
    dispatchMissionListUpdate(true);
}

void MissionModel::updateMissionList(const std::vector<int>& gone, const std::vector<p_mission>& changed) {
    for (const int id : gone) all_.erase(id);
    std::vector<int> reached;  // one that is told again, as at midnight, sends nobody home
    for (auto& record : changed) {
        const missionVO* before = getListMission(record.id);
        // This has to be asked before store overwrites the old record. A quest not known before
        // counts as reached even if it arrives finished; handInPass sorts out those that are not
        // finished.
        if (!before || !before->isFinished()) reached.push_back(record.id);
        store(record);
    }
    checkNpcSigns();
    dispatchMissionListUpdate();
    // Comes last, so that the hooks find the new records and the listeners have already heard of
    // them.
    handInPass(reached);
}

/// What has just reached its goal is brought home: the main line, star quests, and the side quest that he set out for.
void MissionModel::handInPass(const std::vector<int>& changed) {
    for (const int id : changed) {
        // Looked up by id again, because store skips quests without a table row.
        const missionVO* mission = getListMission(id);
        if (!mission || !mission->config->isAutoSubmit || !mission->isFinished()) continue;
        const int type = mission->config->type;
        if (mission->isMainLine() || type == MISSION_TYPE_STAR || mission->id == autoDoMissionId_)
            PlayerGuideModule::hookMissionCanCommit(mission->id);
        else if (type != MISSION_TYPE_BRANCH && mission->isCollected()) mission->follow_link_param.follow();
    }
}

void MissionModel::updateMissionListener(int id, const p_mission_listener& listener) {
    const auto it = all_.find(id);
    if (it == all_.end()) return;
    auto& counters = it->second.listener_list;
    // Type and value together identify a counter: a known one is overwritten with the new count,
    // an unknown one is appended.
    const auto same = std::find_if(counters.begin(), counters.end(),
                                   [&](auto& l) { return l.type == listener.type && l.value == listener.value; });
    if (same == counters.end()) counters.push_back(listener);
    else *same = listener;
    makeMissionVO(it->second);
    Dispatcher::dispatchEvent(EventType::MISSION_ROW_UPDATE, id);
}

void MissionModel::updateMissionStar(int id, int star) {
    const auto it = all_.find(id);
    if (it == all_.end()) return;
    it->second.star = star;
    // Worked out from the table row and not from the previous reward, so going from 2 stars to 5
    // gives five times the base, not ten.
    it->second.rewardData = rewardOf(*it->second.config, star);
    Dispatcher::dispatchEvent(EventType::MISSION_ROW_UPDATE, id);
}

void MissionModel::updateMissionStatus(int id, int from, int to) {
    const auto it = all_.find(id);
    // An answer that does not start from the stored status is dropped, so a late one cannot undo
    // what a newer record has set. A new status of 0 is ignored too.
    if (it == all_.end() || it->second.current_status != from || from == to || !to) return;
    it->second.pre_status = from;
    it->second.current_status = to;
    makeMissionVO(it->second);
    checkNpcSigns();
    dispatchMissionListUpdate();
}

void MissionModel::dispatchMissionListUpdate(bool isInit) {
    sorted_.clear();
    for (auto& [id, mission] : all_) sorted_.push_back(&mission);
    // what only waits to be handed in stands first
    const auto place = [](const missionVO* m) {
        const bool isStar = m->config->type == MISSION_TYPE_STAR;
        // false sorts before true: a finished star quest gives (false, false), another finished
        // one (false, true), an unfinished one (true, false), so they stand in that order. The id
        // at the end settles ties.
        return std::tuple(!m->isFinished(), m->isFinished() && !isStar, m->config->sort_type, m->current_status,
                          m->accept_level, m->id);
    };
    std::sort(sorted_.begin(), sorted_.end(), [&](auto* a, auto* b) { return place(a) < place(b); });
    Dispatcher::dispatchEvent(EventType::MISSION_LIST_UPDATE, isInit);
}

// --- questions ---

template <class Is>
static const missionVO* findMission(const std::map<int, missionVO>& all, Is is) {
    // The map is ordered by id, so of several matches the lowest id wins. The pointer holds only
    // until that entry is erased.
    const auto it = std::find_if(all.begin(), all.end(), [&](auto& entry) { return is(entry.second); });
    return it == all.end() ? nullptr : &it->second;
}

const missionVO* MissionModel::getListMission(int id) const {
    const auto it = all_.find(id);
    return it == all_.end() ? nullptr : &it->second;
}
const missionVO* MissionModel::getMissionByType(int type) const {
    return findMission(all_, [=](auto& m) { return m.config->type == type; });
}
const missionVO* MissionModel::getMainMission() const {
    return findMission(all_, [](auto& m) { return m.isMainLine(); });
}
const missionVO* MissionModel::getGuideMission() const {
    const missionVO* main = getMainMission();
    return main ? main : getMissionByType(MISSION_TYPE_BRANCH);
}
const missionVO* MissionModel::getMainMissionUnderWay() const {
    const missionVO* main = getMainMission();
    return main && main->current_status == STATUS_INDO ? main : nullptr;
}
bool MissionModel::isMainMissionCanAccept() const {
    const missionVO* main = getMainMission();
    // True for a main quest that is under way or finished as well, not just for one waiting to be
    // accepted.
    return main && main->current_status != STATUS_CANNOT_ACCEPT;
}
bool MissionModel::isStrengthenTaskIsProcessing() const {
    const missionVO* m = findMission(all_, [](auto& o) {
        return o.current_status == STATUS_INDO && o.config->type == MISSION_TYPE_MAIN && o.config->model == MODEL_8;
    });
    if (!m || m->listener_list.empty()) return false;
    const auto& l = m->listener_list[0];
    // Stops one short of the goal: with 3 wanted it holds at 0 and 1 but no longer at 2. With 1
    // wanted it holds at 0.
    return l.current_num < (l.need_num > 1 ? l.need_num - 1 : l.need_num);
}

std::vector<const missionVO*> MissionModel::getNpcMissionIDListSorted(int npcId) const {
    std::vector<const missionVO*> list;
    for (auto& [id, m] : all_)
        if (m.getNpcId() == npcId && (m.current_status == STATUS_ACCEPT || m.current_status == STATUS_FINISH))
            list.push_back(&m);
    // Quests to hand in (4) come before those to accept (2); the stable sort keeps equal ones in
    // order of id.
    std::stable_sort(list.begin(), list.end(), [](auto* a, auto* b) { return a->current_status > b->current_status; });
    return list;
}

/// A quest to be had counts more than one that is under way.
int MissionModel::getNpcMissionStaus(int npcId) const {
    // Swaps accept (2) and under way (3) and leaves the rest, so the same table turns a rank back
    // into a status. One quest of each gives ranks 3 and 2; the best is 3, and kRanks[3] is 2, to
    // accept. Without quests the result is 0.
    constexpr int kRanks[] = {0, STATUS_CANNOT_ACCEPT, STATUS_INDO, STATUS_ACCEPT, STATUS_FINISH};
    int best = 0;
    for (auto& [id, m] : all_)
        if (m.getNpcId() == npcId && m.current_status >= 0 && m.current_status <= STATUS_FINISH)
            best = std::max(best, kRanks[m.current_status]);
    return kRanks[best];
}
bool MissionModel::hasNpcMission(int npcId, int id) const {
    // An id of 0 asks for any quest of this townsperson.
    return findMission(all_, [=](auto& m) { return m.getNpcId() == npcId && (id == 0 || m.id == id); });
}
int MissionModel::getMissionNPCNearby() const {
    // Goes by display order, so the answer is the townsperson of the foremost quest that fits, not
    // the nearest one; 0 means nobody.
    for (const missionVO* m : sorted_) {
        if (m->current_status == STATUS_INDO) continue;
        // one that he is too young for belongs to who takes it back, who may be somebody else
        const int npc = m->isFinished() ? m->config->completeNpcId : m->config->targetNpcId;
        if (npc == m->getNpcId() && ElementsManager::checkNPCNearby(npc)) return npc;
    }
    return 0;
}
