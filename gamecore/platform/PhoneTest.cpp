#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"
#include "engine/files/Settings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/LoginView.h"
#include "gamecore/modules/login/QrLogin.h"
#include "gamecore/modules/login/SdkLogin.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/platform/NetStatus.h"
#include "gamecore/platform/Sdk.h"
#include "gamecore/platform/Secrets.h"
#include "gamecore/platform/android/AndroidFusionSdk.h"
#include "gamecore/platform/android/AndroidMessageQueue.h"
#include "gamecore/platform/android/ScriptAdapter.h"
#include "gamecore/platform/android/qq/MsdkController.h"
#include "gamecore/platform/ios/AppStoreReceipts.h"
#include "gamecore/platform/ios/SdkScriptInterface.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/platform/standin/Tokens.h"
#include "proto/login.h"
#include "proto/phone.h"
#include "tests/harness/Damage.h"
#include "tests/harness/TestClient.h"
#include "vuzivu/tests/WebServer.h"

namespace {

StandInPhone& phone() { return StandInPhone::here(); }
// Two entrances for messages, each with a form of its own: this one takes function#code#text, the
// one below function#code#(text). The second is not for iPhones alone, as the ScriptAdapter test
// uses it on an Android phone.
void sdk(const std::string& message) { Bridge::tell("javaCallScriptGlobalFun", message); }
void ios(const std::string& message) { Bridge::tell("callSdkGlobalFun", message); }
bool sees(const std::string& path) { return Drive::find(path) != nullptr; }
void openLogin(TestClient& client) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    client.frames(2);
}
// Reads the first value of the latest call as JSON. If the method was never called the result is a
// null value, and looking up a field in a constant null makes the library throw, so the test fails
// there and not on an empty text.
nlohmann::json asked(const char* method) {
    const auto* call = phone().last(method);
    return call ? nlohmann::json::parse(call->value(0)) : nlohmann::json();
}
int count(const char* method) {
    return int(
        std::count_if(phone().calls.begin(), phone().calls.end(), [&](auto& call) { return call.method == method; }));
}

/// What a player sees of the login screen, by edition and moment.
struct Screen {
    const char *phone, *edition;
    // The parts expected at three moments: right after opening, 3.1 seconds after the SDK is
    // ready, and 0.2 seconds after a successful login.
    std::vector<std::string> first, asked, ready;
};
class LoginOfEdition : public testing::TestWithParam<Screen> {};
TEST_P(LoginOfEdition, ShowsWhatItsMomentNeeds) {
    const Screen& c = GetParam();
    TestClient client{{.phone = c.phone, .edition = c.edition}};
    const auto shown = [] {
        std::vector<std::string> out;
        // Parts are collected in this order, so the expected lists must name them in it too:
        // "switchAccount" before "login", for example.
        for (const char* part : {"splash", "cover", "ask", "qq", "switchAccount", "login", "account", "ScanLoginView"})
            if (sees("LoginView/" + std::string(part))) out.push_back(part);
        return out;
    };
    openLogin(client);
    EXPECT_EQ(shown(), c.first);
    const auto press = [&](const char* answer) {
        // The desktop row has an empty phone, so there is nobody to press a button; its screen has
        // to stay the same through all three moments.
        if (*c.phone) phone().press(answer);
    };
    press("就绪");
    client.seconds(3.1f);
    EXPECT_EQ(shown(), c.asked);
    press("登录成功");
    client.seconds(0.2f);
    EXPECT_EQ(shown(), c.ready);
}
using Parts = std::vector<std::string>;
// Each test is named after its edition. The desktop row has none and gets a name here, because
// gtest refuses empty names; it refuses duplicates as well, so a second row for the same edition
// would need another way of naming.
INSTANTIATE_TEST_SUITE_P(
    All, LoginOfEdition,
    testing::Values(Screen{"", "", {"login", "account"}, {"login", "account"}, {"login", "account"}},
                    Screen{"android", "nyra_store_1", {"cover"}, {"cover", "ask"}, {"switchAccount", "login"}},
                    Screen{"android", "fesko_store_1", {"splash"}, {"cover", "ask"}, {"switchAccount", "login"}},
                    Screen{"android", "ravolt_store_1", {"cover"}, {"cover"}, {"switchAccount", "login"}},
                    Screen{"android", "vembra_prax_1", {"cover"}, {"cover", "ask"}, {"login"}},
                    Screen{"android", "vembra_qq_1", {"qq"}, {"qq"}, {"qq"}},
                    Screen{"android", "saomabangding", {"ScanLoginView"}, {"ScanLoginView"}, {"ScanLoginView"}},
                    Screen{"ios", "vembra_iosappstore_1", {"cover"}, {"cover"}, {"login"}}),
    [](auto& test) { return *test.param.edition ? test.param.edition : std::string("desktop"); });

