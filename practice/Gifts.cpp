/*
 * Turns rows of the gift table into things for a player. Opening a box, giving a row outright and
 * checking a choice all read the same filtered list for his class, so a choice is checked against
 * just what can be handed out. Gear is fitted to his level only when it is given, which is why
 * choices are compared by the ids of the table.
 */
#include "practice/Gifts.h"

#include <algorithm>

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
    // Category 2 takes own[1], which is goods11; a category outside 1 to 3 gets the common things
    // alone.
    if (category >= 1 && category <= 3) all.push_back(own[category - 1]);
    std::erase_if(all, [](const IdCount& one) { return !one.id || one.count <= 0; });
    return all;
}
static void give(World& world, Player& player, const IdCount& one, int times) {
    const int type = gameconfig::gearOfLevel(one.id, player.level);  // he may have risen since he saw it
    world.give(player, type, one.count * times, Reward{type}.isBound());
}

static constexpr int kPack = 205, kChest = 206, kChoice = 299;

bool mayOpen(const itemVORow& item) {
    return (item.kind == kPack || item.kind == kChest || item.kind == kChoice || item.kind == kSealed) &&
           gameconfig::gift[item.typeid_];
}

bool isInside(const itemVORow& item, const Player& player, int chosen) {
    if (item.kind != kChoice) return true;
    const auto all = contentsOf(*gameconfig::gift[item.typeid_], player);
    return std::ranges::find(all, chosen, &IdCount::id) != all.end();
}

// A choice that is not among the contents gives nothing and says nothing, so the caller has to ask
// isInside before the box is used up.
void openGifts(World& world, Player& player, const itemVORow& item, int count, int chosen) {
    if (!mayOpen(item)) return;
    const auto* gift = gameconfig::gift[item.typeid_];
    for (const IdCount& one : contentsOf(*gift, player))
        if (item.kind != kChoice || one.id == chosen) give(world, player, one, count);
}

void giveGift(World& world, Player& player, int gift, int count) {
    if (const auto* row = gameconfig::gift[gift])
        for (const IdCount& one : contentsOf(*row, player)) give(world, player, one, count);
}
