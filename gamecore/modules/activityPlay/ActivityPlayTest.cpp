/*
 * Checks the day's activities from two sides. Some cases set shared state or deliver server
 * messages and ask the model for order, counts and progress; others open panels, tap by node path
 * and look for text in the client's tree. The fixture gives each case a client in the game with a
 * hero of level 80. Messages sent through the client take the same route as in play, so they test
 * the listeners too, and frames are run where a panel or a delayed refresh needs time to appear.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/activeTaskInfo.h"
#include "gameconfig/activeTaskRewards.h"
#include "gameconfig/activity.h"
#include "gameconfig/activityplay.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/activity.h"
#include "proto/map.h"
#include "tests/harness/Arrival.h"

namespace {

using Model = ActivityPlayModel;

struct Today : testing::Test {
    TestClient client{inGame(level(80))};
    Model& model = Model::getInstance();
    // Searches the whole tree, so it matches names of nodes such as "ActivityPlayView" as well as
    // words on the screen.
    bool sees(std::string_view text) { return client.tree().find(text) != std::string::npos; }
};

TEST_F(Today, WhatGoesOnStandsFirstThenByItsTime) {
    auto& states = ActivityState::getInstance().actlist_list;
    // The place is an index in the full list. A row that is missing would get the list's length
    // and so stand behind all others.
    const auto placeOf = [&](int id) {
        const auto rows = model.getTimedActivities();
        return std::ranges::find(rows, id, &activityRow::id) - rows.begin();
    };
    // 48 is from 9:00 to 9:20, 42 from 9:35 to 9:45, 54 from 10:00 to 10:30, 34 from 22:00 to 23:00
    const struct {
        // At 9:40 with nothing told, 42 is in its time, 54 and 34 are still to come and sort by
        // their start, and 48 is over: 42, 54, 34, 48.
        const char* clock;
        std::map<int, bool> told;
        std::vector<int> order;
        const char* why;
    } cases[] = {
        {"9:40", {}, {42, 54, 34, 48}, "in its time, to come, over"},
        {"9:45", {}, {42, 54, 34, 48}, "its last minute"},
        {"9:50", {}, {54, 34, 48, 42}, "over, the earlier one first"},
        {"9:40", {{34, true}}, {34, 42, 54, 48}, "what the server has begun comes first, whatever the clock says"},
        {"9:40", {{42, false}, {48, true}}, {48, 42, 54, 34}, "one that was ended has no rank by that"},
        {"9:40", {{48, true}, {42, true}}, {42, 48, 54, 34}, "of two that go on the one that asks for less"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.why);
        GameGlobal().serverTime = GameUtil::getSecondsByHour(c.clock);
        // Replaces the whole map, so no flag from the previous case remains.
        states = c.told;
        // Only neighbours among the named ids are compared; other rows of the table may stand
        // between them.
        for (size_t i = 1; i < c.order.size(); ++i) EXPECT_LT(placeOf(c.order[i - 1]), placeOf(c.order[i]));
    }
}

TEST_F(Today, DotsCountWhatTheHeroMayEnter) {
    // 47 is known but not running and must not count at any level.
    ActivityState::getInstance().actlist_list = {{42, true}, {21, true}, {72, true}, {47, false}};  // from 25, 70, 80
    // 52102 has no entry left, so level 75, which would admit the hero, still gives 2 and not 3.
    DungeonModel::getInstance().saveCopyProgress({640001, 1, 0, 640004, 2, 0, 52102, 0, 0});        // from 25, 63, 75
    const struct { int level, timed, dungeons; } cases[] = {{24, 0, 0}, {25, 1, 1}, {70, 2, 1}, {75, 2, 2}, {80, 3, 2}};
    // The same state is counted at each level, so only the hero's level can make the difference:
    // at 70 the second activity joins, while the second dungeon has been waiting since 63.
    for (const auto& c : cases) {
        myRole().attr.level = c.level;
        EXPECT_EQ(model.getTipNum(Model::Timing), c.timed) << c.level;
        EXPECT_EQ(model.getTipNum(Model::EveryDayFB), c.dungeons) << c.level;
    }
}

TEST_F(Today, TiersAtBelowAndAboveTheirPoints) {
    const struct {
        int points;
        std::vector<int> claimed;
        int next, dots;
        float second;  // of the bar
    } cases[] = {{0, {}, 0, 0, 0},   {199, {}, 0, 0, 0},  {200, {}, 1, 1, 0},         {400, {1}, 0, 0, 0.5f},
                 {600, {}, 1, 2, 1}, {600, {1}, 2, 1, 1}, {9999, {1, 0, 1}, 2, 3, 1}, {9999, {1, 1, 1, 1, 1}, 0, 0, 1}};
    for (const auto& c : cases) {
        // With 9999 points and {1, 0, 1}, tiers 2, 4 and 5 are open: the next claim is 2 and the
        // dots are 3. The last case shows that five claims leave nothing.
        client.receive(m_completion_info_toc{.cmpl_score = c.points, .fetch_history = c.claimed});
        EXPECT_EQ(model.getNextClaim(), c.next) << c.points;
        EXPECT_EQ(model.getTipNum(Model::Activeness), c.dots) << c.points;
        EXPECT_FLOAT_EQ(model.getTierProgress(2), c.second) << c.points;
    }
}

TEST_F(Today, TasksLeadSomewhereOrStay) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kOpen);
    // An id without a row in the task table; it has to vanish from the list and from the count.
    constexpr int kUnknown = 999;
    client.receive(m_completion_info_toc{
        .completions = {{3, 7}, {17, 0}, {24, 0}, {kUnknown, 1}, {2, 1}}});  // done, chests, conquest, escorts
    const auto tasks = model.getAllTaskList();
    std::vector<int> order;
    for (const auto& task : tasks) order.push_back(task.row->id);
    EXPECT_EQ(order, (std::vector<int>{2, 24, 17, 3})) << "what is left, in the table's order, then what is done";
    // The report carries no points, so no tier adds to the three unfinished tasks.
    EXPECT_EQ(model.getTipNum(Model::Activeness), 3);

    client.tap("ActivityPlayView/task17/go");
    client.frames(5);
    EXPECT_TRUE(sees("TimingActivityView"));
    // The tap has led to another tab, so the first one is opened again to reach the next task's
    // button.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, OpenClose{.index = 1});
    client.frames(5);
    client.tap("ActivityPlayView/task2/go");
    client.frames(30);
    EXPECT_FALSE(sees("ActivityPlayView")) << "he is on his way";
}

TEST_F(Today, AWayThatIsRefusedLeavesHimWhereHeAsked) {
    // The hero of the fixture does not meet this condition, so the tap has to end in a notice
    // while the page stays open.
    constexpr int kSeal = 44;  // from the twelfth rebirth on
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kOpen);
    client.receive(m_completion_info_toc{.completions = {{kSeal, 0}}});
    client.frames(5);
    client.tap("ActivityPlayView/task44/go");
    client.frames(5);
    EXPECT_TRUE(sees("ActivityPlayView"));
    EXPECT_TRUE(sees("级开启")) << "and he reads why";
}

TEST_F(Today, TheWayToADungeonEndsAtThatDungeon) {
    constexpr int kDragons = 640002;
    DataGlobal().month_vip = true;  // he flies
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kOpen);
    client.receive(m_completion_info_toc{.completions = {{5, 0}}});
    client.frames(5);
    client.tap("ActivityPlayView/task5/go");
    // The trip has to be finished before looking, as the dungeon's window belongs to the arrival.
    travel(client);
    client.frames(5);
    EXPECT_TRUE(sees("符文秘境"));
    // Closes the first dungeon's window, so the second half starts from an empty screen.
    PanelManager::clearView();
    // The hero is put elsewhere, so the second flight is a real trip and not an arrival on the
    // spot.
    client.receive(m_map_pos_toc{.id = DataGlobal().myId, .pos = {.tx = 95, .ty = 104}});  // away from the keepers
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW,
                              OpenActivityDetail{{}, OpenActivityDetail::Dungeon, kDragons});
    client.frames(5);
    client.tap("ActivityDetailView/fly");
    travel(client);
    client.frames(5);
    EXPECT_TRUE(sees("龙晶秘境"));
}

TEST_F(Today, EveryEntryOfTheHallLeadsSomewhere) {
    myRole().attr.level = 140;
    for (const int tab : {1, 2, 3})
        for (const auto* row : ActivityModel::getCalendar(tab)) {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW,
                                      OpenActivityDetail{{}, OpenActivityDetail::Calendar, row->id});
            client.frames(3);
            // An entry offers either a single button for its window or a way to walk; having
            // neither fails here.
            const bool hasWindow = Drive::find("ActivityDetailView/only");
            EXPECT_TRUE(hasWindow || Drive::find("ActivityDetailView/walk")) << row->actName;
            if (hasWindow) client.tap("ActivityDetailView/only");
            client.frames(3);
            EXPECT_FALSE(sees("系统尚未开放")) << row->actName;
            // Cleared in each round, or the next lookup could find the buttons of the entry
            // before.
            PanelManager::clearView();
        }
}

TEST_F(Today, AnOpenListFollowsWhatBeginsAndEnds) {
    // Below the world boss's level of 70, so its line can shine and still refuse him.
    myRole().attr.level = 60;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, OpenClose{.index = 2});
    client.frames(5);
    // A timed line carries these words on its button only while it runs, otherwise it offers a
    // look; finding them once means that something is on.
    const auto firstButton = [&] { return client.tree("TimingActivityView").find("进 入") != std::string::npos; };
    EXPECT_FALSE(firstButton());
    client.receive(m_activity_start_toc{.id = 21});
    client.frames(5);
    EXPECT_TRUE(firstButton());
    client.tap("TimingActivityView/世界BOSS/go");
    EXPECT_TRUE(sees("等级不足，不能参加！"));
    // The stop message has to reach the open list by itself; nothing reopens the page in between.
    client.receive(m_activity_stop_toc{.id = 21});
    client.frames(5);
    EXPECT_FALSE(firstButton());
}

TEST_F(Today, AnotherRoleAndANewDayAskAnew) {
    client.receive(m_completion_info_toc{.cmpl_score = 700});
    // Any id other than the hero's own will do: a change of owner empties the report at once,
    // without an answer from the server.
    model.belongTo(4711);
    EXPECT_EQ(model.today.cmpl_score, 0);
}

}  // namespace
