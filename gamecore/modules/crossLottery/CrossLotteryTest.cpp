#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/crossLottery/CrossDuBaoView.h"
#include "gamecore/modules/crossLottery/CrossLotteryEvents.h"
#include "gamecore/modules/crossLottery/CrossLotteryModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/UIButton.h"
#include "proto/recharge.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = CrossLotteryModel;

TEST(CrossLottery, WhichSumsStillBuyShares) {
    const struct {
        int left;
        std::vector<int32_t> used;
        int status;
        const char* open;  // 6, 30, 198 元
    } cases[] = {{60, {}, 1, "yyy"}, {33, {3000}, 1, "yny"},       {32, {}, 1, "yyn"}, {3, {}, 1, "ynn"},
                 {0, {}, 1, "nnn"},  {60, {600, 19800}, 1, "nyn"}, {60, {}, 2, "nnn"}};
    for (const auto& c : cases) {
        Model model;
        EXPECT_FALSE(model.mayBuy(Model::kOffers[0])) << "the period is not known yet";
        model.now = m_cross_lottery_info_toc{.remain_amount = c.left, .status = c.status, .has_buy_gold = c.used};
        std::string open;
        for (const auto& offer : Model::kOffers) open += model.mayBuy(offer) ? 'y' : 'n';
        EXPECT_EQ(open, c.open) << c.left << " left";
    }
}

TEST(CrossLottery, HistoriesKnowTheirOwnNumbers) {
    constexpr int64_t kMe = 7;
    Model model;
    model.history = {{.id = 1, .role_id = 9}, {.id = 3, .role_id = kMe}, {.id = 2}};
    model.own = {{.id = 2, .my_no_list = {5}}, {.id = 3, .role_id = kMe, .my_no_list = {8, 9}}};
    const auto all = model.periods(Model::All, kMe);
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[0].my_no_list, (std::vector<int32_t>{8, 9}));
    EXPECT_TRUE(all[2].my_no_list.empty() && all[2].id == 1);
    ASSERT_EQ(model.periods(Model::Won, kMe).size(), 1u);
    EXPECT_EQ(model.periods(Model::Joined, kMe).front().id, 3);
}

TEST(CrossLottery, TheEarlierMomentReadsAsEarlier) {
    EXPECT_LT(Model::moment(1750000000005), Model::moment(1750000000050));
    EXPECT_LT(Model::moment(1750000000050), Model::moment(1750000000500));
}

TEST(CrossLottery, WhoWonSeesIt) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW, kOpen);
    const struct {
        int status, winner;
        bool isHis;
    } cases[] = {
        {Model::OnSale, 12, false}, {Model::Drawn, 13, false}, {Model::Drawn, 0, false}, {Model::Drawn, 12, true}};
    for (const auto& c : cases) {
        client.receive(m_cross_lottery_info_toc{
            .id = 1, .need_amount = 60, .status = c.status, .award_no = c.winner, .my_no_list = {11, 12}});
        client.frames(2);
        EXPECT_EQ(Drive::find("CrossDuBaoView/won") != nullptr, c.isHis) << c.status << ' ' << c.winner;
    }
}

