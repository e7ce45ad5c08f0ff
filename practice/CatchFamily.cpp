// Commissions: a fugitive of one's own hides on an open map for five minutes; his den is an instance.
#include <algorithm>

#include "gameconfig/catch_mission.h"
#include "gameconfig/catch_monster.h"
#include "practice/Called.h"
#include "practice/Dungeons.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Refusals.h"
#include "proto/catch.h"
#include "proto/dungeon.h"
#include "proto/map.h"
#include "proto/system.h"

namespace {

constexpr int kHidingPlace = 700001, kFugitive = 91000103, kAccomplice = 91000102;
constexpr int kADay = 5, kStays = 300, kNear = 3, kAfterwards = 40;
constexpr int kNoContribution = 11, kNoGold = 4;

/// The one under way, also after midnight.
struct Commission {
    // Both are 0 when nothing is under way, and both are set while he hides. In the den both are 0
    // again and entered holds the end instead.
    int64_t ends = 0, fugitive = 0;
    p_tile at;
    int64_t entered = 0;  // his den: until when the commission lasts
};
const Kept<Commission> commission{"commission"};
// Raised by commissions taken and by those finished for gold, against the same limit of kADay.
const KeptToday<int> used{"commissionsUsed"};

// The place in at is kept on purpose: resume hides him there again after a failed visit to the
// den.
void takeAway(World& world, Commission& c) {
    Map* map = c.fugitive ? world.map(c.at.map_id) : nullptr;
    if (Beast* fugitive = map ? map->beast(c.fugitive) : nullptr) {
        fugitive->hp = 0;
        map->tell(m_map_quit_toc{.monsters = {fugitive->id}});
    }
    c.fugitive = c.ends = 0;
}

// ends must be set before the call, since the time he leaves is reckoned from it: with 300 seconds
// left he goes at now() + 300. The tile is read back from the beast, so the client is told where
// he really stands.
bool hide(World& world, Commission& c, Tile at) {
    Map* map = world.map(kHidingPlace);
    Beast* fugitive = map ? world.place(*map, kFugitive, at) : nullptr;
    if (!fugitive) return false;
    fugitive->leavesAt = now() + double(c.ends - unixTime());  // also when his hunter has gone
    c.fugitive = fugitive->id;
    c.at = {kHidingPlace, int16_t(fugitive->tile.x), int16_t(fugitive->tile.y)};
    return true;
}

/// Whoever has fallen or fled in the den finds him hiding again, as long as the commission lasts.
void resume(World& world, Commission& c) {
    // entered moves back into ends and is cleared in the same step, so a commission resumes once.
    // If the time is over, or he cannot be placed, ends returns to 0 and a new commission may be
    // taken.
    if ((c.ends = std::exchange(c.entered, 0)) <= unixTime() || !hide(world, c, {c.at.tx, c.at.ty})) c.ends = 0;
}

void tell(World& world, Player& p) {
    Commission& c = commission(p);
    // Expiry comes first; otherwise the next step would bring back a fugitive whose time is over.
    if (c.fugitive && c.ends <= unixTime()) takeAway(world, c);
    Map* map = c.fugitive ? world.map(c.at.map_id) : nullptr;
    if (map && !map->beast(c.fugitive)) hide(world, c, {c.at.tx, c.at.ty});  // the server slept meanwhile
    m_catch_mission_info_toc info{.total_num = kADay,
                                  .use_num = used(p),
                                  .mission_end_time = c.ends,
                                  .mission_state = c.fugitive != 0,
                                  .monster_id = c.fugitive};
    if (c.fugitive) info.enter_boss_pos = c.at;
    // Without a fugitive the entry is overwritten with an empty place, so that no old one remains.
    calledTo(p)["commission"] = {info.enter_boss_pos.value_or(p_tile{})};
    p.send(info);
}

void reward(World& world, Player& p, int times) {
    for (const int type : gameconfig::catch_mission[1]->reward) world.give(p, type, times);
}

}  // namespace

