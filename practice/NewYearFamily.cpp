// The new year: a gift, wishes of all together, and a beast that everybody drives away.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/yuan_dan_chong_zhi_pai_hang_reward.h"
#include "gameconfig/yuan_dan_deng_lu_kv.h"
#include "gameconfig/yuan_dan_xu_yuan_kv.h"
#include "practice/Boards.h"
#include "practice/Calendar.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/Shops.h"
#include "practice/World.h"
#include "proto/newyear.h"

namespace {

// Runs the new year season: a daily gift, wishes paid by letter on a later day, a payer board, a
// share of recharges given back, a timed beast hunt and gifts on the last night. Nearly everything
// asks the calendar through isOn or now before it acts. The hunt lives in one global record that
// blows, purchases and the tick of every second share; begin fills it and finish empties it.
// Wishes are kept per player and per day, so that they can be paid once their day is over.
constexpr const char* kSeason = "newyear";
bool isOn(World& world) { return bool(Calendar::now(world, kSeason)); }

m_yuan_dan_open_time_toc times(World& world) {
    enum { Midnight = 6, Last = 8 };
    m_yuan_dan_open_time_toc reply;
    const auto run = Calendar::now(world, kSeason);
    // Kind 6 starts 86400 seconds before the second that follows the end: with an end of 1000000
    // it starts at 913601. The other kinds span the whole run.
    for (int kind = 1; kind <= Last; ++kind)  // the countdown belongs to the last day
        reply.list.push_back({kind, run && kind == Midnight ? run.end() + 1 - 86400 : run.start(), run.end()});
    return reply;
}

// --- gift, wishes, recharges ---

const KeptToday<bool> greeted{"newYearGift"};
const KeptToday<int> wished{"newYearWishes"};
// The last day on which a hero wished and how many wishes he made on it. A num of 0 means that
// nothing is waiting to be paid.
struct Wishes {
    int64_t day = 0;
    int num = 0;
};
const Kept<Wishes> lastWishes{"newYearLastWishes"};
const Kept<std::map<int64_t, int>> wishesOfDays{"newYearWishesOfDays"};  // of all heroes
constexpr int kEarly = 90, kWholeDay = 385;  // that others make until the morning, and until midnight

// Grows evenly with the time of day: 90 at midnight, 90 + 295 / 2 = 237 at noon, close to 385 just
// before the next midnight.
int wishesOfOthers() {
    constexpr int64_t kDay = 86400;
    return kEarly + int((kWholeDay - kEarly) * (kDay - (nextMidnight() - unixTime())) / kDay);
}
/// For each hundred that all have reached together there is something for everybody who took part.
void payWishes(World& world, Player& p) {
    // Gifts 2000695 to 2000698 belong to totals of 100, 200, 300 and 400. As 385 is added to each
    // total, three are certain; the fourth and the final reward need 15 wishes from the heroes.
    constexpr int kFirstGift = 2000695, kGifts = 4, kStep = 100;
    const Wishes own = lastWishes(p);
    // Wishes of today have to wait, because others can still add to the total of the day.
    if (!own.num || own.day == today()) return;
    // Cleared before the letter is written, so a second call finds nothing to pay. The values
    // needed below are in the copy.
    lastWishes(p) = {};
    // The hero's own number is the lower bound, in case the sum of that day is smaller or missing.
    const int total = kWholeDay + std::max(own.num, wishesOfDays(world)[own.day]);
    std::vector<Reward> gifts;
    for (int i = 0; i < std::min(kGifts, total / kStep); ++i) gifts.push_back({kFirstGift + i, 1, true});
    if (total >= kGifts * kStep)
        for (const Reward& last : gameconfig::yuan_dan_xu_yuan_kv[1]->final_reward) gifts.push_back(last);
    writeLetter(world, p.name, "新年许愿", "全服共许下" + std::to_string(total) + "个心愿，这份贺礼与你同享。", gifts);
}

int wish(World& world, Player& p, int num) {
    const auto& rule = *gameconfig::yuan_dan_xu_yuan_kv[1];
    if (!isOn(world) || num < 1 || wished(p) + num > rule.max_item_num) return Refusal::Failed;
    if (!world.takeItems(p, rule.type_id, num)) return Refusal::NoSuchItem;
    // The same counter is kept for the hero, where it limits him, and for the world, where the
    // info reply adds it to the wishes of others.
    wished(p) += num, wished(world) += num;
    Wishes& last = lastWishes(p);
    // Wishes of one day add up: 3 and then 2 make 5. A record of an earlier day is overwritten, so
    // payWishes must have run before the first wish of a new day.
    last = {today(), num + (last.day == today() ? last.num : 0)};
    wishesOfDays(world)[today()] += num;
    int all = 0;
    for (const int weight : rule.every_weight) all += weight;
    for (int i = 0; i < num; ++i) {
        // A weighted draw for each wish: with weights 50, 30 and 20 a dice of 60 leaves 10 after
        // the first and falls below zero at the second, which wins. The inner max keeps the range
        // valid when the weights add up to 0.
        int dice = world.random(1, std::max(1, all));
        for (size_t at = 0; at < std::min(rule.every_reward.size(), rule.every_weight.size()); ++at)
            if ((dice -= rule.every_weight[at]) <= 0) {
                world.give(p, {rule.every_reward[at]});
                break;
            }
    }
    return 0;
}

/// Heroes have their places; the others take those between.
m_yuan_dan_pay_rank_toc payers(World& world, Player& p) {
    const auto run = Calendar::now(world, kSeason);
    const auto heroes = Feasts::board(world, kSeason);
    m_yuan_dan_pay_rank_toc reply{.my_pay_gold = run ? world.counted(p, "recharge", run.first) : 0};
    auto hero = heroes.begin();
    const auto* other = std::begin(Feasts::kPayers);
    for (int place = 1; hero != heroes.end() || other != std::end(Feasts::kPayers); ++place) {
        // A hero comes up once his place is reached, or at once when the others have run out. With
        // heroes on 1 and 3 the others get 2, 4, 5 and so on. This needs the board sorted by
        // place.
        const bool isHero = hero != heroes.end() && (hero->place <= place || other == std::end(Feasts::kPayers));
        reply.list.push_back({place, isHero ? hero++->name : std::string(other++->second)});
    }
    return reply;
}

// --- the beast ---

constexpr int kLand = 10001, kBeast = 10001001, kCoin = 2000690, kLasts = 180, kEvery = 1800, kHelpers = 4;
constexpr Tile kLair{30, 28};
// Each key is both the id a player asks for and the row in buffVO; the value is its price in gold.
constexpr p_kv kStrength[] = {{10001, 50}, {10002, 100}, {10003, 200}};
// One hunt at a time. An end of 0 means that none is running, and the other functions test that;
// hp is the health of the beast as last credited, not its full health.
struct Hunt {
    int64_t beast = 0, start = 0, end = 0, hp = 0;
    std::map<std::string, int64_t> damage;
    std::map<int64_t, std::vector<int32_t>> buffs;
    bool isNews = false;
};
Hunt hunt;

// Damage is the health lost since the last credit: from 1000 to 940 gives 60. Each blow has to be
// credited at once, or the next striker gets it too. Health that has risen counts as 0 but becomes
// the new mark.
void credit(const std::string& name, const Beast& beast) {
    hunt.damage[name] += std::max<int64_t>(0, hunt.hp - beast.hp);
    hunt.hp = beast.hp;
    hunt.isNews = true;
}
// Null when no hunt runs, the land or the beast is not there, or the beast is dead, so callers
// need only one test.
Beast* beastOf(World& world) {
    Map* land = hunt.end ? world.map(kLand) : nullptr;
    Beast* beast = land ? land->beast(hunt.beast) : nullptr;
    return beast && !beast->isDead() ? beast : nullptr;
}
/// A wanderer at the hero's side; the last blow is never his.
double help(World& world, Player& p) {
    Beast* beast = beastOf(world);
    if (!beast) return 1;
    if (distance(beast->tile, p.tile) > 2) return Fighters::walk(p, beast->tile, 4), 0.8;
    const int64_t before = beast->hp;
    Fighters::assail(p, *beast, p.attack * world.random(80, 120) / 100, 1);
    // A blow without effect must not reach credit, which would mark the ranking as news.
    if (beast->hp == before) return 1;
    credit(p.name, *beast);
    return 1.2;
}

std::vector<p_yuan_dan_hunter> ranking() {
    std::vector<p_yuan_dan_hunter> all;
    for (const auto& [name, damage] : hunt.damage) all.push_back({0, name, damage});
    // Heroes with equal damage may come in either order, as this sort is not stable, yet each gets
    // an index of his own.
    std::ranges::sort(all, std::greater(), &p_yuan_dan_hunter::damage);
    for (size_t i = 0; i < all.size(); ++i) all[i].index = int32_t(i) + 1;
    return all;
}
void tellHunt(Player& p) {
    p.send(
        m_yuan_dan_fb_info_toc{hunt.start, hunt.end, {std::begin(kStrength), std::end(kStrength)}, hunt.buffs[p.id]});
}
void tellRanking(Player& p) {
    m_yuan_dan_fb_rank_toc reply{.list = ranking()};
    const auto own = std::ranges::find(reply.list, p.name, &p_yuan_dan_hunter::role_name);
    // Who has not yet done damage gets my_info with its default values.
    if (own != reply.list.end()) reply.my_info = *own;
    p.send(reply);
}

void begin(World& world) {
    Map* land = world.map(kLand);
    // The first player present sets the measure: his attack times 160 is the beast's health, so
    // 500 gives 80000, and the helpers are called with him as their model.
    const auto first = std::ranges::find_if(world.players, [](auto& p) { return p->session && p->hasCome; });
    if (!land || hunt.end || first == world.players.end()) return;
    const Player& hero = **first;
    const int64_t hp = std::max<int64_t>(1, hero.attack) * 160;
    Beast* beast = world.place(*land, kBeast, kLair, hp);
    if (!beast) return;
    // Replaces the whole record, so damage and blessings of an earlier hunt are gone. The health
    // is read from the placed beast, as credit measures the first blow against it.
    hunt = {.beast = beast->id, .start = unixTime() - 1, .end = unixTime() + kLasts, .hp = beast->hp};
    // Four helpers stand in a row at x 26, 28, 30 and 32, y 33, with strengths 25, 35, 45 and 55.
    for (int i = 0; i < kHelpers; ++i)
        Fighters::call(world, *land,
                       {.camp = 1,
                        .home = {kLair.x - 4 + 2 * i, kLair.y + 5},
                        .strength = 25 + 10 * i,
                        .duty = [&world](Player& p) { return help(world, p); }},
                       hero);
    world.tell(m_yuan_dan_fb_event_toc{1});
    for (Player* p : land->players) tellHunt(*p);
}
void finish(World& world) {
    Map& land = *world.map(kLand);
    // Only for a beast that has outlived its time; a slain one is no longer found by beastOf.
    if (Beast* beast = beastOf(world)) beast->hp = 0, land.tell(m_map_quit_toc{.monsters = {beast->id}});
    for (const auto& hunter : ranking()) {
        // Helpers are credited by name as well and keep their places in the ranking, but a name
        // that no account holds gets no letter.
        if (!world.accounts.isNameTaken(hunter.role_name)) continue;  // also who has lost his line
        std::vector<Reward> gifts{{kCoin, 3}};
        // The first place gets 5 of each, the second 4, and from the fifth on everybody gets 1.
        for (const int id : gameconfig::monsterVO[kBeast]->DropShowId)  // as its page shows
            gifts.push_back({id, std::max(1, 6 - hunter.index)});
        writeLetter(world, hunter.role_name, "驱赶年兽",
                    "你在驱赶年兽中名列第" + std::to_string(hunter.index) + "名，新年贺礼请收下。", gifts);
    }
    Fighters::dismissAll(land);
    // Emptying the record sets end to 0, which stops goOn and lets begin start anew; the copy
    // still tells who fought.
    const Hunt past = std::exchange(hunt, {});
    for (const auto& p : world.players)  // only who fought reads of a reward
        if (past.damage.contains(p->name)) p->send(m_yuan_dan_fb_event_toc{2});
        else p->send(m_yuan_dan_fb_info_toc{.start_time = past.start, .end_time = past.start});  // it is over
}
void goOn(World& world) {
    if (!hunt.end) return;
    if (!beastOf(world) || unixTime() >= hunt.end) return finish(world);
    // However many blows fall within a second, the land hears the ranking once per tick.
    if (std::exchange(hunt.isNews, false))
        for (Player* p : world.map(kLand)->players) tellRanking(*p);
}
int strengthen(World& world, Player& p, int id) {
    const auto* offer = std::ranges::find(kStrength, id, &p_kv::key);
    auto& own = hunt.buffs[p.id];
    // Each blessing can be bought once per hunt. All refusals come before the payment, so a failed
    // request costs nothing.
    if (!hunt.end || offer == std::end(kStrength) || std::ranges::count(own, id)) return Refusal::Failed;
    if (const int missing = world.pay(p, Money::Gold, offer->val)) return missing;
    own.push_back(id);
    // Lasts only as long as the hunt: bought 50 seconds after the start, it has 130 left.
    p.addBuff(*gameconfig::buffVO[id], int(hunt.end - unixTime()));
    return 0;
}

const KeptToday<int> slips{"newYearSlips"};
/// In the last night everybody in the city finds something: blessings of two to seven characters, the longer the better,
/// and once in a thousand times the great gift.
void celebrate(World& world) {
    constexpr int kSeconds = 30, kMost = 40;
    constexpr struct {
        int item, share;
    } kGifts[] = {{710002, 339}, {710003, 260}, {710004, 200}, {710005, 120}, {710006, 60}, {710007, 20}, {2510011, 1}};
    const auto run = Calendar::now(world, kSeason);
    // Acts in seconds divisible by 30, so it relies on being called every second.
    if (!run || run.last != today() || unixTime() % kSeconds) return;
    for (const auto& p : world.players) {
        if (!p->session || !p->map || p->map->id != kCity || p->level < 70) continue;
        // A full bag skips the round without using up one of the 40 slips.
        if (!p->account->freeCell() || slips(*p) >= kMost) continue;
        ++slips(*p);
        int dice = world.random(1, 1000);
        const auto* gift = kGifts;
        while ((dice -= gift->share) > 0) ++gift;
        world.give(*p, gift->item, 1, true);
    }
}

}  // namespace

