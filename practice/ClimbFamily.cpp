// The climbing tower of all servers: on each of twenty floors one exit of eight leads up, the others down.
#include <algorithm>
#include <set>

#include "gameconfig/crossClimb.h"
#include "gameconfig/crossClimbFirst.h"
#include "gameconfig/crossClimbPoint.h"
#include "gameconfig/crossClimbTop.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Post.h"
#include "practice/Spoils.h"
#include "proto/crossclimb.h"
#include "proto/role.h"

namespace {

// Floor n is map kFirst + n - 1, so the twenty floors take the maps 60811 to 60830. kTold serves
// twice: as the seconds until the route is told, and as the seconds between two pigs.
constexpr int kEvent = 78, kFirst = 60811, kFloors = 20, kSeconds = 600, kTold = 60;  // to the top on foot
constexpr int kWave = 120;
constexpr Tile kMiddle{98, 126};

// One run of the tower. The contest below swaps the whole struct for a fresh one, so the defaults
// of new fields have to suit a closed tower.
struct Climb {
    int64_t began = 0;  // 0: the tower is closed
    int64_t pig = 0;    // when the next one comes
    // One exit number per floor, at index floor - 1. It is empty while the tower is closed, so
    // `began` is asked before the jump handler reads it.
    std::vector<int32_t> right;
    // Name and highest floor are kept here, so the ranking needs nobody to be present. Negative
    // numbers belong to made-up climbers.
    std::map<int64_t, std::pair<std::string, int>> highest;  // by player
    int onTop = 0;
    bool isTold = false;
    // Starts at 1, which is also what bringWave computes for the first two minutes, so nothing is
    // brought anew until the second wave.
    int wave = 1;
    std::set<int> furnished;  // maps
    Spoils spoils{};
};
Climb& climb() {
    static Climb now;
    return now;
}
bool isIn(const Player& p) { return p.map && p.map->id >= kFirst && p.map->id < kFirst + kFloors; }
int floorOf(const Player& p) { return p.map->id - kFirst + 1; }
// Whoever has no session is left out. The list is complete before a caller walks it, so reach may
// move people meanwhile.
std::vector<Player*> climbers(World& world) {
    std::vector<Player*> all;
    for (auto& p : world.players)
        if (p->session && isIn(*p)) all.push_back(p.get());
    return all;
}
void tellRoute(const Player& p) {
    p.send(m_cross_climb_points_toc{.point = climb().isTold ? climb().right : std::vector<int32_t>()});
}

// The fallen stay in `beasts`, so the row alone doesn't tell what is left.
int countOf(const Map& floor, int type) {
    return int(
        std::ranges::count_if(floor.beasts, [=](const Beast& b) { return b.row->typeid_ == type && !b.isDead(); }));
}
/// What there is to win on a floor: what is missing of it comes.
void furnish(World& world, Map& floor) {
    const auto& rules = *gameconfig::crossClimb[1];
    if (Event::onlyWished) return;  // a driven run goes its own way
    // The top gets three bosses and six boxes, the other floors one boss and two boxes.
    const int times = floor.id == kFirst + kFloors - 1 ? 3 : 1;
    // Counting starts at the number still alive. With one boss left on the top, i runs over 1 and
    // 2, and the new ones stand at x 98 and 106.
    for (int i = countOf(floor, rules.boss_typeid); i < times; ++i)
        world.place(floor, rules.boss_typeid, {kMiddle.x - 8 + 8 * i, kMiddle.y - 16});
    // Boxes alternate between left and right and move outwards in pairs: x is 84, 112, 81, 115,
    // 78, 118 for i from 0 to 5.
    for (int i = countOf(floor, rules.box_typeid); i < 2 * times; ++i)
        world.place(floor, rules.box_typeid, {kMiddle.x + (i % 2 ? 1 : -1) * (14 + 3 * (i / 2)), kMiddle.y + 8});
}
void tellCounts(const Player& p) {
    const auto& rules = *gameconfig::crossClimb[1];
    // The order is the protocol: type 1 is the boss wave, 2 the bosses alive, 3 the box wave, 4
    // the boxes alive.
    const int counts[] = {std::min(climb().wave, rules.boss_round), countOf(*p.map, rules.boss_typeid),
                          std::min(climb().wave, rules.box_round), countOf(*p.map, rules.box_typeid)};
    for (int i = 0; i < 4; ++i) p.send(m_cross_climb_info_toc{.type = i + 1, .value = counts[i]});
}
/// Where somebody has climbed already, more comes with each wave.
void bringWave(World& world) {
    // After 119 seconds this is still 1, after 120 it is 2.
    const int wave = 1 + int((unixTime() - climb().began) / kWave);
    // Past the last boss round the exchange isn't reached, and the tower is left as it is.
    // Otherwise it stores the new wave and stops if that is the old one, so a wave is brought
    // once.
    if (wave > gameconfig::crossClimb[1]->boss_round || std::exchange(climb().wave, wave) == wave) return;
    for (const int floor : climb().furnished) furnish(world, *world.map(floor));
    for (const Player* p : climbers(world)) tellCounts(*p);
}

/// One stranger guards each floor above the first.
void reach(World& world, Player& p, int floor) {
    // The move comes first, for the lines below read p.map as the floor he has come to.
    world.moveTo(p, kFirst + floor - 1, kMiddle);
    if (climb().furnished.insert(p.map->id).second) furnish(world, *p.map);
    Fighters::enlist(p, {.camp = 1, .home = kMiddle, .rises = 0});
    if (floor > 1 && Fighters::standing(*p.map, 2).empty())
        Fighters::call(world, *p.map, {.camp = 2, .home = {kMiddle.x + 9, kMiddle.y - 7}, .rises = 0, .strength = 35},
                       p);
    // A newcomer's entry begins at 0, so the first floor counts as well. Who falls and climbs
    // again to a floor he knew is stopped here and earns nothing twice in a run.
    auto& highest = climb().highest[p.id];
    if (floor <= highest.second) return;
    highest = {p.name, floor};
    // His place among those who reached the top in this run, from 1; on lower floors it stays 0.
    const int nth = floor == kFloors ? ++climb().onTop : 0;
    climb().spoils.come(p.id);
    if (const auto* row = gameconfig::crossClimbFirst[floor]) {
        writeLetter(world, p.name, "神塔", "恭喜您登上神塔第" + std::to_string(floor) + "层，奖励已随信送达。",
                    row->reward);
        climb().spoils.add(p.id, row->reward);
    }
    if (const auto* top = gameconfig::crossClimbTop[nth]) world.gain(p, Money::BoundGold, top->reward);
    p.whenThere([&p, floor, nth] { p.send(m_cross_climb_notify_toc{.floor = floor, .nth = nth}); });
}

void everySecond(World& world) {
    constexpr int kLies = 5;
    if (!climb().began) return;
    bringWave(world);
    if (!climb().isTold && !Event::onlyWished && unixTime() - climb().began >= kTold) {
        climb().isTold = true;
        for (const Player* p : climbers(world)) tellRoute(*p);
    }
    if (unixTime() >= climb().pig) {
        // Set before the loop, so that the message already names the time of the next one.
        climb().pig = unixTime() + kTold;
        for (const Player* p : climbers(world)) {
            if (!Event::onlyWished)
                world.place(*p->map, gameconfig::crossClimb[1]->pig_typeid, {kMiddle.x, kMiddle.y + 12});
            p->send(m_cross_climb_pig_toc{.time = climb().pig});
        }
    }
    // Health is restored before reach moves him. Nobody sinks below the first floor: who falls
    // there begins there again.
    for (Player* p : climbers(world)) {  // the fallen find themselves a floor below
        if (!p->isDead() || now() - p->foughtAt < kLies) continue;
        p->hp = p->maxHp;
        p->send(m_role2_relive_toc{.return_self = true, .map_role = {p->id, p->hp}});
        p->tellFight();
        reach(world, *p, std::max(1, floorOf(*p) - 1));
    }
}

}  // namespace

