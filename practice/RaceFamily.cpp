// Contests of everybody against everybody: for points among beasts, until one is left, and with masks in two stages.
#include <algorithm>

#include "gameconfig/npcBaseVo.h"
#include "gameconfig/race.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Looks.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "proto/race.h"
#include "proto/system.h"

namespace {

constexpr int kTrial = 38, kHonour = 37, kTrialMap = 65001, kHonourMap = 66001, kTrialRace = 9, kHonourRace = 8;
constexpr int kMasked = 39, kHeats = 21001, kFinal = 21002, kMaskedRace = 6, kEnvoy = 2100101;
constexpr int kPrey = 17, kOthers = 10;
constexpr int kTrialLasts = 180, kHonourLasts = 240, kPeace = 20, kStart = 20;  // seconds
constexpr int kRises = 5;
constexpr int kHeatLasts = 90, kMaskedLasts = 210, kFinalists = 6;

struct Race {
    int64_t begins = 0;                   // from then on they strike each other; 0: none is held
    std::map<int64_t, p_race_place> all;  // who has points
    std::vector<p_race_place> last;       // how the former one ended
    bool isWarned = false;
};
/// Where one fights for points: whom one hunts there, and what that brings.
struct Ground {
    int map, small, great, ofSmall, ofGreat, ofPlayer;
    int pace;  // seconds in which a stranger finds something
    Race race{};
};
std::vector<Ground>& grounds() {
    static std::vector<Ground> all{{kTrialMap, 65001001, 65001002, 2, 10, 5, 12},
                                   {kHeats, 21001001, 21001002, 50, 500, 50, 60},
                                   {kFinal, 21001001, 21001002, 50, 500, 50, 60}};
    return all;
}
Ground* groundOf(int map) {
    const auto ground = std::ranges::find(grounds(), map, &Ground::map);
    return ground == grounds().end() ? nullptr : &*ground;
}
Race& trial() { return grounds()[0].race; }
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
                        .strength = strength + world.random(-6, 6),
                        .duty = [&race](Player&) { return unixTime() < race.begins ? 1. : 0.; }},
                       hero);
}

// --- points ---

std::vector<p_race_place> places(const Race& race) {
    std::vector<p_race_place> list;
    for (const auto& [id, entry] : race.all) list.push_back(entry);
    std::ranges::stable_sort(list, std::ranges::greater(), &p_race_place::score);
    for (size_t i = 0; i < list.size(); ++i) list[i].rank = int(i) + 1;
    return list;
}
void tellPoints(World& world, const Ground& ground) {
    m_race_rank_toc ranks;
    const auto list = places(ground.race);
    for (const auto& entry : list) ranks.list.push_back({entry.role_id, entry.role_name, entry.score});
    for (const auto& entry : list)
        if (const Player* p = world.player(entry.role_id); p && p->session && p->map && p->map->id == ground.map)
            p->send(ranks), p->send(m_race_score_toc{.rank = entry.rank, .score = entry.score});
}
void score(const Player& p, int points) {
    Ground* ground = p.map ? groundOf(p.map->id) : nullptr;
    if (!ground) return;
    auto& entry = ground->race.all[p.id];
    entry = {0, p.id, p.name, p.level, Fighters::powerOf(p), entry.score + points};
}

// --- the last one ---

void tellLeft(Map& map) {
    int left = 0;
    for (const Player* p : map.players) left += !p->isDead();
    map.tell(m_war_terminator_info_toc{.role_num = left});
}
bool isInBattle(const Player& p) { return p.map && p.map->id == kHonourMap && unixTime() >= honour().begins; }
void payHonour(World& world, const Player& p, bool won) {
    const auto row = std::ranges::find(gameconfig::race.rows(), kHonourRace, &raceRow::activity_id);
    const std::string prize(won ? row->num1 : row->num2);
    writeLetter(world, p.name, "荣耀之战",
                won ? "您是最后站着的人，奖励已随信送达。" : "感谢您的参与，奖励已随信送达。",
                {{.id = std::atoi(prize.c_str()), .count = 1}});
}
void endHonour(World& world, Player& p, bool won) {
    payHonour(world, p, won);
    p.send(m_war_terminator_result_toc{.win_result = won});
    CrossMaps::home(world, p);
}

void goOn(World& world, Ground& ground) {
    Race& race = ground.race;
    if (!race.begins || !world.map(ground.map)) return;  // it may not be painted yet
    Map& map = *world.map(ground.map);
    if (!race.isWarned && unixTime() >= race.begins - 5) {
        race.isWarned = true;
        map.tell(m_race_notify_toc{.type = 10});
    }
    const auto standing = std::ranges::count_if(map.beasts, [](auto& b) { return !b.isDead(); });
    for (auto i = standing; i < kPrey; ++i)
        world.place(map, i % 6 ? ground.small : ground.great, somewhere(world, map));
    for (const Player* p : map.players)  // strangers hunt as well
        if (!p->session && world.random(1, ground.pace) == 1) score(*p, ground.ofSmall);
    if (unixTime() % 3 == 0) tellPoints(world, ground);
}

