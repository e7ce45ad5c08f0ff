#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mission.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shendian.h"
#include "gameconfig/starMission.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Growth.h"
#include "practice/Instance.h"
#include "practice/Quests.h"
#include "practice/Touches.h"
#include "practice/WarGods.h"
#include "practice/World.h"
#include "practice/WorldLevel.h"
#include "proto/mission.h"
#include "proto/system.h"

namespace {
enum Status { CannotAccept = 1, Accept, Doing, Finish };
enum Asks {
    Talk = 1,
    Kill = 2,
    Gather = 4,
    KillForDrops = 5,
    Strengthen = 8,
    JoinGuild = 18,
    Rebirth = 32,
    GodsWar = 42,
    WearQuality = 43,
    Recycle = 60,
    Sublime = 61,
    Escort = 62
};
enum Counts { Kills = 1, Drops, Things, Deeds = 10 };
enum Touch { Begin = 1, Done };

struct Missions {
    std::vector<p_mission> open;
    std::set<int> done;
};
const Kept<Missions> missions{"missions"};

p_mission* find(Player& p, int id) {
    auto& open = missions(p).open;
    const auto it = std::find_if(open.begin(), open.end(), [&](auto& m) { return m.id == id; });
    return it == open.end() ? nullptr : &*it;
}
void set(p_mission& m, int status) { m.pre_status = std::exchange(m.current_status, status); }

int countWorn(const Player& p, int quality) {
    return int(std::count_if(p.account->goods.begin(), p.account->goods.end(), [quality](auto& g) {
        const auto* item = g.loadposition >= 101 && g.loadposition <= 110 ? gameconfig::itemVO[g.typeid_] : nullptr;
        return item && item->color >= quality;
    }));
}

/// He comes to himself: nothing hunts him while he reads, until he moves or strikes.
void rest(Player& p) {
    p.enteredAt = now();
    p.nextStep = 0;
    p.path.clear();
}

void tell(Player& p, p_mission& m) {
    const auto& counter = m.listener_list[0];
    p.send(m_mission_listener_toc{.mission_id = m.id, .listener = counter});
    if (counter.current_num < counter.need_num) return;
    set(m, Finish);
    const bool ridesOn = counter.type == Deeds && !p.path.empty();  // he did it in a window
    if (const auto* row = gameconfig::mission[m.id]; row && row->onTheSpot && !ridesOn) rest(p);
    p.send(m_mission_update_toc{.update_mission_list = {m}});
}

bool hasWonStage(Player& p, const missionRow& row) {
    return row.model == GodsWar && WarGods::cleared(p) >= row.taskTarget;
}

/// Things done in windows: `how many` more of them, or so many by now.
void did(Player& p, int asks, int64_t more) {
    for (p_mission& m : missions(p).open) {
        const auto* row = m.current_status == Doing ? gameconfig::mission[m.id] : nullptr;
        if (!row || row->model != asks || m.listener_list.empty()) continue;
        auto& counter = m.listener_list[0];
        const int before = counter.current_num, done = asks == WearQuality  ? countWorn(p, row->taskTarget)
                                                       : asks == Rebirth    ? int(p.account->role.attr.grade)
                                                       : asks == Strengthen ? forgedLevels(p, 1)
                                                       : asks == Sublime    ? forgedLevels(p, 2)
                                                       : asks == GodsWar    ? int(hasWonStage(p, *row))
                                                                            : before + int(more);
        counter.current_num = std::min(done, int(counter.need_num));
        if (counter.current_num != before) tell(p, m);
    }
}

/// Some places send each class or rebirth a foe of its own: who stands there under the same name is the same one.
bool isWanted(int wanted, int fallen) {
    const auto *foe = gameconfig::monsterVO[wanted], *other = gameconfig::monsterVO[fallen];
    return wanted == fallen ||
           (foe && other && foe->findMapName == other->findMapName && foe->displayName == other->displayName);
}

/// The dungeon with entries a day that a quest sends him to; or 0.
int dungeonOf(const missionRow& row) {
    if (row.model != Kill && row.model != Gather && row.model != KillForDrops) return 0;
    const auto* target = gameconfig::monsterVO[row.model == Kill ? row.taskTarget : int(row.kill_collect[0].integer())];
    const int map = target ? target->findMapName : 0;
    return gameconfig::everyDayFBVO[map] || gameconfig::shendian[map] ? map : 0;
}
bool leadsTo(const p_mission& m, int map) {
    const auto* row = m.current_status == Doing ? gameconfig::mission[m.id] : nullptr;
    return row && map && dungeonOf(*row) == map;
}

void accept(World& world, Player& p, p_mission& m, const missionRow& row) {
    const int dungeon = dungeonOf(row);
    // where he is let in no more today he has been already; the temples let him in at any rate
    const bool isOver = gameconfig::everyDayFBVO[dungeon] && Dungeons::left(p, dungeon) <= 0;
    if (row.model == Talk || hasWonStage(p, row) || isOver) return set(m, Finish);
    set(m, Doing);
    Quests::equip(world, p);
    if (row.model == WearQuality || row.model == Recycle || row.model == Strengthen || row.model == Sublime ||
        row.model == Escort || row.model == JoinGuild || row.model == Rebirth || row.model == GodsWar) {
        m.listener_list = {{.type = Deeds, .value = row.taskTarget, .need_num = row.num}};
        return;
    }
    const int type = row.model == KillForDrops ? Drops : row.model == Gather ? Things : Kills;
    const int what = type == Kills ? row.taskTarget : int(row.kill_collect[0].integer());
    m.listener_list = {{.type = type, .value = what, .need_num = row.num}};
}

/// "{id,count,0}" or several of them.
void eachItem(const CellLiteral& cell, const auto& give) {
    if (cell[0].kind == CellLiteral::Kind::Number) return give(int(cell[0].integer()), int(cell[1].integer()));
    for (const CellLiteral& one : cell.list) eachItem(one, give);
}

// --- errands of the bounty office: a few a day, rewarded by their stars ---

constexpr int kMainLine = 1, kErrand = 4, kErrandsADay = 10;
struct Errands {
    int done = 0;
};
const KeptToday<Errands> errands{"errands"};

/// As much as the hunting that it takes, if that is more than its stars say.
int64_t worthOf(const Player& p, int stars) {
    constexpr int kBeasts = 3;  // for each star
    return std::max<int64_t>(gameconfig::starMission[stars]->exp, lessonOf(p, kBeasts * stars));
}
/// He reads beside the stars what they pay him.
void rate(const Player& p, p_mission& m, int stars) {
    m.int_list_1 = {stars, int32_t(std::min<int64_t>(worthOf(p, stars), INT32_MAX))};
}

void renew(Player& p, p_mission& m) {
    m.succ_times = errands(p).done, m.max_times = kErrandsADay;
    rate(p, m, 1);
    m.listener_list.clear();
    set(m, Accept);
}
/// Who is young may only accept the best one: each has more stars than the last.
int drawStars(World& world, const Player& p, int last) {
    constexpr int kStrong = 80, kBest = 10;
    if (p.level < kStrong) return world.random(std::min(last + 1, kBest), kBest);
    int all = 0;
    for (const auto& row : gameconfig::starMission.rows()) all += row.weight;
    int left = world.random(1, all);
    for (const auto& row : gameconfig::starMission.rows())
        if ((left -= row.weight) <= 0) return row.star_num;
    return 1;
}

/// Accepting, finishing at once for gold, and taking the reward once or several times over.
void doErrand(World& world, Player& p, p_mission& m, const missionRow& row, int option) {
    enum { AtOnce = 6, Threefold = 4, Fivefold = 7 };
    m_mission_do_toc reply{.id = m.id, .option = option, .pre_status = m.current_status};
    const auto refuse = [&] { p.send(m_mission_do_toc{.code = 1, .id = m.id, .pre_status = m.current_status}); };
    const int stars = m.int_list_1.empty() ? 1 : int(m.int_list_1[0]);
    if (m.current_status == Finish) {
        const int times = option == Threefold ? 3 : option == Fivefold ? 5 : 1;
        const auto* reward = gameconfig::starMission[stars];
        if (times > 1 && (times != Feasts::times(world) || world.pay(p, Money::AnyGold, reward->three_gold)))
            return refuse();
        world.gainExp(p, worthOf(p, stars) * times);
        if (reward->num) world.give(p, reward->reward, int64_t(reward->num) * times, reward->bind);
        ++errands(p).done;
        world.count(p, "errand");
        renew(p, m);
        if (m.succ_times >= kErrandsADay) set(m, CannotAccept);
    } else if (option == AtOnce && m.current_status != CannotAccept) {
        if (!p.account->monthCard && world.pay(p, Money::AnyGold, row.goldForFinish)) return refuse();
        rate(p, m, 10);
        set(m, Finish);
        reply.pre_status = Doing;
    } else if (m.current_status == Accept) {
        m.listener_list = {{.type = Kills, .value = row.mapID, .need_num = row.num}};
        set(m, Doing);
    } else {
        return refuse();
    }
    reply.current_status = m.current_status;
    p.send(m_mission_update_toc{.update_mission_list = {m}});
    p.send(reply);
}
}  // namespace

