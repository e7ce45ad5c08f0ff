// Leaderboards: a hundred names with all heroes among them, who climb with their strength. Each has a reward every day, that of war merit every week.
#include <algorithm>
#include <cmath>

#include "gameconfig/itemVO.h"
#include "gameconfig/rankReward.h"
#include "gameconfig/titleVO.h"
#include "practice/Announce.h"
#include "practice/Boards.h"
#include "practice/Calendar.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Growth.h"
#include "practice/Post.h"
#include "practice/Races.h"
#include "practice/Scores.h"
#include "proto/ranking.h"
#include "proto/role.h"
#include "proto/youngserver.h"

namespace {

constexpr int kPower = 101, kRebirth = 110, kCharm = 116, kBoldness = 117, kPlaces = 100;
constexpr const char* kClasses[] = {"战士", "法师", "道士"};

struct Today {
    std::vector<int> claimed;
};
const KeptToday<Today> today_{"ranking"};
const Kept<std::map<int, std::map<int64_t, int>>> history{"rankingPlaces"};  // by board and day

std::string nameOf(int i) {
    static constexpr const char *kFirst[] = {"慕容", "南宫", "欧阳", "独孤", "上官",
                                             "司徒", "西门", "东方", "诸葛", "令狐"},
                                *kLast[] = {"听雨", "无痕", "长歌", "如雪", "问天",
                                            "惊鸿", "逐月", "凌云", "忘川", "归尘"};
    return std::string(kFirst[i * 7 % 10]) + kLast[(i / 10 + i) % 10];
}
/// From the master of the server down to those who have just come.
int64_t strengthOf(int i) { return int64_t(3'000'000 * std::exp(-0.0646 * i)); }
int gradeOf(int i) { return std::max(0, 15 - i / 5); }

struct Entry {
    std::string name;
    int category;
    int64_t power;
    int level, grade;
    std::string guild;
    int64_t id;
};

Entry leader(int i) {
    return {nameOf(i), i % 3, strengthOf(i), 120 - i, gradeOf(i), i % 4 ? "听雪楼" : "风云阁", i + 1};
}

Entry heroOf(const Player& p) {
    const auto& role = p.account->role;
    return {p.name, p.category - 1, role.fight.combat_power, p.level, role.attr.grade, role.base.family_name, p.id};
}
std::function<std::vector<Entry>()> heroes;  // also who is away
std::vector<Entry> entries(int board) {
    std::vector<Entry> all;
    for (int i = 0; i < kPlaces; ++i) all.push_back(leader(i));
    std::ranges::move(heroes(), std::back_inserter(all));
    std::ranges::stable_sort(all, std::greater(), [board](auto& e) { return board == kRebirth ? e.grade : e.power; });
    all.resize(kPlaces);
    return all;
}

/// The same names once more, by the flowers that they were given, or gave, at this fair.
m_ranking_list_toc flowers(World& world, Player& p, int board) {
    constexpr int kListed = Feasts::kFlowerLovers;
    const auto& prizes = board == kCharm ? Feasts::kCharmTitles : Feasts::kBoldnessTitles;
    const std::string deed = board == kCharm ? "flowers" : "flowers given";
    const int64_t since = Calendar::now(world, "fair").first;
    m_ranking_list_toc reply{.succ = true, .rank_key = board};
    reply.extend.val = world.counted(p, deed, since);
    std::vector<std::pair<int64_t, Entry>> all;
    for (const auto& placed : Feasts::board(world, board == kCharm ? "charm" : "boldness")) {  // before their equals
        Player hero = asLastSeen(*world.accounts.ofRole(placed.id));
        all.emplace_back(world.counted(hero, deed, since), heroOf(hero));
    }
    for (int i = 0; i < kListed; ++i)
        all.emplace_back(Feasts::flowersOfLover(i), leader(board == kCharm ? 3 * i : 3 * i + 1));
    std::ranges::stable_sort(all, std::greater(), [](auto& entry) { return entry.first; });
    all.resize(kListed);
    for (const auto& [value, e] : all) {
        const size_t place = reply.ranking_list.size() + 1;
        const int prize = place <= std::size(prizes) ? prizes[place - 1] : 0;
        reply.ranking_list.push_back(std::to_string(place) + "|" + e.name + "|" + kClasses[e.category] + "|" +
                                     std::to_string(e.level) + "|" + std::to_string(value) + "|" +
                                     std::to_string(prize) + "|" + std::to_string(e.id));
        reply.extend.val2 = value;
        if (e.id == p.id) reply.self_ranking = int(place);
    }
    return reply;
}

int placeOf(const Player& p, int board) {
    const auto all = entries(board);
    const auto it = std::find_if(all.begin(), all.end(), [&](auto& e) { return e.id == p.id; });
    return it == all.end() ? 0 : int(it - all.begin()) + 1;
}

const rankRewardRow* rewardFor(int board, int place) {
    for (const auto& row : gameconfig::rankReward.rows())
        if (row.type == board && place >= row.top_ranking1 && place <= row.top_ranking2) return &row;
    return nullptr;
}
bool mayClaim(Player& p, int board) {
    const auto& claimed = today_(p).claimed;
    return (board == kPower || board == kRebirth) && !std::count(claimed.begin(), claimed.end(), board) &&
           rewardFor(board, placeOf(p, board));
}
void tellRewards(Player& p) {
    m_ranking_can_reward_toc waiting;
    for (const int board : {kPower, kRebirth})
        if (mayClaim(p, board)) waiting.reward_list.push_back(board);
    p.send(waiting);
}

/// Also for who never looks at the boards: tomorrow they tell him where he stood.
int note(Player& p, int board, int64_t day) {
    auto& days = history(p)[board];
    days[day] = placeOf(p, board);
    while (days.size() > 2) days.erase(days.begin());
    return days[day];
}

/// The boards of war merit change on Mondays at six: the week that they show.
int64_t listedWeek() {
    constexpr int kSix = 6 * 3600, kDay = 86400;
    const bool isEarly = Calendar::weekday() == 1 && unixTime() < nextMidnight() - kDay + kSix;
    return weekOf(today()) - 1 - isEarly;
}

/// Those of all servers who fought in their contests: in all, or that week.
constexpr int kListed = 50;
std::vector<p_cross_rank> merits(World& world, int64_t ofWeek = 0) {
    constexpr int kServers = 4;
    constexpr const char *kHome = "练习一区", *kOthers[kServers] = {"练习二区", "练习三区", "练习四区", "练习五区"};
    std::vector<p_cross_rank> all;
    for (Account* account : world.accounts.heroes()) {  // before their equals
        Player p = asLastSeen(*account);
        int64_t merit = 0;
        for (const auto& [week, earned] : earnedMerit(p))
            if (!ofWeek || week == ofWeek) merit += earned;
        if (merit) all.push_back({0, kHome, p.name, p.category, account->role.attr.grade, merit, p.id});
    }
    for (int i = 0; i < kListed; ++i)
        all.push_back({0, kOthers[i % kServers], nameOf(i * 3 + 2), i % 3 + 1, gradeOf(i),
                       int64_t((ofWeek ? 20'000 : 200'000) * std::exp(-0.12 * i)), kPlaces + i + 1});
    std::ranges::stable_sort(all, std::greater(), &p_cross_rank::score);
    for (size_t i = 0; i < all.size(); ++i) all[i].index = int(i) + 1;
    return all;
}

/// Prizes of the week come by letter, also to those below the places that are shown, and for weeks that the server slept.
const Kept<int64_t> rewardedWeek{"rewarded week of merit"};
void rewardWeek(World& world) {
    constexpr int kOfWeek = 202, kCoins = 21000136, kWorth = 1'000'000;  // a million bound ones
    const int64_t listed = listedWeek(), last = std::exchange(rewardedWeek(world), listed);
    for (int64_t week = last ? last + 1 : listed; week <= listed; ++week)
        for (const p_cross_rank& hero : merits(world, week)) {
            const auto* row = world.accounts.ofRole(hero.role_id) ? rewardFor(kOfWeek, hero.index) : nullptr;
            if (row)
                writeLetter(world, hero.role_name, "周战功榜",
                            "您在上周的跨服战功榜上名列第" + std::to_string(hero.index) + "，奖励已随信送达。",
                            {{kCoins, row->award_num / kWorth}});
        }
}

}  // namespace

