/*
 * Plays the timed offer from the server's message to its end, through a test client whose clock is
 * moved on by hand. Each test sends an info, lets time pass or taps, and then looks for the window
 * and the icon by their node names. Between them they cover the reminder, the end, a sleeping
 * phone, a change of role, an unknown id and a purchase.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/timerBuy/TimerBuyEvents.h"
#include "gamecore/ui/OfRole.h"
#include "proto/offers.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

struct TimedOffer : testing::Test {
    // The icon needs its view in the window layer, which the tests put there themselves.
    TimedOffer() { LayerManager().windowLayer->addChild(make<MainUIPushView>()); }
    void offer(int id, int64_t seconds, bool direct = false) {
        client.receive(m_timer_buy_info_toc{
            .show_id = id, .over_time = GameGlobal().serverTime + seconds, .is_direct_show = direct});
    }
    static bool isOpen() { return Drive::find("TimerBuyView"); }
    static bool reminds() { return Drive::find("MainUIPushView/push3"); }
    TestClient client{inGame(level(80))};
};

// On one clock: the reminder opens the window at 600, and it is closed at about 605. The second
// offer comes at 905 and ends at 1805; it starts the wait afresh, so the window is back at about
// 1505 and still open at 1810, after the end.
TEST_F(TimedOffer, ComesBackWhileItLastsAndEndsForGood) {
    offer(3, 1300);
    EXPECT_TRUE(reminds() && !isOpen());
    client.seconds(605);
    EXPECT_TRUE(isOpen());
    client.tap("TimerBuyView/closeBtn");
    client.seconds(300);
    offer(4, 900);
    EXPECT_FALSE(isOpen());
    client.seconds(605);
    EXPECT_TRUE(isOpen());
    client.seconds(300);
    EXPECT_TRUE(isOpen() && Drive::find("TimerBuyView/已结束")) << "who looks at it reads that it is over";
    EXPECT_FALSE(reminds());
    client.tap("TimerBuyView/openBtn");
    EXPECT_TRUE(Drive::find("该礼包的优惠时间已结束"));
    client.tap("TimerBuyView/closeBtn");
    // Closing after the end starts no new wait, so even 700 seconds bring nothing back.
    client.seconds(700);
    EXPECT_FALSE(isOpen());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TIMERBUY_VIEW, kOpen);
    client.frames(5);
    EXPECT_FALSE(isOpen());
}

TEST_F(TimedOffer, GoesAtATapWhereAPhoneHasSleptThroughItsEnd) {
    offer(3, 1300);
    // Moves the server's clock 5000 seconds on while the phone's timers stand still. The offer
    // ended 3700 seconds ago, yet its icon stays until the tap looks at the time.
    client.receive(m_system_heartbeat_toc{.server_time = GameGlobal().serverTime + 5000});
    client.tap("MainUIPushView/push3");
    client.frames(5);
    EXPECT_FALSE(isOpen() || reminds());
    EXPECT_TRUE(Drive::find("该礼包的优惠时间已结束"));
}

TEST_F(TimedOffer, OutlastsABrokenLineButNotItsRole) {
    offer(3, 1300);
    client.tap("MainUIPushView/push3");
    client.frames(5);
    Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    client.frames(5);
    EXPECT_TRUE(isOpen() && reminds());
    { const RoleEntry another(DataGlobal().myId + 1); }
    // Longer than the 600 of a reminder: one left over from the first role would open the window
    // here.
    client.seconds(605);
    EXPECT_FALSE(isOpen() || reminds());
}

TEST_F(TimedOffer, OfWhichNoTableTellsOpensNothing) {
    // Asks to be shown directly, so only the missing table row can keep it shut.
    offer(999, 900, true);
    client.seconds(5);
    EXPECT_FALSE(isOpen() || reminds());
}

TEST_F(TimedOffer, IsAcceptedAndGoes) {
    // A hundred hours, to see that the clock counts hours on and does not turn them into days.
    offer(1, 100 * 3600);
    client.tap("MainUIPushView/push3");
    client.frames(30);
    EXPECT_TRUE(Drive::find("TimerBuyView/100:00:00"));
    client.tap("TimerBuyView/openBtn");
    client.tap("AlertView/确定");
    client.sent<m_timer_buy_fetch_tos>();
    client.receive(m_timer_buy_fetch_toc{.err_code = 6, .reason = "元宝不足"});
    EXPECT_TRUE(isOpen() && Drive::find("元宝不足"));
    // The refusal above left the window open; only this empty info closes it.
    client.receive(m_timer_buy_info_toc{});
    client.frames(30);
    EXPECT_FALSE(isOpen() || reminds());
}

}  // namespace
