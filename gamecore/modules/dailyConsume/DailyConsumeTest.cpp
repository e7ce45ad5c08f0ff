/*
 * Sends spending reports to an open window and looks for the progress in its tree. The first
 * report brings its own threshold for goal 1, the later ones bring none, so that the table's must
 * show for goal 2. At the end a reached goal is claimed and the request checked.
 */
#include "gameconfig/consume_activity.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "proto/consume.h"
#include "tests/harness/TestClient.h"

TEST(DailyConsume, TheServersThresholdsHoldElseThoseOfTheTable) {
    TestClient client{inGame(level(60))};
    const auto& rows = gameconfig::consume_activity[GameUtil::getDayOfTheWeek()];
    // The second goal's threshold is read from today's rows, so the test holds on each weekday.
    // The reports then probe it one below and exactly at it.
    const int64_t ofTable = rows[1]->need_consume_gold;
    Dispatcher::openByName("OPEN_CLOSE_DAILYCONSUME_VIEW", OpenClose{});
    client.receive(m_consume_activity_info_toc{
        .fetched_list = {}, .consume_gold = 5000, .rewards_list = {{1, 5001, {{22700101, 1, 1}}}}});
    EXPECT_NE(client.tree("DailyConsumeView").find("5000/5001"), std::string::npos);
    client.receive(m_consume_activity_info_toc{.fetched_list = {1}, .consume_gold = ofTable - 1});
    EXPECT_NE(client.tree("DailyConsumeView").find(std::to_string(ofTable - 1) + "/" + std::to_string(ofTable)),
              std::string::npos);
    client.receive(m_consume_activity_info_toc{.fetched_list = {1}, .consume_gold = ofTable});
    // Succeeds only if reaching the threshold exactly makes the goal ready.
    client.tap("DailyConsumeView/goal2/claim");
    EXPECT_EQ(client.sent<m_consume_activity_fetch_tos>().id, 2);
}
