/*
 * Turns a level of the beasts into the content that a GrowthStep shows, with present values beside
 * those of the next level. Attack and life come from the columns of the player's class, the rest
 * from columns common to all. The costs are left to the caller.
 */
#include "gamecore/modules/shenshou/BeastAttributes.h"

#include "gameconfig/shenshou.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenshou/ShenShouModel.h"

GrowthStep::Content BeastAttributes::of(int level) {
    static constexpr int32_t shenshouRow::*kAttacks[] = {&shenshouRow::gongji, &shenshouRow::mofa,
                                                         &shenshouRow::daoshu},
                             shenshouRow::*kLives[] = {&shenshouRow::hp1, &shenshouRow::hp2, &shenshouRow::hp3};
    // Classes 1 to 3 pick entries 0 to 2 of the two arrays above; the clamp keeps any other value,
    // such as 0, from indexing outside them.
    const int category = std::clamp(myRole().attr.category, 1, 3);
    const auto *now = ShenShouModel::getRow(level), *next = ShenShouModel::getRow(level + 1);
    GrowthStep::Content content{
        .now = std::to_string(level) + "级", .next = next ? std::to_string(level + 1) + "级" : "", .isTop = !next};
    // A level without a row yields the level texts alone, with no attributes.
    if (!now) return content;
    // Needs a name of its own, because the list below holds only a pointer to its characters.
    const std::string attack = std::string(GameUtil::getAttackName(category)) + "：";
    for (const auto& [name, value] : {std::pair{attack.c_str(), kAttacks[category - 1]},
                                      {"防御：", &shenshouRow::fangyu},
                                      {"魔防：", &shenshouRow::mofang},
                                      {"生命：", kLives[category - 1]},
                                      {"暴击：", &shenshouRow::baoji},
                                      {"韧性：", &shenshouRow::renxing},
                                      {"战力：", &shenshouRow::zhanli}}) {
        if (next) content.attributes.emplace_back(name, now->*value, next->*value);
        else content.attributes.emplace_back(name, std::to_string(now->*value), "");
    }
    return content;
}
