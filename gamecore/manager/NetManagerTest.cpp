/*
 * Runs the client against listeners on the local machine and checks when it connects, what it
 * sends and what the player is shown. A test logs in, accepts the client as a Peer, answers or
 * hangs up, and lets simulated time pass. Many waits sit close to NetManager's own limits: 4
 * seconds between a break and the next step, 10 for an answer to the account, 6 for the watch
 * after a resume.
 */
#include "gamecore/manager/NetManager.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/input/Keys.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/platform/Abilities.h"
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
        // Any state but 0 means no connection, so the first login has to make a real one.
        GameGlobal().netState = 1;
        GameGlobal().alreadyEnterGame = false;
        CommonConfig().ip = "127.0.0.1";
        CommonConfig().port = listener.port;
        NetManager::setCurrentAccount("hero");
        Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT, [this] { ++told; });
    }
    void until(const std::function<bool()>& done) {
        // A failed ASSERT leaves only this helper; the test itself goes on, so the tree is printed
        // here, where the wait ended.
        ASSERT_TRUE(pumpUntil([this] { client.frames(); }, done)) << client.tree();
    }
    /// What the login button does.
    static void login() {
        // True only when the line already stands and no answer is awaited. Otherwise the account
        // follows by itself after the connect, and sending it here too would double it.
        if (NetManager::loginLinkServerSocket()) LoginController::sendAuthRequest("hero");
    }
    /// Connected, and authenticated as far as the client can.
    Peer connect() {
        login();
        return accept(listener);
    }
    /// The server has let the account in, which has no role yet.
    Peer enter() {
        Peer peer = connect();
        answer(peer, {});
        until([&] { return isShown("CreateRoleView"); });
        return peer;
    }
    Peer accept(Listener& server) {
        until(NetManager::isNetAvailbale);
        // The state turns to connected first and the account leaves by a time-out of 0, so it
        // takes further frames until it is on the line.
        client.frames(2);
        return server.accept();
    }
    static void answer(Peer& peer, const m_role_auth_toc& reply) {
        const std::string body = encodeBody(reply);
        // The key is split into module, above the low 16 bits, and method, the low 16 bits:
        // 0x20005 gives module 2 and method 5. accountsHeard puts it together again as 2 * 65536 +
        // 5.
        peer.say(vuzivu::Frame{uint8_t(reply.kKey >> 16), uint16_t(reply.kKey), body}.encode());
    }
    /// How often the account came over a line that is closed on both sides then.
    int accountsHeard(Peer& peer) {
        // Ends the client's connection for good, so call this only when the test needs the line no
        // more.
        NetManager::stopAutoReconnect();
        client.frames(2);
        // 25 is the length of the zero preamble that precedes the first frame on each connection.
        vuzivu::FrameReader reader(25);
        reader.add(peer.hear(1 << 20));
        int count = 0;
        while (const auto frame = reader.next())
            count += frame->moduleId * 65536u + frame->methodId == m_role_auth_tos::kKey;
        return count;
    }
    /// The line breaks, and so much time passes.
    void drop(Peer& peer, double seconds = 0) {
        peer.hangUp();
        // Time is counted from the moment the client has noticed the break, because its 4 second
        // pause begins there.
        until([] { return !NetManager::isNetAvailbale(); });
        client.seconds(seconds);
    }
    bool isShown(std::string_view text) const { return client.tree().find(text) != std::string::npos; }

    static constexpr const char *kNotice = "网络连接已断开", *kAsk = "网络断开是否进行重新连接",
                                *kElsewhere = "该帐号已在其它地方登录,是否进行重新连接";
    // Declared before the client, so the listeners are destroyed after it.
    Listener listener, other;
    TestClient client;
    int told = 0;
};

TEST_F(Connection, WhatTheServerHears) {
    // The second press finds the attempt under way, and the one after accept finds the account
    // unanswered for less than 10 seconds; neither may send it again.
    login(), login();
    Peer peer = accept(listener);
    login();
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
    // The timer ticks every 0.2 seconds, but a beat needs more than 1000 ms since the last. A tick
    // at exactly 1000 is turned away, so beats may lie 1.2 seconds apart, which makes 4 or 5 in 5
    // seconds.
    const auto beats = std::count(keys.begin(), keys.end(), m_system_heartbeat_tos::kKey);
    EXPECT_TRUE(beats == 4 || beats == 5) << beats;
}

TEST_F(Connection, AFailedFirstAttemptSaysSo) {
    // The temporary listener is gone when this statement ends, so nothing of the test answers on
    // its port.
    CommonConfig().port = Listener(-1).port;
    login();
    until([&] { return isShown(kNotice); });
    EXPECT_FALSE(isShown("重连"));
    EXPECT_FALSE(isShown("waiting"));
}

