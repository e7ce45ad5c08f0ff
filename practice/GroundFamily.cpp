// What lies on the ground: where it falls, whose it is, and who takes it.
#include <algorithm>
#include <limits>

#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/modules/setting/PickUp.h"
#include "practice/Guilds.h"
#include "practice/Instance.h"
#include "practice/Picked.h"
#include "practice/Post.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/system.h"

/// What somebody had no room for, by its id.
static std::map<int64_t, int64_t> refused;
static std::set<std::pair<int64_t, double>> bossesFell;  // who felled one, and when
static int64_t cutOff = 0;                               // who is about to be gone
static constexpr const char* kLetter = "遗落的战利品";
static bool isLeftForGood(const Map& map) { return map.isCopy || gameconfig::worldBossByMapId[map.id]; }
static double lifeOfLoot(const Map& map) { return isLeftForGood(map) ? 600 : 60; }

static constexpr double kMoment = 1;  // in which all falls that a boss leaves
/// What common beasts leave may go to waste: it would fill letter after letter.
static bool isOfBoss(Map& map, const p_map_drop& drop) {
    const double fell = map.dropEnds[drop.id] - lifeOfLoot(map);
    const auto boss = bossesFell.lower_bound({drop.owner, fell - kMoment});
    return boss != bossesFell.end() && boss->first == drop.owner && boss->second < fell + kMoment;
}

/// It becomes his; false: his bag has no room for it.
static bool take(World& world, Player& p, const Map& from, const p_map_drop& drop) {
    const auto* item = gameconfig::itemVO[drop.goodstypeid];
    if (drop.ismoney) world.gainMoney(p, drop.num);
    else if (!(item && world.cash(p, *item, drop.num)) && !world.gainItem(p, drop.goodstypeid, drop.num)) return false;
    const auto told = p.map == &from ? pickedOn().find(from.id) : pickedOn().end();
    if (!drop.ismoney && told != pickedOn().end()) told->second(p, drop.goodstypeid);
    return true;
}

/// What he has felled for, but for what his switches leave there; of what belongs to nobody only what he had no room for.
static bool isHis(World& world, const Account& hero, const p_map_drop& drop) {
    const int64_t id = hero.role.base.role_id;
    const auto it = refused.find(drop.id);
    const bool hasTried = it != refused.end() && it->second == id;
    return drop.owner == id ? hasTried || PickUp::wants(hero.config, drop)
                            : hasTried && !world.accounts.ofRole(drop.owner);
}

/// What is his follows him from a place that he can't come back to: into his bag, and by letter where that is full, or
/// he is not there; only what is gone by then.
static void sendAfter(World& world, Account& hero, Map& from, bool isThere,
                      double until = std::numeric_limits<double>::infinity()) {
    Player* p = world.player(hero.role.base.role_id);
    std::map<int, int64_t> left;
    std::vector<int64_t> gone;
    std::erase_if(from.drops, [&](const p_map_drop& d) {
        if (from.dropEnds[d.id] > until || !isHis(world, hero, d)) return false;
        if (!isLeftForGood(from) && !isOfBoss(from, d)) return false;
        if (d.ismoney && !p) hero.role.attr.silver_bind += d.num;
        else if ((!isThere && !d.ismoney) || !take(world, *p, from, d)) left[d.goodstypeid] += d.num;
        refused.erase(d.id);
        gone.push_back(d.id);
        return true;
    });
    if (gone.empty()) return;
    from.tell(m_map_quit_toc{.drops = gone});
    if (isThere)
        p->send(m_common_error_toc{.error_str = left.empty() ? "未拾取的战利品已放入背包"
                                                             : "背包已满，未拾取的战利品已通过邮件发送"});
    if (left.empty()) return;
    std::vector<Reward> goods;
    for (const auto& [typeId, count] : left) goods.push_back({typeId, count});
    writeLetter(
        world, hero.role.base.role_name, kLetter,
        isThere ? "背包已满，您未能带走的战利品已随信送达，请整理背包后提取。" : "您离线时未能拾取的战利品已随信送达。",
        goods);
}
static void leave(World& world, Player& p, Map& from) {
    const bool isCutOff = std::exchange(cutOff, 0) == p.id;
    if (!p.account || !isLeftForGood(from)) return;
    if (isCutOff && Instance::isAwaited(world, p)) return;  // it waits for him, too
    sendAfter(world, *p.account, from, !isCutOff);
}
void sendLoot(World& world, Map& map) {
    for (Account* hero : world.accounts.heroes()) sendAfter(world, *hero, map, false);
}