// --- masks ---

const Kept<std::vector<int32_t>> awards{"martial awards"};  // his places; the envoy has something for each
double toldAt = -99;                                        // when they last read how it ended

const raceRow* prizeFor(int place) {
    for (const auto& row : gameconfig::race.rows())
        if (row.activity_id == kMaskedRace && row.rank >= place) return &row;
    return nullptr;
}

/// For everybody but those who go on; also for who has lost his line.
void tellResult(World& world, const std::vector<p_race_place>& list, bool isFinal,
                const std::vector<Player*>& goOn = {}) {
    constexpr int kOfHeats = 1, kOfFinal = 3;
    toldAt = now();
    for (const auto& entry : list) {
        const auto* prize = prizeFor(entry.rank);
        const int title = isFinal && prize ? prize->title : 0;
        if (title) crown(world, title, entry.role_id);
        const Player* p = world.player(entry.role_id);
        Account* hero = world.accounts.ofRole(entry.role_id);
        if (!hero || std::ranges::count(goOn, p)) continue;
        awards(*hero).push_back(entry.rank);
        if (p) p->send(m_race_notify_toc{isFinal ? kOfFinal : kOfHeats, entry.score, entry.rank, title});
    }
}
/// By the place that he has reached; whoever stands before him is paid, once he has read that he is to come.
void payAwards(World& world) {
    constexpr int kReach = 4;
    constexpr double kReads = 8;  // seconds
    const auto* envoy = gameconfig::npcBaseVo[kEnvoy];
    if (now() - toldAt < kReads) return;
    for (const auto& p : world.players) {
        if (!p->session || !p->account || !p->map || !p->isThere || p->map->id != envoy->mapid) continue;
        if (awards(*p).empty() || distance(p->tile, {envoy->xpos, envoy->ypos}) > kReach) continue;
        const int place = awards(*p).back();
        awards(*p).pop_back();
        const auto* prize = prizeFor(place);
        if (!prize) continue;
        const std::string goods(prize->num2);
        world.gainExp(*p, std::atoll(std::string(prize->num1).c_str()));
        world.give(*p, std::atoi(goods.c_str()), std::atoi(goods.c_str() + goods.find('|') + 1), true);
        p->send(m_common_error_toc{.error_str = "比武大会第" + std::to_string(place) + "名的奖励，请收好！"});
    }
}

void enterGround(World& world, Player& p, Ground& ground, int strength) {
    CrossMaps::take(world, p, ground.map, Dungeons::arrivalOn(ground.map));
    addOthers(world, p, ground.race, kRises, strength);
    enlist(p, kRises), score(p, 0);
}
int64_t endOfStage(World& world, const Ground& ground) {
    return ground.map == kHeats ? ground.race.begins - kPeace + kHeatLasts
                                : Event::endOf(world, ground.map == kFinal ? kMasked : kTrial);
}
void tellStage(World& world, Player& p, const Ground& ground) {
    Dungeons::tellEnd(p, int(endOfStage(world, ground) - unixTime()));
    tellPoints(world, ground);
}

/// The first of the heats meet once more, and begin anew.
void beginFinal(World& world) {
    constexpr int kGoesOn = 2;
    Ground &heats = *groundOf(kHeats), &last = *groundOf(kFinal);
    const auto list = places(heats.race);
    std::vector<Player*> finalists;  // who has gone home stays there
    for (size_t i = 0; i < std::min<size_t>(kFinalists, list.size()); ++i)
        if (Player* p = world.player(list[i].role_id); p && p->session && p->map && p->map->id == kHeats)
            finalists.push_back(p);
    tellResult(world, list, false, finalists);
    heats.race = {};
    last.race = {.begins = unixTime() + kPeace};
    CrossMaps::clear(world, kHeats);
    for (Player* p : finalists) {
        p->send(m_race_notify_toc{.type = kGoesOn});
        enterGround(world, *p, last, 40);
        p->whenThere([&world, p, &last] { tellStage(world, *p, last); });
    }
}

void everySecond(World& world) {
    for (Ground& ground : grounds()) goOn(world, ground);
    payAwards(world);
    if (const Ground& heats = *groundOf(kHeats); heats.race.begins && unixTime() >= endOfStage(world, heats))
        beginFinal(world);
    if (!honour().begins || unixTime() < honour().begins || !world.map(kHonourMap)) return;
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
    Ground* ground = groundOf(map);
    if (!world.map(map) || (map == kHeats && !world.map(kFinal))) return "该地图暂未开放";
    if (ground ? !ground->race.begins : unixTime() >= honour().begins) return "活动已经开始，不能再进入";
    Event::join(world, p, event);
    if (ground) {
        enterGround(world, p, *ground, map == kTrialMap ? 40 : 25);
        p.whenThere([&world, &p, ground] { tellStage(world, p, *ground); });
        return "";
    }
    CrossMaps::take(world, p, map, {30, 46});
    addOthers(world, p, honour(), 0, 30);
    p.whenThere([&world, &p, event] {
        Dungeons::tellEnd(p, int(Event::endOf(world, event) - unixTime()));
        p.send(m_race_start_toc{.activity_id = kHonourRace, .countdown = honour().begins});
    });
    return "";
}

}  // namespace

