/*
 * Plays the server to the recharge windows and checks what the player's taps send back. The daily
 * tests build their answers from today's tiers with a list of states, then open, tap or reopen the
 * window. The giveaway has messages of its own, whose claim answer carries the list to be shown.
 */
#include "engine/audio/Audio.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/dailyRecharge/DailyRechargeEvents.h"
#include "gamecore/modules/dailyRecharge/DailyTiersPage.h"
#include "proto/dailyrecharge.h"
#include "tests/harness/TestClient.h"

namespace {
// Pairs the given states with today's tiers in order: 0 is ahead, 1 ready, 2 taken. The call to at
// throws if there are more states than tiers, instead of reading past the end.
m_activity_recharge_info_toc tiers(const std::vector<int>& states) {
    m_activity_recharge_info_toc answer{.daily_pay = 20000};
    const auto today = DailyTiersPage::tiersOfToday();
    for (size_t i = 0; i < states.size(); ++i) answer.ids.push_back(today.at(i).id), answer.status.push_back(states[i]);
    return answer;
}
}  // namespace

TEST(DailyRecharge, TheButtonClaimsTheTierOnShow) {
    TestClient client{inGame(level(60))};
    const auto today = DailyTiersPage::tiersOfToday();
    // The second and fourth tiers are ready, and the button has to stand for the first of them,
    // today[1].
    client.receive(tiers({2, 1, 0, 1, 0}));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAILY_RECHARGE_VIEW, kOpen);
    // Both the answer and the event can bring up the window, yet the sound may be played only
    // once.
    EXPECT_EQ(std::ranges::count(Audio::takePlayed(), "sounds/tips_6.mp3"), 1);
    client.frames();
    client.tap("DailyRechargeView/claimBtn");
    EXPECT_EQ(client.sent<m_activity_recharge_fetch_tos>().id, today[1].id);

    // After a failed claim the tier is still ready, so the same button has to send the same id
    // again.
    client.receive(m_activity_recharge_fetch_toc{.err_code = 25, .id = today[1].id});  // nothing changes
    client.seconds(2);
    client.tap("DailyRechargeView/claimBtn");
    EXPECT_EQ(client.sent<m_activity_recharge_fetch_tos>().id, today[1].id);

    // With the second tier taken, the button moves on to the fourth and passes over the third,
    // which is not reached yet.
    client.receive(tiers({2, 2, 0, 1, 0}));
    client.seconds(2);
    client.tap("DailyRechargeView/claimBtn");
    EXPECT_EQ(client.sent<m_activity_recharge_fetch_tos>().id, today[3].id);
}

TEST(DailyRecharge, WhoHasTakenAllComesBackTomorrow) {
    TestClient client{inGame(level(60))};
    // Goes through the event, so that the check before opening is tested too, and tells whether
    // the window exists afterwards.
    const auto opens = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DAILY_RECHARGE_VIEW, kOpen);
        client.frames();
        return PanelManager::isViewExist("DailyRechargeView");
    };
    client.receive(m_activity_recharge_info_toc{});  // an empty list is no full one
    EXPECT_TRUE(opens());
    client.receive(tiers({2, 2, 2, 2, 2}));
    // The window was left open by the step before. Its absence here shows that the full list
    // closed it, before opens tries again and is refused.
    EXPECT_FALSE(PanelManager::isViewExist("DailyRechargeView"));
    EXPECT_FALSE(opens());
    // Takes away the requests sent so far, so that the one read after NEW_DAY must come from the
    // change of day.
    client.allSent<m_activity_recharge_info_tos>();
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    client.sent<m_activity_recharge_info_tos>();
    client.receive(tiers({0, 0, 0, 0, 0}));
    EXPECT_TRUE(opens());
}

TEST(DailyRecharge, TheGiveawayShowsWhatItsClaimAnswers) {
    TestClient client{inGame(level(60))};
    // Makes one step of the giveaway. The text keeps its %s, which the window has to fill with the
    // threshold: 累计100元宝 for a step of 100.
    const auto step = [](int id, int64_t gold, int state) {
        return p_recharge_fangsong{id, gold, state, "累计%s元宝", "礼包" + std::to_string(id), {{22700101, 1, 1}}};
    };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECHARGE_FANG_SONG_VIEW, kOpen);
    client.receive(m_recharge_fangsong_info_toc{150, {step(1, 100, 1), step(2, 300, 0)}});
    // The 150 recharged are past the first step and halfway to the second, which is the one that
    // shows 150/300.
    EXPECT_NE(client.tree("RechargeFangSongView").find("150/300"), std::string::npos);
    client.tap("RechargeFangSongView/goal1/claim");
    EXPECT_EQ(client.sent<m_recharge_fangsong_fetch_tos>().id, 1);
    // This answer holds an empty list, and taking it over would wipe the steps from the window.
    client.receive(m_recharge_fangsong_fetch_toc{.err_code = 25});  // the list stays as it was
    EXPECT_NE(client.tree("RechargeFangSongView").find("累计100元宝"), std::string::npos);
    // A successful answer brings the steps with their new states, so 已领取 must appear without
    // another info message.
    client.receive(m_recharge_fangsong_fetch_toc{.recharge_gold = 150, .list = {step(1, 100, 2), step(2, 300, 0)}});
    EXPECT_NE(client.tree("RechargeFangSongView").find("已领取"), std::string::npos);
}