TEST_F(Connection, TheAccountGoesToTheServerThatIsPicked) {
    Peer first = connect();
    answer(first, {.err_code = 3001, .reason = "帐号已被冻结"});
    until([&] { return isShown("帐号已被冻结"); });
    CommonConfig().port = other.port;
    login();
    // The old line must be seen to close first; otherwise accept would take it for the new one, as
    // the client still counts as connected.
    until([] { return !NetManager::isNetAvailbale(); });
    Peer second = accept(other);
    EXPECT_EQ(accountsHeard(second), 1);
    EXPECT_EQ(accountsHeard(first), 1);
}

TEST_F(Connection, ARefusedAccountWaitsForThePlayer) {
    Peer first = connect();
    answer(first, {.err_code = 3001});
    until([&] { return isShown("LoginView"); });
    // A refusal outside the game switches reconnecting off, so even 20 seconds, five times the
    // pause, bring neither an attempt nor a notice.
    drop(first, 20);
    EXPECT_FALSE(NetManager::isNetAvailbale() || isShown("waiting") || isShown(kNotice));
    Peer second = connect();
    EXPECT_EQ(accountsHeard(second), 1);
}

TEST_F(Connection, OnTheLoginScreenThePlayerPressesAgain) {
    Peer first = connect();
    // Unlike after a refusal, the break is announced here, but without an accepted account no
    // attempt follows.
    drop(first, 0.5);
    EXPECT_TRUE(isShown(kNotice) && !isShown("waiting"));
    client.seconds(20);
    EXPECT_FALSE(NetManager::isNetAvailbale());
    connect();
}

TEST_F(Connection, ThePlayerSeesThatHisAccountIsOnItsWay) {
    Peer silent = connect();
    EXPECT_TRUE(isShown("waiting"));
    // Nine seconds are within the 10 second patience; another 1.5 exceed it.
    client.seconds(9);
    EXPECT_TRUE(isShown("waiting"));
    client.seconds(1.5);
    EXPECT_TRUE(isShown("服务器没有回应") && !isShown("waiting"));
    // The unanswered line now counts as dead, so this press replaces it instead of sending the
    // account over it again.
    login();
    until([] { return !NetManager::isNetAvailbale(); });
    Peer second = accept(listener);
    answer(second, {.err_code = 3001});
    until([&] { return !isShown("waiting"); });
    // The refusal ended the wait, so the account goes over the standing line and the spinner
    // returns at once.
    login();
    EXPECT_TRUE(isShown("waiting")) << "also over a line that is there";
}

TEST_F(Connection, OnTheWayIntoTheGameItComesBackByItselfAsLongAsThatMakesSense) {
    Peer first = enter();
    // Just short of the 4 second pause: the spinner is up, but the attempt has not begun.
    drop(first, 3.9);
    EXPECT_TRUE(isShown("waiting")) << client.tree();
    EXPECT_FALSE(isShown(kNotice));
    Peer second = accept(listener);
    EXPECT_FALSE(isShown("waiting"));
    EXPECT_EQ(second.hear(25).size(), 25u);
    answer(second, {});
    // The line held for far less than 30 seconds after the welcome, so the count of silent
    // attempts is not reset. One was used above; two more fail against the stopped listener, and
    // then the player is asked.
    client.seconds(1);

    listener.stop();
    drop(second);
    until([&] { return isShown(kAsk); });
    EXPECT_TRUE(isShown(kNotice) && !isShown("waiting"));
    client.tap("返 回");
    client.frames(2);
    EXPECT_TRUE(isShown("LoginView") && !isShown("CreateRoleView")) << client.tree();
    CommonConfig().port = other.port;
    login();
    accept(other);
    // GAME_NET_DISCONNECT goes out only once the game is loaded.
    EXPECT_EQ(told, 0);
}

TEST_F(Connection, WhoIsReplacedDoesNotThrowTheNewerOneOut) {
    Peer first = enter();
    // Set before the break, since it is read when the pause ends: it rules out the silent attempts
    // and changes the question's text.
    GameGlobal().systemErrorNo = 10002;
    drop(first, 4.5);
    EXPECT_TRUE(isShown(kElsewhere)) << client.tree();
    client.seconds(20);
    EXPECT_FALSE(NetManager::isNetAvailbale());
    client.tap("重连");
    accept(listener);
}