Player asLastSeen(Account& account) {
    const auto& role = account.role;
    Player p;
    p.account = &account;
    p.id = role.base.role_id, p.name = role.base.role_name, p.sex = role.base.sex;
    p.level = role.attr.level, p.category = role.attr.category;
    return p;
}

bool describeLeader(int64_t id, m_role2_getroleattr_toc& reply) {
    if (id < 1 || id > kPlaces) return false;
    const Entry who = leader(int(id) - 1);
    const int category = who.category + 1;
    const auto power = int32_t(who.power);
    reply.role_base = {.role_id = id, .role_name = who.name, .sex = category == 1 ? 1 : 2, .family_name = who.guild};
    reply.role_info = {
        .role_id = id, .role_name = who.name, .level = who.level, .category = category, .grade = who.grade};
    // combat power counts attack and defence ten times
    reply.role_fight = {.hp = power, .max_hp = power, .mp = 4000, .max_mp = 4000, .combat_power = power};
    reply.role_fight.max_attack = reply.role_fight.max_magic = power / 20;
    reply.role_fight.defence = reply.role_fight.magic_defence = power / 40;
    for (const int typeId : gear(who.level, who.grade, category, false)) {
        const int kind = gameconfig::itemVO[typeId]->kind;
        reply.equips.push_back({.id = typeId, .typeid_ = typeId, .num = 1, .loadposition = kind, .type = kind});
        if (kind == 101) reply.role_info.skin.weapon = typeId;
        if (kind == 102) reply.role_info.skin.clothes = typeId;
    }
    return true;
}

