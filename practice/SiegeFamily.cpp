// The castle: who holds the city, the statues, and the fight for it. Two guilds of strangers storm it; whoever fells the
// lord's statue holds the city until somebody else does.
#include <algorithm>

#include "gameconfig/mobai.h"
#include "gameconfig/siege.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Gifts.h"
#include "practice/Guilds.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/dungeon.h"
#include "proto/hefu.h"
#include "proto/map.h"
#include "proto/ranking.h"
#include "proto/role.h"
#include "proto/siege.h"

namespace {

enum Deed { SignUp = 1, Reward_, Enter = 6, Starts, Salary = 9, FirstLord };
constexpr int kSeconds = 180, kStatue = 10930300, kLord = 1019, kDeputy = 1020, kToken = 2160001;
constexpr Tile kGate{30, 40}, kThrone{30, 24};

struct Castle {
    int64_t guild = 0;
    std::vector<int64_t> signedUp;
    int64_t day = 0;                   // of the list
    int64_t merge = 0, firstLord = 0;  // when servers merged, and who won the city first after that
    bool isRewarded = false;
};
const Kept<Castle> castle{"castle"};
struct Today {
    std::map<int, int> worships;
    std::vector<int> fetched;  // deeds
};
const KeptToday<Today> today_{"castle"};
const Kept<std::set<int>> titles{"titles"};

struct Fight {
    int64_t holder = 0;  // a guild
    double risesAt = 0;  // the statue
    bool isOn = false;
};
Fight fight;

/// Whoever is a member, as he looks: a hero who plays, one who is away, or somebody whom nobody plays.
Player lookOf(World& world, const p_family_member& who) {
    Player seen;
    if (const Player* here = world.player(who.role_id)) {
        seen.sex = here->sex, seen.category = here->category, seen.skin = here->skin;
    } else if (!Guilds::describeStranger(who.role_id, seen)) {
        seen.category = std::clamp(who.category, 1, 3);
        seen.sex = seen.category == 1 ? 1 : 2;
        seen.skin.weapon = 1010014 + seen.category * 1000, seen.skin.clothes = 1020013 + seen.category * 1000;
    }
    seen.skin.mounts = 0;
    return seen;
}

Guild* holder(World& world) {
    Guild* guild = Guilds::find(world, castle(world).guild);
    if (!guild && (guild = Guilds::find(world, "听雪楼"))) castle(world).guild = guild->id;
    return guild;
}

m_siege_info_toc record(World& world) {
    const Guild* guild = holder(world);
    const p_family_member* lord = guild ? Guilds::leader(*guild) : nullptr;
    if (!lord) return {};
    const Player look = lookOf(world, *lord);
    return {.king_id = lord->role_id,
            .king_name = lord->role_name,
            .king_family = guild->id,
            .king_category = look.category,
            .king_sex = look.sex,
            .king_skin = look.skin};
}

m_siege_office_roles_toc offices(World& world) {
    m_siege_office_roles_toc reply;
    const Guild* guild = holder(world);
    if (!guild) return reply;
    reply.family_name = guild->name;
    for (const auto& one : guild->members) {
        if (one.title > Guilds::Elder) continue;
        const Player look = lookOf(world, one);
        reply.list.push_back({one.title, one.role_name, look.category, look.sex, look.skin});
    }
    return reply;
}

void tellWorships(Player& p) {
    m_worship_info_toc reply;
    for (const auto& [type, count] : today_(p).worships) reply.info.push_back({type, count});
    p.send(reply);
}

/// The three strongest of their class, whose statues stand in the city.
void tellChampions(World& world, Player& p) {
    m_ranking_statue_toc reply;
    for (int category = 1; category <= 3; ++category) {
        p_family_member who = Guilds::stranger(category * 3);
        who.category = category;
        const Player look = lookOf(world, {.role_id = 0, .category = category});
        reply.info.push_back({.category = category, .role_id = who.role_id, .sex = look.sex, .skin = look.skin});
    }
    p.send(reply);
}

std::string signUp(World& world, Player& p, int& code) {
    constexpr int kNoToken = 8;
    Guild* guild = Guilds::of(world, p);
    if (!guild) return "加入行会后方可报名";
    if (Guilds::titleOf(world, p) > Guilds::ViceLeader) return "只有会长、副会长才可以报名";
    Castle& c = castle(world);
    if (std::exchange(c.day, today()) != today()) c.signedUp.clear();
    if (std::ranges::count(c.signedUp, guild->id)) return "你的行会已经报名";
    if (!world.takeItems(p, kToken, 1)) return code = kNoToken, "报名攻城需要攻城令";
    c.signedUp.push_back(guild->id);
    return {};
}

/// What the lord's people are paid each day.
std::string fetch(World& world, Player& p, int deed) {
    const Guild* guild = Guilds::of(world, p);
    if (!guild || guild != holder(world)) return "只有城主行会的成员才可以领取";
    const int title = Guilds::titleOf(world, p);
    if (deed == Salary && title > Guilds::Elder) return "只有城主、副城主和长老才有工资";
    auto& fetched = today_(p).fetched;
    if (std::ranges::count(fetched, deed)) return "今日已领取";
    fetched.push_back(deed);
    if (deed == Salary) world.gain(p, Money::BoundGold, gameconfig::siege[1]->salary / title);
    else world.give(p, 22800102, 1, true), world.give(p, 22700101, 3, true);
    return {};
}

/// Whose city it was first after the merge has a gift of his own, once.
std::string rewardFirstLord(World& world, Player& p) {
    Castle& c = castle(world);
    if (c.merge != world.openedTime() || c.firstLord != p.id || !world.isMerged()) return "只有合服首位城主才可以领取";
    if (std::exchange(c.isRewarded, true)) return "已经领取过该奖励";
    giveGift(world, p, gameconfig::siege[1]->mergeReward[0].id, 1);
    return {};
}
m_merge_activity_toc firstLord(World& world) {
    enum { Waits = 1, Taken };
    const Castle& c = castle(world);
    if (!world.isMerged() || c.merge != world.openedTime()) return {};
    return {.can_fetch_role = c.firstLord, .siege_fetch = c.isRewarded ? Taken : Waits};
}

void raiseStatue(World& world, Map& map, const Player& measure) {
    constexpr int kBlows = 60;
    world.place(map, kStatue, kThrone, std::max<int64_t>(1000, int64_t(measure.attack) * kBlows));
}

void fell(World& world, const Player& p) {
    fight.risesAt = now() + 8;
    const Guild* guild = Guilds::of(world, p);
    if (!guild || std::exchange(fight.holder, guild->id) == guild->id) return;
    world.tell(m_broadcast_show_off_toc{.template_ = 1, .params = {std::to_string(guild->id), guild->name, ""}});
}

/// A stranger strikes the statue now and then; who fells it holds the city.
double strikeStatue(World& world, Player& p) {
    constexpr int kReach = 5, kBlows = 90;
    const auto statue = std::ranges::find_if(p.map->beasts, [](const Beast& b) { return !b.isDead(); });
    if (statue == p.map->beasts.end() || world.random(0, 2)) return 0;
    const bool isHeros = std::ranges::any_of(p.map->players, [&](const Player* hero) {  // the last blow is his
        return hero->session && !hero->isDead() && distance(hero->tile, statue->tile) <= kReach;
    });
    const double busy = Fighters::assail(p, *statue, statue->maxHp / kBlows + 1, isHeros);
    if (statue->isDead()) fell(world, p);
    return busy;
}

/// Strangers come with the first hero, since they are measured by him.
void callStrangers(World& world, Map& map, const Player& hero) {
    if (std::ranges::any_of(map.players, [](const Player* p) { return !p->session; })) return;
    const auto storm = [&](const char* name, int camp, Tile home) {
        const Guild& guild = Guilds::found(world, name);
        for (int i = 0; i < 3; ++i)
            Fighters::call(world, map,
                           {.camp = camp,
                            .home = {home.x + i * 2 - 2, home.y + i % 2},
                            .strength = 25,
                            .guild = &guild,
                            .duty = [&world](Player& p) { return strikeStatue(world, p); }},
                           hero);
    };
    storm("风云阁", 2, {20, 30});
    storm("江湖夜雨", 3, {40, 30});
    raiseStatue(world, map, hero);
}

std::string enter(World& world, Player& p) {
    const auto* rules = gameconfig::siege[1];
    if (!fight.isOn) return "攻城战尚未开始";
    if (p.level < rules->minLevel) return std::to_string(rules->minLevel) + "级以上玩家才可进入攻城战地图";
    if (!Guilds::of(world, p)) return "加入行会后方可进入";
    world.moveTo(p, rules->peripheryMap, kGate);
    return {};
}

/// A city has one lord and one guild in its offices.
void crown(World& world, int64_t guild) {
    Castle& c = castle(world);
    c.guild = guild;
    if (world.isMerged() && std::exchange(c.merge, world.openedTime()) != world.openedTime())
        c.firstLord = record(world).king_id, c.isRewarded = false;
    for (auto& p : world.players) {
        if (!p->account) continue;
        const Guild* his = Guilds::of(world, *p);
        const int title = his && his->id == guild ? Guilds::titleOf(world, *p) : 0;
        titles(*p).erase(kLord), titles(*p).erase(kDeputy);
        if (title) world.countKind(*p, "castle", title == Guilds::Leader ? 1 : 2);  // its lord, his guild
        if (title == Guilds::Leader || title == Guilds::ViceLeader)
            titles(*p).insert(title == Guilds::Leader ? kLord : kDeputy);
    }
    world.tell(record(world));
}

void finish(World& world) {
    Map* map = world.map(gameconfig::siege[1]->peripheryMap);
    fight.isOn = false;
    if (map) {
        Fighters::dismissAll(*map);
        for (Player* p : std::vector(map->players)) world.moveTo(*p, kCity, {60, 84});
        map->beasts.clear();
    }
    Guild* guild = Guilds::find(world, fight.holder);
    if (!guild) return;
    crown(world, guild->id);
    world.tell(m_siege_result_toc{.king_family_name = guild->name, .king_name = record(world).king_name});
}

}  // namespace

