/*
 * Holds the contest and children tables against each other, so that what one says agrees with the
 * rest: times and days, shown prizes and paid ones, ranges without gaps, and ids that have their
 * rows. It reads the generated tables and writes nothing. Bands carries the end of one range to
 * the start of the next, so those checks depend on the order in which the rows are met.
 */
#include <algorithm>
#include <map>

#include "gameconfig/activity.h"
#include "gameconfig/activityplay.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/children_equip_lv.h"
#include "gameconfig/children_equip_recycle.h"
#include "gameconfig/children_level.h"
#include "gameconfig/children_quality.h"
#include "gameconfig/children_upgrade_talent.h"
#include "gameconfig/cross1V1Reward.h"
#include "gameconfig/crossEtc.h"
#include "gameconfig/cross_familylol.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/cross_familylol_gradename.h"
#include "gameconfig/cross_familylol_rankreward.h"
#include "gameconfig/cross_fighting_reward.h"
#include "gameconfig/cross_gvg_reward.h"
#include "gameconfig/cross_magic.h"
#include "gameconfig/cross_rankmatch_dan.h"
#include "gameconfig/cross_rankmatch_reward.h"
#include "gameconfig/cross_yabiao_reward.h"
#include "gameconfig/csfamilyboss.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

namespace {

using Days = std::vector<int32_t>;

/// No days named: every day.
Days week(Days days) { return days.empty() || days[0] == 0 ? Days{1, 2, 3, 4, 5, 6, 7} : days; }

/// Each band begins where the one before it ended.
struct Bands {
    // Start it with the first number to be covered: from 1, the band 1 to 3 leaves 4, where the
    // next must begin. It goes on from the given end even after a mismatch, so one gap is not
    // reported again for each later band.
    int next;
    void band(int from, int to, auto who) {
        EXPECT_EQ(from, next) << who;
        EXPECT_GE(to, from) << who;
        next = to + 1;
    }
};

}  // namespace

// Three tables tell when a contest runs: rules, main screen and calendar.
TEST(Contests, RunWhenTheScheduleSays) {
    std::map<int, Days> days;  // an activity can have several rows there, one for each of its days
    for (const auto& plan : crossEtc.rows()) {
        constexpr int kTournament = 3, kLottery = 9;
        if (plan.cross_id == kLottery) continue;
        // A plan with cross_id 3 is checked against activity 41 instead of its own actId.
        const int id = plan.cross_id == kTournament ? 41 : plan.actId;
        const auto* shown = activity[id];
        ASSERT_TRUE(shown) << plan.actName;
        EXPECT_EQ(shown->startTime, plan.startTime) << plan.actName;
        EXPECT_EQ(shown->endTime, plan.endTime) << plan.actName;
        days[id].insert(days[id].end(), plan.week_end.begin(), plan.week_end.end());
    }
    // Replaces whatever the schedule gave for activity 35, which has to open on day 1.
    days[35] = {1};
    for (auto& [id, planned] : days) {
        const auto* shown = activity[id];
        // The days of one activity can come from several rows in any order. openDay is not sorted
        // and must ascend already; an empty list or a leading 0 there stands for 1 to 7.
        std::ranges::sort(planned);
        EXPECT_EQ(week(shown->openDay), planned) << shown->actName;
        // Matches by name, level, days and times; the id takes no part.
        const auto isTwin = [&](const auto& card) {
            return card.actName == shown->actName && card.level == shown->level && card.openDay == shown->openDay &&
                   card.startTime == shown->startTime && card.endTime == shown->endTime;
        };
        EXPECT_TRUE(std::ranges::any_of(activityplay.rows(), isTwin)) << shown->actName << " " << id;
    }
    const auto* call = activity[40];  // calls to the guild boss at any of his times
    for (const int id : {72, 73, 74})
        EXPECT_TRUE(call->startTime <= activity[id]->startTime && activity[id]->endTime <= call->endTime) << id;
}

