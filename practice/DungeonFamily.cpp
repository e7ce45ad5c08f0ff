/*
 * Lets players into daily dungeons and shared grounds, counts their entries and pays rewards,
 * whether they fought or swept. An entry request goes through enter, which tries registered doors
 * before enterDungeon checks the rules, takes the price and opens an Instance. The callbacks of
 * that Instance mark a Result, which the reward request and onLeaveMap read. Results live in
 * memory only, while entries and unpaid sweeps are kept with the player. In all these paths the
 * checks that take nothing come before those that take payment.
 */
#include "practice/Dungeons.h"

#include <algorithm>

#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/shendian.h"
#include "gameconfig/yueka_boss.h"
#include "gamecore/modules/dungeon/EnterCost.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Instance.h"
#include "practice/Post.h"
#include "practice/Quests.h"
#include "proto/dungeon.h"

using namespace gameconfig;

namespace {

// Both are keyed by map. What is left is the free number plus bought minus used.
struct Entries {
    std::map<int, int> used, bought;
};
const KeptToday<Entries> entries{"dungeons"};
struct Swept {
    std::map<int, int> unpaid;  // rewards that wait, by map
    // Stays 0 until he first quits, which onEnter reads as a very long absence.
    int64_t leftAt = 0;
};
const Kept<Swept> swept{"swept"};

// Both ends of the map range belong to it. The function returns why he may not enter, or an empty
// string once it has dealt with him.
struct Door {
    int first, last;
    Dungeons::Enter enter;
};
// Created on first call, so registering works in whatever order the files are initialised. The
// three tables below rely on the same.
std::vector<Door>& doors() {
    static std::vector<Door> all;
    return all;
}

// A map listed here pays its reward its own way. The number is the reward type asked for; the
// string says why not, empty if it went well.
std::map<int, std::function<std::string(Player&, int)>>& payers() {
    static std::map<int, std::function<std::string(Player&, int)>> all;
    return all;
}

// A map listed here rewards a sweep at once and leaves nothing waiting in unpaid.
std::map<int, std::function<void(Player&)>>& sweepers() {
    static std::map<int, std::function<void(Player&)>> all;
    return all;
}

// Returns why a map is shut for this player, or an empty string if it is open.
std::map<int, std::string (*)(World&, const Player&)>& closed() {
    static std::map<int, std::string (*)(World&, const Player&)> all;
    return all;
}

/// What a dungeon of ours has come to, for each who is inside.
struct Result {
    // isRewarded keeps the reward from being paid both on request and on leaving.
    bool isCleared = false, isRewarded = false;
};
// Keyed by role id: made blank on entering a dungeon, erased on leaving the map.
std::map<int64_t, Result>& results() {
    static std::map<int64_t, Result> all;
    return all;
}

constexpr int kMonthCardBoss = 650001;

void tellProgress(Player& p) {
    m_copy_progress_toc reply;
    for (const auto& row : everyDayFBVO.rows()) {
        if (row.mapId == kMonthCardBoss && !p.account->monthCard) continue;  // no mark calls him to a closed door
        Entries& today = entries(p);
        // The list is flat, three numbers to a dungeon: map, used, bought. One entry used and none
        // bought appends the map, 1, 0.
        reply.enter_list.insert(reply.enter_list.end(), {row.mapId, today.used[row.mapId], today.bought[row.mapId]});
    }
    p.send(reply);
}

// Gives the first rule that he fails, or an empty string. Being sent by a quest waives the lowest
// rebirth alone; level, highest rebirth and VIP still hold.
std::string refusal(const Player& p, const mapServerVORow& rules, bool isSent = false) {
    const auto& attr = p.account->role.attr;
    if (p.level < rules.enter_level) return "等级不足，需要达到" + std::to_string(rules.enter_level) + "级";
    if (attr.grade < rules.enter_reincarnation && !isSent) return "转生等级不足，无法进入";
    if (attr.grade > rules.enter_reincarnation_max) return "转生等级过高，请前往更高阶的地图";
    if (attr.super_vip_level < rules.enter_super_vip_level) return "VIP等级不足，无法进入";
    return {};
}
std::string refusal(World& world, Player& p, const mapServerVORow& rules, int openDay) {
    if (const std::string why = refusal(p, rules, Quests::sendsTo(p, rules.map_id)); !why.empty()) return why;
    // The opening day counts as 1: 90000 seconds after opening it is day 2, so a dungeon of day 3
    // stays shut. A merged world has no such wait.
    if (!world.isMerged() && openDay > 1 + (unixTime() - world.openedTime()) / 86400) return "副本尚未开放";
    return {};
}

/// Takes what an entry costs; says what is missing, and has taken nothing then. Whom a quest sends may have had no room
/// for the scrolls that he was given.
std::string pay(World& world, Player& p, const mapServerVORow& rules) {
    const auto [item, count] = enterCost(rules.enter_cost);
    const auto [kind, amount] = enterCost(rules.enter_gold);
    const auto* row = itemVO[item];
    // An item without a row in itemVO counts as no item at all, so nothing is asked for it.
    const bool isMissing = row && world.countItems(p, item) < count;
    if (isMissing && !Quests::sendsTo(p, rules.map_id)) return std::string(row->name) + "不足";
    constexpr Money kKinds[] = {Money::Silver, Money::Silver, Money::Gold, Money::BoundSilver, Money::BoundGold};
    // Scrolls were counted above but are taken only after the money, so a refusal for lack of
    // money leaves them with him. A true result from world.pay means that he could not pay. Kinds
    // beyond the list are clamped: 7 is treated as 4, bound gold.
    if (amount && world.pay(p, kKinds[std::clamp(kind, 0, 4)], amount)) return "金钱不足，无法进入";
    if (row && !isMissing) world.takeItems(p, item, count);
    return {};
}

void giveReward(World& world, Player& p, const everyDayFBVORow& row, int times) {
    // Widened before multiplying, so many times a large reward does not overflow an int.
    if (row.award_exp) world.gainExp(p, int64_t(row.award_exp) * times);
    if (row.award_itemNum) world.give(p, row.award_item, int64_t(row.award_itemNum) * times, true);
}
/// So many times over, and its price; none: once only.
const std::vector<int32_t>& multipleOf(World& world, const everyDayFBVORow& row) {
    // The first number is how many times, the second the price in gold.
    return Feasts::isFivefold(world) ? row.jieri_muti_gold : row.muti_gold;
}
int sweepPrice(World& world, const everyDayFBVORow& row) {
    return Feasts::isFivefold(world) ? row.jieri_weituo_gold : row.weituo_gold;
}
/// Several times over is for members and costs gold; says what is missing.
std::string payMultiple(World& world, Player& p, const everyDayFBVORow& row, int times) {
    // A single reward is free for everybody and skips the checks for members.
    if (times == 1) return {};
    const auto& offer = multipleOf(world, row);
    // The number comes from the request, so it has to match the offer exactly: with an offer of
    // {2, 50}, 2 costs 50 while 3, 0 or a negative number is refused.
    if (offer.size() < 2 || offer[0] != times) return "无法领取多倍奖励";
    if (p.account->role.attr.super_vip_level <= 0) return "VIP1可领取多倍";
    return world.pay(p, Money::AnyGold, offer[1]) ? "元宝不足" : "";
}

/// The better the card and the higher the rebirth, the stronger he is who waits there.
std::vector<Instance::Spawn> bossOfCard(const Player& p) {
    const auto* bosses = yueka_boss[std::clamp<int>(p.account->role.attr.grade, 0, 20)];
    // Cards 1 to 3 become places 0 to 2, so card 2 meets the second boss in the list. A list too
    // short for his card yields no foe.
    const size_t tier = size_t(std::clamp<int>(p.account->monthCard, 1, 3)) - 1;
    if (!bosses || bosses->boss_id.size() <= tier) return {};
    return {{bosses->boss_id[tier], {bosses->position[0], bosses->position[1]}}};
}

/// The leader where his table puts him, the others around him.
std::vector<Instance::Spawn> foesOf(const everyDayFBVORow& row, const Player& p) {
    if (row.mapId == kMonthCardBoss) return bossOfCard(p);
    const int kinds[] = {row.monster1, row.monster2, row.monster3, row.monster4, row.monster5,
                         row.monster6, row.monster7, row.monster8, row.monster9};
    // Offsets from the leader's tile, in the order of the kinds. With the leader at 50, 60 the
    // second kind stands at 47, 64.
    constexpr Tile kAround[] = {{0, 0}, {-3, 4}, {3, 4}, {0, 6}, {-5, 1}, {5, 1}, {-4, 7}, {4, 7}, {0, -4}};
    std::vector<Instance::Spawn> foes;
    // A kind of 0 is skipped and its place stays empty; the others do not move up.
    for (size_t i = 0; i < std::size(kinds); ++i)
        if (kinds[i]) foes.push_back({kinds[i], {row.monster_tx + kAround[i].x, row.monster_ty + kAround[i].y}});
    return foes;
}

constexpr int kThieves = 14;  // kind of dungeon
/// Some dungeons send their guards in waves, and their leader with the last one; thieves have none.
std::vector<std::vector<Instance::Spawn>> wavesOf(const everyDayFBVORow& row, const Player& p) {
    constexpr int kAtOnce = 3;
    static const std::map<int, size_t> kWaves{{10, 5}, {13, 5}, {kThieves, 10}};  // by copyType
    const auto foes = foesOf(row, p);
    const auto count = kWaves.find(row.copyType);
    // Other kinds of dungeon, and those with too few foes, get a single wave of everybody. More
    // than three foes are needed because the leader is left out and three guards follow him. At
    // least one wave always comes back, which tellInside relies on.
    if (count == kWaves.end() || foes.size() <= kAtOnce) return {foes};
    // Every wave repeats the same three guards, those right after the leader; further foes do not
    // appear. Type 10 gets five such waves, the fifth with the leader added.
    std::vector<std::vector<Instance::Spawn>> waves(count->second, {foes.begin() + 1, foes.begin() + 1 + kAtOnce});
    if (row.copyType != kThieves) waves.back().push_back(foes.front());
    return waves;
}
std::map<int, int> countKinds(const std::vector<Instance::Spawn>& wave) {
    std::map<int, int> kinds;
    for (const auto& foe : wave) ++kinds[foe.typeId];
    return kinds;
}

m_copy_sweep_toc resultOf(const Player& p, const everyDayFBVORow& row, int times) {
    m_copy_sweep_toc result{.action_type = 2, .map_id = row.mapId, .exp = int64_t(row.award_exp) * times};
    // Each kind is named once, however many of them stand there.
    for (const auto& foe : foesOf(row, p))
        if (std::find(result.monsters.begin(), result.monsters.end(), foe.typeId) == result.monsters.end())
            result.monsters.push_back(foe.typeId);
    if (row.award_itemNum) result.items = {row.award_item, 1, row.award_itemNum * times};
    return result;
}

void tellInside(Instance& here, Player& p) {
    const auto& waves = here.plan().waves;
    // Before the first wave has begun the number may still be 0; it is shown as 1, which also
    // keeps the index below valid.
    const int wave = std::max(1, here.wave());
    m_copy_enter_toc reply{.map_id = here.plan().map,
                           .remain_time = here.secondsLeft(),
                           .cur_wave_num = wave,
                           .total_wave_num = int(waves.size())};
    // Again three numbers to a kind: type, how many, and how many have already fallen, so whoever
    // arrives in mid-fight sees the true count.
    for (const auto& [typeId, number] : countKinds(waves[size_t(wave) - 1]))
        reply.monster_list.insert(reply.monster_list.end(), {typeId, number, here.felled(typeId)});
    p.send(reply);
    Dungeons::tellEnd(p, here.secondsLeft());
    tellProgress(p);
}

// Opens an instance for him alone; an empty string means that he is in. The payment stands last
// among the checks, so none of the refusals before it costs him anything.
std::string enterDungeon(World& world, Player& p, int mapId) {
    const auto* row = everyDayFBVO[mapId];
    const auto* rules = mapServerVO[mapId];
    if (!row || !rules || !row->monster1 || !world.map(mapId)) return "副本尚未开放";
    if (std::string why = refusal(world, p, *rules, row->opendays); !why.empty()) return why;
    if (mapId == kMonthCardBoss && !p.account->monthCard) return "开通月卡即可击杀特权BOSS";
    if (Dungeons::left(p, mapId) <= 0) return "你今天不能再进入这个地图了";
    // Whoever is already inside a copy must leave it first.
    if (p.isDead() || !p.map || p.map->isCopy) return "现在不能进入副本";
    if (std::string why = pay(world, p, *rules); !why.empty()) return why;

    Instance::Plan plan{
        .name = "dungeon", .map = mapId, .seconds = rules->countdown, .waves = wavesOf(*row, p), .stay = 60};
    constexpr int kWarning = 3;
    if (row->copyType != kThieves) plan.warning = kWarning;  // the last wave brings its leader
    plan.onArrive = tellInside;
    plan.onWave = [](Instance& instance, int wave) {
        if (wave == 1) return;  // the first is told with his arrival
        const auto& waves = instance.plan().waves;
        // Seconds of warning are sent for the last wave only; for earlier ones they are 0.
        m_copy_next_wave_toc next{.cur_wave_num = wave,
                                  .total_wave_num = int(waves.size()),
                                  .secs = wave == int(waves.size()) ? instance.plan().warning : 0};
        for (const auto& [typeId, number] : countKinds(waves[size_t(wave) - 1]))
            next.monster_list.push_back({typeId, number});
        for (Player* hero : instance.players()) hero->send(next);
    };
    plan.onKill = [](Instance&, Player& hero, int typeId) { hero.send(m_copy_monster_toc{.typeid_ = typeId}); };
    plan.onEnd = [](Instance& instance, Player& hero, bool won) {
        // A lost fight marks no result, so onLeaveMap finds nothing to pay when he is taken out.
        if (!won) {
            hero.send(m_common_error_toc{.error_str = "时间已到，挑战失败"});
            return instance.leave(hero);
        }
        // Marked before he is told, since his request for the reward is checked against it. He may
        // stay for another 60 seconds to claim it.
        results()[hero.id].isCleared = true;
        hero.send(m_copy_finish_toc{.map_id = instance.plan().map});
        Dungeons::tellEnd(hero, instance.plan().stay);
    };
    if (!Instance::open(world, {&p}, plan)) return "副本尚未开放";
    // A blank result, so that an earlier dungeon cannot be claimed here. The entry is counted only
    // now, after the instance has opened.
    results()[p.id] = {};
    ++entries(p).used[mapId];
    return {};
}

std::string enter(World& world, Player& p, int map) {
    // Comes before any door, so the scrolls a quest promises are in his bag when the price is
    // asked.
    Quests::equip(world, p);
    // Goes backwards, so where ranges overlap the door registered last wins: with 100 to 200 and
    // later 150 to 160, map 155 uses the second.
    for (size_t i = doors().size(); i-- > 0;)
        if (doors()[i].first <= map && map <= doors()[i].last) return doors()[i].enter(p, map);
    return enterDungeon(world, p, map);
}

/// The bosses of a hunting ground and its other floors.
std::vector<int> floorsOf(int map) {
    // These floors have no consecutive ids and are listed by hand; the first of each row also
    // serves to recognise its group in admit.
    constexpr int kFloors[][4] = {
        {810005, 810006, 810007, 810018}, {810011, 810014, 810015, 810016}, {810001, 810002, 810003, 810017}};
    for (const auto& floors : kFloors)
        if (std::find(std::begin(floors), std::end(floors), map) != std::end(floors))
            return {std::begin(floors), std::end(floors)};
    // the dangerous lands have three: above one hears of him who waits below
    const auto isBelow = [](int floor) { return dabaoFbVO2[floor] && dabaoFbVO2[floor]->type == 100; };
    // A map with a boss of its own speaks for itself. Otherwise the next id is taken if that is a
    // floor below: 5000 gives 5001.
    const bool hasOwn = dabaoFbVO2[map] && dabaoFbVO2[map]->isBoss;
    if (!isBelow(map)) return {!hasOwn && isBelow(map + 1) ? map + 1 : map};
    // The first floor below ends in 001, so 5003 leads back to 5001. From there ids are added
    // until one is not such a floor.
    std::vector<int> floors{map / 1000 * 1000 + 1};
    while (isBelow(floors.back() + 1)) floors.push_back(floors.back() + 1);
    return floors;
}
/// So high above the dangerous lands that he is told of the next floor's boss alone.
bool isAbove(const Player& p) { return p.map && floorsOf(p.map->id) == std::vector{p.map->id + 1}; }
constexpr int kBoss = 6;  // colour of their names
// The time of return is reckoned on the clock of now() and converted to unix time: 30 seconds
// ahead becomes the present plus 30. A living boss has time 0.
p_dabao_boss stateOf(const Beast& beast) {
    enum { Returns = 1, Alive };
    return {.typeid_ = beast.row->typeid_,
            .state = beast.isDead() ? Returns : Alive,
            .time = beast.isDead() ? unixTime() + int64_t(beast.backAt - now()) : 0};
}
/// From above nobody is shown to a boss who would not let him in.
void tellBosses(World& world, const Player& p) {
    m_dabao_fb_boss_toc reply;
    for (const int id : floorsOf(p.map ? p.map->id : 0)) {
        const auto* rules = mapServerVO[id];
        // Rules are applied only when looking down from above; whoever stands on these floors sees
        // all their bosses.
        if (isAbove(p) && rules && !refusal(p, *rules).empty()) continue;
        if (Map* map = world.map(id))
            for (const Beast& beast : map->beasts)
                if (beast.row->displayColor == kBoss) reply.boss_info.push_back(stateOf(beast));
    }
    p.send(reply);
}

}  // namespace

