/*
 * Drives the road from the account to the map: events open the screens, client.receive() plays the
 * server's answers, and the checks read the screen, the stored records and the messages sent. The
 * fixture Login starts from known records, while the plain tests bring their own client. Where web
 * answers matter, a local WebServer gives them and pumpUntil() runs frames until a condition
 * holds.
 */
#include <atomic>
#include <thread>

#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/WordFilterManager.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/ServerList.h"
#include "gamecore/modules/login/SystemErrors.h"
#include "proto/login.h"
#include "proto/map.h"
#include "tests/harness/TestClient.h"
#include "vuzivu/tests/WebServer.h"

namespace {

struct Login : testing::Test {
    // `client` is a member, so it is built before this body runs and the records are written with
    // its game already there. The current server differs from the recorded one, so a test can tell
    // which of them was stored.
    Login() {
        GameUtil::setLastLoginName("old");
        GameUtil::clearLastLoginServerList();
        GameUtil::clearAllServerHeroInfo();
        GameUtil::saveCurrServerToRecentList("一区");
        GameUtil::saveCurrHeroInfoToRecord("一区", 2, 40);
        LoginController::setCurrentServer("二区");
    }
    static bool isShown(std::string_view text) { return Drive::find(text); }
    // One line holds the account, the recent servers and the heroes with their levels. The fixture
    // begins with "old 一区 一区40".
    static std::string stored() {
        std::string out = GameUtil::getLastLoginName();
        for (auto& name : GameUtil::getRecentServers()) out += " " + name;
        for (auto& hero : GameUtil::getAllServerHeroInfo()) out += " " + hero.serverName + std::to_string(hero.level);
        return out;
    }
    TestClient client;
};

TEST_F(Login, OnlyAnAccountThatGotInChangesWhatIsStored) {
    // The name goes out with spaces around it and is stored without them, as "new" below.
    LoginController::sendAuthRequest(" new ");
    client.receive(m_role_auth_toc{.err_code = 3001, .reason = "帐号已被冻结"});
    EXPECT_TRUE(isShown("帐号已被冻结"));
    EXPECT_EQ(stored(), "old 一区 一区40");
    // An answer with nothing filled in counts as success. Only now does the new account replace
    // the old one.
    client.receive(m_role_auth_toc{});
    EXPECT_EQ(stored(), "new") << "a new account knows none of the old one's servers";
    client.receive(m_role_add_toc{.reason = "角色名已经存在"});
    EXPECT_EQ(stored(), "new");
    // The server is recorded once the role exists, and it is the one from setCurrentServer(), not
    // the one in the old records.
    client.receive(m_role_add_toc{.succ = true});
    EXPECT_EQ(stored(), "new 二区");
}

// A server entered before goes ahead of the suggested one, and one picked by hand goes ahead of
// both, even after the view was closed and opened again.
TEST_F(Login, APickedServerStaysPicked) {
    ServerList::setCurrent(
        {.servers = {{"三区", "10.0.0.3", "7003"}, {"一区", "10.0.0.1", "7001"}}, .suggested = "三区"});
    const auto open = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
        client.frames(12);
    };
    open();
    EXPECT_EQ(CommonConfig().ip, "10.0.0.1") << "the server entered last";
    Dispatcher::dispatchEvent(EventType::SELECT_SERVER_CHANGED, ServerList::getCurrent().servers[0]);
    EXPECT_EQ(CommonConfig().port, 7003);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kClose);
    open();
    EXPECT_EQ(CommonConfig().ip, "10.0.0.3");
}

