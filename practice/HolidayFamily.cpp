// Holidays on days of their own: gifts, ladders, red packets, two wheels and a shop that changes its goods.
#include <algorithm>

#include "gameconfig/jieri_all2.h"
#include "gameconfig/jieri_choujiang.h"
#include "gameconfig/jieri_danri.h"
#include "gameconfig/jieri_danri_consume.h"
#include "gameconfig/jieri_denglu.h"
#include "gameconfig/jieri_turn.h"
#include "gameconfig/jieri_xunbao.h"
#include "gameconfig/shop2.h"
#include "practice/Campaign.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/Scores.h"
#include "practice/Shops.h"
#include "practice/World.h"
#include "proto/jieri.h"
#include "proto/shop.h"

namespace {

constexpr const char* kSeason = "festival";
// Login, Recharge, Hunts and Spending are pages of the campaign. Wheel and RedPacket have no
// goals; the handlers for info and fetch pick them out first.
enum Type { Login = 1, Wheel = 3, Recharge = 6, RedPacket = 7, Hunts = 15, Spending = 96 };
using Goals = std::vector<Campaign::Goal>;

// A type without a table here gives an empty list. Login rows become goal 1 with a target of 1,
// which is why the fetch handler claims 1 there, whatever number was sent.
Goals goalsOf(int type) {
    Goals goals;
    if (type == Login)
        for (const auto& row : gameconfig::jieri_denglu.rows()) goals.push_back({1, 1, {{row.reward_id, 1}}});
    if (type == Recharge)
        for (const auto* row : gameconfig::jieri_danri2[Recharge])
            goals.push_back({row->activity, row->gold, row->reward});
    if (type == Hunts)
        for (const auto& row : gameconfig::jieri_xunbao.rows())
            goals.push_back({row.activity, row.find_num, {{row.reward_id, 1}}});
    if (type == Spending)
        for (const auto& row : gameconfig::jieri_danri_consume.rows())
            goals.push_back({row.activity, row.gold, {{row.reward_id, 1}}});
    return goals;
}
/// Ladders list their states by the number of each goal, with holes.
m_festival_info_toc describe(const Campaign::Answer& a) {
    m_festival_info_toc reply{.type = a.type, .pay_total = a.total};
    for (const auto& goal : a.goals) {
        reply.ids.push_back(goal.id);
        // The list grows to the goal's number and the last place is filled: goals 1 and 3 give
        // three places, the second left at its default. The goals must therefore come with rising
        // numbers.
        if (a.type == Recharge || a.type == Spending)
            reply.status.resize(std::max(reply.status.size(), size_t(goal.id)));
        else reply.status.push_back({});
        reply.status.back() = goal.status;
    }
    return reply;
}

// --- the wheel ---

struct Spins {
    // The holiday to which the count belongs; 0 when none was on.
    int64_t run = 0;
    int used = 0, drawn = 0;  // a cell that is still to be paid
};
const Kept<Spins> spins{"holidaySpins"};
const Kept<std::vector<p_festival_win>> wins{"holidayWins"};

// The cell is cleared before it is paid, so a second call cannot pay it again. A cell without gold
// adds no line to the list of wins, which is shared by the world.
void paySpin(World& world, Player& p) {
    const auto* row = gameconfig::jieri_choujiang[std::exchange(spins(p).drawn, 0)];
    if (!row || !row->gold_count) return;
    world.gain(p, Money::Gold, row->gold_count);
    wins(world).push_back({unixTime(), p.name, row->gold_count});
}
Spins& spinsOf(World& world, Player& p) {
    Spins& own = spins(p);
    const int64_t run = Calendar::now(world, kSeason).first;
    // Another holiday, or none, resets the count. The open cell is paid first, because the new
    // record would wipe it out.
    if (own.run != run) {
        paySpin(world, p);  // the holiday ended before the wheel stood still
        own = {.run = run};
    }
    return own;
}
int spinsLeft(World& world, Player& p) {
    constexpr int kForAStart = 3, kGold = 1000;
    const Spins& own = spinsOf(world, p);
    // With 2500 recharged in this holiday and one spin used it gives 3 + 2 - 1 = 4. Outside a
    // holiday it is 0.
    return own.run ? kForAStart + int(world.counted(p, "recharge", own.run) / kGold) - own.used : 0;
}
int spin(World& world, Player& p) {
    if (spinsLeft(world, p) <= 0) return Refusal::NoEntriesLeft;
    // It has to come before the draw, which overwrites the cell.
    paySpin(world, p);  // a line was cut before he took the last one
    Spins& own = spinsOf(world, p);
    ++own.used;
    int all = 0;
    for (const auto& row : gameconfig::jieri_choujiang.rows()) all += row.quan;
    // With weights 5, 3 and 2 the dice run from 1 to 10; a 7 falls to 2 after the first and to -1
    // after the second, which wins. The lower bound of 1 keeps the range valid when no weights are
    // there.
    int dice = world.random(1, std::max(1, all));
    for (const auto& row : gameconfig::jieri_choujiang.rows())
        if ((dice -= row.quan) <= 0) {
            // The cell is noted but not paid: the gold follows when the client reports that the
            // wheel stands still, asks for the page or spins again.
            own.drawn = row.reward_id;
            p.send(m_festival_lottery_toc{spinsLeft(world, p), row.reward_id, row.gold_count > 0});
            break;
        }
    return 0;
}

// --- red packets ---

struct Packets {
    // The sum counts for the holiday in `run` and starts at 0 with a new one.
    int64_t run = 0, all = 0;
};
const Kept<Packets> packets{"holidayPackets"};
// Its gold doubles as the mark that today's packet was opened; that works because a packet holds
// at least 18.
const KeptToday<int64_t> packetOfToday{"holidayPacket"};

void tellPacket(World& world, Player& p) {
    const int64_t run = Calendar::now(world, kSeason).first;
    if (packets(p).run != run) packets(p) = {.run = run};
    // The last value says whether one can be opened now: a holiday is on and today's is still
    // closed.
    p.send(m_festival_hongbao_toc{packetOfToday(p), packets(p).all, run && !packetOfToday(p)});
}
int takePacket(World& world, Player& p) {
    if (!Calendar::now(world, kSeason) || packetOfToday(p)) return Refusal::NothingToFetch;
    const int gold = world.random(18, 188);
    packetOfToday(p) = gold;
    packets(p).all += gold;
    world.gain(p, Money::Gold, gold);
    return 0;
}

/// Others open theirs, too.
m_festival_hongbao_rank_toc packetRanks(World& world, int page, int places) {
    constexpr const char* kOthers[] = {"独孤残雪", "听雨轩主", "墨染青衣", "楚长歌", "沈惊鸿", "书香门第"};
    const auto run = Calendar::now(world, kSeason);
    std::vector<p_festival_packet> all;
    for (int64_t i = 0; run && i < std::ssize(kOthers); ++i) {
        int64_t gold = 0;
        // Computed from day and place, so the same sums come out at each call and nothing is
        // stored. Each day adds 18 to 188, as a real packet does: for day 10 the first gets 18 +
        // 370 % 171 = 46, the second 18 + 423 % 171 = 99.
        for (int64_t day = run.first; day <= today(); ++day) gold += 18 + (day * 37 + i * 53) % 171;
        all.push_back({0, kOthers[i], gold});
    }
    // A sum from an earlier holiday is passed over by its run, even if its owner has not been
    // reset yet.
    for (Account* hero : run ? world.accounts.heroes() : std::vector<Account*>())
        if (const Packets& own = packets(*hero); own.run == run.first && own.all)
            all.push_back({hero->role.base.role_id, hero->role.attr.role_name, own.all});
    std::ranges::stable_sort(all, std::greater(), &p_festival_packet::gold);
    // Places are held within the list, so a page past the end comes out empty instead of reading
    // beyond it.
    const auto at = [&](int64_t place) { return all.begin() + std::clamp<int64_t>(place, 0, std::ssize(all)); };
    // Pages count from 1: page 3 with 10 places starts at index 20. Any page below 1 shows the
    // first.
    const int64_t count = std::clamp(places, 1, 100), first = count * std::max(0, page - 1);
    return {{at(first), at(first + count)}};
}

// --- what a payment brings besides, on the pages that only tell of it ---

void payBack(World& world, Player& p, int64_t gold) {
    constexpr int kTreasure = 2000351, kOneIn = 5, kInAll = 2;
    const auto run = Calendar::now(world, kSeason);
    if (!run) return;
    world.gain(p, Money::BoundGold, Feasts::rebateOf(gold));
    if (world.random(1, kOneIn) == 1) world.give(p, kTreasure, 1, true);
    // This sum already contains the payment, so all - gold is what stood before. With a goal of
    // 1000, 800 before and 500 now, 1300 reaches it and 800 did not: one letter. The next payment
    // starts above 1000 and brings none; a large one may pass several goals and bring a letter for
    // each.
    const int64_t all = world.counted(p, "recharge", run.first);
    for (const auto* row : gameconfig::jieri_danri2[kInAll])
        if (all >= row->gold && all - gold < row->gold)
            writeLetter(world, p.name, "节日累计充值",
                        "节日期间您已累计充值" + std::to_string(row->gold) + "元宝，好礼随信送上，请查收。",
                        row->reward);
}

// --- the turntable with its pool ---

constexpr int kShareOfPool = 10, kPrice = 20, kEssence = 7;
// One pool for the whole world, which starts with 50000. `won` and `winner` keep the last share
// that was taken.
struct Pool {
    int64_t gold = 50000, won = 0;
    std::string winner;
    std::vector<p_festival_prize> logs;  // the last one first
};
const Kept<Pool> pools{"holidayPool"};
const Kept<std::vector<int>> prizes{"holidayPrizes"};  // drawn, still to be taken

// It only picks a cell by weight and pays nothing; win() settles what lies there. An empty table
// gives cell 1.
int draw(World& world) {
    int64_t all = 0;
    for (const auto& row : gameconfig::jieri_turn.rows()) all += row.weight;
    int64_t dice = world.random(1, int(std::max<int64_t>(1, all)));
    for (const auto& row : gameconfig::jieri_turn.rows())
        if ((dice -= row.weight) <= 0) return row.id;
    return 1;
}
/// What lies in that cell is somebody's; everybody reads of it. The gold of the pool, if it was that.
int64_t win(World& world, const std::string& who, int cell) {
    constexpr size_t kKept = 300;
    Pool& pool = pools(world);
    const Reward prize = gameconfig::jieri_turn[cell]->reward.front();
    // A tenth is taken: of 50000 the winner gets 5000 and 45000 stay. In other cells, or with less
    // than 10 in the pool, it is 0, and the caller gives the reward from the table.
    const int64_t gold = cell == kShareOfPool ? pool.gold / 10 : 0;
    if (gold) pool.gold -= gold, pool.won = gold, pool.winner = who;
    pool.logs.insert(pool.logs.begin(), {who, prize.id, int32_t(gold ? gold : prize.count)});
    // One line was added, so dropping one is enough to stay at 300.
    if (pool.logs.size() > kKept) pool.logs.pop_back();
    return gold;
}
void tellPool(World& world, Player& p) {
    const Pool& pool = pools(world);
    // The first number is 2 while drawn prizes wait to be taken, otherwise 1.
    p.send(m_festival_turn_info_toc{prizes(p).empty() ? 1 : 2, pool.gold, pool.winner, pool.won, pool.logs});
}
void turn(World& world, Player& p, int times) {
    const auto refuse = [&](const char* why) { p.send(m_festival_turn_do_toc{.reason = why}); };
    if (!Calendar::now(world, kSeason)) return refuse("活动已结束");
    if (times != 1 && times != 10) return refuse("抽奖次数有误");
    // Paying comes after the other checks, because it takes the gold; anything but 0 means that he
    // could not pay.
    if (world.pay(p, Money::Gold, kPrice * times)) return refuse("元宝不足");
    m_festival_turn_do_toc reply{.succ = true};
    for (int i = 0; i < times; ++i) reply.result.push_back(draw(world));
    // The cells are kept until he takes them, so a lost connection costs him nothing. Prizes still
    // waiting from before stay in front.
    auto& waiting = prizes(p);
    waiting.insert(waiting.end(), reply.result.begin(), reply.result.end());
    // Half the price feeds the pool: ten turns cost 200 and add 100.
    pools(world).gold += kPrice * times / 2;
    gainScore(p, kEssence, times);
    p.send(reply);
}
void payPrizes(World& world, Player& p) {
    // The list is emptied before the first prize is paid, so none is paid twice. Cells are settled
    // in order: two shares in a row from 50000 give 5000 and then 4500.
    for (const int cell : std::exchange(prizes(p), {}))
        if (const int64_t gold = win(world, p.name, cell)) world.gain(p, Money::Gold, gold);
        else world.give(p, gameconfig::jieri_turn[cell]->reward);
}
void takePrizes(World& world, Player& p) {
    payPrizes(world, p);
    p.send(m_festival_turn_reward_toc{});
    // Told after the payment, which may have changed the pool and has emptied his list.
    tellPool(world, p);
}
/// Others turn it, too.
void goOn(World& world) {
    constexpr const char* kOthers[] = {"墨染青衣", "听雨轩主", "独孤残雪", "楚长歌", "沈惊鸿"};
    pools(world).gold += world.random(0, 20);
    // About once in 30 calls one of them wins. The gold goes to nobody, but a share does leave the
    // pool and the line appears in the log.
    if (world.random(1, 30) == 1) win(world, kOthers[world.random(0, int(std::size(kOthers)) - 1)], draw(world));
}

// --- the shop ---

constexpr int kShop = 7001, kGoods = 6, kLasts = 600, kOthersPrice = 50;
// Each hero has a batch of his own; an end of 0 makes the first visit fill it.
struct Batch {
    int64_t end = 0;
    std::vector<int> goods;
    int soldOut = 0;  // others were faster
};
const Kept<Batch> batches{"holidayShop"};

void renew(World& world, Player& p) {
    Batch& batch = batches(p) = {.end = unixTime() + kLasts};
    std::vector<int> all;
    for (const auto* row : gameconfig::shopIds[kShop])  // what he had once, in whichever holiday, makes room
        if (!row->restrictNum || Shops::purchases(p, row->goodsId).inAll < row->restrictNum)
            all.push_back(row->goodsId);
    // A drawn item leaves the list, so none comes twice; with fewer than six left to offer the
    // batch is smaller.
    while (!all.empty() && batch.goods.size() < kGoods) {
        const auto it = all.begin() + world.random(0, int(all.size()) - 1);
        // The last drawn item with a saleNum ends up as the one sold out, since later ones
        // overwrite earlier ones.
        if (gameconfig::shop3[*it]->saleNum) batch.soldOut = *it;
        batch.goods.push_back(*it);
        all.erase(it);
    }
}
void tellShop(World& world, Player& p) {
    // A batch is renewed when he looks after its time has run out, not by a clock.
    if (batches(p).end <= unixTime()) renew(world, p);
    const Batch& batch = batches(p);
    p.send(m_shop_jieri_shenmi_toc{.countdown = int32_t(batch.end - unixTime())});
    m_shop_items_toc items{.shop_id = kShop};
    for (const int id : batch.goods) {
        const auto& row = *gameconfig::shop3[id];
        const auto [today, inAll] = Shops::purchases(p, id);
        items.sale_list.push_back(id);
        // The one sold out shows 0 whatever he bought, in step with the check in Shops::offers
        // that refuses it.
        items.amount_list.push_back(id == batch.soldOut ? 0 : std::max(0, row.saleNum - today));
        items.today_bought_list.push_back(today);
        items.total_bought_list.push_back(inAll);
    }
    p.send(items);
}

// Outside the holiday the list is empty, which takes the entries away when the season ends.
m_festival_list_toc festivals(World& world) {
    m_festival_list_toc reply;
    if (const auto run = Calendar::now(world, kSeason))
        for (const auto& row : gameconfig::jieri_all2.rows()) reply.details.push_back({row.id, run.start(), run.end()});
    return reply;
}

void wheels(World& world, Requests& requests) {
    requests.on<m_festival_log_tos>([&](Player& p, const auto&) { p.send(m_festival_log_toc{wins(world)}); });
    requests.on<m_festival_turn_info_tos>([&](Player& p, const auto&) { tellPool(world, p); });
    requests.on<m_festival_turn_do_tos>([&](Player& p, const auto& m) { turn(world, p, m.num); });
    requests.on<m_festival_turn_reward_tos>([&](Player& p, const auto&) {
        // With nothing waiting the request gets no answer.
        if (!prizes(p).empty()) takePrizes(world, p);
    });
}

}  // namespace