// Desktop and the QQ edition show the notice together with the login screen. An edition whose SDK
// logs the player in holds it back until that login has succeeded.
TEST(SdkLogin, TheNewsWaitForThePlayer) {
    const auto news = [] { return sees("NoticeInfoview"); };
    for (const auto& [kind, edition, atOnce] :
         {std::tuple{"", "", true}, {"android", "vembra_qq_1", true}, {"android", "nyra_store_1", false}}) {
        TestClient client{{.phone = kind, .edition = edition}};
        GameGlobal().isDebug = false;
        openLogin(client);
        EXPECT_EQ(news(), atOnce) << edition;
        if (atOnce) continue;
        client.seconds(1.1f);
        phone().press("登录成功");
        client.frames(2);
        EXPECT_TRUE(news()) << edition;
    }
}

// The game asks for the login after a while even if the SDK has not said it is ready. When
// init_succ then arrives late, it must not lead to a second request, which the count of recorded
// calls shows.
TEST(SdkLogin, AsksOnceHoweverLateTheSdkIs) {
    TestClient client{{.phone = "android", .edition = "nyra_store_1"}};
    openLogin(client);
    client.seconds(1.1f);
    EXPECT_EQ(count("login"), 1);
    sdk("init_succ#0#");
    client.seconds(1.1f);
    EXPECT_EQ(count("login"), 1);
    // a screen that is gone hears nothing; the next one shows everything at once
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kClose);
    client.frames(2);
    // The success comes while no login screen is open. The next screen therefore has to learn of
    // it from what the SDK object keeps, and must show the login button without asking the phone
    // again.
    sdk("login_succ#0#t|u|u|qq|");
    openLogin(client);
    EXPECT_TRUE(sees("LoginView/login"));
    EXPECT_EQ(count("login"), 1);
}

// No onInit is ever sent here, so the wait runs out within 10.2 seconds. The player gets a message
// with a way out, and its button has to reach the phone as exitApplication.
TEST(SdkLogin, AnIphoneNeverReadyLeadsOutOfTheGame) {
    TestClient client{{.phone = "ios", .edition = "vembra_iosappstore_1"}};
    openLogin(client);
    client.seconds(10.2f);
    EXPECT_TRUE(sees("长时间等待无法进入，请重启游戏"));
    client.seconds(1);
    client.tap("退出游戏");
    EXPECT_TRUE(phone().last("exitApplication"));
}

// The iPhone's expected text ends in a comma and a blank because its imei is empty.
TEST(Phones, TellWhatTheyAreAndWhoseDataALargeDownloadCosts) {
    for (const auto& [kind, edition, about] :
         {std::tuple{"ios", "vembra_iosappstore_1", "Xianyang 8, iOS 11.4, "},
          {"android", "nyra_store_1", "Xianyang A8, Android 8.1, 860000000000013"}}) {
        TestClient client{{.phone = kind, .edition = edition}};
        EXPECT_TRUE(isOnWifi()) << kind;
        // Changed after the first check on purpose: get_net_status asks the phone on each call, so
        // the login request that follows must already carry 2.
        phone().isOnWifi = false;
        LoginController::sendAuthRequest("hero");
        const auto auth = client.sent<m_role_auth_tos>();
        EXPECT_EQ(auth.brand + ", " + auth.brand_type + ", " + auth.imei, about);
        EXPECT_EQ(auth.netstatus, 2) << kind;
    }
}

