#include <algorithm>

#include "gameconfig/elementpos.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/worldBoss.h"
#include "practice/Dungeons.h"
#include "practice/Plot.h"
#include "practice/Post.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/role.h"
#include "proto/system.h"

static constexpr int kFlyShoes = 2001054;

/// Straight to somebody or to a pack; free ways lead to a map's own places.
static bool isFlight(const m_map_transfer_tos& m) {
    if (m.mode != 0) return false;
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
static void wearRing(World& world, Player& p) {
    if (ringOf(p)) return;
    p_goods ring{.id = world.newId(), .typeid_ = kRing, .num = 1, .bind = true, .loadposition = kRingPlace};
    ring.type = kRingPlace, ring.state = 1, ring.name = "瞬移戒指";
    p.account->goods.push_back(ring);
    p.send(m_equip_update_toc{.equips = {ring}});
    world.showStrength(p);
}
/// False while it rests.
static bool useRing(Player& p) {
    constexpr int kRest = 120;
    p_goods* ring = ringOf(p);
    if (!ring || ring->end_time > unixTime()) return false;
    ring->end_time = unixTime() + kRest;
    p.send(m_equip_update_toc{.equips = {*ring}});
    return true;
}
/// What somebody had no room for, by its id. It follows him by letter when he leaves a place that he can't come back
/// to.
static std::map<int64_t, int64_t> refused;
static bool isLeftForGood(const Map& map) { return map.isCopy || gameconfig::worldBossByMapId[map.id]; }
static void sendAfter(World& world, Player& p, Map& from) {
    if (!p.account || !isLeftForGood(from)) return;
    const bool isFull = !p.account->freeCell();
    std::map<int, int64_t> left;
    std::vector<int64_t> gone;
    std::erase_if(from.drops, [&](const p_map_drop& d) {
        const auto it = refused.find(d.id);
        const bool isHis = it != refused.end() ? it->second == p.id : isFull && (!d.owner || d.owner == p.id);
        if (!isHis) return false;
        if (d.ismoney) world.gainMoney(p, d.num);
        else if (const auto* item = gameconfig::itemVO[d.goodstypeid]; item && !world.cash(p, *item, d.num))
            left[d.goodstypeid] += d.num;
        refused.erase(d.id);
        gone.push_back(d.id);
        return true;
    });
    if (!gone.empty()) from.tell(m_map_quit_toc{.drops = gone});
    if (left.empty()) return;
    std::vector<Reward> goods;
    for (const auto& [typeId, count] : left) goods.push_back({typeId, count});
    writeLetter(world, p.name, "遗落的战利品", "背包已满，您未能带走的战利品已随信送达，请整理背包后提取。", goods);
    p.send(m_common_error_toc{.error_str = "背包已满，未拾取的战利品已通过邮件发送"});
}

/// For half a minute it belongs to whoever felled the beast, and to his team.
static double lifeOfLoot(const Map& map) { return isLeftForGood(map) ? 600 : 60; }
static bool isReserved(World& world, Map& map, const p_map_drop& drop, const Player& p) {
    constexpr double kReserved = 30;
    const Player* owner = drop.owner == p.id ? nullptr : map.player(drop.owner);
    return owner && map.dropEnds[drop.id] - now() > lifeOfLoot(map) - kReserved &&
           std::ranges::count(Teams::of(world, *owner), &p) == 0;
}

COMMAND(ring) { wearRing(world, p); }

FAMILY(map) {
    world.onLeaveMap.push_back([&world](Player& p, Map& from) { sendAfter(world, p, from); });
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
            if (Plot::begin(world, p)) return;  // his client asks for that map in its turn
        }
        if (!p.map) return p.send(m_map_enter_toc{.err_code = 1101, .map_id = m.map_id});
        Map& map = *p.map;
        p.enteredAt = now();
        m_map_enter_toc reply{.map_id = map.id, .pos = p.seen().pos, .server_time = unixTime()};
        for (Player* other : map.players) reply.roles.push_back(other->seen());
        for (const Beast& b : map.beasts)
            if (!b.isDead()) reply.monsters.push_back(b.seen());
        reply.drops = map.drops;
        p.send(reply);
        p.arrive();
        if (!std::exchange(p.hasCome, true))
            for (auto& told : world.onEnter) told(p);
        for (auto& told : world.onArrive) told(p);
        if (p.isDead()) p.send(m_role2_dead_toc{.killer = "", .relive_type = 1, .free_times = 0});
    });

    requests.on<m_move_walk_path_tos>([](Player& p, const m_move_walk_path_tos& m) {
        if (!p.map || !p.isThere || p.isDead()) return;
        const auto correct = [&] { p.send(m_map_pos_toc{.id = p.id, .pos = p.seen().pos}); };
        Tile at{m.tx, m.ty};
        if (distance(at, p.tile) > 4 || !p.map->way.isWalkable(at.x, at.y)) return correct();
        std::vector<Tile> path = pathOf(m.path);
        Tile before = at;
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
        const Tile at{m.tx, m.ty};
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
        if (m.mode == kRingMode && !useRing(p)) return p.send(m_common_error_toc{.error_str = "传送戒指冷却中"});
        if (const std::string why = Dungeons::admit(world, p, m.map_id); !why.empty())
            return p.send(m_common_error_toc{.error_str = why});
        if (isFlight(m) && !p.account->monthCard) world.takeItems(p, kFlyShoes, 1);
        world.moveTo(p, m.map_id, {m.tx, m.ty});
    });

    requests.on<m_map_pick_tos>([&world](Player& p, const m_map_pick_tos& m) {
        if (!p.map) return;
        auto& drops = p.map->drops;
        const auto it = std::find_if(drops.begin(), drops.end(), [&](auto& d) { return d.id == m.drop_id; });
        if (it == drops.end() || distance({it->tx, it->ty}, p.tile) > 2)
            return p.send(m_map_pick_toc{.err_code = 1201, .drop_id = m.drop_id});
        if (isReserved(world, *p.map, *it, p)) return p.send(m_map_pick_toc{.err_code = 1203, .drop_id = m.drop_id});
        const p_map_drop drop = *it;
        const auto* item = gameconfig::itemVO[drop.goodstypeid];
        if (drop.ismoney) world.gainMoney(p, drop.num);
        else if (!(item && world.cash(p, *item, drop.num)) && !world.gainItem(p, drop.goodstypeid, drop.num)) {
            if (isLeftForGood(*p.map)) refused[drop.id] = p.id;
            return p.send(m_common_error_toc{.error_code = 0, .error_str = "背包已满，请先整理背包"});
        }
        refused.erase(drop.id);
        drops.erase(it);
        p.send(m_map_pick_toc{.drop_id = drop.id});
        p.map->tell(m_map_quit_toc{.drops = {drop.id}});
    });
}

