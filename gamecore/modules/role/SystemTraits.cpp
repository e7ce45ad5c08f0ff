/*
 * Holds one fixed table with a row for each system that advances, and answers questions about a
 * row from the config tables. Callers take a row through of() and then ask it for its name,
 * skills, gift and help text. Nothing here changes after the start, so rows can be kept by
 * reference.
 */
#include "gamecore/modules/role/SystemTraits.h"

#include "gameconfig/jinjie_skill.h"
#include "gameconfig/tcSkill.h"

using R = RoleModel;

static constexpr SystemTraits kAll[] = {{R::ZUOQILOADPOSITION, 157, 6, &p_skin::mounts},
                                        {R::CHIBANGLOADPOSITION, 153, 7, &p_skin::fashion_wing},
                                        {R::JUEWEILOADPOSITION, 161, 8, &p_skin::seal, "#tianci/seal", true},
                                        {R::ZHENFALOADPOSITION, 184, 9, nullptr, "#tianci/ring"},
                                        {R::LINGHUOLOADPOSITION, 172, 10, nullptr, "#tianci/fire"},
                                        {R::XINHUNLOADPOSITION, 176, 11, nullptr, "#tianci/soul"},
                                        {R::YIJINGLOADPOSITION, 180, 12, nullptr, "#tianci/star"}};

bool SystemTraits::isPart(int loadPosition) {
    // Four load positions belong to a row, the end not included: 157 gives 157 to 160, and 161
    // already starts another row.
    return std::any_of(std::begin(kAll), std::end(kAll),
                       [&](auto& t) { return loadPosition >= t.firstPart && loadPosition < t.firstPart + 4; });
}
const SystemTraits& SystemTraits::of(int position) {
    const auto it = std::find_if(std::begin(kAll), std::end(kAll), [&](auto& t) { return t.position == position; });
    // An unknown position gets the first row, so the reference is good in any case, but its
    // position then differs from the one asked for.
    return it == std::end(kAll) ? kAll[0] : *it;
}

// The index counts from 1, the array from 0.
const char* SystemTraits::getName() const { return R::kSystems[R::getIndexByKind(position) - 1].name; }
const std::vector<const jinjie_skillRow*>& SystemTraits::getSkills() const {
    const auto* first = gameconfig::getSkillTypeByLoadposition[position];
    // Without a skill type for the position the list under 0 is handed out.
    return gameconfig::jinjie_skill2[first ? first->skill_type : 0];
}
const tcSkillRow* SystemTraits::getHeavenGift() const {
    const tcSkillRow* first = nullptr;
    // Goes through all rows, since the lowest id decides and not the order in the table.
    for (const auto& row : gameconfig::tcSkill.rows())
        if (row.type == position && (!first || row.id < first->id)) first = &row;
    return first;
}
std::string SystemTraits::getHelp() const {
    const std::string name = getName();
    return "1、使用" + name + "升阶丹可提升" + name + "等级；<br/>2、" + name + "升阶丹可在进阶副本、商城购买获取。";
}
