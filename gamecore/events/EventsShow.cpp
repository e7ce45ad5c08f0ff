// The pages that events have in common, in a window with many tabs.
#include "gamecore/GameGlobal.h"
#include "gamecore/events/AdvanceOffer.h"
#include "gamecore/events/ContestEntry.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/PrizeRing.h"
#include "gamecore/events/RandomBossPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/events/SalePage.h"
#include "gamecore/events/SpendingRank.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

struct Sample : EventModel {
    void ask(int) override {}
    void claim(int, int) override {}
};
Sample& event() { return singleton<Sample>(); }

GoodsList prizes(int count) {
    const auto all = sampleGoods(count + 3);
    return std::vector<p_goods>(all.begin(), all.begin() + count);
}
std::vector<Goal> tiers(int) {
    std::vector<Goal> goals;
    for (int i = 1; i <= 7; ++i)
        goals.push_back({.id = i,
                         .text = "累计充值" + std::to_string(i * 10000) + "元宝",
                         .rewards = prizes(i),
                         .target = i * 10000,
                         .prize = "惊鸿礼包"});
    return goals;
}
std::vector<SpendingRank::Prize> places() { return {{1, prizes(5)}, {2, prizes(4)}, {3, prizes(3)}, {4, prizes(2)}}; }

struct RingPage : EventPage {
    explicit RingPage(const Place& place) : EventPage(place) {
        auto* ring =
            addChild(make<PrizeRing>(PrizeRing::Options{
                         .size = {110, 90},
                         .cell = [](int i) { return PrizeRing::newHeap(i * 50, std::to_string(i * 50) + "元宝"); },
                         .collect = [](int) {}}),
                     Vec2{place.size.width / 2, place.size.height / 2});
        ring->setAnchorPoint({0.5f, 0.5f});
        const Size middle = ring->getMiddle()->getContentSize();
        ring->getMiddle()
            ->addChild(ui::newRedButton("开始抽奖"), Vec2{middle.width / 2, middle.height / 2})
            ->onClick([ring] { ring->spin(9); });
        ring->getMiddle()->addChild(ui::newLabel("剩余次数：3", {.size = 20, .color = ui::color::yellow}),
                                    Vec2{middle.width / 2, middle.height / 2 - 48});
    }
    void show(const EventRecord&) override {}
};
Owned<Node> contest(const EventPage::Place& place) {
    return make<ContestEntry>(place.size, ContestEntry::Options{.activities = {13, 18},
                                                                .rules = 1,
                                                                .enter = [] {},
                                                                .land = 10531,
                                                                .more = {{"奖励预览", [] {}}, {"战功奖励", [] {}}}});
}

std::vector<Sale> sales() {
    return {{.id = 1, .name = "一品进阶礼包", .goods = prizes(2), .price = 880, .before = 1680, .left = 3},
            {.id = 2, .name = "二品进阶礼包", .goods = prizes(1), .price = 1880, .left = 0},
            {.id = 3, .name = "三品进阶礼包", .goods = prizes(5), .price = 20, .money = Money::Silver}};
}

std::vector<EventTab> tabs() {
    const std::string rules =  // the longest
        "活动期间累计充值达到目标即可领取对应礼包，每档限领一次。充值得到的元宝照常到账，奖励请在活动结束前领取，"
        "逾期不再补发。礼包内物品按职业发放，绑定后不可交易。";
    const auto go = [](const Goal&) {};
    std::vector<EventTab> all = {
        {1, "累计充值", rewardPage({.goals = tiers, .rows = {.way = "前往充值", .go = go}, .deed = "充值"}), rules},
        {3, "登录狂欢", giftPage({.text = "庆典期间每日登录，皆有厚礼。", .tripleGold = 888}),
         "每天可领取一次，零点刷新。"},
        {4, "消费排行", spendingRank({.prizes = places, .goals = [] { return tiers(0); }}),
         "活动期间消费的元宝计入排行，奖励在活动结束后随信送上。"},
        {5, "进阶折扣",
         advanceOfferPage({.bought =
                               [] {
                                   return AdvanceOffer::System{124, 3};
                               }}),
         "每人限购一次，购买后立即生效。"},
        {6, "随机boss", randomBossPage(), "首领四处游荡，击败它们即可获得奖励。"},
        {7, "幸运抽奖", EventPage::of<RingPage>(), "每充值1000元宝可抽奖一次，次数当日有效。"},
        {8, "攻城战", contest}};
    all[6].isBare = true;
    all.push_back({9, "限时特卖", salePage({.offers = sales, .buy = [](const Sale&) {}}), "每日零点刷新，售完即止。"});
    int type = 10;
    for (const char* title : {"每日累充", "宝藏有礼", "消费送礼", "合成有礼", "节日兑换", "团购特惠"})
        all.push_back({type++, title, rewardPage({.goals = tiers}), ""});
    return all;
}
struct GalleryEvents : EventWindow {
    explicit GalleryEvents() : EventWindow({.title = "盛世庆典", .event = event(), .tabs = tabs}) {}
};

void show(int type, Goal::State state, int progress = 25000) {
    myRole().attr.level = 80;
    const int64_t now = GameGlobal().serverTime;
    std::vector<Goal> goals;
    for (int i = 1; i <= 7; ++i) goals.push_back({.id = i, .state = state, .progress = progress});
    if (state == Goal::Ahead) goals[0].state = Goal::Taken, goals[1].state = Goal::Ready;
    if (type == 3) goals[0].rewards = prizes(4);
    if (type == 5 || (type >= 7 && type <= 9)) goals.clear();  // nothing waits there
    event().told(type, {.goals = goals,
                        .start = now - 86400,
                        .end = now + 200000,
                        .total = progress,
                        .ranking = {{1, 0, "独孤求败", 90000}, {3, 0, "听雨轩主", 30000}}});
    PanelManager::push(make<GalleryEvents>())->showIndex(type);
}

}  // namespace

SHOW_VIEW(GalleryEvents) { show(1, Goal::Ahead); }
SHOW_VIEW(GalleryEventsGift) { show(3, Goal::Ready); }
SHOW_VIEW(GalleryEventsRank) { show(4, Goal::Ahead); }
SHOW_VIEW(GalleryEventsAdvance) { show(5, Goal::Taken); }
SHOW_VIEW(GalleryEventsBosses) { show(6, Goal::Ready); }
SHOW_VIEW(GalleryEventsRing) { show(7, Goal::Ahead); }
SHOW_VIEW(GalleryEventsContest) { show(8, Goal::Ahead); }
SHOW_VIEW(GalleryEventsSale) { show(9, Goal::Ahead); }
SHOW_VIEW(GalleryEventsNothing) { show(10, Goal::Taken, 70000); }
SHOW_VIEW(GalleryEventsOver) {
    struct Over : EventWindow {
        Over() : EventWindow({.title = "盛世庆典", .event = event(), .tabs = [] { return std::vector<EventTab>(); }}) {}
    };
    PanelManager::push(make<Over>());
}
