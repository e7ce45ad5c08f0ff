/*
 * Tells which item kinds are the first material of a recipe in one compose group, and keeps a list
 * of such kinds by which getData picks goods out of the bag.
 */
#include "gamecore/modules/equipAdvance/EquipAdvanceModel.h"

#include <algorithm>

#include "gameconfig/compose.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"

const composeRow* EquipAdvanceModel::getEquipAdvanceByTypeId(int typeid_) {
    const auto& recipes = gameconfig::compose2["特殊装备"];
    const auto it = std::ranges::find(recipes, typeid_, [](const composeRow* row) { return row->material1; });
    return typeid_ && it != recipes.end() ? *it : nullptr;
}
bool EquipAdvanceModel::equipAdvanceOver() { return myRole().attr.grade >= 6; }

void EquipAdvanceModel::addData(const GoodsModel& goods) {
    if (isEquipAdvanceByTypeId(goods.p_goods.typeid_)) data_.push_back(goods.p_goods.typeid_);
}
void EquipAdvanceModel::delData(const GoodsModel& goods) {
    // Erases one entry, not all of the kind: added twice and deleted once, it is still found. A
    // kind never added changes nothing.
    if (const auto it = std::ranges::find(data_, goods.p_goods.typeid_); it != data_.end()) data_.erase(it);
}
std::vector<GoodsModel*> EquipAdvanceModel::getData() const {
    return BagModel::getInstance().goods(
        [this](const GoodsModel& goods) { return std::ranges::find(data_, goods.p_goods.typeid_) != data_.end(); });
}
