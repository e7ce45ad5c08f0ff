/*
 * Checks that items agree with the shops, gifts, recipes and upgrade tables around them. Some
 * tests follow ids from table to table, one compares prices, and others make sure that the next
 * piece or level of gear is stronger than the last. The common measure of strength is combatPower
 * in itemVO, so changing it for a single item can fail the tests of raised gear, of ladders and of
 * special gear alike.
 */
#include <map>
#include <set>

#include "gameconfig/baoshi.h"
#include "gameconfig/box2.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/cdType.h"
#include "gameconfig/compose.h"
#include "gameconfig/equipExchange.h"
#include "gameconfig/equipRecycle.h"
#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/equip_fursuit.h"
#include "gameconfig/equip_fursuit_stone.h"
#include "gameconfig/equip_fursuit_suit.h"
#include "gameconfig/equip_shenhun.h"
#include "gameconfig/fengling.h"
#include "gameconfig/fengling_item.h"
#include "gameconfig/fuling_item.h"
#include "gameconfig/gift.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/item_kind_name.h"
#include "gameconfig/mount2.h"
#include "gameconfig/moyinVO.h"
#include "gameconfig/moyin_attr.h"
#include "gameconfig/npcExchange.h"
#include "gameconfig/rings.h"
#include "gameconfig/setting1.h"
#include "gameconfig/shendian.h"
#include "gameconfig/shop2.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/stone_inlay.h"
#include "gameconfig/suitVO.h"
#include "gameconfig/upgradeDrug.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

TEST(Items, NameWhatExists) {
    for (const auto& item : itemVO.rows()) {
        has(item_kind_name, item.kind, "kind", item.name);
        has(cdType, item.useCD, "cool-down", item.name);
        has(suitVO, item.suitId, "set", item.name);
        // What attack means depends on the kind: for 203 it is the id of a buff, for 399 the id of
        // a skill. Kinds 205 and 206 count as packs only without hp and mp, and then need a row in
        // gift under their own id.
        if (item.kind == 203) has(buffVO, item.attack, "buff", item.name);
        const bool isPack = (item.kind == 205 || item.kind == 206) && !item.hp && !item.mp, isBook = item.kind == 399;
        EXPECT_TRUE(!isPack || gift[item.typeid_]) << item.name << " is empty";
        EXPECT_TRUE(!isBook || skillVO[item.attack]) << item.name << " teaches nothing";
        EXPECT_FALSE(item.name.empty()) << item.typeid_;
        EXPECT_FALSE(item.itemPicTempName.empty()) << item.name << " has no icon";
        EXPECT_GT(item.diejiaNum, 0) << item.name << " fits in no cell";
        // a batch would be sent straight away, past the window
        const bool opensWindow = item.kind == 294 || item.kind == 295 || item.kind == 297 || item.kind == 299;
        EXPECT_FALSE(opensWindow && item.batchUse) << item.name;
    }
    for (const auto& offer : shop2.rows()) has(itemVO, offer.typeId, "item", offer.goodsId);
    for (const auto& order : mount2Table.rows())
        if (order.id) has(itemVO, order.id, "item", order.mountName);  // 0: not there yet
    for (const auto& choice : setting1Table.rows()) has(itemVO, choice.itemId, "item", choice.id);
}

/// A discount is one of the price that everybody knows from the mall; so is what a window asks for missing material.
TEST(Items, CostTheSameGoldEverywhere) {
    constexpr int kGold = 2, kPercent = 100;
    std::map<int, int> prices;
    for (const auto& offer : shop2.rows()) {
        if (offer.currency != kGold) continue;
        // emplace leaves an existing entry alone and returns it, so known is the price seen first:
        // after an offer at 100, one at 120 fails, and later ones are still held to 100.
        const int known = prices.emplace(offer.typeId, offer.price).first->second;
        EXPECT_EQ(offer.price, known) << offer.goodName << " in shop " << offer.shopId;
        EXPECT_TRUE(offer.discount > 0 && offer.discount <= kPercent) << offer.goodName;
    }
    // Needs the prices that the loop above has collected. An item without a gold offer reads as 0,
    // so a row that costs such an item must ask 0 gold; worth counts it as nothing too.
    for (const auto& row : equipShenHua.rows()) EXPECT_EQ(row.gold, prices[row.cost_id]) << row.type_id;
    const auto worth = [&](int item, int count) { return int64_t(prices[item]) * count; };
    for (const auto& offer : shop2.rows()) {
        constexpr int kPack = 205;
        const auto* pack = itemVO[offer.typeId]->kind == kPack ? gift[offer.typeId] : nullptr;
        if (!pack) continue;
        // Only the first four goods are counted. At a price of 200 and a discount of 50 the
        // contents must be worth 100 or more: 100 * 100 against 200 * 50. Multiplying both sides
        // instead of dividing avoids rounding, and int64_t gives the products room.
        const int64_t inside = worth(pack->goods1, pack->num1) + worth(pack->goods2, pack->num2) +
                               worth(pack->goods3, pack->num3) + worth(pack->goods4, pack->num4);
        const bool holdsGear = itemVO[pack->goods1]->type == 1;  // which nobody sells for gold
        EXPECT_TRUE(holdsGear || inside * kPercent >= int64_t(offer.price) * offer.discount)
            << offer.goodName << " is no bargain";
    }
}

