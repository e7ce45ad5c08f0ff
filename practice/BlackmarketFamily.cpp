// The merchant of the black market: few pieces of each thing for the whole world, a new stock every day.
#include <algorithm>

#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/blackmarket.h"

namespace {

constexpr const char* kRules =
    "1. 黑市商人每日零点换一批货，售完为止。<br/>2. 当日充值任意金额，即可获得<font "
    "color='#ffdd67'>入场资格</font>。<br/>"
    "3. 只收不绑定的元宝，货物售出概不退换。";

/// At midnight; others were here before the player. The gem box is always there, of the rest six in a row.
const p_black_market_goods kGemBox{20505003, true, 1, 198, 660, "3", 9, 10};
const std::vector<p_black_market_goods> kChanging = {
    {20000631, true, 5, 500, 1000, "5", 3, 20},  {20503001, false, 10, 45, 90, "5", 30, 30},
    {20000630, true, 2, 150, 300, "5", 4, 20},   {20500101, true, 10, 60, 100, "6", 21, 99},
    {23500101, true, 10, 280, 400, "7", 12, 50}, {20000638, true, 5, 200, 500, "4", 2, 12},
    {20000628, true, 5, 250, 500, "5", 6, 30},   {22400001, true, 1, 75, 150, "5", 8, 20},
    {20000603, true, 1, 616, 880, "7", 1, 10},   {23500102, true, 10, 280, 400, "7", 5, 50}};
constexpr size_t kChangingADay = 6;

std::vector<p_black_market_goods> todaysStock() {
    std::vector stock{kGemBox};
    for (size_t i = 0; i < kChangingADay; ++i)
        stock.push_back(kChanging[(size_t(today()) * kChangingADay + i) % kChanging.size()]);
    return stock;
}
const KeptToday<std::map<int, int>> sold{"black market"};  // to players, of the world

bool mayBuy(World& world, Player& p) { return world.counted(p, "recharge", today()) > 0; }

p_black_market_goods offerOf(World& world, const p_black_market_goods& stock) {
    p_black_market_goods offer = stock;
    offer.buy_num += sold(world)[stock.type_id];
    return offer;
}

void tellInfo(World& world, Player& p) {
    m_black_market_info_toc info{.start_time = nextMidnight() - 86400,
                                 .end_time = nextMidnight() - 1,
                                 .depict = kRules,
                                 .can_buy = mayBuy(world, p)};
    for (const auto& stock : todaysStock()) info.list.push_back(offerOf(world, stock));
    p.send(info);
}

void buy(World& world, Player& p, int typeId) {
    const auto refuse = [&](int code, const char* why = "") {
        p.send(m_black_market_buy_toc{.err_code = code, .reason = why});
    };
    const auto goods = todaysStock();
    const auto stock = std::ranges::find(goods, typeId, &p_black_market_goods::type_id);
    if (stock == goods.end()) return refuse(Refusal::Failed, "黑市商人没有这件货物");
    if (!mayBuy(world, p)) return refuse(Refusal::Failed, "获得入场资格后方可购买");
    const auto offer = offerOf(world, *stock);
    if (offer.buy_num >= offer.total_num) return refuse(Refusal::Failed, "该货物已经售罄");
    if (const int missing = world.pay(p, Money::Gold, offer.price)) return refuse(missing);
    ++sold(world)[typeId];
    world.give(p, typeId, offer.unit, offer.is_bind);
    p.send(m_black_market_buy_toc{});
}

}  // namespace

FAMILY(blackmarket) {
    requests.on<m_black_market_info_tos>([&world](Player& p, const m_black_market_info_tos&) { tellInfo(world, p); });
    requests.on<m_black_market_buy_tos>(
        [&world](Player& p, const m_black_market_buy_tos& m) { buy(world, p, m.type_id); });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what == "recharge") tellInfo(world, p);  // now he may buy
    });
}
