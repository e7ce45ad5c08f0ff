// The castle: who holds the city, the statues, and the fight for it. Each evening two great guilds storm it with all that
// have signed up; whoever fells the lord's statue holds the city until somebody else does.
#include <algorithm>
#include <cstdio>
#include <sstream>

#include "gameconfig/mobai.h"
#include "gameconfig/siege.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Gifts.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/dungeon.h"
#include "proto/hefu.h"
#include "proto/map.h"
#include "proto/role.h"
#include "proto/siege.h"

namespace {

enum Deed { SignUp = 1, Reward_, Enter = 6, Starts, Salary = 9, FirstLord };
constexpr int kEvent = 2, kSeconds = 180, kStatue = 10930300, kToken = 2160001;
constexpr int kOffices[] = {1019, 1020, 1021};  // what the lord, his deputies and the elders are called
constexpr Tile kThrone{30, 24}, kBeforeStatue{60, 84};
/// Where the camps gather: at the statue who holds it, before the walls who storms them.
constexpr Tile kCamps[] = {{30, 28}, {32, 45}, {28, 41}, {33, 41}, {25, 40}, {36, 43}};

struct Fight {
    std::vector<int64_t> guilds;  // that may come; the place in this list is their camp, the first one is the lord's
    int64_t holder = 0;           // of the statue, by now
    std::set<int64_t> seen;       // guilds and heroes who have come
    double risesAt = 0;           // the statue
    bool isOn = false;
    int64_t left = 0;  // seconds
};
Fight fight;

struct Castle {
    int64_t guild = 0;                 // gone: the city has no lord
    std::vector<int64_t> signedUp;     // for the next fight
    int64_t merge = 0, firstLord = 0;  // when servers merged, and who won the city first after that
    bool isRewarded = false;
    std::map<int64_t, int> winners;  // heroes who were away when their guild won, and what they were in it
    std::vector<int64_t> storming;   // who had signed up for the one that goes on
    Fight stands{};                  // that one; the server may stop meanwhile
};
const Kept<Castle> castle{"castle"};
struct Today {
    std::map<int, int> worships;
    std::vector<int> fetched;  // deeds
};
const KeptToday<Today> today_{"castle"};
/// Of the world: the city pays one lord a day, whoever leads by evening.
const KeptToday<int64_t> paidLord{"paid lord"};
const Kept<std::set<int>> titles{"titles"};
const KeptToday<int64_t> toldOf{"siege of his guild"};  // its id
/// Of the world, in unixTime(): this evening's siege has begun, who joins a guild now comes with it to the next one.
const Kept<int64_t> nextDay{"day after the siege"};

int campOf(int64_t guild) {
    const auto it = std::ranges::find(fight.guilds, guild);
    return guild && it != fight.guilds.end() ? int(it - fight.guilds.begin()) + 1 : 0;
}
Tile homeOf(int camp) { return kCamps[size_t(std::max(camp, 1) - 1) % std::size(kCamps)]; }
int battlefield() { return gameconfig::siege[1]->peripheryMap; }

/// Whoever is a member, as he looks: a hero who plays, one who is away, or somebody whom nobody plays.
Player lookOf(World& world, const p_family_member& who) {
    Player seen;
    m_role2_getroleattr_toc known;
    if (const Player* here = world.player(who.role_id)) {
        seen.sex = here->sex, seen.category = here->category, seen.skin = here->skin;
    } else if (const Account* away = world.accounts.ofRole(who.role_id)) {
        const auto& role = away->role;
        seen.sex = role.base.sex, seen.category = role.attr.category, seen.skin = role.attr.skin;
    } else if (describeLeader(who.role_id, known)) {
        const auto& attr = known.role_info;
        seen.sex = known.role_base.sex, seen.category = attr.category, seen.skin = attr.skin;
    } else if (!Guilds::describeStranger(who.role_id, seen)) {
        seen.category = std::clamp(who.category, 1, 3);
        seen.sex = seen.category == 1 ? 1 : 2;
        seen.skin.weapon = 1010014 + seen.category * 1000, seen.skin.clothes = 1020013 + seen.category * 1000;
    }
    seen.skin.mounts = 0;
    return seen;
}

Guild* holder(World& world) {
    int64_t& id = castle(world).guild;
    if (const Guild* first = id ? nullptr : Guilds::find(world, "听雪楼")) id = first->id;
    return Guilds::find(world, id);
}

/// Where heroes are members only, whoever leads them signs up each day.
bool isLedToIt(World& world, const Guild& guild) {
    const p_family_member* leader = Guilds::leader(guild);
    return leader && !world.accounts.ofRole(leader->role_id);
}
/// Who comes next beside the lord's own people.
std::vector<const Guild*> stormers(World& world) {
    constexpr size_t kEachEvening = 2;
    const Guild* defends = holder(world);
    std::vector<const Guild*> all;
    const auto add = [&](const Guild* guild) {
        if (guild && guild != defends && !std::ranges::count(all, guild)) all.push_back(guild);
    };
    for (const char* great : {"江湖夜雨", "风云阁", "听雪楼"})
        if (all.size() < kEachEvening) add(Guilds::find(world, great));
    for (const int64_t id : castle(world).signedUp) add(Guilds::find(world, id));
    for (const Account* hero : world.accounts.heroes())
        if (const Guild* his = Guilds::find(world, hero->role.base.family_id); his && isLedToIt(world, *his)) add(his);
    return all;
}

m_siege_query_toc comers(World& world) {
    m_siege_query_toc list;
    for (const Guild* guild : stormers(world)) list.families.push_back({guild->id, guild->name});
    return list;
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

/// He joined it, or a new day has begun.
void tellOfSignUp(World& world, Player& p) {
    if (fight.isOn || unixTime() < nextDay(world)) return;
    const Guild* guild = Guilds::of(world, p);
    if (!guild || p.level < gameconfig::siege[1]->minLevel || toldOf(p) == guild->id || !isLedToIt(world, *guild))
        return;
    toldOf(p) = guild->id;
    const std::string news =
        guild == holder(world) ? "本行会今晚镇守咸阳城，请准时参加攻城战！" : "本行会已报名今晚的攻城战，请准时参加！";
    Guilds::say(world, *guild, news, &p);
    p.send(m_common_error_toc{.error_str = news});
}

void tellWorships(Player& p) {
    m_worship_info_toc reply;
    for (const auto& [type, count] : today_(p).worships) reply.info.push_back({type, count});
    p.send(reply);
}

std::string signUp(World& world, Player& p, int& code) {
    constexpr int kNoToken = 8;
    const Guild* guild = Guilds::of(world, p);
    if (!guild) return "加入行会后方可报名";
    if (Guilds::titleOf(world, p) > Guilds::ViceLeader) return "只有会长、副会长才可以报名";
    if (guild == holder(world)) return "你的行会是守城方，无需报名";
    if (std::ranges::count(stormers(world), guild)) return "你的行会已经报名";
    if (world.eventTime() >= gameconfig::siege[1]->applyend) return "今日报名已截止，请明日00:00后再来";
    if (!world.takeItems(p, kToken, 1)) return code = kNoToken, "报名攻城需要攻城令";
    castle(world).signedUp.push_back(guild->id);
    world.tell(comers(world));  // whoever reads the list sees them come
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
    if (deed == Salary && title == Guilds::Leader && std::exchange(paidLord(world), p.id))
        return "今日的城主工资已发放";
    fetched.push_back(deed);
    if (deed == Salary) world.gain(p, Money::BoundGold, gameconfig::siege[1]->salary / title);
    else world.give(p, {{22800102, 1, true}, {22700101, 3, true}, {21000111, 100, true}});  // as the calendar says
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
    const Guild* guild = Guilds::find(world, fight.holder);
    world.place(map, kStatue, kThrone, std::max<int64_t>(1000, int64_t(measure.attack) * kBlows),
                guild ? Banner{guild->name + "·城主雕像", campOf(guild->id)} : Banner());
}

void fell(World& world, const Player& p) {
    fight.risesAt = now() + 8;
    const Guild* guild = Guilds::of(world, p);
    if (!guild || std::exchange(fight.holder, guild->id) == guild->id) return;
    world.tell(m_broadcast_show_off_toc{.template_ = 1, .params = {std::to_string(guild->id), guild->name, ""}});
}

/// A stranger strikes the statue now and then, unless it is his own guild's; who fells it holds the city.
double strikeStatue(World& world, Player& p) {
    constexpr int kReach = 5, kBlows = 90;
    const auto statue = std::ranges::find_if(p.map->beasts, [](const Beast& b) { return !b.isDead(); });
    if (p.familyId == fight.holder || statue == p.map->beasts.end() || world.random(0, 2)) return 0;
    const bool isHeros = std::ranges::any_of(p.map->players, [&](const Player* hero) {  // the last blow is his
        return hero->session && !hero->isDead() && distance(hero->tile, statue->tile) <= kReach;
    });
    const double busy = Fighters::assail(p, *statue, statue->maxHp / kBlows + 1, isHeros);
    if (statue->isDead()) fell(world, p);
    return busy;
}

/// Of each guild some come whom nobody plays, with the first hero, since they are measured by him.
void callToArms(World& world, Map& map, const Player& hero) {
    constexpr int kOfEach = 3, kStrength = 25;
    if (std::ranges::any_of(map.players, [](const Player* p) { return !p->session; })) return;
    for (const int64_t id : fight.guilds) {
        const Guild* guild = Guilds::find(world, id);
        const int camp = campOf(id);
        const Tile home = homeOf(camp);
        int count = 0;
        for (const auto& member : guild ? Guilds::idle(world, *guild, kOfEach) : std::vector<p_family_member>()) {
            Fighters::call(world, map,
                           {.camp = camp,
                            .home = {home.x + count * 2 - 2, home.y + count % 2},
                            .strength = kStrength,
                            .server = "",
                            .name = member.role_name,
                            .guild = guild,
                            .duty = [&world](Player& p) { return strikeStatue(world, p); },
                            .category = member.category},
                           hero);
            ++count;
        }
        if (count) fight.seen.insert(id);
    }
    raiseStatue(world, map, hero);
}

/// Why the battlefield is closed to him, by whatever way he comes.
std::string refusal(World& world, const Player& p) {
    const auto* rules = gameconfig::siege[1];
    const Guild* guild = Guilds::of(world, p);
    if (!fight.isOn) return "攻城战尚未开始";
    if (p.level < rules->minLevel) return std::to_string(rules->minLevel) + "级以上玩家才可进入攻城战地图";
    if (!guild) return "加入行会后方可进入";
    return campOf(guild->id) ? "" : "你的行会没有报名";
}
std::string enter(World& world, Player& p) {
    if (p.isDead() || p.map->isCopy) return "现在不能进入攻城战地图";
    if (std::string why = Dungeons::admit(world, p, battlefield()); !why.empty()) return why;
    world.moveTo(p, battlefield(), homeOf(campOf(Guilds::of(world, p)->id)));
    return {};
}
void sendHome(World& world, Player& p) {
    if (p.isDead()) Fighters::rise(p);
    world.moveTo(p, kCity, kBeforeStatue);
}
void arrive(World& world, Player& p) {
    if (const std::string why = refusal(world, p); !why.empty()) {
        world.moveTo(p, kCity, kBeforeStatue);
        return p.whenThere([&p, why] { p.send(m_common_error_toc{.error_str = why}); });
    }
    const int64_t guild = Guilds::of(world, p)->id;
    Fighters::enlist(p, {.camp = campOf(guild), .home = homeOf(campOf(guild))});
    callToArms(world, *p.map, p);
    fight.seen.insert(guild);
    if (fight.seen.insert(p.id).second) world.countKind(p, "castle", 3);  // he fought
    Event::join(world, p, kEvent);
    p.send(m_map_option_toc{.countdown = Event::endOf(world, kEvent)});
}

/// Whoever holds an office of the city is called so, and nobody else.
void invest(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    const int office = guild && guild == holder(world) ? Guilds::titleOf(world, p) : 0;
    for (int i = 0; i < int(std::size(kOffices)); ++i) {
        if (i + 1 != office) titles(p).erase(kOffices[i]);
        else if (titles(p).insert(kOffices[i]).second) p.send(m_title_add_new_title_toc{.id = kOffices[i]});
    }
    const bool isLord = office == Guilds::Leader;
    if (std::exchange(p.isKing, isLord) != isLord && p.map) p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
    const auto won = castle(world).winners.find(p.id);
    if (won == castle(world).winners.end()) return;
    world.countKind(p, "castle", won->second == Guilds::Leader ? 1 : 2);  // its lord, his guild
    castle(world).winners.erase(p.id);
}
/// Everybody learns who rules the city now.
void proclaim(World& world) {
    for (auto& p : world.players)
        if (p->account && p->hasCome) invest(world, *p);
    world.tell(record(world));
}

/// A city has one lord and one guild in its offices.
void crown(World& world, const Guild& guild) {
    Castle& c = castle(world);
    c.guild = guild.id;
    for (const auto& member : guild.members)
        if (world.accounts.ofRole(member.role_id)) c.winners[member.role_id] = member.title;
    if (world.isMerged() && std::exchange(c.merge, world.openedTime()) != world.openedTime())
        c.firstLord = record(world).king_id, c.isRewarded = false;
    proclaim(world);
}

/// Who has fought for another guild than the one that holds the city now reads how it ended.
void writeToLosers(World& world, const Fight& past) {
    const Guild* winner = Guilds::find(world, past.holder);
    for (const int64_t id : past.seen) {
        const Account* hero = world.accounts.ofRole(id);
        if (!hero || (winner && hero->role.base.family_id == winner->id)) continue;
        writeLetter(world, hero->role.base.role_name, "攻城战",
                    (winner ? "今夜的王城，归于" + winner->name + "行会。" : std::string("今夜的王城，无人夺下。")) +
                        "您虽未夺城，勇名已传遍咸阳，酬劳随信送达。<br>来日再战，可向" +
                        linkTo("GO_TO_POINT|100002|66|78", "攻城战使者") + "报名。",
                    {{22700101, 1, true}, {21000111, 50, true}});
    }
}

void finish(World& world) {
    const Fight past = std::exchange(fight, {});
    castle(world).storming.clear(), castle(world).stands = {};
    if (Map* map = world.map(battlefield())) {
        Fighters::dismissAll(*map);
        for (Player* p : std::vector(map->players)) sendHome(world, *p);
        map->beasts.clear();
    }
    writeToLosers(world, past);
    Guild* guild = Guilds::find(world, past.holder);
    if (!guild || !past.seen.contains(guild->id)) return;  // nobody has fought for what he keeps
    const bool isNew = guild != holder(world);
    crown(world, *guild);
    Guilds::earn(world, *guild, gameconfig::siege[1]->familyAward);
    const m_siege_info_toc lord = record(world);
    if (isNew)
        world.tell(m_broadcast_show_off_toc{
            .template_ = 85,
            .params = {std::to_string(guild->id), guild->name, "", lord.king_name, std::to_string(lord.king_id)}});
    world.tell(m_siege_result_toc{.king_family_name = guild->name, .king_name = lord.king_name});
}

/// The server has stopped in the middle of it: it goes on with the first who is back to fight.
void takeUp(World& world, const Player& p) {
    constexpr int64_t kLeast = 60;
    const Fight& stands = castle(world).stands;
    const Guild* guild = Guilds::of(world, p);
    if (fight.isOn || !stands.isOn || !guild || !std::ranges::count(stands.guilds, guild->id)) return;
    fight = stands;
    fight.risesAt = 0;
    Event::goOn(world, kEvent, std::max(fight.left, kLeast));
    if (p.map->id != battlefield()) p.send(m_siege_operate_toc{.type = Starts});
}

void everySecond(World& world) {
    for (auto& p : world.players)
        if (p->session && p->hasCome && p->isThere && !p->map->isCopy) tellOfSignUp(world, *p);
    if (fight.isOn) fight.left = Event::endOf(world, kEvent) - unixTime(), castle(world).stands = fight;
    Map* map = fight.isOn ? world.map(battlefield()) : nullptr;
    if (!map) return;
    for (Player* p : std::vector(map->players))  // whose guild has expelled him is here no more
        if (p->session && p->isThere && !refusal(world, *p).empty()) sendHome(world, *p);
    if (fight.holder && !Guilds::find(world, fight.holder)) {  // it has ended: the statue is the lord's guild's again
        const Guild* lords = Guilds::find(world, fight.guilds.front());
        fight.holder = lords ? lords->id : 0;
        for (Beast& b : map->beasts)
            if (!b.isDead()) b.hp = 0, b.backAt = now(), map->tell(m_map_quit_toc{.monsters = {b.id}});
        fight.risesAt = now();
    }
    if (!fight.risesAt || now() < fight.risesAt) return;
    const auto hero = std::ranges::find_if(map->players, [](const Player* p) { return p->session != nullptr; });
    if (hero == map->players.end()) return;  // it waits for somebody by whom it is measured
    fight.risesAt = 0;
    raiseStatue(world, *map, **hero);
}

/// One of its prizes, "weight|item|count|bound,…": the heavier, the more often.
void drawPrize(World& world, Player& p, const std::string& prizes) {
    struct Prize {
        int weight = 0, item = 0, count = 0, isBound = 0;
    };
    std::vector<Prize> all;
    int total = 0;
    std::istringstream list(prizes);
    for (std::string one; std::getline(list, one, ',');)
        if (Prize prize;
            std::sscanf(one.c_str(), "%d|%d|%d|%d", &prize.weight, &prize.item, &prize.count, &prize.isBound) == 4)
            all.push_back(prize), total += prize.weight;
    int lot = total ? world.random(1, total) : 0;
    for (const Prize& prize : all)
        if (lot > 0 && (lot -= prize.weight) <= 0) world.give(p, prize.item, prize.count, prize.isBound);
}

std::string worship(World& world, Player& p, int figure) {
    constexpr int kLord = 1;
    const auto* row = gameconfig::mobai1[figure];
    if (!row || p.level < row->level) return "等级不足";
    if (figure == kLord && !holder(world)) return "暂无城主";
    if (today_(p).worships[figure] >= row->num) return "今日已膜拜";
    ++today_(p).worships[figure];
    const auto& always = row->categoryreward1;
    world.give(p, int(always[0].integer()), always[1].integer(), always[2].integer() != 0);
    drawPrize(world, p, std::string(row->reward));
    return {};
}

}  // namespace

CONTEST(siege, kSeconds, kEvent) {
    if (!begins) return finish(world);
    nextDay(world) = world.nextEventTime(0);
    Castle& c = castle(world);
    for (const int64_t guild : c.storming)  // nobody has come back to the one before: they have paid
        if (!std::ranges::count(c.signedUp, guild)) c.signedUp.push_back(guild);
    const Guild* defends = holder(world);
    fight = {.guilds = {defends ? defends->id : 0}, .holder = defends ? defends->id : 0, .isOn = true};
    for (const Guild* guild : stormers(world)) fight.guilds.push_back(guild->id);
    c.storming = std::exchange(c.signedUp, {});
    for (auto& p : world.players)
        if (p->session && refusal(world, *p).empty()) p->send(m_siege_operate_toc{.type = Starts});
}

FAMILY(siege) {
    fight = {};
    Dungeons::closes(battlefield(), refusal);
    Guilds::onOffices().push_back([](World& w, int64_t guild) {
        if (guild == castle(w).guild) proclaim(w);
    });
    world.onEnter.push_back([&world](Player& p) { invest(world, p), takeUp(world, p); });
    world.onRename.push_back([&world](Player& p) {
        const Guild* guild = Guilds::of(world, p);
        if (guild && guild == holder(world)) proclaim(world);
    });
    world.onArrive.push_back([&world](Player& p) {
        if (p.map->id == battlefield()) arrive(world, p);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (typeId == kStatue && fight.isOn) fell(world, p);
    });
    Event::everySecond().push_back(everySecond);
    requests.on<m_siege_info_tos>([&world](Player& p, const m_siege_info_tos&) { p.send(record(world)); });
    requests.on<m_siege_office_roles_tos>(
        [&world](Player& p, const m_siege_office_roles_tos&) { p.send(offices(world)); });
    requests.on<m_siege_query_tos>([&world](Player& p, const m_siege_query_tos&) { p.send(comers(world)); });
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
        constexpr int kWorshipped = 5;
        const std::string why = worship(world, p, m.type);
        p.send(m_worship_fetch_toc{.succ = why.empty(), .reason = why});
        if (!why.empty()) return;
        p.send(m_siege_operate_toc{.type = kWorshipped});
        tellWorships(p);
    });
}
COMMAND(king) {  // his guild holds the city
    const Guild* guild = Guilds::of(world, p);
    if (!guild) return words.refuse("no guild");
    crown(world, *guild);
}
