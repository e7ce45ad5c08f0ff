#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/diamondGet/DiamondGetEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(DiamondGetView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DIAMOND_GET_VIEW, kOpen); }
