#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/recharge/RechargeEvents.h"

void openRecharge(int tab) {
    const auto& event = EventType::OPEN_CLOSE_RECHARGE_VIEW;
    if (Dispatcher::hasListener(event.name)) Dispatcher::dispatchEvent(event, OpenRecharge{.index = tab});
    else NotifyOnScreen::add("系统尚未开放");
}
