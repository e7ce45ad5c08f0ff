// 任务: quests, and the tracker.
#include "gamecore/modules/mission/MissionController.h"

#include "engine/base/Singleton.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceEach.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/Collecting.h"
#include "gamecore/modules/mission/MainUIMissionView.h"
#include "gamecore/modules/mission/MissionAcceptView.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/MissionTaskLoopView.h"
#include "gamecore/modules/mission/MissionView.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"

using namespace MissionConstant;

namespace {

constexpr int kMapGuide = 10000233;

struct State {
    Ref<MissionView> dialog;
    int opening = 0;  // time-out of the next one
    Ref<MainUIMissionView> tracker;
    AskOnceEach asked;
};
State& state() { return singleton<State>(); }
MissionModel& model() { return MissionModel::getInstance(); }

/// To accept a quest and to hand it in are two things.
int64_t stepOf(const missionVO& mission) { return int64_t(mission.id) * 10 + mission.current_status; }

void openMissionView(const MissionDialog& request) {
    const missionVO* mission = model().getListMission(request.missionId);
    if (!mission || state().asked.isWaiting(stepOf(*mission))) return;  // he has said yes, and the line is slow
    const missionRow& row = *mission->config;
    if (row.type == MISSION_TYPE_SPECIAL) return MissionController::sendMissionDo(mission->id);
    if (row.type == MISSION_TYPE_STAR)
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TASK_LOOP_VIEW, request);
    if (row.model == MODEL_29 || row.model == MODEL_31) return;
    // some follow so closely that nobody has to ask
    const auto* before = gameconfig::mission[row.currenttaskid];
    if (mission->current_status == STATUS_ACCEPT && before && before->isAutoAccepetNext)
        return MissionController::sendMissionDo(mission->id);
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (state().dialog || (me && me->isDead)) return;
    // what the last one brought wants to be seen, and nobody talks over the window that the player uses
    constexpr float kLook = 0.3f;
    if (const float pause = PanelManager::hasView() ? kLook : TalkLayer::pause(); pause > 0) {
        const auto stands = [map = GameGlobal().map.mapId, at = me ? me->gridPosition() : Tile{}] {
            return GameGlobal().map.mapId == map && ElementsManager::checkPosNearby(at.x, at.y);
        };
        TimerManager::clearTimeOut(state().opening);
        state().opening = TimerManager::addTimeOut(
            [request, stands](float) {
                if (stands()) openMissionView(request);  // else he has left meanwhile
            },
            pause);
        return;
    }
    state().dialog = LayerManager().topLayer->addChild(make<MissionView>(*mission));
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
}

/// Who falls over his letter is asked how he comes back; he reads it afterwards.
void fallen(const OpenClose& revival) {
    if (revival.close || !state().dialog) return;
    state().dialog->removeSelf();
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
}

/// Some quests take their hero to the goal at once.
void carry(const missionVO& mission) {
    const missionRow& row = *mission.config;
    const int kind = row.model == MODEL_4 || row.model == MODEL_5 ? mission.getOneId() : row.taskTarget;
    const auto* monster = row.model == MODEL_1 ? nullptr : gameconfig::monsterVO[kind];
    if (row.model == MODEL_2 && row.type == MISSION_TYPE_STAR) GameUtil::carryToMonsterRandom(row.mapID);
    else if (!monster) GameUtil::carryToNpc(row.completeNpcId, GameUtil::kFree);
    else if (row.model == MODEL_4) GameUtil::carryToCollect(monster->findMapName, kind);
    else GameUtil::carryToMonster(monster->findMapName, kind, GameUtil::kFree);
}

/// The next errand of the day is offered at once to whoever is strong enough for it; the others go on with their story.
void errandDone() {
    constexpr int kOffice = 85100777, kStrong = 80;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_TASK_LOOP_VIEW, MissionDialog{kClose});
    const auto errands = model().getNpcMissionIDListSorted(kOffice);
    if (!errands.empty() && errands[0]->max_times > errands[0]->succ_times && myRole().attr.level >= kStrong)
        return openMissionView({{}, kOffice, errands[0]->id});
    TimerManager::addTimeOut([](float) { model().autoFindTarget(); }, 2);
}

void mission_do(const m_mission_do_toc& m) {
    const auto* row = gameconfig::mission[m.id];
    if (m.code != 0) {
        Awaited::refused();
        return NotifyOnScreen::add("现在还不能" + std::string(row && m.pre_status == STATUS_FINISH ? "交" : "接") +
                                   "这个任务");
    }
    if (!row) return;
    if (m.pre_status == STATUS_FINISH) GameMusicManager::playEffect("sounds/mission_done.mp3");
    if (m.pre_status == STATUS_ACCEPT) {
        model().updateMissionStatus(m.id, m.pre_status, m.current_status);
        PlayerGuideModule::hookMissionAccept(m.id);
        if (const missionVO* mission = row->isAutoTrans ? model().getListMission(m.id) : nullptr) carry(*mission);
    }
    if (m.id == kMapGuide) Dispatcher::dispatchEvent(EventType::GUIDE_OPEN_MAP_PANEL, m.pre_status == STATUS_ACCEPT);
    if (m.pre_status == STATUS_FINISH && row->type == MISSION_TYPE_STAR) return errandDone();
    if (m.pre_status == STATUS_FINISH && m.id != kMapGuide) PlayerGuideModule::hookMissionFinish(m.id);
}

