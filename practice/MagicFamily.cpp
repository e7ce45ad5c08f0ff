// The demons that guilds of all servers hunt: one after the other, the next one soon after the last has fallen.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/cross_magic.h"
#include "practice/Announce.h"
#include "practice/CrossMaps.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Picked.h"
#include "practice/Rings.h"
#include "proto/activity.h"
#include "proto/chat.h"
#include "proto/crossmagic.h"

namespace {

constexpr int kMap = 300008, kCall = 40, kSeconds = 420, kNext = 60, kCountdown = 10, kGuard = 30000831;
constexpr Tile kArrival{42, 60};
enum State { Comes = 1, Lives, Fell };

struct Hunt {
    int64_t end = 0;      // 0: none is on
    size_t turn = 0;      // of the list
    int64_t comesAt = 0;  // 0: it lives
    bool isCounted = false;
};
Hunt hunt;

const cross_magicRow& rules() { return *gameconfig::cross_magic[2]; }
Tile lair() { return {rules().born_pos[0].id, int(rules().born_pos[0].count)}; }
p_kv at(size_t turn, State state) {
    return turn < rules().boss_list.size() ? p_kv{rules().boss_list[turn], state} : p_kv{};
}
void tellState(const Player& p) {
    p.send(m_cross_magic_info_toc{.left_time = int(hunt.end - unixTime()),
                                  .cur_boss = at(hunt.turn, hunt.comesAt ? Comes : Lives),
                                  .next_boss = at(hunt.turn + 1, Comes)});
}
void tellAll(const Map& map) {
    for (const Player* p : map.players) tellState(*p);
}

void fall(World& world, Map& map) {
    for (int i = 0; i < 3; ++i) {  // whoever is there may take it
        const auto& loot = rules().drop_show;
        world.drop(map, {lair().x + i * 2 - 2, lair().y + 2}, loot[size_t(world.random(0, int(loot.size()) - 1))].id, 1,
                   false, 0);
    }
    ++hunt.turn;
    hunt.comesAt = unixTime() + kNext;
    hunt.isCounted = hunt.turn >= rules().boss_list.size();  // nobody counts for nothing
    tellAll(map);
}
/// As its page says.
constexpr int kFirst = 72;  // of three times that it may begin
std::string refusal(World& world, const Player& p) {
    return Guilds::of(world, p) ? CrossMaps::unfit(world, p, kFirst) : "加入行会后方可参加";
}
Beast* demon(Map& map) {
    for (Beast& b : map.beasts)
        if (!b.isDead() && std::ranges::count(rules().boss_list, b.row->typeid_)) return &b;
    return nullptr;
}
/// He falls to all of them in two minutes, whoever he is.
void raise(World& world, Map& map, const Player& measure) {
    constexpr int kBlows = 75;
    if (hunt.turn >= rules().boss_list.size()) return;
    hunt.comesAt = 0;
    const Beast* boss = world.place(map, rules().boss_list[hunt.turn], lair(),
                                    std::max<int64_t>(1000, int64_t(measure.attack) * kBlows));
    if (boss)
        map.tell(m_broadcast_show_off_toc{.template_ = rules().born_showoff,
                                          .params = {std::string(boss->row->displayName)}});
    for (const int side : {-4, 4})
        if (std::ranges::none_of(map.beasts, [&](const Beast& b) {
                return !b.isDead() && b.row->typeid_ == kGuard && (b.home.x > lair().x) == (side > 0);
            }))
            world.place(map, kGuard, {lair().x + side, lair().y + 2}, std::max<int64_t>(500, measure.attack * 6));
    tellAll(map);
}

double helpToHunt(World& world, Player& p) {
    Beast* prey = demon(*p.map);
    if (!prey) return 1;
    const double busy = Fighters::assail(p, *prey, prey->maxHp / 450 + 1);
    if (prey->isDead()) fall(world, *p.map);
    return busy * 1.5;
}
void callGuilds(World& world, Map& map, const Player& hero) {
    static constexpr const char *kGuilds[] = {"凌霄阁", "沧海盟"}, *kServers[] = {"练习二区", "练习三区"};
    for (int i = 0; i < 6; ++i)
        Fighters::call(world, map,
                       {.camp = 1,
                        .home = {lair().x - 6 + i * 2, lair().y + 6 + i % 2},
                        .server = kServers[i % 2],
                        .guild = &Guilds::found(world, kGuilds[i % 2]),
                        .duty = [&world](Player& p) { return helpToHunt(world, p); }},
                       hero);
}

void everySecond(World& world) {
    Map* map = hunt.end ? world.map(kMap) : nullptr;
    if (!map || !hunt.comesAt) return;
    const int left = int(hunt.comesAt - unixTime());
    if (left > 0 && left <= kCountdown && !hunt.isCounted) {
        hunt.isCounted = true;
        for (const Player* p : map->players) p->send(m_cross_magic_flush_toc{.left_time = left});
    }
    if (left > 0) return;
    const auto hero = std::ranges::find_if(map->players, [](const Player* p) { return p->session && p->isThere; });
    if (hero != map->players.end()) raise(world, *map, **hero);
}

}  // namespace

CONTEST(magic, kSeconds, 72, 73, 74) {
    CrossMaps::clear(world, kMap);
    hunt = {};
    if (begins) hunt = {.end = unixTime() + kSeconds, .comesAt = unixTime()};
    for (const auto& p : world.players)
        if (!begins) p->send(m_activity_stop_toc{.id = kCall});
        else if (p->account && refusal(world, *p).empty()) p->send(m_activity_start_toc{.id = kCall});
}

FAMILY(magic) {
    Event::everySecond().push_back(everySecond);
    CrossMaps::door(kMap, kMap, [](World& w, Player& p) -> std::string {
        int now = kFirst;
        for (const int id : {73, 74})
            if (Event::endOf(w, id)) now = id;
        if (std::string why = refusal(w, p); !why.empty()) return why;
        if (std::string why = CrossMaps::refusal(w, p, now); !why.empty()) return why;
        CrossMaps::take(w, p, kMap, kArrival);
        Event::join(w, p, now);
        if (Fighters::standing(*p.map, 1).empty()) callGuilds(w, *p.map, p);
        p.whenThere([&p] { tellState(p); });
        return {};
    });
    world.onBlow.push_back([&world](Player& p, bool given) {  // the guards' blows numb
        constexpr int kNumb = 3082, kSeconds = 2;
        const auto* numb = gameconfig::buffVO[kNumb];
        if (given || !numb || !p.map || p.map->id != kMap || world.random(0, 5)) return;
        if (std::ranges::any_of(p.map->beasts,
                                [&](const Beast& b) {
                                    return !b.isDead() && b.row->typeid_ == kGuard && distance(b.tile, p.tile) <= 1;
                                }) &&
            !Rings::wakes(p))
            p.addBuff(*numb, kSeconds);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (p.map && p.map->id == kMap && hunt.end && typeId == at(hunt.turn, Lives).key) fall(world, *p.map);
    });
    pickedOn()[kMap] = [](Player& p, int typeId) {
        if (std::ranges::count(rules().drop_show, typeId, &Reward::id))
            announce(*p.map, p, rules().drop_showoff, {std::to_string(typeId)});
    };
}