TEST(Items, GiftsBoxesAndRecipesHoldThingsThatExist) {
    for (const auto& g : gift.rows())
        for (const int item : {g.goods1, g.goods2, g.goods3, g.goods4, g.goods5, g.goods6, g.goods7, g.goods8, g.goods9,
                               g.goods10, g.goods11, g.goods12})
            has(itemVO, item, "item", g.giftName);
    for (const auto& b : box2.rows()) {
        has(itemVO, b.boxId, "item", b.boxName);
        for (const int item :
             {b.goods1, b.goods2, b.goods3, b.goods4, b.goods5, b.goods6, b.goods7, b.goods8, b.goods9, b.goods10})
            has(itemVO, item, "item", b.boxName);
    }
    std::set<int> made;
    for (const auto& recipe : compose.rows()) {
        EXPECT_TRUE(itemVO[recipe.composeId]) << "recipe " << recipe.id;
        // insert reports false for a thing that an earlier recipe makes already, so the later of
        // the two is the one that fails.
        EXPECT_TRUE(made.insert(recipe.composeId).second) << "two recipes make " << recipe.composeId;
        // Only the first material is required, with its number; the other seven are checked by id
        // alone.
        EXPECT_TRUE(recipe.material1 && recipe.num1 > 0) << "recipe " << recipe.id;
        for (const int item : {recipe.material1, recipe.material2, recipe.material3, recipe.material4, recipe.material5,
                               recipe.material6, recipe.material7, recipe.material8})
            has(itemVO, item, "item", recipe.id);
    }
}

// Three plain stones make a better one; the plain ones are for sale.
TEST(Items, EveryInlayStoneHasAWayToBeHad) {
    for (const auto& row : stone_inlay.rows())
        EXPECT_TRUE(compose4[row.stone_id] || npcExchange[row.stone_id]) << itemVO[row.stone_id]->name;
}

// Each difficulty asks for another one.
TEST(Items, ScrollsOfTheTemplesAreForSale) {
    for (const auto& floor : shendian.rows())
        for (const Reward& scroll : floor.enter_item) EXPECT_TRUE(quickbuyshop2[scroll.id]) << itemVO[scroll.id]->name;
}

// The skill window leads to the forge for both.
TEST(Items, SkillsArePractisedAndPerfectedWithWhatTheForgeMakes) {
    for (int category = 1; category <= 3; ++category)
        for (int number = 1; number <= 7; ++number) {
            // The profound skill has the number of the plain one plus 1000: class 2, skill 3 gives
            // 203 and 1203. The book to look for is upgrate_item on the plain row but learn_item
            // on the profound one.
            const auto *skill = skillVO[category * 100 + number], *profound = skillVO[1000 + category * 100 + number];
            ASSERT_TRUE(skill && profound) << category << number;
            for (const int book : {skill->upgrate_item, profound->learn_item}) {
                const auto* recipe = compose4[book];
                EXPECT_TRUE(recipe && recipe->roleType == category && recipe->show) << itemVO[book]->name;
            }
        }
}

TEST(Items, GearCanBeRaisedAndRecycled) {
    // Serves both equipShenHua and equipTipin, whose rows share these columns; only the name of
    // the top level differs, so the caller passes it in.
    const auto levels = [](const auto& row, int top, std::string_view name) {
        EXPECT_EQ(int(row.num.size()), top) << name;
        EXPECT_EQ(int(row.power.size()), top) << name;
        // A list may be a single 0 instead of one figure for each level; a list of another length
        // fails.
        for (const auto* list : {&row.attack, &row.magic, &row.daoshu, &row.defense, &row.mofang})
            EXPECT_TRUE(*list == std::vector{0} || int(list->size()) == top) << name;
        EXPECT_TRUE(std::is_sorted(row.power.begin(), row.power.end())) << name;
        // Since power is sorted, comparing its first entry is enough to show that every level
        // beats the plain item.
        EXPECT_GT(row.power[0], itemVO[row.type_id]->combatPower) << name;
        has(itemVO, row.cost_id, "item", name);
    };
    for (const auto& item : itemVO.rows()) {
        if (item.kind < 101 || item.kind > 110) continue;
        EXPECT_TRUE(equipRecycle[item.typeid_]) << item.name << " cannot be recycled";
        if (!item.gradeNeed) continue;
        const auto* divine = equipShenHua[item.typeid_];
        const auto* better = equipTipin[item.typeid_];
        // Both rows are read through their pointers below, so a missing one ends the whole test
        // here, before the rows of equipRecycle get their turn.
        ASSERT_TRUE(divine && better) << item.name << " cannot grow";
        levels(*divine, divine->shenhua_level, item.name);
        levels(*better, better->tipin_level, item.name);
    }
    for (const auto& row : equipRecycle.rows()) {
        has(itemVO, row.typeID, "item", row.typeID);
        EXPECT_GT(row.exp, 0) << row.typeID;
        if (row.reward) has(itemVO, int(row.reward[0].integer()), "item", row.typeID);
    }
    for (const auto& row : baoshi.rows()) has(itemVO, row.type_id, "item", row.type_id);
}

