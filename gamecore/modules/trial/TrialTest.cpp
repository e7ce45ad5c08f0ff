/*
 * Plays server messages into a test client and checks what the trial then shows and sends. The
 * first test follows the offer to go home after a finished ring, the second the panel's buttons
 * from no task to the end of all rings.
 */
#include "engine/drive/Drive.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/trial/TrialEvents.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "proto/map.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

TEST(Trial, TheWayHomeIsNotOfferedToTheFallenNorToWhoHasLeft) {
    TestClient client{inGame(level(80))};
    // Lets frames pass before it looks, so that a dialog which opens or closes late is seen
    // rightly.
    const auto isOffered = [&] {
        client.frames();
        return Drive::find("TimeDialog") != nullptr;
    };
    // The ring is set back to state 2 first. Without that the second call would find it Done
    // already, and no new offer would come.
    const auto end = [&] {
        client.receive(m_round_mission_info_toc{.task_id = 1001, .target_id = 72000104, .task_state = 2});
        client.receive(m_round_mission_update_toc{.progress = 8, .task_state = 3});
        return isOffered();
    };
    EXPECT_TRUE(end());
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    EXPECT_FALSE(isOffered());
    EXPECT_TRUE(end());
    client.receive(m_role2_dead_toc{.killer = "食人花"});
    EXPECT_FALSE(isOffered());
    // Waits to see that the dead hero isn't carried home after all, by an offer that merely went
    // out of sight.
    client.seconds(6);
    EXPECT_TRUE(client.allSent<m_map_transfer_tos>().empty());
}

TEST(Trial, ButtonsFollowTheStateOfTheRing) {
    TestClient client{inGame(level(80))};
    const auto open = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TRIAL_VIEW, kOpen); };
    open();
    client.frames();
    EXPECT_FALSE(Drive::find("MissionTrialView")) << "there is no task";
    const m_round_mission_info_toc ring{
        .task_id = 1001, .target_id = 72000104, .task_state = 2, .target_num = 8, .current_round = 4, .max_round = 30};
    client.receive(ring);
    open();
    client.frames();
    // Both buttons are grey while the ring runs, but still take taps; neither may send a request.
    client.tap("MissionTrialView/acceptBtn");
    client.tap("MissionTrialView/claimBtn");
    EXPECT_TRUE(client.allSent<m_round_mission_do_tos>().empty()) << "it is under way";
    client.receive(m_round_mission_update_toc{.progress = 8, .task_state = 3});
    // Puts the first offer away, so that a dialog found after the next message could only be a new
    // one.
    client.tap("TimeDialog/取 消");
    client.receive(m_round_mission_update_toc{.progress = 9, .task_state = 3});
    EXPECT_FALSE(Drive::find("TimeDialog")) << "one more beast asks him nothing again";
    client.tap("MissionTrialView/claimBtn");
    // No answer has come in between, so this second tap must be swallowed.
    client.tap("MissionTrialView/claimBtn");
    EXPECT_EQ(client.allSent<m_round_mission_do_tos>().size(), 1u);
    client.tap("MissionTrialView/finishBtn");
    EXPECT_TRUE(Drive::find("TreasureHunterCompleteView"));
    // An empty ring has task id 0, which must close the trial panel and the one for gold above it.
    client.receive(m_round_mission_info_toc{});
    client.frames();
    EXPECT_FALSE(Drive::find("TreasureHunterCompleteView")) << "finished for gold, they are not offered again";
    EXPECT_FALSE(Drive::find("MissionTrialView")) << "all rings are done";
}
