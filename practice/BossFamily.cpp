// Bosses that many fight: of the world and of guilds. Ten wanderers strike along; he falls in three minutes.
#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/worldBoss.h"
#include "practice/Announce.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Post.h"
#include "practice/Spoils.h"
#include "practice/World.h"
#include "proto/boss.h"
#include "proto/chat.h"
#include "proto/dungeon.h"

namespace {

constexpr int kOfGuild = 178, kOfWorld = 219;

std::vector<int> idsOf(int kind) {
    return kind == kOfGuild ? std::vector{48, 13, 18} : std::vector{20, 21, 22, 23, 24};
}

/// Who has done how much of the work, until the last boss has fallen or the time is over.
struct Battle {
    const worldBossRow* row = nullptr;      // midnight moves nobody's battlefield
    std::map<int64_t, int64_t> life;        // of each boss, when it was last looked at
    std::map<int64_t, int64_t> by, guilds;  // blows by player and by guild
    int64_t over = 0;                       // when all are led out; 0: somebody lives
    Spoils spoils{};
};
std::map<int, Battle> battles;  // by kind, while the event lasts

const worldBossRow* bossToday(World& world, int kind) {
    if (const auto it = battles.find(kind); it != battles.end()) return it->second.row;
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

Battle* battleOn(const Map* map) {
    for (auto& [kind, battle] : battles)
        if (map && battle.row->map_id == map->id) return &battle;
    return nullptr;
}
/// Heroes bring companions.
bool isBoss(const worldBossRow& row, const Beast& beast) {
    return std::ranges::count(row.monsters, beast.row->typeid_) > 0;
}
void credit(World& world, Battle& battle, const Player& p, const Beast& boss, int64_t blow) {
    battle.life.try_emplace(boss.id, boss.maxHp).first->second -= blow;
    battle.by[p.id] += blow;
    if (const Guild* guild = Guilds::of(world, p)) battle.guilds[guild->id] += blow;
}
/// What no wanderer did was his work: blows, poison, his companion's bites.
void creditHero(World& world, Player& p) {
    Battle* battle = battleOn(p.map);
    if (!battle) return;
    for (const Beast& boss : p.map->beasts)
        if (isBoss(*battle->row, boss))
            credit(world, *battle, p, boss, battle->life.try_emplace(boss.id, boss.maxHp).first->second - boss.hp);
}

/// Each guild has its part of the prize, and so has each of its heroes who fought; who has lost his line reads of it.
void payGuilds(World& world, Battle& battle) {
    constexpr int64_t kFund = 10'000'000, kForComing = 100, kForBlows = 500;
    int64_t all = 0;
    for (const auto& [id, blows] : battle.guilds) all += blows;
    if (all <= 0) return;
    for (const auto& [id, blows] : battle.guilds)
        if (Guild* guild = Guilds::find(world, id)) Guilds::earn(world, *guild, kFund * blows / all);
    for (const auto& [id, blows] : battle.by) {
        Account* hero = blows ? world.accounts.ofRole(id) : nullptr;
        Guild* guild = hero ? Guilds::find(world, hero->role.base.family_id) : nullptr;
        p_family_member* member = guild ? Guilds::member(*guild, id) : nullptr;
        if (!member) continue;
        const int64_t ofGuild = battle.guilds[guild->id], points = kForComing + kForBlows * blows / all;
        Player* p = world.player(id);
        if (!p) {
            member->family_contribution = hero->role.attr.family_contribute += points;
            writeLetter(world, hero->role.base.role_name, "行会BOSS",
                        "您离线期间，行会BOSS之战已结束，您获得" + std::to_string(points) + "点贡献度！", {});
            continue;
        }
        Guilds::contribute(world, *p, points);
        say(*p, guild->name + "造成" + std::to_string(ofGuild * 100 / all) + "%的伤害，行会资金增加" +
                    std::to_string(kFund * ofGuild / all / 10000) + "万，您获得" + std::to_string(points) +
                    "点贡献度！");
    }
    battle.by.clear(), battle.guilds.clear();
}

/// After the last one there is time to pick up what lies there.
void look(World& world, Map& map) {
    constexpr int kToPickUp = 20;
    Battle* battle = battleOn(&map);
    map.tell(report(*gameconfig::worldBossByMapId[map.id], map));
    const auto lives = [&](const Beast& b) { return !b.isDead() && isBoss(*battle->row, b); };
    if (!battle || battle->over || std::ranges::any_of(map.beasts, lives)) return;
    battle->over = unixTime() + kToPickUp;
    map.tell(m_map_option_toc{.countdown = battle->over});
    for (const Player* p : map.players) say(*p, "首领已全部击败！" + std::to_string(kToPickUp) + "秒后离开此地。");
    if (battle->row->npcActionType == kOfGuild) payGuilds(world, *battle);
}

/// The greatest one leaves something for everybody around, and all learn from its fall as the killer does.
void leaveSpoils(World& world, const worldBossRow& row, Map& map, Tile at, const Player* killer = nullptr) {
    constexpr int kExperience = 22800100;
    const auto* greatest = gameconfig::monsterVO[row.monsters[0]];
    Battle* battle = battleOn(&map);
    for (Player* p : std::vector(map.players)) {
        if (greatest && battle && p->session) battle->spoils.add(p->id, kExperience, greatest->exp);
        if (greatest && p != killer) world.gainExp(*p, greatest->exp), world.countKind(*p, "boss", greatest->level);
    }
    for (size_t i = 1; i < row.desc.size(); ++i)  // the first is experience
        world.drop(map, {at.x + int(i % 3) * 2 - 2, at.y + int(i / 3) * 2 - 1}, row.desc[i], 1, false, 0);
    if (row.npcActionType != kOfGuild) return;
    constexpr int kMore = 4;  // of all that the calendar names
    const auto& named = gameconfig::activity[idsOf(kOfGuild).front()]->rewardsId;
    for (int i = 0; i < kMore; ++i)
        world.drop(map, {at.x + i * 2 - 3, at.y + 5}, named[size_t(world.random(1, int(named.size()) - 1))], 1, false,
                   0);
}

constexpr int kToTheGuests = 5;  // whoever arrives comes from the lower left

/// As long as it hunts no guest it goes for those who stand where it looks; none of them falls.
void strikeBack(World& world, Beast& beast, const Player& p) {
    const int way = directionTo(beast.tile, p.tile);
    if (beast.angryAt || now() < beast.nextBlow || (way != kToTheGuests && way != kToTheGuests + 1)) return;
    beast.nextBlow = now() + std::max<int>(beast.row->attackInterval, 1200) / 1000.0;
    beast.dir = way;
    beast.nextThought = beast.nextBlow;  // and turns away for nobody
    p.map->tell(m_fight_attack_toc{.src_monster = true,
                                   .src_id = beast.id,
                                   .tx = int16_t(beast.tile.x),
                                   .ty = int16_t(beast.tile.y),
                                   .dir = int8_t(way),
                                   .hits = {{.id = p.id, .damage = world.random(10, 99), .multiple = 1, .hp = p.hp}}});
}

/// A wanderer's part of the work, about once a second: he strikes whom he stands around, with what his class can do.
void strike(World& world, const worldBossRow& row, Player& p) {
    constexpr int kReach = 6;
    constexpr int kSkills[][2] = {{101, 103}, {201, 205}, {301, 303}};
    Map& map = *p.map;
    const auto target = std::find_if(map.beasts.begin(), map.beasts.end(), [&](const Beast& b) {
        return !b.isDead() && isBoss(row, b) && distance(b.tile, p.tile) <= kReach;
    });
    if (target == map.beasts.end()) return;
    const bool isGreatest = target->row->typeid_ == row.monsters[0];
    const int64_t damage = target->maxHp / (isGreatest ? 1100 : 420) + world.random(1, 30);
    const int64_t before = std::exchange(target->hp, std::max<int64_t>(0, target->hp - damage));
    if (Battle* battle = battleOn(&map)) credit(world, *battle, p, *target, before - target->hp);
    map.tell(m_fight_attack_toc{
        .src_id = p.id,
        .skill_id = kSkills[std::clamp(p.category, 1, 3) - 1][world.random(0, 3) == 0],
        .tx = int16_t(target->tile.x),
        .ty = int16_t(target->tile.y),
        .dir = int8_t(directionTo(p.tile, target->tile)),
        .hits = {{.is_monster = true, .id = target->id, .damage = int32_t(damage), .multiple = 1, .hp = target->hp}}});
    if (!target->isDead()) return strikeBack(world, *target, p);
    map.tell(m_map_quit_toc{.monsters = {target->id}});
    if (isGreatest) leaveSpoils(world, row, map, target->tile);
    look(world, map);
}

/// Around the greatest one, those with blades at its belly and its tail: the place before its face is the guests', with
/// room around it. The last ones keep the lesser ones busy, who live apart.
void gather(World& world, const worldBossRow& row, Map& map) {
    struct Post {
        size_t beast;
        int x, y;
    };
    constexpr Post kPosts[] = {{0, 0, 2}, {0, -5, -2}, {0, -2, 5}, {0, 3, 1},  {0, -2, -4},
                               {0, 2, 4}, {1, -2, 1},  {2, 2, 1},  {1, 2, -1}, {2, -2, -1}};
    size_t count = 0, asked = 0;
    const auto isMate = [&](const Player& p) {  // of a hero who plays: his own guild comes with him
        const Guild* guild = row.npcActionType == kOfGuild ? Guilds::of(world, p) : nullptr;
        return guild && std::ranges::any_of(world.players, [&](auto& hero) {
                   return hero->session && Guilds::of(world, *hero) == guild;
               });
    };
    for (auto& p : world.players) {
        if (p->session || Fighters::of(*p) || count == std::size(kPosts)) continue;  // nor who came for a contest
        if (!isMate(*p) && asked++ % 2) continue;  // every other one stays in the city
        const Post& post = kPosts[count++];
        if (post.beast >= map.beasts.size()) continue;
        const Tile at = map.beasts[post.beast].tile;
        p->path.clear();
        p->work = [&world, &row, &fighter = *p] {
            strike(world, row, fighter);
            return world.random(75, 110) / 100.0;  // each has a rhythm of his own
        };
        world.enter(*p, map, {at.x + post.x, at.y + post.y});
    }
}
void disperse(World& world, Map& map) {
    for (Player* p : std::vector(map.players)) {
        if (!p->session)
            p->work = {}, world.enter(*p, *world.map(kCity), {95 + world.random(-8, 8), 104 + world.random(-7, 7)});
        else world.moveTo(*p, kCity, {88, 95});
    }
}

void turn(World& world, int kind, bool begins) {
    const worldBossRow* row = bossToday(world, kind);
    Map* map = row ? world.map(row->map_id) : nullptr;
    if (!map) return;
    if (!begins) {
        if (const auto it = battles.find(kind); it != battles.end() && kind == kOfGuild) payGuilds(world, it->second);
        disperse(world, *map);  // what still lay there for him comes along, and counts
        if (auto past = battles.extract(kind))
            past.mapped().spoils.tell(world, kind == kOfGuild ? "行会BOSS之战已结束，您" : "世界BOSS之战已结束，您");
        return;
    }
    battles[kind] = {.row = row};
    map->beasts.clear();
    for (size_t i = 0; i + 2 < row->monsters.size(); i += 3)
        if (Beast* beast = world.place(*map, row->monsters[i], {row->monsters[i + 1], row->monsters[i + 2]}))
            beast->dir = kToTheGuests;
    gather(world, *row, *map);
}

int64_t endOf(World& world, int kind) {
    int64_t end = 0;
    for (const int id : idsOf(kind)) end = std::max(end, Event::endOf(world, id));
    const auto battle = battles.find(kind);
    return battle != battles.end() && battle->second.over ? std::min(end, battle->second.over) : end;
}

}  // namespace

EVENT(worldBoss, 240, 20, 21, 22, 23, 24) { turn(world, kOfWorld, begins); }
EVENT(guildBoss, 240, 48, 13, 18) { turn(world, kOfGuild, begins); }

FAMILY(worldBoss) {
    for (const auto& row : gameconfig::worldBoss.rows())
        Spoils::watch(row.map_id, row.map_id, [](const Player& p) {
            Battle* battle = battleOn(p.map);
            return battle ? &battle->spoils : nullptr;
        });
    requests.on<m_world_boss_fb_enter_tos>([&world](Player& p, const m_world_boss_fb_enter_tos& m) {
        const auto* row = gameconfig::worldBossByMapId[m.map_id];
        const auto refuse = [&](const char* why) { p.send(m_world_boss_fb_enter_toc{.err_code = 1, .reason = why}); };
        if (!row || row != bossToday(world, row->npcActionType)) return refuse("地图未开放");
        const auto* rules = gameconfig::mapServerVO[m.map_id];
        if (!endOf(world, row->npcActionType)) return refuse("活动尚未开始");
        if (rules && p.level < rules->enter_level) return refuse("等级不足");
        if (row->npcActionType == kOfGuild && !p.account->role.base.family_id) return refuse("加入行会后方可进入");
        const Tile boss{row->monsters[1], row->monsters[2]}, at{boss.x - 3, boss.y + 2};  // he sees it and who is there
        p.dir = directionTo(at, boss);
        world.moveTo(p, m.map_id, at);
    });
    world.onArrive.push_back([&world](Player& p) {  // also when his line was cut
        const auto* row = gameconfig::worldBossByMapId[p.map->id];
        if (!row) return;
        const int64_t end = endOf(world, row->npcActionType);
        if (!end) return world.moveTo(p, kCity, {88, 95});
        if (Battle* battle = battleOn(p.map)) battle->spoils.come(p.id);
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
        creditHero(world, p);
        if (!row->monsters.empty() && row->monsters[0] == typeId) leaveSpoils(world, *row, *p.map, p.tile, &p);
        look(world, *p.map);
    });
    world.onBlow.push_back([&world](Player& p, bool given) {
        if (given) creditHero(world, p);
    });
    Event::everySecond().push_back([](World& w) {
        for (const int kind : {kOfGuild, kOfWorld})
            if (const auto it = battles.find(kind);
                it != battles.end() && it->second.over && it->second.over <= unixTime())
                for (const int id : idsOf(kind)) Event::end(w, id);
    });
}
