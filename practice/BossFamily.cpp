// Bosses that many fight: of the world and of guilds. Ten wanderers strike along; he falls in three minutes.
#include <algorithm>

#include "gameconfig/mapServerVO.h"
#include "gameconfig/worldBoss.h"
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/boss.h"
#include "proto/dungeon.h"

namespace {

constexpr int kOfGuild = 178, kOfWorld = 219;
constexpr Tile kArrival{30, 46};

std::map<int, const worldBossRow*> fought;  // by kind, while the event lasts: midnight moves nobody's battlefield

const worldBossRow* bossToday(World& world, int kind) {
    if (const auto* row = fought[kind]) return row;
    const int day = int((nextMidnight() - world.openedTime()) / 86400);
    for (const auto& row : gameconfig::worldBoss.rows())
        if (row.npcActionType == kind && row.opendays.holds(std::max(day, 1), world.isMerged())) return &row;
    return nullptr;
}

/// Who lives and who fell, of those that the table puts there.
m_world_boss_fb_info_toc report(const worldBossRow& row, const Map& map) {
    m_world_boss_fb_info_toc info;
    for (size_t i = 0; i + 2 < row.monsters.size(); i += 3) {
        const auto* kind = gameconfig::monsterVO[row.monsters[i]];
        if (!kind) continue;
        const bool lives = std::any_of(map.beasts.begin(), map.beasts.end(),
                                       [&](const Beast& b) { return b.row == kind && !b.isDead(); });
        info.monster_statistic.push_back({.typeid_ = kind->typeid_,
                                          .monster_name = std::string(kind->displayName),
                                          .cur_num = lives ? 1 : 0,
                                          .max_num = 1});
    }
    return info;
}

/// Around the greatest one, whose back stays free: those with blades at its feet, the others behind them.
void gather(World& world, Map& map) {
    constexpr Tile kAround[] = {{-3, 2}, {4, 1}, {-5, 5}, {3, 5}, {6, 4}, {-6, 1}, {-1, 7}, {5, 8}, {-8, 4}, {1, 9}};
    const Tile middle = map.beasts.empty() ? kArrival : map.beasts.front().tile;
    int count = 0, asked = 0;
    for (auto& p : world.players) {
        if (p->session || count == 10 || asked++ % 2) continue;  // every other one stays in the city
        p->path.clear();
        p->nextThought = now() + 600;  // he fights and walks nowhere
        world.enter(*p, map, {middle.x + kAround[count].x, middle.y + kAround[count].y});
        ++count;
    }
}
void disperse(World& world, Map& map) {
    for (Player* p : std::vector(map.players)) {
        if (!p->session)
            p->nextThought = 0,
            world.enter(*p, *world.map(kCity), {95 + world.random(-8, 8), 104 + world.random(-7, 7)});
        else world.moveTo(*p, kCity, {88, 95});
    }
}

void turn(World& world, int kind, bool begins) {
    const worldBossRow* row = bossToday(world, kind);
    Map* map = row ? world.map(row->map_id) : nullptr;
    if (!map) return;
    fought[kind] = begins ? row : nullptr;
    if (!begins) return disperse(world, *map);
    map->beasts.clear();
    for (size_t i = 0; i + 2 < row->monsters.size(); i += 3)
        world.place(*map, row->monsters[i], {row->monsters[i + 1], row->monsters[i + 2]});
    gather(world, *map);
}

/// The greatest one leaves something for everybody around.
void leaveSpoils(World& world, const worldBossRow& row, Map& map, Tile at) {
    for (size_t i = 1; i < row.desc.size(); ++i)  // the first is experience
        world.drop(map, {at.x + int(i % 3) * 2 - 2, at.y + int(i / 3) * 2 - 1}, row.desc[i], 1, false, 0);
}

/// The wanderers' part of the work, each second: most strike the greatest one, the others whoever is near. Each has a
/// rhythm of his own.
void strike(World& world, const worldBossRow& row, Map& map) {
    const int first = row.monsters.empty() ? 0 : row.monsters[0];
    int count = 0;
    for (Player* p : map.players) {
        if (p->session) continue;
        const bool leads = count++ % 5 < 3;
        if (world.random(0, 2) == 0) continue;
        Beast* target = nullptr;
        for (Beast& b : map.beasts) {
            if (b.isDead()) continue;
            const bool isNearer = !target || distance(b.tile, p->tile) < distance(target->tile, p->tile);
            if (leads && b.row->typeid_ == first) target = &b;
            else if (isNearer && !(leads && target && target->row->typeid_ == first)) target = &b;
        }
        if (!target) return;
        const int64_t damage = target->maxHp / (target->row->typeid_ == first ? 700 : 270) + world.random(1, 30);
        target->hp = std::max<int64_t>(0, target->hp - damage);
        map.tell(m_fight_attack_toc{
            .src_id = p->id,
            .skill_id = p->category * 100 + 1,
            .tx = int16_t(target->tile.x),
            .ty = int16_t(target->tile.y),
            .dir = int8_t(directionTo(p->tile, target->tile)),
            .hits = {
                {.is_monster = true, .id = target->id, .damage = int32_t(damage), .multiple = 1, .hp = target->hp}}});
        if (target->isDead()) {
            map.tell(m_map_quit_toc{.monsters = {target->id}});
            if (target->row->typeid_ == first) leaveSpoils(world, row, map, target->tile);
            map.tell(report(row, map));
        }
    }
}

std::vector<int> idsOf(int kind) {
    return kind == kOfGuild ? std::vector{48, 13, 18} : std::vector{20, 21, 22, 23, 24};
}
int64_t endOf(World& world, int kind) {
    int64_t end = 0;
    for (const int id : idsOf(kind)) end = std::max(end, Event::endOf(world, id));
    return end;
}

}  // namespace

