#include "practice/World.h"

#include <algorithm>
#include <ctime>

#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapTransferVO.h"

int64_t unixTime() { return int64_t(std::time(nullptr)); }

static constexpr int kDirX[8] = {0, 1, 1, 1, 0, -1, -1, -1}, kDirY[8] = {-1, -1, 0, 1, 1, 1, 0, -1};

// --- bodies ---

std::string Body::pathBytes() const {
    std::string bytes;
    for (const Tile t : path) bytes += {char(t.x), char(t.y)};
    return bytes;
}

bool Body::step(double time) {
    if (path.empty() || time < nextStep) return false;
    const Tile to = path.back();
    path.pop_back();
    for (int d = 0; d < 8; ++d)
        if (tile.x + kDirX[d] == to.x && tile.y + kDirY[d] == to.y) dir = d;
    const bool diagonal = to.x != tile.x && to.y != tile.y;
    tile = to;
    nextStep = std::max(nextStep, time - 0.2) + (diagonal ? 85.0 : 60.0) / std::max(speed, 1);
    return true;
}

p_map_role Player::seen() const {
    p_map_role r{.role_id = id,
                 .role_name = name,
                 .sex = int8_t(sex),
                 .category = int8_t(category),
                 .level = int16_t(level),
                 .hp = hp,
                 .max_hp = maxHp};
    r.move_speed = int16_t(speed);
    r.skin = skin;
    if (account && !account->role.base.cur_title.empty()) r.title = account->role.base.cur_title.front();
    r.pos = {int16_t(tile.x), int16_t(tile.y), int8_t(dir)};
    r.path = pathBytes();
    return r;
}

Map::Map(int i, vuzivu::VuzivuMcm d) : id(i), data(std::move(d)) { way.setMap(data); }
Beast* Map::beast(int64_t id) {
    const auto it = std::find_if(beasts.begin(), beasts.end(), [&](auto& b) { return b.id == id; });
    return it == beasts.end() ? nullptr : &*it;
}
Player* Map::player(int64_t id) {
    const auto it = std::find_if(players.begin(), players.end(), [&](auto* p) { return p->id == id; });
    return it == players.end() ? nullptr : *it;
}

// --- the world ---

World::World(const Options& options) : options_(options), accounts_(options.accountsFile), dice_(options.seed) {
    addWanderers(options.others);
}
World::~World() {
    for (auto& p : players_)
        if (p->account) keep(*p);
}

void World::listen(Requests& r) {
    listenLogin(r);
    listenMap(r);
    listenFight(r);
    listenGoods(r);
    listenRole(r);
    listenChat(r);
    listenMission(r);
    listenSkill(r);
    listenLook(r);
}

Map* World::map(int id) {
    const auto it = maps_.find(id);
    if (it != maps_.end()) return it->second.get();
    std::string error;
    auto data = vuzivu::VuzivuMcm::load(options_.assets + "/map/mcm/" + std::to_string(id) + ".mcm", error);
    if (!data) {
        std::fprintf(stderr, "practice: no map %d: %s\n", id, error.c_str());
        return nullptr;
    }
    auto map = std::make_unique<Map>(id, std::move(*data));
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
    accounts_.save();
    if (player->map) {
        std::erase(player->map->players, player);
        player->map->tell(m_map_quit_toc{.roles = {player->id}});
    }
    session.player = nullptr;
    std::erase_if(players_, [&](auto& p) { return p.get() == player; });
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
    for (size_t i = 0; i < players_.size(); ++i) {
        Player& p = *players_[i];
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
        for (auto& p : players_)
            if (p->account) keep(*p);
        accounts_.save();
    }
}

// --- beasts ---

static int distance(Tile a, Tile b) { return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)); }
static int directionTo(Tile a, Tile b) {
    const double angle = std::atan2(b.x - a.x, a.y - b.y);
    return int(std::lround(angle / 0.78539816) + 8) & 7;
}

static void send(Map& map, const Beast& b) {
    map.tell(m_move_walk_path_toc{
        .is_monster = true, .id = b.id, .tx = int16_t(b.tile.x), .ty = int16_t(b.tile.y), .path = b.pathBytes()});
}
static void walk(Map& map, Beast& b, Tile to, double time, size_t most) {
    const std::string way = map.way.findPath(b.tile.x, b.tile.y, to.x, to.y);
    b.path.clear();
    for (size_t i = 0; i + 1 < way.size(); i += 2) b.path.push_back({uint8_t(way[i]), uint8_t(way[i + 1])});
    if (b.path.size() > most) b.path.erase(b.path.begin(), b.path.end() - ptrdiff_t(most));
    b.nextStep = std::max(b.nextStep, time);
    if (!b.path.empty()) send(map, b);
}

/// The free tile next to its prey that is nearest to it: a pack stands around him, not on him.
static Tile besides(const Map& map, const Beast& b, const Player& prey) {
    Tile best = prey.tile;
    int nearest = 999;
    for (int dx = -1; dx <= 1; ++dx)
        for (int dy = -1; dy <= 1; ++dy) {
            const Tile t{prey.tile.x + dx, prey.tile.y + dy};
            const bool taken = (dx == 0 && dy == 0) || !map.way.isWalkable(t.x, t.y) ||
                               std::any_of(map.beasts.begin(), map.beasts.end(), [&](auto& o) {
                                   return &o != &b && !o.isDead() && distance(o.tile, t) == 0;
                               });
            if (!taken && distance(t, b.tile) < nearest) best = t, nearest = distance(t, b.tile);
        }
    return best;
}

