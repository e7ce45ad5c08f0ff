#include "gamecore/events/EventPage.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/PanelManager.h"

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

void EventPage::leave() {
    for (Node* around = getParent(); around; around = around->getParent())
        if (auto* window = dynamic_cast<StackedWindow*>(around)) return window->onCloseClickedHandler();
}
