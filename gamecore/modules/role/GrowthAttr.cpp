/*
 * Lists the attributes that advancing systems can give and turns a skill's row into text. The
 * table ties each name to a field of the item row and one of the skill row, so other code can loop
 * over it instead of naming fields.
 */
#include "gamecore/modules/role/GrowthAttr.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/jinjie_skill.h"
#include "gameconfig/propertyName.h"
#include "gamecore/modules/role/RoleModel.h"

using Item = itemVORow;
using Skill = jinjie_skillRow;

std::span<const GrowthAttr> GrowthAttr::all() {
    // The order here is the order of the lines in a description. The table is static, so the
    // returned span stays valid after the call.
    static constexpr GrowthAttr kAll[] = {{"attack", &Item::attack, &Skill::attack, 1},
                                          {"magic", &Item::magic, &Skill::magic, 2},
                                          {"daoshu", &Item::daoshu, &Skill::daoshu, 3},
                                          {"defense", &Item::defense, &Skill::phy_def},
                                          {"mofang", &Item::mofang, &Skill::magic_def},
                                          {"blood1", &Item::blood1, &Skill::blood1, 1, false},
                                          {"blood2", &Item::blood2, &Skill::blood2, 2, false},
                                          {"blood3", &Item::blood3, &Skill::blood3, 3, false},
                                          {"crit", &Item::crit, &Skill::crit},
                                          {"tough", &Item::tough, &Skill::tough},
                                          {"crit_damage", &Item::crit_damage, &Skill::crit_damage}};
    return kAll;
}
std::string GrowthAttr::getName() const {
    // Without a row for the name, the key itself is shown.
    const auto* row = gameconfig::propertyName[key];
    return row ? std::string(row->short_name) : std::string(key);
}

std::string describeSkill(const jinjie_skillRow& skill) {
    std::string text;
    for (const GrowthAttr& attr : GrowthAttr::all()) {
        const int value = skill.*attr.skill;
        // A hero of class 1 reads the attack of a skill but not its magic, and nobody reads the
        // three blood fields, as they are marked false. Zero and negative values are left out.
        if (attr.ofSkills && attr.isFor(myRole().attr.category) && value > 0)
            text += (text.empty() ? "" : "\n") + attr.getName() + "：+" + std::to_string(value);
    }
    return text;
}
