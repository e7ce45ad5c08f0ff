/*
 * Tests the money tree through its window: a test client plays the server's messages and the
 * player's taps, then the tests look at what is on screen, what the model says and what was sent.
 * The fixture opens the window anew for each test, and tell() puts the tree into a given state.
 */
#include "engine/drive/Drive.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/caishen/CaishenEvents.h"
#include "gamecore/modules/caishen/CaishenModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/ui/UIButton.h"
#include "tests/harness/TestClient.h"

namespace {

struct MoneyTree : testing::Test {
    // The client is declared last but, like any member, is built before this body runs, so the
    // game is there when the window opens.
    MoneyTree() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAISHEN_VIEW, kOpen);
        client.frames(30);
    }
    void tell(int rest, int used, int most) {
        client.receive(m_caishen_info_toc{.cd = rest, .used_times = used, .max_times = most, .force_cost_gold = 20});
    }
    static bool sees(const std::string& path) { return Drive::find(path) != nullptr; }
    TestClient client{inGame(level(80))};
};

TEST_F(MoneyTree, EveryStateHasItsButtonAndItsTap) {
    // The price follows from the rest: (130 + 59) / 60 = 3 gold. In the last row 40 seconds of
    // rest remain, but with 5 of 5 used that no longer matters: the button is grey and a tap says
    // that the shakes are used up.
    const struct {
        int rest, used, most;
        const char *left, *button;
        bool isGrey;
        int notice;
        const char* answer;  // what a tap shows; none: it shakes
    } states[] = {
        {0, 2, 5, "3", "免  费", false, 3, nullptr},
        {130, 1, 3, "2", "00:02:10", false, 0, "您确定花费3元宝清除该CD么？(优先绑定元宝)"},
        {0, 3, 3, "0", "免  费", true, 0, "免费次数已用完"},
        {40, 5, 5, "0", "免  费", true, 0, "免费次数已用完"},
    };
    for (const auto& state : states) {
        SCOPED_TRACE(state.button);
        tell(state.rest, state.used, state.most);
        // Takes out what was sent before, so that the count below is of this tap alone.
        client.allSent<m_caishen_fetch_tos>();
        EXPECT_TRUE(sees("CaishenView/" + std::string(state.left)) && sees("CaishenView/" + std::string(state.button)));
        EXPECT_EQ(CaishenModel::getInstance().isNotice(), state.notice);
        EXPECT_EQ(Drive::find("CaishenView/freeBtn")->isGrey(), state.isGrey);
        client.seconds(1);
        // Told again because a second has passed and the rest has shrunk with it.
        tell(state.rest, state.used, state.most);
        client.tap("CaishenView/freeBtn");
        EXPECT_EQ(client.allSent<m_caishen_fetch_tos>().size(), state.answer ? 0u : 1u);
        if (state.answer) EXPECT_TRUE(sees(state.answer));
        else client.receive(m_caishen_fetch_toc{});
        // A question left open would still be there in the next round.
        if (sees("AlertView")) client.tap("AlertView/取消");
        client.seconds(3);
    }
}

TEST_F(MoneyTree, RestEndsByItselfAndCostsLessAndLess) {
    tell(70, 1, 3);
    // 70 seconds would cost 2 gold; after 11 of them 59 remain, and (59 + 59) / 60 = 1.
    client.seconds(11);
    client.tap("CaishenView/freeBtn");
    EXPECT_TRUE(sees("您确定花费1元宝清除该CD么？(优先绑定元宝)"));
    client.tap("AlertView/确定");
    client.sent<m_caishen_clear_cd_tos>();
    Awaited::refused();
    // 72 seconds have now passed, beyond the rest of 70, so the 3 - 1 = 2 shakes left count again
    // without a new message.
    client.seconds(61);
    EXPECT_EQ(CaishenModel::getInstance().isNotice(), 2);
    client.tap("CaishenView/免  费");
    EXPECT_FALSE(client.sent<m_caishen_fetch_tos>().is_force);
}

TEST_F(MoneyTree, AFreeShakeCallsFromTheHallOfRewards) {
    // With 1 of 3 used there is something to call for, with 3 of 3 there is not.
    for (const int used : {1, 3}) {
        tell(0, used, 3);
        EXPECT_EQ(HudEntries::find("rewardsquare")->notice().shown, used < 3);
    }
}

TEST_F(MoneyTree, ARefusedShakeSaysWhyAndCelebratesNothing) {
    client.allSent<m_caishen_info_tos>();
    // The refusal carries silver on purpose: 5000 must show neither as a notice nor in the window.
    client.receive(m_caishen_fetch_toc{.err_code = 6, .reason = "摇钱树还在休息", .silver = 5000});
    EXPECT_TRUE(sees("摇钱树还在休息") && !sees("获得5000绑定金币"));
    EXPECT_EQ(client.allSent<m_caishen_info_tos>().size(), 1u);
    EXPECT_FALSE(sees("CaishenView/5000"));
    client.receive(m_caishen_fetch_toc{.is_force = true, .cost_gold = 20, .silver = 5000});
    client.seconds(2);  // one notice after the other
    EXPECT_TRUE(sees("消耗了20元宝！获得5000金币"));
    EXPECT_TRUE(sees("CaishenView/5000")) << "what fell the last time stays";
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    // Longer than the 1.5 seconds that the module waits on a new day before it asks.
    client.seconds(2);
    EXPECT_GE(client.allSent<m_caishen_info_tos>().size(), 1u) << "there are new shakes";
}

TEST_F(MoneyTree, WhoHasAMonthCardIsOfferedNone) {
    EXPECT_TRUE(sees("CaishenView/成为会员"));
    client.receive(m_vip_info_toc{.vip_level = 1});
    EXPECT_FALSE(sees("CaishenView/成为会员"));
}

}  // namespace
