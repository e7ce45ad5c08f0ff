// 活动介绍: what an event's townsman tells.
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/npcActivity/NpcActivityView.h"

MODULE(npcActivity) { PanelManager::opens<NpcActivityView>(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW); }