/// One piece more of what he set out to gather.
void gatherOn(int id) {
    const missionVO* mission = model().getListMission(id);
    if (!mission) return;
    Collecting::goOn(mission->getOneId(), [id] {
        const missionVO* mission = model().getListMission(id);
        return mission && mission->current_status == STATUS_INDO && id == model().getAutoDoMissionId();
    });
}

/// A young hero fights on until the quest has what it wants, unless he prefers to do it himself. In an instance others
/// may be left when its boss has fallen.
void mission_listener(const m_mission_listener_toc& m) {
    if (m.code != 0) return;
    model().updateMissionListener(m.mission_id, m.listener);
    if (m.listener.type == LISTENER_TYPE_COLLECT) gatherOn(m.mission_id);
    const auto& [type, value, done, wanted] = m.listener;
    const bool isSought = type == LISTENER_TYPE_FIND_NPC && gameconfig::monsterVO[value];
    const bool goesOn = done < wanted;
    if (!PlayerGuideModule::isNewcomer()) {
        constexpr int kKnown = 5;  // by then he has seen how it goes
        if (isSought && goesOn && wanted > 1 && done < kKnown && !BattleModule::isAutoFight())
            NotifyOnScreen::add("快捷栏的‘挂机’可自动打怪");
        return;
    }
    if (!isSought && type != LISTENER_TYPE_MONSTOR && type != LISTENER_TYPE_MONSTER_COLLECT) return;
    if (!goesOn && GameUtil::isCopyFBMap()) return;
    if (!goesOn || !PlayerGuideModule::fightsByHand()) BattleModule::setAutoFight(goesOn);
}

/// By quest status: something to be had, something under way, something to be rewarded.
std::string_view signOf(int npcId) {
    constexpr std::string_view kSigns[] = {"", "", "task_unaccept", "task_accept", "task_complete"};
    return kSigns[model().getNpcMissionStaus(npcId)];
}

}  // namespace

void MissionController::sendMissionDo(int id, int option) {
    const missionVO* mission = model().getListMission(id);
    if (mission) state().asked.send(stepOf(*mission), m_mission_do_tos{.id = id, .option = option});
}

void MissionController::onRequestMissionFB1Enter(int id) {
    ProtoManager::send(m_mission_fb1_enter_tos{.mission_id = id});
}
void MissionController::onRequestMissionFB1Quit() { ProtoManager::send(m_mission_fb1_quit_tos{}); }

MODULE(mission) {
    ElementsManager::rules().npcSign = signOf;
    ElementsManager::rules().huntedKind = [] { return model().getHuntedKind(); };
    PlayerGuideModule::init();
    Collecting::init();
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        if (!state().tracker) state().tracker = LayerManager().uiLayer->addChild(make<MainUIMissionView>(), 11);
        ProtoManager::send(m_mission_list_tos{});
    });
    // the errands of the day can be done again
    Dispatcher::addEventListener(EventType::NEW_DAY, [] { ProtoManager::send(m_mission_list_tos{}); });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_MISSION_VIEW, openMissionView);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, fallen);
    PanelManager::opens<MissionAcceptView>(EventType::OPEN_CLOSE_MISSION_ACCEPT_VIEW);
    PanelManager::opens<MissionTaskLoopView>(EventType::OPEN_CLOSE_MISSION_TASK_LOOP_VIEW);
    ProtoManager::addListenServer([](const m_mission_list_toc& m) {
        if (m.code == 0) model().initMissionList(m.list);
        else NotifyOnScreen::add("系统异常");
    });
    ProtoManager::addListenServer(
        [](const m_mission_update_toc& m) { model().updateMissionList(m.del_mission_list, m.update_mission_list); });
    ProtoManager::addListenServer(mission_do);
    ProtoManager::addListenServer(mission_listener);
    ProtoManager::addListenServer([](const m_mission_star_toc& m) {
        model().updateMissionStar(m.id, m.star);
        NotifyOnScreen::add("刷新成功，当前任务为" + std::to_string(m.star) + "星");
    });
    ProtoManager::addListenServer([](const m_mission_vs_toc& m) { model().mission_version = m.version; });
    // the map change tells all that there is to know
    ProtoManager::addListenServer([](const m_mission_fb1_enter_toc&) {});
    ProtoManager::addListenServer([](const m_mission_delegate_toc&) { debugprint("a quest was delegated"); });
    ProtoManager::addListenServer([](const m_guid_step_toc&) {});
}