TEST_F(Login, WhoPressesBeforeTheServersAreThereGoesInWithThem) {
    std::atomic<int> asked = 0, answered = 0;
    WebServer server([&](const std::string& path) {
        if (path.find("serverlists") == path.npos) return page("", "404 Not Found");
        // Each request takes a number and is held until `answered` reaches it. With `answered` at
        // 1 the first goes through and the second still waits; 99 frees the second as well.
        for (const int mine = ++asked; answered < mine;) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // The first request fails and later ones succeed. The second is not provoked until the
        // first failure is on screen, so `asked` is still 1 when the first answer is made.
        return asked == 1 ? page("", "503 Service Unavailable") : page(R"({"list":{"7区":{"ip":"10.0.0.7"}}})");
    });
    Endpoint::setDomain(server.url("/"));
    ServerList::setCurrent({});
    // Without an address and with an empty list there is no server to enter, so everything depends
    // on the web answer.
    CommonConfig().ip.clear();
    const auto until = [&](const auto& isSo) { return pumpUntil([&] { client.frames(); }, isSo); };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    EXPECT_TRUE(until([&] { return asked == 1; }));
    // The list is still on its way, so this press is kept: the player sees that he waits and is
    // not told to choose a server.
    client.tap("LoginView/login");
    EXPECT_TRUE(isShown("waiting") && !isShown("请先选择服务器"));
    answered = 1;
    EXPECT_TRUE(until([] { return isShown("获取服务器列表失败1"); }));
    EXPECT_FALSE(isShown("waiting")) << "there was no network";
    // The kept press ended with the failure. This one tells the player to choose and also asks for
    // the list again.
    client.tap("LoginView/login");
    EXPECT_TRUE(isShown("请先选择服务器") && until([&] { return asked == 2; })) << "perhaps there is one now";
    // Pressed while the second request is held: nothing may be sent before a server is known.
    client.tap("LoginView/login");
    EXPECT_TRUE(client.allSent<m_role_auth_tos>().empty());
    answered = 99;
    // Nobody presses again. The list arrives, its only server is taken, and the login goes out by
    // itself with 7 as the server's number.
    EXPECT_TRUE(until([&] { return GameGlobal().server_name == "7区"; }));
    EXPECT_EQ(client.sent<m_role_auth_tos>().server_id, 7);
}

TEST_F(Login, TheServerOnShowStaysWhenANewListSuggestsAnother) {
    // With no recent server the suggestion decides what is shown first.
    GameUtil::clearLastLoginServerList();
    Endpoint::setDomain("http://127.0.0.1:1");  // nobody is there: the lists are the test's
    const std::vector<ServerEntry> servers{{"三区", "10.0.0.3", "7003"}, {"一区", "10.0.0.1", "7001"}};
    ServerList::setCurrent({.servers = servers, .suggested = "三区"});
    const auto hearAnswer = [&] {
        // Gives up after 5000 rounds of at least a millisecond each, so a missing answer fails the
        // test and does not hang it.
        for (int i = 0; i < 5000 && !isShown("获取服务器列表失败1"); ++i) {
            client.frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Inside a lambda a failed ASSERT leaves only the lambda; the test itself runs on.
        ASSERT_TRUE(isShown("获取服务器列表失败1"));
    };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    hearAnswer();
    EXPECT_EQ(CommonConfig().ip, "10.0.0.3");
    // The first failure message has to fade, or the next hearAnswer() would take it for the second
    // answer.
    client.seconds(5);
    // Now the other server is suggested, but 三区 is on show already and its address has to stay.
    ServerList::setCurrent({.servers = servers, .suggested = "一区"});
    client.tap("LoginView/changeServer");
    hearAnswer();
    EXPECT_EQ(CommonConfig().ip, "10.0.0.3");
}

TEST_F(Login, ARoleThatCannotBeChosenLeadsBack) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen);
    // `succ` is left false: the server refuses the role, so the loading screen gives way to the
    // login view.
    client.receive(m_role_chose_toc{});
    client.frames(60);
    EXPECT_TRUE(isShown("LoginView/login"));
    EXPECT_FALSE(isShown("LoadingView"));
}

TEST_F(Login, NobodyWaitsForEverForTheMap) {
    const char* question = "服务器还没有回应，是否继续等待？";
    // The role is chosen but no map follows, so the question has to come up within 22 seconds.
    const auto load = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen);
        client.receive(m_role_chose_toc{.succ = true, .role_details = level(30)});
        client.seconds(22);
        EXPECT_TRUE(isShown(question));
    };
    load();
    client.tap("继续等待");
    client.seconds(1);
    EXPECT_FALSE(isShown(question));
    // Waiting on only puts the question off: 21 seconds after that answer it must be there again,
    // or there would be no button to go back with.
    client.seconds(20);
    client.tap("返回登录");
    client.seconds(1);
    EXPECT_TRUE(isShown("LoginView/login") && !isShown("LoadingView") && !isShown(question));
    load();
    // A late map takes away the loading screen together with the question on it.
    client.receive(m_map_enter_toc{.map_id = kCity});
    EXPECT_FALSE(isShown("LoadingView") || isShown(question)) << "the map came after all";
}

