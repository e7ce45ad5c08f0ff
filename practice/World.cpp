#include "practice/World.h"

#include <algorithm>

#include "gameconfig/elementpos.h"
#include "gameconfig/mapTransferVO.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Instance.h"
#include "practice/Picked.h"
#include "practice/Talents.h"

Drawers& drawersOf(Account& account) { return account.drawers; }
Drawers& drawersOf(World& world) { return world.accounts.world; }
Drawers& drawersOf(Player& player) {
    static Drawers wanderers;  // nobody asks what they keep
    return player.account ? player.account->drawers : wanderers;
}

World::World(const Options& o) : options(o), accounts(o.accountsFile), dice_(o.seed) { addWanderers(o.others); }
World::~World() {
    for (auto& p : players)
        if (p->account) keep(*p);
}

std::vector<Family::Listen>& Family::all() {
    static std::vector<Listen> families;
    return families;
}

std::unique_ptr<Map> World::emptyMap(int id) {
    std::string error;
    auto data = vuzivu::VuzivuMcm::load(options.assets + "/map/mcm/" + std::to_string(id) + ".mcm", error);
    if (data) return std::make_unique<Map>(id, *data);
    static std::set<int> told;  // whoever needs it asks again and again: it may still be painted
    if (told.insert(id).second) std::fprintf(stderr, "practice: no map %d: %s\n", id, error.c_str());
    return nullptr;
}

Map* World::map(int id, int twin) {
    const auto it = maps_.find({id, twin});
    if (it != maps_.end()) return it->second.get();
    auto map = emptyMap(id);
    if (!map) return nullptr;
    // nobody arrives in somebody's place
    for (const auto* at : gameconfig::elementmapnpc[id]) map->way.setWalkable(at->tx, at->ty, false);
    for (const auto* at : gameconfig::elementmapmonster[id])
        if (Beast* b = place(*map, at->id, {at->tx, at->ty})) b->once = false;
    return (maps_[{id, twin}] = std::move(map)).get();
}

Beast* World::place(Map& map, int typeId, Tile at, int64_t hp, const Banner& banner) {
    const auto* row = gameconfig::monsterVO[typeId];
    if (!row) return nullptr;
    Beast b;
    b.id = newId();
    b.tile = b.home = map.way.getValidNodeByPos(at.x, at.y, 8).value_or(at);
    b.dir = random(0, 7);
    b.speed = Beast::kPace;
    b.hp = b.maxHp = hp > 0 ? hp : std::max<int64_t>(row->hp, 1);
    b.row = row, b.banner = banner;
    b.once = true;
    b.nextThought = now() + random(0, 4000) / 1000.0;
    map.beasts.push_back(std::move(b));
    map.tell(m_map_sight_toc{.monsters = {map.beasts.back().seen()}});
    return &map.beasts.back();
}

/// Whoever hears of it may take him elsewhere at once: he leaves that place, too.
static void leaveMap(World& world, Player& player) {
    while (player.map && std::erase(player.map->players, &player)) {
        Map& from = *player.map;
        from.tell(m_map_quit_toc{.roles = {player.id}});
        for (auto& told : world.onLeaveMap) told(player, from);
    }
}

/// Two who arrive at one gate stand side by side, and so does whoever is sent to one of the town.
static Tile freePlace(const Map& map, Tile at) {
    const auto isTaken = [&](Tile t) {
        return std::ranges::any_of(map.players, [&](const Player* p) { return p->tile == t; });
    };
    for (const Tile t : {at, Tile{at.x + 1, at.y}, {at.x - 1, at.y}, {at.x, at.y + 1}, {at.x, at.y - 1}})
        if (map.way.isWalkable(t.x, t.y) && !isTaken(t)) return t;
    const Tile near = map.way.getValidNodeByPos(at.x, at.y, 8).value_or(at);
    return near == at ? at : freePlace(map, near);
}

void World::enter(Player& player, Map& to, Tile at) {
    leaveMap(*this, player);
    player.path.clear();
    player.tile = freePlace(to, at);
    player.map = &to;
    player.isThere = false;
    player.enteredAt = now();
    player.nextStep = 0;
    to.players.push_back(&player);
    to.tell(m_map_sight_toc{.roles = {player.seen()}}, &player);
}

