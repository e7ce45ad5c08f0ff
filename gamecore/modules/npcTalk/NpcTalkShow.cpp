/*
 * Prepares a showing of NpcTalkView: it sets a player's name and level, then requests the bounty
 * office through the ordinary event.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/npcTalk/NpcTalkView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(NpcTalkView) {
    myRole().base.role_name = "慕容长歌问天";
    myRole().attr.level = 80;
    NpcTalk talk;
    talk.npcid = NpcTalkView::kBounty;
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
}
