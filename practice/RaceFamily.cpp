// Two contests of everybody against everybody: for points among beasts, and until one is left.
#include <algorithm>

#include "gameconfig/race.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "proto/race.h"

namespace {

constexpr int kTrial = 38, kHonour = 37, kTrialMap = 65001, kHonourMap = 66001, kTrialRace = 9, kHonourRace = 8;
constexpr int kSoldier = 65001001, kChief = 65001002, kSoldiers = 14, kChiefs = 3, kOthers = 10;
constexpr int kTrialLasts = 180, kHonourLasts = 240, kPeace = 20, kStart = 20;  // seconds
constexpr int kRises = 5;
constexpr int kOfSoldier = 2, kOfChief = 10, kOfPlayer = 5;  // points

struct Race {
    int64_t begins = 0;                   // from then on they strike each other; 0: none is held
    std::map<int64_t, p_race_place> all;  // the trial's
    std::vector<p_race_place> last;       // how the former one ended
    bool isWarned = false;
};
Race& trial() {
    static Race now;
    return now;
}
Race& honour() {
    static Race now;
    return now;
}

Tile somewhere(World& world, const Map& map) {
    const int middle = map.id == kTrialMap ? 24 : 30, wide = map.id == kTrialMap ? 9 : 12;
    return {middle + world.random(-wide, wide), middle + world.random(-wide, wide)};
}
/// Everybody is a camp of his own.
void enlist(Player& p, int rises) {
    Fighters::enlist(p, {.camp = int(p.id % 100000) + 100000, .home = p.tile, .rises = rises});
}

void addOthers(World& world, Player& hero, const Race& race, int rises, int strength) {
    static int camp = 1000;
    for (auto count = int(hero.map->players.size()); count <= kOthers; ++count)
        Fighters::call(world, *hero.map,
                       {.camp = ++camp,
                        .home = somewhere(world, *hero.map),
                        .rises = rises,
                        .strength = strength,
                        .duty = [&race](Player&) { return unixTime() < race.begins ? 1. : 0.; }},
                       hero);
}

// --- points ---

std::vector<p_race_place> places() {
    std::vector<p_race_place> list;
    for (const auto& [id, entry] : trial().all) list.push_back(entry);
    std::ranges::stable_sort(list, std::ranges::greater(), &p_race_place::score);
    for (size_t i = 0; i < list.size(); ++i) list[i].rank = int(i) + 1;
    return list;
}
void tellPoints(World& world) {
    m_race_rank_toc ranks;
    const auto list = places();
    for (const auto& entry : list) ranks.list.push_back({entry.role_id, entry.role_name, entry.score});
    for (const auto& entry : list)
        if (const Player* p = world.player(entry.role_id); p && p->session && p->map && p->map->id == kTrialMap)
            p->send(ranks), p->send(m_race_score_toc{.rank = entry.rank, .score = entry.score});
}
void score(const Player& p, int points) {
    auto& entry = trial().all[p.id];
    const int64_t power = p.account ? p.account->role.fight.combat_power : int64_t(p.attack) * 20;
    entry = {0, p.id, p.name, p.level, power, entry.score + points};
}

// --- the last one ---

void tellLeft(Map& map) {
    int left = 0;
    for (const Player* p : map.players) left += !p->isDead();
    map.tell(m_war_terminator_info_toc{.role_num = left});
}
void endHonour(World& world, Player& p, bool won) {
    const auto row = std::ranges::find(gameconfig::race.rows(), kHonourRace, &raceRow::activity_id);
    const std::string prize(won ? row->num1 : row->num2);
    writeLetter(world, p.name, "荣耀之战",
                won ? "您是最后站着的人，奖励已随信送达。" : "感谢您的参与，奖励已随信送达。",
                {{.id = std::atoi(prize.c_str()), .count = 1}});
    p.send(m_war_terminator_result_toc{.win_result = won});
    CrossMaps::home(world, p);
}

void everySecond(World& world) {
    Race& t = trial();
    if (t.begins && !t.isWarned && unixTime() >= t.begins - 5) {
        t.isWarned = true;
        world.map(kTrialMap)->tell(m_race_notify_toc{.type = 10});
    }
    if (t.begins) {
        Map& map = *world.map(kTrialMap);
        const auto standing = std::ranges::count_if(map.beasts, [](auto& b) { return !b.isDead(); });
        for (auto i = standing; i < kSoldiers + kChiefs; ++i)
            world.place(map, i % 6 ? kSoldier : kChief, somewhere(world, map));
        for (const Player* p : map.players)  // strangers hunt as well
            if (!p->session && world.random(1, 12) == 1) score(*p, kOfSoldier);
        if (unixTime() % 3 == 0) tellPoints(world);
    }
    if (!honour().begins || unixTime() < honour().begins) return;
    Map& map = *world.map(kHonourMap);
    if (!std::exchange(honour().isWarned, true)) {  // until now nobody strikes another
        for (Player* p : map.players)
            if (p->session) enlist(*p, 0);
        tellLeft(map);
    }
    constexpr double kLies = 2;  // seconds, before he is taken home
    std::vector<Player*> left;
    for (Player* p : std::vector(map.players))
        if (!p->isDead()) left.push_back(p);
        else if (p->session && now() - p->foughtAt >= kLies) endHonour(world, *p, false);
    if (left.size() > 1) return;
    if (!left.empty() && left[0]->session) endHonour(world, *left[0], true);
    Event::end(world, kHonour);
}

std::string enter(World& world, Player& p, int event, int map) {
    if (std::string why = CrossMaps::refusal(world, p, event); !why.empty()) return why;
    const bool isTrial = map == kTrialMap;
    const Race& race = isTrial ? trial() : honour();
    if (!isTrial && unixTime() >= race.begins) return "活动已经开始，不能再进入";
    CrossMaps::take(world, p, map, isTrial ? Tile{24, 37} : Tile{30, 46});
    addOthers(world, p, race, isTrial ? kRises : 0, isTrial ? 40 : 30);
    Event::join(world, p, event);
    if (isTrial) enlist(p, kRises), score(p, 0);
    p.whenThere([&world, &p, event, isTrial] {
        Dungeons::tellEnd(p, int(Event::endOf(world, event) - unixTime()));
        if (isTrial) return tellPoints(world);
        p.send(m_race_start_toc{.activity_id = kHonourRace, .countdown = honour().begins});
    });
    return "";
}

}  // namespace