// A logout that arrives in the background is held until the game has been in front for two
// seconds, and a login that comes meanwhile queues behind it. Delivered the other way round, the
// old logout would throw out the player who has just logged in.
TEST(AndroidMessageQueue, AnOldLogoutNeverFollowsANewLogin) {
    TestClient client{{.phone = "android", .edition = "nyra_store_1"}};
    std::vector<std::string> heard;
    Scope scope;
    Sdk::getCurSdk()->loggedIn.connect(scope, [&] { heard.push_back(Sdk::getCurSdk()->getUserName()); });
    Sdk::getCurSdk()->loggedOut.connect(scope, [&] { heard.push_back("out"); });
    phone().press("切到后台");
    sdk("logout_succ#0#");
    phone().press("回到游戏");
    client.seconds(1);
    phone().press("切到后台");  // again, before the two seconds are over
    // Three seconds in the background do not count towards the wait, so the logout is still held.
    client.seconds(3);
    EXPECT_TRUE(heard.empty());
    // The wait starts anew with this return. After one second the login joins the held logout and
    // nothing is heard; at 2.1 seconds both come out in the order of their arrival.
    phone().press("回到游戏");
    client.seconds(1);
    sdk("login_succ#0#token|新人|1|qq|");
    EXPECT_TRUE(heard.empty());
    client.seconds(1.1f);
    EXPECT_EQ(heard, (std::vector<std::string>{"out", "新人"}));
    sdk("login_succ#0#token|b|1|qq|");
    EXPECT_EQ(heard.back(), "b") << "with nothing before it, at once";
}

TEST(BridgeMessages, AreReadInBothForms) {
    using Android = AndroidMessageQueue::Message;
    // Only the first two # divide the Android form, so the text keeps its own, as in a|b#c|d.
    // Parts that are absent come out empty instead of making the message invalid.
    for (const auto& [text, function, code, rest] :
         {std::tuple{"login_succ#0#a|b#c|d", "login_succ", "0", "a|b#c|d"}, {"x#1", "x", "1", ""}, {"", "", "", ""}}) {
        const Android m = Android::parse(text);
        EXPECT_EQ(m.function + "," + m.code + "," + m.text, std::string(function) + "," + code + "," + rest);
    }
    const auto ios = [](const char* text) {
        const auto m = SdkScriptInterface::Message::parse(text);
        return m ? m->function + "," + std::to_string(m->code) + "," + m->text : "none";
    };
    // The iOS form loses the brackets around its text. A code that is no number becomes -1, so
    // that it cannot pass for the 0 of a success, and a message without its third part is refused
    // altogether.
    EXPECT_EQ(ios("onLogin#0#(uid:7#token:a:b#)"), "onLogin,0,uid:7#token:a:b#");
    EXPECT_EQ(ios("onLogin#nil#()"), "onLogin,-1,") << "what is no number is no success";
    EXPECT_EQ(ios("onLogin#0"), "none");
    // Three of the four pieces make an entry. A piece is divided at its first colon only, which
    // lets a token contain colons: token:a:b gives a:b.
    const auto login = SdkScriptInterface::parseLogin("uid:7#token:a:b#bare#lost:1");
    EXPECT_EQ(login.size(), 3u);
    EXPECT_EQ(login.at("token"), "a:b");
}

