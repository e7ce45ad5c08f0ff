#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(MapPanel) {
    GameGlobal().map = {.mapId = 51002, .width = 7200, .height = 3000, .titleCol = 120, .titleRow = 100};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
}