/// Heroes who were kept before know some quests by their former numbers, and have passed those that came between later.
static void renumber(Player& p) {
    for (const auto& [former, now] : {std::pair{10000113, 10000148}, {20000111, 10000111}}) {
        if (missions(p).done.erase(former)) missions(p).done.insert(now);
        if (p_mission* m = find(p, former)) m->id = now;
    }
    auto& [open, done] = missions(p);
    const auto isPast = [&](int id) { return done.contains(id) || find(p, id); };
    for (bool found = true; std::exchange(found, false);)
        for (const auto& row : gameconfig::mission.rows())
            if (row.type == kMainLine && row.currenttaskid && isPast(row.id) && !done.contains(row.currenttaskid)) {
                std::erase_if(open, [&](auto& m) { return m.id == row.currenttaskid; });
                found = done.insert(row.currenttaskid).second;
            }
}

void Quests::settle(Account& account) {
    for (const auto& row : gameconfig::mission.rows())
        if ((row.type == kMainLine && row.level < account.role.attr.level) ||
            (row.model == Rebirth && row.num <= account.role.attr.grade))
            missions(account).done.insert(row.id);
}

void Quests::settle(Player& p, int map) {
    for (p_mission& m : missions(p).open)
        if (leadsTo(m, map)) m.listener_list[0].current_num = m.listener_list[0].need_num, tell(p, m);
}

