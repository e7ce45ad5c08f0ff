// The escort of all servers: people of four camps lead carts from town to town; whoever strikes a foreign one down takes
// his share of it.
#include <algorithm>
#include <array>
#include <set>

#include "gameconfig/cross_yabiao_camp.h"
#include "gameconfig/cross_yabiao_kv.h"
#include "gameconfig/cross_yabiao_reward.h"
#include "gameconfig/cross_yabiao_task.h"
#include "gameconfig/npcBaseVo.h"
#include "practice/CrossMaps.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "proto/crossescort.h"
#include "proto/system.h"

namespace {

constexpr int kEvent = 79, kMap = 12006, kSeconds = 300, kHeroes = 1, kOfEach = 3;  // the first of them robs
// kReach is how near a hero must stand to a town's npc. kSight is how far a cart may be and still
// follow, be seen by its leader, and count as delivered.
constexpr int kReach = 6, kSight = 12;                                              // tiles
// Indexed by camp id, with an unused entry at 0. Its size also sets that of Road::scores, so a new
// camp in the table needs a name here too.
constexpr const char* kServers[] = {"", "练习一区", "练习二区", "练习三区", "江南一区"};
// The values are also the keys of the task table and the task_type of the messages; 0 is left free
// for no cart.
enum Kind { Ordinary = 1, Advanced };
enum End { HandedOver = 1, GivenUp };

// One who takes part, hero or stranger, stored in Road::carters under his role id. A kind other
// than 0 whose cart can no longer be found alive means that the cart was struck down and not yet
// settled; onKill relies on this to find the victim.
struct Carter {
    std::string name;
    int camp = 0;
    int64_t score = 0;     // what he has won for his camp
    int kind = 0;          // of the cart that he leads; 0: none
    int64_t cart = 0;      // a beast's id
    int to = 0;            // a stranger's goal
    bool seesIt = false;   // a hero: it is near enough
    int64_t robbedBy = 0;  // who goes for it
    int64_t since = 0;     // of two with the same score the first stands higher
};
// The state of one evening, replaced as a whole whenever the contest begins or ends. What must
// outlast it, the pledge and the runs of the day, is stored with the player instead.
struct Road {
    int64_t end = 0;  // 0: closed
    std::array<int64_t, std::size(kServers)> scores{};
    std::map<int64_t, Carter> carters;
    // Counts the changes of score and gives each its place in time, so that ties can be settled
    // without a clock.
    int64_t deeds = 0;
};
Road road;
const Kept<int> pledge{"pledge for a cart"};  // gold that comes back when nobody pays it out
// From kind of cart to the number started, raised when the cart is loaded and not when it arrives.
const KeptToday<std::map<int, int>> runs{"carts"};

// The kind must exist in the table, so callers need a carter who leads something. What a client
// sends is looked up and tested in start first.
const cross_yabiao_taskRow& taskOf(int kind) { return *gameconfig::cross_yabiao_task[kind]; }
Tile placeOf(int npc) {
    const auto* row = gameconfig::npcBaseVo[npc];
    return {row->xpos, row->ypos};
}
int startOf(int camp) { return gameconfig::cross_yabiao_camp[camp]->start_npc_id; }
Tile homeOf(int camp) { return {placeOf(startOf(camp)).x + 2, placeOf(startOf(camp)).y + 2}; }
Map& land(World& world) { return *world.map(kMap); }
// Null when he leads none, when the beast is gone from the map, and when it is dead.
Beast* cartOf(World& world, const Carter& carter) {
    Beast* cart = carter.kind ? land(world).beast(carter.cart) : nullptr;
    return cart && !cart->isDead() ? cart : nullptr;
}
// The only place where scores change after the opening, so that a carter and his camp move by the
// same amount. The score may be negative, as when a deposit is staked. Each call renews since: of
// two with equal scores, the one who reached his earlier stands higher.
void win(Carter& carter, int64_t score) {
    carter.score += score, road.scores[size_t(carter.camp)] += score;
    carter.since = ++road.deeds;
}

void tellCart(World& world, const Player& p) {
    const auto carter = road.carters.find(p.id);
    if (carter == road.carters.end()) return;
    const Beast* cart = cartOf(world, carter->second);
    m_cross_yabiao_monster_info_toc info{.camp_id = carter->second.camp, .end_time = road.end};
    // Without a living cart the kind and the position stay unset, and only the camp and the end
    // are told.
    if (cart) info.task_type = carter->second.kind, info.pos = {cart->tile.x, cart->tile.y};
    p.send(info);
}

std::vector<p_escort_camp> camps() {
    std::vector<p_escort_camp> all;
    for (const auto& camp : gameconfig::cross_yabiao_camp.rows())
        all.push_back({camp.camp_id, int(road.scores[size_t(camp.camp_id)]), kServers[camp.camp_id]});
    // The negated score puts the highest first, and the lower camp id wins a tie: scores of 50 for
    // camp 2 and 30 for camps 1 and 3 give the order 2, 1, 3.
    std::ranges::sort(all, {}, [](auto& camp) { return std::pair(-camp.score, camp.camp_id); });
    return all;
}
// Both places count from 1. Who never entered gets an empty place, which conclude must not
// dereference; it asks only for ids taken from the carters.
p_escort_place rankOf(int64_t role) {
    const auto own = road.carters.find(role);
    if (own == road.carters.end()) return {};
    const auto all = camps();
    const auto camp = std::ranges::find(all, own->second.camp, &p_escort_camp::camp_id);
    const auto standing = [](const Carter& c) { return std::pair(-c.score, c.since); };
    // Counts those of his camp who stand before him. With 40 points each, a since of 3 comes
    // before a since of 5, so the latter is second if nobody else is ahead.
    const auto better = std::ranges::count_if(road.carters, [&](auto& other) {
        return other.second.camp == own->second.camp && standing(other.second) < standing(own->second);
    });
    return {int(camp - all.begin()) + 1, int(better) + 1};
}

/// It bears whatever comes, and goes where it is led.
const monsterVORow& cartRow(int kind) {
    // Carts point at the row, so it must not move or die: nodes of a std::map stay where they are,
    // and the static map keeps them. The copy leaves the shared monster table unchanged when the
    // speed is set to 0; drive gives the cart its path and pace.
    static std::map<int, monsterVORow> all;
    monsterVORow& row = all.try_emplace(kind, *gameconfig::monsterVO[taskOf(kind).monster]).first->second;
    row.moveSpeed = 0;
    return row;
}
// The cart's life is measured in blows of its leader's attack, with 1000 as the least. An attack
// of 200 and 45 blows give 9000, while 50 and 14 give 700, raised to 1000. A stranger has no
// session, so his cart gets owner 0.
void load(World& world, Player& p, Carter& carter, int kind, int64_t blows) {
    const Tile at = placeOf(startOf(carter.camp));
    Beast* cart = world.place(land(world), taskOf(kind).monster, {at.x + 3, at.y},
                              std::max<int64_t>(1000, int64_t(p.attack) * blows),
                              {.name = p.name + "的镖车", .camp = carter.camp, .owner = p.session ? p.id : 0});
    if (!cart) return;
    cart->row = &cartRow(kind);
    carter.kind = kind, carter.cart = cart->id, carter.seesIt = true, carter.robbedBy = 0;
    // The deposit leaves the score at once, and handOver, giveUp or rob later adds back what is
    // due. With a deposit of 100 and a win rate of 20 percent, the score goes down by 100 and then
    // up by 120, a gain of 20.
    win(carter, -taskOf(kind).deposit_score);
}
void unload(World& world, Carter& carter) {
    if (Beast* cart = cartOf(world, carter)) {
        // With no life left cartOf no longer returns it, and the message takes it off the screens.
        cart->hp = 0;
        land(world).tell(m_map_quit_toc{.monsters = {cart->id}});
    }
    carter.kind = 0;
}
// Multiplied before it is divided, since percent / 100 alone would be 0 for anything below 100.
// Fractions are dropped: 50 percent of 25 is 12.
int shareOf(int deposit, int percent) { return deposit * percent / 100; }

/// His gold, with what he has won or without what he has lost.
void repay(World& world, Player& p, int gold) {
    // Cleared whether or not any gold comes back, so that the greeting in onEnter finds nothing
    // more to return.
    pledge(p) = 0;
    if (gold) world.gain(p, Money::BoundGold, gold);
}
// Strangers win points only, as they paid no gold. The cart goes last, because unload clears the
// kind by which the task is found.
void handOver(World& world, Player& p, Carter& carter) {
    const auto& task = taskOf(carter.kind);
    win(carter, task.deposit_score + shareOf(task.deposit_score, task.win_score_rate));
    if (p.session) repay(world, p, task.deposit_gold + shareOf(task.deposit_gold, task.win_gold_rate));
    unload(world, carter);
}
void giveUp(World& world, Player& p, Carter& carter) {
    const auto& task = taskOf(carter.kind);
    win(carter, shareOf(task.deposit_score, task.abandon_score_rate));
    repay(world, p, shareOf(task.deposit_gold, task.abandon_gold_rate));
    unload(world, carter);
}

/// Who led it keeps a part of what he gave, who struck it down takes his own.
void rob(World& world, int64_t owner, Player& robber) {
    // Indexing would create an entry for an unknown id, so the owner must already be among the
    // carters. Both callers in the contest take him from there.
    Carter& victim = road.carters[owner];
    const auto& task = taskOf(victim.kind);
    // The kind is cleared before anything else: onKill looks for a kind without a living cart and
    // could otherwise settle this loss twice.
    const int kind = std::exchange(victim.kind, 0), score = shareOf(task.deposit_score, task.lose_score_rate),
              gold = shareOf(task.deposit_gold, task.lose_gold_rate);
    win(victim, score);
    const auto by = road.carters.find(robber.id);
    // Only one who takes part himself wins points for the robbery; indexing here instead of
    // searching would enlist anybody else in camp 0.
    if (by != road.carters.end()) win(by->second, shareOf(task.deposit_score, task.rob_score_rate));
    if (robber.session) {
        const int prey = shareOf(task.deposit_gold, task.rob_gold_rate);
        if (prey) world.gain(robber, Money::BoundGold, prey);
        robber.send(m_common_error_toc{.error_str = "击毁" + victim.name + "的镖车，夺得积分" +
                                                    std::to_string(shareOf(task.deposit_score, task.rob_score_rate))});
    }
    Player* p = world.player(owner);
    if (!p || !p->session) {
        // The owner is offline, so the pledge shrinks to what he may keep, and onEnter pays it
        // when he returns. A stranger has no account and is passed over.
        if (Account* away = world.accounts.ofRole(owner)) pledge(*away) = gold;
        return;
    }
    repay(world, *p, gold);
    const auto* post = Fighters::of(robber);
    // Heroes are enlisted as fighters too, so the session decides whose server name is shown.
    p->send(m_cross_yabiao_rob_notice_toc{.task_type = kind,
                                          .rob_server_name = post && !robber.session ? post->server : kServers[kHeroes],
                                          .rob_role_name = robber.name,
                                          .return_score = score,
                                          .return_gold = gold});
    tellCart(world, *p);
}

/// It follows who leads it, and stands still when he is far.
void drive(Map& map, Beast& cart, const Player& guide) {
    constexpr size_t kBehind = 2, kAhead = 5;
    const int apart = distance(cart.tile, guide.tile);
    if (guide.isDead() || apart <= int(kBehind) || apart > kSight) return;
    // The list begins at the guide and ends beside the cart. Dropping the first two tiles keeps
    // the cart behind him; keeping the last five leaves the steps nearest to the cart. Of 12
    // tiles, 10 remain after the first cut and the 5 next to the cart after the second.
    auto path = pathOf(map.way.findPath(cart.tile.x, cart.tile.y, guide.tile.x, guide.tile.y));  // the goal first
    if (path.size() <= kBehind) return;
    path.erase(path.begin(), path.begin() + kBehind);
    if (path.size() > kAhead) path.erase(path.begin(), path.end() - kAhead);
    cart.path = std::move(path);
    // A quarter faster than its guide: 200 becomes 250.
    cart.speed = guide.speed * 5 / 4;  // what fell behind catches up
    // A cart that stood still may have a step planned in the past; it is moved up to now, while a
    // later one is kept.
    cart.nextStep = std::max(cart.nextStep, now());
    map.tell(m_move_walk_path_toc{.is_monster = true,
                                  .id = cart.id,
                                  .tx = int16_t(cart.tile.x),
                                  .ty = int16_t(cart.tile.y),
                                  .path = cart.pathBytes()});
}

// True when a living foe within three tiles has fought in the last three seconds. lead and lurk
// then return 0 before they do anything of their own.
bool isChallenged(const Player& p) {
    constexpr int kNear = 3;
    return std::ranges::any_of(p.map->players, [&](const Player* other) {
        return !other->isDead() && Fighters::campOf(*other) != Fighters::campOf(p) && now() - other->foughtAt < 3 &&
               distance(other->tile, p.tile) <= kNear;
    });
}
/// A stranger takes cart after cart to one of the towns that wait for them.
double lead(World& world, Player& p) {
    Carter& carter = road.carters[p.id];
    if (isChallenged(p)) return 0;
    const Beast* cart = cartOf(world, carter);
    const Tile goal = placeOf(cart ? carter.to : startOf(carter.camp));
    if (cart && distance(cart->tile, p.tile) > 4) return Fighters::walk(p, cart->tile, 4), 0.6;
    if (distance(p.tile, goal) > 3) return Fighters::walk(p, goal, 4), 0.8;
    if (cart) {
        handOver(world, p, carter);
        return 4;
    }
    constexpr int kBlows = 14;
    const auto& goals = gameconfig::cross_yabiao_camp[carter.camp]->end_npc_id;
    carter.to = goals[size_t(world.random(0, int(goals.size()) - 1))];
    // A roll of 1 makes it an advanced one. Its 14 blows are far fewer than the 45 of a hero's
    // cart.
    load(world, p, carter, world.random(1, 5) == 1 ? Advanced : Ordinary, kBlows);
    return 2;
}
/// And one of each camp waits beside the way. No two go for the same cart.
double lurk(World& world, Player& p) {
    if (isChallenged(p)) return 0;
    constexpr int kFar = 22, kBlows = 30;
    Beast* prey = nullptr;
    int64_t owner = 0;
    for (auto& [id, carter] : road.carters) {
        Beast* cart = cartOf(world, carter);
        const bool isHero = world.accounts.ofRole(id);
        // Carts of heroes are left alone while Event::onlyWished is set; those of strangers remain
        // prey.
        if (!cart || carter.camp == Fighters::campOf(p) || (isHero && Event::onlyWished)) continue;
        if (carter.robbedBy && carter.robbedBy != p.id) {
            const Player* other = land(world).player(carter.robbedBy);
            if (other && !other->isDead()) continue;
        }
        if (distance(cart->tile, p.tile) <= kFar &&
            (!prey || distance(cart->tile, p.tile) < distance(prey->tile, p.tile)))
            prey = cart, owner = id;
    }
    // With nothing in reach he wanders around the tile 40, 40, up to 8 to each side.
    if (!prey) return Fighters::walk(p, {40 + world.random(-8, 8), 40 + world.random(-8, 8)}, 4), 2;
    road.carters[owner].robbedBy = p.id;
    // The 1 makes up for the division, which drops the remainder: 1000 / 30 + 1 is 34, and 30
    // blows of 34 make 1020, enough for the whole cart.
    const double busy = Fighters::assail(p, *prey, prey->maxHp / kBlows + 1);
    if (prey->isDead()) rob(world, owner, p);
    return busy;
}

void callCamps(World& world, Player& hero) {
    for (const auto& camp : gameconfig::cross_yabiao_camp.rows())
        for (int i = 0; i < kOfEach; ++i) {
            const Tile home = homeOf(camp.camp_id);
            Player& p = Fighters::call(
                world, land(world),
                {.camp = camp.camp_id,
                 .home = {home.x + i * 2 - 2, home.y + i % 2},
                 .strength = 35,
                 .server = kServers[camp.camp_id],
                 .duty = [&world, robs = i == 0](Player& who) { return robs ? lurk(world, who) : lead(world, who); }},
                hero);
            // since stays 0 until his first change of score, so an idle stranger stands before an
            // idle hero of the same camp.
            road.carters[p.id] = {.name = p.name, .camp = camp.camp_id};
        }
}

std::string enter(World& world, Player& p) {
    if (std::string why = CrossMaps::refusal(world, p, kEvent); !why.empty()) return why;
    const Tile home = homeOf(kHeroes);
    CrossMaps::take(world, p, kMap, home);
    Fighters::enlist(p, {.camp = kHeroes, .home = home});
    Event::join(world, p, kEvent);
    // Who comes back in the same evening keeps his entry, and with it his score.
    if (!road.carters.contains(p.id)) road.carters[p.id] = {.name = p.name, .camp = kHeroes, .since = ++road.deeds};
    // The second camp stands for the rest: if nobody of it is on the map, the strangers have not
    // been called yet, and this hero's arrival brings them.
    if (Fighters::standing(land(world), kHeroes + 1).empty()) callCamps(world, p);
    p.whenThere([&p] { Dungeons::tellEnd(p, int(road.end - unixTime())); });
    return {};
}

int start(World& world, Player& p, const m_cross_yabiao_start_tos& m) {
    // The tests come before any payment. He must take part, lead no cart, and stand within reach
    // of the start npc of his own camp; an unknown task_type finds no row and is refused too.
    const auto carter = road.carters.find(p.id);
    const auto* task = gameconfig::cross_yabiao_task[m.task_type];
    if (!road.end || carter == road.carters.end() || carter->second.kind || !task || !p.map || p.map->id != kMap ||
        m.npc_id != startOf(carter->second.camp) || distance(p.tile, placeOf(m.npc_id)) > kReach)
        return Refusal::Failed;
    if (runs(p)[m.task_type] >= task->count) return Refusal::NoEntriesLeft;
    if (const int missing = task->deposit_gold ? world.pay(p, Money::BoundGold, task->deposit_gold) : 0) return missing;
    constexpr int kBlows = 45;
    // Remembered with the player, so that the gold can be returned even if the evening ends while
    // he is away. Paying comes first: a refused payment leaves neither pledge nor run.
    pledge(p) = task->deposit_gold;
    ++runs(p)[m.task_type];
    load(world, p, carter->second, m.task_type, kBlows);
    return 0;
}
// Giving up answers 0 even without a cart. A result of -1 means that the hero has already been
// told the reason, and the handler then sends no reply.
int finish(World& world, Player& p, const m_cross_yabiao_end_tos& m) {
    const auto carter = road.carters.find(p.id);
    const bool leads = carter != road.carters.end() && carter->second.kind;
    if (m.op_type == GivenUp) return leads ? giveUp(world, p, carter->second) : void(), 0;
    if (!leads) return Refusal::Failed;
    const Beast* cart = cartOf(world, carter->second);
    const auto& takers = gameconfig::cross_yabiao_camp[carter->second.camp]->end_npc_id;
    if (!cart || !p.map || p.map->id != kMap || !std::ranges::count(takers, m.npc_id) ||
        distance(p.tile, placeOf(m.npc_id)) > kReach)
        return Refusal::Failed;
    // The hero himself stands at the npc, but the cart may still be on its way; more than 12 tiles
    // off it does not count as delivered.
    if (distance(cart->tile, placeOf(m.npc_id)) > kSight) {
        p.send(m_common_error_toc{.error_str = "镖车还没有送到"});
        return -1;
    }
    handOver(world, p, carter->second);
    return 0;
}

void everySecond(World& world) {
    if (!road.end) return;
    Map& map = land(world);
    for (auto& [id, carter] : road.carters) {
        Player* p = map.player(id);
        Player* hero = world.player(id);
        // Being on another map counts as giving up. One who is offline or still loading is left
        // alone, since he may yet come back to the road.
        if (hero && hero->session && hero->isThere && !p && carter.kind) giveUp(world, *hero, carter);  // he has left
        Beast* cart = cartOf(world, carter);
        if (!p || !cart) continue;
        drive(map, *cart, *p);
        const bool isNear = distance(cart->tile, p->tile) <= kSight;
        // The exchange stores the new state and yields the old one, so a message goes out only
        // when the cart crosses the edge of sight. load sets seesIt because the cart starts beside
        // him.
        if (!p->session || std::exchange(carter.seesIt, isNear) == isNear) continue;
        if (isNear) p->send(m_map_sight_toc{.monsters = {cart->seen()}});
        else p->send(m_map_quit_toc{.monsters = {cart->id}});
    }
}

/// Camps by their scores, and everybody in his: the letters of one evening.
void conclude(World& world) {
    std::map<int64_t, p_escort_place> places;
    for (auto& [id, carter] : road.carters) {
        // Strangers have no account and get neither place nor letter.
        if (!world.accounts.ofRole(id)) continue;
        Player* p = world.player(id);
        if (p && carter.kind) giveUp(world, *p, carter);
        places[id] = rankOf(id);
    }
    for (const auto& [id, place] : places)
        for (const auto* row : gameconfig::cross_yabiao_reward2[*place.rank_key])
            if (row->rank_val_start <= *place.rank_val && *place.rank_val < row->rank_val_end)
                writeLetter(world, road.carters[id].name, "跨服押镖",
                            "您的势力获得第" + std::to_string(*place.rank_key) + "名，您在势力中贡献第" +
                                std::to_string(*place.rank_val) + "名，奖励已随信送达。",
                            row->reward_list);
    CrossMaps::clear(world, kMap);
    for (const auto& [id, place] : places)
        if (Player* p = world.player(id); p && p->session)
            p->whenThere([p, place] { p->send(m_cross_yabiao_info_toc{place}); });
}

}  // namespace