static bool isFirstOfClass(const Player& p) {
    const auto all = entries(kPower);
    const auto first = std::ranges::find(all, p.category - 1, &Entry::category);
    return first != all.end() && first->id == p.id;
}

/// At eleven in the evening of the quick day. What the title itself adds doesn't count, or nobody would ever lose it.
static void giveTitles(World& world) {
    constexpr int kHour = 23 * 3600;
    static const Kept<int64_t> next{"next titles of class"};
    const bool isTime = next(world) && unixTime() >= next(world);
    if (!next(world) || isTime) next(world) = world.nextEventTime(kHour);
    if (!isTime) return;
    auto all = entries(kPower);
    for (Entry& e : all) {
        const int title = kChampionTitle + e.category;
        if (const Account* hero = world.accounts.ofRole(e.id);
            hero && std::ranges::count(hero->role.base.cur_title, title))
            e.power -= gameconfig::titleVO[title]->combatPower;
    }
    std::ranges::stable_sort(all, std::greater(), &Entry::power);
    for (Account* hero : world.accounts.heroes()) {
        const auto first = std::ranges::find(all, hero->role.attr.category - 1, &Entry::category);
        const bool is = first != all.end() && first->id == hero->role.base.role_id;
        if (std::exchange(isChampion(*hero), is) || !is) continue;
        for (const auto& p : world.players)
            if (p->account == hero) p->send(m_title_add_new_title_toc{.id = kChampionTitle + first->category});
    }
}

/// The first of each class on the board, whose statues stand in the city.
static void tellChampions(World& world, const Player& p) {
    m_ranking_statue_toc reply;
    for (const Entry& e : entries(kPower)) {
        const int category = e.category + 1;
        if (std::ranges::count(reply.info, category, &p_statue::category)) continue;
        m_role2_getroleattr_toc leader;
        const Account* hero = world.accounts.ofRole(e.id);
        if (!hero) describeLeader(e.id, leader);
        reply.info.push_back({.category = category,
                              .role_id = e.id,
                              .sex = hero ? hero->role.base.sex : leader.role_base.sex,
                              .skin = hero ? hero->role.attr.skin : leader.role_info.skin});
    }
    p.send(reply);
}

