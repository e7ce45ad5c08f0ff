// 制药: making medicine.
#include "gamecore/modules/skill/DrugMaking.h"

#include <algorithm>

#include "gameconfig/zhiyao_jineng.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"

// Looks up with find, so asking for an unknown skill gives 0 and leaves no entry behind.
int DrugMaking::getZhiyaoLv(int skillId) const {
    const auto it = levels_.find(skillId);
    return it == levels_.end() ? 0 : it->second;
}
const zhiyao_jinengRow* DrugMaking::getZhiyaoJineng(int skillId, int level) {
    return gameconfig::zhiyao_jineng(skillId, level);
}
int DrugMaking::getZhiyaoMaxLv(int skillId) {
    const auto* last = gameconfig::zhiyao_maxlv[skillId];
    return last ? last->level : 0;
}
// The list replaces everything known: a skill that it leaves out falls back to level 0.
// updateZhiyaoData is the way to change a single one.
void DrugMaking::setZhiyaoData(const std::vector<p_kv>& levels) {
    levels_.clear();
    for (const p_kv& skill : levels) levels_[skill.key] = int(skill.val);
}

void DrugMaking::setHuoliData(const m_zhiyao_huoli_toc& energy) {
    energy_ = energy;
    toldAt_ = GameGlobal().serverTime;
}
// next_update_time counts as seconds left when the message came, not as a clock time. With 60 told
// at second 1000, second 1045 gives 15, and from 1060 on it stays 0 until new data arrives.
int64_t DrugMaking::getHuoliLeftTime() const {
    return std::max<int64_t>(0, energy_.next_update_time - (GameGlobal().serverTime - toldAt_));
}

/// A higher level asks for more experience: the red dots are worked out anew.
static void levelsChanged() {
    SkillModel::getInstance().curExp();
    Dispatcher::dispatchEvent(EventType::UP_ZHIYAO_LV);
}

// Each handler stores its data before it signals, because listeners read the levels and the energy
// back from SkillModel.
MODULE(drugMaking) {
    ProtoManager::addListenServer([](const m_zhiyao_skills_toc& m) {
        SkillModel::getInstance().setZhiyaoData(m.skills);
        levelsChanged();
    });
    ProtoManager::addListenServer([](const m_zhiyao_huoli_toc& m) {
        SkillModel::getInstance().setHuoliData(m);
        Dispatcher::dispatchEvent(EventType::REFRESH_ZHI_YAO_HUOLI);
    });
    ProtoManager::addListenServer([](const m_zhiyao_make_toc&) {});
    ProtoManager::addListenServer([](const m_zhiyao_up_skill_toc& m) {
        SkillModel::getInstance().updateZhiyaoData(m.skill_id, m.skill_lv);
        levelsChanged();
    });
}
