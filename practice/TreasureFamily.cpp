// Treasure maps: where their treasures lie, what is in them, and the demons that a dig may raise.
#include "practice/Refusals.h"
#include "practice/Treasure.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/treasure_map.h"
#include "gameconfig/treasure_map_boss.h"
#include "gameconfig/treasure_map_kv.h"
#include "practice/Announce.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "practice/Teams.h"
#include "proto/system.h"
#include "proto/treasure.h"

static constexpr int kOutskirts = 51002, kTreasureMap = 294;

// Draws up to 50 random tiles and takes the first walkable one whose path from the gate is 1 to 70
// steps long. If the map is missing or no draw fits, the gate's own tile is the answer, so a
// caller gets a spot in any case.
p_tile buryTreasure(World& world) {
    constexpr Tile kGate{8, 50};
    constexpr int kTries = 50, kFarthest = 70;
    Map* map = world.map(kOutskirts);
    for (int i = 0; map && i < kTries; ++i) {
        const Tile at{world.random(25, 60), world.random(25, 75)};
        if (!map->way.isWalkable(at.x, at.y)) continue;
        const size_t steps = pathOf(map->way.findPath(kGate.x, kGate.y, at.x, at.y)).size();
        // An empty path is turned down too, so a walkable tile that the search finds no way to is
        // not chosen.
        if (steps > 0 && steps <= kFarthest) return {kOutskirts, int16_t(at.x), int16_t(at.y)};
    }
    return {kOutskirts, kGate.x, kGate.y};
}

/// One of a list of {item, count, bound, …, weight}.
static Reward draw(World& world, const CellLiteral& finds) {
    // The last cell of each find is its weight. With weights 30 and 70 the roll is 1 to 100: a 45
    // leaves 15 after the first find and -55 after the second, so the second is drawn. An empty
    // list gives an empty Reward.
    int64_t all = 0;
    for (const auto& find : finds.list) all += find[find.size() - 1].integer();
    int64_t at = all > 0 ? world.random(1, int(all)) : 0;
    for (const auto& find : finds.list)
        if ((at -= find[find.size() - 1].integer()) <= 0)
            return {.id = int(find[0].integer()), .count = find[1].integer(), .boundMark = find[2].integer() != 0};
    return {};
}

// --- demons ---

