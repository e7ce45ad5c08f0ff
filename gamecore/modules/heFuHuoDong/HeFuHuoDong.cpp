// 合服活动: four days of gifts, sales and ingot bosses after servers were merged.
#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/gift.h"
#include "gameconfig/hefu_all.h"
#include "gameconfig/hefu_danri.h"
#include "gameconfig/hefu_tanbao.h"
#include "gameconfig/hefu_xiaofei_geren.h"
#include "gameconfig/hefu_xiaofei_rank.h"
#include "gameconfig/hefu_xiaofeisongli.h"
#include "gameconfig/mergeServerSale.h"
#include "gameconfig/shop2.h"
#include "gameconfig/siege.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/events/AdvanceOffer.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/FeastTables.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/IngotBossPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/events/SalePage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/heFuHuoDong/HeFuHuoDongEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/hefu.h"
#include "proto/shop.h"
#include "proto/siege.h"

namespace {

enum Type { DayRecharge = 1, Hunts, Ranking, IngotBoss = 6, Sales, Castle, Advance, Rebate, Fishing, Gifts };
constexpr int kShop = 4002;

struct HeFuHuoDong : EventModel {
    void ask(int type) override {
        if (type == Sales) return ProtoManager::send(m_shop_items_tos{.shop_id = kShop}), void();
        if (type == Castle) return ProtoManager::send(m_merge_activity_tos{.op_type = 1}), void();
        if (type == Advance) return ProtoManager::send(m_merge_jinjie_info_tos{}), void();
        if (type == Ranking) ProtoManager::send(m_hefu_consume_rank_tos{});
        ProtoManager::send(m_hefu_info_tos{.type = type});
    }
    void claim(int type, int id) override {
        constexpr int kFirstLord = 10;
        if (type == Castle) return ProtoManager::send(m_siege_operate_tos{.type = kFirstLord}), void();
        fetched = type;
        ProtoManager::send(m_hefu_fetch_tos{.type = type, .id = id});
    }
    std::vector<int> asksAtLogin() const override;
    bool isOn() const override;