// Runs at the start and at the end. An open road is settled before it is replaced, because
// conclude reads carters and scores from it; with begins false the new one stays closed, its end
// at 0.
CONTEST(carts, kSeconds, kEvent) {
    if (road.end) conclude(world);
    road = {};
    if (!begins) return;
    road.end = unixTime() + kSeconds;
    road.scores.fill(gameconfig::cross_yabiao_kv[1]->init_score);
}

FAMILY(carts) {
    Event::everySecond().push_back(everySecond);
    CrossMaps::door(kMap, kMap, enter);
    // A pledge is returned on entering unless he still leads a cart this evening. After a robbery
    // in his absence this is the reduced sum, and after a contest that ended without him the whole
    // deposit. With no pledge nothing is paid.
    world.onEnter.push_back([&world](Player& p) {  // the evening ended without him
        const auto carter = road.carters.find(p.id);
        if (carter == road.carters.end() || !carter->second.kind) repay(world, p, pledge(p));
    });
    // The call names the type of the fallen beast but not whose it was. The victim is the carter
    // whose kind is still set though his cart is no longer alive.
    world.onKill.push_back([&world](Player& p, int typeId) {
        if (!p.map || p.map->id != kMap || (typeId != taskOf(Ordinary).monster && typeId != taskOf(Advanced).monster))
            return;
        for (auto& [id, carter] : road.carters)
            if (carter.kind && !cartOf(world, carter)) return rob(world, id, p);
    });
    requests.on<m_cross_yabiao_monster_info_tos>([&world](Player& p, const auto&) { tellCart(world, p); });
    requests.on<m_cross_yabiao_info_tos>([](Player& p, const auto&) { p.send(m_cross_yabiao_info_toc{rankOf(p.id)}); });
    requests.on<m_cross_yabiao_start_tos>([&world](Player& p, const m_cross_yabiao_start_tos& m) {
        p.send(m_cross_yabiao_start_toc{.err_code = start(world, p, m)});
    });
    requests.on<m_cross_yabiao_end_tos>([&world](Player& p, const m_cross_yabiao_end_tos& m) {
        if (const int code = finish(world, p, m); code >= 0)
            p.send(m_cross_yabiao_end_toc{.err_code = code, .op_type = m.op_type});
    });
    requests.on<m_cross_yabiao_rank_tos>(
        [](Player& p, const auto&) { p.send(m_cross_yabiao_rank_toc{.list = {rankOf(p.id)}}); });
    requests.on<m_cross_yabiao_rank_score_tos>(
        [](Player& p, const auto&) { p.send(m_cross_yabiao_rank_score_toc{.list = camps()}); });
    requests.on<m_cross_yabiao_task_count_tos>([](Player& p, const auto&) {
        m_cross_yabiao_task_count_toc used;
        for (const auto& [kind, count] : runs(p)) used.list.push_back({kind, count});
        p.send(used);
    });
}