FAMILY(ranking) {
    heroes = [&world] {
        std::vector<Entry> all;
        for (Account* hero : world.accounts.heroes()) all.push_back(heroOf(asLastSeen(*hero)));
        return all;
    };
    world.onEnter.push_back(tellRewards);
    world.onEnter.push_back([&world](Player& p) { tellChampions(world, p); });
    Event::whenOther([](Player& p) { return int64_t(isFirstOfClass(p)); },
                     [&world](Player&) {
                         for (const auto& p : world.players) tellChampions(world, *p);
                     });
    Event::everySecond().push_back(giveTitles);
    world.onDay.push_back([](Player& p) {
        for (const int board : {kPower, kRebirth}) note(p, board, today() - 1);
        tellRewards(p);
    });
    requests.on<m_ranking_list_tos>([&world](Player& p, const m_ranking_list_tos& m) {
        m_ranking_list_toc reply{.succ = true, .rank_key = m.rank_key};
        if (const auto board = boards().find(m.rank_key); board != boards().end()) board->second(p, reply);
        if (m.rank_key == kCharm || m.rank_key == kBoldness) return p.send(flowers(world, p, m.rank_key));
        if (m.rank_key != kPower && m.rank_key != kRebirth) return p.send(reply);
        int place = 0;
        for (const Entry& e : entries(m.rank_key)) {
            std::string row = std::to_string(++place) + "|" + e.name + "|" + kClasses[e.category] + "|";
            if (m.rank_key == kPower) row += std::to_string(e.power) + "|" + std::to_string(e.level) + "|";
            else row += (e.guild.empty() ? "无" : e.guild) + "|" + std::to_string(e.grade) + "|0|";
            reply.ranking_list.push_back(row + std::to_string(e.id));
        }
        auto& days = history(p)[m.rank_key];
        const int now = placeOf(p, m.rank_key), former = days.contains(today()) ? days[today()] : 0;
        if (now && former && now < former) announce(world, p, 14, {std::to_string(m.rank_key), std::to_string(now)});
        reply.self_ranking = note(p, m.rank_key, today());
        if (const auto before = days.find(today() - 1); before != days.end()) reply.yesterday_ranking = before->second;
        p.send(reply);
        tellRewards(p);
    });
    requests.on<m_ranking_reward_tos>([&world](Player& p, const m_ranking_reward_tos& m) {
        if (!mayClaim(p, m.rank_key)) return p.send(m_ranking_reward_toc{.reason = "没有可领取的奖励"});
        const rankRewardRow& row = *rewardFor(m.rank_key, placeOf(p, m.rank_key));
        today_(p).claimed.push_back(m.rank_key);
        const std::string_view money = row.award_silverOrGold;
        world.gain(p,
                   money == "gold_unbind"     ? Money::Gold
                   : money == "silver_bind"   ? Money::BoundSilver
                   : money == "silver_unbind" ? Money::Silver
                                              : Money::BoundGold,
                   row.award_num);
        if (row.item_id) world.give(p, row.item_id, row.item_num, true);
        p.send(m_ranking_reward_toc{.succ = true, .rank_key = m.rank_key});
    });
    requests.on<m_cross_1v1_global_rank_tos>([&world](Player& p, const m_cross_1v1_global_rank_tos& m) {
        constexpr int kInAll = 3;
        auto all = merits(world, m.type == kInAll ? 0 : listedWeek());
        all.resize(kListed);
        p.send(m_cross_1v1_global_rank_toc{.type = m.type, .rank_list = all});
    });
    Event::everySecond().push_back(rewardWeek);
}

/// The same names, by what each race counts.
std::vector<p_open_server_rank> racers(World& world, int race) {
    enum { Level = 1, Mount, Seal, Wings, Rebirth };
    static const std::map<int, int> kSystems{{Mount, 124}, {Seal, 125}, {Wings, 123}};
    const auto system = kSystems.find(race);
    std::vector<p_open_server_rank> all;
    if (race != Level && race != Rebirth && system == kSystems.end()) return all;
    const auto add = [&](const Entry& e, int64_t order) {
        all.push_back({e.id, e.name, {race == Level ? e.level : race == Rebirth ? e.grade : order}});
    };
    for (Account* account : world.accounts.heroes()) {  // before their equals
        Player hero = asLastSeen(*account);
        add(heroOf(hero), system == kSystems.end() ? 0 : orderOf(hero, system->second));
    }
    constexpr int kBest = 11, kAbreast = 8;  // of a young server: so many stand at each order
    for (int i = 0; i < kPlaces; ++i) add(leader(i), std::max(1, kBest - i / kAbreast));
    std::ranges::stable_sort(all, std::greater(), [](const auto& e) { return e.value.front(); });
    all.resize(kPlaces);
    return all;
}
