/*
 * Holds the tables by which heroes grow to their shape: levels follow without gaps, what they give
 * and cost does not fall, and the ids they name lead to rows. Most of it works on ladders: a test
 * collects the figures of each step as one inner list, in the order in which the steps are
 * climbed, and hands the whole to rises. Lists of material go to costs instead, which looks at one
 * step alone.
 */
#include <map>
#include <set>

#include "gameconfig/alchemist_attr.h"
#include "gameconfig/alchemist_focus.h"
#include "gameconfig/alchemist_level.h"
#include "gameconfig/blood.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/hunqiHole.h"
#include "gameconfig/hunqiProperty.h"
#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/school.h"
#include "gameconfig/shenshou.h"
#include "gameconfig/shop2.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/talent_attr.h"
#include "gameconfig/talent_point.h"
#include "gameconfig/talent_skill.h"
#include "gameconfig/talent_training.h"
#include "gameconfig/tcSkill.h"
#include "gameconfig/thor.h"
#include "gameconfig/xfire.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

namespace {

/// What each step gives and costs, in the order of the steps: nothing may fall.
void rises(const std::vector<std::vector<int64_t>>& steps, auto who) {
    // Starts at 1 because each step is compared with the one before it; a ladder of one step
    // passes. Equal figures pass too. The steps must all have the same number of figures in the
    // same order, since they are matched by position.
    for (size_t i = 1; i < steps.size(); i++)
        for (size_t k = 0; k < steps[i].size(); k++)
            EXPECT_GE(steps[i][k], steps[i - 1][k]) << who << ", step " << i << ", figure " << k;
}

void costs(const std::vector<IdCount>& items, auto who) {
    EXPECT_FALSE(items.empty()) << who;
    for (const auto& item : items) {
        EXPECT_TRUE(itemVO[item.id]) << who << " costs item " << item.id << ", which has no row";
        EXPECT_GT(item.count, 0) << who;
    }
}

}  // namespace

TEST(Growing, ArtifactsHaveEveryLevel) {
    std::set<int> attributes;
    for (const auto& kind : hunqiVO.rows()) {
        const auto* item = itemVO[kind.type_id];
        ASSERT_TRUE(item) << kind.name;
        EXPECT_EQ(item->name, kind.name);
        EXPECT_TRUE(item->kind >= 142 && item->kind <= 146) << kind.name;
        EXPECT_TRUE(hunqiProperty[kind.attr_type]) << kind.name;
        has(skillVO, kind.skill_id, "skill", kind.name);
        // This works both ways: attributes 23 to 43 need a skill, and the others must not have
        // one.
        EXPECT_EQ(kind.skill_id > 0, kind.attr_type >= 23 && kind.attr_type <= 43) << kind.name;
        EXPECT_TRUE(attributes.insert(kind.attr_type).second) << kind.name << " does what another one does";
        std::vector<std::vector<int64_t>> steps;
        for (int level = 0; level <= kind.max_level; level++) {
            // The key keeps two digits for the level: a type_id of 1440032 at level 17 is looked
            // up as 144003217. A level of 100 would run into the keys of the next type_id.
            const auto* row = hunqi_up[kind.type_id * 100 + level];
            ASSERT_TRUE(row) << kind.name << " has no level " << level;
            steps.push_back({row->attr, row->exp, row->combat_power});
        }
        // The table has to end where max_level says, so raising one without the other fails,
        // either here or in the loop above.
        EXPECT_FALSE(hunqi_up[kind.type_id * 100 + kind.max_level + 1]) << kind.name;
        rises(steps, kind.name);
        constexpr int kSpares = 19, kHarms = 20, kThird = 3333;  // in hundredths of a percent of a blow
        // The last step is the one to look at, because rises has checked that no earlier one is
        // higher. The limit itself is already too much: 3332 passes, 3333 does not.
        if (kind.attr_type == kSpares || kind.attr_type == kHarms) EXPECT_LT(steps.back()[0], kThird) << kind.name;
    }
    // Pins the width of the field: cut to 32 unsigned bits, this figure would read 2243098112.
    EXPECT_EQ(hunqi_up[144003217]->exp, 15128000000) << "more than 32 bits hold";
    for (const auto& hole : hunqiHole.rows()) has(itemVO, hole.needItem1, "item", hole.holeId);
}

