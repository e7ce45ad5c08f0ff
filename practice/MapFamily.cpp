/*
 * Answers what a client asks about maps: being let onto one, walking on it and leaving for
 * another, along with the heartbeat and the ring that shortens travel. The enter request places a
 * new player, sends him a snapshot of his map and only then marks his arrival; until that point
 * his walking is ignored. Walking is checked against the server's own tile and the map's walkable
 * ground before others hear of it. A transfer goes through each refusal first, then takes its
 * price, then moves him.
 */
#include <algorithm>

#include "gameconfig/elementpos.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/Buffs.h"
#include "practice/Called.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "practice/Plot.h"
#include "practice/World.h"
#include "proto/role.h"
#include "proto/system.h"

static constexpr int kFlyShoes = 2001054;

/// Straight to somebody or to a pack; free ways lead to a map's own places, to where he is called, back to the city, and
/// from the fairy who carries.
static bool isFlight(World& world, Player& p, const m_map_transfer_tos& m) {
    constexpr int kCity = 100002, kFairy = 10000204, kBeside = 10;
    const auto* fairy = gameconfig::npcBaseVo[kFairy];
    const bool isHome = p.map->id == kCity;
    // Other modes, the ring's among them, cost no shoes, and neither does the way home from
    // elsewhere.
    if (m.mode != 0 || (!isHome && m.map_id == kCity)) return false;
    if (isHome && fairy && distance(p.tile, {fairy->xpos, fairy->ypos}) <= kBeside) return false;
    if (isCalledTo(world, p, {m.map_id, m.tx, m.ty})) return false;
    // Only an exact hit on a listed tile counts as a flight; one tile beside it is free.
    for (const auto* places : {&gameconfig::elementmapnpc[m.map_id], &gameconfig::elementmapmonster[m.map_id]})
        for (const auto* at : *places)
            if (at->tx == m.tx && at->ty == m.ty) return true;
    return false;
}

/// A few quests into the story everybody wears the ring that carries him anywhere on his map, every two minutes.
static constexpr int kRing = 1510001, kRingPlace = 151, kRingQuest = 10000110, kRingMode = 4;
static p_goods* ringOf(Player& p) {
    auto& goods = p.account->goods;
    const auto it = std::find_if(goods.begin(), goods.end(), [](auto& g) { return g.loadposition == kRingPlace; });
    return it == goods.end() ? nullptr : &*it;
}
// Does nothing for one who already wears it, so the quest and the command may both call it.
static void wearRing(World& world, Player& p) {
    if (ringOf(p)) return;
    p_goods ring{.id = world.newId(), .typeid_ = kRing, .num = 1, .bind = true, .loadposition = kRingPlace};
    ring.type = kRingPlace, ring.state = 1, ring.name = "瞬移戒指";
    p.account->goods.push_back(ring);
    p.send(m_equip_update_toc{.equips = {ring}});
    world.showStrength(p);
}
// No ring counts as not ready. end_time is the Unix second from which it works again.
static bool isRingReady(Player& p) {
    const p_goods* ring = ringOf(p);
    return ring && ring->end_time <= unixTime();
}
// Call it only after isRingReady, for the ring is taken here without a check. Used at 1000, it is
// ready again at 1120.
static void useRing(Player& p) {
    constexpr int kRest = 120;
    p_goods& ring = *ringOf(p);
    ring.end_time = unixTime() + kRest;
    p.send(m_equip_update_toc{.equips = {ring}});
}
COMMAND(ring) { wearRing(world, p); }