CONTEST(trialContest, kTrialLasts, kTrial) {
    if (begins) return void(trial() = {.begins = unixTime() + kPeace, .last = trial().last});
    const auto list = places();
    for (const auto& entry : list) {
        const Player* p = world.player(entry.role_id);
        if (!p || !p->session) continue;
        writeLetter(world, p->name, "秘境试炼",
                    "您在秘境试炼中名列第" + std::to_string(entry.rank) + "，奖励已随信送达。",
                    {{.id = 25100601, .count = std::max(10, 60 - 5 * entry.rank)}});
        p->send(m_race_end_toc{.activity_id = kTrialRace});
    }
    trial() = {.last = list};
    CrossMaps::clear(world, kTrialMap);
}

CONTEST(honour, kHonourLasts, kHonour) {
    if (begins) return void(honour() = {.begins = unixTime() + kStart});
    honour() = {};
    for (Player* p : std::vector(world.map(kHonourMap)->players))
        if (p->session) endHonour(world, *p, false);
    CrossMaps::clear(world, kHonourMap);
}

FAMILY(race) {
    Event::everySecond().push_back(everySecond);
    CrossMaps::door(kTrialMap, kTrialMap, [](World& w, Player& p) { return enter(w, p, kTrial, kTrialMap); });
    CrossMaps::door(kHonourMap, kHonourMap, [](World& w, Player& p) { return enter(w, p, kHonour, kHonourMap); });
    world.onKill.push_back([](Player& p, int typeId) {
        if (p.map && p.map->id == kTrialMap) score(p, typeId == kChief ? kOfChief : kOfSoldier);
    });
    Fighters::onFall().push_back([](Player& fallen, Player* by) {
        if (fallen.map->id == kTrialMap && by) score(*by, kOfPlayer);
        if (fallen.map->id != kHonourMap) return;
        tellLeft(*fallen.map);
    });
    requests.on<m_race_join_tos>([&world](Player& p, const m_race_join_tos& m) {
        const int map = m.activity_id == kTrialRace ? kTrialMap : m.activity_id == kHonourRace ? kHonourMap : 0;
        const bool isFree = map && p.map && !p.isDead() && !p.map->isCopy && p.map->id != map;
        const std::string why = !isFree ? "当前无法进入" : enter(world, p, map == kTrialMap ? kTrial : kHonour, map);
        p.send(m_race_join_toc{.err_code = why.empty() ? 0 : Refusal::Failed, .reason = why});
    });
    requests.on<m_race_quit_tos>([&world](Player& p, const m_race_quit_tos&) {
        const bool isInside = p.map && (p.map->id == kTrialMap || p.map->id == kHonourMap);
        if (isInside) CrossMaps::home(world, p);
        p.send(m_race_quit_toc{.err_code = isInside ? 0 : Refusal::Failed});
    });
    requests.on<m_race_rank2_tos>(
        [](Player& p, const m_race_rank2_tos&) { p.send(m_race_rank2_toc{.list = trial().last}); });
}