std::vector<std::function<void(World&, Player&)>>& Quests::early() {
    static std::vector<std::function<void(World&, Player&)>> all;
    return all;
}
int Quests::asksFor(Player& p, int model) {
    int left = 0;
    for (const p_mission& m : missions(p).open)
        if (const auto* row = gameconfig::mission[m.id]; row && row->model == model && m.current_status == Doing)
            left += m.listener_list[0].need_num - m.listener_list[0].current_num;
    return left;
}
void Quests::equip(World& world, Player& p) {
    if (!p.map || p.map->isCopy) return;
    for (const p_mission& m : missions(p).open)
        if (const int map = m.current_status == Doing ? dungeonOf(*gameconfig::mission[m.id]) : 0)
            Dungeons::equipFor(world, p, map);
}

bool Quests::sendsTo(Player& p, int map) {
    return std::ranges::any_of(missions(p).open, [map](auto& m) { return leadsTo(m, map); });
}

bool Quests::isDoing(Player& p, int id) {
    const p_mission* m = find(p, id);
    return m && m->current_status == Doing;
}

bool Quests::isNemesis(Player& p, const monsterVORow& foe) {
    constexpr int kBullKing = 22;  // the first great one: he has tricks of his own
    if (foe.describe != "首领" || foe.level <= kBullKing) return false;
    return std::ranges::any_of(missions(p).open, [&](const p_mission& m) {
        const auto* row = m.current_status == Doing ? gameconfig::mission[m.id] : nullptr;
        return row && row->type == kMainLine && row->model == Kill && isWanted(row->taskTarget, foe.typeid_);
    });
}

static void offerMissions(World& world, Player& p) {
    renumber(p);
    m_mission_update_toc news;
    for (const auto& row : gameconfig::mission.rows()) {
        if (row.type == kErrand) {
            p_mission* m = find(p, row.id);
            const bool isNew = !m || m->succ_times > errands(p).done;  // or another day
            if (p.level < row.level || !isNew) continue;
            if (!m) m = &missions(p).open.emplace_back(p_mission{.id = row.id, .accept_level = row.level});
            // what he has begun is still his
            if (m->current_status == Doing || m->current_status == Finish) m->succ_times = errands(p).done;
            else renew(p, *m);
            news.update_mission_list.push_back(*m);
            continue;
        }
        auto& [open, done] = missions(p);
        if (done.count(row.id) || (row.currenttaskid && !done.count(row.currenttaskid))) continue;
        p_mission* m = find(p, row.id);
        if (!m) m = &open.emplace_back(p_mission{.id = row.id, .accept_level = row.level});
        const bool isEarly = p.level < row.level || world.serverDay() < row.opendayLimit;
        const int status = isEarly ? CannotAccept : Accept;
        if (m->current_status >= status) continue;
        if (m->current_status == CannotAccept) p.enteredAt = now();  // nothing hunts him while he reads of it
        set(*m, status);
        news.update_mission_list.push_back(*m);
    }
    if (!news.update_mission_list.empty()) p.send(news);
}

