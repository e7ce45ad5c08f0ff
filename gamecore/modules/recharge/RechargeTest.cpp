/*
 * Plays both player and server against a TestClient: a test raises an event or taps a button,
 * checks which request went out, feeds the answer back and checks what the game shows or
 * remembers. Gold is followed through both ways of buying, a phone's payment order and the
 * desktop's shop request. The rest covers the packages on sale, the tabs of the recharge window,
 * the growth fund, the way to the next VIP level and the end of the month card. Time moves only by
 * client.seconds and client.frames, so waits are part of each script and their lengths matter.
 */
#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/recharge/RechargeView.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/ui/Toggles.h"
#include "proto/fund.h"
#include "tests/harness/TestClient.h"

namespace {

// Raises the event directly instead of tapping in the shop, so a price need not belong to a listed
// package. The price is in yuan while pay_gold counts hundredths: 6 becomes 600.
void buy(double rmb, int package = 0) {
    Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_BUY, GoldBuy{.rmb = rmb, .goods_id = package});
}

TEST(BuyingGold, EachOrderIsPaidAtItsOwnPrice) {
    TestClient client{{.role = level(30), .phone = "android", .edition = "nyra_store_1"}};
    const auto paid = [] { return StandInPhone::here().last("pay"); };
    buy(6);
    EXPECT_EQ(client.sent<m_payment_request_tos>().pay_gold, 600);
    // The refusal names the price of the first order. Its reason has to reach the screen and
    // nothing may be handed to the phone, which is checked after the next order has gone out.
    client.receive(m_payment_request_toc{.err_code = 6, .reason = "订单金额有误", .pay_gold = 600});
    buy(30);
    EXPECT_EQ(client.sent<m_payment_request_tos>().pay_gold, 3000);
    EXPECT_FALSE(paid()) << "refused";
    EXPECT_TRUE(Drive::find("订单金额有误"));
    // The latest request was for 3000, yet this answer is for 600. What the phone is asked to
    // collect must come from the answer, 600 / 100 = "6", and not from the last tap.
    client.receive(m_payment_request_toc{.order_id = "7", .pay_gold = 600, .pay_conf_list = {{.callback_url = "u"}}});
    const auto order = nlohmann::json::parse(paid()->value(0));
    EXPECT_EQ(order["pay_money"], "6");
    EXPECT_EQ(order["cp_order_id"], "7");
    EXPECT_EQ(order["cp_notify_url"], "u");
    client.receive(m_payment_pay_result_toc{});
    buy(10000);
    // While isDebug is set, this largest price goes out as 10 hundredths, a tenth of a yuan. With
    // the flag off the same call gives 10000 * 100 = 1000000.
    EXPECT_EQ(client.sent<m_payment_request_tos>().pay_gold, 10) << "a trial costs a dime";
    client.receive(m_payment_pay_result_toc{});
    GameGlobal().isDebug = false;
    buy(10000);
    EXPECT_EQ(client.sent<m_payment_request_tos>().pay_gold, 1000000);
}

// One order may be under way at a time, whichever button is tapped. Each way an order can end must
// free the shop again, so the round of taps is repeated after every end.
TEST(BuyingGold, ImpatientFingersOrderOnce) {
    using End = std::function<void(TestClient&)>;
    // The desktop hears of refusal and success in the same message, told apart by err_code. On the
    // phone an order can be refused, cancelled in the payment dialog after it was granted, or
    // paid.
    const std::vector<End> desktop{[](auto&c) { c.receive(m_qqgold_shop_buy_toc{.err_code = 6}); },
                                   [](auto&c) { c.receive(m_qqgold_shop_buy_toc{}); }},
        android{[](auto&c) { c.receive(m_payment_request_toc{.err_code = 6}); },
                [](auto&c) {
                    c.receive(m_payment_request_toc{.order_id = "7", .pay_gold = 64800});
                    EXPECT_TRUE(StandInPhone::here().press("取消支付"));
                },
                [](auto&c) { c.receive(m_payment_pay_result_toc{}); }};
    for (const auto& [phone, edition, ends] : {std::tuple{"", "", desktop}, {"android", "nyra_store_1", android}}) {
        TestClient client{{.role = level(80), .phone = phone, .edition = edition}};
        openRecharge(RechargePage::Gold);
        client.receive(m_qqgold_shop_list_toc{.all_goods = {{1, 180, 21001800, 7}, {3, 6480, 21064800, 7}}});
        client.seconds(0.6f);
        // Adds up both kinds of request so that one count serves both platforms. Expecting 1 in
        // every round relies on allSent giving what was sent since it was last asked, not since
        // the start.
        const auto orders = [&] {
            for (int tap = 0; tap < 3; ++tap) client.tap("package3"), client.seconds(0.4f);
            client.tap("package1"), client.seconds(0.6f);
            client.tap("buyBtn"), client.seconds(0.6f);
            return client.allSent<m_qqgold_shop_buy_tos>().size() + client.allSent<m_payment_request_tos>().size();
        };
        EXPECT_EQ(orders(), 1u) << phone;
        for (size_t i = 0; i < ends.size(); ++i) {
            ends[i](client);
            client.seconds(0.6f);
            EXPECT_EQ(orders(), 1u) << phone << " after end " << i;
        }
    }
}

