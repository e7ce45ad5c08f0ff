// The melee of all servers: two camps of nine, dealt anew at half time; each fights for his own score.
#include <algorithm>

#include "gameconfig/cross_fighting_reward.h"
#include "practice/CrossMaps.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/ScoreRewards.h"
#include "proto/crossfight.h"

namespace {

constexpr int kEvent = 57, kMap = 300006, kSeconds = 240, kOfEach = 9, kWarns = 5;
constexpr Tile kHome[] = {{}, {35, 40}, {46, 40}};
constexpr int kGuard = 30000831, kChest = 20000035;

struct Entry {
    p_melee_rank place;
    Deeds deeds;
    int streak = 0, camp = 0;
    bool isHero = false;
};
struct Melee {
    int64_t end = 0, dealsAt = 0;  // 0: closed; the camps are as they stay
    std::map<int64_t, Entry> all;
};
Melee melee;

Entry& entryOf(const Player& p) {
    Entry& e = melee.all[p.id];
    if (e.place.role_id) return e;
    const auto* post = Fighters::of(p);
    e.isHero = p.account != nullptr;
    e.place = {.role_id = p.id,
               .server_name = e.isHero || !post ? "练习一区" : post->server,
               .role_name = p.name,
               .role_level = p.level,
               .power = Fighters::powerOf(p)};
    return e;
}
std::vector<p_melee_rank> ranking() {
    std::vector<p_melee_rank> list;
    for (const auto& [id, e] : melee.all) list.push_back(e.place);
    std::ranges::stable_sort(list, std::ranges::greater(), &p_melee_rank::score);
    for (size_t i = 0; i < list.size(); ++i) melee.all[list[i].role_id].place.rank = list[i].rank = int(i) + 1;
    return list;
}

void fall(Player& fallen, Player* by) {
    if (!melee.end || !fallen.map || fallen.map->id != kMap) return;
    constexpr int kNear = 8;
    Entry& loser = entryOf(fallen);
    ++loser.deeds["be_killed"], loser.streak = 0;
    if (!by) return;
    Entry& winner = entryOf(*by);
    ++winner.deeds["kill_role"];
    winner.place.score += 10 + 2 * std::min(++winner.streak, 5);
    for (const Player* mate : Fighters::standing(*fallen.map, Fighters::campOf(*by)))
        if (mate != by && distance(mate->tile, fallen.tile) <= kNear) entryOf(*mate).place.score += 3;
}

/// Yesterday's foe may be today's friend.
void dealAnew(World& world, Map& map) {
    std::vector<Player*> all(map.players);
    for (size_t i = all.size(); i > 1; --i) std::swap(all[i - 1], all[size_t(world.random(0, int(i) - 1))]);
    for (size_t i = 0; i < all.size(); ++i) Fighters::deal(*all[i], int(i % 2) + 1, kHome[i % 2 + 1]);
}

/// Guards and chests lie about the arena; what is gone comes again in the next half minute.
void fill(World& world, Map& map) {
    constexpr int kOfKind = 6, kWide = 14, kWeak = 60000;
    for (const auto& [type, hp] : {std::pair(kGuard, kWeak), {kChest, 0}}) {
        const auto left =
            std::ranges::count_if(map.beasts, [type](auto& b) { return b.row->typeid_ == type && !b.isDead(); });
        for (auto i = left; i < kOfKind; ++i)
            world.place(map, type, {40 + world.random(-kWide, kWide), 40 + world.random(-kWide, kWide)}, hp);
    }
}

void everySecond(World& world) {
    Map* map = melee.end ? world.map(kMap) : nullptr;
    if (!map || map->players.empty()) return;
    if (unixTime() % 30 == 0) fill(world, *map);
    if (melee.dealsAt && unixTime() == melee.dealsAt - kWarns) map->tell(m_cross_fighting_battle_change_toc{});
    if (melee.dealsAt && unixTime() >= melee.dealsAt) dealAnew(world, *map), melee.dealsAt = 0;
    for (const Player* p : map->players) {
        Entry& e = entryOf(*p);
        e.camp = Fighters::campOf(*p);
        if (++e.deeds["stay"] % 10 == 0) ++e.place.score;
    }
    ranking();
    for (const Player* p : map->players)
        if (p->session && p->isThere)
            p->send(m_cross_fighting_info_toc{.score = entryOf(*p).place.score,
                                              .rank = entryOf(*p).place.rank,
                                              .remain_time = int(melee.end - unixTime())});
}

void conclude(World& world) {
    const m_cross_fighting_rank_toc last{.kind = 2, .rank_list = ranking()};
    for (auto& [id, e] : melee.all) {
        if (!e.isHero) continue;
        if (const Player* p = world.player(id)) p->send(last);
        e.deeds["rank"] = e.place.rank;
        payDeeds(world, e.place.role_name, "跨服大乱斗", gameconfig::cross_fighting_reward, e.deeds, true);
    }
}

}  // namespace

CONTEST(melee, kSeconds, kEvent) {
    if (melee.end) conclude(world);
    melee = {};
    CrossMaps::clear(world, kMap);
    if (!begins) return;
    melee = {.end = unixTime() + kSeconds, .dealsAt = unixTime() + kSeconds / 2};
    fill(world, *world.map(kMap));
}

FAMILY(melee) {
    Event::everySecond().push_back(everySecond);
    Fighters::onFall().push_back(fall);
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (!melee.end || !p.map || p.map->id != kMap || (typeId != kGuard && typeId != kChest)) return;
        entryOf(p).place.score += 5;
        if (typeId == kChest) world.give(p, kChest, 1, true);  // what lies there is the chest itself
    });
    CrossMaps::door(kMap, kMap, [](World& w, Player& p) {
        if (std::string why = CrossMaps::refusal(w, p, kEvent); !why.empty()) return why;
        Map& map = *w.map(kMap);
        const auto known = melee.all.find(p.id);  // who comes back is among his own
        const int smaller = Fighters::standing(map, 1).size() > Fighters::standing(map, 2).size() ? 2 : 1;
        const int camp = known != melee.all.end() && known->second.camp ? known->second.camp : smaller;
        CrossMaps::take(w, p, kMap, kHome[camp]);
        Fighters::enlist(p, {.camp = camp, .home = kHome[camp]});
        Event::join(w, p, kEvent);
        for (const int side : {1, 2})
            for (size_t i = Fighters::standing(map, side).size(); i < kOfEach; ++i)
                Fighters::call(w, map,
                               {.camp = side,
                                .home = {kHome[side].x + int(i % 3) * 2 - 2, kHome[side].y + int(i / 3) * 2 - 2},
                                .strength = w.random(24, 36),
                                .server = side == 1 ? "练习二区" : "练习三区"},
                               p);
        return std::string();
    });
    requests.on<m_cross_fighting_rank_tos>([](Player& p, const m_cross_fighting_rank_tos& m) {
        p.send(m_cross_fighting_rank_toc{.kind = m.kind, .rank_list = ranking()});
    });
}
