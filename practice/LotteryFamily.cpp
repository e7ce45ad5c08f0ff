// The lottery of all servers: a period of five minutes for one prize, and others who want it, too.
#include <algorithm>
#include <set>

#include "gameconfig/crossLottery.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Recharge.h"
#include "proto/lottery.h"

namespace {

constexpr int kIcon = 2089, kPeriod = 300, kSale = 270, kDraw = 10;  // seconds
constexpr int kShares = 60, kFirstNumber = 100001, kKept = 20;
constexpr const char* kHome = "练习一区";
enum Status { OnSale = 1, BeingDrawn, Drawn };

struct Share {
    int64_t role = 0;
    std::string server, name;
    int64_t time = 0;
    int64_t gold = 0;  // what it cost, for who gets it back
};
struct Period {
    int id = 0, item = 0, price = 0, status = OnSale;
    int64_t end = 0, draw = 0;
    std::vector<Share> shares;  // their numbers follow each other
    int won = 0;                // the winning one; 0: not drawn, or too few were sold
};
const Kept<std::vector<Period>> periods{"lottery"};  // the present one is the last

int64_t milliseconds(int64_t time) { return time * 1000 + time * 37 % 1000; }
void buy(Period& period, const Share& share, int count) {
    period.shares.insert(period.shares.end(), size_t(count), share);
}

void tell(World& world, const Player& p) {
    const Period& now = periods(world).back();
    m_cross_lottery_info_toc info{.id = now.id,
                                  .item_id = now.item,
                                  .item_price = now.price,
                                  .buy_amount = int(now.shares.size()),
                                  .need_amount = kShares,
                                  .remain_amount = kShares - int(now.shares.size()),
                                  .status = now.status,
                                  .end_time = now.end,
                                  .kj_time = now.draw};
    if (now.won && now.status == Drawn) {
        info.award_no = now.won;
        const Share& winner = now.shares[size_t(now.won - kFirstNumber)];
        info.award_server = winner.server, info.award_role_name = winner.name;
    }
    for (size_t i = 0; i < now.shares.size(); ++i) {
        const Share& share = now.shares[i];
        if (share.role != p.id) continue;
        info.my_no_list.push_back(kFirstNumber + int(i));
        if (!std::ranges::count(info.has_buy_gold, share.gold)) info.has_buy_gold.push_back(int(share.gold));
    }
    p.send(info);
}
void tellAll(World& world) {
    for (const auto& p : world.players)
        if (p->session && p->isThere) tell(world, *p);
}

p_lottery_period describe(const Period& period, int64_t role) {
    p_lottery_period told{.id = period.id,
                          .award_item = period.item,
                          .time = milliseconds(period.draw),
                          .total_sale_num = int(period.shares.size())};
    for (size_t i = 0; i < period.shares.size(); ++i)
        if (period.shares[i].role == role) told.my_no_list.push_back(kFirstNumber + int(i));
    if (!period.won || period.status != Drawn) return told;  // the wheel still turns
    const Share& winner = period.shares[size_t(period.won - kFirstNumber)];
    told.role_id = winner.role, told.server_name = winner.server, told.role_name = winner.name,
    told.award_no = period.won;
    told.buy_amount = int(std::ranges::count(period.shares, winner.name, &Share::name));
    told.ssc_no = std::to_string(period.draw / 600);
    return told;
}

Period open(World& world) {
    const auto& plan = gameconfig::crossLottery.rows().front();
    const auto prize = size_t(world.random(0, int(plan.goods.size()) - 1));
    const auto& all = periods(world);
    return {.id = all.empty() ? 1 : all.back().id + 1,
            .item = plan.goods[prize].id,
            .price = prize < plan.total.size() ? plan.total[prize] : 0,
            .end = unixTime() + kPeriod,
            .draw = unixTime() + kSale + kDraw};
}
Share stranger(World& world) {
    static constexpr const char *kNames[] = {"萧残雪", "楚长歌", "沈孤烟", "叶惊鸿", "凌破军"},
                                *kServers[] = {"练习二区", "江南一区"};
    const int i = world.random(0, 4);
    return {.role = -1 - i, .server = kServers[i % 2], .name = kNames[i], .time = unixTime()};
}

/// Two periods before anybody came: one was drawn, for the other too few shares were sold.
void addHistory(World& world) {
    for (const int sold : {kShares, 17}) {
        Period former = open(world);
        former.status = Drawn, former.draw = former.end = unixTime() - 60 * (kShares - sold + 9);
        while (int(former.shares.size()) < sold) buy(former, stranger(world), 1);
        if (sold == kShares) former.won = kFirstNumber + world.random(0, kShares - 1);
        periods(world).push_back(former);
    }
}

/// His money back, in gold.
void repay(World& world, const std::string& name, int64_t gold, const std::string& why) {
    constexpr int kHundred = 21000104;  // pieces of gold
    writeLetter(world, name, "跨服夺宝", why + "，您的抽奖券已换算为元宝返还。",
                {{.id = kHundred, .count = gold / 100}});
}

/// The winner gets the prize by letter; when too few were sold, everybody gets his money back in gold.
void conclude(World& world, Period& now) {
    const auto& goods = gameconfig::crossLottery.rows().front().goods;
    now.status = Drawn;
    if (int(now.shares.size()) >= kShares) {
        if (!now.won) now.won = kFirstNumber + world.random(0, kShares - 1);
        const Share& winner = now.shares[size_t(now.won - kFirstNumber)];
        if (winner.role > 0)
            writeLetter(world, winner.name, "跨服夺宝", "恭喜您成为本期幸运得主，宝物已随信送达。",
                        {*std::ranges::find(goods, now.item, &Reward::id)});
        return;
    }
    std::set<std::pair<std::string, int64_t>> paid;
    for (const Share& share : now.shares)
        if (share.role > 0) paid.emplace(share.name, share.gold);
    for (const auto& [name, gold] : paid) repay(world, name, gold, "本期售出分数未达标，取消开奖");
}

void everySecond(World& world) {
    auto& all = periods(world);
    if (all.empty()) addHistory(world);
    if (all.back().end <= unixTime()) {
        if (all.back().status != Drawn) conclude(world, all.back());  // the server slept meanwhile
        all.push_back(open(world));
        if (all.size() > kKept) all.erase(all.begin());
        return tellAll(world);
    }
    Period& now = all.back();
    const int64_t left = now.draw - kDraw - unixTime();  // to buy
    if (now.status == OnSale) {
        const int sold = int(now.shares.size());
        if (left <= 0 || sold >= kShares) {
            now.status = sold >= kShares ? BeingDrawn : OnSale;
            now.draw = unixTime() + kDraw;
            if (sold < kShares) conclude(world, now);
            return tellAll(world);
        }
        if (unixTime() % 5 || sold > kShares - 34) return;  // the largest share stays for a hero
        buy(now, stranger(world), world.random(1, 2));
        return tellAll(world);
    }
    if (now.status == BeingDrawn && now.draw <= unixTime()) conclude(world, now), tellAll(world);
}

int sharesFor(int64_t gold) { return gold == 600 ? 1 : gold == 3000 ? 5 : gold == 19800 ? 33 : 0; }

}  // namespace

