#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/treasureHunter/TreasureHunterEvents.h"
#include "gamecore/modules/treasureHunter/TreasureHunterModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void beHunter() {
    myRole().attr.grade = 12;
    GameGlobal().isMerge = true;
    TreasureHunterModel::getInstance().missionInfo = {
        .total_num = 5, .use_num = 2, .mission_end_time = GameGlobal().serverTime + 287};
}
SHOW_VIEW(TreasureHunterView) {
    beHunter();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASURE_HUNTER_VIEW, kOpen);
}
SHOW_VIEW(TreasureHunterFBEntryView) {
    beHunter();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASURE_HUNTER_FB_VIEW, kOpen);
}
SHOW_VIEW(TreasureHunterCompleteView) {
    beHunter();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW, OpenClose{.index = 1});
}