FAMILY(map) {
    world.onMission.push_back([&world](Player& p, int mission) {
        if (mission == kRingQuest) wearRing(world, p);
    });
    requests.on<m_system_heartbeat_tos>(
        [](Session& s, const m_system_heartbeat_tos&) { s.send(m_system_heartbeat_toc{.server_time = unixTime()}); });

    requests.on<m_map_enter_tos>([&world](Player& p, const m_map_enter_tos& m) {
        // the first time the client is ready to listen only now
        if (!p.map) {
            world.sendFirstLists(p);
            const p_role_pos& at = p.account->role.pos;
            if (Map* map = world.map(at.map_id)) world.enter(p, *map, {at.pos.tx, at.pos.ty});
            if (Plot::begin(world, p) || Instance::takeBack(world, p))
                return;  // his client asks for that map in its turn
        }
        if (!p.map) return p.send(m_map_enter_toc{.err_code = 1101, .map_id = m.map_id});
        Map& map = *p.map;
        p.enteredAt = now();
        m_map_enter_toc reply{.map_id = map.id, .pos = p.seen().pos, .server_time = unixTime()};
        for (Player* other : map.players) reply.roles.push_back(other->seen());
        for (const Beast& b : map.beasts)
            if (!b.isDead()) reply.monsters.push_back(b.seen());
        reply.drops = map.drops;
        // The map goes out before arrive, because answers held back by whenThere are about a map
        // his client must know first.
        p.send(reply);
        p.arrive();
        // exchange hands back the old value, so onEnter runs at the first arrival and onArrive at
        // each one.
        if (!std::exchange(p.hasCome, true))
            for (auto& told : world.onEnter) told(p);
        for (auto& told : world.onArrive) told(p);
        if (p.isDead()) p.send(m_role2_dead_toc{.killer = "", .relive_type = 1, .free_times = 0});
    });

    requests.on<m_move_walk_path_tos>([](Player& p, const m_move_walk_path_tos& m) {
        if (!p.map || !p.isThere || p.isDead()) return;
        const auto correct = [&] { p.send(m_map_pos_toc{.id = p.id, .pos = p.seen().pos}); };
        Tile at{m.tx, m.ty};
        // The client may be ahead of the server: 4 steps of difference pass, 5 send him back to
        // the server's tile.
        if (isNumb(p) || distance(at, p.tile) > 4 || !p.map->way.isWalkable(at.x, at.y)) return correct();
        std::vector<Tile> path = pathOf(m.path);
        Tile before = at;
        // The next step is last, so the check runs from the back. Each tile must lie exactly one
        // step from the one before; a repeated tile, at distance 0, fails too. Nothing of the
        // player changes until the whole path has passed.
        for (auto t = path.rbegin(); t != path.rend(); ++t) {
            if (distance(*t, before) != 1 || !p.map->way.isWalkable(t->x, t->y)) return correct();
            before = *t;
        }
        p.tile = at;
        p.path = std::move(path);
        p.nextStep = now() + 0.15;
        p.map->tell(m_move_walk_path_toc{.id = p.id, .tx = m.tx, .ty = m.ty, .path = m.path}, &p);
    });
    requests.on<m_move_walk_tos>([](Player& p, const m_move_walk_tos& m) {
        if (!p.map || !p.isThere) return;
        if (isNumb(p)) return p.send(m_map_pos_toc{.id = p.id, .pos = p.seen().pos});
        const Tile at{m.tx, m.ty};
        // A stop too far off or on blocked ground leaves his tile as it was, yet still ends his
        // path and turns him.
        if (distance(at, p.tile) <= 4 && p.map->way.isWalkable(at.x, at.y)) p.tile = at;
        p.path.clear();
        p.dir = m.dir & 7;
        p.map->tell(m_map_pos_toc{.id = p.id, .pos = p.seen().pos}, &p);
    });

    requests.on<m_map_transfer_tos>([&world](Player& p, const m_map_transfer_tos& m) {
        if (!p.map || p.isDead()) return;
        if (!world.map(m.map_id)) return p.send(m_common_error_toc{.error_str = "该地图暂未开放"});
        if (p.map->isCopy && p.map->id == m.map_id)  // the map of that number is another one, which all share
            return p.send(m_common_error_toc{.error_code = 1105});
        // The ring's mode is not 0, so isFlight is false for it and nobody pays with both ring and
        // shoes.
        const bool isByRing = m.mode == kRingMode, needsShoes = isFlight(world, p, m) && !p.account->monthCard;
        if (isByRing && !isRingReady(p)) return p.send(m_common_error_toc{.error_str = "传送戒指冷却中"});
        if (needsShoes && !world.countItems(p, kFlyShoes)) return p.send(m_common_error_toc{.error_str = "飞鞋不足"});
        // the door takes its price: nothing may refuse him after that
        if (const std::string why = Dungeons::admit(world, p, m.map_id); !why.empty())
            return p.send(m_common_error_toc{.error_str = why});
        if (isByRing) useRing(p);
        if (needsShoes) world.takeItems(p, kFlyShoes, 1);
        world.moveTo(p, m.map_id, {m.tx, m.ty});
    });
}
