/*
 * Plays the errand window through a TestClient: messages of the server are fed in, buttons are
 * tapped, and then the sent requests and the nodes on screen are checked. show delivers the quest
 * list and opens the window, close shuts it between the rounds of a test. Frames have to run after
 * a message before the screen is looked at, since the window redraws later and not at once.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/mission.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

using namespace MissionConstant;

namespace {

constexpr int kErrand = 10100001, kOffice = 85100777;

// Level 80 is the lowest at which an errand is accepted with fewer than ten stars; tests of other
// levels set their own after this.
struct TaskLoop : testing::Test {
    // Delivers a whole list with this errand as its one quest, so a second call starts from that
    // state. The stars travel as the first number of int_list_1. The window is opened through the
    // general quest dialog's event, which also tests the way from there to the errand's own
    // window.
    void show(int status, int stars, int done = 0) {
        client.receive(m_mission_list_toc{.list = {{.id = kErrand,
                                                    .current_status = status,
                                                    .succ_times = done,
                                                    .max_times = 10,
                                                    .listener_list = {{1, 51002, 4, 10}},
                                                    .int_list_1 = {stars}}}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, kOffice, kErrand});
        client.frames();
    }
    void close() {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TASK_LOOP_VIEW, MissionDialog{kClose});
        client.frames();
    }
    TestClient client{inGame(level(80))};
};

TEST_F(TaskLoop, WhoIsYoungNeedsTenStarsAndFewStarsAreAskedAbout) {
    struct {
        // The pairs sit on both sides of the limits: at level 79 nine stars are refused and ten
        // pass; at level 80 three stars raise the question and four pass.
        int level, stars;
        bool accepts, asks;
    } const kCases[] = {{79, 9, false, false}, {79, 10, true, false}, {80, 3, false, true}, {80, 4, true, false}};
    for (auto& c : kCases) {
        SCOPED_TRACE(std::to_string(c.level) + " " + std::to_string(c.stars));
        myRole().attr.level = c.level;
        show(STATUS_ACCEPT, c.stars);
        client.tap("MissionTaskLoopView/btn3");
        EXPECT_EQ(client.allSent<m_mission_do_tos>().size(), size_t(c.accepts));
        EXPECT_EQ(bool(Drive::find("AlertView")), c.asks);
        // Cancelling leaves the errand as it was and clears the question away before the next
        // round.
        if (c.asks) client.tap("AlertView/取 消");
        client.receive(m_mission_do_toc{.code = 1, .id = kErrand});
        close();
    }
}

TEST_F(TaskLoop, AsksOnceUntilItIsAnsweredAndShowsWhatWasDrawn) {
    show(STATUS_ACCEPT, 0);
    client.tap("MissionTaskLoopView/btn1");
    // The first draw is still unanswered, so this tap must send nothing.
    client.tap("MissionTaskLoopView/btn1");
    EXPECT_EQ(client.allSent<m_mission_star_tos>().size(), 1u);
    client.receive(m_mission_star_toc{.id = kErrand, .star = 10});
    client.frames();
    EXPECT_TRUE(Drive::find("MissionTaskLoopView/2000000")) << "the experience of ten stars";
    client.tap("MissionTaskLoopView/btn1");
    // The draw counted above must not turn up again: allSent gives what was sent since it was last
    // asked. This time the tap is stopped by the ten stars, as the answer has already freed the
    // button.
    EXPECT_TRUE(client.allSent<m_mission_star_tos>().empty()) << "there are no more than ten";
}

TEST_F(TaskLoop, WhatAServerPaysBeyondTheStarsIsRead) {
    show(STATUS_ACCEPT, 2);
    // The second number is the experience the server grants for the stars in the first, here
    // 553200 for two. After the draw of ten the pair no longer fits, and the value of the table is
    // shown.
    client.receive(m_mission_update_toc{
        .update_mission_list = {
            {.id = kErrand, .current_status = STATUS_ACCEPT, .max_times = 10, .int_list_1 = {2, 553200}}}});
    client.frames();
    EXPECT_TRUE(Drive::find("MissionTaskLoopView/553200"));
    client.receive(m_mission_star_toc{.id = kErrand, .star = 10});
    client.frames();
    EXPECT_TRUE(Drive::find("MissionTaskLoopView/2000000")) << "that was for two stars";
}

TEST_F(TaskLoop, AnUnansweredDrawKeepsNobodyFromAccepting) {
    show(STATUS_ACCEPT, 5);
    client.tap("MissionTaskLoopView/btn1");
    // Five stars raise no question, so the request goes out at once and the window closes.
    client.tap("MissionTaskLoopView/btn3");
    EXPECT_EQ(client.allSent<m_mission_do_tos>().size(), 1u);
    EXPECT_FALSE(Drive::find("MissionTaskLoopView"));
}

TEST_F(TaskLoop, WhatIsDoneAtOnceIsClaimedWhereHeStands) {
    show(STATUS_ACCEPT, 10);
    // The errand goes from acceptable to finished without ever being under way, while its window
    // stands open.
    client.receive(m_mission_update_toc{
        .update_mission_list = {{.id = kErrand, .current_status = STATUS_FINISH, .max_times = 10}}});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("MissionTaskLoopView/三倍领取"));
    EXPECT_EQ(client.tree().find("传送回任务NPC"), std::string::npos) << "he need not be carried to his window";
    close();
    // Feeds in a status and tells whether the way back to the NPC is offered now.
    const auto isOffered = [&](int status) {
        client.receive(
            m_mission_update_toc{.update_mission_list = {{.id = kErrand, .current_status = status, .max_times = 10}}});
        return client.tree().find("传送回任务NPC") != std::string::npos;
    };
    EXPECT_FALSE(isOffered(STATUS_FINISH)) << "told again at midnight";
    // Leaves the finished state, so that the next message is a change again; the result does not
    // matter here.
    isOffered(STATUS_INDO);
    EXPECT_TRUE(isOffered(STATUS_FINISH));
    client.receive(m_role2_dead_toc{.killer = "食人花"});
    client.frames();
    EXPECT_FALSE(Drive::find("TimeDialog")) << "who falls is only asked how he comes back";
}

TEST_F(TaskLoop, TheTrackerSendsNobodyToAnOfficeThatHasNothingForHim) {
    // Each call replaces the whole list, so the three expectations do not build on each other.
    const auto isListed = [&](int status, int done) {
        show(status, 1, done);
        return std::ranges::any_of(TrackerRows::all(), [](auto& row) { return row.id == kErrand; });
    };
    EXPECT_TRUE(isListed(STATUS_ACCEPT, 9));
    EXPECT_FALSE(isListed(STATUS_CANNOT_ACCEPT, 10));
    EXPECT_TRUE(isListed(STATUS_ACCEPT, 0)) << "another day";
}

TEST_F(TaskLoop, TheNextErrandFollowsWhileThereAreSomeLeft) {
    myRole().attr.super_vip_level = 1;
    show(STATUS_FINISH, 5, 1);
    client.tap("MissionTaskLoopView/三倍领取");
    EXPECT_EQ(client.sent<m_mission_do_tos>().option, 4);
    const auto answer = [&](int done) {
        client.receive(m_mission_update_toc{
            .update_mission_list = {{.id = kErrand,
                                     .current_status = done < 3 ? STATUS_ACCEPT : STATUS_CANNOT_ACCEPT,
                                     .succ_times = done,
                                     .max_times = 10}}});
        // Both rounds get this same answer with STATUS_ACCEPT in it, so the difference between
        // them can come only from the list that was delivered before it.
        client.receive(
            m_mission_do_toc{.id = kErrand, .option = 4, .pre_status = STATUS_FINISH, .current_status = STATUS_ACCEPT});
        return bool(Drive::find("MissionTaskLoopView"));
    };
    EXPECT_TRUE(answer(2));
    EXPECT_FALSE(answer(3));
}

}  // namespace
