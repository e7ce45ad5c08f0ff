/*
 * Plays the recharge days against a pretended server: opens the window, feeds it lists, taps
 * claims and looks at what is sent. The steps build on each other, since the window and its
 * records stay from one to the next.
 */
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/chongZhiHuiKui/ChongZhiHuiKuiEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "proto/competition.h"
#include "tests/harness/TestClient.h"

TEST(RechargeReturn, EachRowBelongsToTheEntryWithItsId) {
    TestClient client{inGame(level(60))};
    const auto open = [&](int type) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHONGZHIHUIKUI_VIEW, OpenClose{.index = type});
        client.frames();
    };
    // Glow and dot exclude each other: the button glows until something can be taken.
    const auto glows = [] { return HudEntries::feature("competition").glows(); };
    EXPECT_TRUE(glows());
    open(1);
    EXPECT_EQ(client.sent<m_competition_pay_info_tos>().type, 1);
    // Entry 99 has no row and row 2 has no entry. Were they matched by place instead of id, goal 3
    // would not get its state and the claim would carry a wrong id.
    client.receive(
        m_competition_pay_info_toc{1, 0, 5000, {{99, 1}, {3, 1}, {1, 3}}});  // a stranger, and one is missing
    EXPECT_FALSE(glows()) << "its dot calls the player";
    client.tap("ChongZhiHuiKuiView/goal3/claim");
    EXPECT_EQ(client.sent<m_competition_pay_get_reward_tos>().id, 3);
    // A refusal must not lead to a new request; the success after it must.
    client.receive(m_competition_pay_get_reward_toc{.err_code = 25, .type = 1, .id = 3});
    EXPECT_TRUE(client.allSent<m_competition_pay_info_tos>().empty());
    client.receive(m_competition_pay_get_reward_toc{.type = 1, .id = 3});
    EXPECT_EQ(client.sent<m_competition_pay_info_tos>().type, 1);

    // This list makes row 2 ready without having been asked for.
    client.receive(m_competition_rank_info_toc{.type = 1, .gold = 9000, .list = {{2, 1}}});  // it comes by itself
    client.frames();
    client.tap("ChongZhiHuiKuiView/goal2/claim");
    EXPECT_EQ(client.sent<m_competition_pay_get_reward_tos>().id, 2);

    // Index 2 has to replace the hammer's window and ask for list 4.
    open(2);  // the other days have a window of their own
    EXPECT_NE(client.tree("ChongZhiHuiKuiView").find("套装比拼"), std::string::npos);
    EXPECT_EQ(client.sent<m_competition_pay_info_tos>().type, 4);
}
