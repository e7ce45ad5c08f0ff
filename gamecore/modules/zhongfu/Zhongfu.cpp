// 中服活动: the feast of a server that was never merged, from its fourteenth day on.
#include "proto/zhongfu.h"
#include "engine/base/Singleton.h"
#include "gameconfig/zhongfu_all.h"
#include "gameconfig/zhongfu_chongzhifangsong.h"
#include "gameconfig/zhongfu_chongzhifanli.h"
#include "gameconfig/zhongfu_danri.h"
#include "gameconfig/zhongfu_denglu.h"
#include "gameconfig/zhongfu_tanbao.h"
#include "gameconfig/zhongfu_xiaofei_geren.h"
#include "gameconfig/zhongfu_xiaofei_rank.h"
#include "gameconfig/zhongfu_xiaofeisongli.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/events/AdvanceOffer.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/FeastTables.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/zhongfu/ZhongfuEvents.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

// The values are sent to the server as they are, so their order must not change. Ranking is 7, 8
// has no name, and the last three are 9, 10 and 11.
enum Type { Login = 1, DayRecharge, Rebate, Giveaway, Recharge, Hunts, Ranking, Spending = 9, Advance, Gifts };
constexpr int kFirstSetting = 100, kAdvanceTab = 8;  // of `tab_id`: what comes after the tabs is the server's

// Gives EventModel the messages of this event, and keeps two facts that have no place in the
// records by type: what was bought in advance, and what was last fetched.
struct Zhongfu : EventModel {
    void ask(int type) override {
        // The spending page is filled from two answers: the list of names, asked for as type 7,
        // and his own record under 9. The functions ranked and told file both under Spending.
        if (type == Spending) ProtoManager::send(m_zhongfu_rank_tos{.type = Ranking});
        ProtoManager::send(m_zhongfu_info_tos{.type = type});
    }
    void claim(int type, int id) override { fetch({.type = type, .id = id}); }
    void fetch(const m_zhongfu_fetch_tos& what) {
        // Both claim and the button of the login page come through here, so the type is noted for
        // either before the message leaves.
        fetched = what.type;
        ProtoManager::send(what);
    }
    std::vector<int> asksAtLogin() const override {  // when it ends
        // Only the login gift is asked for when the player enters; out of season the list is
        // empty.
        return isOn() ? std::vector<int>{Login} : std::vector<int>{};
    }
    bool isOn() const override {
        // One row whose dates include today is enough. It is worked out at each call, so it turns
        // by itself with the date.
        return std::ranges::any_of(gameconfig::zhongfu_all.rows(),
                                   [](const auto& row) { return Schedule::isToday(row.start_end_date); });
    }
    std::optional<AdvanceOffer::System> advanced;  // for less, in this event
    int fetched = 0;                               // the last type that something was taken of: the answer names none
};
Zhongfu& event() { return singleton<Zhongfu>(); }

using Goals::gift;
using Goals::gold;

// The type chooses the group of rows, since one table serves more than one page: dayRecharge reads
// it under its own type.
std::vector<Goal> recharges(int type) {
    std::vector<Goal> goals;
    for (const auto* row : gameconfig::zhongfu_danri2[type])
        goals.push_back({.id = row->numberid, .text = "累计充值" + gold(row->gold), .rewards = gift(row->reward_id)});
    return goals;
}
std::vector<Goal> hunts(int) { return FeastTables::hunts(gameconfig::zhongfu_tanbao); }
std::vector<Goal> gifts(int) { return FeastTables::spending(gameconfig::zhongfu_xiaofeisongli); }

