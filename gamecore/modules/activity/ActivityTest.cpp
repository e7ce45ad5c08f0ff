/*
 * Plays the server towards a test client and checks what the activities make of it: messages sent
 * back, text in the node tree, and the shared ActivityState. A test usually sets level and map,
 * sends a start, lets frames or seconds pass and then looks. Questions to the player depend on
 * where he is, so tests about them put him in the city first.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/activity.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/activity/ActivityNoticeButton.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/activity.h"
#include "proto/chat.h"
#include "proto/dailyrecharge.h"
#include "proto/dungeon.h"
#include "proto/offers.h"
#include "tests/harness/TestClient.h"

namespace {

struct Activities : testing::Test {
    // The test framework builds this struct anew for each test, so each begins with its own client
    // at level 80.
    TestClient client{inGame(level(80))};
    void on(int map) { GameGlobal().map.mapId = map; }
    // The frames give time to whatever a start does not do at once, such as putting up the
    // question.
    void start(int id) { client.receive(m_activity_start_toc{.id = id}), client.frames(40); }
    // Counts how often the name of the question window occurs in the text of the tree.
    int questions() {
        const std::string tree = client.tree();
        int count = 0;
        // The step of one character keeps find from returning the same match for ever.
        for (size_t at = 0; (at = tree.find("AlertView", at)) != std::string::npos; ++at) ++count;
        return count;
    }
};

TEST_F(Activities, WhoIsAskedWhere) {
    const struct {
        int id, level, map;
        bool asked;
        const char* why;
        bool hasGuild = true;
    } cases[] = {
        {47, 10, kCity, true, "the quiz, from level 10"},
        {47, 9, kCity, false, "too young"},
        {47, 10, 300001, false, "he guesses already"},
        {21, 70, kCity, true, "the world boss"},
        {21, 69, kCity, false, "its map lets nobody in below 70"},
        {21, 80, 830003, false, "he fights there already"},
        {13, 80, kCity, true, "the guild boss"},
        {13, 80, kCity, false, "who has no guild", false},
        {13, 80, 840003, false, "he fights there already"},
        {48, 80, kCity, false, "its button speaks for itself"},
        {38, 80, 65001, false, "he is on trial"},
        {34, 80, kCity, true, "double experience"},
        {34, 80, 60815, false, "nobody is called away from another server's tower"},
        {41, 120, 51002, false, "the duel calls in the city only"},
        {41, 120, kCity, true, "the duel"},
        {41, 119, kCity, false, "too young for it"},
        {35, 120, kCity, false, "without a guild", false},
        {25, 80, kCity, false, "what runs all day"},
    };
    // Level, guild and map are set anew for each row, so no row leans on the one before. The rule
    // is asked directly, without a start or a window.
    for (const auto& c : cases) {
        myRole().attr.level = c.level;
        // True becomes guild 1 and false guild 0, which stands for having none.
        myRole().base.family_id = c.hasGuild;
        on(c.map);
        // A row that fails does not stop the others; the id and the reason tell which one it was.
        EXPECT_EQ(ActivityCalls::concerns(*gameconfig::activity[c.id]), c.asked) << c.id << ": " << c.why;
    }
}

TEST_F(Activities, OneStartAsksOnceAlsoWhenTheLineWasCut) {
    on(kCity);
    start(47);
    EXPECT_EQ(questions(), 1);
    client.tap("AlertView/确 定");
    // Saying yes first sends the id to the server. The entry into map 300001 is looked for after
    // its answer has come.
    EXPECT_EQ(client.sent<m_activity_deliver_tos>().id, 47);
    client.receive(m_activity_deliver_toc{.id = 47});
    EXPECT_EQ(client.sent<m_common_fb_enter_tos>().fb_map_id, 300001) << "he has said yes";
    client.frames(40);
    // After this event 47 no longer counts as running. The second start brings it back, but the
    // player has answered already and is left in peace.
    Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, false);
    EXPECT_FALSE(ActivityState::getInstance().isActivityOpenedById(47));
    start(47);
    EXPECT_EQ(questions(), 0);
    // Found through the npcId in the table row of 47, which is the activity that runs here.
    EXPECT_TRUE(ActivityState::getInstance().isActivityIsOpen(10000229));
    // What was asked is remembered for one role only. With another id the running activity has to
    // be asked about again, some seconds after entering the game.
    RoleEntry(DataGlobal().myId + 1);
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.seconds(3);
    EXPECT_NE(client.tree().find(ActivityCalls::question(*gameconfig::activity[47])), std::string::npos)
        << "nobody has asked this role";
}

TEST_F(Activities, AQuestionGoesWithWhatItIsAbout) {
    on(kCity);
    start(47);
    // The question is still open when the activity ends, and has to vanish without an answer.
    client.receive(m_activity_stop_toc{.id = 47});
    client.frames(5);
    EXPECT_EQ(questions(), 0);
    // Called directly, as if the tap had come before the stop was handled: nothing may go to the
    // server, and the player is told that it has ended.
    ActivityCalls::goThere(*gameconfig::activity[47]);  // whoever was faster than the news
    client.frames(5);
    EXPECT_TRUE(client.allSent<m_activity_deliver_tos>().empty());
    EXPECT_NE(client.tree().find("答题活动活动已经结束"), std::string::npos);
}

TEST_F(Activities, AnnouncedToThoseWhoMayCome) {
    // The parameters are the activity's id and the minutes, which the client turns into a sentence
    // with the name.
    const auto announce = [&](int level) {
        myRole().attr.level = level;
        client.receive(m_broadcast_show_off_toc{.template_ = 432, .params = {"21", "3"}});
        return client.tree().find("世界BOSS将在3分钟后开启") != std::string::npos;
    };
    // The level that must not see it comes first, since a line once shown could still stand in the
    // tree.
    EXPECT_FALSE(announce(69));
    EXPECT_TRUE(announce(70));
}

TEST_F(Activities, TheButtonShowsTheMostImportantOne) {
    auto& state = ActivityState::getInstance();
    start(34);
    start(21);
    // 21 began after 34, and with equal priority the earlier would stay, so it wins by a higher
    // one.
    EXPECT_EQ(state.getActNoticeShow()->id, 21);
    // No event is needed here, because getActNoticeShow reads the level whenever it is asked.
    myRole().attr.level = 40;
    start(42);
    EXPECT_EQ(state.getActNoticeShow()->id, 42) << "the others are above him";
    EXPECT_TRUE(state.hasActivityBox);
    client.receive(m_activity_stop_toc{.id = 42});
    // 34 and 21 are still on the list, but both are above level 40, so nothing is left to show.
    EXPECT_FALSE(state.getActNoticeShow());
    EXPECT_FALSE(state.hasActivityBox);
}

TEST_F(Activities, WhoRisesToItsLevelSeesTheButtonAtOnce) {
    LayerManager().uiLayer->addChild(make<ActivityNoticeButton>());
    const auto isShown = [] { return bool(Drive::find("ActivityNoticeButton/button")); };
    myRole().attr.level = 69;
    start(21);
    EXPECT_FALSE(isShown());
    myRole().attr.level = 70;
    // Setting the number alone tells nobody; the button looks again when this event comes.
    Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{});
    EXPECT_TRUE(isShown());
}

TEST_F(Activities, WhoRisesToTheirLevelWhileChestsFallMayTakePart) {
    // A reference to the one shared state, so the later check sees what the event has changed.
    const auto& state = ActivityState::getInstance();
    myRole().attr.level = 24;
    start(42);
    EXPECT_FALSE(state.hasActivityBox);
    // 25 is the first level that may take part, and 24 the last that may not.
    myRole().attr.level = 25;
    Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{});
    EXPECT_TRUE(state.hasActivityBox);
}

TEST_F(Activities, ChestsThatFallOnWhoIsInTheCityLeaveHisQuestsInSight) {
    on(kCity);
    start(42);
    client.seconds(2);
    // Stops the test here if no panel came, as the next lines reach through the pointer.
    ASSERT_TRUE(MapPanels::current());
    EXPECT_TRUE(MapPanels::current()->isFolded());
    // Goes to openClose of the chests, which finds the panel standing and invites, and that
    // unfolds it.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_BOX, OpenChests{});
    EXPECT_FALSE(MapPanels::current()->isFolded()) << "he has asked for it";
}

TEST_F(Activities, TwoQuickTapsAskOnce) {
    LayerManager().uiLayer->addChild(make<ActivityNoticeButton>());
    on(kCity);
    start(49);
    // No answer from the server comes between the taps, so the second one meets a request that is
    // still under way.
    for (int i = 0; i < 2; ++i) client.tap("ActivityNoticeButton/button");
    EXPECT_EQ(client.allSent<m_activity_check_tos>().size(), 1u);
}

TEST_F(Activities, AnInterruptedBubbleComesAgain) {
    LayerManager().uiLayer->addChild(make<ActivityNoticeButton>());
    const auto speaks = [&] { return client.tree("ActivityNoticeButton").find("活动已开启") != std::string::npos; };
    start(54);
    EXPECT_TRUE(speaks());
    // The more important activity takes the button over and cuts the bubble of 54 short.
    start(21);
    EXPECT_FALSE(speaks()) << "the world boss has nothing to say, but comes first";
    // Even after this long wait the bubble of 54 returns, because it was interrupted and does not
    // count as said. Once it has stood its time undisturbed, it is gone.
    client.seconds(65);
    client.receive(m_activity_stop_toc{.id = 21});
    EXPECT_TRUE(speaks());
    client.seconds(65);
    EXPECT_FALSE(speaks());
}

TEST_F(Activities, RechargesAreListedWhileTheyStillBringSomething) {
    // The icon is there from the beginning, so from here on only the server's message can change
    // the answer.
    MainUIModel::getInstance().onSaveIconList({HudEntries::find("dailyrecharge")->id});
    const auto isListed = [] {
        return std::ranges::count(ActivityModel::getLaunchers(ActivityModel::Rewards), "充值返礼",
                                  &ActivityModel::Launcher::name) > 0;
    };
    EXPECT_FALSE(isListed()) << "nobody has told of them";
    // One of the two still at 0 is enough to keep the entry; with both at 2 it goes.
    client.receive(m_activity_recharge_info_toc{.ids = {1, 2}, .status = {2, 0}});
    EXPECT_TRUE(isListed());
    client.receive(m_activity_recharge_info_toc{.ids = {1, 2}, .status = {2, 2}});
    EXPECT_FALSE(isListed());
}

TEST_F(Activities, ARedPacketIsFoundAgainInTheHallAfterItsWindowWasClosed) {
    // Gives an id to fetch, looks for the entry in the hall and taps it if it is there. The hall
    // is closed again before the result, so that the next call starts without it.
    const auto packet = [&](int id) {
        client.receive(m_online_hongbao_info_toc{.can_fetch_id = id});
        client.frames(2);
        Dispatcher::openByName("OPEN_CLOSE_ACTIVITY_VIEW", {.index = ActivityModel::Rewards});
        client.frames(5);
        const bool isThere = Drive::find("ActivityView/红包");
        if (isThere) client.tap("ActivityView/红包"), client.frames(2);
        Dispatcher::openByName("OPEN_CLOSE_ACTIVITY_VIEW", kClose);
        return isThere && Drive::find("DiamondGetView");
    };
    // 0 means that there is nothing to fetch, so the hall must not list a packet.
    EXPECT_FALSE(packet(0));
    EXPECT_TRUE(packet(1));
}

}  // namespace
