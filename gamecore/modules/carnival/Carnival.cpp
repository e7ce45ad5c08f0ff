// 精彩狂欢: up to four offers at once; the server says which, from when to when, and by which rules.
#include "proto/carnival.h"
#include "engine/base/Singleton.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/events/SalePage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/carnival/DoublePackages.h"
#include "gamecore/modules/carnival/DoublePage.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ViewRegistry.h"

namespace EventType {
// The string counts too: the window can also be opened by it, through Dispatcher::openByName.
inline constexpr Event<OpenClose> OPEN_CLOSE_CARNIVAL_VIEW{"OPEN_CLOSE_CARNIVAL_VIEW"};
}

namespace {

// These are the server's activity numbers. They also serve as tab numbers and, less one, as the
// index of a title in tabs(), so a new type needs a title there, a page in pageOf(), a request in
// ask() and a wider range in activities().
enum Type { Gold = 1, Recharge, Consume, LimitBuy };

// Translates the general event calls into this event's messages. The answers come back through the
// listeners registered at the end, which hand them to the same object.
struct Carnival : EventModel {
    // Gold goes through DoublePackages because its answer ends up in RechargeModel rather than in
    // a record of this event. Whatever is not one of the first three types is treated as the
    // limited sale.
    void ask(int type) override {
        if (type == Gold) DoublePackages::ask();
        else if (type == Recharge) ProtoManager::send(m_wonderful_recharge_info_tos{});
        else if (type == Consume) ProtoManager::send(m_wonderful_consume_info_tos{});
        else ProtoManager::send(m_wonderful_sell_info_tos{});
    }
    // Only the recharge and spending pages have tiers to claim, so anything but Recharge is sent
    // as a spending claim. The sale sends its purchases through buy().
    void claim(int type, int id) override {
        if (type == Recharge) ProtoManager::send(m_wonderful_recharge_fetch_tos{.id = id});
        else ProtoManager::send(m_wonderful_consume_fetch_tos{.id = id});
    }
};
Carnival& event() { return singleton<Carnival>(); }

struct Offers {  // told to the role that plays
    // Keyed by type, so the tabs come out in the order of Type whatever order the server used.
    std::map<int, p_wonderful_activity> open;
    std::vector<p_wonderful_sell> goods;
};

// Opens the purchase dialog; nothing is sent until the dialog calls buyHandler with the chosen
// number.
void buy(const Sale& sale) {
    OpenGoodsBuy dialog{.isBind = !sale.goods.empty() && sale.goods[0].bind, .limitNum = sale.left};
    dialog.data.typeId = sale.id;
    dialog.data.price = int(sale.price);
    dialog.data.discount = 100;
    dialog.data.currency = 2;
    // Relies on sales() having left out goods without an item row, as the result of the lookup is
    // dereferenced unchecked.
    dialog.data.goodName = gameconfig::itemVO[sale.id]->name;
    // The id is copied because the handler runs after this function has returned, when the
    // reference to sale may no longer hold.
    dialog.buyHandler = [id = sale.id](int num) {
        ProtoManager::send(m_wonderful_sell_buy_tos{.type_id = id, .num = num});
    };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, dialog);
}
// Goods without an item row are skipped, since they have no name to show. What is left never falls
// below zero: 10 in total with 8 bought leaves 2, and 5 with 5 bought leaves 0.
std::vector<Sale> sales() {
    std::vector<Sale> all;
    for (const auto& goods : ofRole<Offers>().goods)
        if (const auto* item = gameconfig::itemVO[goods.type_id])
            all.push_back({.id = goods.type_id,
                           .name = std::string(item->name),
                           .goods = std::vector<p_reward>{{goods.type_id, 1, goods.is_bind}},
                           .price = goods.price,
                           .left = std::max(0, goods.total_num - goods.buy_num),
                           .limit = goods.total_num});
    return all;
}

// Recharge and Consume share the reward page at the end and differ there only in the words before
// the total. Both send the player to the recharge window when a tier is still ahead.
EventPage::Maker pageOf(int type) {
    const auto toRecharge = [] { openRecharge(); };
    if (type == Gold) return EventPage::of<DoublePage>();
    if (type == LimitBuy) return salePage({.offers = sales, .buy = buy});
    return rewardPage(
        {.rows = {.ready = "领取奖励", .way = "前往充值", .go = [toRecharge](const Goal&) { toRecharge(); }},
         .total = type == Recharge ? "今日已充值：" : "今日已消费："});
}
// activities() lets in only the types 1 to 4, so type - 1 stays within the four titles.
std::vector<EventTab> tabs() {
    static const char* const kTitles[] = {"元宝返利", "每日累充", "每日消费", "限时抢购"};
    std::vector<EventTab> tabs;
    for (const auto& [type, activity] : ofRole<Offers>().open)
        tabs.push_back({.type = type,
                        .title = kTitles[type - 1],
                        .page = pageOf(type),
                        .rules = activity.desc,
                        .start = activity.start_time,
                        .end = activity.end_time});
    return tabs;
}
// The tabs are passed as a function rather than a finished list, because the server may open or
// close offers while the window is up.
struct CarnivalView : EventWindow {
    CarnivalView() : EventWindow({.title = "精彩狂欢", .event = event(), .tabs = tabs}) {}
    void onEnter() override {
        EventWindow::onEnter();
        askAnew(scope, [] { ProtoManager::send(m_wonderful_activity_info_tos{}); });
    }
};

