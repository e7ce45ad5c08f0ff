/*
 * Works out from the stored state, the tables, the bag and the server's time what is awake, what
 * comes next and what deserves a mark. Nothing is written here: TalentController fills the state
 * from the server's answers, and the views ask these methods again after each change.
 */
#include "gamecore/modules/talent/TalentModel.h"

#include <algorithm>

#include "gameconfig/talent_point.h"
#include "gameconfig/talent_skill.h"
#include "gameconfig/talent_training.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

static bool holds(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

std::vector<const talent_skillRow*> TalentModel::getTalents() {
    std::vector<const talent_skillRow*> all;
    for (const auto* row : gameconfig::talentsOfClass[myRole().attr.category]) all.push_back(row);
    return all;
}
bool TalentModel::isSkillActivate(int talent) const { return holds(state.skills, talent); }
const talent_skillRow* TalentModel::getHead() const {
    const talent_skillRow* head = nullptr;
    // The furthest column wins; on a tie the later entry of state.skills does, by the >=. Ids
    // without a row are passed over.
    for (const int id : state.skills)
        if (const auto* row = gameconfig::talent_skill[id]; row && (!head || row->posY >= head->posY)) head = row;
    return head;
}
/// From column to column, at most one line up or down.
bool TalentModel::isSkillActivateEnable(int talent) const {
    const auto *head = getHead(), *row = gameconfig::talent_skill[talent];
    if (!row) return false;
    return head ? row->posY == head->posY + 1 && std::abs(row->posX - head->posX) <= 1 : row->posY == 1;
}

const talent_pointRow* TalentModel::getNextPoint() const {
    const auto& rows = gameconfig::talent_point.rows();
    // The order of the table decides which point is next.
    const auto it = std::ranges::find_if(rows, [this](auto& row) { return !holds(state.points, row.id); });
    return it == rows.end() ? nullptr : &*it;
}

TalentModel::Slot TalentModel::getCurTrainingStatus(int slot) const {
    const auto run = std::ranges::find(state.trainings, slot, &p_talent_train::id);
    if (run == state.trainings.end()) return {holds(state.slots, slot) ? Idle : Closed};
    // An end_time of 1000 at server time 940 leaves 60 and Training; from 1000 on it is 0 and
    // Finished.
    const int64_t left = std::max<int64_t>(0, run->end_time - GameGlobal().serverTime);
    return {left ? Training : Finished, left, run->hour};
}

bool TalentModel::isNotice_point() const {
    const auto* next = getNextPoint();
    // Only the first entry of item_num is compared with the bag.
    return next && BagModel::getInstance().getGoodsNumByTypeId(next->item_num[0].id) >= next->item_num[0].count;
}
bool TalentModel::isNotice_train() const {
    return std::ranges::any_of(gameconfig::talent_training.rows(), [this](auto& row) {
        const Status status = getCurTrainingStatus(row.id).status;
        // A closed slot gives no mark, nor does one still in training.
        return status == Idle || status == Finished;
    });
}
bool TalentModel::isNotice() const {
    // An empty reason means that the system is open; until then no mark shows, whatever the state
    // holds.
    return GameUtil::whyClosed(GameUtil::LaterSystem::Talent).empty() &&
           (isNotice_skill() || isNotice_point() || isNotice_train());
}