// Runs at the beginning and at the end of the event. People are sent home while the old run still
// exists, and its results are told after it has been taken out.
CONTEST(climb, kSeconds, kEvent) {
    for (Player* p : climbers(world)) CrossMaps::home(world, *p);
    for (int i = 0; i < kFloors; ++i)
        if (climb().began)
            if (Map* floor = world.map(kFirst + i)) {
                Fighters::dismissAll(*floor);
                for (Beast& b : floor->beasts) b.hp = 0, b.backAt = 0;
            }
    const Climb past = std::exchange(climb(), {});
    for (const auto& [id, who] : past.highest)
        if (Player* hero = world.player(id))
            past.spoils.tell(*hero, "神塔已关闭，您登上了第" + std::to_string(who.second) + "层，");
    if (!begins) return;
    climb().began = unixTime();
    climb().pig = unixTime() + kTold;
    // The top floor gets an exit too, since the jump handler looks one up for it as for the
    // others.
    for (int i = 0; i < kFloors; ++i) climb().right.push_back(world.random(1, 8));
    climb().highest = {{-1, {"萧残雪", 9}}, {-2, {"楚长歌", 6}}, {-3, {"沈孤烟", 3}}};
}

FAMILY(climb) {
    Event::everySecond().push_back(everySecond);
    Spoils::watch(kFirst, kFirst + kFloors - 1, [](const Player&) { return &climb().spoils; });
    // Answers with the reason for a refusal; an empty text means that he is in.
    CrossMaps::door(kFirst, kFirst + kFloors - 1, [](World& w, Player& p) {
        if (std::string why = CrossMaps::refusal(w, p, kEvent); !why.empty()) return why;
        const int floor = isIn(p) ? floorOf(p) : 1;  // his line was cut there
        if (!isIn(p)) CrossMaps::take(w, p, kFirst, kMiddle);
        reach(w, p, floor);
        Event::join(w, p, kEvent);
        return std::string();
    });
    world.onArrive.push_back([&world](Player& p) {
        if (const int64_t end = isIn(p) ? Event::endOf(world, kEvent) : 0) Dungeons::tellEnd(p, int(end - unixTime()));
    });
    requests.on<m_cross_climb_jump_tos>([&world](Player& p, const m_cross_climb_jump_tos& m) {
        const auto* exit = gameconfig::crossClimbPoint[m.point];
        // The tests shield the lines below: a closed tower has no route to look up, and an unknown
        // exit number has no row.
        if (!climb().began || !isIn(p) || p.isDead() || !exit || distance({exit->x, exit->y}, p.tile) > 4) return;
        const int floor = floorOf(p);
        const bool isRight = climb().right[size_t(floor) - 1] == m.point;
        // The clamp keeps a wrong exit on floor 1 at floor 1 and the right one on floor 20 at
        // floor 20.
        reach(world, p, std::clamp(isRight ? floor + 1 : floor - 1, 1, kFloors));
    });
    requests.on<m_cross_climb_points_tos>([](Player& p, const auto&) { tellRoute(p); });
    requests.on<m_cross_climb_rank_tos>([](Player& p, const auto&) {
        m_cross_climb_rank_toc reply;
        for (const auto& [id, who] : climb().highest)
            reply.list.push_back({0, id < 0 ? "练习二区" : "练习一区", who.first, who.second});
        // The map yields its entries by rising number, and a stable sort keeps that order among
        // equals, so a made-up climber stands before a player of the same floor.
        std::ranges::stable_sort(reply.list, std::ranges::greater(), &p_climber::floor);
        for (size_t i = 0; i < reply.list.size(); ++i) reply.list[i].rank = int(i) + 1;
        p.send(reply);
    });
    requests.on<m_cross_climb_pig_tos>([](Player& p, const auto&) {
        if (climb().began) p.send(m_cross_climb_pig_toc{.time = climb().pig});
    });
    requests.on<m_cross_climb_info_tos>([](Player& p, const auto&) {
        if (isIn(p)) tellCounts(p);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (!isIn(p)) return;
        if (typeId == gameconfig::crossClimb[1]->box_typeid)
            world.give(p, typeId, 1, true), climb().spoils.add(p.id, typeId);
        tellCounts(p);
    });
}

COMMAND(route) {  // route: it is told now; route 1: he stands at the right exit of his floor, 2: at a wrong one
    if (!isIn(p)) return words.refuse("不在神塔中");
    if (!words.number(0)) return climb().isTold = true, tellRoute(p);
    const auto* exit = gameconfig::crossClimbPoint[climb().right[size_t(floorOf(p)) - 1]];
    // The next number around the circle, 3 to 4 and 8 to 1, and so a different exit from the right
    // one.
    if (words.number(0) > 1) exit = gameconfig::crossClimbPoint[exit->id % 8 + 1];
    p.path.clear();
    p.tile = {exit->x, exit->y};
    p.map->tell(m_map_pos_toc{.id = p.id, .pos = p.seen().pos});
}

COMMAND(floor) {  // floor 19: he has climbed so far
    if (!isIn(p)) return words.refuse("不在神塔中");
    // Goes straight there, so the floors between pay nothing; without a number it is the first
    // floor.
    reach(world, p, std::clamp(int(words.number(0, 1)), 1, kFloors));
}