// Each answer replaces the whole list, so an offer missing from it or marked as closed loses its
// tab. Types outside Gold to LimitBuy are dropped here, which pageOf() and the titles in tabs()
// depend on.
void activities(const m_wonderful_activity_info_toc& m) {
    auto& open = ofRole<Offers>().open;
    open.clear();
    for (const auto& activity : m.list)
        if (activity.is_open && activity.type >= Gold && activity.type <= LimitBuy) open[activity.type] = activity;
    event().tabsMayChange();
}

/// Tiers of the day, by what they ask for.
template <class Tier>
void tiers(int type, int64_t total, const std::vector<Tier>& list, int64_t Tier::*target, const char* deed) {
    // The two tier messages name their threshold differently, so it is read through the member
    // pointer target. Whether a tier can be claimed comes from the server's state, 1 for ready, 2
    // for taken and anything else for ahead; it is not worked out from the total.
    EventRecord record{.total = total};
    for (const Tier& tier : list)
        record.goals.push_back({.id = tier.id,
                                .text = std::string(deed) + "<br/><font color='#ffdd67'>" +
                                        std::to_string(tier.*target) + "元宝</font>可领取",
                                .rewards = tier.items,
                                .target = tier.*target,
                                .state = tier.state == 1   ? Goal::Ready
                                         : tier.state == 2 ? Goal::Taken
                                                           : Goal::Ahead,
                                .progress = total});
    // Puts the cheapest tier first, regardless of the order in the message.
    std::ranges::sort(record.goals, {}, &Goal::target);
    event().told(type, std::move(record));
}
void recharged(const m_wonderful_recharge_info_toc& m) {
    tiers(Recharge, m.recharge_gold, m.list, &p_wonderful_recharge::need_gold, "累计充值");
}
void consumed(const m_wonderful_consume_info_toc& m) {
    tiers(Consume, m.consume_gold, m.list, &p_wonderful_consume::consume, "累计消费");
}
// The goods are stored before the event is told, because the page reads them through sales(). That
// is also why the record itself can stay empty.
void goods(const m_wonderful_sell_info_toc& m) {
    ofRole<Offers>().goods = m.list;
    event().told(LimitBuy, {});
}

}  // namespace

// Connects the messages with the model when the module starts. The activity list decides the tabs,
// the info messages fill the pages, and the show message says which types have something ready.
MODULE(carnival) {
    event().start("wonderful_carnival_activity");
    DoublePackages::start();
    PanelManager::opens<CarnivalView>(EventType::OPEN_CLOSE_CARNIVAL_VIEW);
    ProtoManager::addListenServer(activities);
    ProtoManager::addListenServer([](const m_wonderful_show_n_toc& m) { event().setReady(m.list); });
    ProtoManager::addListenServer(recharged);
    ProtoManager::addListenServer(consumed);
    ProtoManager::addListenServer(goods);
    // The handlers of these three answers read nothing from the message; its type alone tells
    // which page was meant.
    ProtoManager::addListenServer([](const m_wonderful_recharge_fetch_toc&) { event().claimed(Recharge); });
    ProtoManager::addListenServer([](const m_wonderful_consume_fetch_toc&) { event().claimed(Consume); });
    ProtoManager::addListenServer([](const m_wonderful_sell_buy_toc&) { event().claimed(LimitBuy); });
}

// Feeds made-up answers through the same handlers that serve the server's messages, then opens the
// window on the wanted tab. The offers began one day ago (86400 seconds) and end in two (172800).
static void showSample(int type) {
    const std::string rules = "（1）每天的奖励零点重新计算，请及时领取。<br/>（2）名额有限，先到先得。";
    m_wonderful_activity_info_toc all;
    for (const int one : {Gold, Recharge, Consume, LimitBuy})
        all.list.push_back({one, true, GameGlobal().serverTime - 86400, GameGlobal().serverTime + 172800, rules});
    activities(all);
    // With 15000 recharged, the three tiers show one of each state: 3000 taken, 9800 ready and
    // 32800 still ahead.
    recharged({15000,
               {{1, 3000, 2, {{22700101, 5, 1}, {21000212, 3, 1}}},
                {2, 9800, 1, {{22700101, 15, 1}}},
                {3, 32800, 0, {{22700101, 50, 1}, {23500111, 30, 1}}}}});
    // The stock covers the cases of the sale page: 10 of 10 left, none of 5 left and 2 of 3 left.
    goods({{{22700101, 60, 10, 0, true}, {23500111, 80, 5, 5, true}, {20000402, 300, 3, 1, true}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CARNIVAL_VIEW, OpenClose{.index = type});
}
SHOW_VIEW(CarnivalView) {
    // The carnival's icon has to be on, because DoublePackages empties the Double extras when it
    // is asked, or the icon list changes, while the icon is off.
    MainUIModel::getInstance().onSaveIconList({HudEntries::find("wonderful_carnival_activity")->id});
    RechargeModel::getInstance().extras[RechargeModel::Extra::Double] = {{600, 2}, {3000, 2}, {9800, 2}, {12800, 2}};
    showSample(Gold);
}
SHOW_VIEW(TotalRechargeActivity) { showSample(Recharge); }
SHOW_VIEW(LimitBuyActivity) { showSample(LimitBuy); }