COMMAND(rob) {  // his cart is struck down; rob 1: a foreign one stands beside him
    const auto carter = road.carters.find(p.id);
    if (carter == road.carters.end() || !p.map || p.map->id != kMap) return words.refuse("不在押镖途中");
    for (auto& [id, other] : road.carters) {
        Player* who = other.camp == kHeroes ? nullptr : p.map->player(id);
        if (!who) continue;
        if (words.number(0)) {
            unload(world, other);
            load(world, *who, other, Ordinary, 6);
            other.to = startOf(kHeroes), other.robbedBy = p.id;
            Beast& cart = *cartOf(world, other);
            // load put the cart beside its camp's start. It is taken off the screens there and
            // shown again at its new tile, two to the right of the hero.
            p.map->tell(m_map_quit_toc{.monsters = {cart.id}});
            cart.tile = {p.tile.x + 2, p.tile.y};
            return p.map->tell(m_map_sight_toc{.monsters = {cart.seen()}});
        }
        if (!cartOf(world, carter->second)) return words.refuse("没有镖车");
        // unload clears the kind, but rob needs it to find the task and its shares, so it is put
        // back in between.
        const int kind = carter->second.kind;
        unload(world, carter->second);
        carter->second.kind = kind;
        return rob(world, p.id, *who);
    }
}
