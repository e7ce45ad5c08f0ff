// The war of guilds: they sign up, meet in a bracket, and storm each other's camp. The hero's people break the enemy's gate
// also without him.
#include <algorithm>
#include <set>

#include "gameconfig/buffVO.h"
#include "gameconfig/crossEtc.h"
#include "gameconfig/cross_familylol.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/cross_familylol_gradename.h"
#include "gameconfig/cross_familylol_rankreward.h"
#include "gameconfig/monsterVO.h"
#include "practice/Announce.h"
#include "practice/Boards.h"
#include "practice/Calendar.h"
#include "practice/CrossMaps.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Guilds.h"
#include "practice/Looks.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "proto/chat.h"
#include "proto/crosslol.h"

namespace {

// kSeconds serves both the contest's declaration and war.end, so the clock shown to heroes and the
// real end change together. kBlows sets how much gates, halls and towers withstand, in multiples
// of a hero's attack.
constexpr int kMap = 300009, kSeconds = 240, kOfEach = 7, kBlows = 260, kFacing = 5, kBlessing = 90000;
const cross_familylolRow& rules() { return *gameconfig::cross_familylol[1]; }
const cross_familylol_campRow& campOf(int camp) { return *gameconfig::cross_familylol_camp[camp]; }
// A point in the tables is an id and a count that stand for x and y. Just the first entry is read,
// so the list must not be empty.
Tile placeOf(const std::vector<IdCount>& at) { return {at[0].id, int(at[0].count)}; }
/// Beside the watchtower, toward the hall.
Tile homeOf(int camp) {
    // The two camps are mirrored: a tower at (50, 60) puts camp 1 at (46, 64) and camp 2 at (54,
    // 56).
    constexpr int kAside = 4;
    const Tile at = placeOf(campOf(camp).point);
    return camp == 1 ? Tile{at.x - kAside, at.y + kAside} : Tile{at.x + kAside, at.y - kAside};
}

// Kept for the world and renewed by league() when the week changes. Go through league() to read
// it, since leagues() alone may still hold last week's state.
struct League {
    std::vector<int64_t> signedUp;
    std::map<int64_t, int64_t> prestige;
    int round = 0;                    // so many have been fought
    int64_t week = 0;                 // its Monday
    // Counted from 1, as decide() writes it after the round has moved on: a guild beaten in round
    // 0 has 1 here.
    std::map<int64_t, int> lostAt{};  // the one after which a guild was out
    bool isClosed = false;            // nobody signs up any more
    // endLeague() adds to it and enter() refuses whoever is in it, so a guild fights the league
    // battle once a week.
    std::vector<int64_t> metAgain{};  // guilds that have been in the league after the last one
};
const Kept<League> leagues{"guild war"};
// A flag is true while that reward waits to be fetched. The week keeps entitle() from granting the
// same pair twice.
struct Rewards {
    bool zone = false, grade = false;
    int64_t week = 0;  // that brought them
};
const Kept<Rewards> rewards{"guild war"};
const Kept<int64_t> invited{"guild war invitation"};  // in the week of this Monday

constexpr int kRounds = 4;  // from sixteen to one
// Counted in days: on a Wednesday, weekday 3, this gives today minus 2. The result also serves as
// the mark of the week in the records above.
int64_t thisWeek() { return today() + 1 - Calendar::weekday(); }
/// Each week guilds sign up anew; what they are respected for stays.
League& league(World& world) {
    League& l = leagues(world);
    // The renewal happens at the first access in a new week, without a timer. Members that are not
    // named here fall back to their defaults, which empties the sign-ups, losses and rounds.
    if (l.week != thisWeek()) l = {.prestige = std::move(l.prestige), .week = thisWeek()};
    return l;
}

/// Of one guild, which holds the first camp; the others come from afar.
struct Battle {
    // The guild is the key in War::battles as well.
    int64_t guild;
    Map* map;
    int64_t end;
    // When the boss comes back, in unix time; 0 while nothing is awaited. tellBoss() derives the
    // state it sends from this.
    int64_t bossAt = 0;
    bool isDecided = false;
    std::set<int64_t> unarmed{};  // whom nobody has asked yet
    // Whoever has entered stays in here after leaving the map, so that decide() and endLeague()
    // can write to those who are gone.
    std::set<int64_t> heroes{};
    // The percentages watch() saw a second ago, by monster type; a drop against them is what makes
    // it cry out.
    std::map<int, int> stand{};      // gates and halls, in percent
    std::map<int64_t, int> stood{};  // so many seconds each hero has been there
    // Until then further blows on the own gate or hall raise no new alarm.
    int64_t calmUntil = 0;
};
struct War {
    int64_t end = 0;  // 0: none is on
    // The league's round as it was when the war began. It stays put while close() moves
    // League::round on at the first decision, so battles still running keep their rival and their
    // kind.
    int round = 0;
    std::map<int64_t, Battle> battles{};  // by guild
};
War war;
Battle* battleOn(const Map* map) {
    // Battles are found by the address of their map. Callers must expect null, since heroes also
    // act on maps where no battle is on.
    const auto it = std::ranges::find(war.battles, map, [](auto& one) { return one.second.map; });
    return it == war.battles.end() ? nullptr : &it->second;
}

const char* rivalOf(size_t i) {
    static constexpr const char* kGuilds[] = {"凌霄阁", "沧海盟", "烽火台", "落雁塔", "问剑山庄",
                                              "踏雪堂", "逐鹿会", "天机营", "破军营", "惊鸿苑",
                                              "断水崖", "长歌行", "望舒宫", "孤烟城", "听潮楼"};
    // Fifteen names and one own guild fill a bracket of sixteen. Larger indexes, as the ranking
    // uses, wrap round: 15 is the first name again.
    return kGuilds[i % std::size(kGuilds)];
}
Beast* building(Map& map, int typeId) {
    // A fallen building counts as absent, so null means either destroyed or never placed.
    for (Beast& b : map.beasts)
        if (!b.isDead() && b.row->typeid_ == typeId) return &b;
    return nullptr;
}
int percentOf(Map& map, int typeId) {
    const Beast* b = building(map, typeId);
    // Rounded down but kept at 1 or more while it stands: 3 of 1000 hp would be 0 percent and is
    // told as 1. Thus 0 reliably means fallen, which watch() and the final comparison need.
    return b ? int(std::max<int64_t>(1, b->hp * 100 / b->maxHp)) : 0;
}

/// Whom the winner of a bracket's first place has met in a round, from 0.
const char* rivalIn(int round) { return rivalOf((size_t(1) << round) - 1); }

m_cross_familylol_fight_toc bracketOf(World& world, const Player& p) {
    m_cross_familylol_fight_toc all;
    // The bracket is not stored but computed anew from the rounds fought and the round the guild
    // lost in. Position 0 is the path of the own guild, and the rivals' results follow from their
    // index.
    const League& l = league(world);
    const Guild* own = Guilds::of(world, p);  // who belongs to none that takes part looks at the latest
    if (!own || !std::ranges::count(l.signedUp, own->id))
        own = l.signedUp.empty() ? nullptr : Guilds::find(world, l.signedUp.front());
    // Nobody has signed up, or the guild is gone: the reply stays empty.
    if (!own) return all;
    const auto lost = l.lostAt.find(own->id);
    const int lostAt = lost == l.lostAt.end() ? 0 : lost->second;
    const auto battle = war.battles.find(own->id);
    // Once another guild's battle is decided, l.round is already one further. A guild that still
    // fights sees the bracket as of war.round, so its next column does not show before its own
    // result.
    const int fought = battle != war.battles.end() && !battle->second.isDecided ? war.round : l.round;
    std::vector<std::string>* const rounds[] = {&all.round_1, &all.round_2, &all.round_3, &all.round_4, &all.round_5};
    // The columns hold 16, 8, 4, 2 and 1 names. close() caps the round at 4, which keeps the index
    // within the five lists.
    for (int round = 0; round <= fought; ++round)
        for (size_t i = 0; i < size_t(16 >> round); ++i) {
            // With lostAt 1 the guild still stands in column 0 and is replaced from column 1 on.
            const bool isOut = lostAt && round >= lostAt;
            // The first of two neighbours advances, so entry i of a round stood at i << round in
            // the first column: entry 3 of round 1 was entry 6, rival index 5. A beaten guild's
            // place goes to rivalIn(lostAt - 1), the one it met in that round. Names and titles
            // alternate in the list, so two strings go in per entry.
            rounds[round]->push_back(i ? rivalOf((i << round) - 1) : isOut ? rivalIn(lostAt - 1) : own->name);
            rounds[round]->push_back("");  // its usual title
        }
    return all;
}

/// To all heroes of a guild, also who is away.
void writeTo(World& world, const Guild* guild, std::string_view title, std::string_view text,
             const std::vector<Reward>& goods = {}) {
    // Callers pass on what Guilds::find returns without a check, so null has to be accepted here.
    if (!guild) return;
    for (const auto& member : guild->members)
        if (world.accounts.ofRole(member.role_id))
            writeLetter(world, member.role_name, std::string(title), std::string(text), goods);
}

/// A leader whom nobody plays thinks of it by himself.
void signUpFor(World& world, const Player& p) {
    const Guild* guild = Guilds::of(world, p);
    const auto* leader = guild ? Guilds::leader(*guild) : nullptr;
    // enter() and the bracket request call this before they read the list, so a guild led by
    // nobody's account is in it in time. It does nothing if the guild is there already.
    auto& list = league(world).signedUp;
    if (leader && !world.accounts.ofRole(leader->role_id) && guild->level >= rules().familylevel &&
        !std::ranges::count(list, guild->id))
        list.insert(list.begin(), guild->id);
}
// Returns the reason for a refusal, or an empty string once the guild is on the list.
std::string apply(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    if (!guild) return "加入行会后方可报名";
    // A smaller number is a higher office, so whatever is above ViceLeader may not sign up.
    if (Guilds::titleOf(world, p) > Guilds::ViceLeader) return "只有会长、副会长才可以报名";
    if (guild->level < rules().familylevel) return "行会达到" + std::to_string(rules().familylevel) + "级方可报名";
    auto& list = league(world).signedUp;
    if (std::ranges::count(list, guild->id)) return "你的行会已经报名";
    if (war.end) return "比赛期间不能报名";
    if (league(world).isClosed || league(world).round) return "报名已经结束";
    // The newest goes to the front, because bracketOf() shows the front one to players whose own
    // guild takes no part.
    list.insert(list.begin(), guild->id);
    writeTo(world, guild, rules().apply_mail_title, rules().apply_mail_context);
    return {};
}

void tellBattle(const Battle& battle, const Player& p) {
    // The percentages come from the map the player is on, so he must already be on the battle's
    // map.
    const auto &own = campOf(1), &enemy = campOf(2);
    p.send(m_cross_familylol_info_toc{.enmy_door_hp = percentOf(*p.map, enemy.door_id),
                                      .enmy_base_hp = percentOf(*p.map, enemy.base_id),
                                      .my_door_hp = percentOf(*p.map, own.door_id),
                                      .my_base_hp = percentOf(*p.map, own.base_id),
                                      .left_time = int(battle.end - unixTime())});
}
void tellBoss(const Battle& battle, const Player& p) {
    // State 2 comes with the seconds until the boss returns; state 1 means that nothing is awaited
    // and carries no time.
    p.send(m_cross_familylol_boss_toc{.state = battle.bossAt ? 2 : 1,
                                      .left_time = battle.bossAt ? int(battle.bossAt - unixTime()) : 0});
}

// Declared ahead because entitle() needs it, while its definition rests on ranking() further down.
std::vector<Reward> rewardOf(World& world, const Player& p, int type);

/// Both ranks bring him something this week; what he has not fetched of the last one comes by letter.
void entitle(World& world, Player& p) {
    // A copy, since the record is overwritten at the end of this function.
    const Rewards former = rewards(p);
    // Makes further calls in the same week harmless; otherwise a second battle would set flags
    // again that the player has already used up.
    if (former.week == thisWeek()) return;
    // The place is worked out now, from the standings of this moment, not from those at the end of
    // the former week. decide() adds its respect before it calls this, so that counts too.
    for (const auto& [waits, type] : {std::pair(former.zone, 1), {former.grade, 2}})
        if (const auto goods = rewardOf(world, p, type); waits && !goods.empty())
            writeLetter(world, p.name, "跨服争霸赛", "您上一周的排名奖励尚未领取，已随信送达。", goods);
    rewards(p) = {true, true, thisWeek()};
}

/// After the last round all of them meet once more: for goods, not for respect.
bool isLeague() { return war.round == kRounds; }
void endLeague(World& world, Battle& battle, bool won) {
    // From here on enter() turns this guild away until the week changes.
    league(world).metAgain.push_back(battle.guild);
    const auto& goods = won ? rules().winner_reward : rules().loser_reward;
    m_cross_familylol_round_result_toc result{.is_win = won};
    for (const Reward& one : goods) result.item_list.push_back({one.id, one.count});
    // The goods go by letter to whoever took part, present or not, so nothing is handed out on the
    // map as well.
    for (const int64_t id : battle.heroes)
        if (const Account* hero = world.accounts.ofRole(id))
            writeLetter(world, hero->role.base.role_name, std::string(rules().lpl_mail_title),
                        std::string(won ? rules().lpl_win_context : rules().lpl_loser_context), goods);
    battle.map->tell(result);
    // Leaves 12 seconds at most to see the result, and never prolongs a battle that would end
    // sooner.
    battle.end = std::min(battle.end, unixTime() + 12);
}

/// A round is over; after the last one all who signed up are called to the league.
void close(World& world, int round) {
    League& l = league(world);
    // Several battles of one war call this with the same round. The first moves it on; the later
    // ones find it unchanged and leave below, so the closing letters go out once.
    const int before = std::exchange(l.round, std::min(round, kRounds));
    if (l.round == before || l.round < kRounds) return;
    for (const int64_t guild : l.signedUp)
        writeTo(world, Guilds::find(world, guild), rules().end_mail_title, rules().end_mail_context);
}

/// "周五21:30", for a round from 0.
std::string timeOf(int round) {
    // Rounds 0 to 3 are rows 10 to 13 of the plan.
    constexpr int kFirst = 10, kHour = 3600, kMinute = 60;
    static constexpr const char* kDays[] = {"", "一", "二", "三", "四", "五", "六", "日"};
    const auto& plan = *gameconfig::crossEtc[kFirst + round];
    // The time is in seconds of the day: 77400 gives 21 hours and 1800 / 60 = 30 minutes. Minutes
    // below 10 get a leading zero, so 75900 reads 21:05.
    const int time = plan.startTime, minutes = time % kHour / kMinute;
    return "周" + std::string(kDays[plan.week_end.front()]) + std::to_string(time / kHour) +
           (minutes < 10 ? ":0" : ":") + std::to_string(minutes);
}
/// Who is still in it learns whom he meets next.
void tellNext(World& world) {
    const League& l = league(world);
    // Before the first round nobody has advanced, and after the last there is no next rival, as
    // everyone meets in the league.
    if (!l.round || l.round >= kRounds) return;
    std::string text(rules().adwance_mail_context);
    // Fills the marks in the letter's text. One occurrence of each is replaced, and a text that
    // lacks a mark stays as it is.
    for (const auto& [mark, value] :
         {std::pair<std::string, std::string>{"|family|", "【" + std::string(rivalIn(l.round)) + "】"},
          {"|time|", timeOf(l.round)}})
        if (const size_t at = text.find(mark); at != text.npos) text.replace(at, mark.size(), value);
    // Losers are left out by lostAt, so decide() must have recorded them before this runs.
    for (const int64_t guild : l.signedUp)
        if (!l.lostAt.contains(guild)) writeTo(world, Guilds::find(world, guild), rules().adwance_mail_title, text);
}

/// One of those who won finds a rare thing on the field, and everybody hears of it.
void findTreasure(World& world, const Battle& battle) {
    std::vector<Player*> heroes;
    // Called fighters share the map's player list; the session tells who is really connected.
    for (Player* p : battle.map->players)
        if (p->session) heroes.push_back(p);
    // The probability is in percent: with 30, rolls of 1 to 30 find something and 31 to 100 do
    // not.
    if (heroes.empty() || world.random(1, 100) > rules().probability) return;
    // The upper bound of random() is included, hence size - 1. The list is not empty here because
    // of the return above.
    Player& finder = *heroes[size_t(world.random(0, int(heroes.size()) - 1))];
    const Reward& found = rules().good_item[size_t(world.random(0, int(rules().good_item.size()) - 1))];
    world.give(finder, {found});
    announce(world, finder, rules().good_item_noticeid, {std::to_string(found.id)});
}

/// What their guild won.
void decide(World& world, Battle& battle, bool won) {
    // Several paths lead here: storm(), the kill hook and the end of the contest. The flag goes up
    // first, so one result counts and goods are given once.
    if (std::exchange(battle.isDecided, true)) return;
    if (isLeague()) return endLeague(world, battle, won);
    League& l = league(world);
    const int respect = won ? rules().winner_respect : rules().loser_respect;
    l.prestige[battle.guild] += respect;
    // Has to come before the next line, which stores the round that has just been advanced: after
    // a defeat in round 0 it stores 1. Stored earlier it would be 0, which bracketOf() reads as
    // not beaten.
    close(world, war.round + 1);
    if (!won) l.lostAt[battle.guild] = l.round;
    const auto& goods = won ? rules().winner_reward : rules().loser_reward;
    m_cross_familylol_round_result_toc result{.is_win = won, .exp = respect};
    for (const Reward& one : goods) result.item_list.push_back({one.id, one.count});
    for (const int64_t id : battle.heroes)  // who has lost his line fought, too
        if (Account* hero = world.player(id) ? nullptr : world.accounts.ofRole(id)) {
            Player last = asLastSeen(*hero);
            entitle(world, last);
            writeLetter(world, hero->role.base.role_name, std::string(rules().reward_mail_title),
                        std::string(rules().reward_mail_context), goods);
        }
    // Runs over a copy, so the loop stays valid even if the map's list changes while gifts and
    // messages go out.
    for (Player* p : std::vector(battle.map->players)) {
        if (!p->session) continue;
        world.give(*p, goods);
        entitle(world, *p);
        p->send(result);
        p->send(m_cross_familylol_reward_info_toc{rewards(*p).zone, rewards(*p).grade});
    }
    if (won) findTreasure(world, battle);
    // everySecond() clears the map once this moment has passed; until then the heroes have up to
    // 12 seconds to read the result.
    battle.end = std::min(battle.end, unixTime() + 12);
}

/// Gate, then base; whoever stands in their way is fought first.
double storm(World& world, Player& p) {
    constexpr int kFights = 3;
    // Camps are 1 and 2, so 3 - own is the opposing one.
    const int own = Fighters::campOf(p);
    const bool isChallenged = std::ranges::any_of(p.map->players, [&](const Player* other) {
        return !other->isDead() && Fighters::campOf(*other) != own && distance(other->tile, p.tile) <= kFights;
    });
    Battle* battle = battleOn(p.map);
    if (!battle || battle->isDecided) return 1;
    // With an enemy within 3 tiles two of three tries stop here and leave the building alone; the
    // third goes on to strike it nevertheless.
    if (isChallenged && world.random(0, 2)) return 0;
    const auto& enemy = campOf(3 - own);
    // The hall becomes a target when the gate no longer stands. The amount for a blow is a share
    // of the target's full strength: at 28000 hp camp 1 gets 28000 / 280 + 1 = 101 and camp 2 gets
    // 28000 / 1200 + 1 = 24.
    Beast* target = building(*p.map, enemy.door_id);
    if (!target) target = building(*p.map, enemy.base_id);
    if (!target) return 0;
    // those from afar leave the hero's people their victory
    const double busy = Fighters::assail(p, *target, target->maxHp / (own == 1 ? 280 : 1200) + 1, own == 1 ? 0 : 1);
    // A hall may fall to a called fighter, so the result is settled here too. It is a victory when
    // the striker is of camp 1, whichever hero is present.
    if (target->isDead() && target->row->typeid_ == enemy.base_id) decide(world, *battle, own == 1);
    return busy;
}

/// Nobody walks over a hall that stands.
void setHalls(Map& map, bool stand) {
    constexpr int kWide = 3;
    for (const int camp : {1, 2}) {
        const Tile at = placeOf(campOf(camp).base_point);
        // Covers a diamond around the base point, with |x| + |y| of at most 3: seven tiles in the
        // middle column, one at either tip, 25 in total. The same shape must be used to block and
        // to free.
        for (int x = -kWide; x <= kWide; ++x)
            for (int y = std::abs(x) - kWide; y <= kWide - std::abs(x); ++y)
                map.way.setWalkable(at.x + x, at.y + y, !stand);
    }
}
void raise(World& world, Map& map, const Player& measure) {
    // The first hero to enter sets the measure for the whole battle: an attack of 500 makes
    // buildings of 130000 hp. The floor of 1000 covers heroes with hardly any attack.
    const int64_t strength = std::max<int64_t>(1000, int64_t(measure.attack) * kBlows);
    for (const int camp : {1, 2}) {
        const auto& row = campOf(camp);
        for (const auto& [id, at] : {std::pair{row.door_id, &row.door_point},
                                     {row.base_id, &row.base_point},
                                     {row.tower_id, &row.tower_point}}) {
            Beast* b = world.place(map, id, placeOf(*at), strength);
            if (!b) continue;
            b->dir = kFacing;
            if (camp != 1) continue;
            // nobody of this camp strikes what is his own
            static std::map<int, monsterVORow> friendly;
            // The beast's row belongs to the shared tables, so it is copied before its type is
            // changed; otherwise other beasts of this kind would change too. The map is static and
            // its nodes do not move, so the pointer set below outlives this call, and later
            // battles reuse the copy.
            monsterVORow& mine = friendly.try_emplace(id, *b->row).first->second;
            constexpr int kNobodysPrey = 16;
            mine.type = kNobodysPrey;
            b->row = &mine;
        }
    }
    // The boss is measured by the same hero, with 40 times his attack instead of 260.
    world.place(map, rules().bossid, placeOf(rules().boss_point), int64_t(measure.attack) * 40);
    setHalls(map, true);
}

std::string enter(World& world, Player& p) {
    // The war can run under either event; 77 is taken if it is on, and otherwise 76 is the one to
    // check and to join.
    const int event = Event::endOf(world, 77) ? 77 : 76;
    if (std::string why = CrossMaps::refusal(world, p, event); !why.empty()) return why;
    const Guild* guild = Guilds::of(world, p);
    constexpr int64_t kThreeDays = 3 * 86400;
    if (!guild) return "加入行会后方可参加";
    // Both sides are in seconds, so the wait is 72 full hours and not three calendar days.
    if (unixTime() - Guilds::joinedAt(p) < kThreeDays) return "加入行会满3天方可参战";
    // Must precede the check of the list, or a guild whose leader has no account would be refused
    // at its first entry.
    signUpFor(world, p);
    const League& l = league(world);
    if (!std::ranges::count(l.signedUp, guild->id)) return "你的行会没有报名";
    // Those who have lost are shut out of the regular rounds but may return for the league, where
    // metAgain is the limit.
    if (!isLeague() && l.lostAt.contains(guild->id)) return "你的行会已被淘汰，请等待联赛";
    if (std::ranges::count(l.metAgain, guild->id)) return "你的行会已参加过本周的联赛";
    // The first hero of a guild opens its battle; later ones get the same entry back, since
    // try_emplace leaves an existing one alone. The number of battles so far serves as the number
    // of the new map, which gives every guild its own.
    const auto [its, isNew] = war.battles.try_emplace(
        guild->id, Battle{.guild = guild->id, .map = world.map(kMap, int(war.battles.size())), .end = war.end});
    Battle& battle = its->second;
    if (battle.isDecided) return "本轮比赛已经结束";
    Map& map = *battle.map;
    // Just for a new battle: a second call would place the buildings again beside the ones already
    // struck.
    if (isNew) raise(world, map, p);
    const Tile home = homeOf(1);
    CrossMaps::take(world, p, map, home);
    Fighters::enlist(p, {.camp = 1, .home = home});
    Event::join(world, p, event);
    for (const int camp : {1, 2}) {
        // The rival follows from the war's round, so it is the one the bracket shows. In the
        // league, round 4, the index 15 wraps to the first name.
        const Guild& theirs = camp == 1 ? *guild : Guilds::found(world, rivalIn(war.round));
        const Tile at = homeOf(camp);
        // Starts at the number already standing, so a later hero's entry fills the gaps up to
        // seven and adds nobody to a full camp. Places are in rows of four, two tiles apart: i = 5
        // stands at x - 1, y + 2.
        for (size_t i = Fighters::standing(map, camp).size(); i < kOfEach; ++i)
            Fighters::call(world, map,
                           {.camp = camp,
                            .home = {at.x + int(i % 4) * 2 - 3, at.y + int(i / 4) * 2},
                            .strength = camp == 1 ? 45 : 30,
                            .server = camp == 1 ? "练习一区" : "练习二区",
                            .guild = &theirs,
                            .duty = [&world](Player& who) { return storm(world, who); }},
                           p);
    }
    // Being in unarmed makes goOn() ask him for his outfit once he is there.
    battle.unarmed.insert(p.id), battle.heroes.insert(p.id);
    // Waits for his arrival and looks the battle up again, as tellBattle() reads the map he is on
    // by then.
    p.whenThere([&p] {
        if (const Battle* here = battleOn(p.map)) tellBattle(*here, p), tellBoss(*here, p);
    });
    return {};
}

void cry(Map& map, int what, std::vector<std::string> about = {}) {
    map.tell(m_broadcast_show_off_toc{.template_ = what, .params = std::move(about)});
}
/// Everybody there hears what becomes of gates and halls.
void watch(Battle& battle) {
    constexpr int kCalm = 30;
    const auto& own = campOf(1);
    // For each building, the notice when struck and the one when it falls. The enemy's gate has 0,
    // so blows on it are not reported; the enemy's hall is missing because its fall ends the
    // battle.
    for (const auto& [id, struck, fallen] :
         {std::tuple{own.door_id, own.owndoor_beatt_noticeid, own.owndoor_bedes_noticeid},
          {own.base_id, own.ownbase_beatt_noticeid, own.ownbase_bedes_noticeid},
          {campOf(2).door_id, 0, own.enemydoor_bedes_noticeid}}) {
        const int now = percentOf(*battle.map, id);
        // The first time, the present value is stored and compared with itself, so nothing is
        // cried. Afterwards the old value comes out as the new one goes in.
        const int before = std::exchange(battle.stand.try_emplace(id, now).first->second, now);
        if (now >= before) continue;
        // A fall is told at once, even in the calm of 30 seconds that follows an alarm. That calm
        // is shared by gate and hall.
        if (!now) cry(*battle.map, fallen);
        else if (struck && unixTime() >= battle.calmUntil)
            battle.calmUntil = unixTime() + kCalm, cry(*battle.map, struck);
    }
}

void goOn(World& world, Battle& battle) {
    Map& map = *battle.map;
    watch(battle);
    if (battle.bossAt && unixTime() >= battle.bossAt) {
        // Reset before the messages, because tellBoss() would otherwise still report the boss as
        // awaited.
        battle.bossAt = 0;
        for (const Player* p : map.players) tellBoss(battle, *p);
        if (const Beast* boss = world.place(map, rules().bossid, placeOf(rules().boss_point)))
            cry(map, rules().boss_born_noticeid, {std::string(boss->row->displayName)});
    }
    for (Player* p : map.players)
        if (p->session && p->isThere) {
            tellBattle(battle, *p);
            // Called once a second, so the count is in seconds. The test is for equality, which
            // gives the item at one moment and not again in the seconds after it.
            if (++battle.stood[p->id] == rules().onlinesecond) world.give(*p, rules().onlinesecond_item);
            // erase() yields 1 the first time and 0 later, so the question is sent once per entry.
            if (battle.unarmed.erase(p->id)) p->send(m_cross_familylol_notify_skin_toc{.choose = 1, .battle_team = 1});
        }
}
/// A decided battle ends soon, and with the last of them the war.
void everySecond(World& world) {
    // Starts as false without battles, so a war that nobody has joined runs its full time instead
    // of ending in its first second.
    bool isOver = !war.battles.empty();
    for (auto& [guild, battle] : war.battles) {
        const bool isDone = battle.isDecided && unixTime() >= battle.end;
        isDone ? CrossMaps::clear(world, *battle.map) : goOn(world, battle);
        isOver &= isDone;
    }
    // Done after the loop, since the contest's handler replaces war and with it the map being
    // walked through.
    if (isOver)
        for (const int id : {76, 77}) Event::end(world, id);
}

/// The guilds of this server among those of the others, which have no record here, by what they are respected for.
std::vector<std::pair<int, const Guild*>> standings(World& world) {
    constexpr int kOthers = 48, kFirst = 9;  // a victory or two lead among the first
    std::vector<std::pair<int, const Guild*>> all;
    // The first eight others get 1990, 1740 and so on down to 240, and the rest 230 down to 191. A
    // guild with 250 thus passes the eighth and stands in that place itself.
    for (int i = 1; i <= kOthers; ++i) all.emplace_back(i < kFirst ? 250 * (kFirst - i) - 10 : 239 - i, nullptr);
    for (const auto& [id, prestige] : league(world).prestige)
        if (const Guild* guild = Guilds::find(world, id)) all.emplace_back(int(prestige), guild);
    // Stable, so on equal respect the others, who were added first, keep their place ahead of this
    // server's guilds.
    std::ranges::stable_sort(all, std::greater(), &std::pair<int, const Guild*>::first);
    return all;
}
m_cross_familylol_rank_toc ranking(World& world, const Player& p, int key) {
    static constexpr const char* kServers[] = {"练习二区", "练习三区", "江南一区", "江南二区"};
    constexpr int kNames = 15, kListed = 4;
    const auto* grade = gameconfig::cross_familylol_gradename[key];
    const Guild* own = Guilds::of(world, p);
    const auto all = standings(world);
    m_cross_familylol_rank_toc reply{.key = key};
    for (int rank = 1; const auto& [prestige, guild] : all) {
        // Two zones are taken to share the places evenly: overall rank 5 is (5 + 1) / 2 = 3 in the
        // zone.
        if (own && guild == own) reply.rank1 = (rank + 1) / 2, reply.rank2 = rank, reply.exp = prestige;
        // Walks through the whole list for any key, so the own ranks are filled in even when the
        // key lists no rows.
        const bool isShown = grade && key < kListed && grade->rank_start <= rank && rank <= grade->rank_end;
        const p_family_member* leader = guild ? Guilds::leader(*guild) : nullptr;
        // Others have no leader on record; their power is scaled from the asking player's, 120
        // percent of it at rank 20 and 100 at rank 40.
        Account* hero = leader ? world.accounts.ofRole(leader->role_id) : nullptr;
        if (isShown)
            reply.rank_list.push_back({rank, guild ? guild->name : rivalOf(size_t(rank)),
                                       guild ? "练习一区" : kServers[size_t(rank / kNames) % std::size(kServers)],
                                       leader ? leader->role_name : Guilds::stranger(rank).role_name,
                                       hero ? hero->role.fight.combat_power : Fighters::powerOf(p) * (140 - rank) / 100,
                                       prestige});
        ++rank;
    }
    return reply;
}

/// By the place of his guild in its zone, or in all of them.
std::vector<Reward> rewardOf(World& world, const Player& p, int type) {
    // The key does not matter here, as the own ranks are filled in for any of them.
    const auto own = ranking(world, p, 1);
    const int place = type == 1 ? own.rank1 : own.rank2;
    for (const auto* row : type == 1 ? gameconfig::corssfamilylolreward1 : gameconfig::corssfamilylolreward2)
        if (row->rank_start <= place && place <= row->rank_end) return row->reward;
    return {};
}

/// Who fells the lord of the field makes his whole guild stronger, as long as the battle lasts.
void bless(const Battle& battle) {
    const auto* blessing = gameconfig::buffVO[kBlessing];
    // Runs out with the battle. At least one second is given, in case its end has just passed.
    for (Player* p : battle.map->players)
        if (p->session && blessing) p->addBuff(*blessing, int(std::max<int64_t>(1, battle.end - unixTime())));
}

}  // namespace