namespace {

constexpr int kEntrance = 90000101, kNear = 12;
const std::string kDen = "demon";

struct Digs {
    int count = 0;
    // In unixTime seconds; 0 once the den has been entered.
    int64_t demon = 0;  // until when the den of his last one is open
};
const Kept<Digs> digs{"digs"};
struct Demon {
    const treasure_map_bossRow* row;
    int64_t finder;
};
// Filled by raiseDemon and emptied by close. The ids are those of beasts, so an entry counts only
// while the map still has a beast of that id.
std::map<int64_t, Demon> demons;  // by the entrance of their den

/// The way to his den opens where the hero can go.
void raiseDemon(World& world, Player& p) {
    constexpr int kWilds = 700001;
    const auto* rules = gameconfig::mapServerVO[kWilds];
    // Without a row for the wilds, or below its entry level, the entrance is put in the city
    // instead.
    const bool mayRoam = rules && p.level >= rules->enter_level;
    Map* map = world.map(mayRoam ? kWilds : kCity);
    const auto somewhere = [&] {
        return mayRoam ? Tile{world.random(15, 50), world.random(24, 60)}
                       : Tile{95 + world.random(-8, 8), 104 + world.random(-7, 7)};
    };
    // no beast lies on the entrance
    constexpr int kApart = 5, kTries = 40;
    const auto isTaken = [map](Tile at) {
        return map && std::any_of(map->beasts.begin(), map->beasts.end(),
                                  [at](const Beast& b) { return !b.isDead() && distance(b.tile, at) < kApart; });
    };
    Tile at = somewhere();
    // After 40 more draws the last tile is taken even if a beast is near, so the search always
    // ends.
    for (int i = 0; i < kTries && isTaken(at); ++i) at = somewhere();
    Beast* entrance = map ? world.place(*map, kEntrance, at) : nullptr;
    if (!entrance) return;
    int64_t& until = digs(p).demon;
    // A deadline still ahead means that the entrance is only being put back: it keeps the time it
    // had left and is not announced again.
    const bool isNew = until <= unixTime();
    if (isNew) until = unixTime() + gameconfig::treasure_map_kv[1]->entrance_time;
    // The deadline is kept in unixTime but a beast leaves by now(), so only the seconds remaining
    // are carried over.
    entrance->leavesAt = now() + double(until - unixTime());
    // at its left: further up it would lie under his buttons
    const Tile before = map->way.getValidNodeByPos(entrance->tile.x - 3, entrance->tile.y, 4).value_or(at);
    constexpr int kFirstLevel = 80, kLevelsBetween = 10;
    const int kinds = int(gameconfig::treasure_map_boss.rows().size());
    // One kind for every ten levels from 80 on: level 95 gives 1 + 15 / 10 = 2. Level 60 would
    // give -1 and is raised to 1, and high levels stay at the last kind.
    const auto* demon =
        gameconfig::treasure_map_boss[std::clamp(1 + (p.level - kFirstLevel) / kLevelsBetween, 1, kinds)];
    demons[entrance->id] = {demon, p.id};
    if (const auto* boss = gameconfig::monsterVO[demon->boss_id[0]]; boss && isNew)
        announce(world, p, gameconfig::treasure_map_kv[1]->broadcast2, {std::string(boss->displayName)});
    const p_tile pos{map->id, int16_t(before.x), int16_t(before.y)};
    // The same spot and the id of the entrance are noted for the hero himself, beside what his
    // client is told.
    calledTo(p)["demon"] = {pos, entrance->id};
    p.send(m_treasure_map_demon_toc{.monster_id = demon->boss_id[0], .pos = pos});
}

// The entrance must still be listed in demons, since the extracted entry is read without a check;
// enterDen looks it up first. Clearing the finder's deadline keeps the onEnter handler from
// raising the same demon again.
void close(World& world, Map& map, Beast& entrance) {
    const auto demon = demons.extract(entrance.id);
    if (Account* finder = world.accounts.ofRole(demon.mapped().finder)) digs(*finder).demon = 0;
    entrance.hp = 0;
    map.tell(m_map_quit_toc{.monsters = {entrance.id}});
}

/// He is a match for one who comes alone, however strong; a team is there sooner.
Instance::Plan denOf(World& world, const treasure_map_bossRow& demon, const Player& leader) {
    constexpr int kBlows = 80;
    // Widened to 64 bits before the multiplication. An attack of 1000 gives the boss 80000 and his
    // companion a quarter of it, 20000; an attack below 1 counts as 1.
    const int64_t endurance = int64_t(std::max(leader.attack, 1)) * kBlows;
    const auto& rules = *gameconfig::treasure_map_kv[1];
    const Tile lair{rules.boss_born[1], rules.boss_born[2]};
    // The stay is five seconds longer than the exit time that the result message names.
    Instance::Plan plan{.name = kDen, .map = rules.boss_born[0], .seconds = 600, .stay = rules.exist_time + 5};
    plan.waves = {{{demon.boss_id[0], lair, endurance}, {demon.boss_id[1], {lair.x + 4, lair.y + 2}, endurance / 4}}};
    plan.onArrive = [boss = demon.boss_id[0]](Instance& den, Player& hero) {
        hero.send(m_treasure_map_enter_toc{.monster_type_id = boss, .end_time = unixTime() + den.secondsLeft()});
    };
    // The companion's death changes nothing; the den is won as soon as the boss falls.
    plan.onKill = [&world, &rules, boss = demon.boss_id[0]](Instance& den, Player& hero, int typeId) {
        if (typeId != boss) return;
        if (const auto* lord = gameconfig::monsterVO[boss])
            announce(world, hero, rules.broadcast4, {std::string(lord->displayName)});
        den.end(true);
    };
    // Draws anew at each call, so every hero rewarded in onEnd gets a find of his own.
    plan.share = [&world, &rules] { return std::vector{draw(world, rules.award_items2)}; };
    plan.onEnd = [&world, &rules](Instance& den, Player& hero, bool won) {
        if (won) world.give(hero, den.plan().share());
        enum { State, Closes };
        hero.send(m_treasure_map_challenge_result_toc{
            .type = won ? State : Closes, .is_win = won, .exit_time = unixTime() + rules.exist_time});
    };
    return plan;
}

/// The entrance that he stands before; 0: none.
int64_t entranceAt(const Player& p) {
    // Entrances are tried by ascending id, so of several in reach the lowest id wins, not the
    // nearest.
    for (const auto& [id, demon] : demons)
        if (const Beast* entrance = p.map->beast(id); entrance && distance(entrance->tile, p.tile) <= kNear) return id;
    return 0;
}

// Returns 0 on success, otherwise the refusal that the handler sends back. Nothing is changed
// until all checks have passed and the den is open.
int enterDen(World& world, Player& p, int64_t at) {
    // Held from before the den opens, so that close works on the map where the entrance stands
    // even if the hero has been moved by then.
    Map* const above = p.map;
    Beast* entrance = above->beast(at);
    const auto demon = demons.find(at);
    std::vector<Player*> team = Teams::of(world, p);
    if (!entrance || demon == demons.end() || distance(entrance->tile, p.tile) > kNear) return Refusal::Failed;
    if (team.empty() || team[0] != &p) return Refusal::Failed;  // the leader takes them along
    // Members on another map, more than 12 tiles from the leader or dead are left behind; they do
    // not stop the others.
    std::erase_if(team, [&](Player* m) { return m->map != p.map || distance(m->tile, p.tile) > kNear || m->isDead(); });
    if (!Instance::open(world, team, denOf(world, *demon->second.row, p))) return Refusal::Failed;
    // Only after the den has opened: a refused opening leaves the entrance standing for another
    // try.
    close(world, *above, *entrance);
    return 0;
}

}  // namespace