CONTEST(siege, kSeconds, 2) {
    if (!begins) return finish(world);
    fight = {.holder = castle(world).guild, .isOn = true};
    for (auto& p : world.players)
        if (p->session && p->level >= gameconfig::siege[1]->minLevel) p->send(m_siege_operate_toc{.type = Starts});
}

FAMILY(siege) {
    world.onEnter.push_back([&world](Player& p) { tellChampions(world, p); });
    world.onArrive.push_back([&world](Player& p) {
        if (p.map->id != gameconfig::siege[1]->peripheryMap) return;
        const int64_t end = Event::endOf(world, 2);
        if (!fight.isOn || !end) return world.moveTo(p, kCity, {60, 84});
        Fighters::enlist(p, {.camp = 1, .home = kGate});
        callStrangers(world, *p.map, p);
        p.send(m_map_option_toc{.countdown = end});
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (typeId == kStatue && fight.isOn) fell(world, p);
    });
    Event::everySecond().push_back([](World& w) {
        if (!fight.isOn || !fight.risesAt || now() < fight.risesAt) return;
        fight.risesAt = 0;
        Map* map = w.map(gameconfig::siege[1]->peripheryMap);
        const auto hero = std::ranges::find_if(map->players, [](const Player* p) { return p->session != nullptr; });
        if (hero != map->players.end()) raiseStatue(w, *map, **hero);
    });
    requests.on<m_siege_info_tos>([&world](Player& p, const m_siege_info_tos&) { p.send(record(world)); });
    requests.on<m_siege_office_roles_tos>(
        [&world](Player& p, const m_siege_office_roles_tos&) { p.send(offices(world)); });
    requests.on<m_siege_query_tos>([&world](Player& p, const m_siege_query_tos&) {
        m_siege_query_toc reply;
        if (castle(world).day == today())
            for (const int64_t id : castle(world).signedUp)
                if (const Guild* guild = Guilds::find(world, id)) reply.families.push_back({id, guild->name});
        p.send(reply);
    });
    requests.on<m_siege_operate_tos>([&world](Player& p, const m_siege_operate_tos& m) {
        int code = Refusal::Failed;
        const std::string why = m.type == SignUp      ? signUp(world, p, code)
                                : m.type == Enter     ? enter(world, p)
                                : m.type == FirstLord ? rewardFirstLord(world, p)
                                                      : fetch(world, p, m.type);
        p.send(m_siege_operate_toc{.type = m.type, .err_code = why.empty() ? 0 : code, .reason = why});
    });
    requests.on<m_merge_activity_tos>([&world](Player& p, const m_merge_activity_tos&) { p.send(firstLord(world)); });
    requests.on<m_worship_info_tos>([](Player& p, const m_worship_info_tos&) { tellWorships(p); });
    requests.on<m_worship_fetch_tos>([&world](Player& p, const m_worship_fetch_tos& m) {
        const auto* row = gameconfig::mobai1[m.type];
        const auto refuse = [&](const char* why) { p.send(m_worship_fetch_toc{.reason = why}); };
        if (!row || p.level < row->level) return refuse("等级不足");
        if (today_(p).worships[m.type] >= row->num) return refuse("今日已膜拜");
        ++today_(p).worships[m.type];
        world.give(p, 21000137, 1, true);
        world.give(p, 22700101, 1, true);
        p.send(m_worship_fetch_toc{.succ = true});
        p.send(m_siege_operate_toc{.type = 5});
        tellWorships(p);
    });
}
COMMAND(king) {  // his guild holds the city
    Guild* guild = Guilds::of(world, p);
    if (!guild) return words.refuse("no guild");
    crown(world, guild->id);
}
