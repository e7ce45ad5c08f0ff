/*
 * Keeps the marriage record the server sends, and the proposals still open, one for each role_id.
 * A new record also feeds ChildrenModel and the global mark for singles before the observers hear
 * of it.
 */
#include "gamecore/modules/marriage/MarriageModel.h"

#include "gameconfig/marriage.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/children/ChildrenModel.h"

void MarriageModel::setMarriageInfo(const m_marriage_info_toc& record) {
    DataGlobal().isSingleMan = record.status == Single;
    ChildrenModel& children = ChildrenModel::getInstance();
    children.setChildrenList(record.children_list);
    children.setModel(&ChildrenModel::battleChildrenId, record.cur_battle_id);
    marriage_info = record;
    // Comes last, so that observers who look at the children or the mark find them up to date.
    modelChanged(&MarriageModel::marriage_info);
}

const marriageRow& MarriageModel::rules() { return *gameconfig::marriage[1]; }

bool MarriageModel::mayBear() const {
    // Counts the child to come: with two children next is 3, so the limit must allow 3 and the
    // love value must reach what the third needs.
    const int next = int(ChildrenModel::getInstance().childrenList.size()) + 1;
    return getStatus() == Married && next <= ChildrenModel::getMaxChildrenNum() &&
           marriage_info.intimacy >= ChildrenModel::getNeedAiyizhi(next);
}

/// After a login the server tells of all of them once more.
void MarriageModel::addProposal(const p_proposal& asked) {
    const auto known = std::ranges::find(proposals, asked.role_id, &p_proposal::role_id);
    // A repeated proposal replaces the old one where it stands and keeps its turn.
    if (known == proposals.end()) proposals.push_back(asked);
    else *known = asked;
}
