// What a new server offers in its first seven days. A driven run is disturbed by it only after `gm opening`.
#include <algorithm>

#include "gameconfig/openServerActivity.h"
#include "gameconfig/openServerActivityRank.h"
#include "gameconfig/random_boss.h"
#include "gameconfig/zuanShiBoss.h"
#include "practice/Campaign.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Post.h"
#include "practice/Races.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/openact.h"

namespace {

constexpr int kVersion = 3, kTypes = 10000, kIngotBoss = 66, kMergedBoss = 69, kLevels = 1;
enum Type { Race = 5, Castle = 23, Recharge, Bounties = 26, Rebate = 28, Login, RandomBoss, Privileges, Investments };
constexpr int kIngots = 33, kIngotRebate = 34, kLastPlace = 6;
constexpr int kDay = 86400;

bool isWished = false;
bool isTold() { return isWished || !Event::onlyWished; }
void tellVersion(World& world, const Player& p) {
    if (isTold()) p.send(m_open_server_act_version_toc{.version = Calendar::now(world, "opening") ? kVersion : 0});
}

int dayOf(World& world) { return int((nextMidnight() - world.openedTime()) / 86400); }
std::vector<const openServerActivityRow*> rowsOf(World& world, int type) {
    std::vector<const openServerActivityRow*> rows;
    const int day = dayOf(world);
    for (const auto& row : gameconfig::openServerActivity.rows())
        if (row.version == kVersion && row.type == type && row.startDay <= day && day <= row.endDay)
            rows.push_back(&row);
    return rows;
}
int64_t since(World& world) { return today() - dayOf(world) + 1; }

const auto& prizesOf(int type) { return gameconfig::openServerActivityRank[type]; }
/// Each has days of its own within the week. A race is over an hour before its last one is.
Campaign::Page::Time timeOf(World& world, int type) {
    int first = 0, last = 0;
    for (const auto& row : gameconfig::openServerActivity.rows())
        if (row.version == kVersion && row.type == type) {
            first = first ? std::min(first, row.startDay) : row.startDay;
            last = std::max(last, row.endDay);
        }
    const int64_t opened = nextMidnight() - int64_t(dayOf(world)) * kDay;
    return {opened + int64_t(first - 1) * kDay, opened + int64_t(last) * kDay - (prizesOf(type).empty() ? 1 : 3600)};
}

// --- what a goal asks, and how far he is, where it isn't simply a number of the page ---

/// A rebirth is worth more than any level.
int64_t rankOf(int grade, int level) { return grade ? 1000 * grade : level; }

constexpr const char* kOfWhom[] = {"castle 1", "castle 2", "castle"};  // privileges: its lord, his guild, who fought

Campaign::Goal goalOf(World& world, Player& p, const openServerActivityRow& row) {
    const auto& asks = row.condition;
    Campaign::Goal goal{.id = row.id,
                        .target = asks.empty() ? 1 : asks[0],
                        .rewards = Campaign::rewardsOf(row, p.account->role.attr.category)};
    const auto did = [&](const std::string& what) { return world.counted(p, what, since(world)); };
    if (row.maxFetchNum > 0) goal.places = row.maxFetchNum;
    switch (row.type) {
        case Race:
            goal.target = rankOf(asks[0], asks[1]);
            if (row.id == kLastPlace) goal.places = 1;  // a wanderer takes it, too
            break;
        case Bounties:
            goal.target = asks[1], goal.progress = did("boss " + std::to_string(asks[0]));
            break;
        case Castle:
            goal.target = 1, goal.progress = did("castle 1");
            break;
        case Privileges:
            goal.target = 1, goal.progress = did(kOfWhom[std::clamp(row.id, 1, 3) - 1]);
            break;
        case Investments:
            goal.target = 1, goal.progress = did("invest " + std::to_string(row.id));
            break;
    }
    return goal;
}

// --- races: of their first places everybody wins one at most, when they are over ---

constexpr int kPlaces = 100, kRaces[] = {1, 2, 3, 4, 5};
const Kept<std::map<int, std::map<int64_t, int>>> results{"race results"};  // by race and role: places with a prize
const Kept<std::map<int, std::vector<p_open_server_rank>>> finals{"race finals"};  // who stood where when it ended
const Kept<std::map<int, int>> won{"races won"};  // the place by race; 0: none, or its prize is his already

const openServerActivityRankRow* prizeOf(int race, int place) {
    const auto& prizes = prizesOf(race);
    const auto prize = std::ranges::find(prizes, place, [](const auto* row) { return row->rank; });
    return prize == prizes.end() ? nullptr : *prize;
}
/// Where everybody stands at that moment counts, also for who is away.
void judgeRaces(World& world) {
    constexpr int kForgotten = 10;  // days
    if (world.isMerged()) return;
    for (const int race : kRaces) {
        if (unixTime() <= timeOf(world, race).end) {
            results(world).erase(race), finals(world).erase(race);
            continue;
        }
        if (dayOf(world) > kForgotten || results(world).contains(race)) continue;
        auto& places = results(world)[race];
        finals(world)[race] = racers(world, race);
        for (int place = 0; const auto& racer : finals(world)[race]) {
            const auto* prize = prizeOf(race, ++place);
            if (prize && racer.value.front() >= prize->minValue && world.accounts.ofRole(racer.role_id))
                places[racer.role_id] = place;
        }
    }
}
void payRaces(World& world, Player& p) {
    if (world.isMerged()) return;
    for (const int race : kRaces) {
        const auto result = results(world).find(race);
        if (result == results(world).end()) {
            won(p).erase(race);
            continue;
        }
        const auto own = result->second.find(p.id);
        won(p).try_emplace(race, own == result->second.end() ? 0 : own->second);
        if (Calendar::now(world, "opening")) continue;
        if (const auto* prize = prizeOf(race, std::exchange(won(p)[race], 0)))  // he has not fetched it
            writeLetter(world, p.name, std::string(prize->name), "比拼已经结束，这是您赢得的奖励，请查收。",
                        prize->reward);
    }
}

Campaign::Page page(World& world, int type, std::string counter, int system = 0) {
    Campaign::Page page{.type = type, .counter = std::move(counter), .daily = type == RandomBoss};
    if (type == Recharge) page.late = "累计充值";
    if (type == Investments) page.late = "投资计划";
    page.time = [&world, type] { return timeOf(world, type); };
    page.goals = [&world, type](Player& p) {
        std::vector<Campaign::Goal> goals;
        if (type == Rebate || type == kIngots || type == kIngotRebate) return goals;  // nothing to take
        for (const auto* row : rowsOf(world, type)) goals.push_back(goalOf(world, p, *row));
        for (const auto* row : prizesOf(type))
            goals.push_back({.id = kPlaces + row->rank,
                             .rewards = row->reward,
                             .progress = won(p).contains(type) && won(p)[type] == row->rank});
        return goals;
    };
    if (type == kLevels) page.progress = [](Player& p) { return int64_t(p.level); };
    if (system) page.progress = [system](Player& p) { return int64_t(orderOf(p, system)); };
    if (type == Race)
        page.progress = [](Player& p) { return rankOf(p.account->role.attr.grade, p.account->role.attr.level); };
    return page;
}

// --- paying ---

/// Gold that comes back: by the size of this payment, and a tenth of all on the last days.
void payBack(World& world, Player& p, int64_t gold) {
    int percent = 0;
    for (const auto* row : rowsOf(world, Rebate))
        if (gold >= row->condition[0]) percent = std::max(percent, int(row->condition[1]));
    for (const auto* row : rowsOf(world, kIngotRebate)) percent += row->condition[0];
    if (percent) world.gain(p, Money::BoundGold, gold * percent / 100);
}
void tellNext(World& world, Player& p) {
    const int64_t total = world.counted(p, "recharge", since(world));
    m_open_server_act_notify_toc next{.total_gold = total};
    for (const auto* row : rowsOf(world, Recharge))
        if (row->condition[0] > total) {
            next.next_fetch_id = row->id, next.next_need_gold = row->condition[0] - total;
            break;
        }
    p.send(next);
}

/// Packages that bring several times as much once; the rest of it is bound.
constexpr struct {
    int64_t gold;
    int times;
} kMultiples[] = {{600, 5}, {3000, 3}, {9800, 2}};
const Kept<std::map<int64_t, int64_t>> multiplied{"opening multiples"};  // by package: the first day of that opening

int usedOf(World& world, Player& p, int64_t gold) {
    const auto& used = multiplied(p);
    const auto it = used.find(gold);
    return it != used.end() && it->second == since(world);
}
void tellMultiples(World& world, Player& p) {
    m_open_server_act_rebate_toc all;
    if (isTold() && Calendar::now(world, "opening"))
        for (const auto& package : kMultiples)
            all.list.push_back({package.gold, usedOf(world, p, package.gold), 1, package.times});
    p.send(all);
}
void multiply(World& world, Player& p, int64_t gold) {
    const auto package = std::ranges::find_if(kMultiples, [gold](const auto& m) { return m.gold == gold; });
    if (package == std::end(kMultiples) || usedOf(world, p, gold)) return;
    multiplied(p)[gold] = since(world);
    world.gain(p, Money::BoundGold, gold * (package->times - 1));
    tellMultiples(world, p);
}

// --- the boss with the ingots ---

int enter(World& world, Player& p, int map) {
    const auto& rows = gameconfig::zuanShiBoss.rows();
    const auto row = std::ranges::find(rows, map, &zuanShiBossRow::map_id);
    Map* there = row == rows.end() ? nullptr : world.map(map);
    if (!there || bool(row->isHefu) != world.isMerged() || !row->opendays.holds(dayOf(world), false) ||
        !Event::endOf(world, row->isHefu ? kMergedBoss : kIngotBoss))
        return 1;
    const bool lives = std::ranges::any_of(
        there->beasts, [&](const Beast& b) { return b.row->typeid_ == row->bossId && !b.isDead(); });
    if (!lives) return 2;
    world.moveTo(p, map, Dungeons::arrivalOn(map));
    return 0;
}

std::map<int64_t, int64_t> looksAtRace;  // who is faster comes at this time

}  // namespace

