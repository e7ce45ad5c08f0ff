/*
 * Checks the event tables against each other and against the maps, monsters, npcs and items they
 * name. Some tests follow ids and time spans, one makes sure that plans by server day neither
 * overlap nor leave a gap, and one walks rows in the order the tables give them and demands that
 * strength and reward do not fall. For that, toughness turns a monster id into one figure and
 * Climb remembers the last figure under a name, so reordering rows changes what is compared.
 */
#include <map>
#include <set>

#include "gameconfig/achievement.h"
#include "gameconfig/activity.h"
#include "gameconfig/activityplay.h"
#include "gameconfig/answer.h"
#include "gameconfig/hallOfFameVO.h"
#include "gameconfig/invade.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/monsterWave.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/rune_tower.h"
#include "gameconfig/shendian.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/config/Places.h"
#include "gamecore/config/auto/Checks.h"

using namespace gameconfig;

namespace {

/// Whoever stands in an instance exists, and his map has room for him.
void stands(const Place& at) {
    const auto* map = mapClientVO[at.map];
    // ASSERT_TRUE leaves only this helper, so the caller's loop goes on with the next place. It
    // comes first because the lines below read the map's row.
    ASSERT_TRUE(map) << "monster " << at.monster << " stands on map " << at.map << ", which has no row";
    has(monsterVO, at.monster, "monster", map->mapName);
    // The outermost cells do not count as inside: with 50 columns, x may be 1 to 48. A map whose
    // cols is 0 skips this test.
    const bool inside = at.x > 0 && at.y > 0 && at.x < map->cols - 1 && at.y < map->rows - 1;
    EXPECT_TRUE(inside || !map->cols) << at.monster << " stands outside " << map->mapName;
}

/// On every day of a server, and on a merged one, exactly one of these holds.
void holdsOnce(const std::vector<ServerDays>& days, auto who) {
    const auto count = [&](int day, bool isMerged) {
        return std::count_if(days.begin(), days.end(), [&](auto& d) { return d.holds(day, isMerged); });
    };
    // No match is a hole, two are an overlap, and both fail. Only these days are tried, so a plan
    // that changes on other days needs them added here.
    for (const int day : {1, 2, 3, 4, 6, 7, 8, 12, 13, 18, 19, 24, 25, 30, 31, 100, 101, 300, 301, 5000})
        EXPECT_EQ(count(day, false), 1) << who << ", day " << day;
    EXPECT_EQ(count(40, true), 1) << who << " on merged servers";
}

// Worked out as a double, so that large figures do not overflow. A monster without a row gives 0,
// which Climb reports once something tougher came before it.
double toughness(int monster) {
    const auto* row = monsterVO[monster];
    return row ? double(row->hp) * row->maxAttack : 0;
}

/// Nothing is easier, and no reward smaller, than what came before it.
struct Climb {
    const char* what;
    std::map<std::string, double> before;
    void step(const std::string& name, double value, int at) {
        // The first value of a name is compared with 0, and equal values pass. The mark moves even
        // after a failure: 5, 3, 4 is reported once, at 3.
        EXPECT_GE(value, before[name]) << what << ", " << name << " of " << at;
        before[name] = value;
    }
};

}  // namespace

TEST(Events, WhoStandsInAnInstance) {
    for (const Place& at : instancePlaces()) stands(at);
}

TEST(Events, TheDayOfActivities) {
    for (const auto& row : activity.rows()) {
        // An endTime of 0 means the end of the day: a start at 79200 then needs a duration of
        // 86400 - 79200 = 7200 seconds.
        const int end = row.endTime ? int(row.endTime) : 86400;
        EXPECT_GT(end, row.startTime) << row.actName;
        EXPECT_EQ(row.duration, end - row.startTime) << row.actName;
        EXPECT_TRUE(row.actType != 2 || row.duration == 86400) << row.actName;
        has(npcBaseVo, row.npcId, "npc", row.actName);
        const auto* npc = npcBaseVo[row.npcId];
        EXPECT_TRUE(!npc || npc->mapid == row.npcMapId) << row.actName;
        for (const int item : row.rewardsId) has(itemVO, item, "item", row.actName);
    }
    for (const auto& row : activityplay.rows()) {
        has(npcBaseVo, row.npcId, "npc", row.actName);
        has(mapClientVO, row.actMapId, "map", row.actName);
        const auto* rules = mapServerVO[row.actMapId];
        EXPECT_TRUE(!rules || row.level >= rules->enter_level) << row.actName << " calls who is not let in";
        for (const int item : row.rewardsId) has(itemVO, item, "item", row.actName);
    }
}

TEST(Events, PlansOfDaysLeaveNoHole) {
    std::map<int, std::vector<ServerDays>> bosses, invasions;
    for (const auto& row : worldBoss.rows()) bosses[row.npcActionType].push_back(row.opendays);
    for (const auto& row : invade.rows()) invasions[row.map_id].push_back(row.opendays);
    // A map without rows forms no group and would slip past holdsOnce, so the number of maps is
    // pinned here.
    EXPECT_EQ(invasions.size(), 8u);
    for (const auto* plans : {&bosses, &invasions})
        for (const auto& [who, days] : *plans) holdsOnce(days, who);
}

TEST(Events, EveryStepIsHarderAndPaysMore) {
    Climb tower{"tower", {}}, fame{"hall of fame", {}}, waves{"waves", {}};
    for (const auto& floor : rune_tower.rows()) {
        EXPECT_EQ(rune_tower2(floor.type, floor.towerlevel), &floor);
        tower.step("attack", floor.recommended_attack, floor.serial);
        tower.step("power", floor.combatpower, floor.serial);
        tower.step("reward", double(floor.reward.at(0).count), floor.serial);
        tower.step("guard", toughness(floor.monster[0]), floor.serial);
    }
    for (const auto* stage : hallOfFameVO2) {
        fame.step("level", stage->level, stage->id);
        fame.step("attack", stage->force[1], stage->id);
        for (const int category : {1, 2, 3})
            fame.step("boss " + std::to_string(category), toughness(stage->mid[category]), stage->id);
    }
    std::map<int, Climb> temples;
    for (const auto& section : shendian.rows()) {
        // Each hard_lv climbs by itself, so a harder one may start below the end of an easier one.
        // try_emplace returns the Climb that is already there, if there is one.
        Climb& climb = temples.try_emplace(section.hard_lv, Climb{"temples", {}}).first->second;
        climb.step("experience", section.reward_exp, section.map);
        climb.step("god", toughness(section.monster1.at(0)), section.map);
    }
    for (const auto& wave : monsterWave.rows())
        if (wave.wave_num == 1) waves.step("first", toughness(wave.monsters.at(0)), wave.serial);
    Climb steps{"achievements", {}};
    for (const auto& step : achievement.rows()) steps.step(std::to_string(step.classifyID), step.rewardSilver, step.id);
}

TEST(Events, Questions) {
    std::set<std::string_view> asked;
    for (const auto& row : answer.rows()) {
        EXPECT_TRUE(asked.insert(row.describe).second) << row.describe;
        const std::string_view choices[] = {row.selection_1, row.selection_2, row.selection_3, row.selection_4};
        // right_answer counts from 1, so 3 means choices[2]; the range is asserted before it
        // serves as an index.
        ASSERT_TRUE(row.right_answer >= 1 && row.right_answer <= 4) << row.describe;
        EXPECT_FALSE(choices[row.right_answer - 1].empty()) << row.describe;
        EXPECT_EQ(std::set(choices, choices + 3).size(), 3u) << row.describe;
    }
}