FAMILY(holiday) {
    // The goals are a function, so the tables are read when they are asked for.
    const auto page = [](int type, const char* counter, const char* late = nullptr) {
        return Campaign::Page{.type = type,
                              .counter = counter,
                              .goals = [type](Player&) { return goalsOf(type); },
                              .daily = true,
                              .late = late};
    };
    constexpr int kDots = 2;
    // The client reads the answers by position, so the order of this list must stay. The campaign
    // knows nothing of wheel and packet; they are ready when spins are left or today's packet is
    // closed.
    const auto tellWaiting = [&world](Player& p, int type, const std::vector<int32_t>& ready) {
        m_festival_request_isreward_toc reply{.type = type};
        for (const int page : {Login, Recharge, Wheel, RedPacket, Hunts, Spending})
            reply.reward1367.push_back(std::ranges::count(ready, page) || (page == Wheel && spinsLeft(world, p) > 0) ||
                                       (page == RedPacket && Calendar::now(world, kSeason) && !packetOfToday(p)));
        p.send(reply);
    };
    Campaign& feast =
        Campaign::start(world, {.season = kSeason,
                                .pages = {page(Login, "login"), page(Recharge, "recharge", "累充有礼"),
                                          page(Hunts, "hunt"), page(Spending, "spend", "消费送礼")},
                                .tell = [](Player& p, const Campaign::Answer& a) { p.send(describe(a)); },
                                .tellReady = [=](Player& p, const auto& types) { tellWaiting(p, kDots, types); }});
    world.onEnter.push_back([&](Player& p) {
        if (!p.account) return;
        // Called for what it does besides: it pays a cell left from an ended holiday and resets
        // the count.
        spinsOf(world, p);
        payPrizes(world, p);  // a line was cut while the light ran: the turntable may be gone by now
    });
    requests.on<m_festival_list_tos>([&](Player& p, const auto&) { p.send(festivals(world)); });
    requests.on<m_festival_request_isreward_tos>(
        [&, tellWaiting](Player& p, const auto& m) { tellWaiting(p, m.type, feast.getReady(p)); });
    requests.on<m_festival_info_tos>([&](Player& p, const auto& m) {
        // Asking for the page means that the wheel is no longer turning, so an open cell is paid
        // before the answer.
        if (m.type == Wheel) return paySpin(world, p), p.send(m_festival_lottery_toc{.times = spinsLeft(world, p)});
        if (m.type == RedPacket) return tellPacket(world, p);
        feast.ask(p, m.type);
    });
    requests.on<m_festival_fetch_tos>([&](Player& p, const auto& m) {
        constexpr int kSpin = 1;
        int why = 0;
        // Number 1 starts the wheel; any other number says that it has stopped and pays the cell.
        if (m.type == Wheel && m.id == kSpin) why = spin(world, p);
        else if (m.type == Wheel) paySpin(world, p);
        else if (m.type == RedPacket) why = takePacket(world, p), tellPacket(world, p);
        else why = feast.claim(p, m.type, m.type == Login ? 1 : m.id);
        p.send(m_festival_fetch_toc{why, m.type});
    });
    requests.on<m_festival_hongbao_rank_tos>(
        [&](Player& p, const auto& m) { p.send(packetRanks(world, m.index, m.account)); });
    wheels(world, requests);
    world.onCount.push_back([&](Player& p, const std::string& what, int64_t gold) {
        if (what != "recharge") return;
        payBack(world, p, gold);
        // The payment may have earned further spins, so their number is sent again.
        if (feast.isOn()) p.send(m_festival_lottery_toc{.times = spinsLeft(world, p)});
    });
    requests.on<m_shop_jieri_shenmi_tos>([&](Player& p, const auto& m) {
        if (!feast.isOn()) return p.send(m_shop_jieri_shenmi_toc{.err_code = Refusal::Failed});
        // Type 1 buys a new batch before the time is up. The gold is taken first, and without it
        // the old batch stays; other types just show the goods.
        if (m.type == 1) {
            if (const int missing = world.pay(p, Money::Gold, kOthersPrice))
                return p.send(m_shop_jieri_shenmi_toc{.err_code = missing});
            renew(world, p);
        }
        tellShop(world, p);
    });
    // Checked against his own batch, so an id that he was not offered, or the one sold out, cannot
    // be bought.
    Shops::offers[kShop] = [&](Player& p, int id) {
        return feast.isOn() && std::ranges::count(batches(p).goods, id) && batches(p).soldOut != id;
    };
    Calendar::follow(kSeason, [](World& w, bool) { w.tell(festivals(w)); });
    Event::everySecond().push_back([](World& w) {
        if (Calendar::now(w, kSeason)) goOn(w);
    });
}
// Without a number the holiday is wished for, with 0 it is called off.
COMMAND(holiday) { Calendar::wish(world, kSeason, words.number(0, 1) != 0); }
