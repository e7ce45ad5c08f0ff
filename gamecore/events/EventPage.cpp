#include "gamecore/events/EventPage.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"

EventPage::EventPage(const Place& place) : BaseLayer({.enabled = false}), event(place.event), type(place.type) {
    setContentSize(place.size);
}

void EventPage::onEnter() {
    BaseLayer::onEnter();
    event.changed.connect(scope, [this](int which) {
        if (which == type) refresh();
    });
    refresh();
    askAnew(scope, [this] { event.ask(type); });
}

void EventPage::refresh() {
    turn_.end();
    const EventRecord& now = event.get(type);
    for (const int64_t moment : {now.end, now.start})
        if (const int64_t left = moment - GameGlobal().serverTime; left >= 0)
            TimerManager::after(turn_, float(left + 1), [this] { refreshSoon(); });
    show(now);
}

void EventPage::leave() {
    for (Node* around = getParent(); around; around = around->getParent())
        if (auto* window = dynamic_cast<StackedWindow*>(around)) return window->onCloseClickedHandler();
}
