// What beasts do by themselves: stroll, hunt, strike, come back.
#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "practice/Quests.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "practice/World.h"

int directionTo(Tile a, Tile b) {
    const double angle = std::atan2(b.x - a.x, a.y - b.y);
    return int(std::lround(angle / 0.78539816) + 8) & 7;
}

static void send(Map& map, const Beast& b) {
    map.tell(m_move_walk_path_toc{
        .is_monster = true, .id = b.id, .tx = int16_t(b.tile.x), .ty = int16_t(b.tile.y), .path = b.pathBytes()});
}
static void walk(Map& map, Beast& b, Tile to, double time, size_t most) {
    b.path = pathOf(map.way.findPath(b.tile.x, b.tile.y, to.x, to.y));
    if (b.path.size() > most) b.path.erase(b.path.begin(), b.path.end() - ptrdiff_t(most));
    b.nextStep = std::max(b.nextStep, time);
    if (!b.path.empty()) send(map, b);
}

/// Past its prey, never over him.
static void walkAround(Map& map, Beast& b, const Player& prey, Tile to, double time) {
    const Tile his = prey.tile;
    const bool wasFree = map.way.isWalkable(his.x, his.y);
    map.way.setWalkable(his.x, his.y, false);
    walk(map, b, to, time, 2);
    map.way.setWalkable(his.x, his.y, wasFree);
}

/// The free tile next to its prey that is nearest to it: a pack stands around him, not on him. Tiles are twice as wide
/// as deep, so there is more room at his sides than behind or before him, or another one.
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
            // the third one at a side goes around him
            const auto neighbours = std::count_if(map.beasts.begin(), map.beasts.end(), [&](auto& o) {
                return &o != &b && !o.isDead() && o.tile.x == t.x && distance(o.tile, t) == 1;
            });
            const int steps = distance(t, b.tile);
            const int way = (steps ? steps : -1) + 2 * std::max(int(neighbours), dx == 0 ? 1 : 0);
            if (!taken && way < nearest) best = t, nearest = way;
        }
    return best;
}

/// Who has just come, or come back to life, is left alone until he moves or strikes.
static bool rests(const Player& p) { return p.nextStep <= p.enteredAt && p.foughtAt <= p.enteredAt; }

/// Whether a fierce beast goes for him: he is near and not just passing by on a long way, and not hunted by enough.
static bool isNoticed(const Map& map, const Beast& b, const Player& p) {
    constexpr int kSight = 4, kMostHunters = 3;
    constexpr size_t kPassing = 5;
    if (!p.session || !p.isThere || p.isDead() || rests(p) || p.path.size() > kPassing) return false;
    if (distance(p.tile, b.tile) > std::min<int>(b.row->displayDistance, kSight)) return false;
    return std::count_if(map.beasts.begin(), map.beasts.end(),
                         [&](auto& o) { return !o.isDead() && o.angryAt == p.id; }) < kMostHunters;
}

/// From the bull king on each boss has a blow that it announces: whoever steps aside finds it out of breath.
static bool hasGreatBlow(const Beast& b) {
    constexpr int kBoss = 6, kBull = 22;
    return b.row->level >= kBull && b.row->type == 1 &&
           (b.row->displayColor >= kBoss || b.row->describe == "首领" || gameconfig::bossInfo[b.row->typeid_]);
}
/// Nobody's first hour ends under a leader: its last blows only graze him. The circles of a great one of his story leave
/// enough to bear its claws until he has drunk, also to a warrior, who stays in all of them.
static int64_t sparing(const Player& p, int64_t damage, bool isNemesis = false) {
    constexpr int kFirstHour = 3600, kGrown = 70;
    const bool isNew = p.account && unixTime() - p.account->role.base.create_time <= kFirstHour && p.level < kGrown;
    if (!isNew && !isNemesis) return damage;
    const int64_t left = isNemesis ? p.maxHp * 2 / 5 : p.maxHp / 8;
    return std::clamp<int64_t>(p.hp - left, 1, damage);
}
void World::strikeGreat(Map& map, Beast& b, Player& prey, double time) {
    constexpr double kWarns = 1.6, kBetween = 9, kGasps = 4;
    constexpr int kSkill = 1, kPercent = 22, kNemesis = 35, kReach = 1, kDizzy = 140051;
    if (!b.strikesAt) {
        b.aim = prey.tile, b.strikesAt = time + kWarns;
        b.nextBlow = b.strikesAt + 1;
        b.dir = directionTo(b.tile, b.aim);
        return map.tell(m_fight_attack_toc{.src_monster = true,
                                           .src_id = b.id,
                                           .skill_id = kSkill,
                                           .tx = int16_t(b.aim.x),
                                           .ty = int16_t(b.aim.y),
                                           .dir = int8_t(b.dir)});
    }
    b.strikesAt = 0, b.nextGreat = time + kBetween;
    m_fight_attack_toc blow{
        .src_monster = true, .src_id = b.id, .tx = int16_t(b.tile.x), .ty = int16_t(b.tile.y), .dir = int8_t(b.dir)};
    std::vector<Player*> hit;
    for (Player* p : map.players)
        if (p->session && p->isThere && !p->isDead() && distance(p->tile, b.aim) <= kReach) hit.push_back(p);
    // a great one of his story wounds him deeply, but kills nobody by that: who falls there all the time is stuck
    const auto damageOf = [&b](Player& p) {
        const bool isNemesis = Quests::isNemesis(p, *b.row);
        const int64_t whole = p.maxHp * (isNemesis ? kNemesis : kPercent) *
                              (100 - Talents::of(p, "抗击") - Talents::of(p, "不动")) / 10000;
        return sparing(p, Rivals::behindShield(p, whole), isNemesis);
    };
    for (Player* p : hit) {
        const int64_t damage = damageOf(*p);
        blow.hits.push_back(
            {.id = p->id, .damage = int32_t(damage), .multiple = 2, .hp = std::max<int64_t>(0, p->hp - damage)});
    }
    if (hit.empty()) {
        b.gaspsUntil = time + kGasps, b.nextBlow = b.gaspsUntil;
        p_map_monster seen = b.seen();  // one sees that it reels
        seen.state_buffs = {{.buff_id = kDizzy, .end_time = unixTime() + int64_t(kGasps)}};
        map.tell(m_map_sight_toc{.monsters = {seen}});
    } else {
        map.tell(blow);
    }
    for (Player* p : hit) hurt(*p, damageOf(*p), std::string(b.row->displayName));
}

