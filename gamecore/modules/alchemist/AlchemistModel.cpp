/*
 * Answers what the alchemist views ask about the hero's craft, combining the observed state with
 * config tables, worn equipment and the bag. The segment row chosen by state.level feeds the
 * potion need and the purchase limits, while getMaster() lets a contract stand in for the hero's
 * own level and specialization. The list methods build their results anew on each call and keep
 * nothing.
 */
#include "gamecore/modules/alchemist/AlchemistModel.h"

#include <algorithm>
#include <map>

#include "gameconfig/alchemist_focus.h"
#include "gameconfig/alchemist_level.h"
#include "gameconfig/alchemist_misc.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/config/MoneyCell.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

// Out of range gives the empty name, never null, so callers may test the first character.
const char* AlchemistModel::getKindName(int specialization) {
    constexpr const char* kNames[] = {"", "武器", "战甲", "配件", "首饰"};
    return kNames[specialization < 0 || specialization > kSpecializations ? 0 : specialization];
}
std::string AlchemistModel::getTypeName(int specialization) {
    const std::string kind = getKindName(specialization);
    return kind.empty() ? kind : kind + "专精";
}

// A level without a row of its own falls back to the last row.
const alchemist_levelRow& AlchemistModel::getRow() const {
    const auto* row = gameconfig::alchemist_level[state.level];
    return row ? *row : gameconfig::alchemist_level.rows().back();
}
int AlchemistModel::getNeededPotions() const {
    const auto& cost = getRow().cost_num;
    return cost.empty() ? 1 : int(cost.front().count);
}

// A contract counts only if its engrave is set; otherwise the hero's own values apply.
AlchemistModel::Master AlchemistModel::getMaster(const p_goods* contract) const {
    if (contract && contract->engrave) return {contract->reinforce_result, contract->engrave};
    return {state.level, state.specialization};
}

std::vector<GoodsModel*> AlchemistModel::getEquipList(int specialization) {
    std::vector<GoodsModel*> pieces;
    if (const auto* focus = gameconfig::alchemist_focus[specialization])
        for (const int slot : focus->equip_type)
            if (GoodsModel* worn = myRole().getEquipsByLoadPosition(slot);
                worn && worn->isEquiped() && worn->itemConfig && worn->itemConfig->gradeNeed > 0)
                pieces.push_back(worn);
    return pieces;
}
std::vector<int> AlchemistModel::getExamples(int specialization) {
    constexpr size_t kMost = 4;
    std::vector<int> examples;
    const auto* focus = gameconfig::alchemist_focus[specialization];
    if (!focus) return examples;
    // Shares the four places among the slots: one slot gets 4 examples, two get 2 each, three get
    // 1 each.
    const size_t ofEach = kMost / std::max<size_t>(1, std::min(kMost, focus->equip_type.size()));
    for (const int slot : focus->equip_type) {
        size_t found = 0;
        std::string_view last;
        for (const auto& item : gameconfig::itemVO.rows()) {
            const bool isOwn = !item.category_limit || item.category_limit == DataGlobal().myCategory;
            if (item.kind != slot || !item.gradeNeed || !isOwn || item.itemPicTempName == last || found >= ofEach)
                continue;
            // Only the picture taken last is remembered, so neighbouring rows with the same
            // picture yield one example.
            last = item.itemPicTempName, ++found;
            examples.push_back(item.typeid_);
        }
    }
    return examples;
}
std::vector<GoodsModel*> AlchemistModel::getRinsedEquip() {
    return BagModel::getInstance().goods(
        [](const GoodsModel& goods) { return goods.isEquipGoods() && !goods.p_goods.alchemist_prop_list.empty(); });
}

std::vector<p_goods> AlchemistModel::getMaterialList() {
    const auto& types = gameconfig::alchemist_misc.rows().front().cost_items;
    std::vector<p_goods> contracts;
    // Stacks of one type merge, 5 and 7 potions into a record of 12, and the map orders them by
    // type id. Contracts stay apart because each carries its own maker's level and specialization.
    std::map<int, p_goods> sums;
    for (const GoodsModel* goods : BagModel::getInstance().goods()) {
        const p_goods& record = goods->p_goods;
        if (!std::ranges::count(types, record.typeid_)) continue;
        if (record.typeid_ == kContract) contracts.push_back(record);
        else if (const auto [sum, isNew] = sums.emplace(record.typeid_, record); !isNew) sum->second.num += record.num;
    }
    std::vector<p_goods> all;
    for (auto& [type, sum] : sums) all.push_back(std::move(sum));
    all.insert(all.end(), contracts.begin(), contracts.end());
    return all;
}

AlchemistModel::Purchases AlchemistModel::getPurchases(int64_t gold) const {
    const alchemist_levelRow& row = getRow();
    // Both divisors are at least 1. The remaining count rounds up: with 65 proficiency missing and
    // 30 per purchase, (65 + 29) / 30 gives 3.
    const int64_t price = std::max<int64_t>(1, MoneyCell(row.gold).amount), gain = std::max(1, row.exp_fast);
    return {std::max<int64_t>(0, (row.exp - state.exp + gain - 1) / gain), gold / price};
}