TEST_F(Login, WhoIsOnShowIsCreated) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kOpen);
    client.frames(2);
    client.type("CreateRoleView/name", "独孤");
    // The last 1 goes back to a class shown before, so a view that only ever moved forward would
    // fail.
    for (const int category : {1, 2, 3, 1}) {
        client.seconds(0.5);
        client.tap("CreateRoleView/class" + std::to_string(category));
        client.tap("CreateRoleView/create");
        EXPECT_EQ(client.sent<m_role_add_tos>().category, category);
        EXPECT_TRUE(isShown("waiting"));
        // A refusal has to end the waiting, for the next round presses the same button again. The
        // typed name stays through all rounds.
        client.receive(m_role_add_toc{.reason = "角色名已经存在"});
        EXPECT_FALSE(isShown("waiting"));
    }
    client.tap("CreateRoleView/create");
    // No answer comes this time. Within 16 seconds the view has to give up by itself and let the
    // player try again.
    client.seconds(16);
    EXPECT_TRUE(isShown("服务器没有回应，请稍后再试") && !isShown("waiting"));
    client.tap("CreateRoleView/create");
    EXPECT_TRUE(isShown("waiting"));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CREATE_ROLE_VIEW, kClose);
    EXPECT_FALSE(isShown("waiting")) << "who leaves waits for nothing";
}

TEST_F(Login, OnADesktopTheAccountTellsQqFromWechat) {
    DataGlobal().gamePlatForm = "vembra_qq_1";
    // Only an account of 28 characters turns qq into weixin, and the rest of the platform name
    // stays. 27 is the near miss, and 32 keeps qq.
    for (const auto& [length, platform] :
         {std::pair{32, "vembra_qq_1"}, {28, "vembra_weixin_1"}, {27, "vembra_qq_1"}}) {
        LoginController::sendAuthRequest(std::string(size_t(length), 'a'));
        EXPECT_EQ(client.sent<m_role_auth_tos>().login_platform, platform) << length;
    }
}

TEST_F(Login, DevelopersSearchForTheirServer) {
    ServerList::setCurrent({.servers = {{"9区[测试"}, {"19区 龙腾"}, {"1区 龙腾"}}, .suggested = "1区 龙腾"});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECT_SERVER_VIEW, kOpen);
    client.frames(30);
    const auto search = [&](const std::string& text) {
        client.type("search", text);
        client.tap("服务器搜索");
        client.frames(30);
    };
    // The spaces around the text are dropped. The bracket is plain text here; in a regular
    // expression it would open a set that never closes. 19区 holds "9区" too, but no bracket after
    // it.
    search(" 9区[ ");
    EXPECT_TRUE(isShown("9区[测试"));
    EXPECT_FALSE(isShown("19区 龙腾"));
    search("二");
    EXPECT_TRUE(isShown("没有搜索到相应服务器"));
    EXPECT_TRUE(isShown("9区[测试")) << "what was found before stays";
}

/// The server chooses the role some frames before or after the loading screen opens.
class RoleChoice : public Login, public testing::WithParamInterface<int> {};
// The parameter is the frame in which the choice arrives, and the loading screen opens in frame 0.
// So -1 comes before the screen and 50 long after it, and either way the map is asked for once.
TEST_P(RoleChoice, EntersTheMapOnce) {
    m_role_chose_toc choice{.succ = true};
    choice.role_details.pos.map_id = kCity;
    for (int frame = -1; frame < 60; ++frame) {
        if (frame == GetParam()) client.receive(choice);
        if (frame == 0) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kOpen);
        client.frames(1);
    }
    EXPECT_EQ(client.allSent<m_map_enter_tos>().size(), 1u);
    // However the two met, messages must be getting through at the end, or the map's answer would
    // be left lying.
    EXPECT_TRUE(ProtoManager::isHandling());
}
INSTANTIATE_TEST_SUITE_P(Frame, RoleChoice, testing::Values(-1, 2, 6, 12, 50));

TEST_F(Login, NamesOfHeroes) {
    const std::string filtered = "角色名字包含敏感字符", special = "角色名字包含特殊字符",
                      tooLong = "名字长度超过显示，请重新输入";
    using Faults = std::vector<std::string>;
    // The faults come in a fixed order: sensitive, special, too long. Five characters pass and six
    // are too many. A space counts as sensitive, a quote or an angle bracket as special, so the
    // last name has all three faults.
    for (const auto& [name, faults] : {std::pair<const char*, Faults>{"独孤求败吧", {}},
                                       {"独孤求败五六", {tooLong}},
                                       {"独 孤", {filtered}},
                                       {"管理员1", {filtered}},
                                       {"a<b", {special}},
                                       {"\"一二 三四五", {filtered, special, tooLong}}})
        EXPECT_EQ(WordFilterManager::faultsOfName(name), faults) << name;
}

