// The hero trial: alone before the keeper of a place. Whoever falls there has lost; two places take turns.
#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "practice/Quests.h"
#include "practice/World.h"
#include "proto/boss.h"
#include "proto/dungeon.h"

namespace {

// Puts a hero alone against one beast on one of two maps and settles the outcome. A request
// reaches enter, which picks the map, checks level and entries left, and opens an Instance; its
// plan then calls tell on arrival and finish at the end. Both look up their row by the map in the
// plan, so the same code serves either place.
constexpr int kTerrace = 640010, kHall = 640018;
constexpr const char* kName = "exam";

void tell(Instance& here, Player& p) {
    const auto& row = *gameconfig::everyDayFBVO[here.plan().map];
    p.send(m_exam_enter_toc{});
    p.send(m_copy_enter_toc{.map_id = row.mapId,
                            .monster_list = {row.monster1, 1, here.felled(row.monster1)},
                            .is_rewarded = true,  // it comes by itself
                            .remain_time = here.secondsLeft(),
                            .cur_wave_num = 1,
                            .total_wave_num = 1});
    Dungeons::tellEnd(p, here.secondsLeft());
    Dungeons::tellLeft(p);
}

void finish(World& world, Instance& here, Player& p, bool won) {
    const auto& row = *gameconfig::everyDayFBVO[here.plan().map];
    Dungeons::tellEnd(p, here.plan().stay);
    p.send(m_exam_finish_toc{.passed = won});
    if (!won) return;
    Quests::felled(p, gameconfig::everyDayFBVO[kTerrace]->monster1);  // on whichever of both places
    world.gainExp(p, row.award_exp);
    world.give(p, row.award_item, row.award_itemNum, true);
}

/// Why not, or nothing: then he is there.
std::string enter(World& world, Player& p) {
    // The place with more entries left is taken, and the terrace on a tie: 1 and 1 gives the
    // terrace, then 0 and 1 the hall. A quest that sends him to the hall overrides this, even if
    // the hall then refuses him for want of entries.
    const bool isTerrace = Dungeons::left(p, kTerrace) >= Dungeons::left(p, kHall) && !Quests::sendsTo(p, kHall);
    const int map = isTerrace ? kTerrace : kHall;
    const auto& row = *gameconfig::everyDayFBVO[map];
    const auto& rules = *gameconfig::mapServerVO[map];
    if (p.level < rules.enter_level) return "等级不足，需要达到" + std::to_string(rules.enter_level) + "级";
    if (Dungeons::left(p, map) <= 0) return "今日试炼次数已用完";
    constexpr int kBlows = 30;  // that he stands of a hero who has just come of age
    // Caps the beast's life by the hero's attack: with attack 200 it has at most 6000, however
    // much its row says. The product is 64 bits wide to match hp in min.
    const int64_t life = std::min<int64_t>(gameconfig::monsterVO[row.monster1]->hp, int64_t(kBlows) * p.attack);
    Instance::Plan plan{.name = kName,
                        .map = map,
                        .seconds = rules.countdown,
                        .waves = {{{row.monster1, {row.monster_tx, row.monster_ty}, life}}},
                        .endsWithDeath = true};
    plan.onKill = [](Instance&, Player& hero, int typeId) { hero.send(m_copy_monster_toc{.typeid_ = typeId}); };
    plan.onEnd = [&world](Instance& here, Player& hero, bool won) { finish(world, here, hero, won); };
    plan.onArrive = tell;
    if (!Instance::open(world, {&p}, plan)) return "现在不能进入副本";
    // Counted after the instance has opened, so a refused entry costs him nothing.
    Dungeons::use(p, map);
    return {};
}

}  // namespace

FAMILY(exam) {
    requests.on<m_exam_enter_tos>([&world](Player& p, const m_exam_enter_tos&) {
        // Success is answered by tell on arrival; this reply carries refusals alone.
        if (const std::string why = enter(world, p); !why.empty())
            p.send(m_exam_enter_toc{.err_code = 1, .reason = why});
    });
    requests.on<m_exam_quit_tos>([&world](Player& p, const m_exam_quit_tos&) {
        Instance* here = Instance::of(world, p);
        // The name is compared so that this request cannot take him out of another kind of
        // instance.
        if (here && here->plan().name == kName) here->leave(p);
        p.send(m_exam_quit_toc{});
    });
}
