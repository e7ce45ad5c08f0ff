/*
 * Opens the recharge and VIP windows through events, and tells the player that the system is not
 * open when nothing can open them.
 */
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/recharge/RechargeEvents.h"

static void tellClosed() { NotifyOnScreen::add("系统尚未开放"); }

void openRecharge(int tab) {
    const auto& event = EventType::OPEN_CLOSE_RECHARGE_VIEW;
    if (Dispatcher::hasListener(event.name)) Dispatcher::dispatchEvent(event, OpenRecharge{.index = tab});
    else tellClosed();
}
void openVip() {
    if (!Dispatcher::openByName("OPEN_CLOSE_VIP_VIEW")) tellClosed();
}
