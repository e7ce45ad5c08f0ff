#include "engine/base/Singleton.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/npcTalk/NpcFunctions.h"
#include "gamecore/modules/npcTalk/NpcTalkEvents.h"
#include "gamecore/modules/npcTalk/NpcTalkView.h"
#include "gamecore/scene/SceneEvents.h"

namespace {

struct State {
    Ref<NpcTalkView> view;
};

bool isSpecailNpc(int npcId) { return npcId >= 30000102 && npcId <= 30000104; }

void close() {
    if (auto& view = singleton<State>().view) view->removeSelf();
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
}

void talk(int npcId) {
    auto& view = singleton<State>().view;
    if (view) return close();
    view = LayerManager().topLayer->addChild(make<NpcTalkView>(npcId));
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
}

/// A quest comes first, then what he is there for, then a few words.
void openCloseNpcTalkView(const NpcTalk& request) {
    if (request.close) return close();
    const auto quests = MissionModel::getInstance().getNpcMissionIDListSorted(request.npcid);
    if (!quests.empty())
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISSION_VIEW,
                                         MissionDialog{{}, request.npcid, quests[0]->id});
    if (isSpecailNpc(request.npcid)) return;
    const auto* npc = gameconfig::npcBaseVo[request.npcid];
    const NpcFunction* function = npc ? NpcFunctions::find(npc->npcNAIdStr) : nullptr;
    if (!function || !function->run()) talk(request.npcid);
}

}  // namespace

MODULE(npcTalk) {
    Dispatcher::addEventListener(EventType::OPEN_NPC_TALK_VIEW, openCloseNpcTalkView);
    Dispatcher::addEventListener(EventType::OPEN_NPC_OPTION_VIEW, [](const NpcOption& option) {
        const NpcFunction* function = option.close ? nullptr : NpcFunctions::find(option.id);
        if (function) function->run();
    });
}