TEST(AndroidSdk, TellsOfLoginEntryAndMoney) {
    TestClient client{{.phone = "android", .edition = "nyra_store_1"}};
    // The first field becomes the key of the authentication and the second the account name, hence
    // "hero secret" below.
    sdk("login_succ#0#secret|hero|1|qq|");
    LoginController::authenticate(Sdk::getCurSdk()->getUserName());
    const auto auth = client.sent<m_role_auth_tos>();
    EXPECT_EQ(auth.account_name + " " + auth.key, "hero secret");
    p_role_details role = level(30, 2);
    role.attr.gold = 600;
    // The new role is confirmed before the entry into the server, yet the SDK has to be told in
    // the opposite order. The loop below strings together the data_type of each report in the
    // order of the calls, so "31" proves that order.
    client.receive(m_role_add_toc{.succ = true});
    client.receive(m_role_chose_toc{.succ = true, .server_id = 3, .role_details = role});
    LoginController::setGameInfo();
    std::string kinds;
    for (const auto& call : phone().calls)
        if (call.method == "submitGameRoleInfo")
            kinds += nlohmann::json::parse(call.value(0))["data_type"].get<std::string>();
    EXPECT_EQ(kinds, "31") << "the entry goes before the new role";
    const auto report = asked("submitGameRoleInfo");
    // The SDK takes its numbers as JSON texts, so the level is compared with "30" and not with 30.
    EXPECT_EQ(report["role_level"], "30");
    EXPECT_EQ(report["coin_num"], "600");
    EXPECT_EQ(report["server_id"], "3");
    // A price of 6 at the rate of 100 agrees with the 600元宝 in the description.
    Sdk::getCurSdk()->pay({.orderId = "77", .price = 6});
    const auto pay = asked("pay");
    EXPECT_EQ(pay["goods_desc"], "充值6元，获得600元宝");
    EXPECT_EQ(pay["cp_notify_url"], "");
    EXPECT_EQ(pay["exchange_gold_rate"], "100");
}

// Whether a failure is shown depends on the silent codes in the edition's row. 204 is listed for
// tesvo_market_2 but not for nyra_store_1, and 2000 is the second of two codes for vembra_qq_1,
// which checks that the list is searched beyond its start.
TEST(AndroidSdk, SaysWhyALoginFailedUnlessTheCodeIsSilent) {
    for (const auto& [edition, code, isTold] :
         {std::tuple{"nyra_store_1", "204", true}, {"tesvo_market_2", "204", false}, {"vembra_qq_1", "2000", false}}) {
        TestClient client{{.phone = "android", .edition = edition}};
        // The code stands before the bar and the reason after it; only the reason reaches the
        // player, behind the game's own words.
        sdk("login_fail#1#" + std::string(code) + "|已取消");
        client.frames(2);
        EXPECT_EQ(sees("登录失败！已取消"), isTold) << edition;
    }
}

TEST(IosSdk, PaysWithTheStoresProductAndStaysWithOneAccount) {
    TestClient client{{.role = level(30), .phone = "ios", .edition = "vembra_iosappstore_1"}};
    SdkInterface& sdk = *Sdk::getCurSdk();
    const auto paid = [&](int64_t gold, std::string_view field) {
        sdk.pay({.orderId = "1", .price = double(gold) / 100, .gold = gold});
        return phone().last("doPayment")->value(field);
    };
    EXPECT_EQ(paid(1800, "productName"), "至尊神兵宝箱");
    // 1800 gold costs 18, which productFor puts into the edition's product. 500 would cost 5, a
    // price the store does not have, so productFor gives an empty text and the amount of gold is
    // sent as the id.
    EXPECT_EQ(paid(1800, "productId"), "com.vembra.xianyang.18");
    EXPECT_EQ(paid(500, "productId"), "500") << "nothing of that size in the store";
    EXPECT_EQ(paid(500, "productDescription"), "恭喜您获得500元宝");
    ios("onInit#0#()");
    // This client already plays with a role. A login by another account must not take its place:
    // the SDK's user name stays empty, and the player is led to a restart.
    ios("onLogin#0#(uid:other#token:t#)");
    client.seconds(2.1f);
    EXPECT_EQ(sdk.getUserName(), "");
    EXPECT_TRUE(sees("RestartDialog"));
}