    std::optional<AdvanceOffer::System> advanced;  // for less, today
    std::map<int, int> left;                       // of an offer of the sale
    int fetched = 0;                               // the last type that something was taken of: the answer names none
};
HeFuHuoDong& event() { return singleton<HeFuHuoDong>(); }

using Goals::gift;
using Goals::gold;

std::vector<Goal> recharges(int) {
    std::vector<Goal> goals;
    for (const auto& row : gameconfig::hefu_danri.rows())
        goals.push_back({.id = row.activity, .text = "累计充值" + gold(row.gold), .rewards = gift(row.reward_id)});
    return goals;
}
std::vector<Goal> hunts(int) { return FeastTables::hunts(gameconfig::hefu_tanbao); }
std::vector<Goal> gifts(int) { return FeastTables::spending(gameconfig::hefu_xiaofeisongli); }
SpendingRank ranking() {
    return FeastTables::ranking(gameconfig::hefu_xiaofei_rank, gameconfig::hefu_xiaofei_geren, [] { openRecharge(); });
}

/// Each of the three cards moves on from tier to tier, and stays at the last one, sold out.
std::vector<Sale> sales() {
    constexpr int kGroups = 3, kLastDay = 7;
    std::vector<Sale> sales;
    if (!event().get(Sales).isKnown) return sales;
    for (int group = 1; group <= kGroups; ++group) {
        const int day = std::min(GameUtil::getFewDaysAfterOpenSever(), kLastDay);
        const shop2Row* offer = nullptr;
        int left = 0;
        std::string info;
        for (const auto* tier : gameconfig::mergeServerSale2(day, group)) {
            const auto known = event().left.find(tier->goodsId);
            const auto* goods = gameconfig::shop3[tier->goodsId];
            if (known == event().left.end() || !goods) continue;
            offer = goods, left = known->second, info = tier->info;
            if (left > 0) break;
        }
        if (!offer) continue;
        sales.push_back({.id = offer->goodsId,
                         .name = std::string(offer->goodName),
                         .text = std::move(info),
                         .goods = gift(offer->typeId),
                         .price = (int64_t(offer->price) * offer->discount + 99) / 100,
                         .before = offer->price,
                         .left = left});
    }
    return sales;
}
void buy(const Sale& sale) {
    ProtoManager::send(m_shop_buy_tos{.shop_id = kShop, .buy_itemid = sale.id, .buy_num = 1});
}

AdvanceOffer advance() {
    return {.bought = [] { return event().get(Advance).isKnown ? event().advanced : std::nullopt; },
            .buy =
                [](AdvanceOffer::System s) {
                    ProtoManager::send(m_merge_jinjie_buy_tos{.jinjie_id = s.position, .jinjie_level = s.order});
                },
            .limit = "每天限购一次"};
}
/// The first gift after a merge goes to the lord of the castle.
GiftPage castle() {
    constexpr int kSiegePage = 2;
    return {.picture = "#heFuHuoDong/castle.png",
            .wordsBeside = true,
            .text =
                "<font color='#fcfaaf'>领奖时间：</font>21:00-23:59<br/><font color='#fcfaaf'>温馨提示："
                "</font>合服第3天可报名首次攻城战，攻城结束后21:00-23:59城主可领取奖励",
            .rewards = [] { return gift(gameconfig::siege[1]->mergeReward[0].id); },
            .way = "查看详情",
            .go = [] { Dispatcher::openByName("OPEN_CLOSE_DOMINATE_VIEW", {.index = kSiegePage}); }};
}
GiftPage rebate() {
    return {.picture = "#heFuHuoDong/gates.png",
            .way = "立即充值",
            .go = [] { openRecharge(); },
            .leaves = true,
            .promise = "每日前五笔648元 元宝翻倍"};
}

EventPage::Maker pageOf(int type) {
    const RewardRows::Options toRecharge{.way = "前往充值", .go = [](const Goal&) { openRecharge(); }};
    const RewardRows::Options toHunt{
        .way = "前往探宝", .go = [](const Goal&) { Dispatcher::openByName("OPEN_CLOSE_FIND_TREASURE_VIEW"); }};
    switch (type) {
        case DayRecharge:
            return rewardPage({.goals = recharges, .rows = toRecharge, .total = "今日累计充值：", .leaves = true});
        case Hunts:
            return rewardPage({.goals = hunts, .rows = toHunt, .leaves = true, .banner = "#events/banner_chest.png"});
        case Ranking:
            return spendingRank(ranking());
        case Sales:
            return salePage({.offers = sales, .buy = buy, .nothing = "今天没有抢购"});
        case IngotBoss:
            return IngotBossPage::during(69, true);
        case Castle:
            return giftPage(castle());
        case Advance:
            return advanceOfferPage(advance());
        case Rebate:
            return giftPage(rebate());
        case Gifts:
            return spendingGifts(gifts);
        default:
            return {};
    }
}

std::vector<EventTab> tabs() {
    std::vector<EventTab> tabs;
    for (const auto& row : gameconfig::hefu_all.rows()) {
        if (!Schedule::isTodayAfterMerge(row.days) || row.type == Fishing) continue;  // the pond has its own window
        if (row.type == Advance && !AdvanceOffer::lowest()) continue;
        if (auto page = pageOf(row.type))
            tabs.push_back({.type = row.type,
                            .title = std::string(row.actId),
                            .page = std::move(page),
                            .rules = std::string(row.rule),
                            // not every answer tells when it is over
                            .end = row.days.last < ServerDays::kNoEnd ? GameUtil::getEndTimeByDays(row.days.last) : 0});
    }
    return tabs;
}
/// For the red dots: whatever rewards what was done.
std::vector<int> HeFuHuoDong::asksAtLogin() const {
    std::vector<int> types;
    for (const auto& row : gameconfig::hefu_all.rows())
        if (Schedule::isTodayAfterMerge(row.days) && (row.type <= Ranking || row.type == Castle || row.type == Gifts))
            types.push_back(row.type);
    return types;
}

bool HeFuHuoDong::isOn() const {
    return std::ranges::any_of(gameconfig::hefu_all.rows(),
                               [](const auto& row) { return Schedule::isTodayAfterMerge(row.days); });
}

struct HeFuHuoDongView : EventWindow {
    HeFuHuoDongView() : EventWindow({.title = "合服活动", .event = event(), .tabs = tabs}) {}
};

void told(const m_hefu_info_toc& m) {
    if (m.error_code) return;
    EventRecord record{.goals = Goals::of(m.reward_list), .end = endIn(m.end_time), .total = m.progress};
    for (Goal& goal : record.goals) goal.progress = m.progress;
    event().told(m.type, std::move(record));
}
void ranked(const m_hefu_consume_rank_toc& m) {
    std::vector<Ranked> ranking;
    for (const auto& who : m.rank_list) ranking.push_back({who.rank, who.role_id, who.role_name});
    event().ranked(Ranking, std::move(ranking));
}
void onSale(const m_shop_items_toc& m) {
    if (m.err_code) return;  // what was known still holds
    event().left.clear();
    for (size_t i = 0; i < std::min(m.sale_list.size(), m.amount_list.size()); ++i)
        event().left[m.sale_list[i]] = m.amount_list[i];
    event().told(Sales, {});
}
void advanced(const m_merge_jinjie_info_toc& m) {
    event().advanced =
        m.jinjie_id > 0 ? std::optional(AdvanceOffer::System{m.jinjie_id, m.jinjie_level}) : std::nullopt;
    event().told(Advance, {});
}
void firstLord(const m_merge_activity_toc& m) {
    enum { Waits = 1, Taken };
    Goal::State state = Goal::Ahead;
    if (m.can_fetch_role == DataGlobal().myId && m.siege_fetch)
        state = m.siege_fetch == Waits ? Goal::Ready : Goal::Taken;
    event().told(Castle, {.goals = {{.id = 1, .state = state}}});
}

}  // namespace

