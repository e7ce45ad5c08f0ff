#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonListView.h"
#include "gamecore/modules/dungeon/RewardConfirmView.h"

MODULE(dungeonWindows) {
    PanelManager::opens<EveryDayFBView>(EventType::OPEN_CLOSE_EVERYDAY_FB_VIEW);
    PanelManager::opens<CaiLiaoFBView>(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW);
    PanelManager::opens<RewardConfirmView>(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW);
}