// Later registrations go before earlier ones that cover the same map.
void Dungeons::enter(int firstMap, int lastMap, Enter how) { doors().push_back({firstMap, lastMap, std::move(how)}); }
// A map without a client row gives a default tile, which the caller cannot tell from a real one.
Tile Dungeons::arrivalOn(int map) {
    const auto* row = gameconfig::mapClientVO[map];
    return row ? Tile{row->liveMapX, row->liveMapY} : Tile{};
}
// False means that nothing stands in the way and he may simply walk on. True means that the matter
// is settled, either because a door took him in or because he was refused.
bool Dungeons::through(Player& p, int map) {
    // Searched from the back, so the same door is found as in enter.
    const auto door =
        std::find_if(doors().rbegin(), doors().rend(), [map](auto& d) { return d.first <= map && map <= d.last; });
    const auto* rules = mapServerVO[map];
    const bool isOpen = door == doors().rend();  // a land: whoever is strong enough just walks on
    const std::string why = !isOpen ? door->enter(p, map) : rules ? refusal(p, *rules) : "";
    if (isOpen && why.empty()) return false;
    if (!why.empty()) {
        p.send(m_common_error_toc{.error_str = why});
        p.enteredAt = now();  // he is not asked again at every step
    }
    return true;
}
// A second registration for the same map replaces the first.
void Dungeons::pays(int map, std::function<std::string(Player&, int)> reward) { payers()[map] = std::move(reward); }
void Dungeons::sweeps(int map, std::function<void(Player&)> reward) { sweepers()[map] = std::move(reward); }
// Two free, one bought and three used leave 0. A map without a row in the table also gives 0, so
// nobody enters it by count.
int Dungeons::left(Player& p, int map) {
    const auto* row = everyDayFBVO[map];
    return row ? row->freeNum + entries(p).bought[map] - entries(p).used[map] : 0;
}
void Dungeons::use(Player& p, int map) {
    ++entries(p).used[map];
    tellProgress(p);
}
void Dungeons::tellLeft(Player& p) { tellProgress(p); }
// Tops him up to the price of one entry rather than handing over a full one: if 3 are needed and
// he holds 1, he gets 2.
void Dungeons::equipFor(World& world, Player& p, int map) {
    const auto* rules = mapServerVO[map];
    const auto* temple = shendian[map];
    auto [item, count] = enterCost(rules ? rules->enter_cost : "");
    // A temple names its own item, which takes the place of the general entry cost.
    if (temple && !temple->enter_item.empty()) item = temple->enter_item[0].id, count = temple->enter_item[0].count;
    // Without an item, held is set equal to count, so nothing is given.
    if (const int64_t held = item ? world.countItems(p, item) : count; held < count) world.give(p, item, count - held);
}
// Returns an entry that was used, never going below 0, and fills up his scrolls only as far as one
// entry needs.
void Dungeons::giveBack(World& world, Player& p, int map) {
    if (int& used = entries(p).used[map]; used > 0) --used;
    equipFor(world, p, map);
    tellProgress(p);
}
// Ends each instance that is not over and makes good the entry. It works on accounts, because a
// hero may be offline while his dungeon still runs.
void Dungeons::breakOff(World& world) {
    for (auto& place : world.instances) {
        const int map = place->map().id;
        // The conditional yields a list of its own, so taking heroes out does not disturb the
        // loop.
        for (const int64_t id : place->isOver() ? std::vector<int64_t>() : place->heroes()) {
            Account& hero = *world.accounts.ofRole(id);
            int& used = entries(hero).used[map];
            // Remembered because leave or refund may already lower the count; comparing with it
            // keeps one entry from being returned twice.
            const int before = used;
            if (Player* p = world.player(id)) place->leave(*p);
            auto price = place->refund(hero);
            if (!price && before && used == before) {  // else it took none, or a quest had sent him
                --used;
                const auto* rules = mapServerVO[map];
                const auto [item, count] = enterCost(rules ? rules->enter_cost : "");
                // An entry without a ticket gives an empty list, not none, so the letter about the
                // returned entry is still sent.
                price = item ? std::vector<Reward>{{.id = item, .count = count}} : std::vector<Reward>();
            }
            if (price)
                writeLetter(world, hero.role.base.role_name, "副本中断",
                            "服务器维护，您的挑战未能完成，次数和门票已退还。", *price);
        }
    }
}