EVENT(worldBoss, 240, 20, 21, 22, 23, 24) { turn(world, kOfWorld, begins); }
EVENT(guildBoss, 240, 48, 13, 18) { turn(world, kOfGuild, begins); }

FAMILY(worldBoss) {
    requests.on<m_world_boss_fb_enter_tos>([&world](Player& p, const m_world_boss_fb_enter_tos& m) {
        const auto* row = gameconfig::worldBossByMapId[m.map_id];
        const auto refuse = [&](const char* why) { p.send(m_world_boss_fb_enter_toc{.err_code = 1, .reason = why}); };
        if (!row || row != bossToday(world, row->npcActionType)) return refuse("地图未开放");
        const auto* rules = gameconfig::mapServerVO[m.map_id];
        if (!endOf(world, row->npcActionType)) return refuse("活动尚未开始");
        if (rules && p.level < rules->enter_level) return refuse("等级不足");
        if (row->npcActionType == kOfGuild && !p.account->role.base.family_id) return refuse("加入行会后方可进入");
        world.moveTo(p, m.map_id, kArrival);
    });
    world.onArrive.push_back([&world](Player& p) {  // also when his line was cut
        const auto* row = gameconfig::worldBossByMapId[p.map->id];
        if (!row) return;
        const int64_t end = endOf(world, row->npcActionType);
        if (!end) return world.moveTo(p, kCity, {88, 95});
        p.send(m_map_option_toc{.countdown = end});
        p.send(report(*row, *p.map));
    });
    requests.on<m_world_boss_fb_quit_tos>([&world](Player& p, const m_world_boss_fb_quit_tos&) {
        world.moveTo(p, kCity, {88, 95});
        p.send(m_world_boss_fb_quit_toc{});
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* row = p.map ? gameconfig::worldBossByMapId[p.map->id] : nullptr;
        if (!row) return;
        if (!row->monsters.empty() && row->monsters[0] == typeId) leaveSpoils(world, *row, *p.map, p.tile);
        p.map->tell(report(*row, *p.map));
    });
    Event::everySecond().push_back([](World& w) {
        for (const int kind : {kOfGuild, kOfWorld})
            if (endOf(w, kind))
                if (const auto* row = bossToday(w, kind)) strike(w, *row, *w.map(row->map_id));
    });
}