TEST(IosSdk, KnowsTheAdvertisersNumberOfIphonesOnly) {
    for (const auto& [kind, edition, number] :
         {std::tuple{"ios", "vembra_iosappstore_1", "6D92078A-8246-4BA4-AE5B-76104861E7DC"},
          {"android", "nyra_store_1", ""},
          {"", "", ""}}) {
        const TestClient client{{.phone = kind, .edition = edition}};
        EXPECT_EQ(SdkScriptInterface::getIDFA(), number) << kind;
    }
}

// The picture named by onInit stays between one and two seconds, and doInit is held back until it
// has gone. Hence the same two conditions are checked after each second, the second time reversed.
TEST(ScriptAdapter, ShowsItsPictureBeforeItBeginsAndIsToldInPlainTexts) {
    TestClient client{{.role = level(30), .phone = "android", .edition = "nyra_store_1"}};
    ios("onInit#1#(logoBg.png)");
    client.seconds(1);
    EXPECT_TRUE(sees("splash") && !phone().last("doInit"));
    client.seconds(1);
    EXPECT_TRUE(!sees("splash") && phone().last("doInit"));
    ios("getInitExtraParams#0#(com/store/Extras)");
    EXPECT_EQ(phone().last("setExtraParams")->value(0), "arpg");
    const auto told = [](const char* method) {
        std::string all;
        // Each value is followed by a bar, so an empty one shows as two bars in a row.
        for (const Bridge::Value& value : phone().last(method)->values) all += value.text() + "|";
        return all;
    };
    GameGlobal().real_server_id = 3, GameGlobal().server_name = "三区";
    myRole().base.account_name = "hero", myRole().attr.gold = 600, myRole().attr.silver = 7;
    // The eight values that describe the role, the last of them empty. Payment and role report
    // both contain them, the payment at its start and the report after its kind.
    const std::string hero = "3|三区|独孤求败|1|30|0|600||";
    ScriptAdapter::doPayment(
        {.orderId = "77", .notifyUrl = "http://pay", .accessKey = "key", .gold = 1800, .payType = 2});
    // The last value is one text in which #, not a bar, closes the account name, the access key
    // and the kind of payment.
    EXPECT_EQ(told("doPayment"), hero + "77|元宝|个|1800元宝|1800|1800|http://pay|hero#key#2#|");
    ScriptAdapter::notifyAttrRoleInfo(SdkScriptInterface::LEVEL_UP);
    EXPECT_EQ(told("notifyAttrRoleInfo"), "5|" + hero + "7#0#|");
    ios("onLoginout#0#()");
    EXPECT_TRUE(sees("RestartDialog"));
}

TEST(Payments, AreToldInTheWordsOfEachSdk) {
    TestClient client{{.role = level(30), .phone = "ios", .edition = "vembra_iosappstore_2"}};
    SdkScriptInterface::payResultInfo(6.5, "77");
    // This edition's row sets countsFen, so 6.5 is reported as 650.
    EXPECT_EQ(phone().last("notifyPaySuccessInfo")->value("price"), "650") << "in 分 here";
    EXPECT_EQ(phone().last("notifyPaySuccessInfo")->value("orderId"), "77");
    AndroidFusionSdk::payNow({"hero", "6"}, "x");
    EXPECT_EQ(phone().last("pay")->value(0) + phone().last("pay")->value(1), "hero#6#x");
    MsdkController::startzhifubao({"1", "2", "3", "4", "5", "6", "7", "8"});
    EXPECT_EQ(phone().last("zhifubaopay")->value(7), "8");
    EXPECT_FALSE(AndroidFusionSdk::exitSDK()) << "this one leaves that to the game";
}

