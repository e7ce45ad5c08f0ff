#include "gamecore/manager/NetManager.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "proto/login.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"
#include "vuzivu/Frame.h"
#include "vuzivu/tests/Peer.h"

namespace {

/// The client with a real line to a server of the test's own.
class Connection : public testing::Test {
protected:
    Connection() {
        ProtoManager::setWire(nullptr);
        GameGlobal().netState = 1;
        GameGlobal().alreadyEnterGame = false;
        CommonConfig().ip = "127.0.0.1";
        CommonConfig().port = listener.port;
        NetManager::setCurrentAccount("hero");
        Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT, [this] { ++told; });
    }
    void until(const std::function<bool()>& done) {
        ASSERT_TRUE(pumpUntil([this] { client.frames(); }, done)) << client.tree();
    }
    /// Connected, and authenticated as far as the client can.
    Peer connect() {
        NetManager::loginLinkServerSocket();
        return accept();
    }
    Peer accept() {
        until(NetManager::isNetAvailbale);
        client.frames(2);
        return listener.accept();
    }
    /// The line breaks, and so much time passes.
    void drop(Peer& peer, double seconds = 0) {
        peer.hangUp();
        until([] { return !NetManager::isNetAvailbale(); });
        client.seconds(seconds);
    }
    bool isShown(std::string_view text) const { return client.tree().find(text) != std::string::npos; }

    static constexpr const char *kNotice = "网络连接已断开", *kAsk = "网络断开是否进行重新连接";
    Listener listener;
    TestClient client;
    int told = 0;
};

TEST_F(Connection, WhatTheServerHears) {
    NetManager::loginLinkServerSocket();
    NetManager::loginLinkServerSocket();
    Peer peer = accept();
    client.seconds(5);
    NetManager::stopAutoReconnect();
    const std::string heard = peer.hear(1 << 20);
    EXPECT_EQ(heard.substr(0, 25), std::string(25, '\0'));
    vuzivu::FrameReader reader(25);
    reader.add(heard);
    std::vector<uint32_t> keys;
    while (const auto frame = reader.next()) keys.push_back(frame->moduleId * 65536u + frame->methodId);
    ASSERT_FALSE(keys.empty());
    EXPECT_EQ(keys[0], m_role_auth_tos::kKey);
    EXPECT_EQ(std::count(keys.begin(), keys.end(), m_role_auth_tos::kKey), 1);
    const auto beats = std::count(keys.begin(), keys.end(), m_system_heartbeat_tos::kKey);
    EXPECT_TRUE(beats == 4 || beats == 5) << beats;
}

TEST_F(Connection, AFailedFirstAttemptSaysSo) {
    CommonConfig().port = Listener(-1).port;
    NetManager::loginLinkServerSocket();
    until([&] { return isShown(kNotice); });
    EXPECT_FALSE(isShown("重连"));
    EXPECT_FALSE(isShown("waiting"));
}

TEST_F(Connection, OnTheLoginRoadItComesBackByItself) {
    Peer first = connect();
    drop(first, 3.9);
    EXPECT_TRUE(isShown("waiting")) << client.tree();
    EXPECT_FALSE(isShown(kNotice));
    Peer second = accept();
    EXPECT_FALSE(isShown("waiting"));
    EXPECT_EQ(second.hear(25).size(), 25u);
    EXPECT_EQ(told, 0);
}

TEST_F(Connection, InTheGameThePlayerDecides) {
    Peer first = connect();
    GameGlobal().loaded = GameGlobal().alreadyEnterGame = true;
    drop(first, 3.9);
    EXPECT_FALSE(isShown(kNotice) || GameGlobal().alreadyEnterGame);
    client.seconds(0.5);
    EXPECT_TRUE(isShown(kNotice) && isShown(kAsk));
    EXPECT_EQ(told, 1);
    client.tap("重连");
    Peer second = accept();
    client.seconds(0.5);
    EXPECT_FALSE(isShown(kAsk) || isShown("waiting"));

    GameGlobal().systemErrorNo = 10002;
    drop(second, 4.5);
    EXPECT_TRUE(isShown("该帐号已在其它地方登录,是否进行重新连接"));
    App::resumed()();
    client.seconds(0.5);
    EXPECT_FALSE(NetManager::isNetAvailbale()) << "whoever plays elsewhere is not thrown out by a phone that wakes up";
}

TEST_F(Connection, BackFromTheBackgroundItRepairsItselfUnnoticed) {
    App::resumed()();
    client.seconds(1);
    EXPECT_FALSE(isShown("waiting")) << "nobody has asked for a connection yet";
    Peer first = connect();
    GameGlobal().loaded = true;
    App::resumed()();
    client.seconds(2);
    drop(first);
    Peer second = accept();
    client.seconds(5);
    EXPECT_FALSE(isShown(kNotice) || isShown(kAsk));
    EXPECT_EQ(told, 0);
}

TEST_F(Connection, MaintenanceAndLeavingStayOffTheLine) {
    Peer first = connect();
    GameGlobal().forbidReconnect = true;
    drop(first, 4.2);
    EXPECT_TRUE(isShown("停机维护中..."));
    EXPECT_FALSE(isShown("waiting")) << "the player can press something again";
    GameGlobal().forbidReconnect = false;
    Peer second = connect();
    NetManager::stopAutoReconnect();
    client.seconds(10);
    EXPECT_FALSE(NetManager::isNetAvailbale() || isShown(kNotice) || isShown("waiting"));
}

}  // namespace
