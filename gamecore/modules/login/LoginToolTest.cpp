/*
 * Checks how a keyword narrows the developers' channel list, and how a store picked from it
 * changes the channel data that login uses. The first test needs only a small XML text; the second
 * taps through the view in a test client and then reads DataGlobal() and channelTag().
 */
#include <gtest/gtest.h>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/login/LoginToolView.h"
#include "tests/harness/TestClient.h"

TEST(LoginTool, AKeywordIsPlainText) {
    constexpr const char* kFile =
        "<root><a name='debug' ch='开发'/><a name='qr' ch='扫码[测试]'/><a name='ios' ch='苹果'/></root>";
    const auto found = [&](const char* keyword) {
        std::string names;
        for (const auto& channel : LoginToolView::channels(kFile, keyword)) names += channel.name + " ";
        return names;
    };
    EXPECT_EQ(found(""), "debug qr ios ");
    // Only 扫码[测试] holds the bracket, which must not be read as a pattern. debug matches no keyword
    // here and is still listed each time, even when nothing else is found.
    EXPECT_EQ(found("["), "debug qr ");
    EXPECT_EQ(found("没有"), "debug ");
}

TEST(LoginTool, ABuildForManyStoresPassesForOne) {
    const auto login = [](TestClient& client) {
        GameGlobal().isDebug = false;  // its players are testers: they choose in a release, too
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kClose);
        client.frames(2);
    };
    const auto sees = [](TestClient& client, const char* text) {
        return client.tree("LoginToolView").find(text) != std::string::npos;
    };
    // A reference and not a copy, so the checks below see what each tap has changed.
    const DataGlobalState& data = DataGlobal();
    {
        // The block ends this client before the Android one is made, so the two never run side by
        // side.
        TestClient client{{.phone = "ios", .edition = "debugiosany"}};
        login(client);
        client.tap("苹果渠道");
        client.tap("iOS-青竹商店");
        EXPECT_FALSE(sees(client, "iOS-赤松商店")) << "the list closes";
        EXPECT_EQ(data.gamePlatForm + " " + LoginController::channelTag(), "iosany 100101");
        // The list closed with the first pick, so it is opened again for the second, which must
        // replace the first.
        client.tap("苹果渠道");
        client.tap("iOS-官方商店");
        EXPECT_EQ(data.gamePlatForm + " " + data.ChannelNumber, "iosappstore arpg");
    }
    TestClient client{{.phone = "android", .edition = "all"}};
    login(client);
    EXPECT_TRUE(sees(client, "android-QQ"));
    client.tap("安卓渠道");
    client.tap("android-云梦商店");
    EXPECT_EQ(LoginController::channelTag(), "nyra_store_1");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kClose);
    login(client);
    EXPECT_TRUE(sees(client, "android-云梦商店")) << "whoever comes back finds his choice";
}