// Follows receipts from being stored to being checked. Each is known by a digest, and the digests
// of an account stand in the settings in the order of adding, joined by %%.
TEST(AppStoreReceipts, StayUntilTheServerHasCheckedThem) {
    using namespace AppStoreReceipts;
    TestClient client{{.role = level(30), .phone = "ios", .edition = "vembra_iosappstore_1"}};
    addReceipt("me", "first");
    addReceipt("me", "second");
    const auto digests = getCurrentReceiptKey("me");
    ASSERT_EQ(digests.size(), 2u);
    EXPECT_EQ(Settings::getText("appstorereceiptkeyme"), digests[0] + "%%" + digests[1]);
    // Stored receipts are not sent at once: after 34 seconds there is still nothing, and after
    // 35.5 both have gone out.
    client.seconds(34);
    EXPECT_TRUE(client.allSent<m_appstore_receipt_verify_tos>().empty());
    client.seconds(1.5);
    EXPECT_EQ(client.allSent<m_appstore_receipt_verify_tos>().size(), 2u);
    deleteInvalidKey("me", {digests[0]});
    validReceiptInfoBymd5(digests[0]);
    // This relies on allSent giving only what came since it was last asked; otherwise the two
    // messages counted above would show up again.
    EXPECT_TRUE(client.allSent<m_appstore_receipt_verify_tos>().empty()) << "it is gone";
    validReceiptInfoBymd5(digests[1]);
    EXPECT_EQ(client.sent<m_appstore_receipt_verify_tos>().receipt, "second");
    requestReceiptInfo("me");
    // The server is asked about digests, not whole receipts, and the deleted one is no longer
    // among them.
    EXPECT_EQ(client.sent<m_appstore_receipt_info_tos>().receipts, (std::vector<std::string>{digests[1]}));
    EXPECT_TRUE(getCurrentReceiptKey("another").empty());
}

TEST(QqEdition, AuthenticatesInItsOwnWay) {
    // The name is replaced only where it stands between two underscores, so "a_qq" stays as it is.
    EXPECT_EQ(MsdkController::loginPlatform("a_qq_b", "weixin"), "a_weixin_b");
    EXPECT_EQ(MsdkController::loginPlatform("a_qq", "weixin"), "a_qq");
    TestClient client{{.phone = "android", .edition = "vembra_qq_1"}};
    Dispatcher::dispatchEvent(EventType::LOGIN_CONNECTED, std::string("x"));
    auto sent = client.sent<m_qq_auth_tos>();
    // Before the QQ login each of the three fields is sent as -1, not left empty.
    EXPECT_EQ(sent.qq_token.pf + sent.qq_token.access_token + sent.account_name, "-1-1-1");
    sdk("login_succ#0#token|openid|1|weixin|");
    // The pf does not come with the login but in a message of its own. The next LOGIN_CONNECTED
    // has to pick up both, and the login platform changes from vembra_qq_1 to vembra_weixin_1.
    Bridge::tell("SetQqpf", "pf");
    Dispatcher::dispatchEvent(EventType::LOGIN_CONNECTED, std::string("x"));
    sent = client.sent<m_qq_auth_tos>();
    EXPECT_EQ(sent.qq_token.pf + " " + sent.qq_token.access_token + " " + sent.account_name + " " + sent.login_platform,
              "pf token openid vembra_weixin_1");
    EXPECT_TRUE(client.allSent<m_role_auth_tos>().empty());
    LoginController::sendCreateRoleRequest("独孤", 1, 1);
    EXPECT_EQ(client.sent<m_role_add_tos>().platform, "vembra_weixin_1");
    std::string known;
    // A question without an answer gives "?", as GetPayToken does here. GetPhonePLatForm answers
    // with the unchanged edition id, although the login platform has been rewritten.
    for (const char* question : {"GetQqpf", "GetPayToken", "GetQqopenId", "GetLoginPlatformInJava", "GetPhonePLatForm"})
        known += Bridge::ask(question).value_or("?") + " ";
    EXPECT_EQ(known, "pf ? openid weixin vembra_qq_1 ") << "what the phone may ask the game";
}

