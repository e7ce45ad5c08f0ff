// Who has felled too many innocents: the guards of the city strike him.
#include <algorithm>

#include "practice/Events.h"
#include "practice/Rivals.h"
#include "practice/World.h"
#include "proto/map.h"
#include "proto/system.h"

namespace {

constexpr int kGuard = 30009901;

struct Guard {
    int64_t id = 0;     // 0: he has been struck down, and is left alone for a while
    int64_t comes = 0;  // then
};
std::map<int64_t, Guard> guards;  // by whom they are after

Beast* guardOf(Map& map, const Guard& guard) {
    Beast* b = guard.id ? map.beast(guard.id) : nullptr;
    return b && !b->isDead() ? b : nullptr;
}
void sendAway(Map& map, Guard& guard) {
    if (Beast* b = guardOf(map, guard)) b->hp = 0, b->backAt = 0, map.tell(m_map_quit_toc{.monsters = {b->id}});
    guard.id = 0;
}

/// One guard is after him, faster than he runs, and strikes off a tenth of his life at a time.
void hunt(World& world, Player& p, Guard& guard) {
    constexpr int kBlows = 10, kBegins = 5, kAside = 2, kNear = 2;
    constexpr double kNever = 1e9;
    if (!guard.comes) guard.comes = unixTime() + kBegins;
    if (unixTime() < guard.comes) return;
    Beast* b = guardOf(*p.map, guard);
    if (!b) {
        b = world.place(*p.map, kGuard, {p.tile.x + kAside, p.tile.y});
        if (!b) return;
        guard.id = b->id;
        p.send(m_common_error_toc{.error_str = "您已红名，城内守卫正在追捕您！"});
    }
    b->home = b->tile, b->angryAt = p.id, b->nextBlow = now() + kNever;
    if (distance(b->tile, p.tile) > kNear) return;
    const int64_t harm = std::max<int64_t>(1, p.maxHp / kBlows);
    p.map->tell(m_fight_attack_toc{
        .src_monster = true,
        .src_id = b->id,
        .tx = int16_t(b->tile.x),
        .ty = int16_t(b->tile.y),
        .dir = int8_t(directionTo(b->tile, p.tile)),
        .hits = {{.id = p.id, .damage = int32_t(harm), .multiple = 1, .hp = std::max<int64_t>(0, p.hp - harm)}}});
    world.hurt(p, harm, std::string(b->row->displayName));
}

}  // namespace

FAMILY(redName) {
    world.onLeaveMap.push_back([](Player& p, Map& from) {
        if (const auto it = guards.find(p.id); it != guards.end()) sendAway(from, it->second), guards.erase(it);
    });
    Event::everySecond().push_back([](World& w) {
        constexpr int kSpared = 60;
        for (size_t i = 0; i < w.players.size(); ++i) {
            Player& p = *w.players[i];
            if (!p.session || !p.isThere || !p.map || p.map->id != kCity) continue;
            if (!Rivals::isRed(p)) {
                if (const auto it = guards.find(p.id); it != guards.end())
                    sendAway(*p.map, it->second), guards.erase(it);
            } else if (Guard& guard = guards[p.id]; p.isDead()) {
                if (guard.id) sendAway(*p.map, guard), guard.comes = unixTime() + kSpared;
            } else hunt(w, p, guard);
        }
    });
}
