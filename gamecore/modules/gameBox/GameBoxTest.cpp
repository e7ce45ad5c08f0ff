/*
 * Plays the installation through with a simulated phone and client. The first test goes from the
 * tap on the button to the report, the stored flag and the closed window; the second lets the news
 * arrive while the game isn't entered.
 */
#include "engine/files/Settings.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/gameBox/GameBoxEvents.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "proto/phone.h"
#include "tests/harness/TestClient.h"

TEST(GameBox, IsInstalledOnce) {
    TestClient client{{.role = level(30), .phone = "android", .edition = "nyra_store_1"}};
    StandInPhone& phone = StandInPhone::here();
    BuildSettings::set("gameBoxId", "com.example.box");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GAMEBOX_VIEW, kOpen);
    client.seconds(0.5);
    client.tap("GameBoxView/installBtn");
    EXPECT_EQ(phone.last("isInstalled")->value(0), "com.example.box");
    // Only "installed" may cause a report, so any other word must send nothing.
    Bridge::tell("onGameBoxHanlder", "removed");
    EXPECT_TRUE(client.allSent<m_role2_qenapk_tos>().empty());
    ASSERT_TRUE(phone.press("安装完成"));
    EXPECT_EQ(client.sent<m_role2_qenapk_tos>().uid.size(), 32u);
    EXPECT_TRUE(Settings::getBool("isInstalledGameBox"));
    client.seconds(0.5);
    EXPECT_EQ(client.tree("GameBoxView"), "");

    // With the record emptied, a second tap must not reach the phone at all: the stored flag alone
    // answers.
    phone.calls.clear();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GAMEBOX_VIEW, kOpen);
    client.seconds(0.5);
    client.tap("GameBoxView/installBtn");
    EXPECT_TRUE(phone.calls.empty());
}

TEST(GameBox, IsReportedAsSoonAsTheLineIsBack) {
    TestClient client{{.role = level(30), .phone = "android", .edition = "nyra_store_1"}};
    GameGlobal().alreadyEnterGame = false;  // the game lay asleep meanwhile
    Bridge::tell("onGameBoxHanlder", "installed");
    EXPECT_TRUE(client.allSent<m_role2_qenapk_tos>().empty());
    GameGlobal().alreadyEnterGame = true;
    // The first entry into the game sends the report that was held back, and the second must not
    // send it again.
    for (const size_t reports : {1u, 0u}) {
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        EXPECT_EQ(client.allSent<m_role2_qenapk_tos>().size(), reports);
    }
}
