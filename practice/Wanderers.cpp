// Players of nobody, who make the city look alive.
#include <algorithm>

#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "practice/Looks.h"
#include "practice/World.h"

static Tile arrivalOn(const Map& map) {
    const auto* row = gameconfig::mapClientVO[map.id];
    return {row->liveMapX, row->liveMapY};
}

/// Whoever stops there hides neither those who arrive nor a townsman nor another passer-by.
static bool hasRoom(const Map& map, const Player& p, Tile at) {
    constexpr int kOffArrival = 3, kApart = 3;
    const auto& people = gameconfig::elementmapnpc[map.id];
    return distance(at, arrivalOn(map)) >= kOffArrival &&
           std::ranges::none_of(people,
                                [&](auto* npc) {
                                    return distance(at, {npc->tx, npc->ty}) < kApart;
                                }) &&
           std::ranges::none_of(map.players, [&](const Player* other) {
               return other != &p && distance(at, other->path.empty() ? other->tile : other->path.front()) < kApart;
           });
}

/// In a crowd the last one tried has to do.
Tile World::strollFrom(const Map& map, const Player& p, int wide, int high) {
    const Tile middle = arrivalOn(map);
    Tile at;
    for (int i = 0; i < 20; ++i) {
        at = {middle.x + random(-wide, wide), middle.y + random(-high, high)};
        if (hasRoom(map, p, at)) break;
    }
    return at;
}

void World::addWanderers(int count) {
    static constexpr const char* kNames[] = {"剑舞红尘", "一笑倾城", "风起_7",   "墨染青衣", "逍遥散人",
                                             "听雨轩主", "踏雪无痕", "醉卧沙场", "月下独酌", "孤城浪子"};
    for (int i = 0; i < count; ++i) {
        auto p = std::make_unique<Player>();
        p->id = newId();
        p->name = kNames[i % int(std::size(kNames))] + (i >= 10 ? std::to_string(i / 10) : std::string());
        p->category = i % 3 + 1;
        p->sex = p->category == 1 ? 1 : 2;
        p->level = random(45, 59);  // they speak to the whole world
        p->hp = p->maxHp = 1000;
        const int grade = random(0, 2) * 3 + 1;
        p->level += (grade - 1) * 3;  // old enough for what he wears
        p->skin.clothes = 1020000 + p->category * 1000 + grade;
        p->skin.weapon = 1010000 + p->category * 1000 + grade;
        if (i % 2) p->level = 80 + i % 9;  // these were reborn
        dressUp(*p, random(0, 59));
        Player& player = *p;
        players.push_back(std::move(p));
        if (Map* home = gameconfig::mapClientVO[kCity] ? map(kCity) : nullptr)
            enter(player, *home, strollFrom(*home, player, 9, 8));
    }
}

void World::wander(Player& p, double time) {
    if (!p.path.empty() || time < p.nextThought) return;
    if (p.work) return void(p.nextThought = time + p.work());
    p.nextThought = time + random(1500, 9000) / 1000.0;
    if (random(0, 24) == 0) chatter(p);
    const Tile to = strollFrom(*p.map, p, 12, 11);
    p.path = pathOf(p.map->way.findPath(p.tile.x, p.tile.y, to.x, to.y));
    const bool isInTheWay =
        std::ranges::any_of(p.path, [here = arrivalOn(*p.map)](Tile at) { return distance(at, here) < 2; });
    if (p.path.size() > 30 || isInTheWay) p.path.clear();
    p.nextStep = time;
    if (!p.path.empty())
        p.map->tell(
            m_move_walk_path_toc{.id = p.id, .tx = int16_t(p.tile.x), .ty = int16_t(p.tile.y), .path = p.pathBytes()});
}

std::map<std::string, Approach::Come>& Approach::all() {
    static std::map<std::string, Come> known;
    return known;
}

/// Whoever stands beside a townsman talks to him, who is on his way wants to get there, and who fights for something
/// picks it up first.
static bool isBusy(const Player& p, double time) {
    constexpr int kNear = 8;
    const auto* rules = gameconfig::mapServerVO[p.map->id];
    const bool isContest = p.map->isCopy || (rules && (rules->is_copy || rules->force_pk_mode > 0));
    if (p.isDead() || !p.path.empty() || isContest || time - p.foughtAt < 15) return true;
    if (std::ranges::any_of(p.map->drops, [&](auto& d) {
            return d.owner == p.id && distance({d.tx, d.ty}, p.tile) <= kNear;
        }))
        return true;
    const auto& people = gameconfig::elementmapnpc[p.map->id];
    return std::any_of(people.begin(), people.end(), [&](auto* npc) {
        return distance({npc->tx, npc->ty}, p.tile) <= 3;
    });
}

static const Kept<int64_t> leftAlone{"left alone"};  // until then, also when he logs in again

void World::approach(Player& p, double time) {
    static constexpr int kYoung = 600, kLooksAround = 60;  // seconds: of a life, on a map
    static constexpr int kFirstErrands = 15;               // up to that level the town leads him from one to the next
    if (time < p.nextApproach || Approach::all().empty()) return;
    p.nextApproach = time + 5;
    if (p.level < kFirstErrands || unixTime() - p.account->role.base.create_time < kYoung ||
        time - p.enteredAt < kLooksAround || unixTime() < leftAlone(p) || isBusy(p, time))
        return;
    // whose turn it is is left to chance; who has no business lets the next one go
    std::vector<Approach::Come> all;
    for (auto& [name, come] : Approach::all()) all.push_back(come);
    std::shuffle(all.begin(), all.end(), dice_);
    if (std::any_of(all.begin(), all.end(), [&](auto come) { return come(*this, p); }))
        leftAlone(p) = unixTime() + random(900, 1800);  // who is in town for a while wants to get something done
}