// Whoever wears the next step of the same thing is never weaker for it.
TEST(Items, LaddersRise) {
    // The inner map sorts pieces by step, whatever their order in itemVO. A grade weighs 1000:
    // gradeNeed 2 with level 70 and levelNeed 80 is step 2080 and follows all of grade 1, as long
    // as levels stay below 1000. Pieces that share slot, class, fineness and step share one entry,
    // which keeps the row read last.
    std::map<std::tuple<int, int, bool>, std::map<int, const itemVORow*>> ladders;  // slot, class, finer pieces
    for (const auto& item : itemVO.rows())
        if (item.type == 1 && item.combatPower)
            ladders[{item.kind, item.category_limit, item.kind <= 110 && item.typeid_ % 1000 > 100}]
                   [item.gradeNeed * 1000 + std::max(item.level, item.levelNeed)] = &item;
    for (const auto& [slot, steps] : ladders) {
        const itemVORow* last = nullptr;
        for (const auto& [step, item] : steps) {
            // Equal power fails here, unlike in a table that only may not fall. The message may
            // read last because it is put together only on failure, and the first piece, where
            // last is null, cannot fail.
            EXPECT_TRUE(!last || item->combatPower > last->combatPower) << item->name << " after " << last->name;
            last = item;
        }
    }
}

TEST(Items, SpecialGearLeadsFromStepToStep) {
    // Checks one link of a chain. A next step of 0 ends the chain and passes; otherwise the next
    // piece needs a row in the same table, so that the chain can go on from there, and strictly
    // more power. The assertion leaves only this lambda, so the caller's loop continues.
    const auto leads = [](const auto& table, int from, int to) {
        if (!to) return;
        has(table, to, "next step", from);
        ASSERT_TRUE(itemVO[from] && itemVO[to]) << from;
        EXPECT_GT(itemVO[to]->combatPower, itemVO[from]->combatPower) << itemVO[to]->name;
    };
    for (const auto& row : equipExchange.rows()) leads(equipExchange, row.item_id, row.exchange_item_id);
    for (const auto& row : equip_fursuit.rows()) leads(equip_fursuit, row.type_id, row.next_grade);
    for (const auto& row : moyinVO.rows()) {
        leads(moyinVO, row.type_id, row.next_grade);
        has(moyin_attr, row.type_id, "attributes", row.type_id);
    }
    for (const auto& row : fengling.rows()) {
        leads(fengling, row.item_id, row.upitem);
        EXPECT_TRUE(fengling_item[row.item_id]) << row.item_name;
        // Level 0 has its own entry, so a level_max of 10 needs 11 figures, whereas the lists of
        // raised gear above have exactly as many as their top level.
        for (const auto* list : {&row.exp, &row.attack, &row.defense, &row.sword})  // these begin at level 0
            EXPECT_EQ(int(list->size()), row.level_max + 1) << row.item_name;
    }
    for (const auto& row : fuling_item.rows()) has(itemVO, row.use_item, "item", row.Id);
    for (int category = 1; category <= 3; ++category) {
        // Five for each class, and each of them must exist as an item and have a recipe.
        EXPECT_EQ(equip_shenhun2[category].size(), 5u);
        for (const int soul : equip_shenhun2[category]) EXPECT_TRUE(itemVO[soul] && compose4[soul]) << soul;
    }
    for (const auto& row : equip_fursuit_stone.rows()) {
        // The suit is found by the kind and level of the stone's own item, so that row must be
        // there first.
        ASSERT_TRUE(itemVO[row.type_id]) << row.type_id;
        EXPECT_TRUE(equip_fursuit_suit2(itemVO[row.type_id]->kind, itemVO[row.type_id]->level)) << row.type_id;
    }
    for (const auto& row : stone_inlay.rows()) has(itemVO, row.stone_id, "stone", row.stone_id);
    // The way back from the line above: an item of type 2 and kind 171 to 176 must be listed in
    // stone_inlay, so a new stone needs a row in both tables.
    for (const auto& item : itemVO.rows())
        if (item.kind >= 171 && item.kind <= 176 && item.type == 2) has(stone_inlay, item.typeid_, "price", item.name);
    for (const auto& row : rings.rows()) {
        EXPECT_TRUE(itemVO[row.item_id]) << row.item_name;
        // The id of the placeholder follows from the position: loadPosition 3 asks for item 30000.
        EXPECT_TRUE(itemVO[row.loadPosition * 10000]) << row.item_name << " has no placeholder";
    }
    for (const auto& row : upgradeDrug.rows()) has(itemVO, row.item_id, "item", row.name);
}