void World::think(Map& map, Beast& b, double time) {
    if (b.slowUntil && time >= b.slowUntil && !b.isDead()) {
        b.slowUntil = 0, b.speed = Beast::kPace;
        map.tell(m_map_sight_toc{.monsters = {b.seen()}});
    }
    if (b.isDead()) {
        if (b.once || time < b.backAt) return;
        b.hp = b.maxHp = b.row->hp;  // it may have grown for who felled it
        b.strikers.clear();
        b.id = newId();
        b.tile = b.home;
        b.path.clear();
        b.angryAt = 0;
        return map.tell(m_map_sight_toc{.monsters = {b.seen()}});
    }
    if (time < b.nextThought || b.isThing() || !b.row->moveSpeed) return;  // statues bear whatever comes
    b.nextThought = time + 0.4;
    Player* prey = map.player(b.angryAt);
    if (prey && (prey->isDead() || rests(*prey) || distance(b.tile, b.home) > 14))
        prey = nullptr, b.angryAt = 0, b.strikesAt = 0, walk(map, b, b.home, time, 99);
    // the fierce ones see whoever comes near
    if (!prey && b.row->displayDistance > 0 && b.path.empty())
        for (Player* p : map.players)
            if (isNoticed(map, b, *p)) b.angryAt = p->id;
    if (!prey) {
        const int far = std::min<int>(b.row->patrolRange, 3);
        if (far > 0 && b.path.empty() && random(0, 14) == 0)
            walk(map, b, {b.home.x + random(-far, far), b.home.y + random(-far, far)}, time, 4);
        return;
    }
    if (b.strikesAt) return time >= b.strikesAt ? strikeGreat(map, b, *prey, time) : void();
    if (distance(prey->tile, b.tile) > std::max<int>(b.row->attackRange, 1))
        return walkAround(map, b, *prey, besides(map, b, *prey), time);
    const bool isClose = distance(prey->tile, b.tile) <= 1;
    if (const Tile room = besides(map, b, *prey);
        (isClose || prey->tile.x == b.tile.x) && room.x != b.tile.x && prey->path.empty())
        return walkAround(map, b, *prey, room, time);  // from behind or before him to his side, or out of a crowd
    b.path.clear();
    if (time < b.nextBlow) return;
    if (hasGreatBlow(b) && time >= b.nextGreat) return strikeGreat(map, b, *prey, time);
    b.nextBlow = time + std::max<int>(b.row->attackInterval, 1200) / 1000.0;
    b.dir = directionTo(b.tile, prey->tile);
    // the first fight is everybody's to win
    const int harsh = prey->account && prey->account->role.attr.exp > 0 ? options.harsh : 1;
    const int64_t blow = random(b.row->minAttack, std::max(b.row->minAttack, b.row->maxAttack)) * harsh;
    // no armour makes a boss of his own strength harmless
    constexpr int kOwnStrength = 10, kPart = 50;
    const bool hurts = prey->account && hasGreatBlow(b) && b.row->level + kOwnStrength >= prey->level;
    const int64_t through = prey->bears(time < b.weakUntil ? blow * (10000 - b.weakness) / 10000 : blow);
    const int64_t whole =
        std::max(through * (100 - Talents::spares(*prey, nullptr)) / 100, hurts ? prey->maxHp / kPart : 0);
    constexpr int kPercent = 100, kMostEscapes = 30;  // in a hundred blows
    const bool misses =
        prey->account && random(1, 100) <= std::min(prey->account->role.fight.dodge / kPercent, kMostEscapes);
    const int64_t damage = misses ? 0 : hasGreatBlow(b) ? sparing(*prey, whole) : whole;
    const int64_t left = std::max<int64_t>(0, prey->hp - damage);
    map.tell(m_fight_attack_toc{
        .src_monster = true,
        .src_id = b.id,
        .skill_id = 0,
        .tx = int16_t(b.tile.x),
        .ty = int16_t(b.tile.y),
        .dir = int8_t(b.dir),
        .hits = {{.id = prey->id, .damage = int32_t(damage), .kind = int8_t(misses), .multiple = 1, .hp = left}}});
    if (misses) return;
    hurt(*prey, damage, std::string(b.row->displayName));
    if (const int part = prey->isDead() ? 0 : Talents::returns(*prey))
        wound(*prey, b, std::max<int64_t>(1, damage * part / 100), {.src_id = prey->id, .dir = int8_t(prey->dir)});
}
