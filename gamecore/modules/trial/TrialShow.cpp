/*
 * Puts a sample ring into the model and opens the trial panel on it, without a server.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/trial/TrialEvents.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(MissionTrialView) {
    // Has to be filled before the event is sent, since the panel doesn't open while the task id is
    // 0. Running makes the count 137/400 appear, and the filled reward2 brings up the part for the
    // extra reward, at 9/10.
    TrialModel::getInstance().info = {.task_id = 1001,
                                      .target_id = 72000104,
                                      .task_state = TrialModel::Running,
                                      .progress = 137,
                                      .target_num = 400,
                                      .current_round = 10,
                                      .next_round = 10,
                                      .max_round = 30,
                                      .reward = {{20000632, 10, true}},
                                      .reward2 = {{20000633, 1, true}}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TRIAL_VIEW, kOpen);
}