CONTEST(trialContest, kTrialLasts, kTrial) {
    if (begins) return void(trial() = {.begins = unixTime() + kPeace, .last = trial().last});
    const auto list = places(trial());
    for (const auto& entry : list) {
        const Account* hero = world.accounts.ofRole(entry.role_id);  // also who has lost his line
        if (!hero) continue;
        writeLetter(world, hero->role.base.role_name, "秘境试炼",
                    "您在秘境试炼中名列第" + std::to_string(entry.rank) + "，奖励已随信送达。",
                    {{.id = 25100601, .count = std::max(10, 60 - 5 * entry.rank)}});
        if (const Player* p = world.player(entry.role_id)) p->send(m_race_end_toc{.activity_id = kTrialRace});
    }
    trial() = {.last = list};
    CrossMaps::clear(world, kTrialMap);
}

CONTEST(masked, kMaskedLasts, kMasked) {
    Ground &heats = *groundOf(kHeats), &last = *groundOf(kFinal);
    if (begins) return void((last.race = {}, heats.race = {.begins = unixTime() + kPeace}));
    tellResult(world, places(last.race.begins ? last.race : heats.race), last.race.begins > 0);
    heats.race = last.race = {};
    CrossMaps::clear(world, kHeats);
    CrossMaps::clear(world, kFinal);
}

CONTEST(honour, kHonourLasts, kHonour) {
    if (begins) return void(honour() = {.begins = unixTime() + kStart});
    honour() = {};
    if (!world.map(kHonourMap)) return;
    for (Player* p : std::vector(world.map(kHonourMap)->players))
        if (p->session) endHonour(world, *p, false);
    CrossMaps::clear(world, kHonourMap);
}

FAMILY(race) {
    Event::everySecond().push_back(everySecond);
    CrossMaps::door(kTrialMap, kTrialMap, [](World& w, Player& p) { return enter(w, p, kTrial, kTrialMap); });
    CrossMaps::door(kHonourMap, kHonourMap, [](World& w, Player& p) { return enter(w, p, kHonour, kHonourMap); });
    CrossMaps::door(kHeats, kHeats, [](World& w, Player& p) { return enter(w, p, kMasked, kHeats); });
    CrossMaps::door(kFinal, kFinal, [](World& w, Player& p) {
        const bool comesBack = p.map->id == kFinal && groundOf(kFinal)->race.all.contains(p.id);
        return comesBack ? enter(w, p, kMasked, kFinal) : "只有预赛的前几名可以进入决赛";
    });
    world.onKill.push_back([](Player& p, int typeId) {
        if (const Ground* ground = p.map ? groundOf(p.map->id) : nullptr)
            score(p, typeId == ground->great ? ground->ofGreat : ground->ofSmall);
    });
    Fighters::onFall().push_back([](Player& fallen, Player* by) {
        if (const Ground* ground = groundOf(fallen.map->id); ground && by) score(*by, ground->ofPlayer);
        if (fallen.map->id != kHonourMap) return;
        tellLeft(*fallen.map);
    });
    world.onQuit.push_back([&world](Player& p) {
        if (isInBattle(p)) payHonour(world, p, false);
    });
    requests.on<m_race_join_tos>([&world](Player& p, const m_race_join_tos& m) {
        constexpr struct {
            int race, event, map;
        } kDoors[] = {
            {kTrialRace, kTrial, kTrialMap}, {kHonourRace, kHonour, kHonourMap}, {kMaskedRace, kMasked, kHeats}};
        const auto* door = std::ranges::find(kDoors, m.activity_id, [](auto& d) { return d.race; });
        const int map = door == std::end(kDoors) ? 0 : door->map;
        const bool isFree = map && p.map && !p.isDead() && !p.map->isCopy && p.map->id != map;
        const std::string why = !isFree ? "当前无法进入" : enter(world, p, door->event, map);
        p.send(m_race_join_toc{.err_code = why.empty() ? 0 : Refusal::Failed, .reason = why});
    });
    requests.on<m_race_quit_tos>([&world](Player& p, const m_race_quit_tos&) {
        const bool isInside = p.map && (groundOf(p.map->id) || p.map->id == kHonourMap);
        if (isInBattle(p)) endHonour(world, p, false);
        else if (isInside) CrossMaps::home(world, p);
        p.send(m_race_quit_toc{.err_code = isInside ? 0 : Refusal::Failed});
    });
    requests.on<m_race_rank2_tos>(
        [](Player& p, const m_race_rank2_tos&) { p.send(m_race_rank2_toc{.list = trial().last}); });
}
