/*
 * Checks the gameconfig tables behind special offers, such as opening days, merges, festivals,
 * shops and wheels, against each other and against fixed counts. The tests read the tables as they
 * are and share no state, so their order does not matter. Two helpers carry the repeated rules:
 * fits compares the reward lists of the three classes, and rise walks a column that has to grow
 * from row to row. An EXPECT reports and goes on, while an ASSERT ends its test where the next
 * step would follow a null pointer or use an empty or wrongly sized list.
 */
#include <algorithm>
#include <map>
#include <set>

#include "gameconfig/baifu_choujiang.h"
#include "gameconfig/baifu_danri.h"
#include "gameconfig/baifu_denglu.h"
#include "gameconfig/baifu_ji_zi.h"
#include "gameconfig/baifu_nobility.h"
#include "gameconfig/baifu_recharge_rank.h"
#include "gameconfig/competition.h"
#include "gameconfig/compose.h"
#include "gameconfig/consume_activity.h"
#include "gameconfig/everyRecharge.h"
#include "gameconfig/gift.h"
#include "gameconfig/growth_fund.h"
#include "gameconfig/hefu_danri.h"
#include "gameconfig/hefu_tanbao.h"
#include "gameconfig/hefu_xiaofeisongli.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jieri_choujiang.h"
#include "gameconfig/jieri_danri.h"
#include "gameconfig/jieri_danri_consume.h"
#include "gameconfig/jieri_denglu.h"
#include "gameconfig/jieri_jinjie.h"
#include "gameconfig/jieri_tanbao.h"
#include "gameconfig/jieri_turn.h"
#include "gameconfig/jieri_xiaofei.h"
#include "gameconfig/jieri_xiaofei_rank.h"
#include "gameconfig/jieri_xiaofeisongli.h"
#include "gameconfig/levelGifBag.h"
#include "gameconfig/mergeServerGiftVO.h"
#include "gameconfig/mergeServerSale.h"
#include "gameconfig/offline.h"
#include "gameconfig/onlineReward.h"
#include "gameconfig/openServerActivity.h"
#include "gameconfig/openServerGiftVO.h"
#include "gameconfig/payRebate.h"
#include "gameconfig/shop2.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

namespace {

using Rewards = std::vector<Reward>;

/// What a class gets is for that class, or for all.
void fits(const Rewards& warrior, const Rewards& mage, const Rewards& taoist, auto who) {
    // Classes are counted from 1 in the order of the parameters, warrior, mage, taoist, to match
    // category_limit. A swapped argument would therefore report right rewards as wrong.
    int category = 0;
    for (const auto* rewards : {&warrior, &mage, &taoist}) {
        ++category;
        for (const Reward& reward : *rewards) {
            // The row is dereferenced at once, so every id in these lists must be in itemVO. A
            // limit of 0 lets all classes use the item: in the mage's list, limits 0 and 2 pass
            // and 1 fails.
            const int limit = itemVO[reward.id]->category_limit;
            EXPECT_TRUE(!limit || limit == category) << who << " gives class " << category << " item " << reward.id;
        }
    }
    // The items may differ between classes, but not how many entries each class gets.
    EXPECT_TRUE(warrior.size() == mage.size() && mage.size() == taoist.size()) << who;
}

/// Whoever pays or plays more reaches another tier.
void rise(const auto& rows, auto column, const char* what) {
    // Starting at 0 makes the first tier positive as well, and lets the last check notice a table
    // without rows. Tiers 100, 300, 300 fail at the third, because an equal value counts as no
    // rise.
    int64_t before = 0;
    for (const auto& row : rows) {
        // Whole tables yield rows and grouped lookups may yield pointers to rows; this lets one
        // loop read both. The explicit return type keeps it a reference, so no row is copied.
        const auto& tier = [&]() -> const auto& {
            if constexpr (std::is_pointer_v<std::remove_cvref_t<decltype(row)>>) return *row;
            else return row;
        }
        ();
        EXPECT_GT(tier.*column, before) << what;
        before = tier.*column;
    }
    EXPECT_GT(before, 0) << what << " has no tiers";
}

}  // namespace

