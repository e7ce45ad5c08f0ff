#include "gamecore/modules/skill/SkillModel.h"

#include "gameconfig/skillIdToScoreId.h"
#include "gameconfig/skillLevelVO.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/bag/BagModel.h"

const SkillModel::Skill* SkillModel::getSkill(int id) const {
    const auto it = skills_.find(id);
    return it == skills_.end() ? nullptr : &it->second;
}

int SkillModel::getSidByBookid(int itemType) {
    if (itemType == 0) return 0;
    for (const auto& row : gameconfig::skillVO.rows())
        if (row.learn_item == itemType) return row.sid;
    return 0;
}

void SkillModel::setOpened(int id, bool opened) {
    if (const auto it = skills_.find(id); it != skills_.end()) it->second.opened = opened;
}

void SkillModel::apply(const p_role_skill& record) {
    const auto* row = gameconfig::skillVO[record.skill_id];
    if (record.cur_level == 0) skills_.erase(record.skill_id);
    else if (row) skills_[record.skill_id] = {row, record.cur_level, isToggle(record.skill_id)};
}

std::array<int, 8> SkillModel::getDefaultSkillIdList() {
    const int base = DataGlobal().myCategory * 100 + 1;
    return {base + 1, base + 2, base + 3, base + 4, base + 5, base + 6, 20200101, 23900001};
}

int SkillModel::getScoreIdBySkillId(int skillId) {
    const auto* row = gameconfig::skillIdToScoreId[skillId];
    return row ? row->scoreId : 0;
}
bool SkillModel::isSkillScore(int scoreId) { return gameconfig::scoreIdToSkillId.contains(scoreId); }
int64_t SkillModel::getCurExpById(int skillId) const {
    const auto it = exp_.find(getScoreIdBySkillId(skillId));
    return it == exp_.end() ? 0 : it->second;
}

int SkillModel::getTipNum(int tab) const {
    if (tab != 1 && tab != 2) return 0;
    const int base = (tab == 2 ? 1000 : 0) + DataGlobal().myCategory * 100;
    for (int id = base + 1; id <= base + (tab == 2 ? 9 : 7); ++id) {
        if (const Skill* skill = getSkill(id)) {
            const auto* level = tab == 1 ? gameconfig::skillLevelVO[skill->cur_level] : nullptr;
            if (level && skill->cur_level < level->max_level && getCurExpById(id) >= level->max_exp) return 1;
        } else if (const auto* row = gameconfig::skillVO[id];
                   row && BagModel::getInstance().getGoodsNumByTypeId(row->learn_item) > 0) {
            return 1;
        }
    }
    return 0;
}