TEST_F(Connection, InTheGameThePlayerDecides) {
    Peer first = connect();
    // `loaded` makes the client count as in the game, where a break leads to the question without
    // any silent attempt.
    GameGlobal().loaded = GameGlobal().alreadyEnterGame = true;
    drop(first, 3.9);
    EXPECT_FALSE(isShown(kNotice) || GameGlobal().alreadyEnterGame);
    // Now 4.4 seconds after the break, past the pause.
    client.seconds(0.5);
    EXPECT_TRUE(isShown(kNotice) && isShown(kAsk));
    EXPECT_EQ(told, 1);
    Keys::release(kKeyC);
    client.seconds(0.5);
    EXPECT_TRUE(isShown(kAsk)) << "only its button ends it";
    client.tap("重连");
    Peer second = accept(listener);
    client.seconds(0.5);
    EXPECT_FALSE(isShown(kAsk) || isShown("waiting"));
    // The way back to the login page is offered only where the app can be restarted and the
    // account is not accepted.
    platformAbilities().rebootApp = [] {};  // as phones can
    answer(second, {.err_code = 3001, .reason = "服务器繁忙"});
    until([&] { return isShown("服务器繁忙"); });
    EXPECT_TRUE(isShown(kAsk) && isShown("返回登录页")) << "else he would walk about in a dead world";
    client.seconds(0.5);
    client.tap("重连");
    // The refusal left the line standing, so the button replaces it; wait for its end before
    // accepting the next.
    until([] { return !NetManager::isNetAvailbale(); });
    Peer third = accept(listener);
    client.seconds(0.5);

    GameGlobal().systemErrorNo = 10002;
    drop(third, 4.5);
    EXPECT_TRUE(isShown(kElsewhere));
    // The resume handler returns before it starts a watch, because the account is in use
    // elsewhere.
    App::resumed()();
    client.seconds(0.5);
    EXPECT_FALSE(NetManager::isNetAvailbale()) << "whoever plays elsewhere is not thrown out by a phone that wakes up";
}

TEST_F(Connection, WhoIsRefusedDuringTheGameIsAskedAgain) {
    Peer first = connect();
    GameGlobal().loaded = true;
    answer(first, {.err_code = 3002, .reason = "帐号验证失败"});
    // No break is needed for the question: onAuthenticated raises it as soon as the refusal
    // arrives in the game.
    until([&] { return isShown("帐号验证失败"); });
    client.seconds(4.5);
    EXPECT_TRUE(isShown(kAsk)) << client.tree();
    client.tap("重连");
    accept(listener);
}

TEST_F(Connection, BackFromTheBackgroundItRepairsItselfUnnoticed) {
    App::resumed()();
    client.seconds(1);
    EXPECT_FALSE(isShown("waiting")) << "nobody has asked for a connection yet";
    Peer first = connect();
    GameGlobal().loaded = true;
    App::resumed()();
    client.seconds(2);
    // Two seconds into the 6 second watch. The watch sees the break and reconnects before the 4
    // second pause ends, and that cancels the step that would have shown the notice and raised the
    // event.
    drop(first);
    Peer second = accept(listener);
    client.seconds(5);
    EXPECT_FALSE(isShown(kNotice) || isShown(kAsk));
    EXPECT_EQ(told, 0);
}

TEST_F(Connection, ALineThatDiedDuringThePauseIsMadeAnew) {
    Peer first = connect();
    GameGlobal().loaded = true;
    const auto beat = [&] {
        const std::string body = encodeBody(m_system_heartbeat_toc{.server_time = 1});
        const uint32_t key = m_system_heartbeat_toc::kKey;
        first.say(vuzivu::Frame{uint8_t(key >> 16), uint16_t(key), body}.encode());
    };
    App::resumed()();
    // Bytes that arrive after the watch's first second prove the line alive when the 6 seconds are
    // over.
    for (int i = 0; i < 10; ++i) beat(), client.seconds(1);
    EXPECT_TRUE(NetManager::isNetAvailbale());
    beat();  // it had come before the line died
    App::resumed()();
    // The early beat falls into the first second, when the count is still being taken anew, so it
    // proves nothing. After 6 seconds without more bytes the line is replaced, though no break was
    // reported.
    client.seconds(8);
    accept(listener);
    EXPECT_FALSE(isShown(kNotice) || isShown(kAsk));
}

TEST_F(Connection, MaintenanceAndLeavingStayOffTheLine) {
    Peer first = enter();
    GameGlobal().forbidReconnect = true;
    // The silent attempt is due at 4 seconds, but maintenance turns it into a notice and no
    // connection is tried.
    drop(first, 4.2);
    EXPECT_TRUE(isShown("停机维护中..."));
    EXPECT_FALSE(isShown("waiting")) << "the player can press something again";
    GameGlobal().forbidReconnect = false;
    Peer second = connect();
    // Reconnecting is switched off before the line is closed, so the close brings neither a notice
    // nor an attempt, even 10 seconds later.
    NetManager::stopAutoReconnect();
    client.seconds(10);
    EXPECT_FALSE(NetManager::isNetAvailbale() || isShown(kNotice) || isShown("waiting"));
}

}  // namespace