// Windows find an entry's place among those of the day by its id.
TEST(Offers, EveryOpeningDayHasItsEntriesInOrder) {
    // A set keeps the ids sorted, which the check for gaps below relies on, and refuses an id that
    // comes twice for the same kind and day.
    std::map<std::pair<int, int>, std::set<int>> days;  // kind and day → ids
    std::map<int, std::pair<int, int>> spans;
    for (const auto& row : openServerActivity.rows()) {
        if (!row.type) continue;  // it says which version holds when
        EXPECT_TRUE(row.startDay >= 1 && row.startDay <= row.endDay && row.endDay <= 7) << row.name;
        // An entry counts for every day that it covers, both ends included: one from day 2 to 4 is
        // put into three sets.
        for (int day = row.startDay; day <= row.endDay; ++day)
            EXPECT_TRUE(days[std::pair(row.type, day)].insert(row.id).second) << row.name;
        // emplace changes nothing if the kind is already there, so the references lead to the
        // stored span, which is then widened. Rows for days 1 to 3 and 5 to 7 give the span 1 to
        // 7, and the empty day 4 is found below.
        auto& [first, last] = spans.emplace(row.type, std::pair(row.startDay, row.endDay)).first->second;
        first = std::min(first, row.startDay), last = std::max(last, row.endDay);
        fits(row.categoryReward1, row.categoryReward2, row.categoryReward3, row.name);
    }
    for (const auto& [type, span] : spans)
        for (int day = span.first; day <= span.second; ++day) {
            const auto& ids = days[{type, day}];
            // Has to stop the test, since the first and last id of an empty set must not be read.
            ASSERT_FALSE(ids.empty()) << "kind " << type << " has nothing on day " << day;
            // Ids of one day have to be consecutive. 12, 13, 14 give 14 - 12 + 1 = 3, the size of
            // the set; 12 and 14 also give 3, but there are two of them.
            EXPECT_EQ(*ids.rbegin() - *ids.begin() + 1, int(ids.size())) << "kind " << type << ", day " << day;
        }
}

TEST(Offers, TiersRise) {
    rise(baifu_danri.rows(), &baifu_danriRow::gold, "a day's recharge among a hundred servers");
    rise(hefu_danri.rows(), &hefu_danriRow::gold, "recharge after a merge");
    rise(hefu_tanbao.rows(), &hefu_tanbaoRow::tanbao_cishu, "hunts after a merge");
    rise(hefu_xiaofeisongli.rows(), &hefu_xiaofeisongliRow::target, "spending after a merge");
    rise(jieri_danri2[6], &jieri_danriRow::gold, "a festival day's recharge");
    rise(jieri_danri_consume.rows(), &jieri_danri_consumeRow::gold, "a festival day's spending");
    rise(jieri_xiaofei.rows(), &jieri_xiaofeiRow::cost, "spending for a class");
    rise(jieri_xiaofeisongli.rows(), &jieri_xiaofeisongliRow::target, "a festival's spending");
    rise(jieri_tanbao.rows(), &jieri_tanbaoRow::tanbao_cishu, "a festival's hunts");
    rise(onlineReward.rows(), &onlineRewardRow::onlineMinute, "minutes online");
    // The order of conditions is required for these four types; other types in the table are not
    // held to it here.
    for (const int type : {1, 3, 4, 7}) rise(competition[type], &competitionRow::condition, "competition");
    for (int day = 1; day <= 7; ++day) {
        rise(consume_activity[day], &consume_activityRow::need_consume_gold, "a day's spending");
        // Each title amount needs a row on each of the seven days, so a new amount takes seven
        // rows.
        for (const int gold : everyRecharge_title) EXPECT_TRUE(everyRecharge_week_info(day, gold)) << day;
    }
}

TEST(Offers, ClassRewardsFitTheirClass) {
    for (const auto& row : payRebate.rows()) {
        fits(row.warriorReward, row.magicianReward, row.taoismReward, row.serial);
        // The common rewards are shown together with those of one class. The warrior's list can
        // stand for all three because fits has just compared their lengths: 2 common and 3 of the
        // class need 5 tags, or none at all.
        const size_t shown = row.reward.size() + row.warriorReward.size();
        EXPECT_TRUE(row.itemDescPic.empty() || row.itemDescPic.size() == shown) << row.serial << ": a tag for each";
    }
    for (const auto& row : competition.rows())
        fits(row.categoryreward1, row.categoryreward2, row.categoryreward3, row.name);
    for (const auto& row : jieri_xiaofei.rows())
        fits(row.categoryReward1, row.categoryReward2, row.categoryReward3, row.displayname);
    for (const auto& row : levelGifBag.rows()) {
        fits(row.zs_reward, row.fs_reward, row.ds_reward, row.level);
        // Looks at the first warrior item alone. at() throws on an empty list, so the row must
        // give the warrior something.
        EXPECT_LE(itemVO[row.zs_reward.at(0).id]->levelNeed, row.level) << "a gift to be worn at once";
    }
    constexpr int kMerged = 3, kAlone = 13;  // what the lord of the castle chooses from
    for (const auto& [group, pieces] : {std::pair(kMerged, 10), std::pair(kAlone, 8)}) {
        // Each group holds all pieces of one class, then the next class: 30 packs for the first
        // group, 24 for the second. With another size the division below would assign wrong
        // classes.
        ASSERT_EQ(mergeServerGiftVO_type[group].size(), size_t(pieces) * 3);
        int place = 0;
        // With 10 pieces, places 0 to 9 belong to class 1, 10 to 19 to class 2 and 20 to 29 to
        // class 3. Unlike in fits, a limit of 0 does not pass here.
        for (const auto* pack : mergeServerGiftVO_type[group])
            EXPECT_EQ(itemVO[pack->categoryReward1.at(0).id]->category_limit, place++ / pieces + 1) << pack->giftId;
    }
}

