#pragma once
#include <string>
#include <string_view>
#include <vector>

class GoodsModel;

/// The rules about items that bag, tooltip, forging, shops and rewards share.
namespace GameUtil {

constexpr bool isGoodEquip(int kind) { return kind == 101; }
constexpr bool isGoodClothes(int kind) { return kind == 102; }
constexpr bool isEquipToken(int kind) { return kind == 170 || kind == 801 || kind == 802; }
/// Load positions that forging leaves alone.
constexpr bool isExceptEquipInForge(int position) {
    return (position >= 121 && position <= 125) || position == 127 || (position >= 139 && position <= 141) ||
           (position >= 147 && position <= 152) || (position >= 170 && position <= 178);
}

/// Wearing it would be an improvement: the slot is free, or it is stronger than what is there, or of a higher level.
bool isHaveBestEquip(const GoodsModel& goods);

/// "百炼·青锋巨剑"
std::string getNameWithRonglian(const std::string& name, int smeltLevel);
/// "【神3级】青锋巨剑"
std::string getNameWithSuit(const std::string& name, bool isGod, int godLevel = 0);

struct GiftGoods {
    int typeid_, count;
    bool bind;
    int inGift = 0;  // what its row names: gear grows with the hero's level
    bool operator==(const GiftGoods&) const = default;
};
/// What is in some gifts: everything, or only what the own class gets.
std::vector<GiftGoods> getGiftGoodsIdByGiftId(const std::vector<int>& giftIds);
std::vector<GiftGoods> getGiftByCategory(const std::vector<int>& giftIds);

}  // namespace GameUtil
