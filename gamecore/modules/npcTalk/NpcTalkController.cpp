// 对话: what townspeople say.
#include "engine/base/Singleton.h"
#include "gameconfig/mission.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/npcTalk/NpcFunctions.h"
#include "gamecore/modules/npcTalk/NpcTalkEvents.h"
#include "gamecore/modules/npcTalk/NpcTalkView.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"

namespace {

// talk, close and the revival listener read this reference to learn whether somebody is speaking.
// None of them resets it, so they rely on the Ref becoming empty once the view is removed.
struct State {
    Ref<NpcTalkView> view;
};

constexpr int kStarIntro = 10000168;  // before this quest nobody sends him after bandits

// Both ends belong to the range. These people may still hand out quests, but openCloseNpcTalkView
// neither runs a function nor opens a talk for them.
bool isSpecailNpc(int npcId) { return npcId >= 30000102 && npcId <= 30000104; }
MissionModel& missions() { return MissionModel::getInstance(); }

// The main screen is set back to normal even if no view was open.
void close() {
    if (auto& view = singleton<State>().view) view->removeSelf();
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
}

/// Whoever is under way for the bounty office may be carried there.
bool offerWayToBandits() {
    for (const missionVO* quest : missions().getMissionSortArr()) {
        if (quest->getNpcId() != NpcTalkView::kBounty) continue;
        // The first quest of the bounty office decides. With max_times 3, a succ_times of 3 gives
        // false and the office speaks; a succ_times of 2 brings up the question.
        if (quest->max_times <= quest->succ_times) return false;
        // The map id is copied into the button's handler, so the answer does not depend on the
        // quest still being there.
        ui::createAlertView({.btns = {{}, {"", [map = quest->config->mapID] { GameUtil::carryToMonsterRandom2(map); }}},
                             .text = "任务正在进行中，是否传送前往？"});
        return true;
    }
    return false;
}

void talk(int npcId) {
    auto& view = singleton<State>().view;
    // A second request while somebody speaks ends the talk instead of starting another.
    if (view) return close();
    if (npcId == NpcTalkView::kBounty && offerWayToBandits()) return;
    view = LayerManager().topLayer->addChild(make<NpcTalkView>(npcId));
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
}

/// Ids of the main line don't rise with it.
bool comesBefore(int id, int later) {
    // Follows currenttaskid backwards from the later quest until it meets id or the chain ends.
    // Comparing the numbers would mislead: 10000160 is less than 10000168 but comes after it in
    // the story, so the walk does not find it and the answer is false. The chain must not run in a
    // circle.
    const auto* row = gameconfig::mission[later];
    while (row && row->currenttaskid && row->currenttaskid != id) row = gameconfig::mission[row->currenttaskid];
    return row && row->currenttaskid == id;
}

void openQuest(int npcId, const missionVO& quest) {
    // For anybody but the bounty office main stays null, and both special cases below are skipped.
    const missionVO* main = npcId == NpcTalkView::kBounty ? missions().getMainMission() : nullptr;
    if (main && comesBefore(main->id, kStarIntro)) return NotifyOnScreen::add("请继续完成主线任务开启");
    if (main && main->id == kStarIntro)
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_ACCEPT_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW, MissionDialog{{}, npcId, quest.id});
}

/// A quest comes first, then what he is there for, then a few words.
void openCloseNpcTalkView(const NpcTalk& request) {
    if (request.close) return close();
    // At most one quest is opened, the first in sorted order that is not of MODEL_31.
    if (!request.ignoreTask)
        for (const missionVO* quest : missions().getNpcMissionIDListSorted(request.npcid))
            if (quest->config->model != MissionConstant::MODEL_31)  // the window of the trial speaks of that one
                return openQuest(request.npcid, *quest);
    if (isSpecailNpc(request.npcid)) return;
    const auto* npc = gameconfig::npcBaseVo[request.npcid];
    const NpcFunction* function = npc ? NpcFunctions::find(npc->npcNAIdStr) : nullptr;
    // Talk is the last resort, for a person without a known function or one whose run returns
    // false.
    if (!function || !function->run(request.tabIndex)) talk(request.npcid);
}

}  // namespace

MODULE(npcTalk) {
    Dispatcher::addEventListener(EventType::OPEN_NPC_TALK_VIEW, openCloseNpcTalkView);
    Dispatcher::addEventListener(EventType::OPEN_NPC_OPTION_VIEW, [](const NpcOption& option) {
        const NpcFunction* function = option.close ? nullptr : NpcFunctions::find(option.id);
        // The result is dropped on purpose: with nobody standing there, a false has no talk to
        // fall back on.
        if (function) function->run(option.index);
    });
    // his words would cover the way back to life
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, [](const OpenClose& revival) {
        // The view is tested first because close would otherwise bring the main screen back with
        // nobody speaking.
        if (!revival.close && singleton<State>().view) close();
    });
}
