/*
 * Plays the server and the phone against the scan feature: when it is offered, how often it asks,
 * and what the phone is handed. Each test starts its own client in the game, feeds it messages and
 * moves its time by hand. The waiting times follow kPatience and kFarewell in the controller and
 * have to change with them.
 */
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeController.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeEvents.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "proto/phone.h"
#include "tests/harness/TestClient.h"

TEST(ScanQRCode, IsOfferedAsTheServerSays) {
    TestClient client{inGame()};
    const auto& isOpen = HudEntries::feature("scanQRCode").isOpen;
    EXPECT_FALSE(isOpen()) << "before the record has come";
    // Support, whether the entry is offered, whether the scan button shows. 0 is offered with the
    // address alone. 2 hides the entry, yet the window still opens when told to and shows the
    // address.
    for (const auto& [support, isOffered, scans] : {std::tuple{1, true, true}, {0, true, false}, {2, false, false}}) {
        client.receive(m_get_frechangeinfo_toc{.url = "play.example.com", .issupport = support});
        EXPECT_EQ(isOpen(), isOffered) << support;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SCANQRCODE_VIEW, kOpen);
        client.frames(2);
        const std::string shown = client.tree("ScanQRCodeView");
        EXPECT_NE(shown.find("登录网址：play.example.com"), std::string::npos);
        EXPECT_EQ(shown.find("scanBtn") != std::string::npos, scans) << support;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SCANQRCODE_VIEW, kClose);
        client.frames(2);
    }
}

TEST(ScanQRCode, AsksOnceAtATimeButNeverForGood) {
    TestClient client{inGame()};
    // Counts on allSent giving only what went out since the last look; otherwise the second
    // message would make the size 2.
    const auto asks = [&] {
        ScanQRCodeController::sendQRGetUtl();
        return client.allSent<m_qr_code_get_url_tos>().size() == 1;
    };
    EXPECT_TRUE(asks());
    EXPECT_FALSE(asks());
    client.receive(m_qr_code_get_url_toc{});
    EXPECT_TRUE(asks());
    // 9 seconds are within the 10 of patience. The refused ask must not start them anew, so 1.1
    // more make 10.1 and the next ask goes out.
    client.seconds(9);
    EXPECT_FALSE(asks());
    client.seconds(1.1);
    EXPECT_TRUE(asks()) << "the answer got lost";
    // No time passes before the next ask, so only the event can have ended the wait.
    Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    EXPECT_TRUE(asks()) << "the line broke";
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_TRUE(asks()) << "it broke and was back at once";
}

TEST(ScanQRCode, LeavesTheGameToTheOneThatWasEntered) {
    p_role_details role = level(30);
    role.base.account_name = "hero";
    TestClient client{{.role = role, .phone = "android", .edition = "nyra_store_1"}};
    const StandInPhone& phone = StandInPhone::here();
    client.receive(m_qr_code_get_url_toc{.url = "https://example.com/code", .game_id = 7});
    const auto* scan = phone.last("scanQrCode");
    ASSERT_TRUE(scan);
    std::string values;
    // The eight texts in the order of the bridge call; the ninth value is the callback and is left
    // out.
    for (size_t i = 0; i < 8; ++i) values += scan->value(i) + " ";
    EXPECT_EQ(values, "hero nyra_store_1 https://example.com/code ext http://127.0.0.1:8080/api/loginWebGame  7 0 ");
    const auto told = *scan;  // the phone may answer more than once
    told.back("1");
    // Longer than the 2 seconds of farewell, so an exit started by the failed code would show
    // here.
    client.seconds(3);
    EXPECT_FALSE(phone.last("exitGameNow"));
    told.back("0");
    // 1.9 seconds are still short of the farewell, and 0.2 more pass it.
    client.seconds(1.9);
    EXPECT_FALSE(phone.last("exitGameNow"));
    client.seconds(0.2);
    EXPECT_TRUE(phone.last("exitGameNow"));
}
