#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/share/ShareEvents.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "proto/phone.h"
#include "tests/harness/TestClient.h"

static constexpr const char* kReward = "首次分享可获得";

TEST(Share, TheRewardLineStaysUntilTheServerHasGivenIt) {
    TestClient client{{.role = level(30), .phone = "android", .edition = "vembra_qq_1"}};
    const auto promises = [&] { return client.tree("ShareView").find(kReward) != std::string::npos; };
    for (int i = 0; i < 2; ++i) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHARE_VIEW, kOpen);
    client.seconds(0.5);
    EXPECT_EQ(client.allSent<m_welfare_sdk_share_info_tos>().size(), 1u);
    client.receive(m_welfare_sdk_share_info_toc{.num = 1});
    EXPECT_FALSE(promises());
    client.receive(m_welfare_sdk_share_info_toc{.num = 0});
    EXPECT_TRUE(promises());

    client.tap("ShareView/btn1");
    const auto* share = StandInPhone::here().last("doShare");
    ASSERT_TRUE(share);
    EXPECT_EQ(share->value(0), "WechatMoments");
    EXPECT_EQ(share->value(1), "嘿，最近过得怎么样") << "found when the window opened";
    GameGlobal().alreadyEnterGame = false;  // the other app was open for long
    StandInPhone::here().press("分享成功");
    EXPECT_TRUE(client.allSent<m_welfare_sdk_share_tos>().empty());
    GameGlobal().alreadyEnterGame = true;
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_EQ(client.sent<m_welfare_sdk_share_tos>().platform, "qq");
    client.receive(m_welfare_sdk_share_toc{.err_code = 1});
    EXPECT_TRUE(promises());
    client.receive(m_welfare_sdk_share_toc{});
    EXPECT_FALSE(promises());
}
