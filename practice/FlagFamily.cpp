// The guilds' war for flags: fifteen of them stand there for whoever takes them; each brings its guild score as long as it is held.
#include <algorithm>

#include "gameconfig/cross_gvg_flag.h"
#include "gameconfig/cross_gvg_reward.h"
#include "gameconfig/elementpos.h"
#include "practice/Announce.h"
#include "practice/Boards.h"
#include "practice/CrossMaps.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/ScoreRewards.h"
#include "practice/Touches.h"
#include "proto/crossgvg.h"

namespace {

constexpr int kEvent = 70, kMap = 300007, kSeconds = 240, kLarge = 30000701, kSmall = 30000702, kOfEach = 5;
constexpr const char *kHome = "练习一区", *kRivals[] = {"凌霄阁", "沧海盟"};
constexpr Tile kCamps[] = {{40, 66}, {16, 20}, {62, 20}};  // of the first hero's guild, of the others
constexpr Tile kFurther = {40, 12};                        // of heroes who are in another one

// The owner is a guild's id, and 0 until somebody takes it. The flag as the map shows it is a
// Beast, matched to this record by its place.
struct Flag {
    Tile at;
    bool isLarge = false;
    int64_t owner = 0;
};
// All that is known of one war, thrown away as a whole when the next contest begins or this one
// ends. Guilds are kept by guild id, heroes by player id; a hero's name stands beside his deeds
// because he is paid by name, even when he is offline.
struct War {
    int64_t end = 0;  // 0: none is on
    // Guild of the first hero to enter. It becomes camp 1 and gets the first home; 0 until then.
    int64_t firstGuild = 0;
    std::vector<Flag> flags;
    std::map<int64_t, p_cross_gvg_rank> guilds;
    std::map<int64_t, std::pair<std::string, Deeds>> heroes;
};
War war;

void add(World& world, const Guild& guild, const char* server) {
    auto& row = war.guilds[guild.id];
    // A row that was just created has no family_id, so adding a guild twice changes nothing and
    // keeps its score.
    if (row.family_id) return;
    const p_family_member* leader = Guilds::leader(guild);
    row = {.family_id = guild.id,
           .server_name = server,
           .family_name = guild.name,
           .owner_name = leader ? leader->role_name : Guilds::stranger(int(guild.id % 40)).role_name};
    // Where no account is found, owner_power stays 0, and enter later fills it in by the hero's
    // measure.
    if (const Account* hero = leader ? world.accounts.ofRole(leader->role_id) : nullptr)  // also one who is away
        row.owner_power = hero->role.fight.combat_power;
}
// Sorts by score and also writes the ranks back into war.guilds, which everySecond and conclude
// read afterwards. Equal scores keep the order of guild ids: guilds 1, 2 and 3 with 30, 50 and 30
// points are ranked 2, 1 and 3.
std::vector<p_cross_gvg_rank> ranking() {
    std::vector<p_cross_gvg_rank> list;
    for (const auto& [id, row] : war.guilds) list.push_back(row);
    std::ranges::stable_sort(list, std::ranges::greater(), &p_cross_gvg_rank::score);
    for (size_t i = 0; i < list.size(); ++i) war.guilds[list[i].family_id].rank = list[i].rank = int(i) + 1;
    return list;
}

m_cross_gvg_flag_list_toc listOf() {
    m_cross_gvg_flag_list_toc list;
    for (const Flag& flag : war.flags) {
        const auto guild = war.guilds.find(flag.owner);
        list.flag_list.push_back({.pos = {kMap, int16_t(flag.at.x), int16_t(flag.at.y)}});
        // A flag that nobody holds has owner 0, which is no guild in the war, and is sent without
        // an owner.
        if (guild != war.guilds.end())
            list.flag_list.back().owner = {flag.owner, guild->second.server_name, guild->second.family_name};
    }
    return list;
}
// With notOf, flags of that guild are passed over; 0 leaves all of them in. Of two equally near
// ones the earlier in the list wins. Gives null when none is left, and the pointer holds only as
// long as war.flags is unchanged.
Flag* nearest(const Player& p, int64_t notOf = 0) {
    Flag* best = nullptr;
    for (Flag& flag : war.flags)
        if ((!notOf || flag.owner != notOf) && (!best || distance(flag.at, p.tile) < distance(best->at, p.tile)))
            best = &flag;
    return best;
}

/// On its map each guild is a camp of its own.
int campOf(int64_t guild) {
    if (guild == war.firstGuild) return 1;
    for (int i = 0; i < int(std::size(kRivals)); ++i)
        if (war.guilds[guild].family_name == kRivals[i]) return i + 2;
    // Camps 1 to 3 are given out above, so a guild with id 5 gets camp 8 and meets none of them.
    return int(std::size(kCamps) + guild);
}
/// Its new owners stand over it, and leave it alone.
void take(Map& map, Flag& flag, int64_t guild) {
    flag.owner = guild;
    for (Beast& b : map.beasts) {
        // The war's flag and the beasts on the map are separate records; one tile of slack joins
        // them.
        if (distance(b.home, flag.at) > 1) continue;
        b.banner = {war.guilds[guild].family_name + "·" + std::string(b.row->displayName), campOf(guild)};
        // A flag that was struck down is dead by now. One that a stranger takes by standing there
        // still lives, and must be taken off the players' screens first.
        if (!b.isDead()) map.tell(m_map_quit_toc{.monsters = {b.id}});
        b.hp = 0, b.backAt = now();  // and is there for the next one
    }
}

/// A hero's own people are as eager as he: nobody wins by standing there.
bool waits(const Player& p) {
    constexpr double kRests = 20;
    bool hasHero = false;
    for (const Player* hero : p.map->players) {
        // Fighters called up have no session and don't count here. With no hero of the guild on
        // the map the answer is false, and the strangers keep their quicker pace.
        if (!hero->session || hero->familyId != p.familyId) continue;
        // One hero who has moved lately is enough to end the waiting for his whole guild.
        if (now() - hero->nextStep < kRests) return false;
        hasHero = true;
    }
    return hasHero;
}

/// A stranger takes what is not his guild's; on his way he fights only who stands before him.
double takeFlags(Player& p) {
    constexpr int kReach = 2, kFights = 4;
    Flag* flag = nearest(p, p.familyId);
    // The dead and those of his own camp are no challenge; anyone else within four tiles is.
    const bool isChallenged = std::ranges::any_of(p.map->players, [&](const Player* other) {
        return !other->isDead() && Fighters::campOf(*other) != Fighters::campOf(p) &&
               distance(other->tile, p.tile) <= kFights;
    });
    if (!flag || isChallenged) return 0;
    // Walks nearer in short stretches, choosing the flag anew each time, since it may have changed
    // hands on the way.
    if (distance(flag->at, p.tile) > kReach) return Fighters::walk(p, flag->at, 12), 0.5;
    take(*p.map, *flag, p.familyId);
    if (flag->isLarge) announce(*p.map, p, gameconfig::cross_gvg_flag[kLarge]->show_id);
    // After a flag he pauses 8, or 20 while the heroes of his own guild stand idle.
    return waits(p) ? 20 : 8;
}

void everySecond(World& world) {
    Map* map = war.end ? world.map(kMap) : nullptr;
    // While nobody is on the map, the flags bring no score.
    if (!map || map->players.empty()) return;
    constexpr int kQuick = 5;  // times the pace of the table, as the whole war is
    // A score_cd of 30 pays whenever the Unix time divides by 6. It has to be at least 5, or the
    // whole-number division would give a modulus of 0. Flags without an owner fail the contains
    // test and bring nothing.
    for (const Flag& flag : war.flags)
        if (const auto& row = *gameconfig::cross_gvg_flag[flag.isLarge ? kLarge : kSmall];
            war.guilds.contains(flag.owner) && unixTime() % (row.score_cd / kQuick) == 0)
            war.guilds[flag.owner].score += row.score;
    // Called for the ranks it writes back, so that the rows sent below fit the new scores.
    ranking();
    for (const Player* p : map->players) {
        const Guild* guild = p->session && p->isThere ? Guilds::of(world, *p) : nullptr;
        if (!guild) continue;
        const auto& own = war.guilds[guild->id];
        p->send(m_cross_gvg_info_toc{.score = own.score, .rank = own.rank, .remain_time = int(war.end - unixTime())});
    }
}

void begin(World& world) {
    war = {.end = unixTime() + kSeconds};
    for (const auto* at : gameconfig::elementmapmonster[kMap])
        war.flags.push_back({.at = {at->tx, at->ty}, .isLarge = at->id == kLarge});
    // The rivals stand in the ranking from the start, at no points, even if no hero ever comes.
    for (const char* name : kRivals) add(world, Guilds::found(world, name), "练习二区");
}
// Has to run before war is reset: it needs the final scores and the heroes' deeds. ranking() comes
// first because the payment reads the ranks it stores.
void conclude(World& world) {
    const m_cross_gvg_rank_toc last{.kind = 2, .rank_list = ranking()};
    for (auto& [id, hero] : war.heroes) {
        if (const Player* p = world.player(id)) p->send(last);
        Account* account = world.accounts.ofRole(id);  // also who has lost his line fought for his guild
        const Guild* guild = account ? Guilds::of(world, asLastSeen(*account)) : nullptr;
        // The rank is that of the guild he belongs to now. Without a guild he is paid for his
        // other deeds alone.
        if (guild) hero.second["rank"] = war.guilds[guild->id].rank;
        payDeeds(world, hero.first, "跨服行会战", gameconfig::cross_gvg_reward, hero.second);
    }
}

/// Five of each guild come, with the first hero who is there to be their measure. His own are weaker: he counts, too.
void callUp(World& world, Map& map, const Guild& guild, Tile home, const Player& hero) {
    // The guild's fighters are called once: as long as one of them is on the map, later heroes
    // bring no more.
    if (std::ranges::any_of(map.players, [&](const Player* p) { return !p->session && p->familyId == guild.id; }))
        return;
    constexpr int kForeign = 35, kOwn = 28;
    const auto members = Guilds::idle(world, guild, kOfEach);
    for (int i = 0; i < kOfEach; ++i) {
        const p_family_member* member = size_t(i) < members.size() ? &members[size_t(i)] : nullptr;  // else a friend
        // The five stand in a zigzag around home: x is shifted by −4, −2, 0, 2 and 4, y by 0 and 2
        // in turn.
        Fighters::call(world, map,
                       {.camp = campOf(guild.id),
                        .home = {home.x + i * 2 - 4, home.y + i % 2 * 2},
                        .strength = hero.familyId == guild.id ? kOwn : kForeign,
                        .server = member ? "" : "练习二区",
                        .name = member ? member->role_name : "",
                        .guild = &guild,
                        .duty = takeFlags,
                        .category = member ? member->category : 0},
                       hero);
    }
}

// Gives back the reason for a refusal, or an empty string when he is in. The order matters: the
// guild must be known before campOf is asked, and he must be on the map before callUp reads p.map.
std::string enter(World& world, Player& p) {
    if (std::string why = CrossMaps::refusal(world, p, kEvent); !why.empty()) return why;
    const Guild* guild = Guilds::of(world, p);
    if (!guild) return "加入行会后方可参加";
    if (!war.guilds.contains(guild->id)) {
        if (!war.firstGuild) war.firstGuild = guild->id;
        add(world, *guild, kHome);
    }
    war.heroes.try_emplace(p.id, p.name, Deeds{{"enter", 1}});  // who comes back keeps what he did
    const int camp = campOf(guild->id);
    // A second guild of heroes can't share the first one's home, and starts at the far end of the
    // map.
    const Tile home = camp == 1 ? kCamps[0] : kFurther;
    CrossMaps::take(world, p, kMap, home);
    Fighters::enlist(p, {.camp = camp, .home = home});
    Event::join(world, p, kEvent);
    // Fills in a leader's power where none is known. Of the hero's own power his guild's leader
    // gets 34 to 41 percent, the first rival 42 to 49 and the second 50 to 57; a value already set
    // is left alone.
    const auto measureLeader = [&](const Guild& of, int place) {  // he stands above his people
        if (int64_t& leads = war.guilds[of.id].owner_power; !leads)
            leads = Fighters::powerOf(p) * (8 * (place + 1) + world.random(26, 33)) / 100;
    };
    measureLeader(*guild, 0);
    callUp(world, *p.map, *guild, home, p);
    for (int i = 0; i < int(std::size(kRivals)); ++i) {
        const Guild& other = Guilds::found(world, kRivals[i]);
        measureLeader(other, i + 1);
        callUp(world, *p.map, other, kCamps[i + 1], p);
    }
    return {};
}

}  // namespace