EVENT(ingotBoss, 450, kIngotBoss, kMergedBoss) {}

FAMILY(openact) {
    std::vector<Campaign::Page> pages = {page(world, Race, ""),
                                         page(world, Castle, "castle"),
                                         page(world, Recharge, "recharge"),
                                         page(world, Bounties, "boss"),
                                         page(world, Rebate, "recharge"),
                                         page(world, Login, "login"),
                                         page(world, RandomBoss, "random boss"),
                                         page(world, Privileges, "castle"),
                                         page(world, Investments, "invest"),
                                         page(world, kIngots, "boss"),
                                         page(world, kIngotRebate, "recharge"),
                                         page(world, kLevels, "")};
    constexpr std::pair<int, int> kSystems[] = {{2, 124},  {3, 125},  {4, 123}, {18, 169},
                                                {19, 170}, {20, 171}, {21, 140}};
    for (const auto& [type, system] : kSystems) pages.push_back(page(world, type, "advance", system));
    Campaign& opening = Campaign::start(
        world, {.season = "opening",
                .icon = 21,
                .pages = pages,
                .tell =
                    [](Player& p, const Campaign::Answer& a) {
                        p.send(m_open_server_act_info_toc{a.type, a.start, a.end, a.total, a.as<p_open_server_act>()});
                    },
                .tellReady = [](Player& p, const auto& types) { p.send(m_open_server_act_fetch_toc{.list = types}); }});
    Event::onlyWhen()[kIngotBoss] = [](World& w) { return !w.isMerged() && dayOf(w) <= 7; };
    Event::onlyWhen()[kMergedBoss] = [](World& w) { return w.isMerged() && dayOf(w) <= 4; };
    world.onEnter.push_back([&world](Player& p) { tellVersion(world, p); });
    Calendar::follow("opening", [](World& w, bool) {
        for (const auto& p : w.players) tellVersion(w, *p);
    });
    world.onCount.push_back([&](Player& p, const std::string& what, int64_t amount) {
        if (what != "recharge" || !opening.isOn()) return;
        world.countKind(p, "invest", 3);
        if (!isTold()) return;
        tellNext(world, p);
        payBack(world, p, amount);
        multiply(world, p, amount);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        const auto* roaming = gameconfig::random_boss[11];
        if (!roaming || !std::ranges::count(roaming->monsterId, typeId)) return;
        world.count(p, "random boss");
        // as long as a page shows what they have with them
        if (Calendar::now(world, "opening") || Calendar::now(world, "celebration"))
            world.drop(*p.map, p.tile, roaming->drop[size_t(world.random(0, int(roaming->drop.size()) - 1))], 1, false,
                       p.id);
    });
    requests.on<m_open_server_act_info_tos>([&](Player& p, const auto& m) {
        constexpr int kWhileHeLooks = 6;
        opening.ask(p, m.type);
        if (m.type == Race) looksAtRace.emplace(p.id, unixTime() + kWhileHeLooks);
    });
    Event::everySecond().push_back([&opening](World& w) {
        judgeRaces(w);
        for (auto& p : w.players) {
            if (p->session && p->hasCome) payRaces(w, *p);
            const auto it = looksAtRace.find(p->id);
            if (it == looksAtRace.end() || !it->second || it->second > unixTime()) continue;
            it->second = 0;
            opening.takePlace(Race, kLastPlace);
            opening.ask(*p, Race);
        }
    });
    requests.on<m_open_server_act_reward_tos>([&](Player& p, const auto& m) {
        const int type = m.id / kTypes, id = m.id % kTypes, why = opening.claim(p, type, id);
        if (!why && id > kPlaces) won(p)[type] = 0;
        p.send(m_open_server_act_reward_toc{.err_code = why, .id = m.id, .status = why ? 0 : Campaign::Taken});
    });
    requests.on<m_open_server_act_rank_info_tos>([&world](Player& p, const m_open_server_act_rank_info_tos& m) {
        const auto ended = finals(world).find(m.type);
        auto all = ended == finals(world).end() ? racers(world, m.type) : ended->second;
        std::ranges::reverse(all);  // the first place comes last
        p.send(m_open_server_act_rank_info_toc{.type = m.type, .list = std::move(all)});
    });
    requests.on<m_open_server_act_rebate_tos>([&world](Player& p, const auto&) { tellMultiples(world, p); });
    requests.on<m_copy_open_activity_enter_tos>([&world](Player& p, const m_copy_open_activity_enter_tos& m) {
        constexpr const char* kWhy[] = {"", "活动未开启", "BOSS已被击杀"};
        if (const int why = enter(world, p, m.map_id))
            p.send(m_copy_open_activity_enter_toc{.err_code = Refusal::Failed, .reason = kWhy[why]});
    });
}
COMMAND(opening) { isWished = true, tellVersion(world, p); }