TEST(Contests, PayWhatTheCalendarShows) {
    // Goes one way: each item the activity shows must be in some prize row, but a prize that is
    // not shown passes. The column comes as a member pointer, since its name differs between the
    // tables.
    const auto check = [](int id, const auto& prizes, auto rewards) {
        for (const int item : activity[id]->rewardsId)
            EXPECT_TRUE(std::ranges::any_of(
                prizes.rows(),
                [&](const auto& row) { return std::ranges::count(row.*rewards, item, &Reward::id) > 0; }))
                << activity[id]->actName << " never pays " << item;
    };
    check(41, cross1V1Reward, &cross1V1RewardRow::reward);
    check(57, cross_fighting_reward, &cross_fighting_rewardRow::rewards);
    check(70, cross_gvg_reward, &cross_gvg_rewardRow::rewards);
    check(76, cross_familylol_rankreward, &cross_familylol_rankrewardRow::reward);
    check(79, cross_yabiao_reward, &cross_yabiao_rewardRow::reward_list);
}

TEST(Contests, RanksLeaveNoHole) {
    // Sum of need_star so far: needs of 3 and 4 ask for a have_star of 0, 3 and then 7.
    int stars = 0;
    for (const auto& step : cross_rankmatch_dan.rows()) {
        EXPECT_EQ(step.have_star, stars) << step.dan_name;
        EXPECT_TRUE(cross_rankmatch_reward(1, step.dan)) << step.dan_name;
        stars += step.need_star;
    }
    Bands grades{1};
    for (const auto& grade : cross_familylol_gradename.rows())
        grades.band(grade.rank_start, grade.rank_end, grade.grade_name);
    // The two lists are ranked apart, so each starts at 1 again.
    for (const auto* list : {&corssfamilylolreward1, &corssfamilylolreward2}) {
        Bands places{1};
        for (const auto* row : *list) places.band(row->rank_start, row->rank_end, row->id);
    }
    for (const int camp : {1, 2, 3, 4}) {
        Bands places{1};
        // Here the end is the first rank outside, hence the minus one: 1 to 4 covers 1 to 3 and
        // leaves 4. The last row of each camp has to end at 10000.
        for (const auto* row : cross_yabiao_reward2[camp])
            places.band(row->rank_val_start, row->rank_val_end - 1, row->id);
        EXPECT_EQ(places.next, 10000) << camp;
    }
}

TEST(Contests, WhomTheirWindowsName) {
    for (const auto& lord : csfamilyboss.rows()) has(monsterVO, lord.monsterid, "monster", "the tomb");
    for (const int boss : cross_magic[2]->boss_list) has(monsterVO, boss, "monster", "the guild boss");
    has(monsterVO, cross_familylol[1]->bossid, "monster", "the guild war");
    for (const auto& camp : cross_familylol_camp.rows())
        for (const int buff : {camp.car_buffid, camp.soldier_buffid}) has(buffVO, buff, "buff", camp.camp);
}

TEST(Children, GrowWithoutAHole) {
    // The exp must rise strictly, and the first has to be above 0.
    int64_t before = 0;
    for (const auto& level : children_level.rows()) {
        EXPECT_GT(level.exp, before) << level.id;
        before = level.exp;
    }
    EXPECT_EQ(children_level.rows().size(), 300u);
    // Ranks join from 1001 on, and within each one the births do the same from talent_min. Both
    // keep the end plus one, so equal next values mean that the births reach exactly to
    // talent_max.
    Bands ranks{1001};
    for (const auto& rank : children_quality.rows()) {
        ranks.band(rank.talent_min, rank.talent_max, rank.name);
        Bands births{rank.talent_min};
        for (const auto& step : rank.talent_pro.list)
            births.band(int(step[0].integer()), int(step[1].integer()), rank.name);
        EXPECT_EQ(births.next, ranks.next) << rank.name;
        const auto* lesson = children_upgrade_talent[rank.quality_lv];
        EXPECT_TRUE(lesson && lesson->talent_min == rank.talent_min && lesson->talent_max == rank.talent_max);
    }
    for (const auto& piece : children_equip_lv.rows()) {
        has(itemVO, piece.item_id, "item", piece.item_name);
        // A piece without a next one has upitem 0, which passes.
        has(children_equip_lv, piece.upitem, "next piece", piece.item_name);
        has(children_equip_recycle, piece.item_id, "way to take it apart, of", piece.item_name);
        for (const auto* steps : {&piece.exp, &piece.children_hp, &piece.children_attack, &piece.sword}) {
            // One value more than level_max: 10 needs 11. Equal neighbours pass the check for
            // order.
            EXPECT_EQ(steps->size(), size_t(piece.level_max) + 1) << piece.item_name;
            EXPECT_TRUE(std::ranges::is_sorted(*steps)) << piece.item_name;
        }
    }
}