/// For half a minute it belongs to whoever felled the beast, and to his team; in the imperial tomb to his whole guild.
static bool isReserved(World& world, Map& map, const p_map_drop& drop, const Player& p) {
    constexpr double kReserved = 30;
    constexpr int kTomb = 10533;
    const Player* owner = drop.owner == p.id ? nullptr : map.player(drop.owner);
    if (owner && map.id == kTomb && Guilds::of(world, p) && Guilds::of(world, p) == Guilds::of(world, *owner))
        return false;
    return owner && map.dropEnds[drop.id] - now() > lifeOfLoot(map) - kReserved &&
           std::ranges::count(Teams::of(world, *owner), &p) == 0;
}

void sendTreasure(World& world, Map& map, double time) {
    const auto isGoing = [&](const p_map_drop& d) { return time >= map.dropEnds[d.id] && isOfBoss(map, d); };
    if (std::ranges::none_of(map.drops, isGoing)) return;
    constexpr int kUnread = 20;  // more of them would bury all others
    for (Account* hero : world.accounts.heroes())
        if (countUnread(*hero, kLetter) < kUnread)
            sendAfter(world, *hero, map, world.player(hero->role.base.role_id), time + kMoment);
}

std::map<int, std::function<void(Player&, int typeId)>>& pickedOn() {
    static std::map<int, std::function<void(Player&, int typeId)>> all;
    return all;
}

FAMILY(ground) {
    world.onQuit.push_back([](Player& p) { cutOff = p.id; });
    world.onLeaveMap.push_back([&world](Player& p, Map& from) { leave(world, p, from); });
    world.onKill.push_back([](Player& p, int typeId) {
        constexpr int kBoss = 6;
        const auto* beast = gameconfig::monsterVO[typeId];
        if (beast && beast->displayColor >= kBoss) bossesFell.emplace(p.id, now());
    });
    requests.on<m_map_pick_tos>([&world](Player& p, const m_map_pick_tos& m) {
        if (!p.map) return;
        auto& drops = p.map->drops;
        const auto it = std::find_if(drops.begin(), drops.end(), [&](auto& d) { return d.id == m.drop_id; });
        enum { TooFar = 1201, Taken, Reserved };
        const int why = it == drops.end()                        ? Taken
                        : distance({it->tx, it->ty}, p.tile) > 2 ? TooFar
                        : isReserved(world, *p.map, *it, p)      ? Reserved
                                                                 : 0;
        if (why) return p.send(m_map_pick_toc{.err_code = why, .drop_id = m.drop_id});
        const p_map_drop drop = *it;
        if (!take(world, p, *p.map, drop)) {
            if (isLeftForGood(*p.map) || isOfBoss(*p.map, drop)) refused[drop.id] = p.id;
            return p.send(m_common_error_toc{.error_code = 0, .error_str = "背包已满，请先整理背包"});
        }
        refused.erase(drop.id);
        drops.erase(it);
        p.send(m_map_pick_toc{.drop_id = drop.id});
        p.map->tell(m_map_quit_toc{.drops = {drop.id}});
    });
}

/// Where loot can be seen: beside the fallen, neither at anybody's feet nor behind his body, and with room for its
/// name.
static Tile placeForLoot(World& world, Map& map, Tile fallen, int64_t owner) {
    constexpr int kFar = 3;
    fallen = map.way.getValidNodeByPos(fallen.x, fallen.y, kFar).value_or(fallen);
    const auto isDry = [&](Tile t) { return map.way.isWalkable(t.x, t.y); };
    const auto isCovered = [&map](Tile t) {
        constexpr int kTileWidth = 60, kTileHeight = 30;
        constexpr float kBroad = 0.85f;  // of its height: the pictures are not known here
        const int x = t.x * kTileWidth + kTileWidth / 2, y = t.y * kTileHeight;
        return std::ranges::any_of(map.tall, [=](const vuzivu::MapThing& thing) {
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
