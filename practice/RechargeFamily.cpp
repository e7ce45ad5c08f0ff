// Buying gold: packages, orders of a phone's publisher, and the page that he calls once he has the money.
#include "proto/recharge.h"

#include <algorithm>

#include "practice/Pages.h"
#include "practice/Recharge.h"
#include "practice/Refusals.h"
#include "practice/World.h"

namespace {

// Sells gold in two ways: a package is brought at once, while an order waits in `orders` until the
// page "/paid" is called with its number and proof. Both pass mayOrder first and end in bring,
// which either recharges or hands the gold to the game of all servers. If the buyer is away when
// the money comes, the order is only marked as paid, and his next entry brings it.
constexpr int kGoldForTenth = 10, kChest = 21001800;
// Bits, so that a package can name several sellers at once; All is 1 + 2 + 4.
enum Seller { Android = 1, AppStore = 2, OtherStore = 4, All = 7 };
/// The App Store knows no larger sums than 648 元.
const std::vector<p_gold_goods> kPackages = {{1001, 180, kChest, All},
                                             {1002, 60, 21000600, All},
                                             {1003, 300, 21003000, All},
                                             {1004, 980, 21009800, All},
                                             {1005, 1280, 21012800, All},
                                             {1006, 1980, 21019800, All},
                                             {1007, 3280, 21032800, All},
                                             {1008, 6480, 21064800, All},
                                             {1009, 10000, 21100000, Android | OtherStore},
                                             {1010, 30000, 21300000, Android | OtherStore},
                                             {1011, 50000, 21500000, Android | OtherStore},
                                             {1012, 100000, 22000000, Android | OtherStore}};

// Keeps the sum and the type from the time of ordering; the call to the page names only id and
// proof, so the gold is taken from here.
struct Order {
    int64_t id = 0, role = 0, gold = 0, proof = 0;
    int64_t madeAt = 0;
    bool isPaid = false;  // while he was away
    int type = 0;         // 1: for a game of all servers
};
const Kept<std::vector<Order>> orders{"orders"};

// Reads the digits up to the first other character: "order" in "/paid?order=12&proof=34" gives 12.
// A name that is absent gives 0.
int64_t numberIn(const std::string& path, const std::string& name) {
    const size_t at = path.find(name + "=");
    return at == path.npos ? 0 : std::atoll(path.c_str() + at + name.size() + 1);
}

// Type 0 is a plain recharge and needs only a positive sum. Any other type also needs `may` to be
// set and to agree. bring calls `paid` without asking, so whoever sets `may` must set `paid` too.
bool mayOrder(Player& p, int64_t gold, int type) {
    return gold > 0 && (!type || (crossOrders.may && crossOrders.may(p, gold)));
}
void bring(World& world, Player& p, int64_t gold, int type) {
    if (!type) return recharge(world, p, gold);
    crossOrders.paid(p, gold);
    // recharge counts for itself; this branch does not pass through it, so it has to count here
    // for the followers to hear.
    world.count(p, "recharge", gold);
}

/// The publisher has the money for an order; he may tell it more than once.
std::string settle(World& world, const std::string& path) {
    auto& open = orders(world);
    const auto order = std::ranges::find(open, numberIn(path, "order"), &Order::id);
    if (order == open.end() || order->proof != numberIn(path, "proof")) return "unknown";
    Player* p = world.player(order->role);
    // Marking it again changes nothing, so repeated calls while he is away still lead to one
    // payment.
    if (!p || !p->map) return order->isPaid = true, "ok";
    // The copy is needed because erase ends the life of what `order` points to. Erasing before
    // bring means that a repeated call finds no order and brings nothing more.
    const Order done = *order;
    open.erase(order);
    bring(world, *p, done.gold, done.type);
    p->send(m_payment_pay_result_toc{});
    return "ok";
}

void order(World& world, Player& p, const m_payment_request_tos& m) {
    if (!mayOrder(p, m.pay_gold, m.type))
        return p.send(m_payment_request_toc{.err_code = Refusal::Failed, .reason = "订单金额有误"});
    constexpr int64_t kLong = 30 * 86400;  // a publisher may take his time
    // Each new order sweeps out the unpaid ones older than 30 days. Paid ones stay however old
    // they are, since their gold is still owed.
    std::erase_if(orders(world), [](const Order& o) { return !o.isPaid && unixTime() - o.madeAt > kLong; });
    // The proof is drawn from 1 upwards, because numberIn reads a missing one as 0.
    const Order made{world.newId(), p.id, m.pay_gold, world.random(1, 1 << 30), unixTime(), false, m.type};
    orders(world).push_back(made);
    // settle looks for these same two names, so they must change together.
    const std::string notify =
        webUrl() + "/paid?order=" + std::to_string(made.id) + "&proof=" + std::to_string(made.proof);
    p.send(m_payment_request_toc{
        .order_id = std::to_string(made.id), .pay_gold = made.gold, .pay_conf_list = {{.callback_url = notify}}});
}

}  // namespace

void recharge(World& world, Player& p, int64_t gold) {
    // The first package must remain the chest: its 180 * 10 = 1800 gold is the sum that brings the
    // chest instead. The count below still gets the 1800.
    if (gold == int64_t(kPackages.front().amt) * kGoldForTenth) world.give(p, kChest, 1, true);
    else world.gain(p, Money::Gold, gold);
    world.set(p, "is_payed", 1);
    world.count(p, "recharge", gold);
}

FAMILY(recharge) {
    requests.on<m_qqgold_shop_list_tos>(
        [](Player& p, const m_qqgold_shop_list_tos&) { p.send(m_qqgold_shop_list_toc{.all_goods = kPackages}); });
    requests.on<m_qqgold_shop_buy_tos>([&world](Player& p, const m_qqgold_shop_buy_tos& m) {
        const auto package = std::ranges::find(kPackages, m.goods_id, &p_gold_goods::id);
        // An unknown package becomes 0 gold, which mayOrder refuses.
        const int64_t gold = package == kPackages.end() ? 0 : int64_t(package->amt) * kGoldForTenth;
        if (m.goods_num != 1 || !mayOrder(p, gold, m.type))
            return p.send(m_qqgold_shop_buy_toc{.err_code = Refusal::Failed});
        bring(world, p, gold, m.type);
        p.send(m_qqgold_shop_buy_toc{});
    });
    requests.on<m_payment_request_tos>([&world](Player& p, const m_payment_request_tos& m) { order(world, p, m); });
    pages()["/paid"] = [&world](const std::string& path) { return settle(world, path); };
    world.onEnter.push_back([&world](Player& p) {
        std::vector<Order> paid;
        // Takes the paid orders out of the list first and brings them afterwards, so nothing that
        // bring sets off runs in the middle of the sweep.
        std::erase_if(orders(world), [&](const Order& o) {
            if (o.role == p.id && o.isPaid) paid.push_back(o);
            return o.role == p.id && o.isPaid;
        });
        for (const Order& o : paid) bring(world, p, o.gold, o.type);
    });
}
COMMAND(recharge) { recharge(world, p, words.number(0)); }
COMMAND(pay) { recharge(world, p, words.number(0)); }
