/*
 * Wires touches to the virtual handlers, gathers requests to refresh into one call before drawing,
 * and keeps the shared list from which the close key picks a view.
 */
#include "gamecore/ui/BaseLayer.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"

BaseLayer::BaseLayer(Touching touching) {
    if (!touching.enabled) return;
    setTouch({.began = [this](const Touch& t) { return onTouchBegan(t); },
              .moved = [this](const Touch& t) { onTouchMoved(t); },
              .ended = [this](const Touch& t) { onTouchEnded(t); },
              .swallow = touching.swallow});
}

void BaseLayer::refreshSoon() {
    if (std::exchange(refreshAsked_, true)) return;
    Clock::beforeDraw([self = Ref<BaseLayer>(this)] {
        if (!self) return;
        // Cleared before the call, so that a refreshSoon() from within refresh() is not lost but
        // asks again.
        self->refreshAsked_ = false;
        self->refresh();
    });
}

namespace {
/// Views that the close key may close, the youngest last.
struct CloseKey {
    std::vector<Ref<BaseLayer>> views;
    CloseKey() {
        Dispatcher::addEventListener(EventType::WINDOWS_PRESS_KEY_C, [this] {
            forgetGone();
            // Works on a copy of the Ref: the handler may open a view that binds itself, and the
            // growing vector would move its elements.
            if (!views.empty()) Ref(views.back())->onCloseClickedHandler();
        });
    }
    void forgetGone() {
        std::erase_if(views, [](auto& v) { return !v || !v->isOnScreen(); });
    }
};
}  // namespace

void BaseLayer::bindCloseKey() {
    CloseKey& key = singleton<CloseKey>();
    key.forgetGone();  // a phone never presses it
    key.views.emplace_back(this);
}
