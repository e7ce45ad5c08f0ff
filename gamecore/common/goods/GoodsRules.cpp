#include "gamecore/common/goods/GoodsRules.h"

#include "gameconfig/gift.h"
#include "gameconfig/ronglian.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/config/GearOfLevel.h"
#include "gamecore/log/Log.h"
#include "gamecore/modules/role/RoleModel.h"

bool GameUtil::isHaveBestEquip(const GoodsModel& goods) {
    const itemVORow* row = goods.itemConfig;
    if (!row || (row->category_limit && row->category_limit != DataGlobal().myCategory)) return false;
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(row->kind);
    if (!worn || !worn->itemConfig) return true;
    const auto strength = [](const GoodsModel& g) { return std::pair{g.itemConfig->combatPower, g.p_goods.level}; };
    return strength(goods) > strength(*worn);
}

std::string GameUtil::getNameWithRonglian(const std::string& name, int level) {
    const auto* row = level > 0 ? gameconfig::ronglian[level] : nullptr;
    return row ? std::string(row->name) + "·" + name : name;
}
std::string GameUtil::getNameWithSuit(const std::string& name, bool isGod, int godLevel) {
    if (!isGod) return name;
    return (godLevel > 0 ? "【神" + std::to_string(godLevel) + "级】" : "【神】") + name;
}

static std::vector<GameUtil::GiftGoods> open(const std::vector<int>& giftIds, int category) {
    std::vector<GameUtil::GiftGoods> all;
    for (const int id : giftIds) {
        const auto* row = gameconfig::gift[id];
        if (!row) continue;
        const std::pair<int, int> slots[] = {
            {row->goods1, row->num1},   {row->goods2, row->num2},   {row->goods3, row->num3},
            {row->goods4, row->num4},   {row->goods5, row->num5},   {row->goods6, row->num6},
            {row->goods7, row->num7},   {row->goods8, row->num8},   {row->goods9, row->num9},
            {row->goods10, row->num10}, {row->goods11, row->num11}, {row->goods12, row->num12}};
        for (int slot = 1; slot <= 12; ++slot) {  // the last three are for one class each
            const auto [inGift, count] = slots[slot - 1];
            const int type = gameconfig::gearOfLevel(inGift, myRole().attr.level);
            if (type <= 0 || count <= 0 || (category && slot > 9 && slot != 9 + category)) continue;
            const auto* item = gameconfig::itemVO[type];
            all.push_back({type, count, item && item->bind, inGift});
        }
    }
    return all;
}
std::vector<GameUtil::GiftGoods> GameUtil::getGiftGoodsIdByGiftId(const std::vector<int>& giftIds) {
    return open(giftIds, 0);
}
std::vector<GameUtil::GiftGoods> GameUtil::getGiftByCategory(const std::vector<int>& giftIds) {
    return open(giftIds, DataGlobal().myCategory);
}
