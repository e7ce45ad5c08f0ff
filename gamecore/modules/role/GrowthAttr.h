#pragma once
#include <span>
#include <string>

struct itemVORow;
struct jinjie_skillRow;

/// An attribute that advancing systems give: by the item of their order and by their skills.
struct GrowthAttr {
    const char* key;  // of its name
    int32_t itemVORow::*item;
    int32_t jinjie_skillRow::*skill;
    int category = 0;      // only of this class; 0: of all
    bool ofSkills = true;  // told where a skill is described

    static std::span<const GrowthAttr> all();
    bool isFor(int heroCategory) const { return !category || category == heroCategory; }
    std::string getName() const;
};
/// "攻击：+100", a line each.
std::string describeSkill(const jinjie_skillRow& skill);