FAMILY(lottery) {
    if (!Event::onlyWished) world.icons.insert(kIcon);
    Event::everySecond().push_back(everySecond);
    const auto may = [&world](const Player& p, int64_t gold) {
        const Period& now = periods(world).back();
        const bool isUsed = std::ranges::any_of(now.shares, [&](auto& s) { return s.role == p.id && s.gold == gold; });
        return now.status == OnSale && sharesFor(gold) && !isUsed &&
               kShares - int(now.shares.size()) >= sharesFor(gold);
    };
    crossOrders.may = may;
    crossOrders.paid = [&world, may](Player& p, int64_t gold) {
        if (!may(p, gold)) return repay(world, p.name, gold, "付款时本期抽奖券已停售");  // money takes its time
        buy(periods(world).back(), {p.id, kHome, p.name, unixTime(), gold}, sharesFor(gold));
        tellAll(world);
    };
    requests.on<m_cross_lottery_info_tos>([&world](Player& p, const auto&) {
        if (periods(world).empty()) everySecond(world);
        tell(world, p);
    });
    requests.on<m_cross_lottery_history_tos>([&world](Player& p, const auto&) {
        m_cross_lottery_history_toc reply;
        for (const Period& period : periods(world)) reply.history.push_back(describe(period, 0));
        p.send(reply);
    });
    requests.on<m_cross_lottery_my_history_tos>([&world](Player& p, const auto&) {
        m_cross_lottery_my_history_toc reply;
        for (const Period& period : periods(world))
            if (auto told = describe(period, p.id); !told.my_no_list.empty()) reply.list.push_back(std::move(told));
        p.send(reply);
    });
    requests.on<m_cross_lottery_history_ext_tos>([&world](Player& p, const m_cross_lottery_history_ext_tos& m) {
        m_cross_lottery_history_ext_toc reply;
        const auto& all = periods(world);
        const auto period = std::ranges::find(all, m.id, &Period::id);
        if (period == all.end()) return p.send(reply);
        for (const Share& share : period->shares) {
            const auto same = std::ranges::find_if(reply.history, [&](auto& b) {
                return b.role_name == share.name && b.time == milliseconds(share.time);
            });
            if (same != reply.history.end()) ++same->buy_amount;
            else reply.history.push_back({share.server, share.name, 1, milliseconds(share.time)});
        }
        p.send(reply);
    });
}

COMMAND(lottery) {  // others buy all that is left, and his first number wins
    Period& now = periods(world).back();
    if (now.status != OnSale) return words.refuse("本期已经结束");
    const auto own = std::ranges::find(now.shares, p.id, &Share::role);
    if (own != now.shares.end()) now.won = kFirstNumber + int(own - now.shares.begin());
    while (int(now.shares.size()) < kShares) buy(now, stranger(world), 1);
}