/// The trees and roofs of a map, behind which nobody finds a thing.
static const std::vector<vuzivu::MapThing>& tallThings(const World& world, int map) {
    constexpr int kTall = 150;  // pixels
    static std::unordered_map<int, std::vector<vuzivu::MapThing>> all;
    const auto [it, isNew] = all.try_emplace(map);
    std::string error;
    if (isNew)
        if (auto data =
                vuzivu::VuzivuMcm::load(world.options.assets + "/map/mcm/" + std::to_string(map) + ".mcm", error))
            std::ranges::copy_if(data->things, std::back_inserter(it->second),
                                 [](const vuzivu::MapThing& t) { return t.footY - t.y > kTall; });
    return it->second;
}

/// Where loot can be seen: beside the fallen, neither at anybody's feet nor behind his body, and with room for its
/// name.
static Tile placeForLoot(World& world, Map& map, Tile fallen, int64_t owner) {
    constexpr int kFar = 3;
    fallen = map.way.getValidNodeByPos(fallen.x, fallen.y, kFar).value_or(fallen);
    const auto isDry = [&](Tile t) { return map.way.isWalkable(t.x, t.y); };
    const auto isCovered = [&tall = tallThings(world, map.id)](Tile t) {
        constexpr int kTileWidth = 60, kTileHeight = 30;
        constexpr float kBroad = 0.85f;  // of its height: the pictures are not known here
        const int x = t.x * kTileWidth + kTileWidth / 2, y = t.y * kTileHeight;
        return std::ranges::any_of(tall, [=](const vuzivu::MapThing& thing) {
            return x > thing.x && x < thing.x + int(kBroad * float(thing.footY - thing.y)) && y > thing.y &&
                   y < thing.footY;
        });
    };
    const Player* finder = map.player(owner);
    // a body is three tiles high, a beast's also broader than one
    const auto hides = [](Tile body, Tile t) {
        const int aside = std::abs(t.x - body.x), below = t.y - body.y;
        return aside > 1 || below < -3 || below > 1 ? 0 : aside ? 4 : 9;
    };
    Tile best = fallen;
    int least = 99;
    for (int x = -kFar; x <= kFar; ++x)
        for (int y = -kFar; y <= kFar; ++y) {
            const Tile t{fallen.x + x, fallen.y + y};
            if (!isDry(t)) continue;
            int cost = std::abs(x) + std::abs(y) + world.random(0, 1);
            if (isCovered(t)) cost += 12;
            // it does not fly across its finder
            if (finder && (t.x - finder->tile.x) * (fallen.x - finder->tile.x) < 0) cost += 8;
            if (finder) cost += 3 * std::max(0, distance(finder->tile, t) - 2);  // not at the edge of what he sees
            if (std::abs(x) < 2 && std::abs(y) < 2) cost += x ? 3 : 6;           // the body lies there
            for (const Tile shore : {Tile{t.x - 1, t.y}, {t.x + 1, t.y}, {t.x, t.y - 1}, {t.x, t.y + 1}})
                cost += isDry(shore) ? 0 : 2;
            for (const Player* p : map.players) cost += hides(p->tile, t);
            for (const Beast& b : map.beasts)
                if (!b.isDead()) cost += hides(b.tile, t);
            for (const auto& d : map.drops)
                if (std::abs(d.tx - t.x) < 2 && std::abs(d.ty - t.y) < 3) cost += d.tx == t.x && d.ty == t.y ? 30 : 16;
            if (cost >= least) continue;
            // not on the other side of a wall
            const auto way = pathOf(map.way.findPath(fallen.x, fallen.y, t.x, t.y));
            if (t == fallen || (!way.empty() && way.size() <= 2 * kFar && way.front() == t)) best = t, least = cost;
        }
    return best;
}

void World::drop(Map& map, Tile at, int typeId, int count, bool money, int64_t owner) {
    const Tile place = placeForLoot(*this, map, at, owner);
    const auto* item = gameconfig::itemVO[typeId];
    p_map_drop d{.id = newId(),
                 .goodstypeid = typeId,
                 .num = count,
                 .ismoney = money,
                 .colour = int8_t(item ? item->color : 1),
                 .tx = int16_t(place.x),
                 .ty = int16_t(place.y),
                 .owner = owner};
    map.drops.push_back(d);
    map.dropEnds[d.id] = now() + lifeOfLoot(map);
    map.tell(m_map_sight_toc{.drops = {d}});
}
