#include "practice/Gifts.h"

#include "gameconfig/gift.h"
#include "gameconfig/itemVO.h"
#include "gamecore/config/GearOfLevel.h"
#include "practice/World.h"

/// The first nine things are for everybody, the last three for one class each.
static std::vector<IdCount> contentsOf(const giftRow& gift, const Player& player) {
    const int category = player.category;
    const IdCount own[] = {{gift.goods10, gift.num10}, {gift.goods11, gift.num11}, {gift.goods12, gift.num12}};
    std::vector<IdCount> all = {{gift.goods1, gift.num1}, {gift.goods2, gift.num2}, {gift.goods3, gift.num3},
                                {gift.goods4, gift.num4}, {gift.goods5, gift.num5}, {gift.goods6, gift.num6},
                                {gift.goods7, gift.num7}, {gift.goods8, gift.num8}, {gift.goods9, gift.num9}};
    if (category >= 1 && category <= 3) all.push_back(own[category - 1]);
    std::erase_if(all, [](const IdCount& one) { return !one.id || one.count <= 0; });
    for (IdCount& one : all) one.id = gameconfig::gearOfLevel(one.id, player.level);
    return all;
}

static constexpr int kPack = 205, kChest = 206, kChoice = 299;

bool mayOpen(const itemVORow& item) {
    return (item.kind == kPack || item.kind == kChest || item.kind == kChoice || item.kind == kSealed) &&
           gameconfig::gift[item.typeid_];
}

void openGifts(World& world, Player& player, const itemVORow& item, int count, int chosen) {
    if (!mayOpen(item)) return;
    const auto* gift = gameconfig::gift[item.typeid_];
    for (const auto& [type, number] : contentsOf(*gift, player))
        if (item.kind != kChoice || type == chosen) world.give(player, type, number * count, Reward{type}.isBound());
}

void giveGift(World& world, Player& player, int gift, int count) {
    if (const auto* row = gameconfig::gift[gift])
        for (const auto& [type, number] : contentsOf(*row, player))
            world.give(player, type, number * count, Reward{type}.isBound());
}
