#include "gamecore/modules/npcTalk/NpcTalkView.h"

#include "gameconfig/mission.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/ui.h"

/// The next quest of the main line, if he has it and the player has to rise first.
static const missionVO* waitingAt(int npcId) {
    const missionVO* next = MissionModel::getInstance().getMainMission();
    const bool waits = next && next->current_status == MissionConstant::STATUS_CANNOT_ACCEPT &&
                       next->config->targetNpcId == npcId && myRole().attr.level < next->accept_level;
    return waits ? next : nullptr;
}

/// His line, in which the first "name" is the player's. Whoever has the next quest of the main line says what he waits
/// for.
static std::string wordsOf(int npcId) {
    const auto green = [](const std::string& text) { return "<font color='#18d757'>" + text + "</font>"; };
    const std::string name = HtmlUtil::plain(myRole().base.role_name);
    if (const missionVO* next = waitingAt(npcId))
        return name + "，有件事想托付给你，只是还差些火候。先去" +
               green(GameUtil::getMapName(TrackerLink::toPrey(myRole().attr.level).mapId)) + "历练，练到" +
               green(std::to_string(next->accept_level) + "级") + "再来找我。";
    const auto* npc = gameconfig::npcBaseVo[npcId];
    std::string words(npc ? npc->content : "");
    if (const size_t at = words.find("name"); at != words.npos) words.replace(at, 4, name);
    return words;
}

NpcTalkView::NpcTalkView(int npcId) : TalkLayer(npcId, wordsOf(npcId)), npcId_(npcId) {
    setName("NpcTalkView");
    endsWithMapOf(npcId);
    const bool hasErrands = std::ranges::any_of(gameconfig::mission.rows(), [npcId](auto& row) {
        return row.targetNpcId == npcId && row.level <= myRole().attr.level;
    });
    if (npcId == kBounty && hasErrands)  // who is too young has none to use up
        Layout("NpcTalkView")
            .add(this, ui::newLabel("(今日经验任务次数已全部用完，请明日再来)", {.size = 20, .color = ui::color::red}),
                 "tipsmsg", {0, 0.5f}, 1);
    addHint("点击继续");
}

void NpcTalkView::onCloseClickedHandler() {
    NpcTalk close;
    close.close = true;
    const missionVO* next = waitingAt(npcId_);
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, close);
    // whom the tracker has led here goes where he is sent
    if (next && MissionModel::getInstance().getAutoDoMissionId() == next->id) PlayerGuideModule::goHunting();
}