void Dungeons::tellEnd(Player& p, int seconds) {
    // Remaining seconds become a point in time, but 0 stays 0 and does not turn into the present
    // moment.
    p.send(m_map_option_toc{.countdown = seconds ? unixTime() + seconds : 0});
}
void Dungeons::closes(int map, std::string (*why)(World&, const Player&)) { closed()[map] = why; }
// Decides about a direct move to a map and takes its price; an empty string lets him go. A map
// without rules, or the one he already stands on, passes at once.
std::string Dungeons::admit(World& world, Player& p, int map) {
    const auto* rules = mapServerVO[map];
    enum { Land = 0, Shared = 4 };  // the others have doors of their own
    if (!rules || !p.map || p.map->id == map) return {};
    // A closure of its own is asked before all general rules, for open lands and shared grounds
    // alike.
    if (const auto own = closed().find(map); own != closed().end())
        if (std::string why = own->second(world, p); !why.empty()) return why;
    if (rules->is_copy == Land) return refusal(p, *rules);
    if (rules->is_copy != Shared) return "该地图无法直接传送";
    constexpr int kOfMembers = 810011;  // the first of their floors
    const std::vector<int> floors = floorsOf(map);
    if (floors.front() == kOfMembers && !p.account->monthCard) return "月卡会员才能进入该地图!";
    // Day 0 is passed, so the age of the world shuts none of these maps.
    if (std::string why = refusal(world, p, *rules, 0); !why.empty()) return why;
    if (std::ranges::count(floors, p.map->id)) return {};  // he paid below
    return pay(world, p, *rules);
}

