/*
 * Follows the recharge card through the days of the event and through what he does with it. The
 * server's message is repeated with equal and changed amounts, and the card has to come up just
 * when it says something new. Visiting the tab has to settle the card as well.
 */
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/events/SideTip.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/rebateActivity/RebateEvents.h"
#include "proto/goalact.h"
#include "tests/harness/TestClient.h"

TEST(Rebates, ACardTellsWhatTheNextRechargeBrings) {
    constexpr int kDay = 86400;
    const auto isTold = [](TestClient& client, int id, int64_t missing) {
        client.receive(m_goal_activity_notify_toc{.next_fetch_id = id, .next_need_gold = missing});
        client.seconds(1);
        return bool(Drive::find("SideTip_rebateRecharge"));
    };
    // Days 9 and 24 are the first and last that count. The day of opening is day 1 itself, hence
    // day - 1 days back.
    for (const auto& [day, isOn] : {std::pair{8, false}, {9, true}, {24, true}, {25, false}}) {
        TestClient client{inGame(level(80))};
        GameGlobal().openedTime = GameGlobal().serverTime - (day - 1) * kDay;
        EXPECT_EQ(isTold(client, 2, 700), isOn) << day;
    }
    TestClient client{inGame(level(80))};
    GameGlobal().openedTime = GameGlobal().serverTime - 10 * kDay;
    EXPECT_FALSE(isTold(client, 0, 0)) << "all are reached";
    EXPECT_TRUE(isTold(client, 2, 700));
    client.tap("SideTip_rebateRecharge/closeBtn");
    EXPECT_FALSE(isTold(client, 2, 700)) << "he knows";
    EXPECT_TRUE(isTold(client, 2, 300));
    client.tap("SideTip_rebateRecharge/go");
    client.seconds(1);
    EXPECT_TRUE(Drive::find("RebateActivityView"));
    PanelManager::clearView();

    // A smaller amount brings the card back once more, so that the next step can show it vanish
    // without a tap on it.
    EXPECT_TRUE(isTold(client, 2, 200));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REBATE_ACT_VIEW, kOpen);  // he goes there by himself
    client.seconds(1);
    PanelManager::clearView();
    client.seconds(1);
    EXPECT_FALSE(SideTip::isThere("rebateRecharge")) << "he has seen it";
}