static void count(Player& p, int typeId) {
    if (!p.account) return;
    for (p_mission& m : missions(p).open) {
        const auto* row = gameconfig::mission[m.id];
        if (m.current_status != Doing) continue;
        const int wanted = int(m.listener_list[0].value);
        const bool isErrand = row && row->type == kErrand && p.map;  // whatever falls there
        if (isErrand ? wanted != p.map->id : !isWanted(wanted, typeId)) continue;
        ++m.listener_list[0].current_num;
        tell(p, m);
    }
}

void Quests::felled(Player& p, int typeId) { count(p, typeId); }

/// Whom others have just beaten is soon back for somebody whose quest sends him there: nobody's story waits for a line of
/// others to be through with theirs.
static void bringBack(Player& p, int wanted) {
    constexpr double kSoon = 8;  // seconds
    Beast* next = nullptr;
    for (Beast& b : p.map->beasts) {
        if (b.once || !isWanted(wanted, b.row->typeid_)) continue;
        if (!b.isDead()) return;
        if (!next || b.backAt < next->backAt) next = &b;
    }
    if (next) next->backAt = std::min(next->backAt, now() + kSoon);
}
static void bringBackAll(World& world) {
    for (const auto& p : world.players) {
        if (!p->session || !p->isThere || !p->map || p->map->isCopy) continue;
        for (const p_mission& m : missions(*p).open) {
            const auto* row = m.current_status == Doing ? gameconfig::mission[m.id] : nullptr;
            if (row && row->type != kErrand && !m.listener_list.empty() && m.listener_list[0].type != Deeds)
                bringBack(*p, int(m.listener_list[0].value));
        }
    }
}

FAMILY(mission) {
    for (auto* moment : {&world.onRise, &world.onDay})
        moment->push_back([&world](Player& p) { offerMissions(world, p); });
    world.onKill.push_back(count);
    world.onKill.push_back([&world](Player&, int) { bringBackAll(world); });
    Event::everySecond().push_back(bringBackAll);
    // who leaves too early, or loses his line, can try again: his story doesn't wait for tomorrow
    world.onLeaveMap.push_back([&world](Player& p, Map& from) {
        if (!p.account || !Quests::sendsTo(p, from.id)) return;
        Dungeons::giveBack(world, p, from.id);
        if (Instance* dungeon = Instance::of(world, p)) dungeon->forget(p);
    });
    world.onCount.push_back([](Player& p, const std::string& what, int64_t amount) {
        if (what == "recycle") did(p, Recycle, amount);
        if (what == "escort") did(p, Escort, amount);
        if (what == "strengthen") did(p, Strengthen, amount);
        if (what == "sublime") did(p, Sublime, amount);
        if (what == "wear") did(p, WearQuality, 0);
        if (what == "rebirth") did(p, Rebirth, 0);
        if (what == "join guild") did(p, JoinGuild, 1);
        if (what == "gods war") did(p, GodsWar, amount);
    });
    requests.on<m_mission_list_tos>([&world](Player& p, const m_mission_list_tos&) {
        offerMissions(world, p);
        p.send(m_mission_list_toc{.list = missions(p).open});
    });
    // the list changes before the answer: the client goes on to the next quest as soon as that one is there
    requests.on<m_mission_do_tos>([&world](Player& p, const m_mission_do_tos& ask) {
        p_mission* m = find(p, ask.id);
        const auto* row = gameconfig::mission[ask.id];
        const bool isErrand = row && row->type == kErrand;  // may be finished while it is under way
        if (!m || !row || (m->current_status != Accept && m->current_status != Finish && !isErrand))
            return p.send(m_mission_do_toc{.code = 1, .id = ask.id, .pre_status = m ? m->current_status : 0});
        if (isErrand) return doErrand(world, p, *m, *row, ask.option);
        m_mission_do_toc reply{.id = ask.id, .option = ask.option, .pre_status = m->current_status};
        if (m->current_status == Accept) {
            accept(world, p, *m, *row);
            reply.current_status = m->current_status;
            p.send(m_mission_update_toc{.update_mission_list = {*m}});
            p.send(reply);
            if (p.account->role.base.family_id) did(p, JoinGuild, 1);
            if (world.counted(p, "escort", today())) did(p, Escort, 1);
            for (const int asks : {Rebirth, WearQuality, Strengthen, Sublime})
                did(p, asks, 0);  // he may have it already
            return;
        }
        std::erase_if(missions(p).open, [&](auto& o) { return o.id == ask.id; });
        missions(p).done.insert(ask.id);
        p.send(m_mission_update_toc{.del_mission_list = {ask.id}});
        const int64_t level = p.level;
        world.gainExp(p, row->expReward + row->levelExpReward * level);  // first: he may wear at once what he gets
        const auto give = [&](int typeId, int count) { world.give(p, typeId, count); };
        const CellLiteral* own[] = {&row->reward1, &row->reward2, &row->reward3};
        eachItem(*own[std::clamp(p.category, 1, 3) - 1], give);
        eachItem(row->reward4, give);
        if (const int64_t money = row->moneyReward + row->levelMoneyReward * level) world.gainMoney(p, money);
        world.count(p, "quest");
        for (auto& told : world.onMission) told(p, ask.id);
        offerMissions(world, p);
        p.send(reply);
    });
}

