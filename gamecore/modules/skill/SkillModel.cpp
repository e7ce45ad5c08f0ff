/*
 * Keeps what the role has learned and the experience it has gathered, and works out from them and
 * the bag what can be improved. Records enter through apply, which ties each to its table row;
 * experience is filed under score ids, so a skill's id is translated before a look-up. Changing
 * the data emits nothing: the caller fires curExp when it is done. The red marks come from
 * getTipNum, which asks canImprove or canImproveDrug.
 */
#include "gamecore/modules/skill/SkillModel.h"

#include <algorithm>

#include "engine/draw/Picture.h"
#include "gameconfig/skillIdToScoreId.h"
#include "gameconfig/skillLevelVO.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/zhiyao_jineng.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/bag/BagModel.h"

static constexpr int kProfound = 1000;  // their ids lie that much higher

// The pointer holds until the skill is erased, by clear or by a record of level 0, so it should
// not be kept across server messages.
const SkillModel::Skill* SkillModel::getSkill(int id) const {
    const auto it = skills_.find(id);
    return it == skills_.end() ? nullptr : &it->second;
}

std::string SkillModel::getPicture(const skillVORow& skill) {
    // Skill 203 looks for icon/skill/2110203.png first.
    const std::string own = "icon/skill/2110" + std::to_string(skill.sid) + ".png";
    return Pictures::exists(own) ? own : "icon/goods/" + std::string(skill.path) + ".png";
}

int SkillModel::getSidByBookid(int itemType) {
    // Without this, type 0 would match a skill whose learn_item is 0, one that has no book.
    if (itemType == 0) return 0;
    for (const auto& row : gameconfig::skillVO.rows())
        if (row.learn_item == itemType) return row.sid;
    return 0;
}

void SkillModel::setOpened(int id, bool opened) {
    opened_[id] = opened;
    if (const auto it = skills_.find(id); it != skills_.end()) it->second.opened = opened;
}

void SkillModel::apply(const p_role_skill& record) {
    const auto* row = gameconfig::skillVO[record.skill_id];
    if (record.cur_level == 0) skills_.erase(record.skill_id);
    else if (row) {
        // A toggle learned for the first time starts switched on. try_emplace leaves an earlier
        // choice alone, so a new level does not switch it on again.
        const bool opened = isToggle(row->sid) && opened_.try_emplace(row->sid, true).first->second;
        skills_[record.skill_id] = {row, record.cur_level, opened};
    }
}

std::array<int, 8> SkillModel::getDefaultSkillIdList() {
    // For class 2 the base is 201, which gives 202 to 207 for the keys 1 to 6.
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

std::vector<const skillVORow*> SkillModel::getSkillsOfTab(int tab) {
    const int base = (tab == 2 ? kProfound : 0) + DataGlobal().myCategory * 100;
    std::vector<const skillVORow*> out;
    // Class 2 looks at 201 to 209 in the first tab and at 1201 to 1209 in the second; ids without
    // a row leave no gap in the result.
    for (int id = base + 1; id <= base + 9; ++id)
        if (const auto* row = gameconfig::skillVO[id]) out.push_back(row);
    return out;
}

bool SkillModel::canImprove(int id) const {
    const Skill* skill = getSkill(id);
    if (!skill) {
        const auto* row = gameconfig::skillVO[id];
        return row && BagModel::getInstance().getGoodsNumByTypeId(row->learn_item) > 0;
    }
    if (id >= kProfound) return false;  // learned once for all
    const auto* level = gameconfig::skillLevelVO[skill->cur_level];
    // Reaching max_exp is enough: where 40 is asked, 39 fails and 40 passes.
    return level && skill->cur_level < level->max_level && getCurExpById(id) >= level->max_exp;
}

bool SkillModel::canImproveDrug(int id) const {
    const int level = getZhiyaoLv(id);
    const auto* row = getZhiyaoJineng(id, level);
    // Unlike skills, medicine needs more than the limit: with 1000 asked, 1000 fails and 1001
    // passes.
    return row && level < getZhiyaoMaxLv(id) && getCurExpById(id) > row->maxExp;
}

int SkillModel::getTipNum(int tab) const {
    const auto& drugs = gameconfig::zhiyao_ids;
    if (tab == 3) return std::any_of(drugs.begin(), drugs.end(), [this](int id) { return canImproveDrug(id); });
    if (tab != 1 && tab != 2) return 0;
    const auto skills = getSkillsOfTab(tab);
    return std::any_of(skills.begin(), skills.end(), [this](auto* row) { return canImprove(row->sid); });
}
