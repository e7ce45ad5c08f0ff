// The imperial tomb: guilds of all servers look for its ten lords; six are there at once, the others come later.
#include <algorithm>

#include "gameconfig/csfamilyboss.h"
#include "gameconfig/monsterVO.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "proto/crosstomb.h"

namespace {

constexpr int kEvent = 35, kMap = 10533, kSeconds = 300, kLater = 60, kLeaves = 2;
/// Who comes, of four: the emperor last.
constexpr int kComing[] = {0, 1, 2, 0, 1, 0, 1, 2, 3, 3}, kAtOnce = 6, kTogether = 2;
constexpr Tile kArrival{40, 40};

struct Tomb {
    int64_t end = 0;  // 0: closed
    int64_t began = 0;
    int there = 0;  // so many of them have come
};
Tomb tomb;

std::vector<const monsterVORow*> lords() {
    std::vector<const monsterVORow*> all;
    for (const auto& lord : gameconfig::csfamilyboss.rows())
        if (const auto* row = gameconfig::monsterVO[lord.monsterid]) all.push_back(row);
    std::ranges::sort(all, {}, &monsterVORow::typeid_);
    return all;
}
void tellLords(Map& map) {
    m_map_monster_statistic_toc reply;
    int i = 0;
    for (const auto* lord : lords()) {
        const auto lives = std::ranges::count_if(
            map.beasts, [&](const Beast& b) { return !b.isDead() && b.row->typeid_ == lord->typeid_; });
        // who has not come yet still has to fall
        reply.monster_statistic.push_back({.typeid_ = lord->typeid_,
                                           .monster_name = std::string(lord->displayName),
                                           .cur_num = int(std::count(kComing, kComing + tomb.there, i) - lives),
                                           .max_num = int(std::ranges::count(kComing, i))});
        ++i;
    }
    map.tell(reply);
}
/// The first of a kind stands in the corner of his hall, the others along its walls.
Tile placeOf(const monsterVORow& lord, int64_t before) {
    const Tile at{lord.findXPos, lord.findYPos};
    return before == 0 ? at : before == 1 ? Tile{(at.x + kArrival.x) / 2, at.y} : Tile{at.x, (at.y + kArrival.y) / 2};
}
void raise(World& world, Map& map, const Player& measure, int upTo) {
    constexpr int kBlows = 25;
    const auto all = lords();
    for (; tomb.there < std::min<int>(upTo, std::size(kComing)); ++tomb.there) {
        const int kind = kComing[tomb.there];
        const auto* lord = all[size_t(kind)];
        const Tile at = placeOf(*lord, std::count(kComing, kComing + tomb.there, kind));
        Beast* b = world.place(map, lord->typeid_, at, int64_t(measure.attack) * kBlows);
        if (!b) continue;
        // a whole guild comes to them; here one hero has to stand a while
        static std::map<int, monsterVORow> tamed;
        monsterVORow& own = tamed[lord->typeid_] = *lord;
        own.minAttack = int(measure.maxHp / 80), own.maxAttack = int(measure.maxHp / 60), own.defense = 0;
        b->row = &own;
    }
    tellLords(map);
}

/// The nearest lord is everybody's; the last blow is the hero's.
double seek(Player& p) {
    Beast* prey = nullptr;
    for (Beast& b : p.map->beasts)
        if (!b.isDead() && (!prey || distance(b.tile, p.tile) < distance(prey->tile, p.tile))) prey = &b;
    return prey ? Fighters::assail(p, *prey, prey->maxHp / 500 + 1, 1) * 1.5 : 1;
}

std::string enter(World& world, Player& p) {
    if (std::string why = CrossMaps::refusal(world, p, kEvent); !why.empty()) return why;
    if (!Guilds::of(world, p)) return "加入行会后方可参加";
    CrossMaps::take(world, p, kMap, kArrival);
    Event::join(world, p, kEvent);
    if (Fighters::standing(*p.map, 1).empty())
        for (int i = 0; i < 8; ++i)
            Fighters::call(world, *p.map,
                           {.camp = 1,
                            .home = {kArrival.x - 7 + 2 * i, kArrival.y - 5 + i % 3},
                            .server = i % 2 ? "练习二区" : "练习三区",
                            .guild = &Guilds::found(world, i % 2 ? "凌霄阁" : "沧海盟"),
                            .duty = seek},
                           p);
    if (!tomb.there) raise(world, *p.map, p, kAtOnce);
    p.whenThere([&p] {
        Dungeons::tellEnd(p, int(tomb.end - unixTime()));
        tellLords(*p.map);
    });
    return {};
}

}  // namespace

CONTEST(tomb, kSeconds, kEvent) {
    CrossMaps::clear(world, kMap);
    tomb = {};
    if (begins) tomb = {.end = unixTime() + kSeconds, .began = unixTime()};
}

FAMILY(tomb) {
    CrossMaps::door(kMap, kMap, enter);
    Event::everySecond().push_back([](World& w) {
        Map* map = tomb.end ? w.map(kMap) : nullptr;
        const int due = kAtOnce + kTogether * int((unixTime() - tomb.began) / kLater);
        if (!map || !tomb.there || tomb.there >= std::min<int>(due, std::size(kComing))) return;
        const auto hero = std::ranges::find_if(map->players, [](const Player* p) { return p->session != nullptr; });
        if (hero != map->players.end()) raise(w, *map, **hero, due);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (!p.map || p.map->id != kMap) return;
        tellLords(*p.map);
        const auto* lord = gameconfig::csfamilyboss[typeId];
        for (int i = 0; lord && i < kLeaves; ++i)  // whoever is of his guild may take it
            world.drop(*p.map, p.tile, lord->drop[size_t(world.random(0, int(lord->drop.size()) - 1))].id, 1, false,
                       p.id);
    });
}
