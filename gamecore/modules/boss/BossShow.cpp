#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void die(int reliveType) {
    GameGlobal().map.mapId = 51002;
    BossModel::getInstance().nReliveType = reliveType;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kOpen);
}

SHOW_VIEW(BossRebornView) { die(1); }
SHOW_VIEW(BossRebornViewAtHomeOnly) { die(2); }