FAMILY(newYear) {
    // The record is global and outlives a world, so its beast id and times would otherwise carry
    // over.
    hunt = {};  // of a world that is gone
    constexpr int kTrove = 2001111;
    Shops::seasons[kTrove] = [&] { return isOn(world); };
    world.onEnter.push_back([&](Player& p) { p.send(times(world)); });
    requests.on<m_yuan_dan_denglu_info_tos>(
        [&](Player& p, const auto&) { p.send(m_yuan_dan_denglu_info_toc{greeted(p) || !isOn(world)}); });
    requests.on<m_yuan_dan_denglu_fetch_tos>([&](Player& p, const auto&) {
        // Out of season the exchange is not reached, so asking then does not use up the gift of
        // the day.
        if (!isOn(world) || std::exchange(greeted(p), true))
            return p.send(m_yuan_dan_denglu_fetch_toc{Refusal::NothingToFetch});
        world.give(p, gameconfig::yuan_dan_deng_lu_kv[1]->reward);
        p.send(m_yuan_dan_denglu_fetch_toc{});
    });
    world.onDay.push_back([&](Player& p) { payWishes(world, p); });
    requests.on<m_yuan_dan_xu_yuan_info_tos>([&](Player& p, const auto&) {
        p.send(m_yuan_dan_xu_yuan_info_toc{wished(p), isOn(world) ? wishesOfOthers() + wished(world) : 0});
    });
    requests.on<m_yuan_dan_xu_yuan_tos>(
        [&](Player& p, const auto& m) { p.send(m_yuan_dan_xu_yuan_toc{wish(world, p, m.num)}); });
    requests.on<m_yuan_dan_pay_rank_tos>([&](Player& p, const auto&) { p.send(payers(world, p)); });
    world.onCount.push_back([&](Player& p, const std::string& what, int64_t gold) {
        constexpr int kBack = 5;  // a fifth
        // Whole numbers only: 100 gives 20 back, 4 gives nothing.
        if (what == "recharge" && isOn(world)) world.gain(p, Money::Gold, gold / kBack);
    });

    requests.on<m_yuan_dan_fb_buff_buy_tos>([&](Player& p, const auto& m) {
        const int why = strengthen(world, p, m.buff_id);
        p.send(m_yuan_dan_fb_buff_buy_toc{why, hunt.buffs[p.id]});
    });
    world.onArrive.push_back([](Player& p) {
        if (p.map->id == kLand && hunt.end) tellHunt(p), tellRanking(p);
    });
    world.onBlow.push_back([&](Player& p, bool given) {
        if (!given || !p.map || p.map->id != kLand || !hunt.end) return;
        // Asks the map itself, since beastOf hides a dead beast and the killing blow would go
        // uncredited.
        if (const Beast* beast = p.map->beast(hunt.beast)) credit(p.name, *beast);
    });
    Calendar::follow(kSeason, [](World& w, bool) { w.tell(times(w)); });
    // With next at 0 the first hunt may come in the first second that allows it. The next try is
    // 1800 seconds later even if begin found nobody to hunt. The hunt is driven on outside the
    // season too, so one under way still ends.
    Event::everySecond().push_back([next = int64_t(0)](World& w) mutable {
        if (isOn(w) && !Event::onlyWished && unixTime() >= next && Event::mayCall(w))
            next = unixTime() + kEvery, begin(w);
        goOn(w);
        celebrate(w);
    });
}
COMMAND(newyear) { Calendar::wish(world, kSeason, words.number(0, 1) != 0); }
// Skips the season and the half hour, but begin still refuses while a hunt is running.
COMMAND(nianshou) { begin(world); }  // the beast comes
