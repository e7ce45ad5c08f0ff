#include "gamecore/common/tell/Announcements.h"

#include <deque>

#include "engine/base/Singleton.h"
#include "engine/node/Node.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"

namespace {

constexpr const char* kTimer = "announcements";

struct State {
    std::deque<std::function<Node*()>> waiting;
    Ref<Node> shown;
    bool isAsking = false;
};
State& state() { return singleton<State>(); }

void next() {
    State& s = state();
    if (s.waiting.empty()) return TimerManager::clearTimer(kTimer);
    if (s.shown || s.isAsking) return;
    s.isAsking = true;
    Unasked::soon([] {
        State& now = state();
        now.isAsking = false;
        if (now.waiting.empty()) return;
        const auto open = std::move(now.waiting.front());
        now.waiting.pop_front();
        now.shown = open();
    });
}

}  // namespace

void Announcements::show(std::function<Node*()> open) {
    state().waiting.push_back(std::move(open));
    next();
    if (!state().waiting.empty() && !TimerManager::hasTimer(kTimer))
        TimerManager::addTimer(
            kTimer, [](float) { next(); }, 0.3f);
}

MODULE(announcements) {
    Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT,
                                 [] { state().waiting.clear(), state().isAsking = false; });
}