CONTEST(guildWar, kSeconds, 76, 77) {
    // Runs at the start and at the end of the contest, so whatever is left of a former war is
    // settled before a new one is set up.
    for (auto& [guild, battle] : war.battles) {
        Map& map = *battle.map;
        // Time is up: the enemy's hall must be strictly lower than the own one. A tie, such as 100
        // to 100, is a defeat. For battles already decided this changes nothing.
        decide(world, battle, percentOf(map, campOf(2).base_id) < percentOf(map, campOf(1).base_id));
        CrossMaps::clear(world, map);
        // Frees the tiles that raise() blocked, so the map's ground is open again.
        setHalls(map, false);
    }
    League& l = league(world);
    if (!begins && war.battles.empty() && !l.lostAt.empty()) close(world, l.round + 1);  // without it
    // Compares with the round the war began in, so it has to stand before war is reset below.
    if (!begins && l.round > war.round) tellNext(world);
    war = {};
    if (begins) war = {.end = unixTime() + kSeconds, .round = l.round};
}

/// Who may sign his guild up is asked to, once a week.
static void invite(World& world, Player& p) {
    const Guild* guild = Guilds::of(world, p);
    const League& l = league(world);
    if (!guild || guild->level < rules().familylevel || Guilds::titleOf(world, p) > Guilds::ViceLeader) return;
    // The week kept with the player is the league's Monday, so he gets one letter until the next
    // Monday.
    if (l.round || l.isClosed || std::ranges::count(l.signedUp, guild->id) || invited(p) == l.week) return;
    invited(p) = l.week;
    writeLetter(world, p.name, std::string(rules().notice_mail_title), std::string(rules().notice_mail_context), {});
}

