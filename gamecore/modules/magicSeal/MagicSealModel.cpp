/*
 * Answers questions about magic seals from the config tables and gathers the seals that the hero
 * has. A type id found in moyinVO is what makes a thing a seal, and both gathering functions rest
 * on that test. For the upgrade, getUpgraded() builds the seal of the next grade and compare()
 * sets the two side by side as rows of text. Apart from the top grade, which is counted once,
 * nothing is kept between calls.
 */
#include "gamecore/modules/magicSeal/MagicSealModel.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/moyin_attr.h"
#include "gameconfig/moyin_attr_name.h"
#include "gameconfig/propertyName.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/SealLuck.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

// Counts the grades of the first slot upwards until a row is missing, once per run: rows for 1 to
// 5 and none for 6 give 5. A gap would end the count early, and the other slots are taken to reach
// equally high.
int MagicSealModel::getMaxUpgradeLv() {
    static const int top = [] {
        int grade = 0;
        while (gameconfig::moyinVO2(magicSealposition[0], grade + 1)) ++grade;
        return grade;
    }();
    return top;
}

int MagicSealModel::getFirst(int slot) {
    const auto* row = gameconfig::moyinVO2(slot, 1);
    return row ? row->type_id : 0;
}
PieceGrid::Wanted MagicSealModel::getWanted() {
    constexpr int kMap = 29400001;
    PieceGrid::Wanted wanted{.hint = "魔印可通过“藏宝图”玩法获得", .source = kMap};
    for (const int slot : magicSealposition) wanted.goods.push_back(getFirst(slot));
    return wanted;
}

// Goods without a row are no seals and drop out before `wanted` is asked; an empty `wanted` takes
// every seal.
static bool isWanted(const GoodsModel& seal, const MagicSealModel::Wanted& wanted) {
    const auto* row = gameconfig::moyinVO[seal.p_goods.typeid_];
    return row && (!wanted || wanted(*row));
}

std::vector<GoodsModel*> MagicSealModel::getSealsInBag(const Wanted& wanted) {
    return BagModel::getInstance().goods([&](const GoodsModel& goods) { return isWanted(goods, wanted); });
}
std::vector<GoodsModel*> MagicSealModel::getSeals(const Wanted& wanted) {
    auto seals = getSealsInBag(wanted);
    for (const int slot : magicSealposition)
        if (GoodsModel* worn = myRole().getEquipsByLoadPosition(slot); worn && worn->isEquiped())
            if (isWanted(*worn, wanted)) seals.push_back(worn);
    return seals;
}

// The seal must have a row in moyinVO, as it is read unchecked. The result is a picture of what
// would come: it carries no id and so cannot stand for goods in the bag.
p_goods MagicSealModel::getUpgraded(const p_goods& seal) {
    const int typeId = gameconfig::moyinVO[seal.typeid_]->next_grade;
    const auto* item = gameconfig::itemVO[typeId];
    return {.typeid_ = typeId,
            .num = 1,
            .bind = item && item->bind,
            .moyin_attr_list = GameUtil::getSealLuck(typeId, seal.moyin_attr_list)};
}

std::vector<GrowthStep::Attribute> MagicSealModel::compare(const p_goods& now, const p_goods& next) {
    std::vector<GrowthStep::Attribute> all;
    const auto *a = gameconfig::moyin_attr[now.typeid_], *b = gameconfig::moyin_attr[next.typeid_];
    // Without attribute rows for both seals there is nothing to compare, not even the luck.
    if (!a || !b) return all;
    const int category = DataGlobal().myCategory;
    using Column = int32_t moyin_attrRow::*;
    // Picks by the hero's class: the third for 3, the second for 2, the first for anything else.
    // Attack and life go through it; both defences are the same column for everybody.
    const auto own = [category](auto first, auto second, auto third) {
        return category == 3 ? third : category == 2 ? second : first;
    };
    const std::pair<const char*, Column> columns[] = {
        own(std::pair{"max_attack", &moyin_attrRow::max_attack}, std::pair{"max_magic", &moyin_attrRow::max_magic},
            std::pair{"max_daoshu", &moyin_attrRow::max_daoshu}),
        {"defence", &moyin_attrRow::defence},
        {"magic_defence", &moyin_attrRow::magic_defence}};
    for (const auto& [key, column] : columns)
        all.push_back({std::string(gameconfig::propertyName[key]->short_name) + "：", a->*column, b->*column});
    const Column life = own(&moyin_attrRow::max_hp_1, &moyin_attrRow::max_hp_2, &moyin_attrRow::max_hp_3);
    all.push_back({"生命：", a->*life, b->*life});

    // Values are hundredths of a per cent: 1250 reads 12.5%, 500 reads 5%.
    const auto percent = [](int value) {
        char text[24];
        std::snprintf(text, sizeof text, "%g%%", value / 100.);
        return std::string(text);
    };
    // Luck is paired by position and named after the present seal, so both lists must keep the
    // same order. What one list has beyond the other is left out.
    for (size_t i = 0; i < now.moyin_attr_list.size() && i < next.moyin_attr_list.size(); ++i)
        if (const auto* skill = gameconfig::moyin_attr_name[now.moyin_attr_list[i].skill_id])
            all.push_back({std::string(skill->name) + "：", percent(now.moyin_attr_list[i].value),
                           percent(next.moyin_attr_list[i].value)});
    return all;
}