FAMILY(treasureDemons) {
    Teams::fightAlong().insert(kDen);
    demons.clear();
    world.onEnter.push_back([&world](Player& p) {  // the server has stopped meanwhile: what he dug up is still there
        // His deadline outlives the list of demons, which starts empty. The entrance is raised
        // again only while the deadline is ahead and no listed one is his, so coming back does not
        // make a second.
        const auto isHis = [&p](const auto& one) { return one.second.finder == p.id; };
        if (digs(p).demon > unixTime() && std::ranges::none_of(demons, isHis)) raiseDemon(world, p);
    });
    requests.on<m_treasure_map_enter_tos>([&world](Player& p, const m_treasure_map_enter_tos& m) {
        // Only a refusal is answered here; on success the den's onArrive sends the same message
        // with the boss and the end time.
        if (const int why = enterDen(world, p, m.npc_id)) p.send(m_treasure_map_enter_toc{.err_code = why});
    });
    requests.on<m_treasure_map_zhaomu_tos>([&world](Player& p, const m_treasure_map_zhaomu_tos&) {
        Teams::advertise(world, p, "讨伐魔王");
        p.send(m_treasure_map_zhaomu_toc{});
    });
    requests.on<m_treasure_map_gather_tos>([&world](Player& p, const m_treasure_map_gather_tos&) {
        Teams::gather<m_treasure_map_gather_toc>(world, p, entranceAt(p));
    });
}
APPROACH(demon) {  // the leader of his team calls him
    const auto team = Teams::of(world, p);
    // Acts only for a leader who has no session but is on a map; in all other cases the answer is
    // false.
    if (team.empty() || team[0]->session || !team[0]->map) return false;
    const Player& leader = *team[0];
    Teams::call<m_treasure_map_gather_toc>(p, {leader.map->id, int16_t(leader.tile.x), int16_t(leader.tile.y)});
    return true;
}
COMMAND(demon) { raiseDemon(world, p); }

FAMILY(treasure) {
    requests.on<m_treasure_map_change_map_tos>([&world](Player& p, const m_treasure_map_change_map_tos& m) {
        const p_tile spot{m.mapid, m.tx, m.ty};
        const auto& goods = p.account->goods;
        // He must hold, in bag 1, a map for exactly this spot. This is checked before payment, so
        // a wrong request costs nothing.
        if (std::none_of(goods.begin(), goods.end(), [&](auto& g) { return g.bagid == 1 && g.trearure_pos == spot; }))
            return p.send(m_treasure_map_change_map_toc{.error_code = Refusal::NoSuchItem, .reason = "没有这张藏宝图"});
        const auto* costs = gameconfig::treasure_map_kv[1];
        if (const int missing = world.pay(p, Money::Gold, costs ? costs->trans_money : 10))
            return p.send(m_treasure_map_change_map_toc{.error_code = missing});
        world.moveTo(p, m.mapid, {m.tx, m.ty});
        // The reply waits until he has arrived.
        p.whenThere([&p] { p.send(m_treasure_map_change_map_toc{}); });
    });
    world.onUse.push_back([&world](Player& p, const itemVORow& item, int) {
        constexpr int kBest = 10;  // of a hundred
        const auto* finds = item.kind == kTreasureMap ? gameconfig::treasure_map[1] : nullptr;
        if (!finds) return false;
        constexpr int kAlways = 3, kLucky = 20;  // the third one of a hero; later, of a hundred
        // Counted before the choice, so the first dig is number 1: digs 1 and 2 never raise a
        // demon, the third does, and each later one has 20 chances in 100. A dig that raises one
        // yields no item.
        const int count = ++digs(p).count;
        if (count == kAlways || (count > kAlways && world.random(1, 100) <= kLucky)) {
            p.send(m_common_error_toc{.error_str = "宝箱中封印的魔王苏醒了！"});
            raiseDemon(world, p);
            return true;
        }
        const bool isRare = world.random(1, 100) <= kBest;
        const Reward find = draw(world, isRare ? finds->highest_item : finds->common_item);
        const auto* what = gameconfig::itemVO[find.id];
        // A draw that names no known item gives nothing and reports the use as not done.
        if (!what) return false;
        world.give(p, {find});
        if (isRare) announce(world, p, gameconfig::treasure_map_kv[1]->broadcast1, {std::to_string(find.id)});
        p.send(m_common_error_toc{.error_str =
                                      "挖到了" + std::string(what->name) + "×" + std::to_string(find.count) + "！"});
        return true;
    });
}
