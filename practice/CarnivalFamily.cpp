// The carnival: packages that bring twice their gold, tiers of the day, and a few goods for less.
#include <algorithm>
#include <set>

#include "practice/Campaign.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/carnival.h"

namespace {

// Recharge and Consume double as the page types handed to Campaign below. Gold and LimitBuy are no
// campaign pages; this code keeps their state in doubled and bought.
enum Type { Gold = 1, Recharge, Consume, LimitBuy };
constexpr int64_t kDoubles[] = {600, 3000, 9800};
const KeptToday<std::set<int64_t>> doubled{"carnivalDoubles"};

struct Offer {
    int typeId;
    int64_t price;
    // Counted in units, not in purchases, because buy adds num to what the player already has.
    int most;
};
constexpr Offer kOffers[] = {{22700101, 600, 10}, {23500111, 40, 20}, {20000631, 30, 20},
                             {20000702, 20, 30},  {21000117, 500, 2}, {20000402, 300, 3}};
const KeptToday<std::map<int, int>> bought{"carnivalGoods"};

// Both pages share these goals. Ids must stay unique, since listOf finds a goal again by its id.
std::vector<Campaign::Goal> tiers(Player&) {
    return {{1, 3000, {{22700101, 5}, {21000212, 3}}},
            {2, 9800, {{22700101, 15}, {23500111, 10}, {21000212, 5}}},
            {3, 32800, {{22700101, 40}, {23500111, 30}, {20000401, 5}}},
            {4, 64800, {{22700101, 80}, {23500111, 60}, {20000401, 12}}}};
}

template <class Tier>
std::vector<Tier> listOf(Player& p, const Campaign::Answer& now) {
    std::vector<Tier> list;
    const auto goals = tiers(p);
    for (const auto& state : now.goals) {
        // Dereferenced without a test for the end: each state id in the answer must be one that
        // tiers returns.
        const auto& goal = *std::ranges::find(goals, state.id, &Campaign::Goal::id);
        list.push_back({goal.id, goal.target, state.status});
        for (const Reward& r : goal.rewards) list.back().items.push_back({r.id, r.count, r.isBound()});
    }
    return list;
}
void tell(Player& p, const Campaign::Answer& now) {
    // Whatever is not Recharge goes out as Consume, which holds as long as only these two pages
    // are registered. A third page needs its own branch here.
    if (now.type == Recharge) p.send(m_wonderful_recharge_info_toc{now.total, listOf<p_wonderful_recharge>(p, now)});
    else p.send(m_wonderful_consume_info_toc{now.total, listOf<p_wonderful_consume>(p, now)});
}

void tellDoubles(Player& p) {
    m_wonderful_double_info_toc info;
    for (const int64_t gold : kDoubles) info.list.push_back({gold, 1, doubled(p).contains(gold)});
    p.send(info);
}
void tellGoods(Player& p) {
    m_wonderful_sell_info_toc info;
    for (const Offer& offer : kOffers)
        info.list.push_back({offer.typeId, offer.price, offer.most, bought(p)[offer.typeId], true});
    p.send(info);
}

// Subtracting what was bought from the limit, instead of adding num to it, keeps a huge num from
// overflowing. With 8 of 10 taken, 2 are left, so num 3 is refused and num 2 costs 600 * 2 = 1200.
int buy(World& world, Player& p, int typeId, int num) {
    const auto* offer = std::ranges::find(kOffers, typeId, &Offer::typeId);
    if (offer == std::end(kOffers) || num < 1 || num > offer->most - bought(p)[typeId]) return Refusal::Failed;
    // A code other than 0 from pay ends the purchase before anything is counted or given.
    if (const int missing = world.pay(p, Money::Gold, offer->price * num)) return missing;
    bought(p)[typeId] += num;
    world.give(p, typeId, num, true);
    return 0;
}

}  // namespace

FAMILY(carnival) {
    Campaign& carnival = Campaign::start(
        world,
        {.season = "carnival",
         .icon = 2090,
         .pages = {{.type = Recharge, .counter = "recharge", .goals = tiers, .daily = true},
                   {.type = Consume, .counter = "spend", .goals = tiers, .daily = true}},
         .tell = tell,
         .tellReady = [](Player& p, const std::vector<int32_t>& types) { p.send(m_wonderful_show_n_toc{types}); }});
    requests.on<m_wonderful_activity_info_tos>([&](Player& p, const auto&) {
        // Only start and end are used from this answer. The four activities run on the same dates,
        // so one page can speak for them.
        const auto now = carnival.answer(p, Recharge);
        const auto activity = [&](int type, const char* rules) {
            return p_wonderful_activity{type, carnival.isOn(), now.start, now.end, rules};
        };
        p.send(m_wonderful_activity_info_toc{
            {activity(Gold, "（1）带有双倍标记的元宝礼包，每天首次购买可得双倍元宝。"),
             activity(Recharge, "（1）当天累计充值达到目标，即可领取奖励。<br/>（2）零点重新计算，请及时领取。"),
             activity(Consume, "（1）当天累计消费元宝达到目标，即可领取奖励。<br/>（2）零点重新计算，请及时领取。"),
             activity(LimitBuy, "（1）特价商品每天限量购买，零点补货。")}});
    });
    requests.on<m_wonderful_double_info_tos>([](Player& p, const auto&) { tellDoubles(p); });
    requests.on<m_wonderful_recharge_info_tos>([&](Player& p, const auto&) { carnival.ask(p, Recharge); });
    requests.on<m_wonderful_consume_info_tos>([&](Player& p, const auto&) { carnival.ask(p, Consume); });
    requests.on<m_wonderful_recharge_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_wonderful_recharge_fetch_toc{.error_code = carnival.claim(p, Recharge, m.id), .id = m.id});
    });
    requests.on<m_wonderful_consume_fetch_tos>([&](Player& p, const auto& m) {
        p.send(m_wonderful_consume_fetch_toc{.error_code = carnival.claim(p, Consume, m.id), .id = m.id});
    });
    requests.on<m_wonderful_sell_info_tos>([](Player& p, const auto&) { tellGoods(p); });
    requests.on<m_wonderful_sell_buy_tos>([&](Player& p, const auto& m) {
        // The season is tested here because buy knows nothing of it; out of season the request is
        // refused before any gold is touched.
        const int why = carnival.isOn() ? buy(world, p, m.type_id, m.num) : Refusal::Failed;
        p.send(m_wonderful_sell_buy_toc{.err_code = why, .type_id = m.type_id, .num = m.num});
    });
    // Only a payment of exactly 600, 3000 or 9800 counts. The first 3000 of the day brings another
    // 3000, and a second one finds its amount already in the set and brings nothing. The season is
    // tested before the insert, so a payment outside the carnival does not use up the doubling.
    world.onCount.push_back([&](Player& p, const std::string& what, int64_t gold) {
        if (what != "recharge" || !carnival.isOn() || !std::ranges::count(kDoubles, gold)) return;
        if (!doubled(p).insert(gold).second) return;
        world.gain(p, Money::Gold, gold);
        tellDoubles(p);
    });
}