// An order that comes to nothing raises GOLD_NOT_BOUGHT once. The refusal makes it 1, the
// cancelled payment 2, and the successful one must leave it at 2.
TEST(BuyingGold, WhatIsNotPaidIsTold) {
    for (const auto& [phone, edition] : {std::pair{"android", "nyra_store_1"}, {"ios", "nollo_ios_1"}}) {
        TestClient client{{.role = level(30), .phone = phone, .edition = edition}};
        Scope scope;
        int told = 0;
        Dispatcher::addEventListener(scope, EventType::GOLD_NOT_BOUGHT, [&] { ++told; });
        client.receive(m_payment_request_toc{.err_code = 6, .reason = "订单金额有误"});
        EXPECT_EQ(told, 1) << phone << " refused";
        for (const char* answer : {"取消支付", "支付成功"}) {
            client.receive(m_payment_request_toc{.order_id = "7", .pay_gold = 600});
            EXPECT_TRUE(StandInPhone::here().press(answer));
            client.frames(2);
        }
        EXPECT_EQ(told, 2) << phone << " cancelled one of two";
    }
}

TEST(BuyingGold, ADesktopBuysWithoutAPublisher) {
    TestClient client{inGame()};
    buy(6, 1002);
    EXPECT_EQ(client.sent<m_qqgold_shop_buy_tos>().goods_id, 1002);
    EXPECT_TRUE(client.allSent<m_payment_request_tos>().empty());
    // An order arrives although none was asked for. With no publisher to pass it to, the player
    // gets a notice.
    client.receive(m_payment_request_toc{.order_id = "7", .pay_gold = 600});
    EXPECT_TRUE(Drive::find("当前版本暂不支持充值"));
}

TEST(GoldPackages, AreThoseOfThisPhone) {
    // The last number of a package says by its bits where it is sold: 7 = 1 + 2 + 4 is found in
    // each edition, 1 on android, 2 and 4 in one ios edition each. The desktop filters nothing and
    // lists all four.
    const std::vector<p_gold_goods> all = {
        {1, 180, 21001800, 7}, {2, 60, 21000600, 1}, {3, 300, 21003000, 2}, {4, 980, 21009800, 4}};
    for (const auto& [phone, edition, sold] : {std::tuple{"", "", "1234"},
                                               {"android", "nyra_store_1", "12"},
                                               {"ios", "vembra_iosappstore_1", "13"},
                                               {"ios", "nollo_ios_1", "14"}}) {
        TestClient client{{.role = level(30), .phone = phone, .edition = edition}};
        client.receive(m_qqgold_shop_list_toc{.all_goods = all});
        std::string ids;
        // Ids are joined in list order, so the comparison covers the order of the packages as well
        // as the choice.
        for (const auto& package : RechargeModel::getInstance().packages) ids += std::to_string(package.id);
        EXPECT_EQ(ids, sold) << edition;
    }
    EXPECT_TRUE(RechargeModel::isChest(all[0]) && !RechargeModel::isChest(all[1]));
    // Amounts are tenths of a yuan and take the picture of the highest step they reach: 299 is
    // 29.9 yuan and stays at 6, 300 reaches 30. Below the lowest step the lowest picture is used.
    for (const auto& [tenths, picture] : {std::pair{1, "6"}, {60, "6"}, {299, "6"}, {300, "30"}, {100000, "10000"}})
        EXPECT_EQ(RechargeModel::pictureOf({.amt = tenths}), "#goldBuy/icon_" + std::string(picture) + ".png");
}

TEST(GrowthFund, AStepSaysWhatBecameOfIt) {
    TestClient client{inGame(level(80))};
    constexpr int kFunds = 91, kSteps = 31, kTaken = 2;
    // Without this switch RechargeView::getPages leaves out the investment page and there would be
    // no goal to look at.
    MainUIModel::getInstance().onSaveIconList({kFunds});
    openRecharge(RechargePage::Investment);
    for (const auto& [state, words] : {std::pair(0, "未达成"), {1, "领 取"}, {kTaken, "已领取"}, {3, "已错过"}}) {
        m_growth_fund_info_toc info{.type = 1, .gold_id = 1, .list = {{1, state}}};
        // The other steps are at least taken, so step 1 is the only one that can be unreached or
        // ready: for states 0 to 3 the rest get 2, 2, 2 and 3.
        for (int step = 2; step <= kSteps; ++step) info.list.push_back({step, std::max(state, kTaken)});
        client.receive(info);
        client.seconds(0.2);
        const Node* button = Drive::find("RechargeView/goal1/claim");
        ASSERT_TRUE(button) << words;
        EXPECT_EQ(button->getText(), words);
    }
}