void World::moveTo(Player& player, int mapId, Tile at) {
    if (Map* to = map(mapId)) moveTo(player, *to, at);
}
void World::moveTo(Player& player, Map& to, Tile at) {
    if (player.isDead()) player.hp = player.maxHp, player.tellFight();  // nobody is led away to lie there
    enter(player, to, at);
    player.send(m_map_change_toc{.map_id = to.id, .tx = int16_t(player.tile.x), .ty = int16_t(player.tile.y)});
}

Player* World::player(int64_t id) {
    const auto it = std::find_if(players.begin(), players.end(), [&](auto& p) { return p->id == id; });
    return it == players.end() ? nullptr : it->get();
}

bool World::isNameTaken(const std::string& name) const {
    return accounts.isNameTaken(name) || std::ranges::any_of(players, [&](auto& p) { return p->name == name; });
}

void World::leave(Session& session) {
    Player* player = session.player;
    if (!player) return;
    keep(*player);
    for (auto& told : onQuit) told(*player);
    // the world may end with the last one who plays; until then his mates may pick it up
    if (std::ranges::none_of(players, [&](auto& p) { return p->session && p.get() != player; }))
        for (auto& [place, land] : maps_) sendLoot(*this, *land);
    leaveMap(*this, *player);
    accounts.save();
    session.player = nullptr;
    std::erase_if(players, [&](auto& p) { return p.get() == player; });
}

void World::step(Map& map, double time) {
    for (Beast& b : map.beasts) {
        if (b.leavesAt && time >= b.leavesAt && !b.isDead()) b.hp = 0, map.tell(m_map_quit_toc{.monsters = {b.id}});
        b.step(time);
        think(map, b, time);
    }
    std::erase_if(map.beasts, [&](auto& b) { return b.once && b.isDead() && time > b.backAt; });
    sendTreasure(*this, map, time);
    // what nobody picks up is gone after a while
    std::vector<int64_t> gone;
    std::erase_if(map.drops, [&](auto& d) {
        if (time < map.dropEnds[d.id]) return false;
        gone.push_back(d.id);
        return true;
    });
    if (!gone.empty()) map.tell(m_map_quit_toc{.drops = gone});
}

void World::step() {
    const double time = now();
    for (auto& [id, map] : maps_) step(*map, time);
    for (size_t i = 0; i < instances.size(); ++i) step(instances[i]->map(), time);
    for (size_t i = 0; i < instances.size(); ++i) instances[i]->step();
    std::erase_if(instances, [this](auto& instance) {
        if (!instance->isDeserted()) return false;
        sendLoot(*this, instance->map());  // of those who have not come back
        return true;
    });
    Event::step(*this);
    for (size_t i = 0; i < players.size(); ++i) {
        Player& p = *players[i];
        if (!p.map || p.isDead()) continue;
        while (p.step(time)) {
            // a gate takes whoever steps into it, but not him who has just come out
            for (const auto* gate : gameconfig::mapTransferVO2[p.map->id])
                if (p.session && time - p.enteredAt > 1 && std::abs(gate->mapX - p.tile.x) <= 1 &&
                    std::abs(gate->mapY - p.tile.y) <= 1) {
                    if (!Dungeons::through(p, gate->parChildMapId))
                        moveTo(p, gate->parChildMapId, {gate->tar_tx, gate->tar_ty});
                    break;
                }
        }
        if (!p.session) wander(p, time);
        else if (p.isThere) noticeDay(p), giveWaiting(p), approach(p, time);
        if (!p.session || time <= p.nextHeal) continue;
        if (auto& fight = p.account->role.fight; p.hp < p.maxHp || fight.mp < fight.max_mp) {
            p.nextHeal = time + 5;
            p.hp = std::min(p.maxHp, p.hp + p.maxHp / 50 + 1);
            fight.mp = std::min(fight.max_mp, fight.mp + fight.max_mp * (100 + Talents::of(p, "聚气")) / 2500 + 1);
            p.tellFight();
        }
    }
    if (time - saved_ > 20) {
        saved_ = time;
        for (auto& p : players)
            if (p->account) keep(*p);
        accounts.save();
    }
}
