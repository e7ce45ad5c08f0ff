// The map where bosses are summoned: three are there when the event begins, each player may call one more.
#include <algorithm>
#include <ctime>

#include "gameconfig/jjBoss.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/dungeon.h"
#include "proto/system.h"
#include "proto/temple.h"

namespace {

// Runs a timed map of bosses: the event hook clears the map and places the opening bosses, and a
// player's request can add another. Both take their bosses from the row that today() picks and go
// through place(), which records the beast in the shared `summons`, beside the number of calls by
// player. tellBosses() turns that record into the list sent to the map when somebody arrives,
// kills there or summons. The event hook starts the record afresh, so its tallies hold for one
// run.
constexpr int kEvent = 49, kMap = 890001, kInAll = 10, kEach = 1;

struct Summons {
    std::vector<std::pair<int64_t, int>> beasts;  // with their kind: the dead don't stay on the map
    std::map<int64_t, int> made;                  // by player
    int count() const {
        int all = 0;
        for (const auto& [player, number] : made) all += number;
        return all;
    }
};
Summons summons;

/// The first week has a row a day, later each weekday has one.
const jjBossRow* today(World& world) {
    // If the world opened at midnight, its first day gives 86400 / 86400 = 1 and the next one 2.
    // The maximum lifts a quotient of 0 to 1.
    const int day = std::max(1, int((nextMidnight() - world.openedTime()) / 86400));
    const time_t now = unixTime();
    tm date{};
    localtime_r(&now, &date);
    // The first fitting row wins. A row with week 0 fits whatever the weekday, and % 7 turns 7
    // into 0, which is Sunday in tm_wday.
    for (const auto& row : gameconfig::jjBoss.rows())
        if (row.opendays.holds(day, world.isMerged()) && (!row.week || row.week % 7 == date.tm_wday)) return &row;
    return nullptr;
}

void tellBosses(World& world) {
    Map* map = world.map(kMap);
    m_advboss_fb_boss_info_toc all;
    for (const auto& [id, kind] : summons.beasts) {
        // A beast that the map no longer holds is reported dead, since the record outlives it.
        const Beast* b = map->beast(id);
        all.boss.push_back({kind, !b || b->isDead()});
    }
    map->tell(all);
}
void place(World& world, const std::vector<int32_t>& cells, size_t index) {
    // Cells come in threes, kind, x and y: index 1 reads cells 3 to 5, so it needs six of them.
    if (3 * index + 2 >= cells.size()) return;
    const int32_t* boss = &cells[3 * index];
    if (const Beast* b = world.place(*world.map(kMap), boss[0], {boss[1], boss[2]}))
        summons.beasts.push_back({b->id, boss[0]});
}

int summon(World& world, Player& p, int level) {
    const jjBossRow* row = today(world);
    if (!row || !p.map || p.map->id != kMap || !Event::endOf(world, kEvent)) return Refusal::Failed;
    // The position of the level in this list also picks the triple in zhhBossId, so both lists
    // must keep the same order.
    const auto at = std::find(row->level.begin(), row->level.end(), level);
    if (at == row->level.end() || orderOf(p, row->id) < level || summons.made[p.id] >= kEach ||
        summons.count() >= kInAll)
        return Refusal::Failed;
    ++summons.made[p.id];
    place(world, row->zhhBossId, size_t(at - row->level.begin()));
    return 0;
}

}  // namespace

EVENT(advanceBosses, 600, kEvent) {
    Map* map = world.map(kMap);
    summons = {};
    if (!map) return;
    // The loop walks a copy of the list, so moveTo may take players off the map without upsetting
    // it.
    for (Player* p : std::vector(map->players)) world.moveTo(*p, kCity, {77, 121});
    map->beasts.clear();
    const jjBossRow* row = begins ? today(world) : nullptr;
    for (size_t i = 0; row && i < row->chshBossId.size() / 3; ++i) place(world, row->chshBossId, i);
}

FAMILY(advanceBosses) {
    world.onArrive.push_back([&world](Player& p) {
        if (p.map->id != kMap) return;
        const int64_t end = Event::endOf(world, kEvent);
        if (!end) {
            p.send(m_common_error_toc{.error_str = "活动尚未开始"});
            return world.moveTo(p, kCity, {77, 121});
        }
        p.send(m_map_option_toc{.countdown = end});
        tellBosses(world);
    });
    world.onKill.push_back([&world](Player& p, int) {
        if (p.map && p.map->id == kMap) tellBosses(world);
    });
    requests.on<m_advboss_fb_info_tos>([&world](Player& p, const m_advboss_fb_info_tos&) {
        const jjBossRow* row = today(world);
        p.send(m_advboss_fb_info_toc{.id = row ? row->number : 0,
                                     .my_summon_times = kEach - summons.made[p.id],
                                     .max_times = kInAll,
                                     .summon_times = summons.count()});
    });
    requests.on<m_advboss_fb_summon_tos>([&world](Player& p, const m_advboss_fb_summon_tos& m) {
        const int why = summon(world, p, m.level);
        p.send(m_advboss_fb_summon_toc{.err_code = why});
        if (!why) tellBosses(world);
    });
}