MODULE(heFuHuoDong) {
    event().start("hefuhuodong");
    PanelManager::opens<HeFuHuoDongView>(EventType::OPEN_CLOSE_HE_FU_HUO_DONG_VIEW);
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer(ranked);
    ProtoManager::addListenServer(advanced);
    ProtoManager::addListenServer(firstLord);
    ProtoManager::addListenServer([](const m_hefu_fetch_toc&) { event().claimed(event().fetched); });
    ProtoManager::addListenServer([](const m_merge_jinjie_buy_toc&) { event().ask(Advance); });
    ShopController::shownBy(kShop, kShop, onSale, true);
    Dispatcher::addEventListener(EventType::FIRST_LORD_REWARDED, [] { event().claimed(Castle); });
}

namespace {
std::vector<EventTab> every() {
    std::vector<EventTab> tabs;
    for (const auto& [type, title] : {std::pair{DayRecharge, "单日累充"},
                                      {Hunts, "宝藏有礼"},
                                      {Ranking, "消费排行"},
                                      {Sales, "限时抢购"},
                                      {Castle, "皇城争霸"},
                                      {IngotBoss, "元宝BOSS"},
                                      {Advance, "进阶折扣"},
                                      {Rebate, "充值返利"},
                                      {Gifts, "消费送礼"}})
        tabs.push_back({.type = type,
                        .title = title,
                        .page = pageOf(type),
                        .rules = "合服盛典共四天，奖励过期不候。",
                        .end = GameGlobal().serverTime + 180000});
    return tabs;
}
struct EveryPage : EventWindow {
    EveryPage() : EventWindow({.title = "合服活动", .event = event(), .tabs = every}) {}
};
void show(int type) {
    m_hefu_info_toc page{.type = type, .end_time = 180000, .progress = type == Hunts ? 42 : 64800};
    if (type != IngotBoss) page.reward_list = {{1, 2}, {2, 1}, {3, 0}, {4, 0}, {5, 0}};
    told(page);
    m_shop_items_toc items;
    for (const auto* offer : gameconfig::shopIds[kShop])
        items.sale_list.push_back(offer->goodsId), items.amount_list.push_back(offer->goodsId % 3 != 1);
    onSale(items);
    PanelManager::push(make<EveryPage>())->showIndex(type);
}
}  // namespace
SHOW_VIEW(HeFuHuoDongView) { show(DayRecharge); }
SHOW_VIEW(HeFuHunts) { show(Hunts); }
SHOW_VIEW(HeFuSales) {
    GameGlobal().openedTime = GameGlobal().serverTime;  // each day sells others
    show(Sales);
}
SHOW_VIEW(HeFuCastle) { show(Castle); }
SHOW_VIEW(HeFuIngotBoss) {
    GameGlobal().isMerge = true;
    GameGlobal().serverTime = GameGlobal().openedTime + 3600;
    show(IngotBoss);
}
SHOW_VIEW(HeFuRebate) { show(Rebate); }
SHOW_VIEW(HeFuGifts) { show(Gifts); }