FAMILY(fugitives) {
    static const int kDen = gameconfig::catch_monster[1]->level_map;
    // Leaving the den before its end puts him back in hiding. After a regular end entered is
    // already 0, and nothing resumes.
    world.onLeaveMap.push_back([&world](Player& p, Map& from) {
        if (from.id != kDen || !p.account || !commission(p).entered || Instance::isAwaited(world, p)) return;
        resume(world, commission(p));
        tell(world, p);
    });
    world.onEnter.push_back([&world](Player& p) {
        // Covers those who come back to the game outside the den, where the commission would
        // otherwise stay marked as entered.
        if (commission(p).entered && p.map->id != kDen) resume(world, commission(p));
        tell(world, p);
    });
    requests.on<m_catch_mission_info_tos>([&world](Player& p, const m_catch_mission_info_tos&) { tell(world, p); });
    requests.on<m_catch_mission_do_tos>([&world](Player& p, const m_catch_mission_do_tos&) {
        Commission& c = commission(p);
        const auto& rules = *gameconfig::catch_mission[1];
        const auto& role = p.account->role.attr;
        if (used(p) >= kADay) return p.send(m_catch_mission_do_toc{.errCode = Refusal::NoEntriesLeft});
        if (c.ends > unixTime() || role.grade < rules.limit_level || p.map->isCopy)
            return p.send(m_catch_mission_do_toc{.errCode = Refusal::Failed});
        if (role.family_contribute < rules.pay_gongxian)
            return p.send(m_catch_mission_do_toc{.errCode = kNoContribution});
        // Set first because hide reads it, and taken back if hiding fails. The contribution and
        // the day's count are charged only after he has been placed, so a failure costs nothing.
        c.ends = unixTime() + kStays;
        if (!hide(world, c, {world.random(15, 50), world.random(24, 60)}))
            return c.ends = 0, p.send(m_catch_mission_do_toc{.errCode = Refusal::Failed});
        Guilds::contribute(world, p, -rules.pay_gongxian);
        ++used(p);
        tell(world, p);
        p.send(m_catch_mission_do_toc{});
    });
    requests.on<m_catch_mission_enter_tos>([&world](Player& p, const m_catch_mission_enter_tos&) {
        Commission& c = commission(p);
        const auto& den = *gameconfig::catch_monster[1];
        if (!c.fugitive || c.ends <= unixTime() || p.map->id != c.at.map_id ||
            distance(p.tile, {c.at.tx, c.at.ty}) > kNear)
            return p.send(m_catch_mission_enter_toc{.errCode = Refusal::Failed});
        // Entering adds five minutes to what is left: with 120 seconds to go, the den stays open
        // for 420.
        const int seconds = int(c.ends - unixTime()) + kStays;
        Instance::Plan plan{.name = "fugitive", .map = den.level_map, .seconds = seconds, .stay = kAfterwards};
        // a hero who has just come of age for this wins, if not at once
        plan.waves = {{{kAccomplice, {}, 40000}, {den.boss_id, {den.level_x, den.level_y}, 150000}}};
        plan.onArrive = [&den](Instance& here, Player& hero) {
            hero.send(m_copy_enter_toc{
                .map_id = den.level_map,
                .monster_list = {den.boss_id, 1, here.felled(den.boss_id), kAccomplice, 1, here.felled(kAccomplice)}});
            Dungeons::tellEnd(hero, here.secondsLeft());
        };
        plan.onKill = [](Instance&, Player& hero, int typeId) { hero.send(m_copy_monster_toc{.typeid_ = typeId}); };
        plan.onEnd = [&world](Instance&, Player& hero, bool won) {
            // Cleared whether won or lost, so that leaving the den afterwards does not bring the
            // fugitive back.
            commission(hero).entered = 0;
            if (won) reward(world, hero, 1);
            hero.send(m_common_error_toc{.error_str = won ? "逃犯已落网，赏赐已送达" : "时间已到，逃犯逃走了"});
        };
        if (!Instance::open(world, {&p}, plan)) return p.send(m_catch_mission_enter_toc{.errCode = Refusal::Failed});
        // Must come before takeAway, which sets ends to 0. Both follow the opening of the den, so
        // if that fails he is still hiding.
        c.entered = c.ends;
        takeAway(world, c);
        tell(world, p);
        p.send(m_catch_mission_enter_toc{});
    });
    requests.on<m_catch_mission_finish_tos>([&world](Player& p, const m_catch_mission_finish_tos& m) {
        // Compared with what is left of the day: after 3 of 5, at most 2 can be finished for gold.
        // This rewards and counts without touching a commission under way.
        if (m.num < 1 || m.num > kADay - used(p)) return p.send(m_catch_mission_finish_toc{.errCode = Refusal::Failed});
        if (world.pay(p, Money::Gold, int64_t(m.num) * gameconfig::catch_mission[1]->finish_dia))
            return p.send(m_catch_mission_finish_toc{.errCode = kNoGold});
        used(p) += m.num;
        reward(world, p, m.num);
        tell(world, p);
        p.send(m_catch_mission_finish_toc{});
    });
}
