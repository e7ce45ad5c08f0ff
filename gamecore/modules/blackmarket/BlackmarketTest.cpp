/*
 * Plays the market through a test client: messages are fed in as if from the server, buttons are
 * tapped by their path, and the requests that went out are counted. The cases cover the delayed
 * question after icon lists, the life of the red dot, a purchase with its confirmation, and the
 * window as stock and time run out. Steps within a case build on each other, so their order
 * matters.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/blackmarket/BlackmarketController.h"
#include "gamecore/modules/blackmarket/BlackmarketModel.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kOre = 20000631, kGems = 20505003, kFlowers = 20503001;

struct Blackmarket : testing::Test {
    // One offer with 10 pieces, of which the given number is sold, so 10 or more means sold out.
    // The market began a minute ago and ends after the given seconds.
    static m_black_market_info_toc info(bool canBuy, int sold, int64_t seconds = 100) {
        const int64_t now = GameGlobal().serverTime;
        return {.start_time = now - 60,
                .end_time = now + seconds,
                .can_buy = canBuy,
                .list = {{kOre, true, 5, 500, 1000, "5", sold, 10}}};
    }
    void open(bool close = false) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BLACKMARKET_VIEW, OpenClose{close});
        client.frames(30);
    }
    static bool sees(const char* path) { return Drive::find(path) != nullptr; }
    // Counts the questions since the last call, because reading them takes them out. A bare
    // asked() therefore sets the count back to zero.
    size_t asked() { return client.allSent<m_black_market_info_tos>().size(); }
    TestClient client{inGame(level(80))};
    BlackmarketModel& model = BlackmarketModel::getInstance();
};

TEST_F(Blackmarket, ABurstOfIconListsAsksOnce) {
    client.seconds(2);
    asked();
    auto& icons = MainUIModel::getInstance();
    // A list without 2091 switches the market's icon off.
    icons.onSaveIconList({2090});
    client.seconds(2);
    EXPECT_EQ(asked(), 0u) << "switched off";
    // The lists come 0.4 seconds apart, and each restarts the one-second wait. After 1.2 seconds
    // nothing has gone out yet; one more second lets the last wait end.
    for (int i = 0; i < 3; ++i) icons.onSaveIconList({2091}), client.seconds(0.4);
    EXPECT_EQ(asked(), 0u);
    client.seconds(1);
    EXPECT_EQ(asked(), 1u);
    // Off and on again within the same second still makes one question.
    client.receive(m_icon_switch_toc{.icon_id = 2091, .op_type = 0});
    client.receive(m_icon_switch_toc{.icon_id = 2091, .op_type = 1});
    client.seconds(2);
    EXPECT_EQ(asked(), 1u) << "it came while he plays";
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    client.seconds(2);
    EXPECT_EQ(asked(), 1u) << "other goods";
}

TEST_F(Blackmarket, TheRedDotGoesForGoodOnceItWasFollowed) {
    client.receive(info(false, 0));
    EXPECT_FALSE(model.isNotice()) << "may not buy";
    // 11 sold of 10 counts as sold out, since isSoldOut compares with >=.
    client.receive(info(true, 11));
    EXPECT_FALSE(model.isNotice()) << "sold out, as the stamp says";
    // No dot is lit yet, so setClickStatus ignores this visit and the next stock may still light
    // it.
    open(), open(true);
    client.receive(info(true, 9));
    EXPECT_TRUE(model.isNotice()) << "opened before there was a dot";
    // Now sold out, yet the dot stays: updateInfo puts it out only after a click.
    client.receive(info(true, 10));
    EXPECT_TRUE(model.isNotice());
    open();
    client.receive(info(true, 0));
    EXPECT_FALSE(model.isNotice());
    open(true);
    client.receive(info(true, 0));
    EXPECT_FALSE(model.isNotice());
    // With another role the remembered click is gone, so the same stock lights the dot again.
    RoleEntry(DataGlobal().myId + 1);
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.receive(info(true, 0));
    EXPECT_TRUE(model.isNotice()) << "another role has not seen it";
}

TEST_F(Blackmarket, APurchaseIsConfirmedAndFollowedByTheNewStock) {
    open();
    client.receive(info(false, 0));
    EXPECT_TRUE(sees("BlackmarketView/获得入场资格后方可购买") && !sees("BlackmarketView/购买"));
    client.receive(info(true, 9));
    asked();
    client.tap("BlackmarketView/buyBtn");
    EXPECT_TRUE(client.allSent<m_black_market_buy_tos>().empty());
    client.tap("AlertView/确 定");
    EXPECT_EQ(client.sent<m_black_market_buy_tos>().type_id, kOre);
    // The unanswered purchase is kept by the controller and not by the window, so closing and
    // opening does not release it.
    open(true), open();
    client.receive(info(true, 9));
    client.tap("BlackmarketView/buyBtn");
    client.tap("AlertView/确 定");
    EXPECT_TRUE(client.allSent<m_black_market_buy_tos>().empty()) << "he came back before the answer";
    asked();
    client.receive(m_black_market_buy_toc{});
    EXPECT_EQ(asked(), 1u);
    client.receive(m_black_market_buy_toc{.err_code = 1401, .reason = "已经售罄"});
    EXPECT_TRUE(sees("已经售罄"));
    EXPECT_EQ(asked(), 1u);

    client.seconds(1);
    GameUtil::setAlertTag("blackmarkettag", true, "9999元宝");  // nobody asks him any more
    // No dialog comes between the two taps; the second finds the first purchase unanswered and
    // sends nothing.
    for (int i = 0; i < 2; ++i) client.tap("BlackmarketView/buyBtn");
    EXPECT_EQ(client.allSent<m_black_market_buy_tos>().size(), 1u);
}

TEST_F(Blackmarket, TheWindowFollowsTheStockAndTheClock) {
    open();
    auto now = info(true, 10, 2);
    now.list.push_back({kGems, true, 1, 198, 660, "3", 0, 10});
    now.list.push_back({kFlowers, true, 1, 198, 660, "3", 0, 10});
    client.receive(now);
    client.frames(2);
    EXPECT_TRUE(sees("BlackmarketView/offer20000631/out") && !sees("BlackmarketView/offer20505003/out"));
    EXPECT_FALSE(sees("BlackmarketView/已结束"));
    // The market had 2 seconds left, so 3 take it past its end while the offers stay on show.
    client.seconds(3);
    EXPECT_TRUE(sees("BlackmarketView/已结束") && sees("BlackmarketView/offer20503001"));
    client.tap("BlackmarketView/offer20503001/buyBtn");
    EXPECT_FALSE(sees("AlertView")) << "nobody pays him any more";
    asked();
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    // No time has passed since NEW_DAY, so this question is the open window's own; the one for the
    // icon still waits out its second.
    EXPECT_EQ(asked(), 1u) << "he brings new goods at midnight";
    // The end must not be 0 here: refresh would take that for no answer yet and would not show the
    // text for an empty market.
    client.receive(m_black_market_info_toc{.end_time = 1});
    client.frames(2);
    EXPECT_TRUE(!sees("BlackmarketView/offer20503001") && sees("BlackmarketView/黑市商人还没有带来货物"));
}

}  // namespace