TEST(Offers, GiftsThatTheyNameExist) {
    for (const auto& row : baifu_danri.rows()) has(gift, row.reward_id, "gift", row.activity);
    for (const auto& row : baifu_denglu.rows()) has(gift, row.reward_id, "gift", "login");
    for (const auto& row : baifu_nobility.rows()) has(gift, row.reward_id, "gift", "siege");
    for (const auto& row : baifu_recharge_rank.rows()) has(gift, row.reward_id, "gift", row.rank);
    // Here the row names a recipe by typeId instead of a gift, so it is looked up in compose4.
    for (const auto& row : baifu_ji_zi.rows()) EXPECT_TRUE(compose4[row.typeId]) << row.text;
    for (const auto& row : hefu_danri.rows()) has(gift, row.reward_id, "gift", row.activity);
    for (const auto& row : hefu_tanbao.rows()) has(gift, row.reward_id, "gift", row.id);
    for (const auto& row : jieri_denglu.rows()) has(gift, row.reward_id, "gift", "festival login");
    for (const auto& row : jieri_danri_consume.rows()) has(gift, row.reward_id, "gift", row.activity);
    for (const auto& row : jieri_xiaofei_rank.rows()) has(gift, row.reward_id, "gift", row.id);
}

TEST(Offers, CostWhatTheShopTakes) {
    // All three goods of a pack are held to the same nowPrice, so a change in the shop has to be
    // repeated here.
    for (const auto& pack : openServerGiftVO.rows())
        for (const int goods : {pack.goodsId1, pack.goodsId2, pack.goodsId3}) {
            const auto* offer = shop3[goods];
            ASSERT_TRUE(offer) << pack.typeName << " sells " << goods;
            // discount is the percentage still to be paid: a price of 500 at 80 gives 400.
            EXPECT_EQ(offer->price * offer->discount / 100, pack.nowPrice) << pack.typeName;
        }
}

TEST(Offers, WheelsAndPlansAreComplete) {
    for (int slot = 1; slot <= 12; ++slot) EXPECT_TRUE(baifu_choujiang[slot] && jieri_choujiang[slot]) << slot;
    for (int slot = 1; slot <= 10; ++slot) EXPECT_TRUE(jieri_turn[slot]) << slot;
    // 12 + 12 + 10 = 34. Together with the lookups above, this leaves no room for a row beyond the
    // last slot.
    EXPECT_EQ(baifu_choujiang.rows().size() + jieri_choujiang.rows().size() + jieri_turn.rows().size(), 34u);
    // The advance offer page looks up the same index by position and order and takes orders 1 to
    // 14, so a hole here would leave it without an offer.
    for (const int part : {124, 123, 125, 140, 169, 170, 171})
        for (int stage = 1; stage <= 14; ++stage) EXPECT_TRUE(jieri_jinjie2(part, stage)) << part << " " << stage;
    for (int day = 1; day <= 4; ++day)
        for (const int card : {1, 2, 3}) EXPECT_EQ(mergeServerSale2(day, card).size(), 3u) << day;
    // The next grade that a row must begin with. Bands have to join without gap or overlap: after
    // 0 to 9 the next row begins at 10.
    int grade = 0;
    for (const auto& row : offline.rows()) {
        EXPECT_EQ(row.grade_min, grade) << row.id;
        grade = row.grade_max + 1;
    }
    // One past the last band, so the bands end exactly at grade 100.
    EXPECT_EQ(grade, 101);
    std::map<int, int> returned;
    for (const auto& row : growth_fund.rows()) returned[row.type] += row.return_gold;
    // Comparing whole maps also fails if a third type turns up, not just if a sum is off.
    EXPECT_EQ(returned, (std::map<int, int>{{1, 24000}, {2, 68000}}));
}