// Sdk::init provides rebootApp on Android only, and the way back to the login needs it, so just
// the Android row shows the button.
TEST(SettingsOnAPhone, LeadBackToTheLoginByAFreshStart) {
    for (const auto& [kind, edition, leads] :
         {std::tuple{"", "", false}, {"ios", "vembra_iosappstore_1", false}, {"android", "nyra_store_1", true}}) {
        TestClient client{{.role = level(30), .phone = kind, .edition = edition}};
        client.open("SettingView");
        client.seconds(0.5);
        EXPECT_EQ(sees("SettingView/relogin"), leads) << edition;
        if (!leads) continue;
        client.tap("SettingView/relogin");
        client.seconds(0.5);
        client.tap("AlertView/确定");
        EXPECT_TRUE(phone().last("rebootApp"));
    }
}

TEST(QrAccount, HasNineFieldsInBounds) {
    const std::string good = "1|debug|hero|1|3|0||token|1800000000";
    const auto account = QrAccount::parse(good);
    ASSERT_TRUE(account);
    EXPECT_EQ(account->account_name + account->token + std::to_string(account->server_id), "herotoken3");
    // In order: nothing, a link, a tenth field, only eight fields, a server that is no number, an
    // empty account, a line break in the name, a name of 65 characters, and a number too large for
    // its type. An empty seventh field is allowed, as the good text shows.
    for (const std::string& bad :
         {std::string(), std::string("https://example.com"), good + "|", good.substr(0, good.rfind('|')),
          std::string("1|debug|hero|1|x|0||token|1"), std::string("1|debug||1|3|0||token|1"),
          std::string("1|debug|he\nro|1|3|0||token|1"), "1|debug|" + std::string(65, 'a') + "|1|3|0||t|1",
          std::string("1|debug|hero|1|99999999999999999999|0||token|1")})
        EXPECT_FALSE(QrAccount::parse(bad)) << bad;
}

TEST(TextsFromOutside, AreReadHoweverDamaged) {
    const std::string account = "1|debug|hero|1|3|0||token|1800000000", login = "onLogin#0#(uid:7#token:a:b#)";
    int accounts = 0;
    for (uint32_t number = 0; number < 20000; ++number) {
        if (const auto scanned = QrAccount::parse(damaged(account, number))) {
            ++accounts;
            const std::string all = scanned->platform_name + scanned->account_name + scanned->token;
            // The cast matters: where char is signed, the bytes of Chinese names are negative and
            // would count as control characters.
            ASSERT_TRUE(std::none_of(all.begin(), all.end(), [](char c) { return uint8_t(c) < ' ' || c == '|'; }));
            ASSERT_TRUE(!scanned->token.empty() && scanned->server_id >= 0 && scanned->token_expire_time >= 0);
        }
        const std::string text = damaged(login, number);
        if (const auto message = SdkScriptInterface::Message::parse(text)) {
            // Holds for whatever the text has become: a login cannot yield more entries than it
            // has characters.
            ASSERT_LE(SdkScriptInterface::parseLogin(message->text).size(), text.size());
        }
        const auto android = AndroidMessageQueue::Message::parse(text);
        // The parser may cut the text but not invent any: the function must be its beginning and
        // the rest its end.
        ASSERT_TRUE(text.starts_with(android.function) && text.ends_with(android.text)) << text;
    }
    // Keeps the test from passing idly. If parse refused every damaged text, the checks inside the
    // first branch would never run.
    EXPECT_GT(accounts, 1000);
}

