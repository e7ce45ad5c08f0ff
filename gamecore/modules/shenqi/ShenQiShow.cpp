#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(ShenQiOpenView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW,
                              SystemOpened{kOpen, SystemOpened::SoulTraining});
}
