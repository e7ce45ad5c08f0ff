#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(MapPanel) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen); }