// Two requests overlap and the older one is answered last; its list must not replace the newer
// one.
TEST(ServerChoice, IsAmongTheServersAskedForLast) {
    const WebServer web([](const std::string& path) {
        const bool isSlow = path.find("platform=slow") != path.npos;
        if (isSlow) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return page(std::string(R"({"list":{")") + (isSlow ? "9区 慢" : "9区 快") + R"(":{"ip":"10.0.0.1"}}})");
    });
    TestClient client;  // gone first, so that nobody waits for its requests
    Endpoint::setDomain(web.url(""));
    const auto waitFor = [&](const char* server) {
        return pumpUntil([&] { client.frames(); }, [&] { return ServerList::getCurrent().find(server) != nullptr; });
    };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    // Set before the frames run, so that the request they bring about is the slow one.
    DataGlobal().manulSelectPlatform = "slow";
    client.frames(12);
    DataGlobal().manulSelectPlatform = "quick";
    client.tap("LoginView/changeServer");
    ASSERT_TRUE(waitFor("9区 快"));
    // The slow answer is held for 100 milliseconds, so 300 more are enough for it to arrive and do
    // harm if it could.
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(300);
    while (std::chrono::steady_clock::now() < end) client.frames();
    EXPECT_TRUE(ServerList::getCurrent().find("9区 快"));
}

TEST(UpgradeNotice, IsReadWheneverThePlayerPresses) {
    const WebServer web([](const std::string& path) {
        return path.starts_with("/android/upgrade.php") ? page("true_1.0.0.8000") : page("", "404 Not Found");
    });
    TestClient client;  // gone first, so that nobody waits for its requests
    Endpoint::setDomain(web.url(""));
    const auto reads = [&] {
        return pumpUntil(
            [&] { client.frames(); },
            [] { return Drive::find("亲爱的玩家,很抱歉,本次更新需要重新安装游戏，请卸载重新安装") != nullptr; });
    };
    // The refusal leads to a question on the web, and the notice appears only after that answer,
    // hence the pumping in reads().
    client.receive(m_role_auth_toc{.err_code = 1, .reason = "upgrade"});
    ASSERT_TRUE(reads());
    client.seconds(0.5);
    client.tap("确 定");
    client.seconds(0.5);
    EXPECT_FALSE(Drive::find("AlertView"));
    // After the notice was closed, a new connection brings it back, and no login is sent in its
    // place.
    Dispatcher::dispatchEvent(EventType::LOGIN_CONNECTED, std::string("old"));
    ASSERT_TRUE(reads());
    EXPECT_TRUE(client.allSent<m_role_auth_tos>().empty());
}

TEST(UpgradeNotice, LoadsAnAppWhereOneCanBeInstalled) {
    const WebServer web([](const std::string& path) {
        return path.find("upgrade.php") != path.npos ? page("true_1.0.0.8000") : page("", "404 Not Found");
    });
    for (const auto& [platform, loads] : {std::pair{Platform::Android, true}, {Platform::Ios, false}}) {
        TestClient client;  // gone first, so that nobody waits for its requests
        // Set on each round's own client before the refusal arrives, so that the notice is
        // answered for this platform.
        GameGlobal().targetPlatform = platform;
        Endpoint::setDomain(web.url(""));
        client.receive(m_role_auth_toc{.err_code = 1, .reason = "upgrade"});
        ASSERT_TRUE(pumpUntil([&] { client.frames(); }, [] { return Drive::find("确 定") != nullptr; }));
        client.seconds(0.5);
        client.tap("确 定");
        const auto pressed = std::chrono::steady_clock::now();
        bool asks = false;  // a page that is not there
        // On Android the missing download ends in a message about the network, which may take up
        // to ten seconds. On iOS nothing should come, and that can only be watched for a while,
        // here half a second.
        while (!asks && std::chrono::steady_clock::now() - pressed < std::chrono::milliseconds(loads ? 10000 : 500)) {
            client.frames();
            asks = Drive::find("网络好像有问题");
        }
        EXPECT_EQ(asks, loads);
    }
}

TEST(UpgradeNotice, NamesAnAppByDottedNumbersOnly) {
    // The answer must begin with "true_" and go on with four numbers joined by dots; what follows
    // a second underscore is dropped. Three numbers, dots without digits, or a slash or question
    // mark in the version give an empty text.
    for (const auto& [answer, version] : {std::pair{"true_1.0.0.8000", "1.0.0.8000"},
                                          {"true_1.0.0.8000_x", "1.0.0.8000"},
                                          {"false_1.0.0.8000", ""},
                                          {"true_1.0.8000", ""},
                                          {"true_1.0.0.8/../x", ""},
                                          {"true_1.0.0.8?a", ""},
                                          {"true_...", ""},
                                          {"true", ""}})
        EXPECT_EQ(wantedApp(answer), version) << answer;
}

}  // namespace