TEST(Growing, CollegeBloodlineBeastsAndHammerOnlyRise) {
    for (int type = 601; type <= 604; type++) {
        std::vector<std::vector<int64_t>> steps;
        for (const auto* step : schoolSteps[type]) {
            const auto* item = itemVO[step->id];
            ASSERT_TRUE(item) << step->name;
            // Ten stars make a level: level 3, star 4 is step 2 * 10 + 4 = 24 and must arrive when
            // 23 are collected. So this has to run before push_back, and it catches gaps, repeats
            // and wrong order at once.
            EXPECT_EQ((step->level - 1) * 10 + step->star, int(steps.size()) + 1) << step->name;
            steps.push_back({item->combatPower, item->hp, item->attack, item->defense, step->need_level});
            has(shop2, step->goodsId, "offer", step->name);
        }
        EXPECT_EQ(steps.size(), 150u);
        rises(steps, type);
    }
    std::vector<std::vector<int64_t>> steps;
    for (int level = 0; level <= 31; level++) {
        ASSERT_TRUE(blood[level]);
        steps.push_back({blood[level]->hp1, blood[level]->hp2, blood[level]->hp3, blood[level]->fight_power});
        costs(blood[level]->need_item, blood[level]->name);
    }
    rises(steps, "bloodline");
    // The list is used again for the next ladder; left full, it would have the first beast
    // compared with the last bloodline.
    steps.clear();
    for (int level = 0; level <= 150; level++) {
        const auto* row = shenshouLv[level];
        // Both lookups, by level alone and by type and level, must lead to the same row. The type
        // is also the first figure below, so it may not fall as the level rises.
        ASSERT_TRUE(row && shenshou2(row->type, level) == row) << level;
        steps.push_back(
            {row->type, row->activation, row->item[0].count, row->zhanli, row->gongji, row->fangyu, row->hp1});
        costs(row->item, row->name);
    }
    rises(steps, "beast");
    steps.clear();
    for (int stage = 1; stage <= 20; stage++) {
        ASSERT_TRUE(thor[stage]);
        steps.push_back(
            {thor[stage]->crit, thor[stage]->crit_damage, thor[stage]->neednumber, thor[stage]->combatPower});
        has(itemVO, thor[stage]->needitem, "item", "hammer");
    }
    rises(steps, "hammer");
    steps.clear();
    for (int flame = 1; flame <= 20; flame++) steps.push_back({xfire[flame]->douqi, xfire[flame]->attack});
    rises(steps, "flame");
}

TEST(Growing, TalentsFillTheirTrees) {
    for (int prof = 1; prof <= 3; prof++) {
        std::set<std::pair<int, int>> places;
        for (const auto* talent : talentsOfClass[prof]) {
            places.insert({talent->posX, talent->posY});
            ASSERT_TRUE(talent_attr[talent->id]) << talent->name;
            EXPECT_EQ(talent_attr[talent->id]->name, talent->name);
        }
        // Two talents on the same spot count once in the set, so an overlap fails here just as a
        // missing talent does.
        EXPECT_EQ(places.size(), 27u) << "class " << prof;
    }
    EXPECT_EQ(talent_skill[207]->pic, "107") << "a talent that the warrior has too shows his picture";
    EXPECT_EQ(talent_skill[201]->pic, "201");
    for (const auto& point : talent_point.rows()) costs(point.item_num, point.id);
    for (const auto& training : talent_training.rows()) {
        costs(training.rewards, training.name);
        EXPECT_EQ(training.rewards.size(), training.hours.size()) << training.name;
    }
}

TEST(Growing, CompanionsAndGiftsOfHeavenName) {
    for (const auto& companion : zhanshen_shuxing.rows()) {
        has(monsterVO, companion.monsterId, "monster", companion.name);
        has(buffVO, companion.buff, "buff", companion.name);
        has(itemVO, companion.item, "item", companion.name);
        EXPECT_EQ(companion.equip.size(), 10u) << companion.name;
        for (const int item : companion.equip) has(itemVO, item, "item", companion.name);
        for (const int skill : companion.skill_show) has(skillVO, skill, "skill", companion.name);
    }
    // The buffs are kept as text. std::stoi throws when it can read no number, for instance from
    // empty text, and that ends the test instead of reporting one gift.
    for (const auto& gift : tcSkill.rows())
        for (const auto buff : {gift.shjbuff, gift.gjbuff})
            has(buffVO, std::stoi(std::string(buff)), "buff", gift.name);
}

TEST(Growing, AlchemistsRollWhatTheirSpecialisationTakes) {
    // Gives the count of the first entry for the group, or 0 if there is none, so a listed 0 and a
    // missing entry mean the same.
    const auto limit = [](const alchemist_attrRow& attr, int group) -> int64_t {
        for (const auto& [id, count] : attr.limit0)
            if (id == group) return count;
        return 0;
    };
    for (const auto& focus : alchemist_focus.rows())
        for (const auto& attr : alchemist_attr.rows()) {
            // An attribute in arr_type needs a limit above 0 for this focus, and one that is not
            // there must have none. An attribute with id 0 counts as not rolled, even if arr_type
            // holds a 0.
            const bool rolls = attr.id && std::ranges::find(focus.arr_type, attr.id) != focus.arr_type.end();
            EXPECT_EQ(limit(attr, focus.id) > 0, rolls) << attr.attr_name << " on " << focus.name;
            has(skillVO, attr.skill_id, "skill", attr.attr_name);
        }
    for (int tier = 0; tier <= 10; tier++) {
        ASSERT_TRUE(alchemist_level[tier]);
        costs(alchemist_level[tier]->cost_num, tier);
    }
}
