// The fair: login and recharge rewards, prayers for a bridge of birds, a feast, two dungeons, beasts that steal lanterns.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "practice/Campaign.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Instance.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/fair.h"
#include "proto/map.h"
#include "proto/system.h"

namespace {

// Runs the festival: campaign pages, prayers, tasting, fights and fireworks. Requests reach small
// functions that return 0 or a refusal code, or a reason as text, which the handlers registered
// below send back. Progress for one run of the fair lives in Own and is fetched through ownOf,
// which renews it when the run changes; what counts for one day lives in Today. Calendar tells
// whether the fair is on, and everySecond drives the shows, the gifts and the roaming thieves.
// Page numbers follow on from 101, so their order here must stay as it is.
enum Page { Recharge = 101, Prayer, Flowers, Hunt, BigBoss, PrayerGifts, Login, Fireworks, Feast, Rabbits };
constexpr const char* kSeason = "fair";
constexpr int kDay = 86400, kTicket = 20503010, kBomb = 20503007;
constexpr int kGiantMap = 400006, kThievesMap = 400007, kFireworksMap = 400008, kLairMap = 400009, kThief = 40000901;

// One entry in the list of pages; id is a Page value, by which tellList decides whether a reward
// waits there.
struct Text {
    int id;
    const char *name, *rules;
};
// The order here is the order the player sees: tellList numbers the entries as it goes, whatever
// their ids.
constexpr Text kPages[] = {{Login, "登录有礼", "活动期间每天登录，累计天数越多，礼物越丰厚。"},
                           {Flowers, "赠花传情",
                            "把鲜花送给心仪之人：收花者增加魅力，送花者增加魄力。<a href='event:open|300'><u><font "
                            "color='#23f58b'>查看鲜花榜</font></u></a>"},
                           {Prayer, "鹊桥祈福", "诚心祈福，喜鹊便会飞来搭桥。桥成之时，可领取大奖。"},
                           {Feast, "节日大餐", "凭餐券入席，一日尝遍八道名菜，即可成为食神。"},
                           {Rabbits, "巡逻小妖", "十波小妖偷走了花灯。用爆竹炸弹可以快速击退它们。"},
                           {BigBoss, "节日巨兽", "五波灵狐之后，巨兽现身。击败它可获得大量餐券与炸弹。"},
                           {Hunt, "百兽寻踪", "灯兽在各处出没，人人可以追捕。"},
                           {Fireworks, "星桥烟火", "登上星桥，每分钟都有一场烟火。"},
                           {PrayerGifts, "祈福赠礼", "活动期间在咸阳城内祈福，天降好礼。"},
                           {Recharge, "充值返利", "活动期间累计充值达到指定数额，即可领取返利。"}};

// A goal is its id, its target and its rewards. Here id and target must be equal, because the id
// is sent to the client as the number of days and comes back as such in the claim.
std::vector<Campaign::Goal> loginGoals(Player&) {
    return {{1, 1, {{kTicket, 3}, {22700101, 2}}},
            {2, 2, {{kTicket, 5}, {20000702, 3}}},
            {3, 3, {{kBomb, 5}, {20000631, 5}}},
            {5, 5, {{20503002, 1}, {23500111, 5}}},
            {7, 7, {{20000401, 1}, {21000117, 1}}}};
}
// Unlike the login goals these have ids 1 to 4 apart from their targets, so the target is looked
// up by id when the page is sent.
std::vector<Campaign::Goal> rechargeGoals(Player&) {
    return {{1, 300, {{kTicket, 10, 1}, {20000631, 5, 1}}},
            {2, 1000, {{20503002, 1, 1}, {23500111, 5, 1}}},
            {3, 3000, {{20000401, 2, 1}, {22700102, 1, 1}}},
            {4, 6480, {{20503003, 1, 1}, {21000117, 3, 1}}}};
}

// --- prayers ---

constexpr int kTarget = 50, kOnce = 20, kTenTimes = 180, kPrize = 22700102;
// One entry is drawn with equal chance, 1 in 7, both for a prayer and for the gifts that fall in
// the city.
const std::vector<int32_t> kPrayerGifts{kTicket, 601011, 20000702, 20500101, 20000631, 20503001, 21000212};

// Holds for a single run of the fair, named by the start of that run; 0 means that no fair is on,
// and the functions that sell something refuse then. Fetch it through ownOf, or the progress of an
// earlier run may be taken for this one.
struct Own {
    int64_t run = 0;
    int prayers = 0, achievements = 0;
    bool hasPrize = false;
    std::vector<int> taken;  // achievements
};
const Kept<Own> fairs{"fair"};
// The dishes are stored as numbers 1 to kDishes without repeats, so their count alone tells when
// he has tasted them all. isGod keeps tasting from earning a second achievement on the same day.
struct Today {
    std::vector<int> dishes;
    int hunted = 0;
    bool isGod = false;
    int shows = 0;  // of fireworks that he was given something for
    bool hasRockets = false;
};
const KeptToday<Today> days{"fairDay"};
constexpr int kMostHunted = 200;  // thieves, a day

constexpr int kMostGods = 5;
// State is 2 when taken, 1 when ready and 0 when not yet reached. Rewards grow with the id, but
// the box stops at the third: id 4 gives 20 tickets, 8 of 22700101 and one 20503003.
p_jieri_chengjiu achievement(const Own& own, int id) {
    const bool isTaken = std::ranges::count(own.taken, id);
    return {.id = id,
            .state = isTaken ? 2 : id <= own.achievements,
            .desc = "累计达成" + std::to_string(id) + "次【食神】成就",
            .list = {{kTicket, 5 * id}, {22700101, 2 * id}, {20503000 + std::min(id, 3), 1}}};
}
/// What he has prayed and feasted for, much of it for gold, is his though he was late to fetch it.
void sendLeft(World& world, const Player& p, const Own& past) {
    std::vector<Reward> left;
    if (past.prayers >= kTarget && !past.hasPrize) left.push_back({kPrize, 1, true});
    for (int id = 1; id <= kMostGods; ++id)
        if (const auto reached = achievement(past, id); reached.state == 1)
            for (const p_jieri_prize& prize : reached.list) left.push_back({prize.type_id, prize.num, true});
    if (!left.empty()) writeLetter(world, p.name, "节日贺礼", "节日活动已经结束，这是您尚未领取的奖励，请查收。", left);
}
Own& ownOf(World& world, Player& p) {
    Own& own = fairs(p);
    const int64_t run = Calendar::now(world, kSeason).first;
    // The new record is stored before the letter is written and carries the current run, so the
    // next call finds them equal and the letter goes out once. This happens both when a fair ends,
    // as the run falls to 0, and when another begins.
    if (own.run != run) sendLeft(world, p, std::exchange(own, {.run = run}));
    return own;
}

// Returns 0 or the code of a refusal. Gold is taken before prayers are counted, so a hero who
// cannot pay gains nothing.
int pray(World& world, Player& p, int how) {
    // The numbers the client sends as type.
    enum { Once = 1, TenTimes, Prize };
    Own& own = ownOf(world, p);
    if (!own.run) return Refusal::Failed;
    if (how == Prize) {
        // 50 prayers or more entitle him to the prize, once in a run.
        if (own.hasPrize || own.prayers < kTarget) return Refusal::NothingToFetch;
        own.hasPrize = true;
        return world.give(p, kPrize, 1, true), 0;
    }
    if (how != Once && how != TenTimes) return Refusal::Failed;
    if (const int missing = world.pay(p, Money::Gold, how == Once ? kOnce : kTenTimes)) return missing;
    const int times = how == Once ? 1 : 10;
    own.prayers += times;
    m_jieri_qifu_usebox_toc box;
    for (int i = 0; i < times; ++i) {
        const int item = kPrayerGifts[size_t(world.random(0, int(kPrayerGifts.size()) - 1))];
        world.give(p, item, 1, true);
        // Equal gifts are added up under one entry, so the box shows an item with its number
        // instead of ten single lines.
        const auto known = std::ranges::find(box.items, item, &p_reward::key);
        if (known == box.items.end()) box.items.push_back({item, 1, 1});
        else ++known->val;
    }
    if (how == TenTimes) p.send(box);  // a single gift is seen in the bag
    return 0;
}

// --- the feast ---

constexpr int kFirstDish = 20503021, kDishes = 8, kGodPrice = 888;
// The key is the number of tastings, the value the gold for the lot: 20 for one, 190 for ten (19
// each), 900 for fifty (18 each). Keep the value a multiple of the key, since taste divides one by
// the other in whole numbers.
const std::vector<p_kv> kFees{{1, 20}, {10, 190}, {50, 900}};

// Sends the whole state of the feast. Dish number 1 is item 20503021, number 8 is 20503028, and a
// dish is flagged if he has tasted it today.
void tellFeast(World& world, Player& p) {
    const Own& own = ownOf(world, p);
    m_jieri_jidc_info_toc reply{.chengjiu_preview_list = {kTicket, 22700101, 20503001, 20503002, 20503003},
                                .fee_list = kFees,
                                .chengjiu_cur_num = own.achievements,
                                .chengjiu_max_num = kMostGods,
                                .fee_type_id = kTicket,
                                .chengjiu_buy_fee = kGodPrice};
    for (int id = 1; id <= kMostGods; ++id) reply.chengjiu_state_list.push_back(achievement(own, id));
    for (int i = 0; i < kDishes; ++i)
        reply.caipin_list.push_back({kFirstDish + i, i + 1, std::ranges::count(days(p).dishes, i + 1) > 0});
    p.send(reply);
}
int taste(World& world, Player& p, int times) {
    const auto fee = std::ranges::find(kFees, times, &p_kv::key);
    Own& own = ownOf(world, p);
    // Numbers of tastings other than those in kFees stop here, which also keeps 0 away from the
    // division below.
    if (fee == kFees.end() || !own.run) return Refusal::Failed;
    const int tickets = int(std::min<int64_t>(times, world.countItems(p, kTicket)));
    // Tickets cover as many tastings as they can and gold the rest at the price for one: ten
    // tastings with 4 tickets cost 19 × 6 = 114 gold. Gold is charged before the tickets are
    // taken, so a refusal leaves him his tickets.
    if (const int missing = world.pay(p, Money::Gold, fee->val / times * (times - tickets))) return missing;
    world.takeItems(p, kTicket, tickets);
    m_jieri_jidc_pinchang_toc reply;
    Today& day = days(p);
    for (int i = 0; i < times; ++i) {
        const int dish = world.random(1, kDishes);
        if (!std::ranges::count(day.dishes, dish)) day.dishes.push_back(dish);
        world.give(p, kFirstDish + dish - 1, 1, true);
        reply.item_list.push_back(kFirstDish + dish - 1);
    }
    // The order of the conditions matters: isGod is set only when the eight dishes are complete,
    // and the achievement then counts if fewer than five are there already.
    if (int(day.dishes.size()) == kDishes && !std::exchange(day.isGod, true) && own.achievements < kMostGods)
        ++own.achievements;
    p.send(reply);
    return 0;
}
int takeAchievement(World& world, Player& p, int id) {
    Own& own = ownOf(world, p);
    // State 1 covers both needs: the achievement is reached and its reward not yet taken. The
    // range is checked first, as the id comes from the client.
    if (id < 1 || id > kMostGods || achievement(own, id).state != 1) return Refusal::NothingToFetch;
    own.taken.push_back(id);
    for (const p_jieri_prize& prize : achievement(own, id).list) world.give(p, prize.type_id, prize.num, true);
    return 0;
}
// A bought achievement counts like an earned one and shares the limit of five, but leaves today's
// dishes and isGod alone.
int buyAchievement(World& world, Player& p) {
    Own& own = ownOf(world, p);
    if (!own.run || own.achievements >= kMostGods) return Refusal::Failed;
    if (const int missing = world.pay(p, Money::Gold, kGodPrice)) return missing;
    return ++own.achievements, 0;
}

// --- the way to the fights and to the fires ---

void tellEnd(Instance& here, Player& hero) { Dungeons::tellEnd(hero, here.secondsLeft()); }
// Does not ask whether the fair is on; the handler does so before calling. Three waves of 2, 3 and
// 4 thieves are to be beaten within 300 seconds, and tickets are given for a win alone.
std::string openLair(World& world, Player& p) {
    Instance::Plan plan{.name = "lair", .map = kLairMap, .seconds = 300, .entriesADay = 3, .stay = 15};
    plan.waves = {{{kThief, {16, 15}}, {kThief, {20, 15}}},
                  {{kThief, {15, 14}}, {kThief, {18, 13}}, {kThief, {21, 14}}},
                  {{kThief, {14, 16}}, {kThief, {17, 13}}, {kThief, {20, 13}}, {kThief, {22, 16}}}};
    plan.onArrive = tellEnd;
    plan.onEnd = [&world](Instance&, Player& hero, bool won) {
        if (won) world.give(hero, kTicket, 3, true);
        hero.send(m_common_error_toc{.error_str = won ? "灯兽已被赶跑，获得餐券×3" : "时间已到，挑战失败"});
    };
    if (!Instance::open(world, {&p}, plan)) return "今日已经去过三次，或现在不能进入";
    return {};
}
constexpr int kRocketBox = 20505001, kRocket = 607003;
/// Who comes later joins those who are there, unless their fires are nearly burnt down.
std::string seeFires(World& world, Player& p) {
    constexpr int kRockets = 10, kLong = 600;
    const Instance::Plan plan{.name = "fireworks", .map = kFireworksMap, .seconds = kLong, .onArrive = tellEnd};
    if (!Calendar::now(world, kSeason)) return "活动已结束";
    // Opening a new instance is tried only when there is none to join; kLong / 2 asks for 300 of
    // the 600 seconds.
    if (!Instance::join(world, p, plan.name, kLong / 2) && !Instance::open(world, {&p}, plan)) return "现在不能进入";
    // hasRockets is set once he is in, so a failed entry does not use up the day's rockets, and
    // coming back brings no more.
    if (!std::exchange(days(p).hasRockets, true)) world.give(p, kRocket, kRockets, true);
    return {};
}
int bomb(World& world, Player& p, int64_t target) {
    // Bombs work on the thieves' map alone. The target is checked before a bomb is taken, so one
    // thrown at a dead or missing beast is not lost.
    Beast* beast = p.map && p.map->id == kThievesMap ? p.map->beast(target) : nullptr;
    if (!beast || beast->isDead()) return Refusal::Failed;
    if (!world.takeItems(p, kBomb, 1)) return Refusal::NoSuchItem;
    // The damage equals the life the beast still has. The skill shown belongs to his category:
    // category 2 gives 201.
    world.wound(p, *beast, beast->hp,
                {.src_id = p.id,
                 .skill_id = p.category * 100 + 1,
                 .tx = int16_t(beast->tile.x),
                 .ty = int16_t(beast->tile.y),
                 .dir = int8_t(directionTo(p.tile, beast->tile))});
    return 0;
}

/// Some thieves are about wherever a hero hunts, beside him; they are weak, and go with their lanterns.
void roam(World& world) {
    constexpr int kPause = 45, kFar = 6, kMost = 4, kFirstLand = 51001, kLastLand = 51045;
    // Acts in seconds that divide by 45, so it relies on being called once a second.
    if (Event::onlyWished || unixTime() % kPause || !Calendar::now(world, kSeason)) return;
    for (const auto& p : world.players) {
        // Whoever has reached the daily limit draws no more thieves.
        if (!p->session || !p->isThere || !p->map || p->map->isCopy || days(*p).hunted >= kMostHunted) continue;
        if (p->map->id < kFirstLand || p->map->id > kLastLand) continue;
        Map& land = *p->map;
        // Living thieves are counted for the whole map, so heroes who hunt on the same land share
        // the limit of four.
        const auto alive =
            std::ranges::count_if(land.beasts, [](const Beast& b) { return b.row->typeid_ == kThief && !b.isDead(); });
        const Tile at{p->tile.x + world.random(-kFar, kFar), p->tile.y + world.random(-kFar, kFar)};
        // The tile must lie more than 2 away and be reachable on foot. A poor draw is not
        // repeated; the next chance comes with the next pause. The path is searched last, after
        // the cheaper tests.
        if (alive < kMost && distance(at, p->tile) > 2 &&
            !pathOf(land.way.findPath(p->tile.x, p->tile.y, at.x, at.y)).empty())
            world.place(land, kThief, at);
    }
}
void everySecond(World& world) {
    constexpr int kMinute = 60, kFirst = 3, kGiftPause = 600, kBoxes = 10;  // a day
    for (const auto& place : world.instances)
        if (place->plan().name == "fireworks" && place->secondsUsed() % kMinute == kFirst)
            for (Player* p : place->players()) {
                p->send(m_jieri_xqyh_refresh_toc{});
                // The counter runs on past the limit; later shows are seen without a box.
                if (days(*p).shows++ < kBoxes) world.give(*p, kRocketBox, 1, true);
            }
    // Must stand before the return below, which would otherwise limit it to one second in 600. It
    // makes its own checks.
    roam(world);
    if (Event::onlyWished || unixTime() % kGiftPause || !Calendar::now(world, kSeason)) return;
    // Gifts go to heroes in the city with room in the bag; a full bag misses this round.
    for (const auto& p : world.players)
        if (p->session && p->isThere && p->map->id == kCity && p->account->freeCell())
            world.give(*p, kPrayerGifts[size_t(world.random(0, int(kPrayerGifts.size()) - 1))], 1, true);
}

void fights(World& world, Requests& requests) {
    requests.on<m_jieri_dkwm_info_tos>([](Player& p, const auto&) {
        p.send(m_jieri_dkwm_info_toc{{kTicket, kBomb, 22700101, 20000702}, Dungeons::left(p, kGiantMap) <= 0});
    });
    requests.on<m_jieri_tylx_info_tos>([&world](Player& p, const auto&) {
        const auto run = Calendar::now(world, kSeason);
        p.send(m_jieri_tylx_info_toc{{kTicket, kBomb, 601011, 20500101}, kThievesMap, run.start(), run.end()});
    });
    requests.on<m_jieri_tylx_boom_tos>(
        [&world](Player& p, const auto& m) { p.send(m_jieri_tylx_boom_toc{bomb(world, p, m.monster_id)}); });
    requests.on<m_jieri_xqyh_info_tos>([&world](Player& p, const auto&) {
        const auto run = Calendar::now(world, kSeason);
        p.send(m_jieri_xqyh_info_toc{{kRocketBox, kRocket}, run.start(), run.end()});
    });
    requests.on<m_jieri_xqyh_enter_tos>([&world](Player& p, const auto&) {
        const std::string why = seeFires(world, p);
        // The refusal text doubles as the error flag: an empty one becomes 0, meaning that he is
        // in.
        p.send(m_jieri_xqyh_enter_toc{!why.empty(), why});
    });
    requests.on<m_jieri_bhxq_info_tos>([](Player& p, const auto&) {
        p.send(m_jieri_bhxq_info_toc{"咸阳郊野、灯兽巢穴（找节日使者）",
                                     "灯兽偷走了花灯。将它们击退，有机会夺回餐券与爆竹炸弹。", days(p).hunted,
                                     kMostHunted});
    });
    requests.on<m_jieri_bhxq_enter_tos>([&world](Player& p, const auto&) {
        const std::string why = Calendar::now(world, kSeason) ? openLair(world, p) : "活动已结束";
        p.send(m_jieri_bhxq_enter_toc{!why.empty(), why});
    });
    world.onKill.push_back([](Player& p, int typeId) {
        // Counts by the type of beast, so thieves killed in the lair use up the daily number as
        // well as those that roam.
        if (typeId == kThief && p.account && days(p).hunted < kMostHunted) ++days(p).hunted;
    });
    world.onUse.push_back([](Player& p, const itemVORow& item, int) {
        // False leaves other items to whoever else handles them.
        if (item.typeid_ != kRocket || !p.map) return false;
        p.map->tell(m_jieri_xqyh_refresh_toc{});  // over everybody there
        return true;
    });
    Event::everySecond().push_back(everySecond);
}

}  // namespace

