#include "gamecore/modules/mission/PlayerGuideModule.h"

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"

using namespace MissionConstant;

static constexpr std::string_view kWayTimer = "isAutoWay";

static constexpr int kMainCity = 100002;

namespace {
struct State {
    bool finished = false;  // a quest, in this run
};
}  // namespace
static MissionModel& model() { return MissionModel::getInstance(); }

void PlayerGuideModule::init() {
    Dispatcher::addEventListener(EventType::MAP_ENTER, [] {
        BattleModule::setAutoFight(false);
        // somebody waits at home, however the player got there
        const missionVO* main = model().getMainMission();
        if (GameGlobal().map.mapId == kMainCity && singleton<State>().finished && main &&
            main->current_status == STATUS_FINISH)
            GameUtil::findNpcAndOpen(main->config->completeNpcId);
    });
}

void PlayerGuideModule::hookMissionAccept(int id) {
    // the player reads first what he has to do
    TimerManager::addTimeOut(
        [id](float) {
            const missionVO* mission = model().getListMission(id);
            if (!mission || !mission->config->isAutoDo) return;
            const int asks = mission->config->model;
            if (asks != MODEL_8 && asks != MODEL_30 && asks != MODEL_32) model().autoFindTarget();
        },
        0.5f);
}

void PlayerGuideModule::hookMissionCanCommit() {
    singleton<State>().finished = true;
    ElementsManager::clearLockedTarget();
    if (GameUtil::isCopyFBMap()) return;
    BattleModule::setAutoFight(false);
    model().autoFindTarget();
    // the last blow may still hold him: once more, until he walks
    TimerManager::clearTimer(kWayTimer);
    TimerManager::addTimer(
        kWayTimer,
        [](float) {
            const MyPlayer* me = ElementsManager::getMyPlayer();
            if (!me) return;
            if (GameUtil::isCopyFBMap() || me->isWalkOrRun()) return TimerManager::clearTimer(kWayTimer);
            model().autoFindTarget();
        },
        1);
}

void PlayerGuideModule::hookMissionFinish() { model().autoFindTarget(); }
