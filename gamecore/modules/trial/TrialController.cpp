// 无尽试炼: ring after ring of errands.
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mission/Collecting.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/trial/MissionTrialView.h"
#include "gamecore/modules/trial/TrialEvents.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/MapTravel.h"

namespace {

TrialModel& model() { return TrialModel::getInstance(); }

// Call it after the model is written: the panel and the tracker rows both read the ring from there
// again.
void tell() {
    model().changed();
    TrackerRows::changed();
}

// Also handed to Collecting::goOn as a function instead of a result, so that it can be asked again
// after the ring has changed.
bool gathers() { return model().isGathering() && model().info.task_state == TrialModel::Running; }

void bringHome() {
    const auto open = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TRIAL_VIEW, kOpen); };
    // Beside the giver no journey is needed and the panel opens at once; from elsewhere it opens
    // on arrival.
    if (GameUtil::checkNPCNearMyself(TrialModel::kGiver)) return open();
    GameUtil::carryToNpc(TrialModel::kGiver, GameUtil::kFree);
    GameUtil::setArrivalAction(open);
}

// Compares maps, not distance. A target without a row counts as not there.
bool isThere() {
    const auto* target = gameconfig::monsterVO[model().info.target_id];
    return target && target->findMapName == GameGlobal().map.mapId;
}
/// No way on foot leads to where the rings are fought out, and none from there: he is carried.
void setOut() {
    const auto* target = gameconfig::monsterVO[model().info.target_id];
    if (!target) return;
    // For a hunt the carry is the whole job. For herbs the gathering has to be started too, once
    // he has arrived.
    if (!gathers()) return GameUtil::carryToMonster(target->findMapName, target->typeid_, GameUtil::kFree);
    GameUtil::carryToCollect(target->findMapName, target->typeid_);
    // The id is copied, because news may replace the model's ring before he arrives; gathers, in
    // contrast, looks at the ring of that moment.
    GameUtil::setArrivalAction([id = target->typeid_] { Collecting::goOn(id, gathers); });
}
/// Also for who comes back to life elsewhere, or did not want to be brought home at once.
void goOn() {
    // With nothing to hunt or gather he belongs at the giver: carried from the ring's map, by an
    // ordinary tracker link from elsewhere. While the ring runs he is carried to its map first,
    // and once there he follows a link to the prey.
    if (model().info.task_state != TrialModel::Running) {
        if (isThere()) bringHome();
        else TrackerLink::toNpc(TrialModel::kGiver).follow();
    } else if (!isThere()) {
        setOut();
    } else {
        TrackerLink prey = TrackerLink::toMonster(model().info.target_id);
        if (gathers()) prey.type = MissionConstant::FOLLOW_LINK_TYPE_COLLECT;
        prey.follow();
    }
}

std::vector<TrackerRow> rows() {
    const auto& trial = model().info;
    if (!model().hasTask()) return {};
    const bool isUnderWay = trial.task_state == TrialModel::Running;
    // A running ring counts its prey, such as 137 of 400. Offered or done, the row sends him to
    // the giver and counts finished rings instead: at ring 10 of 30 it shows 9 of 30. The second
    // action of the link changes likewise, from setting out to going home.
    return {{.id = trial.task_id,
             .title = isUnderWay ? TrackerRows::title("[循环]", "无尽试炼", gathers() ? "采集" : "击杀",
                                                      GameUtil::getMonsterName(trial.target_id),
                                                      TrackerRows::outOf(trial.progress, trial.target_num))
                                 : TrackerRows::title("[循环]", "无尽试炼", "寻找", "炼金术士",
                                                      TrackerRows::outOf(trial.current_round - 1, trial.max_round)),
             .link = TrackerLink::doing(goOn, isUnderWay ? setOut : bringHome)}};
}

void round_mission_update(const m_round_mission_update_toc& m) {
    model().info.progress = m.progress;
    // The old state is kept for the check below, which has to tell the step into Done from a
    // repeated Done.
    const int before = std::exchange(model().info.task_state, m.task_state);
    tell();
    // Starts the gathering of the next piece after this one was counted; once the ring is Done,
    // gathers() is false and it ends here.
    if (gathers()) Collecting::goOn(model().info.target_id, gathers);
    // Progress 8 with state 3 offers the way home; a following 9 with state 3 returns here, so he
    // isn't asked twice.
    if (m.task_state != TrialModel::Done || before == TrialModel::Done) return;  // he may slay some more
    BattleModule::setAutoFight(false);
    PlayerGuideModule::offerWayHome(bringHome);
}

void round_mission_do(const m_round_mission_do_toc& m) {
    // Frees the request whatever state came back, or the panel's buttons would stay mute.
    askOnceOf<MissionTrialView>().answered();
    model().info.task_state = m.task_state;
    tell();
    // Just a ring that now runs sends him on his way; an answer with another state ends with the
    // redraw.
    if (m.task_state != TrialModel::Running) return;
    MissionModel::getInstance().setAutoDoMissionId(model().info.task_id);
    Dispatcher::dispatchEvent(EventType::AUTO_DO_MISSION, model().info.task_id);  // the tracker shows how far he is
    setOut();
}

}  // namespace

MODULE(trial) {
    // Decides whether the panel may open. Without a task he gets a notice instead of an empty
    // panel.
    const auto hasTask = [](const OpenClose&) {
        if (!model().hasTask()) NotifyOnScreen::add("暂时没有任务可接");
        return model().hasTask();
    };
    PanelManager::opens<MissionTrialView>(EventType::OPEN_CLOSE_MISSION_TRIAL_VIEW, {.may = hasTask});
    TrackerRows::provide(TrackerRows::Trial, rows);
    ProtoManager::addListenServer([](const m_round_mission_info_toc& m) {
        // Replaces the whole ring, so the model must be filled before tell() has it read. With
        // task id 0 that call closes the open trial panel.
        model().info = m;
        askOnceOf<MissionTrialView>().answered();
        tell();
        // rings that were finished for gold are not offered again
        Dispatcher::openByName("OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW", kClose);
    });
    ProtoManager::addListenServer(round_mission_update);
    ProtoManager::addListenServer(round_mission_do);
}