FAMILY(fair) {
    // Brings the record up to date with the day, so the letter for a finished fair does not wait
    // until he opens a page.
    world.onDay.push_back([&world](Player& p) { ownOf(world, p); });
    // Static because the handlers are called long after this function has returned. It is set
    // further down by Campaign::start, before requests can use it.
    static Campaign* fair;
    const auto tellList = [&world](Player& p) {
        const auto run = Calendar::now(world, kSeason);
        const auto ready = fair->getReady(p);
        const Own& own = ownOf(world, p);
        m_jieri_desc_toc reply;
        for (const Text& page : kPages) {
            // Without a fair the list stays empty but is still sent.
            if (!run) break;
            bool waits = std::ranges::count(ready, page.id) > 0;
            // Prayers and the feast are not campaign pages, so their waiting rewards are worked
            // out here from his own record.
            if (page.id == Prayer) waits = !own.hasPrize && own.prayers >= kTarget;
            if (page.id == Feast)
                for (int id = 1; id <= kMostGods; ++id) waits |= achievement(own, id).state == 1;
            // end_time is moved to the start of the last day: an end of 259199 becomes 259199 + 1
            // - 86400 = 172800.
            reply.jieri_list.push_back({.id = page.id,
                                        .sort = int32_t(reply.jieri_list.size()),
                                        .name = page.name,
                                        .desc = page.rules,
                                        .start_time = run.start(),
                                        .end_time = run.end() + 1 - kDay,
                                        .is_reward = waits});
        }
        p.send(reply);
    };
    const auto tell = [](Player& p, const Campaign::Answer& a) {
        // Returns a copy, since the list it searches is gone when the lambda ends. The id must
        // come from the same list, as the result of the search is used directly.
        const auto rewardsOf = [&p](int type, int id) {
            const auto goals = type == Login ? loginGoals(p) : rechargeGoals(p);
            return std::ranges::find(goals, id, &Campaign::Goal::id)->rewards;
        };
        if (a.type == Login) {
            m_jieri_denglu_info_toc reply{.days = int32_t(a.total)};
            for (const auto& goal : a.goals) {
                p_jieri_login row{.days = goal.id, .state = goal.status};
                for (const Reward& r : rewardsOf(Login, goal.id)) row.items.push_back({r.id, r.count});
                reply.list.push_back(std::move(row));
            }
            return p.send(reply);
        }
        m_jieri_recharge_toc reply{.pay_total = a.total};
        for (const auto& goal : a.goals) {
            // Held in a variable because the search below returns an iterator into it.
            const auto goals = rechargeGoals(p);
            p_jieri_tier row{.id = goal.id, .state = goal.status};
            row.need_gold = std::ranges::find(goals, goal.id, &Campaign::Goal::id)->target;
            for (const Reward& r : rewardsOf(Recharge, goal.id)) row.items.push_back({r.id, r.count, r.isBound()});
            reply.list.push_back(std::move(row));
        }
        p.send(reply);
    };
    // The campaign counts logins and recharges and calls back: tell sends a single page, while
    // tellReady sends the list again so that its reward marks are fresh.
    fair = &Campaign::start(
        world, {.season = kSeason,
                .icon = 2097,
                .pages = {{.type = Login, .counter = "login", .goals = loginGoals},
                          {.type = Recharge, .counter = "recharge", .goals = rechargeGoals, .late = "充值返利"}},
                .tell = tell,
                .tellReady = [tellList](Player& p, const auto&) { tellList(p); }});
    requests.on<m_jieri_desc_tos>([tellList](Player& p, const auto&) { tellList(p); });
    requests.on<m_jieri_denglu_info_tos>([](Player& p, const auto&) { fair->ask(p, Login); });
    // The days sent by the client serve as the goal's id.
    requests.on<m_jieri_denglu_fetch_tos>(
        [](Player& p, const auto& m) { p.send(m_jieri_denglu_fetch_toc{fair->claim(p, Login, m.days)}); });
    requests.on<m_jieri_recharge_tos>([](Player& p, const auto&) { fair->ask(p, Recharge); });
    requests.on<m_jieri_recharge_fetch_tos>(
        [](Player& p, const auto& m) { p.send(m_jieri_recharge_fetch_toc{fair->claim(p, Recharge, m.type)}); });

    requests.on<m_jieri_qifu_info_tos>([&world](Player& p, const auto&) {
        const Own& own = ownOf(world, p);
        p.send(m_jieri_qifu_info_toc{own.hasPrize, own.prayers, kTarget, kPrayerGifts, kPrize, kOnce, kTenTimes});
    });
    requests.on<m_jieri_qifu_tos>([&world](Player& p, const auto& m) {
        const int why = pray(world, p, m.type);
        // Read after pray, so the reply shows the new count and prize state, also after a refusal.
        const Own& own = ownOf(world, p);
        p.send(m_jieri_qifu_toc{why, own.hasPrize, own.prayers, kTarget});
    });
    requests.on<m_jieri_qxjf_info_tos>([](Player& p, const auto&) { p.send(m_jieri_qxjf_info_toc{kPrayerGifts}); });

    requests.on<m_jieri_jidc_info_tos>([&world](Player& p, const auto&) { tellFeast(world, p); });
    requests.on<m_jieri_jidc_pinchang_tos>([&world](Player& p, const auto& m) {
        // On success taste has already sent the dishes; this answers refusals alone.
        if (const int why = taste(world, p, m.num)) p.send(m_jieri_jidc_pinchang_toc{.err_code = why});
    });
    requests.on<m_jieri_jidc_chengjiu_fetch_tos>([&world](Player& p, const auto& m) {
        p.send(m_jieri_jidc_chengjiu_fetch_toc{takeAchievement(world, p, m.id), m.id});
    });
    requests.on<m_jieri_jidc_chengjiu_buy_tos>(
        [&world](Player& p, const auto&) { p.send(m_jieri_jidc_chengjiu_buy_toc{buyAchievement(world, p)}); });
    fights(world, requests);
}
COMMAND(dishes) {  // dishes COUNT: so many he has tasted today
    // Replaces today's dishes with the first COUNT and grants no achievement itself. With 8 the
    // next tasting finds them complete and counts it, unless he has earned one today.
    days(p).dishes.clear();
    for (int i = 1; i <= int(words.number(0, kDishes)); ++i) days(p).dishes.push_back(i);
    tellFeast(world, p);
}
// Leaves hasPrize as it is, so a prize already fetched cannot be fetched again in this run.
COMMAND(prayers) { ownOf(world, p).prayers = int(words.number(0, kTarget)); }
