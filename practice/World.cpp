#include "practice/World.h"

#include <algorithm>
#include <ctime>

#include "gameconfig/elementpos.h"
#include "gameconfig/mapTransferVO.h"

int64_t unixTime() {
    static const double start = double(std::time(nullptr)) - now();
    return int64_t(start + now());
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

Map* World::map(int id) {
    const auto it = maps_.find(id);
    if (it != maps_.end()) return it->second.get();
    std::string error;
    auto data = vuzivu::VuzivuMcm::load(options.assets + "/map/mcm/" + std::to_string(id) + ".mcm", error);
    if (!data) {
        std::fprintf(stderr, "practice: no map %d: %s\n", id, error.c_str());
        return nullptr;
    }
    auto map = std::make_unique<Map>(id, *data);
    // nobody arrives in somebody's place
    for (const auto* at : gameconfig::elementmapnpc[id]) map->way.setWalkable(at->tx, at->ty, false);
    for (const auto* at : gameconfig::elementmapmonster[id])
        if (const auto* row = gameconfig::monsterVO[at->id]) {
            Beast b;
            b.id = newId();
            b.tile = b.home = {at->tx, at->ty};
            b.dir = random(0, 7);
            b.speed = 110;
            b.hp = b.maxHp = row->hp;
            b.row = row;
            b.nextThought = now() + random(0, 4000) / 1000.0;
            map->beasts.push_back(std::move(b));
        }
    return (maps_[id] = std::move(map)).get();
}

void World::enter(Player& player, int mapId, Tile at) {
    Map* to = map(mapId);
    if (!to) return;
    if (player.map) {
        std::erase(player.map->players, &player);
        player.map->tell(m_map_quit_toc{.roles = {player.id}});
    }
    player.path.clear();
    player.tile = to->way.getValidNodeByPos(at.x, at.y, 8).value_or(at);
    player.map = to;
    player.enteredAt = now();
    to->players.push_back(&player);
    to->tell(m_map_sight_toc{.roles = {player.seen()}}, &player);
}

void World::moveTo(Player& player, int mapId, Tile at) {
    if (!map(mapId)) return;
    enter(player, mapId, at);
    player.send(m_map_change_toc{.map_id = mapId, .tx = int16_t(player.tile.x), .ty = int16_t(player.tile.y)});
}

void World::leave(Session& session) {
    Player* player = session.player;
    if (!player) return;
    keep(*player);
    accounts.save();
    if (player->map) {
        std::erase(player->map->players, player);
        player->map->tell(m_map_quit_toc{.roles = {player->id}});
    }
    session.player = nullptr;
    std::erase_if(players, [&](auto& p) { return p.get() == player; });
}

void World::step() {
    const double time = now();
    for (auto& [id, map] : maps_) {
        for (Beast& b : map->beasts) {
            b.step(time);
            think(*map, b, time);
        }
        // what nobody picks up is gone after a while
        std::vector<int64_t> gone;
        std::erase_if(map->drops, [&](auto& d) {
            if (time < map->dropEnds[d.id]) return false;
            gone.push_back(d.id);
            return true;
        });
        if (!gone.empty()) map->tell(m_map_quit_toc{.drops = gone});
    }
    for (size_t i = 0; i < players.size(); ++i) {
        Player& p = *players[i];
        if (!p.map || p.isDead()) continue;
        while (p.step(time)) {
            // a gate takes whoever steps into it, but not him who has just come out
            for (const auto* gate : gameconfig::mapTransferVO2[p.map->id])
                if (p.session && time - p.enteredAt > 1 && std::abs(gate->mapX - p.tile.x) <= 1 &&
                    std::abs(gate->mapY - p.tile.y) <= 1) {
                    moveTo(p, gate->parChildMapId, {gate->tar_tx, gate->tar_ty});
                    break;
                }
        }
        if (!p.session) wander(p, time);
        if (p.session && time > p.nextHeal && p.hp < p.maxHp) {
            p.nextHeal = time + 5;
            p.hp = std::min(p.maxHp, p.hp + p.maxHp / 50 + 1);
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