TEST(QrLogin, AnExpiredTokenIsForgottenAndScannedAnew) {
    TestClient client{{.phone = "android", .edition = "saomabangding"}};
    openLogin(client);
    client.tap("ScanLoginView/btn");
    phone().press("有效的码");
    EXPECT_NE(Secrets::get("qrlogin_accountinfo").find(Tokens::good("fengling")), std::string::npos);
    // The expiry time is long past, but the game sends the token all the same. It is the server's
    // 3003 that makes it delete the stored account and ask for a new scan.
    LoginController::setQrCodeParam({.account_name = "fengling", .token = "t", .token_expire_time = 5});
    Dispatcher::dispatchEvent(EventType::LOGIN_CONNECTED, std::string("fengling"));
    EXPECT_EQ(client.sent<m_qr_code_auth_tos>().token, "t") << "also after a lost line";
    client.receive(m_role_auth_toc{.err_code = 3003});
    EXPECT_EQ(Secrets::get("qrlogin_accountinfo"), "");
    EXPECT_TRUE(sees("ScanLoginView") && !sees("ScanLoginView/closeBtn")) << "no account to go back to";
}

TEST(QrLogin, NobodyEntersTheServerOfTheAccountBefore) {
    TestClient client{{.phone = "android", .edition = "saomabangding"}};
    Endpoint::setDomain("http://127.0.0.1:1");  // nobody is there: the list is the test's
    ServerList::setCurrent({.servers = {{"1区", "10.0.0.1", "7001"}}});
    openLogin(client);
    // The first account belongs to server 1, which is in the list; the second to server 9, which
    // is not. The choice of the first round must not survive into the second, or the new account
    // would enter the old server.
    for (const auto& [server, chosen] : {std::pair{"1", true}, {"9", false}}) {
        Bridge::tell("LoginController.onScanResultHandler",
                     "1|debug|hero|1|" + std::string(server) + "|0||token|1800000000");
        ASSERT_TRUE(pumpUntil([&] { client.frames(); }, [] { return sees("LoginView/loginBtn"); }));
        EXPECT_EQ(sees("LoginView/1区"), chosen) << server;
        if (!chosen) continue;
        client.tap("切换帐号");
        client.tap("ScanLoginView/closeBtn");
        EXPECT_TRUE(sees("LoginView/loginBtn")) << "he goes on as who he was";
        // Opens the scan screen again, from which the next round's account is taken.
        client.tap("切换帐号");
    }
    client.seconds(1);
    client.tap("LoginView/loginBtn");
    EXPECT_TRUE(sees("请先选择服务器!"));
}

// All three servers carry the same date, so the date alone does not decide whether it is shown. 三区
// and 一区 even agree in the field before it, yet only one of them gets the day.
TEST(ServerName, OnePublisherAlsoTellsTheDayOfANewServer) {
    for (const auto& [edition, server, isTold] : {std::tuple{"tesvo_market_1", "三区", true},
                                                  {"tesvo_market_1", "二区", true},
                                                  {"tesvo_market_1", "一区", false},
                                                  {"nyra_store_1", "三区", false}}) {
        TestClient client{{.phone = "android", .edition = edition}};
        // Servers of earlier logins are cleared so that they cannot compete with the suggested
        // one.
        GameUtil::clearLastLoginServerList();
        ServerList::setCurrent({.servers = {{"三区", "10.0.0.3", "7003", "0", "2026-03-05 08:00:00"},
                                            {"二区", "10.0.0.2", "7002", "2", "2026-03-05 08:00:00"},
                                            {"一区", "10.0.0.1", "7001", "0", "2026-03-05 08:00:00"}},
                                .suggested = server});
        openLogin(client);
        phone().press("就绪");
        client.seconds(3.1f);
        phone().press("登录成功");
        client.seconds(0.2f);
        EXPECT_TRUE(sees(server));
        EXPECT_EQ(sees("(03月05日)"), isTold) << edition << server;
    }
}

TEST(DailyNotice, ComesAtNoon) {
    // At noon itself the answer is a whole day, not 0. From 23:59 it is 12 hours and 1 minute, 721
    // times 60 seconds.
    for (const auto& [hour, minute, seconds] : {std::tuple{11, 30, 1800}, {12, 0, 86400}, {23, 59, 43260}})
        EXPECT_EQ(secondsToNoon(hour, minute), seconds);
}

}  // namespace