GiftPage login() {
    // The page uses the first row, so this table must not be empty. The lambda below refers to the
    // row in the table, not to a local copy, and so may be called after login has returned.
    const auto& row = *gameconfig::zhongfu_denglu.rows().begin();
    // The number of times is sent only as a flag: ext is set for any claim of more than one.
    return {.picture = "#zhongfu/login.png",
            .text = "返利大厅活动，开启时间为3天<br/>活动包括：惊喜登录、累充有礼、宝藏有礼、消费排行",
            .rewards = [&row] { return gift(row.reward_id); },
            .tripleGold = row.gold,
            .claim = [](int id, int times) { event().fetch({.type = Login, .id = id, .ext = times > 1}); }};
}
GiftPage dayRecharge() {
    // The goods are looked up when the page asks for them. If the table has no rows of this type,
    // the list is empty instead of an access to rows[0].
    return {.picture = "#jieRi/ingots.png", .rewards = [] {
                const auto& rows = gameconfig::zhongfu_danri2[DayRecharge];
                return rows.empty() ? GoodsList() : gift(rows[0]->reward_id);
            }};
}
/// It comes by itself; the page tells how much.
GiftPage rebate() {
    GiftPage page{.picture = "#zhongfu/rebate.png",
                  .wordsBeside = true,
                  .way = "立即充值",
                  .go = [] { openRecharge(); },
                  .leaves = true,
                  .promise = "充得越多 返得越多"};
    // One line for each row, with the break put before every line but the first: two rows give
    // "a<br/>b".
    for (const auto& row : gameconfig::zhongfu_chongzhifanli.rows())
        page.text += (page.text.empty() ? "" : "<br/>") + std::string(row.desc);
    return page;
}
GiftPage giveaway() {
    return {.picture = "#zhongfu/giveaway.png",
            .text = "累计充值达到目标，礼物随信送上。",
            .rewards = [] { return GoodsList(gameconfig::zhongfu_chongzhifangsong.rows().begin()->reward_id); },
            .way = "立即充值",
            .go = [] { openRecharge(); },
            .leaves = true};
}
SpendingRank ranking() {
    SpendingRank ranking = FeastTables::ranking(gameconfig::zhongfu_xiaofei_rank, gameconfig::zhongfu_xiaofei_geren,
                                                [] { openRecharge(); });
    ranking.vacant = "虚以待位";
    return ranking;
}
AdvanceOffer advance() {
    // Until the record of type Advance is known this gives nothing, just as when nothing was
    // bought. Only afterwards is the stored system handed out.
    return {.bought = [] { return event().get(Advance).isKnown ? event().advanced : std::nullopt; },
            .buy =
                [](AdvanceOffer::System s) {
                    ProtoManager::send(m_zhongfu_jinjie_buy_tos{.jinjie_id = s.position, .jinjie_level = s.order});
                }};
}

// Turns a type into the maker of its page. Ranking has no case of its own: the callers pass
// Spending for it, and a type that is not listed gets an empty maker.
EventPage::Maker pageOf(int type) {
    const RewardRows::Options toRecharge{.way = "立即充值", .go = [](const Goal&) { openRecharge(); }};
    const RewardRows::Options toHunt{
        .way = "前往探宝", .go = [](const Goal&) { Dispatcher::openByName("OPEN_CLOSE_FIND_TREASURE_VIEW"); }};
    switch (type) {
        case Login:
            return giftPage(login());
        case DayRecharge:
            return giftPage(dayRecharge());
        case Rebate:
            return giftPage(rebate());
        case Giveaway:
            return giftPage(giveaway());
        case Recharge:
            return rewardPage({.goals = recharges, .rows = toRecharge, .total = "今日累计充值：", .leaves = true});
        case Hunts:
            return rewardPage({.goals = hunts, .rows = toHunt, .banner = "#events/banner_chest.png"});
        case Spending:
            return spendingRank(ranking());
        case Advance:
            return advanceOfferPage(advance());
        case Gifts:
            return spendingGifts(gifts);
        default:
            return {};
    }
}

/// The tab of the ranking also shows what he has spent himself.
int pageType(int type) { return type == Ranking ? int(Spending) : type; }
/// The server may name what waits in the tabs 7, 8 and 9 by the types 9, 10 and 11.
int readyAs(int type) { return type >= Ranking && type <= Spending ? type + 2 : type; }

std::vector<EventTab> tabs() {
    std::vector<const zhongfu_allRow*> rows;
    // Three conditions for a tab: its number is below 100, its dates include today, and the
    // advance tab needs AdvanceOffer::lowest() to find something to offer.
    for (const auto& row : gameconfig::zhongfu_all.rows())
        if (row.tab_id < kFirstSetting && Schedule::isToday(row.start_end_date) &&
            (row.tab_id != kAdvanceTab || AdvanceOffer::lowest()))
            rows.push_back(&row);
    // Pointers are sorted, not rows, so the config table keeps its own order.
    std::ranges::sort(rows, {}, &zhongfu_allRow::tab_id);
    std::vector<EventTab> tabs;
    // A row of type 7 becomes a tab of type 9 with the spending page, and `also` holds 7 and 9, so
    // that word under either number finds it.
    for (const auto* row : rows)
        tabs.push_back({.type = pageType(row->type),
                        .title = std::string(row->title),
                        .page = pageOf(pageType(row->type)),
                        .rules = std::string(row->rule),
                        .also = {row->type, readyAs(row->type)}});
    return tabs;
}
struct ZhongfuView : EventWindow {
    ZhongfuView() : EventWindow({.title = "中服活动", .event = event(), .tabs = tabs}) {}
};

