// 支援: a friend, or somebody of his guild, has met a leader who is too strong for one, and calls the hero.
#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "gameconfig/mapServerVO.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Giving.h"
#include "practice/Guilds.h"
#include "proto/role.h"
#include "proto/system.h"

namespace {

constexpr int kOfFriends = 1, kOfGuild = 2, kFromLevel = 22;
// The invitation is open for 60, but the one who called stays for 180, so a hero who accepts late
// still finds him.
constexpr int kCalls = 60, kHoldsOut = 180;  // seconds

// There is one such record for everybody, so one call runs at a time. The map is kept beside the
// foe because a beast is looked up on its map.
struct Help {
    int64_t caller = 0, hero = 0, foe = 0;  // 0: nobody calls
    int map = 0;
    int64_t end = 0;
};
Help help;

// Gives null when nobody calls, when the beast is no longer on the map and when it is dead; the
// callers treat these alike.
Beast* foe(World& world) {
    Beast* beast = help.foe ? world.map(help.map)->beast(help.foe) : nullptr;
    return beast && !beast->isDead() ? beast : nullptr;
}

/// The greatest of those on the open lands whom the hero can face, unless somebody is at him already.
Beast* leaderFor(World& world, const Player& hero, Map*& land) {
    constexpr int kOpenLand = 1;
    Beast* found = nullptr;
    for (const auto& row : gameconfig::bossInfo.rows()) {
        const auto* kind = gameconfig::monsterVO[row.bossId];
        const auto* rules = kind ? gameconfig::mapServerVO[kind->findMapName] : nullptr;
        // The order matters: without a kind there are no rules, and that test ends the row before
        // kind->level is read. On equal levels the leader found first stays.
        if (row.TypeID != kOpenLand || !rules || rules->is_copy || kind->level > hero.level ||
            rules->enter_level > hero.level || (found && kind->level <= found->row->level))
            continue;
        Map* map = world.map(kind->findMapName);
        if (!map) continue;
        // Full health and no anger mean that nobody has begun with him. If none on this map is
        // untouched, the lesser leader found before remains the choice.
        for (Beast& b : map->beasts)
            if (b.row == kind && b.hp == b.maxHp && !b.angryAt) found = &b, land = map;
    }
    return found;
}

/// One alone hardly scratches him.
double strive(World& world, Player& p) {
    constexpr double kRhythm = 1.1;
    Beast* leader = foe(world);
    if (!leader) return kRhythm;
    // This is a show for those on the map: it sends a damage of 10 to 99 but the target's health
    // as it stands, and nothing is subtracted.
    const auto blow = [&](Body& from, Body& to, bool byBeast, int skill) {
        from.dir = directionTo(from.tile, to.tile);
        p.map->tell(m_fight_attack_toc{
            .src_monster = byBeast,
            .src_id = from.id,
            .skill_id = skill,
            .tx = int16_t(to.tile.x),
            .ty = int16_t(to.tile.y),
            .dir = int8_t(from.dir),
            .hits = {
                {.is_monster = !byBeast, .id = to.id, .damage = world.random(10, 99), .multiple = 1, .hp = to.hp}}});
    };
    // Category 2 strikes with skill 201, for example.
    blow(p, *leader, false, p.category * 100 + 1);
    // Once the leader is angry at somebody, his feigned blows at the caller end.
    if (!leader->angryAt) blow(*leader, p, true, 0);
    return kRhythm;
}

bool call(World& world, Player& hero) {
    if (help.caller || hero.level < kFromLevel) return false;
    const Guild* guild = Guilds::of(world, hero);
    const auto caller = std::ranges::find_if(world.players, [&](auto& p) {
        // Free is who has no player behind him, no work, and stands alive in the city; this keeps
        // played heroes from being moved about.
        const bool isFree = !p->session && !p->work && p->map && p->map->id == kCity && !p->isDead();
        return isFree && (Friends::are(hero, *p) || (guild && Guilds::of(world, *p) == guild));
    });
    Map* land = nullptr;
    Beast* leader = caller == world.players.end() ? nullptr : leaderFor(world, hero, land);
    if (!leader) return false;
    Player& p = **caller;
    // Must be filled before the work starts, since strive() finds the leader through it. A caller
    // other than 0 also turns further calls away.
    help = {p.id, hero.id, leader->id, land->id, unixTime() + kHoldsOut};
    p.path.clear();
    p.work = [&world, &p] { return strive(world, p); };
    world.enter(p, *land, {leader->tile.x + 1, leader->tile.y + 1});
    // Sent after he has entered, so that the hero is led to the tile where he really stands.
    hero.send(m_role2_call_toc{.type = Friends::are(hero, p) ? kOfFriends : kOfGuild,
                               .src_role_name = p.name,
                               .map_id = land->id,
                               .tx = p.tile.x,
                               .ty = p.tile.y,
                               .timeout = unixTime() + kCalls});
    return true;
}

// --- the banner of a guild ---

std::map<int64_t, int64_t> rallied;  // whom nobody plays and who stands by it, until when

/// It calls all of the guild who play; of the others some are there at once, the more the better it is.
std::string rally(World& world, Player& p, int others) {
    // An empty answer means success, any other text is the reason for the refusal.
    const Guild* guild = Guilds::of(world, p);
    if (!guild) return "加入行会后方可召集同伴";
    if (p.map->isCopy) return "此处不能召集同伴";
    bool isHeard = false;
    for (Player* mate : Guilds::present(world, *guild)) {
        const bool isFree = !mate->session && !mate->work && mate->map && mate->map->id == kCity && !mate->isDead();
        // Whoever is played is called without limit. Of the others, those who are busy use up no
        // place: with 2 places the count falls to 1, to 0, and the third free one is passed over.
        if (mate == &p || (!mate->session && (!isFree || --others < 0))) continue;
        isHeard = true;
        if (mate->session) {
            mate->send(m_role2_call_toc{.type = kOfGuild,
                                        .src_role_name = p.name,
                                        .map_id = p.map->id,
                                        .tx = p.tile.x,
                                        .ty = p.tile.y,
                                        .timeout = unixTime() + kCalls});
            continue;
        }
        mate->path.clear();
        // He does nothing there, but having work at all keeps him from being taken as free by
        // another call or banner.
        mate->work = [] { return double(kCalls); };
        rallied[mate->id] = unixTime() + kHoldsOut;
        world.enter(*mate, *p.map, {p.tile.x + world.random(-2, 2), p.tile.y + world.random(-2, 2)});
    }
    return isHeard ? "" : "行会中没有其他同伴在线";
}
void leaveBanners(World& world) {
    std::erase_if(rallied, [&](const auto& one) {
        if (one.second > unixTime()) return false;
        // His work is ended before he goes home, so that he counts as free again in the city.
        if (Player* mate = world.player(one.first)) mate->work = {}, world.enter(*mate, *world.map(kCity), {95, 104});
        return true;
    });
}

/// He goes home when the leader has fallen, or nobody came.
void everySecond(World& world) {
    if (!help.caller || (foe(world) && unixTime() < help.end)) return;
    Player *caller = world.player(help.caller), *hero = world.player(help.hero);
    // Both are read before the record is cleared, because foe() looks into it. Clearing comes
    // before the test for a missing caller, so that one who is gone cannot block later calls.
    const bool isBeaten = !foe(world);
    const int land = help.map;
    help = {};
    if (!caller) return;
    // Thanks go to the hero if he stands on the leader's map at the end; when the time ran out
    // nobody is thanked.
    if (isBeaten && hero && hero->map && hero->map->id == land)
        hero->send(m_common_error_toc{.error_str = caller->name + "：多谢相助！"});
    caller->work = {};
    world.enter(*caller, *world.map(kCity), {95, 104});
}

}  // namespace

FAMILY(help) {
    constexpr std::pair<int, int> kBanners[] = {{1261309, 2}, {1261310, 4}, {1261311, 8}};  // copper, silver, gold
    Event::everySecond().push_back(everySecond);
    Event::everySecond().push_back(leaveBanners);
    // The number is copied into each function, as the table of banners ends with this one.
    for (const auto& [banner, others] : kBanners)
        Giving::ways()[banner] = [&world, others](Player& p, const itemVORow&, const m_item_use_tos&) {
            return rally(world, p, others);
        };
}
APPROACH(help) { return call(world, p); }
