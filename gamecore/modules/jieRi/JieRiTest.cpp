#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/jieRi/JieRiEvents.h"
#include "proto/jieri.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

namespace {
/// A festival of each page, by its row.
enum Row { Login = 1, Wheel = 3, Shop = 5, DayRecharge = 6 };

struct Holiday {
    explicit Holiday(std::vector<int> rows, int page = 0, int level = 80) : client(inGame(::level(level))) {
        m_festival_list_toc list;
        const int64_t now = GameGlobal().serverTime;
        for (const int row : rows) list.details.push_back({row, now - 100, now + 5000});
        client.receive(list);
        if (page) open(page);
    }
    void open(int page) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERI_VIEW, OpenClose{.index = page});
        client.seconds(1.5);
    }
    bool shows(const std::string& text) { return client.tree("JieRiView").find(text) != std::string::npos; }
    TestClient client;
};
}  // namespace

TEST(Holidays, TheListIsAskedForOnceHeIsGrownAndTheServerIsOlder) {
    const struct {
        int level, day;
        bool isMerged, asks;
    } cases[] = {{29, 25, false, false},
                 {30, 25, false, true},
                 {80, 3, false, false},
                 {80, 4, false, true},
                 {80, 2, true, true}};
    for (const auto& c : cases) {
        TestClient client{inGame(level(c.level))};
        client.seconds(6);
        client.allSent<m_festival_list_tos>();
        GameGlobal().isMerge = c.isMerged;
        GameGlobal().serverTime = GameGlobal().openedTime + (c.day - 1) * 86400;
        Dispatcher::dispatchEvent(EventType::NEW_DAY);
        client.seconds(6);
        EXPECT_EQ(client.allSent<m_festival_list_tos>().size(), size_t(c.asks)) << c.level << " " << c.day;
    }
}

TEST(Holidays, TabsAreWhatRunsNow) {
    Holiday day({Login, 999});
    const int64_t now = GameGlobal().serverTime;
    day.client.receive(m_festival_list_toc{{{Login, now - 100, now + 5000},
                                            {DayRecharge, now - 100, now + 5000},
                                            {Wheel, now + 5000, now + 9000},
                                            {999, 0, now + 5000}}});
    day.open(1);
    EXPECT_TRUE(day.shows("登录有礼"));
    EXPECT_FALSE(day.shows("欢乐转盘")) << "it has not begun";
}

TEST(Holidays, WhoLooksForRewardsLearnsWhetherSomeWaitThere) {
    constexpr int kRewards = 3, kToShow = 2;
    Holiday day({Login});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{{.index = kRewards}});
    EXPECT_EQ(day.client.sent<m_festival_request_isreward_tos>().type, kToShow);
}

TEST(Holidays, LinksCountTheTabs) {
    constexpr int kRecharges = 6;
    Holiday day({Wheel, DayRecharge});
    day.client.allSent<m_festival_info_tos>();
    Links::open(Links::Chat, 209, {2});
    day.client.seconds(0.5);
    EXPECT_EQ(day.client.sent<m_festival_info_tos>().type, kRecharges);
}

TEST(Holidays, TheWindowOpensByItselfWhereSomethingWaits) {
    const struct {
        int32_t type, flag;
        bool isCross, opens;
    } cases[] = {{1, 1, false, true}, {1, 0, false, false}, {2, 1, false, false}, {1, 1, true, false}};
    for (const auto& c : cases) {
        Holiday day({Login, DayRecharge});
        DataGlobal().is_cross_server = c.isCross;
        day.client.receive(m_festival_request_isreward_toc{c.type, {0, c.flag}});
        day.client.seconds(6);
        EXPECT_EQ(!day.client.tree("JieRiView").empty(), c.opens) << c.type << c.flag << c.isCross;
    }
}

TEST(Holidays, RowsOfALadderNameThePlaceOfTheirState) {
    Holiday day({DayRecharge}, 6);
    day.client.receive(m_festival_info_toc{.type = 6, .status = {2, 0, 1}, .ids = {3, 1}, .pay_total = 14000});
    day.client.seconds(1.5);
    day.client.tap("JieRiView/goal2/claim");
    EXPECT_EQ(day.client.sent<m_festival_fetch_tos>().id, 2) << "the first row of this ladder";
    EXPECT_TRUE(day.shows("已领取"));
}

TEST(Holidays, WhatTheWheelDrewIsPaidOnce) {
    constexpr int kWheel = 3, kPrize = 2;
    enum Does { Watches, Leaves, IsAway };
    const struct {
        int cell;
        bool wins;
        Does does;
        size_t claims;
    } cases[] = {{9, true, Watches, 1}, {7, false, Watches, 0}, {9, true, Leaves, 1},
                 {9, true, IsAway, 1},  {40, true, Watches, 1}, {0, false, Watches, 0}};
    for (const auto& c : cases) {
        Holiday day({Login, Wheel}, c.does == IsAway ? 1 : kWheel);
        day.client.receive(m_festival_lottery_toc{.times = 2, .reward_id = c.cell, .is_reward = c.wins});
        day.client.seconds(0.5);
        if (c.does == Leaves) day.open(1);
        day.client.seconds(12);
        size_t claims = 0;
        for (const auto& m : day.client.allSent<m_festival_fetch_tos>()) claims += m.type == kWheel && m.id == kPrize;
        EXPECT_EQ(claims, c.claims) << c.cell << " " << c.does;
    }
}

TEST(MysteryShop, WhatIsLeftComesFirstThenWhatCostsMore) {
    constexpr int kShop = 97;
    // a stock of five, nothing left of it; two without a stock; one of which he has bought all
    Holiday day({Shop}, kShop);
    day.client.receive(m_shop_items_toc{.shop_id = 7001,
                                        .sale_list = {7001002, 7001005, 7001008, 7001001, 7009999},
                                        .amount_list = {0, 0, 0, 0},
                                        .today_bought_list = {0, 0, 0, 5},
                                        .total_bought_list = {0, 0, 0, 5}});
    day.client.seconds(0.5);
    const std::string tree = day.client.tree("JieRiView");
    size_t before = 0;
    for (const char* offer : {"offer7001005", "offer7001008", "offer7001002", "offer7001001"}) {
        const size_t at = tree.find(offer);
        ASSERT_NE(at, std::string::npos) << offer;
        EXPECT_GT(at, before) << offer;
        before = at;
    }
    EXPECT_TRUE(day.shows("已售罄") && day.shows("已购买"));
}
