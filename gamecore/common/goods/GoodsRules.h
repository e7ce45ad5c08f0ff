#pragma once
#include <string>
#include <string_view>
#include <vector>

class GoodsModel;

/// The rules about items that bag, tooltip, forging, shops and rewards share.
namespace GameUtil {

constexpr bool isGoodEquip(int kind) { return kind == 101; }
constexpr bool isGoodClothes(int kind) { return kind == 102; }
constexpr bool isGoodFeats(int kind) { return kind >= 111 && kind <= 120; }
constexpr bool isAlchemyType(int type) { return type >= 101 && type <= 120; }
constexpr bool isEquipToken(int kind) { return kind == 170 || kind == 801 || kind == 802; }
constexpr bool isGoodMedicine(int id) { return id == 601002 || id == 601006 || id == 601010; }
constexpr bool isGoodMedicineBag(int id) { return id == 601003 || id == 601007 || id == 601011; }
constexpr bool isEsotericaType(int type) { return type >= 7001 && type <= 7003; }
constexpr bool isGoodOneYuan(int id) { return id == 404001; }
constexpr bool isGoodSpecailYuan(int id) { return id == 404009; }
/// The key of an attribute that gear can have besides its base.
constexpr bool isPropertyType(std::string_view key) {
    for (const std::string_view one : {"max_attack", "max_magic", "defence", "magic_defence", "fury", "deadly",
                                       "broken", "shield", "worsen", "counter"})
        if (key == one) return true;
    return false;
}
constexpr bool isBetweenArea(int64_t low, int64_t high, int64_t value) { return low <= value && value <= high; }
/// Load positions that forging leaves alone.
constexpr bool isExceptEquipInForge(int position) {
    return (position >= 121 && position <= 125) || position == 127 || (position >= 139 && position <= 141) ||
           (position >= 147 && position <= 152) || (position >= 170 && position <= 178);
}

/// Wearing it would be an improvement: the slot is free, or it is stronger than what is there, or of a higher level.
bool isHaveBestEquip(const GoodsModel& goods);

/// "百炼·青锋长刀"
std::string getNameWithRonglian(const std::string& name, int smeltLevel);
/// "【神3级】青锋长刀"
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
