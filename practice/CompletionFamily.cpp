// What there is to do today, and what it brings. Only what can be done here is listed.
#include <algorithm>

#include "gameconfig/activeTaskInfo.h"
#include "gameconfig/activeTaskRewards.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/activityPlay.h"

namespace {

/// The deeds that count for a task, as the world counts them, beside the dungeons of its row.
struct Way {
    int task;
    // Compared letter by letter with the names under which the world counts; several deeds of a
    // task add up.
    std::vector<std::string> deeds;
    int system = 0;  // that has to be open to him
};
const std::vector<Way>& ways() {
    constexpr int kSeals = 10;
    // A task with an empty list is counted by the dungeons of its config row alone.
    static const std::vector<Way> all = {
        {1, {"errand"}},
        {2, {"escort"}},
        {3, {}},
        {4, {}},
        {5, {}},
        {6, {}},
        {7, {}},
        {14, {}},
        {15, {"personal boss"}},
        {16, {"event 37"}},
        {17, {"chest"}},
        {18, {"event 38"}},
        {19, {"guild boss"}},
        {20, {"event 47"}},
        {21, {"world boss"}},
        {22, {"temple"}},
        {23, {}},
        {24, {"late gods war"}},
        {25, {"red packet"}},
        {26, {}},
        {27, {}},
        {28, {}},
        {29, {"buy 8006"}},
        {30, {"buy 8007"}},
        {31, {"buy 8008"}},
        {32, {"buy 8009"}},
        {33, {"buy 8010"}},
        {34, {"buy 8011"}},
        {35, {"buy 8012"}},
        {36, {"buy 8003"}},
        {37, {"buy 8001"}},
        {38, {"buy 8002"}},
        {39, {"buy 8014"}},
        {40, {"event 49"}},
        {44, {"buy 8017"}, kSeals},
    };
    return all;
}

// Numbers of the tiers fetched today, from 1. The handler below adds a number once, which keeps
// the history at 0 or 1 per tier.
const KeptToday<std::vector<int>> claimed{"active rewards"};

m_completion_info_toc stateOf(World& world, Player& p) {
    // The day of opening is day 1, and the second begins 86400 seconds later.
    const int64_t day = 1 + (unixTime() - world.openedTime()) / 86400;
    m_completion_info_toc state;
    int64_t attainable = 0;
    for (const Way& way : ways()) {
        const auto* task = gameconfig::activeTaskInfo[way.task];
        // The missing row is tested before its fields are read. On a merged world the opening day
        // no longer matters, but level and rebirth still do.
        const bool isHis = task && p.level >= task->min_lv && p.level <= task->max_lv &&
                           (world.isMerged() || day >= task->open_day) && p.account->role.attr.grade >= task->state &&
                           (!way.system || isOpenTo(world, p, way.system));
        if (!isHis) continue;
        // What he could score if he finished the tasks open to him; compared with the first tier
        // below.
        attainable += int64_t(task->total_num) * task->proceeds;
        int64_t done = 0;
        for (const auto& deed : way.deeds) done += world.counted(p, deed, today());
        for (const int map : task->dungeons) done += world.counted(p, "dungeon " + std::to_string(map), today());
        state.completions.push_back({task->id, int(done)});
        // The score stops at the task's total while the list above keeps the true count: five
        // deeds of three, at 10 points each, show 5 and bring 30.
        state.cmpl_score += int(std::min<int64_t>(done, task->total_num)) * task->proceeds;
    }
    // nobody is called to tasks that are too few for the first chest
    if (attainable < gameconfig::activeTiers[0]->proceeds) state.completions.clear();
    for (int tier = 1; tier <= int(gameconfig::activeTiers.size()); ++tier)
        state.fetch_history.push_back(int(std::ranges::count(claimed(p), tier)));
    return state;
}

/// Bosses and temples have many maps.
void countByPlace(World& world, Player& p, const std::string& what) {
    // Both ends of a range belong to it. The new names match no `what` in this table, so a count
    // made here leads to no further one.
    constexpr struct {
        const char *what, *as;
        int firstMap, lastMap;
    } kPlaces[] = {{"boss", "personal boss", 620001, 629999},
                   {"boss", "world boss", 830001, 830999},
                   {"boss", "guild boss", 840001, 840999},
                   {"dungeon", "temple", 520001, 520999}};
    for (const auto& place : kPlaces)
        if (what == place.what && p.map && p.map->id >= place.firstMap && p.map->id <= place.lastMap)
            world.count(p, place.as);
}

}  // namespace

FAMILY(completion) {
    const auto tell = [&world](Player& p) { p.send(stateOf(world, p)); };
    requests.on<m_completion_info_tos>([tell](Player& p, const m_completion_info_tos&) { tell(p); });
    world.onRise.push_back(tell);
    world.onDay.push_back(tell);
    // The place is counted before the test. A plain "boss" is no deed of a task; the finer name
    // counted for it is.
    world.onCount.push_back([&world, tell](Player& p, const std::string& what, int64_t) {
        countByPlace(world, p, what);
        if (std::ranges::any_of(ways(), [&](const Way& way) { return std::ranges::count(way.deeds, what) > 0; }))
            tell(p);
    });
    requests.on<m_completion_reward_tos>([&world, tell](Player& p, const m_completion_reward_tos& m) {
        // The number comes from the client, so its range is checked before it becomes an index.
        const bool isTier = m.reward_id >= 1 && m.reward_id <= int(gameconfig::activeTiers.size());
        const auto* tier = isTier ? gameconfig::activeTiers[size_t(m.reward_id) - 1] : nullptr;
        // The score is worked out anew at this moment, and a tier already in the list is refused
        // like one out of reach.
        if (!tier || std::ranges::count(claimed(p), m.reward_id) || stateOf(world, p).cmpl_score < tier->proceeds)
            return p.send(m_completion_reward_toc{.err_code = Refusal::NothingToFetch});
        claimed(p).push_back(m.reward_id);
        world.give(p, tier->reward1);
        p.send(m_completion_reward_toc{});
        tell(p);
    });
}
