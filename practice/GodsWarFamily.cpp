// The war of the gods: a general guards each stage, and the piece of gear that one wins there. A minute's rest after each
// fight.
#include <algorithm>

#include "gameconfig/godswar.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "practice/Quests.h"
#include "practice/WarGods.h"
#include "proto/fame.h"
#include "proto/system.h"

namespace {

constexpr int kRest = 60, kFirst = 210002, kLast = 280010, kAsked = 42;  // by quests
struct War {
    int cleared = 0;  // the map of the highest stage
    int64_t readyAt = 0;
    int fledFrom = 0;  // where he has lost, and what life he has left the guard there
    int64_t guardLife = 0;
};
const Kept<War> war{"godsWar"};

void tell(Player& p) {
    p.send(
        m_godswar_cd_toc{.left_cd = int(std::max<int64_t>(0, war(p).readyAt - unixTime())), .map_id = war(p).cleared});
}

const godswarRow* after(int cleared) {
    for (const auto& stage : gameconfig::godswar.rows())
        if (stage.mapId > cleared) return &stage;
    return nullptr;
}

/// Who has come so far wins the first chapter with what he wears.
int64_t strengthOf(const Player& p, const godswarRow& stage, const monsterVORow& guard) {
    constexpr int kBlows = 25;
    return stage.typeID > 1 ? 0 : std::min<int64_t>(guard.hp, int64_t(std::max(p.attack, 1)) * kBlows);
}

/// No guard recovers from whom a quest sends: the weakest, too, gets to its end.
void weaken(Instance& here, int64_t life) {
    for (Beast& guard : here.map().beasts) {
        guard.hp = std::min(guard.hp, life);
        here.map().tell(m_map_sight_toc{.monsters = {guard.seen()}});
    }
}

std::string enter(World& world, Player& p, int map) {
    const auto* stage = gameconfig::godswar[map];
    const auto* guard = gameconfig::monsterVO[map * 100 + 3];
    if (!stage || !guard) return "副本尚未开放";
    if (p.level < stage->openLevel) return std::to_string(stage->openLevel) + "级开启";
    if (war(p).readyAt > unixTime()) return "冷却时间未到，无法挑战";
    if (const auto* next = after(war(p).cleared); next && map > next->mapId) return "请先通过前面的关卡";
    const auto* rules = gameconfig::mapServerVO[map];
    Instance::Plan plan{.name = "godsWar",
                        .map = map,
                        .seconds = rules ? rules->countdown : 300,
                        .waves = {{{guard->typeid_, {24, 20}, strengthOf(p, *stage, *guard)}}},
                        .stay = 15,
                        .endsWithDeath = true};
    plan.onArrive = [](Instance& here, Player& hero) { Dungeons::tellEnd(hero, here.secondsLeft()); };
    if (war(p).fledFrom == map && Quests::asksFor(p, kAsked))
        plan.onWave = [life = war(p).guardLife](Instance& here, int) { weaken(here, life); };
    plan.onEnd = [&world, stage](Instance& i, Player& hero, bool won) {
        constexpr int kLate = 80;  // the tasks of the day ask for those stages, won or lost
        if (stage->openLevel >= kLate) world.count(hero, "late gods war");
        if (!won && Quests::asksFor(hero, kAsked))
            hero.send(m_common_error_toc{.error_str = "守将也负了伤。歇口气再去，他可缓不过来"});
        if (won) {
            if (stage->mapId > war(hero).cleared) {
                war(hero).cleared = stage->mapId;
                const std::string_view prizes[] = {stage->icon1, stage->icon2, stage->icon3};
                world.give(hero, std::atoi(std::string(prizes[std::clamp(hero.category, 1, 3) - 1]).c_str()), 1, true);
            }
            world.count(hero, "gods war");
            Dungeons::tellEnd(hero, i.plan().stay);
        }
        tell(hero);
    };
    if (!Instance::open(world, {&p}, plan)) return "现在不能进入副本";
    war(p).readyAt = unixTime() + kRest;
    return {};
}

}  // namespace

int WarGods::cleared(Player& p) { return war(p).cleared; }

FAMILY(godsWar) {
    Quests::early().push_back([](World&, Player& p) {
        for (const auto& stage : gameconfig::godswar.rows())
            if (stage.openLevel <= p.level) war(p).cleared = std::max<int>(war(p).cleared, stage.mapId);
        tell(p);
    });
    world.onLeaveMap.push_back([](Player& p, Map& from) {
        if (!p.account || !from.isCopy || !gameconfig::godswar[from.id]) return;
        const auto guard = std::ranges::find_if(from.beasts, [](const Beast& b) { return !b.isDead(); });
        war(p).fledFrom = guard == from.beasts.end() ? 0 : from.id;
        war(p).guardLife = war(p).fledFrom ? guard->hp : 0;
    });
    Dungeons::enter(kFirst, kLast, [&world](Player& p, int map) { return enter(world, p, map); });
    requests.on<m_godswar_cd_tos>([](Player& p, const m_godswar_cd_tos&) { tell(p); });
}
COMMAND(godswar_cd) {  // the gods may be fought at once; godswar_cd 210008: as if he had come so far
    war(p).readyAt = 0;
    if (const int cleared = int(words.number(0))) war(p).cleared = cleared;
    tell(p);
}