FAMILY(dungeon) {
    Quests::early().push_back([](World& w, Player& p) {  // of several entries one is left, and no scroll
        for (const auto& row : everyDayFBVO.rows()) {
            // Of 3 free entries 2 become used and 1 is left; a dungeon with a single free entry
            // has none left.
            entries(p).used[row.mapId] = std::max(1, row.freeNum - 1);
            const auto* rules = mapServerVO[row.mapId];
            const auto [scroll, count] = enterCost(rules ? rules->enter_cost : "");
            if (scroll) w.takeItems(p, scroll, w.countItems(p, scroll));
        }
        tellProgress(p);
    });
    requests.on<m_copy_progress_tos>([&world](Player& p, const m_copy_progress_tos&) {
        Quests::equip(world, p);  // he stands at some door: what he was given may be spent elsewhere
        tellProgress(p);
    });
    requests.on<m_copy_enter_tos>([&world](Player& p, const m_copy_enter_tos& m) {
        // Only a refusal is answered here; for a dungeon of ours tellInside sends the good news
        // when he arrives.
        const std::string why = enter(world, p, m.map_id);
        if (!why.empty()) p.send(m_copy_enter_toc{.err_code = 1, .reason = why, .map_id = m.map_id});
    });
    requests.on<m_copy_buy_tos>([&world](Player& p, const m_copy_buy_tos& m) {
        const auto refuse = [&](const char* why) { p.send(m_copy_buy_toc{.err_code = 1, .reason = why}); };
        const auto* row = everyDayFBVO[m.map_id];
        // If even the best member may buy none, it is not for sale at all; only then does his own
        // VIP level matter.
        if (!row || mostBought(*row, kBestMember) <= 0) return refuse("该副本不可购买次数");
        if (entries(p).bought[m.map_id] >= mostBought(*row, p.account->role.attr.super_vip_level))
            return refuse("购买次数已用完");
        if (world.pay(p, Money::AnyGold, row->need_gold)) return refuse("元宝不足");
        ++entries(p).bought[m.map_id];
        p.send(m_copy_buy_toc{});
    });
    requests.on<m_common_fb_enter_tos>([&world](Player& p, const m_common_fb_enter_tos& m) {
        const std::string why = enter(world, p, m.fb_map_id);
        if (!why.empty()) p.send(m_common_fb_enter_toc{.err_code = 1, .reason = why});
    });
    requests.on<m_common_fb_quit_tos>([&world](Player& p, const m_common_fb_quit_tos&) {
        if (Instance* i = Instance::of(world, p)) i->leave(p);
        else if (p.map) world.moveTo(p, kCity, {95, 104});  // from a place that all share
    });
    requests.on<m_copy_quit_tos>([&world](Player& p, const m_copy_quit_tos&) {
        // Read before leaving, since the reply names the map that he quits.
        const int map = p.map ? p.map->id : 0;
        if (Instance* i = Instance::of(world, p)) i->leave(p);
        p.send(m_copy_quit_toc{.map_id = map});
    });
    requests.on<m_copy_reward_tos>([&world](Player& p, const m_copy_reward_tos& m) {
        const auto* row = p.map ? everyDayFBVO[p.map->id] : nullptr;
        Result& result = results()[p.id];
        std::string why;
        // A map with its own payer goes no further: neither the result marks nor the general
        // reward are touched.
        if (const auto payer = row ? payers().find(row->mapId) : payers().end(); payer != payers().end()) {
            why = payer->second(p, m.reward_type);
            return p.send(m_copy_reward_toc{.err_code = !why.empty(), .reason = why, .copy_type = row->copyType});
        }
        // payMultiple may take gold, so it is asked only once it is certain that a reward is due.
        if (!row || !result.isCleared) why = "当前任务未完成，奖励不可领取。";
        else if (result.isRewarded) why = "已领取奖励";
        else why = payMultiple(world, p, *row, m.reward_type);
        if (!why.empty()) return p.send(m_copy_reward_toc{.err_code = 1, .reason = why});
        // Marked as soon as it is paid for, so that leaving the map does not give it again.
        result.isRewarded = true;
        giveReward(world, p, *row, m.reward_type);
        p.send(m_copy_reward_toc{.copy_type = row->copyType});
    });
    requests.on<m_copy_sweep_tos>([&world](Player& p, const m_copy_sweep_tos& m) {
        const auto* row = everyDayFBVO[m.map_id];
        const auto* rules = mapServerVO[m.map_id];
        const auto refuse = [&](std::string why) {
            p.send(m_copy_sweep_toc{.err_code = 1, .reason = why, .action_type = m.action_type, .map_id = m.map_id});
        };
        if (!row || !rules) return refuse("副本尚未开放");
        // With its own sweeper the action type plays no part and no card makes it free. The reward
        // follows at once, after entry and quest are counted.
        if (const auto sweeper = sweepers().find(m.map_id); sweeper != sweepers().end()) {
            if (std::string why = refusal(world, p, *rules, row->opendays); !why.empty()) return refuse(why);
            if (Dungeons::left(p, m.map_id) <= 0) return refuse("你今天不能再进入这个地图了");
            if (world.pay(p, Money::AnyGold, sweepPrice(world, *row))) return refuse("元宝不足");
            ++entries(p).used[m.map_id];
            world.countKind(p, "dungeon", m.map_id);
            Quests::settle(p, m.map_id);
            sweeper->second(p);
            return p.send(m_copy_sweep_toc{.action_type = m.action_type, .map_id = m.map_id});
        }
        // Refers to his stored count, so the changes below are kept. Asking creates it as 0.
        int& unpaid = swept(p).unpaid[m.map_id];
        // Action 1 sweeps and leaves a reward waiting; any other collects one that waits.
        if (m.action_type == 1) {
            if (std::string why = refusal(world, p, *rules, row->opendays); !why.empty()) return refuse(why);
            if (Dungeons::left(p, m.map_id) <= 0) return refuse("你今天不能再进入这个地图了");
            if (p.level < row->sweepLevel) return refuse(std::to_string(row->sweepLevel) + "级才可以扫荡副本");
            const auto [item, count] = enterCost(rules->enter_cost);
            // Scrolls are counted before gold is taken and removed only after it, so a lack of
            // either costs him nothing.
            if (item && world.countItems(p, item) < count) return refuse("卷轴不足");
            constexpr int kAdvancing = 1;  // where any card will do
            const int freeFrom = row->copyType == kAdvancing ? 1 : row->freeSweepVipLevel;
            // Gold is asked only below the needed card: if 2 makes it free, card 1 pays and card 2
            // does not.
            if (p.account->monthCard < freeFrom && world.pay(p, Money::AnyGold, sweepPrice(world, *row)))
                return refuse("元宝不足");
            if (item) world.takeItems(p, item, count);
            ++entries(p).used[m.map_id];
            world.countKind(p, "dungeon", m.map_id);
            Quests::settle(p, m.map_id);
            ++unpaid;
        } else {
            if (unpaid <= 0) return refuse("没有可领取的奖励");
            const auto& offer = multipleOf(world, *row);
            // Type 2 means as many times as the offer says, be it 2 or 5; without an offer it
            // becomes a single reward.
            const int times = m.reward_type == 2 && !offer.empty() ? offer[0] : 1;
            if (std::string why = payMultiple(world, p, *row, times); !why.empty()) return refuse(why);
            // One waiting reward is used up however many times over it is paid.
            --unpaid;
            giveReward(world, p, *row, times);
            return p.send(resultOf(p, *row, times));
        }
        p.send(m_copy_sweep_toc{.action_type = m.action_type, .map_id = m.map_id});
    });

    // whose game has ended meanwhile is asked no more how he wants them; a line that broke is back sooner
    world.onQuit.push_back([](Player& p) { swept(p).leftAt = unixTime(); });
    world.onEnter.push_back([&world](Player& p) {
        constexpr int kBreak = 120;
        if (unixTime() - swept(p).leftAt < kBreak) return;
        // The store is emptied before anything is given, so nothing is paid twice. Each waiting
        // reward counts once: 3 give three times the experience, with no multiple and no price.
        for (const auto& [map, count] : std::exchange(swept(p).unpaid, {}))
            if (const auto* row = everyDayFBVO[map]; row && count > 0) giveReward(world, p, *row, count);
    });

    // who goes without his reward has it with him all the same
    world.onLeaveMap.push_back([&world](Player& p, Map& from) {
        const auto it = results().find(p.id);
        if (it == results().end()) return;
        const auto* row = everyDayFBVO[from.id];
        // The map that he leaves decides the reward, and it is the single one, free of charge.
        if (row && it->second.isCleared && !it->second.isRewarded) giveReward(world, p, *row, 1);
        results().erase(it);
    });

    requests.on<m_dabao_fb_role_num_tos>([&world](Player& p, const m_dabao_fb_role_num_tos&) {
        m_dabao_fb_role_num_toc reply;
        // Boss maps are left out, as are maps that the world does not have.
        for (const auto& row : dabaoFbVO.rows())
            if (Map* map = row.isBoss ? nullptr : world.map(row.mapId))
                reply.role_num.push_back({row.mapId, int(map->players.size())});
        p.send(reply);
    });
    requests.on<m_dabao_fb_boss_tos>([&world](Player& p, const m_dabao_fb_boss_tos&) { tellBosses(world, p); });
    // who is reborn there, or rises, is let in by now
    Event::whenOther([](Player& p) { return p.account->role.attr.grade * 1000 + p.level; },
                     [&world](Player& p) {
                         // The value watched is grade * 1000 + level, so grade 2 at level 95 makes
                         // 2095 and a change in either shows.
                         if (isAbove(p)) tellBosses(world, p);
                     });
    world.onKill.push_back([](Player& p, int typeId) {
        if (!p.map || !dabaoFbVO2[p.map->id]) return;
        // Everyone on the map hears of each boss of this type there, not only of the one that
        // fell.
        for (const Beast& beast : p.map->beasts)
            if (beast.row->typeid_ == typeId && beast.row->displayColor == kBoss)
                p.map->tell(m_dabao_fb_boss_update_toc{.boss_info = stateOf(beast)});
    });
}
COMMAND(copy_clear) {  // today's entries are back
    // A blank record clears bought entries along with used ones.
    entries(p) = {};
    tellProgress(p);
}
