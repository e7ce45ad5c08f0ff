/*
 * Drives the model, the window and the side cards of the opening week through a test client.
 * Server messages are fed in with `receive`, requests that go out are looked up with `sent` and
 * `allSent`, and buttons are tapped by their path in the window. A test first calls `begin` to
 * choose the day, then mostly feeds an answer and checks dots, cards, tabs or the next request.
 * Midnight is played by moving the opening date back one day and dispatching `NEW_DAY`.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/openServerActivity.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/events/SideTip.h"
#include "gamecore/modules/openServerAct/OpenServerActEvents.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/openServerAct/OpenServerActView.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"
#include "proto/openact.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = OpenServerActModel;

// The hero starts at level 54, which is too low for the window to open by itself and for the
// system of day 3; tests that need more raise the level themselves.
class OpeningDays : public testing::Test {
protected:
    // Moves the opening date, not the clock: day 7 means opened 6 * 86400 seconds ago. The version
    // message comes after the globals, as the days are counted from them. The info requests it may
    // cause are fetched and dropped, so that a test sees those of its own steps.
    void begin(int day, bool isMerged = false) {
        GameGlobal().isMerge = isMerged;
        GameGlobal().openedTime = GameGlobal().serverTime - (day - 1) * 86400;
        client.receive(m_open_server_act_version_toc{.version = 3});
        client.allSent<m_open_server_act_info_tos>();
    }
    // Gives the window after two frames, or null if it did not open; callers check this with
    // `ASSERT_TRUE`.
    OpenServerActView* open(int type = 0) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, OpenClose{.index = type});
        client.frames(2);
        return PanelManager::getView<OpenServerActView>();
    }
    TestClient client{inGame(level(54))};
};

}  // namespace

TEST_F(OpeningDays, HaveTheirTabs) {
    // The expected order is that of the tabs. The third place holds the system of the day, 2 on
    // day 1, 3 on day 3, while on day 7 type 20 stands second and 28 is gone. After the seventh
    // day, and on a merged server, there is nothing.
    const struct {
        int day;
        bool isMerged;
        std::vector<int> types;
    } cases[] = {{1, false, {24, 28, 2, 5, 26, 23, 29, 32, 33}},
                 {3, false, {24, 28, 3, 5, 26, 23, 29, 30, 31, 32, 33}},
                 {7, false, {24, 20, 5, 26, 23, 29, 30, 31, 32, 33, 34}},
                 {8, false, {}},
                 {3, true, {}}};
    for (const auto& c : cases) {
        begin(c.day, c.isMerged);
        EXPECT_EQ(Model::getTypes(), c.types) << c.day;
        // An end is known exactly when there are tabs.
        EXPECT_EQ(Model::getInstance().getEnd() > 0, !c.types.empty());
    }
}

TEST_F(OpeningDays, PackagesPromiseMoreOnlyWhileTheyLast) {
    begin(7);
    client.receive(m_open_server_act_rebate_toc{.list = {{3000, 0, 1, 5}}});
    // Reads the list anew on each call, so that the same check works before and after midnight.
    const auto promised = [] { return RechargeModel::getInstance().extras[RechargeModel::Extra::Multiple]; };
    EXPECT_EQ(promised().size(), 1u);
    // One day less on the opening date turns day 7 into day 8; the event then makes the models
    // notice, as it would for someone who stays in the game over midnight.
    GameGlobal().openedTime -= 86400;
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    EXPECT_TRUE(promised().empty()) << "he was there at midnight";
}

TEST_F(OpeningDays, EachPageClaimsWhatIsOnShow) {
    const struct {
        int day, type;
        const char* button;  // none: nothing to take there
    } cases[] = {{3, 24, "goal2/claim"}, {3, 3, "goal2/claim"},  {3, 5, "goal2/claim"}, {3, 26, "goal2/claim"},
                 {3, 23, "claim"},       {3, 29, "goal2/claim"}, {3, 30, "claim"},      {3, 31, "goal2/claim"},
                 {3, 32, "goal2/claim"}, {3, 28, nullptr},       {3, 33, nullptr},      {7, 34, nullptr}};
    // Covers the kinds of page: rows of goals, where the second is claimed, pages with one claim
    // button, and pages without a claim.
    for (const auto& c : cases) {
        begin(c.day);
        ASSERT_TRUE(open(c.type)) << c.type;
        EXPECT_EQ(PanelManager::getView<OpenServerActView>()->getType(), c.type);
        // Goal 2 is used where there are several, so that a page that just claimed its first goal
        // would fail.
        const int id = Model::getRows(c.type).size() > 1 ? 2 : 1;
        if (c.button) {
            // another order than the table's, and a hole
            client.receive(m_open_server_act_info_toc{
                .type = c.type, .list = {{id, Goal::Ready, 9, 3}, {id == 2 ? 1 : 9, Goal::Taken, 9, -2}}});
            client.seconds(0.3f);
            client.tap(std::string("OpenServerActView/") + c.button);
            // A claim is numbered type * 10000 + id: goal 2 of type 24 goes out as 240002.
            EXPECT_EQ(client.sent<m_open_server_act_reward_tos>().id, c.type * 10000 + id);
        }
        // Closed before the next case, which may lie on another day and needs its own tabs.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, kClose);
        client.frames(2);
    }
}

TEST_F(OpeningDays, ClaimsCountWithoutTheWindowAndRefusalsChangeNothing) {
    begin(3);
    client.receive(m_open_server_act_info_toc{.type = 29, .list = {{1, Goal::Ready, 1, -1}}});
    // 290001 is goal 1 of type 29. A refusal must leave the goal ready and cause no new question.
    client.receive(m_open_server_act_reward_toc{.err_code = 25, .id = 290001});
    EXPECT_TRUE(Model::getInstance().isReady(29));
    EXPECT_TRUE(client.allSent<m_open_server_act_info_tos>().empty());
    // Without an error code the claim counts, though no window is open, and the model asks for the
    // type's state again.
    client.receive(m_open_server_act_reward_toc{.id = 290001, .status = 2});
    EXPECT_EQ(client.sent<m_open_server_act_info_tos>().type, 29);
}

TEST_F(OpeningDays, OnlyTheSystemOfTheDayHasADotAndACard) {
    begin(3);  // the seal's
    // Type 3 is the system of day 3, so the other systems in the list, 18 and 4, get no dot.
    client.receive(m_open_server_act_fetch_toc{.list = {24, 18, 4}});
    EXPECT_TRUE(Model::getInstance().isReady(24));
    EXPECT_FALSE(Model::getInstance().isReady(18) || Model::getInstance().isReady(4));
    // The list says only that something waits, not which goal, so the model has to ask for the
    // details; the card comes with the answer.
    client.receive(m_open_server_act_fetch_toc{.list = {3}});
    EXPECT_EQ(client.sent<m_open_server_act_info_tos>().type, 3);
    client.receive(m_open_server_act_info_toc{.type = 3, .list = {{2, Goal::Ready, 4, -1}}});
    EXPECT_TRUE(SideTip::isThere("openServerAdvancement"));
    ASSERT_TRUE(open(20)) << "any of them leads to today's";
    EXPECT_EQ(PanelManager::getView<OpenServerActView>()->getType(), 3);

    // Day 3 becomes day 4, whose system is 21. What was ready for type 3 must go, both its dot and
    // its card.
    GameGlobal().openedTime -= 86400;
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    client.frames(2);
    EXPECT_FALSE(Model::getInstance().hasReady() || SideTip::isThere("openServerAdvancement"));
    EXPECT_EQ(Model::getAdvancement(), 21);
}

TEST_F(OpeningDays, RechargingMovesTheBarAndNamesTheNextReward) {
    begin(3);
    client.receive(m_open_server_act_info_toc{.type = 24, .total_gold = 0, .list = {{1, 0, 0, -1}, {2, 0, 0, -1}}});
    ASSERT_TRUE(open(24));
    // The notice alone has to move the open page: 100 are paid and 200 more are needed, and that
    // amount must appear in the window.
    client.receive(m_open_server_act_notify_toc{.next_fetch_id = 2, .next_need_gold = 200, .total_gold = 100});
    EXPECT_NE(client.tree("OpenServerActView").find("200元宝"), std::string::npos);
    EXPECT_TRUE(SideTip::isThere("openServerRecharge"));
    // Id 0 matches no goal, which is how `tellRecharge` learns that it should close the card.
    client.receive(m_open_server_act_notify_toc{.next_fetch_id = 0, .total_gold = 99999});
    EXPECT_FALSE(SideTip::isThere("openServerRecharge")) << "nothing is left to reach";
}

TEST_F(OpeningDays, OpenOnceForWhoeverHasGrownUp) {
    begin(3);
    client.seconds(5);  // calm has come
    // Sets the level, feeds an answer, waits and reports whether the window came up by itself. It
    // is closed again so that the next call starts without one.
    const auto rise = [&](int level) {
        myRole().attr.level = level;
        client.receive(m_open_server_act_info_toc{.type = 24, .list = {{1, 0, 0, -1}}});
        client.seconds(3);
        const bool isOpen = PanelManager::getView<OpenServerActView>();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, kClose);
        client.frames(2);
        return isOpen;
    };
    EXPECT_FALSE(rise(54));
    // It comes at 60 and not again at 61, because it opens by itself once.
    EXPECT_TRUE(rise(60));
    EXPECT_FALSE(rise(61));
}

TEST_F(OpeningDays, PlacesAreToldWhereThereAreOnlySoMany) {
    begin(3);
    // Gives the places left in the first stored goal after an answer that names `told` of them.
    const auto left = [&](int type, int told, int id = 1) {
        client.receive(m_open_server_act_info_toc{.type = type, .list = {{id, Goal::Ready, 1, told}}});
        return Model::getInstance().get(type).goals.front().left;
    };
    // -1 means no limit. For recharging the told 0 is ignored, as taking it at its word would show
    // the goal as gone. A negative number for a limited goal becomes 0.
    EXPECT_EQ(left(Model::Recharge, 0), -1) << "everybody gets it, whatever the number";
    EXPECT_EQ(left(Model::RebirthRace, 7), 7);
    EXPECT_EQ(left(Model::RebirthRace, -2), 0);
    // 50001 is 5 * 10000 + 1, so it must find goal 1 of type 5 just as the plain id does.
    EXPECT_EQ(left(Model::RebirthRace, 7, 50001), 7) << "numbered as its claim";
}

TEST_F(OpeningDays, TheSiegeIsStillToBeSeenWhenOthersWereRewarded) {
    begin(3);
    ASSERT_TRUE(open(Model::Castle));
    // The only goal went to others; the button to the siege must still be there and work.
    client.receive(m_open_server_act_info_toc{.type = Model::Castle, .list = {{1, Goal::Gone, 0, 0}}});
    client.seconds(0.3f);
    client.tap("OpenServerActView/查看详情");
    client.frames(2);
    EXPECT_TRUE(Drive::find("DominateView"));
}

TEST_F(OpeningDays, WhoIsTooYoungForTheSystemOfTheDayReadsSo) {
    begin(3);  // the seal's, from level 79
    // Below the needed level the first notice is expected; at exactly 79 that check passes and the
    // next one speaks, so the limit itself counts as old enough.
    for (const auto& [level, words] : {std::pair(54, "功能尚未开启"), {79, "还未激活印绶!"}}) {
        myRole().attr.level = level;
        ASSERT_TRUE(open(Model::getAdvancement()));
        client.seconds(1.5f);
        client.tap("OpenServerActView/前往进阶");
        EXPECT_NE(client.tree().find(words), std::string::npos) << level;
    }
}

TEST_F(OpeningDays, WhoHasTakenAllIsShownTheWayOut) {
    begin(3);
    // Feeds one state of the single login goal and tells whether the hint at the close button is
    // in the window.
    const auto login = [&](int state) {
        client.receive(m_open_server_act_info_toc{.type = Model::Login, .list = {{1, state, 1, -1}}});
        client.seconds(0.3f);
        return client.tree("OpenServerActView").find("点击关闭") != std::string::npos;
    };
    ASSERT_TRUE(open(Model::Login));
    EXPECT_FALSE(login(Goal::Taken)) << "he came for nothing";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, kClose);
    // The reward has to be ready before the window opens, since `onEnter` notes at that moment
    // whether there was something to fetch. In the first half nothing was, so taking all shows no
    // hint.
    login(Goal::Ready);
    ASSERT_TRUE(open(Model::Login));
    EXPECT_FALSE(login(Goal::Ready));
    EXPECT_TRUE(login(Goal::Taken));
}
