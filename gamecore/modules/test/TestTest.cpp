/*
 * Walks the whole round once: the window opens, a tap sends the greeting, and the answer's words
 * and count appear together in the label.
 */
#include "proto/test.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/test/TestEvents.h"
#include "tests/harness/TestClient.h"

TEST(Example, TheAnswerShowsInTheOpenWindow) {
    TestClient client{inGame(level(30))};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEST_VIEW, kOpen);
    client.tap("TestView/greet");
    client.sent<m_test_greet_tos>();
    client.receive(m_test_greet_toc{.words = "你好", .times = 2});
    EXPECT_NE(client.tree("TestView").find("你好（第2次）"), std::string::npos);
}