TEST(RechargeWindow, AnIndexNamesAPageWhicheverThereAre) {
    constexpr int kFunds = 91, kCard = 92, kGroupGifts = 26, kPhone = 27;
    struct Case {
        std::set<int> on;
        std::vector<int> tabs;  // chosen by the indexes 1 to 4
    };
    // The first pair of switches opens no page here, so every index ends at tab 1. With the card
    // alone the tabs are gold and card, and the closed indexes 2 and 3 lead to the last tab, 2,
    // just as 4 does.
    for (const auto& [on, tabs] : {Case{{kGroupGifts, kPhone}, {1, 1, 1, 1}}, Case{{kFunds, kCard}, {1, 2, 3, 4}},
                                   Case{{kCard}, {1, 2, 2, 2}}, Case{{kFunds}, {1, 2, 3, 3}}}) {
        TestClient client{inGame(level(30))};
        MainUIModel::getInstance().onSaveIconList({on.begin(), on.end()});
        for (int index = 1; index <= 4; ++index) {
            openRecharge(index);
            client.frames(2);
            const auto* window = PanelManager::getView<RechargeView>();
            ASSERT_TRUE(window);
            // Indexes count from 1, the vector from 0.
            EXPECT_EQ(window->getTabBar()->getSelectedIndex(), tabs[size_t(index) - 1]) << on.size() << " " << index;
        }
    }
}

TEST(VipWay, IsNeverNegativeAndEndsAtTheTop) {
    TestClient client{inGame()};
    const int top = VipModel::topLevel();
    struct Case {
        int level;
        int64_t charged, missing;
        int next;
    };
    // 599 of 600 leaves 1. Level 1 with 99999 charged has more than level 2 needs, so 0 is missing
    // and not a negative sum. Levels beyond the top count as the top, and -1 counts as 0.
    for (const auto& c : {Case{0, 0, 600, 1}, Case{0, 599, 1, 1}, Case{1, 600, 2400, 2}, Case{1, 99999, 0, 2},
                          Case{top, 99999999, 0, top}, Case{top + 5, 99999999, 0, top}, Case{-1, 0, 600, 1}}) {
        const auto way = VipModel::wayFrom(c.level, c.charged);
        EXPECT_EQ(way.missing(), c.missing) << c.level;
        EXPECT_EQ(way.next, c.next) << c.level;
        EXPECT_EQ(way.isTop(), c.next == top) << c.level;
    }
}

TEST(MonthCard, EndsWithItsLastSecondForWhoeverAsks) {
    TestClient client{inGame()};
    const int64_t now = GameGlobal().serverTime;
    client.receive(m_vip_info_toc{.vip_level = 2, .expiration_time = now + 5});
    // No message comes in between: the client must end the card by its own clock, still valid at
    // 3.5 of 5 seconds and gone at 6.5.
    client.seconds(3.5f);
    EXPECT_TRUE(DataGlobal().month_vip);
    client.seconds(3);
    EXPECT_FALSE(DataGlobal().month_vip);
    EXPECT_EQ(DataGlobal().month_vip_lv, 0);
    // The limit itself is not yet soon: exactly three days, 259200 seconds, is false, and one
    // second less is true.
    client.receive(m_vip_info_toc{.vip_level = 2, .expiration_time = GameGlobal().serverTime + 3 * 86400});
    EXPECT_FALSE(YueKaModel::getInstance().endsSoon());
    client.receive(m_vip_info_toc{.vip_level = 2, .expiration_time = GameGlobal().serverTime + 3 * 86400 - 1});
    EXPECT_TRUE(YueKaModel::getInstance().endsSoon());
}

TEST(MonthCard, ConfirmedTwiceOnASlowLineIsBoughtOnce) {
    constexpr int kCard = 92;
    TestClient client{inGame(level(80))};
    MainUIModel::getInstance().onSaveIconList({kCard});
    openRecharge(RechargePage::MonthCard);
    client.seconds(0.6f);
    // Goes through the whole purchase, the button and then the confirmation, and returns how many
    // requests that sent.
    const auto buy = [&] {
        client.tap("RechargeView/buyBtn"), client.seconds(0.6f);
        client.tap("AlertView/确 定"), client.seconds(0.6f);
        return client.allSent<m_vip_buy_tos>().size();
    };
    // No answer arrives between the two rounds, so the sum shows that the second one sent nothing.
    // The refusal below must then lift the block.
    EXPECT_EQ(buy() + buy(), 1u);
    client.receive(m_vip_buy_toc{.err_code = 6, .reason = "元宝不足"});
    EXPECT_EQ(buy(), 1u) << "refused, he may try again";
}

}  // namespace