FAMILY(errands) {
    world.onRise.push_back([](Player& p) {  // they pay by his level
        for (p_mission& m : missions(p).open) {
            if (m.int_list_1.empty()) continue;
            rate(p, m, int(m.int_list_1[0]));
            p.send(m_mission_update_toc{.update_mission_list = {m}});
        }
    });
    requests.on<m_mission_star_tos>([&world](Player& p, const m_mission_star_tos& ask) {
        p_mission* m = find(p, ask.id);
        if (!m || m->current_status != Accept || m->int_list_1.empty()) return;
        if (world.pay(p, Money::BoundSilver, gameconfig::starMission[int(m->int_list_1[0])]->need_silver))
            return p.send(m_common_error_toc{.error_str = "金币不足"});
        rate(p, *m, drawStars(world, p, int(m->int_list_1[0])));
        p.send(m_mission_update_toc{.update_mission_list = {*m}});
        p.send(m_mission_star_toc{.id = m->id, .star = int(m->int_list_1[0])});
    });
}

FAMILY(gather) {
    requests.on<m_monster_touch_tos>([&world](Player& p, const m_monster_touch_tos& ask) {
        Beast* thing = p.map ? p.map->beast(ask.monster_id) : nullptr;
        const auto refuse = [&](const std::string& why) { p.send(m_monster_touch_toc{.err_code = 1, .reason = why}); };
        if (!thing || thing->isDead()) return refuse("已被他人抢先采走");
        if (!thing->isThing() || distance(thing->tile, p.tile) > 2) return refuse("离得太远了");
        if (const auto it = touches().find(ask.status); it != touches().end()) return it->second(world, p, *thing);
        if (const auto guard = guards().find(thing->row->typeid_); guard != guards().end())
            if (const std::string why = guard->second(p); !why.empty()) return refuse(why);
        if (ask.status == Begin) return p.send(m_monster_touch_toc{.status = Begin, .countdown = 2500});
        thing->hp = 0;
        thing->backAt = now() + thing->row->rebirthTime;
        const int typeId = thing->row->typeid_;
        p.send(m_monster_touch_toc{.status = Done});
        p.map->tell(m_map_quit_toc{.monsters = {thing->id}});
        for (auto& told : world.onKill) told(p, typeId);
    });
}

COMMAND(miss) {  // to that quest: all before it count as done; miss ID 1: he has accepted it
    const auto* row = gameconfig::mission[int(words.number(0))];
    if (!row) return words.refuse("没有此任务：" + words.text(0));
    auto& [open, done] = missions(p);
    m_mission_update_toc news;
    for (auto& m : open) news.del_mission_list.push_back(m.id);
    open.clear(), done.clear();
    for (; row && row->currenttaskid; row = gameconfig::mission[row->currenttaskid]) done.insert(row->currenttaskid);
    p.send(news);
    offerMissions(world, p);
    p_mission* m = words.number(1) ? find(p, int(words.number(0))) : nullptr;
    if (!m || m->current_status != Accept) return;
    accept(world, p, *m, *gameconfig::mission[m->id]);
    p.send(m_mission_update_toc{.update_mission_list = {*m}});
}
COMMAND(early) {
    for (const auto& hurry : Quests::early()) hurry(world, p);
}
