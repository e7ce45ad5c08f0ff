#include "gameconfig/levelNotice3.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(SystemOpenDetailView) {
    myRole().attr.level = 12;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW, kOpen);
}
SHOW_VIEW(SystemOpenAlertView) {
    Dispatcher::dispatchEvent(EventType::ALERT_SYSTEM_OPEN, SystemOpenAlert{kOpen, gameconfig::levelNotice3[10]});
}
SHOW_VIEW(SystemOpenShowView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW,
                              SystemOpenShow{kOpen, SystemOpenShow::RuneTower, 1, 4});
}
