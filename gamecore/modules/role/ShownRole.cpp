/*
 * Reads a character's looks and progress from one of two sources: the live model for the own role,
 * the held server reply for another.
 */
#include "gamecore/modules/role/ShownRole.h"

#include "gameconfig/jinjie_skill.h"
#include "gamecore/scene/ElementsManager.h"

// While there is no own player on the map, the skin from the role's attributes serves instead.
const p_skin& ShownRole::skin() const {
    const MyPlayer* me = isOwn() ? ElementsManager::getMyPlayer() : nullptr;
    return me ? me->mdata.skin : attr().skin;
}
// For somebody else the system number is matched against the equipment's id, and that item's level
// is the order.
int ShownRole::getOrder(int system) const {
    if (isOwn()) return myRole().getOrder(system);
    const auto& equips = other_->equips;
    const auto it = std::find_if(equips.begin(), equips.end(), [&](const p_goods& g) { return g.id == system; });
    return it == equips.end() ? 0 : it->level;
}
// Another's skills are counted by the type that the config assigns to this system; no config row
// means 0.
int ShownRole::countSkills(int system) const {
    if (isOwn()) return myRole().getJinJieSkillMaxIdByLoadPosition(system);
    const auto* row = gameconfig::getSkillTypeByLoadposition[system];
    const auto& skills = other_->jinjie_skills;
    return row ? int(std::count_if(skills.begin(), skills.end(), [&](auto& s) { return s.type == row->skill_type; }))
               : 0;
}
