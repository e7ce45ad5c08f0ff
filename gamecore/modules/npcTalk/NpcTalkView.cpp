#include "gamecore/modules/npcTalk/NpcTalkView.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/ui.h"

/// His line, in which the first "name" is the player's.
static std::string wordsOf(int npcId) {
    const auto* npc = gameconfig::npcBaseVo[npcId];
    std::string words(npc ? npc->content : "");
    if (const size_t at = words.find("name"); at != words.npos) words.replace(at, 4, myRole().base.role_name);
    return words;
}

NpcTalkView::NpcTalkView(int npcId) : TalkLayer(npcId, wordsOf(npcId)) {
    setName("NpcTalkView");
    if (npcId == kBounty)
        Layout("NpcTalkView")
            .add(this, ui::newLabel("(今日经验任务次数已全部用完，请明日再来)", {.size = 20, .color = ui::color::red}),
                 "tipsmsg", {0, 0.5f}, 1);
}

void NpcTalkView::onCloseClickedHandler() {
    NpcTalk close;
    close.close = true;
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, close);
}