// Runs at the start and at the end of a contest. The old war is settled first, then its state and
// the map are cleared, and only a beginning sets up a new one.
CONTEST(flags, kSeconds, kEvent) {
    if (war.end) conclude(world);
    war = {};
    if (Map* map = world.map(kMap)) {
        Fighters::dismissAll(*map);
        // A copy of the list, since sending heroes home may change the map's own.
        for (Player* p : std::vector(map->players)) CrossMaps::home(world, *p);
        for (Beast& flag : map->beasts) flag.banner = {};
    }
    if (begins) begin(world);
}

FAMILY(flags) {
    Event::everySecond().push_back(everySecond);
    CrossMaps::door(kMap, kMap, enter);
    Fighters::onFall().push_back([](Player& fallen, Player* by) {
        if (!war.end || !fallen.map || fallen.map->id != kMap) return;
        // Only heroes who entered have deeds. Called fighters may fall or kill without being
        // written down, and by is null when nobody did it.
        if (war.heroes.contains(fallen.id)) ++war.heroes[fallen.id].second["be_killed"];
        if (by && war.heroes.contains(by->id)) ++war.heroes[by->id].second["kill_role"];
    });
    // The answer is the reason why he may not strike the flag; an empty one lets him. The flag
    // nearest to him is taken for the one he strikes.
    for (const int kind : {kLarge, kSmall})
        guards()[kind] = [&world](Player& p) -> std::string {
            const Flag* flag = nearest(p);
            const Guild* guild = Guilds::of(world, p);
            return !war.end || !flag || !guild ? "活动尚未开启" : flag->owner == guild->id ? "此旗已归本行会所有" : "";
        };
    world.onKill.push_back([&world](Player& p, int typeId) {
        // Kills anywhere else, or of other beasts on this map, are none of the war's business.
        if (!p.map || p.map->id != kMap || (typeId != kLarge && typeId != kSmall)) return;
        Flag* flag = nearest(p);
        const Guild* guild = Guilds::of(world, p);
        if (!war.end || !flag || !guild) return;
        take(*p.map, *flag, guild->id);
        announce(*p.map, p, gameconfig::cross_gvg_flag[typeId]->show_id);
        ++war.heroes[p.id].second["pick_flag"];
    });
    requests.on<m_cross_gvg_flag_list_tos>([](Player& p, const m_cross_gvg_flag_list_tos&) { p.send(listOf()); });
    requests.on<m_cross_gvg_rank_tos>([](Player& p, const m_cross_gvg_rank_tos& m) {
        // The client's kind is sent back as it came; the final list from conclude bears 2.
        p.send(m_cross_gvg_rank_toc{.kind = m.kind, .rank_list = ranking()});
    });
}