FAMILY(guildWar) {
    // Battles hold pointers to maps, so none may be carried over from before.
    war = {};
    world.onDay.push_back([&world](Player& p) { invite(world, p); });
    Event::everySecond().push_back(everySecond);
    CrossMaps::door(kMap, kMap, enter);
    world.onKill.push_back([&world](Player& p, int typeId) {
        Battle* battle = battleOn(p.map);
        if (!battle) return;
        // Covers a hall felled by a player's own blow, where storm() is not involved.
        if (typeId == campOf(2).base_id) decide(world, *battle, true);
        if (typeId != rules().bossid) return;
        // goOn() places the boss again when these 60 seconds have passed.
        battle->bossAt = unixTime() + 60;
        bless(*battle);
        cry(*p.map, rules().boss_die_noticeid, {std::string(gameconfig::monsterVO[typeId]->displayName)});
        for (const Player* other : p.map->players) tellBoss(*battle, *other);
    });
    world.onLeaveMap.push_back([](Player& p, Map& from) {
        if (from.id != kMap || !p.account) return;
        // These were given to last until the battle's end; whoever leaves early has them set to 0
        // seconds, and his look is composed anew without them. Wanderers without an account are
        // passed over above.
        for (const int id : {campOf(1).car_buffid, kBlessing}) p.addBuff(*gameconfig::buffVO[id], 0);
        composeLook(p);
    });
    requests.on<m_cross_familylol_apply_tos>([&world](Player& p, const m_cross_familylol_apply_tos&) {
        const std::string why = apply(world, p);
        p.send(m_cross_familylol_apply_toc{.err_code = why.empty() ? 0 : Refusal::Failed, .reason = why});
        // The new bracket follows the answer, as it now contains his guild.
        if (why.empty()) p.send(bracketOf(world, p));
    });
    requests.on<m_cross_familylol_fight_tos>([&world](Player& p, const m_cross_familylol_fight_tos&) {
        signUpFor(world, p);
        p.send(bracketOf(world, p));
    });
    requests.on<m_cross_familylol_rank_tos>(
        [&world](Player& p, const m_cross_familylol_rank_tos& m) { p.send(ranking(world, p, m.key)); });
    requests.on<m_cross_familylol_reward_info_tos>([](Player& p, const m_cross_familylol_reward_info_tos&) {
        p.send(m_cross_familylol_reward_info_toc{rewards(p).zone, rewards(p).grade});
    });
    requests.on<m_cross_familylol_reward_tos>([&world](Player& p, const m_cross_familylol_reward_tos& m) {
        bool& waits = m.type == 1 ? rewards(p).zone : rewards(p).grade;
        // The flag is cleared before anything is given, so a repeated request finds nothing. Types
        // other than 1 count as the grade, here as in rewardOf().
        if (!std::exchange(waits, false))
            return p.send(m_cross_familylol_reward_toc{.err_code = Refusal::NothingToFetch});
        world.give(p, rewardOf(world, p, m.type));
        p.send(m_cross_familylol_reward_toc{});
    });
    requests.on<m_cross_familylol_change_skin_tos>([](Player& p, const m_cross_familylol_change_skin_tos& m) {
        const auto& camp = campOf(1);
        const auto* buff = gameconfig::buffVO[m.type == 2 ? camp.soldier_buffid : camp.car_buffid];
        const Battle* battle = battleOn(p.map);
        if (!battle || !buff) return;
        // Lasts as long as the battle does; outside of one, the request is dropped above.
        p.addBuff(*buff, int(battle->end - unixTime()));
        showLook(p);
    });
}

/// start_apply: another week, for which guilds sign up; end_apply: no more of them. start_2_round, end_2_round: the war
/// itself; 0 ends one that is on, and begins one otherwise. final: all but the last round is won.
COMMAND(lol) {
    constexpr int kWar = 76;
    const std::string what = words.text(0);
    int round = 0;
    // The order of the tests matters: end_apply has to be caught before the general end_, which
    // would end the war instead. Rounds are typed from 1 and kept from 0, and the round is set
    // before the event begins because the contest copies it.
    if (what == "final") league(world).round = kRounds - 1;
    else if (what == "start_apply") leagues(world).week = 0, rewards(p).week = 0;
    else if (what == "end_apply") league(world).isClosed = true;
    else if (std::sscanf(what.c_str(), "start_%d_round", &round) == 1 && round >= 1 && round <= kRounds)
        league(world).round = round - 1, Event::begin(world, kWar);
    else if (what.starts_with("end_") || (what == "0" && war.end))
        for (const int id : {kWar, kWar + 1}) Event::end(world, id);
    else if (what == "0") Event::begin(world, kWar);
    else words.refuse("lol start_apply | end_apply | start_1_round | end_1_round | final");
}