void World::think(Map& map, Beast& b, double time) {
    if (b.isDead()) {
        if (time < b.backAt) return;
        b.hp = b.maxHp;
        b.id = newId();
        b.tile = b.home;
        b.path.clear();
        b.angryAt = 0;
        p_map_monster seen{.monsterid = b.id,
                           .typeid_ = b.row->typeid_,
                           .monster_name = std::string(b.row->displayName),
                           .monster_type = b.row->type,
                           .hp = b.hp,
                           .max_hp = b.maxHp,
                           .move_speed = int16_t(b.speed),
                           .pos = {int16_t(b.tile.x), int16_t(b.tile.y), int8_t(b.dir)}};
        return map.tell(m_map_sight_toc{.monsters = {seen}});
    }
    if (time < b.nextThought || b.isThing()) return;
    b.nextThought = time + 0.4;
    Player* prey = map.player(b.angryAt);
    if (prey && (prey->isDead() || distance(b.tile, b.home) > 14))
        prey = nullptr, b.angryAt = 0, walk(map, b, b.home, time, 99);
    // the fierce ones see whoever comes near
    if (!prey && b.row->displayDistance > 0 && b.path.empty())
        for (Player* p : map.players)
            if (p->session && !p->isDead() && time - p->enteredAt > 3 &&
                distance(p->tile, b.tile) <= std::min<int>(b.row->displayDistance, 4))
                b.angryAt = p->id;
    if (!prey) {
        if (b.path.empty() && random(0, 14) == 0)
            walk(map, b, {b.home.x + random(-3, 3), b.home.y + random(-3, 3)}, time, 4);
        return;
    }
    if (distance(prey->tile, b.tile) > std::max<int>(b.row->attackRange, 1))
        return walk(map, b, besides(map, b, *prey), time, 2);
    b.path.clear();
    if (time < b.nextBlow) return;
    b.nextBlow = time + std::max<int>(b.row->attackInterval, 1200) / 1000.0;
    b.dir = directionTo(b.tile, prey->tile);
    // the first fight is everybody's to win
    const int harsh = prey->account && prey->account->role.attr.exp > 0 ? options_.harsh : 1;
    const int64_t damage = std::max<int64_t>(
        1, random(b.row->minAttack, std::max(b.row->minAttack, b.row->maxAttack)) * harsh - prey->defence / 2);
    const int64_t left = std::max<int64_t>(0, prey->hp - damage);
    map.tell(m_fight_attack_toc{.src_monster = true,
                                .src_id = b.id,
                                .skill_id = 0,
                                .tx = int16_t(b.tile.x),
                                .ty = int16_t(b.tile.y),
                                .dir = int8_t(b.dir),
                                .hits = {{.id = prey->id, .damage = int32_t(damage), .multiple = 1, .hp = left}}});
    hurt(*prey, damage, std::string(b.row->displayName));
}

// --- those who make the place look alive ---

void World::addWanderers(int count) {
    static constexpr const char* kNames[] = {"剑舞红尘", "一笑倾城", "风起长安", "墨染青衣", "逍遥散人",
                                             "听雨轩主", "踏雪无痕", "醉卧沙场", "月下独酌", "孤城浪子"};
    for (int i = 0; i < count; ++i) {
        auto p = std::make_unique<Player>();
        p->id = newId();
        p->name = kNames[i % int(std::size(kNames))] + (i >= 10 ? std::to_string(i / 10) : std::string());
        p->category = i % 3 + 1;
        p->sex = p->category == 1 ? 1 : 2;
        p->level = random(5, 60);
        p->hp = p->maxHp = 1000;
        const int grade = random(0, 2) * 3 + 1;
        p->skin.clothes = 1020000 + p->category * 1000 + grade;
        p->skin.weapon = 1010000 + p->category * 1000 + grade;
        Player& player = *p;
        players_.push_back(std::move(p));
        const auto* city = gameconfig::mapClientVO[100002];
        if (city) enter(player, 100002, {city->liveMapX + random(-9, 9), city->liveMapY + random(-8, 8)});
    }
}

void World::wander(Player& p, double time) {
    if (!p.path.empty() || time < p.nextThought) return;
    p.nextThought = time + random(1500, 9000) / 1000.0;
    if (random(0, 24) == 0) chatter(p);
    const auto* home = gameconfig::mapClientVO[p.map->id];
    const Tile to{home->liveMapX + random(-12, 12), home->liveMapY + random(-11, 11)};
    const std::string way = p.map->way.findPath(p.tile.x, p.tile.y, to.x, to.y);
    for (size_t i = 0; i + 1 < way.size(); i += 2) p.path.push_back({uint8_t(way[i]), uint8_t(way[i + 1])});
    if (p.path.size() > 30) p.path.clear();
    p.nextStep = time;
    if (!p.path.empty())
        p.map->tell(
            m_move_walk_path_toc{.id = p.id, .tx = int16_t(p.tile.x), .ty = int16_t(p.tile.y), .path = p.pathBytes()});
}
