#include "gamecore/manager/ProtoManager.h"

#include <gtest/gtest.h>

#include "engine/files/Settings.h"
#include "gamecore/manager/TestServer.h"
#include "gamecore/manager/TimerManager.h"
#include "proto/system.h"
#include "tests/harness/TestApp.h"

namespace {

struct Messages : testing::Test {
    static void start() {
        TimerManager::init();
        ProtoManager::init();
    }
    static void heartbeat(int time) { TestServer::tell(m_system_heartbeat_toc{.server_time = time}); }
    std::string told;
    void listen() {
        ProtoManager::addListenServer(
            [this](const m_system_heartbeat_toc& m) { told += std::to_string(m.server_time) + " "; });
        ProtoManager::addListenServer(
            [this](const m_system_error_toc& m) { told += "error" + std::to_string(m.error_no) + " "; });
    }
};

TEST_F(Messages, AQueueSpreadsThemOverFrames) {
    TestApp app({.start = [] {
        Settings::setText("needtimerproto", "needtimerproto");
        start();
    }});
    std::vector<int> heard;
    ProtoManager::addListenServer([&](const m_system_heartbeat_toc& m) {
        heard.push_back(int(m.server_time));
        if (m.server_time == 3) throw std::runtime_error("a fault of one listener");
    });
    for (int i = 0; i < 20; ++i) heartbeat(i);
    std::vector<size_t> perFrame;
    for (size_t before = 0; heard.size() < 20 && perFrame.size() < 9; before = heard.size()) {
        app.frames();
        perFrame.push_back(heard.size() - before);
    }
    EXPECT_EQ(perFrame, (std::vector<size_t>{6, 6, 6, 2}));
    EXPECT_TRUE(std::is_sorted(heard.begin(), heard.end()));
}

TEST_F(Messages, WhileDeliveryIsOffOnlyTheReasonOfAnEndArrives) {
    TestApp app({.start = start});
    listen();
    heartbeat(1);
    ProtoManager::disableHandler();
    heartbeat(2);
    TestServer::tell(m_system_error_toc{.error_no = 10002});
    ProtoManager::enableHandler();
    heartbeat(3);
    EXPECT_EQ(told, "1 error10002 3 ");
}

TEST_F(Messages, TheFirstListenerKeepsAMessageAndBentOnesAreDropped) {
    TestApp app({.start = start});
    listen();
    listen();
    ProtoManager::receive(3, 1, 5, "short");
    heartbeat(4);
    EXPECT_EQ(told, "4 ");
}

TEST_F(Messages, LeaveOnlyWhenTheServerCanTakeThem) {
    TestApp app({.start = start});
    TestServer server;
    const struct {
        int netState;
        bool inGame, force, sent;
    } cases[] = {{0, true, false, true}, {0, false, false, false}, {0, false, true, true}, {1, true, true, false}};
    for (const auto& c : cases) {
        GameGlobal().netState = c.netState;
        GameGlobal().alreadyEnterGame = c.inGame;
        EXPECT_EQ(ProtoManager::send(m_system_heartbeat_tos{}, c.force), c.sent);
        EXPECT_EQ(server.take<m_system_heartbeat_tos>().size(), size_t(c.sent));
    }
}

}  // namespace