void told(const m_zhongfu_info_toc& m) {
    // A refused request leaves the earlier record as it was.
    if (m.err_code) return;
    // Stored before event().told below, so that whoever is told of the new record already finds
    // the matching system. An id of 0 or less means that nothing was bought.
    if (m.type == Advance)
        event().advanced =
            m.jinjie_id > 0 ? std::optional(AdvanceOffer::System{m.jinjie_id, m.jinjie_level}) : std::nullopt;
    EventRecord record{.goals = Goals::of(m.list), .end = endIn(m.count_down)};
    // The total is the furthest progress among the goals: 100, 300 and 300 give 300.
    for (const Goal& goal : record.goals) record.total = std::max(record.total, goal.progress);
    event().told(m.type, std::move(record));
}
void ranked(const m_zhongfu_rank_toc& m) {
    std::vector<Ranked> ranking;
    // The place is taken from the order in the message: the first name is added while the list is
    // empty and gets 0 + 1 = 1.
    for (const auto& who : m.list) ranking.push_back({int(ranking.size()) + 1, who.role_id, who.name});
    // Filed under Spending, not Ranking, because that is the type of the page that shows it.
    event().ranked(Spending, std::move(ranking));
}

}  // namespace

MODULE(zhongfu) {
    event().start("zhongfu");
    // a merged server has no such feast: until it is known what this one is, nothing opens
    PanelManager::opens<ZhongfuView>(EventType::OPEN_CLOSE_ZHONGFU_VIEW,
                                     {.may = [](auto&) { return GameGlobal().isMerge.has_value() && event().isOn(); }});
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer(ranked);
    ProtoManager::addListenServer([](const m_zhongfu_can_fetch_toc& m) { event().setReady(m.type_list); });
    ProtoManager::addListenServer([](const m_zhongfu_fetch_toc&) { event().claimed(event().fetched); });
    // The answer itself is not read. Asking for Advance again brings the bought system through
    // told.
    ProtoManager::addListenServer([](const m_zhongfu_jinjie_buy_toc&) { event().ask(Advance); });
}

namespace {
/// All pages that there are, also those that no table lists today.
std::vector<EventTab> every() {
    std::vector<EventTab> tabs;
    // The first entry spells out std::pair so that the compiler can settle the type of the list;
    // the others follow it with bare braces. Ranking is left out, as the page of Spending covers
    // it.
    for (const auto& [type, title] : {std::pair{Login, "惊喜登录"},
                                      {DayRecharge, "单日充值"},
                                      {Rebate, "充值返利"},
                                      {Giveaway, "充值放送"},
                                      {Recharge, "累充有礼"},
                                      {Hunts, "宝藏有礼"},
                                      {Spending, "消费排行"},
                                      {Advance, "进阶折扣"},
                                      {Gifts, "消费送礼"}})
        tabs.push_back(
            {.type = type, .title = title, .page = pageOf(type), .rules = "活动共三天，奖励先到先得，过期不候。"});
    return tabs;
}
struct EveryPage : EventWindow {
    EveryPage() : EventWindow({.title = "中服活动", .event = event(), .tabs = every}) {}
};
// Fills the event with made-up answers and opens the window at one page, for the displays
// registered below.
void show(int type) {
    GameGlobal().serverTime = 86400;
    const int64_t far = type == Hunts ? 40 : 60000;  // two goals
    auto list = std::vector<p_zhongfu>{{1, 2, far}, {2, 1, far}, {3, 0, far}};
    // Spending gifts and hunts get ids 4 to 6 as well, six goals in all; the other types stay at
    // three.
    for (int id = 4; (type == Gifts || type == Hunts) && id <= 6; ++id) list.push_back({id, 0, far});
    if (type == Spending) list = {{1, 1, far}};  // it has but one
    // The same functions that listen to the server are called here, and before the window is made,
    // so its pages find their records ready.
    told({.type = type, .count_down = 180000, .list = list});
    ranked({.type = Ranking, .list = {{1, "慕容剑心五六七", 1}, {2, "书香门第", 2}}});
    PanelManager::push(make<EveryPage>())->showIndex(type);
}
}  // namespace
// Each display takes a type, not a place among the tabs, which is what showIndex is given.
SHOW_VIEW(ZhongfuView) { show(Login); }
SHOW_VIEW(ZhongfuRecharge) { show(Recharge); }
SHOW_VIEW(ZhongfuHunts) { show(Hunts); }
SHOW_VIEW(ZhongfuGifts) { show(Gifts); }
SHOW_VIEW(ZhongfuRebate) { show(Rebate); }
SHOW_VIEW(ZhongfuRank) { show(Spending); }