TEST(CrossLottery, NoSecondOrderBeforeTheFirstIsAnswered) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW, kOpen);
    client.frames(2);
    const auto press = [&](const char* path) {
        auto* button = dynamic_cast<UIButton*>(Drive::find(path));
        ASSERT_TRUE(button) << path;
        button->simulateClick();
        client.frames(2);
    };
    EXPECT_FALSE(dynamic_cast<UIButton*>(Drive::find("CrossDuBaoView/buyBtn"))->isEnabled());
    m_cross_lottery_info_toc period{.need_amount = 60, .remain_amount = 60, .status = 1};
    client.receive(period);
    client.frames(2);
    press("CrossDuBaoView/buyBtn");
    press("CrossDuBaoBuyView/buy6"), press("CrossDuBaoBuyView/buy30");
    const auto orders = client.allSent<m_qqgold_shop_buy_tos>();
    ASSERT_EQ(orders.size(), 1u);
    EXPECT_EQ(orders[0].type, 1) << "an order of its own kind";
    const auto isOpen = [](const char* path) { return dynamic_cast<UIButton*>(Drive::find(path))->isEnabled(); };
    period.remain_amount = 58;
    client.receive(period);
    client.seconds(5);
    EXPECT_FALSE(isOpen("CrossDuBaoBuyView/buy6")) << "others bought; his own payment goes on";
    Dispatcher::dispatchEvent(EventType::GOLD_NOT_BOUGHT);
    client.frames(2);
    EXPECT_TRUE(isOpen("CrossDuBaoBuyView/buy6")) << "he thought better of it";
    press("CrossDuBaoBuyView/buy6");
    client.sent<m_qqgold_shop_buy_tos>();
    client.receive(m_qqgold_shop_buy_toc{});
    period.has_buy_gold = {600}, period.remain_amount = 59;
    client.receive(period);
    client.frames(2);
    EXPECT_FALSE(dynamic_cast<UIButton*>(Drive::find("CrossDuBaoBuyView/buy6"))->isEnabled()) << "it is used";
    press("CrossDuBaoBuyView/buy30");
    EXPECT_EQ(client.sent<m_qqgold_shop_buy_tos>().goods_id, 1003);
}

TEST(CrossLottery, AShareIsPaidOnceWhateverBecomesOfTheLine) {
    TestClient client{{.role = level(80), .phone = "android", .edition = "nyra_store_1"}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_DUBAO_VIEW, kOpen);
    client.receive(m_cross_lottery_info_toc{.id = 4, .need_amount = 60, .remain_amount = 60, .status = 1});
    client.seconds(0.6f);
    client.tap("CrossDuBaoView/buyBtn");
    const auto orders = [&] {
        client.seconds(0.6f);
        if (auto* button = dynamic_cast<UIButton*>(Drive::find("CrossDuBaoBuyView/buy198")); button->isEnabled())
            button->simulateClick();
        return client.allSent<m_payment_request_tos>().size();
    };
    const auto cut = [] {
        Awaited::lineLost();
        Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    };
    GameGlobal().netState = 1;
    EXPECT_EQ(orders(), 0u);
    GameGlobal().netState = 0;
    EXPECT_EQ(orders(), 1u) << "the first one never left";
    cut();
    EXPECT_EQ(orders(), 1u) << "the answer was lost: nobody took money";
    client.receive(m_payment_request_toc{.order_id = "7", .pay_gold = 19800});
    cut();
    EXPECT_EQ(orders(), 0u) << "the publisher takes it";
    Dispatcher::dispatchEvent(EventType::REQUEST_GOLD_BUY, GoldBuy{.rmb = 30});
    EXPECT_EQ(client.sent<m_payment_request_tos>().type, 0);
    client.receive(m_payment_request_toc{.err_code = 6});
    EXPECT_EQ(orders(), 0u) << "something else was refused";
}

TEST(CrossLottery, WhoHasWonIsToldOnce) {
    TestClient client{inGame(level(80))};
    m_cross_lottery_info_toc period{.id = 4, .item_id = 2060005, .status = Model::BeingDrawn, .my_no_list = {100007}};
    const auto isTold = [&](int status, int number) {
        period.status = status, period.award_no = number;
        client.receive(period);
        client.seconds(1);
        const bool shown = Drive::find("CrossDuBaoWonView") != nullptr;
        if (shown) PanelManager::clearView();
        return shown;
    };
    EXPECT_FALSE(isTold(Model::BeingDrawn, 0));
    EXPECT_TRUE(isTold(Model::Drawn, 100007));
    EXPECT_FALSE(isTold(Model::Drawn, 100007));
    period.id = 5;
    EXPECT_FALSE(isTold(Model::Drawn, 100008)) << "somebody else has";
}

}  // namespace
