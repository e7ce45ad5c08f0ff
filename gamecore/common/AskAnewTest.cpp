/*
 * Checks when windows send their requests: again after a login and on a new day, not once closed,
 * and not twice while an answer is due. The test client plays the server by feeding in replies.
 * The counts are of messages sent since the last look, as allSent() hands them over once.
 */
#include "gamecore/common/AskAnew.h"
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "proto/checkIn.h"
#include "proto/fame.h"
#include "proto/system.h"
#include "proto/td.h"
#include "tests/harness/TestClient.h"

TEST(AskAnew, AWindowHasItsAnswerAfterABrokenLineAndOnANewDay) {
    TestClient client{inGame(level(80))};
    const auto login = [&] {
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        client.seconds(6);
    };
    const auto asked = [&] { return client.allSent<m_td_info_tos>().size(); };
    const auto openClose = [&](OpenClose how) {
        Dispatcher::openByName("OPEN_CLOSE_TD_BOSS_ENTRY_VIEW", how);
        client.frames(30);
    };
    login();
    openClose(kOpen);
    EXPECT_EQ(asked(), 1u);
    login();
    EXPECT_EQ(asked(), 1u);
    // Takes away what the logins have sent, so that the count below is of the new day alone.
    client.allSent<m_halloffame_fb_info_tos>();
    // 86400 seconds are one day, so the heartbeat moves the server's time past midnight.
    client.receive(m_system_heartbeat_toc{.server_time = TestApp::kStart + 86400});
    client.seconds(11);
    EXPECT_EQ(asked(), 1u);
    EXPECT_EQ(client.allSent<m_halloffame_fb_info_tos>().size(), 1u) << "counts on the main screen, too";
    openClose(kClose);
    login();
    EXPECT_EQ(asked(), 0u) << "it is closed";
}

TEST(AskOnce, ItsOwnReplyEndsIt) {
    TestClient client{inGame()};
    client.open("CheckInView");
    CheckInModel::getInstance().month = {.checks = {1, 2, 3, 4, 5}};  // the gifts of two days and of five
    CheckInModel::getInstance().changed();
    const auto asks = [&] {
        client.tap("CheckInView/take");
        const size_t sent = client.allSent<m_sign_in_reward_tos>().size();
        // More than a second goes by, yet the request stays open until its reply.
        client.seconds(1.1);
        return sent;
    };
    EXPECT_EQ(asks(), 1u);
    EXPECT_EQ(asks(), 0u) << "not answered yet";
    client.receive(m_sign_in_reward_toc{.reward_id = 2});
    EXPECT_EQ(asks(), 1u) << "the next one";
}
