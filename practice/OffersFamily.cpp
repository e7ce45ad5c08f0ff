// What is offered unasked: a pack for two hours, a flash sale every evening, red packets at noon and at six.
#include "gameconfig/gift.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/timer_buy.h"
#include "gameconfig/xianshiqianggou.h"
#include "practice/Events.h"
#include "practice/Gifts.h"
#include "practice/Refusals.h"
#include "practice/Shops.h"
#include "practice/World.h"
#include "proto/hud.h"
#include "proto/offers.h"

namespace {

// --- a pack at a low price ---

struct Offer {
    int id = 0, last = 0;  // the one that is on, and the last that he was made
    int64_t end = 0;
};
const Kept<Offer> offer{"timer_buy"};

void tellOffer(Player& p, bool isNew) {
    Offer& mine = offer(p);
    if (mine.end <= unixTime()) mine.id = 0;
    if (mine.id || isNew)
        p.send(m_timer_buy_info_toc{.show_id = mine.id, .over_time = mine.end, .is_direct_show = isNew && mine.id});
}
void make(Player& p, const timer_buyRow& row) {
    offer(p) = {row.buy_id, std::max(offer(p).last, row.buy_id), unixTime() + row.time};
    tellOffer(p, true);
}
void offerNext(Player& p) {
    if (Event::onlyWished) return;
    const auto* next = gameconfig::timer_buy[offer(p).last + 1];
    if (next && p.account->role.attr.level >= next->open_lv && offer(p).end <= unixTime()) make(p, *next);
}

// --- flash sales ---

void setSale(World& world, int icon, int seconds) {
    const auto& boxes = gameconfig::xianshiqianggou[icon];
    if (boxes.empty()) return;
    Shops::setSaleEnd(boxes.front()->shopid, seconds ? unixTime() + seconds : 0);
    if (seconds ? !world.icons.insert(icon).second : !world.icons.erase(icon)) return;
    world.tell(m_icon_switch_toc{.icon_id = icon, .op_type = seconds > 0});
}

/// That of souls, and in turn with it what an older server has come to know.
int saleOfTonight(World& world) {
    std::vector<int> known{2080};
    for (const int icon : {2101, 2083, 2100})
        if (gameconfig::xianshiqianggou[icon].front()->kaifu <= world.serverDay()) known.push_back(icon);
    return known[size_t(unixTime() / 900) % known.size()];
}
void holdSales(World& world) {
    constexpr int kEvening = 18 * 3600, kDay = 86400, kQuickDay = 900;
    static int on = 0;
    const int now = world.eventTime();
    const bool isEvening = now >= kEvening && !Event::onlyWished;
    if (isEvening == (on != 0)) return;
    if (on) setSale(world, on, 0);
    on = isEvening ? saleOfTonight(world) : 0;
    if (on) setSale(world, on, (kDay - now) * kQuickDay / kDay);
}

// --- red packets ---

const KeptToday<std::set<int>> taken{"red packets"};
int wished = 0;  // by `gm packet`

int packetOf(Player& p) {
    constexpr int kLevel = 80, kNoon = 12, kEvening = 18, kLong = 2;
    const int hour = int((unixTime() - (nextMidnight() - 86400)) / 3600);
    const int id = wished || Event::onlyWished                   ? wished
                   : hour >= kNoon && hour < kNoon + kLong       ? 1
                   : hour >= kEvening && hour < kEvening + kLong ? 2
                                                                 : 0;
    return p.account->role.attr.level >= kLevel && !taken(p).contains(id) ? id : 0;
}
void tellPacket(Player& p) { p.send(m_online_hongbao_info_toc{.can_fetch_id = packetOf(p)}); }

}  // namespace

FAMILY(offers) {
    world.onEnter.push_back([](Player& p) { tellOffer(p, false), offerNext(p); });
    world.onRise.push_back(offerNext);
    requests.on<m_timer_buy_fetch_tos>([&world](Player& p, const m_timer_buy_fetch_tos&) {
        Offer& mine = offer(p);
        const auto* row = gameconfig::timer_buy[mine.id];
        if (!row || mine.end <= unixTime())
            return p.send(m_timer_buy_fetch_toc{.err_code = Refusal::Failed, .reason = "该礼包的优惠时间已结束"});
        if (const int missing = world.pay(p, Money::Gold, row->cost_gold))
            return p.send(m_timer_buy_fetch_toc{.err_code = missing});
        openGifts(world, p, *gameconfig::itemVO[row->item], 1, 0);
        mine.id = 0;
        p.send(m_timer_buy_fetch_toc{});
        p.send(m_timer_buy_info_toc{});
    });
    Event::everySecond().push_back(holdSales);
    requests.on<m_online_hongbao_info_tos>([](Player& p, const m_online_hongbao_info_tos&) { tellPacket(p); });
    Event::whenOther(packetOf, tellPacket);  // its hour has come, or is over
    requests.on<m_online_hongbao_fetch_tos>([&world](Player& p, const m_online_hongbao_fetch_tos&) {
        const int id = packetOf(p);
        if (!id) return p.send(m_online_hongbao_fetch_toc{.err_code = Refusal::Failed, .reason = "红包已经被领完了"});
        taken(p).insert(id);
        world.gain(p, Money::BoundGold, 500);
        world.count(p, "red packet");
        p.send(m_online_hongbao_fetch_toc{});
    });
}
COMMAND(offer) {  // 3: that row of `timer_buy`
    if (const auto* row = gameconfig::timer_buy[int(words.number(0, 1))]) make(p, *row);
    else words.refuse("没有这个礼包");
}
COMMAND(sale) { setSale(world, int(words.number(0, 2080)), int(words.number(1, 600))); }
COMMAND(packet) {
    wished = int(words.number(0, 9));
    tellPacket(p);
}
