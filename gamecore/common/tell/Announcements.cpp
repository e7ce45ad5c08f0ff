#include "gamecore/common/tell/Announcements.h"

#include <deque>

#include "engine/app/Clock.h"
#include "engine/node/Node.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/ui/OfRole.h"

namespace {

constexpr const char* kTimer = "announcements";
constexpr double kFlight = 2.2;  // seconds: so long a light flies to the window that it opens

/// He is there, and neither in a contest nor in a dungeon, where he may have to fight again at any moment.
bool isPeace() { return GameGlobal().alreadyEnterGame && stake() == Stake::None; }

struct News {
    std::function<Node*()> open;
    bool hasTime = false;
    double since = Clock::seconds();
};
struct State {
    std::deque<News> waiting;
    Ref<Node> shown, played;
    double ended = -kFlight;
    Ref<StackedWindow> ledTo;
    double ledAt = 0;
    bool isAsking = false;

    /// What wants a touch leads on by that; a reward is only read.
    void noticeTouch() {
        if (shown && PanelManager::isAsked()) ended = Clock::seconds();
    }
    /// What he does in that window has its outcome there at once; only what was known before waits for its end.
    bool isLed(const News& next) const { return Clock::seconds() < ended + kFlight || (ledTo && next.since <= ledAt); }
    auto next() {
        return std::ranges::find_if(waiting, [peace = isPeace()](const News& news) { return peace || !news.hasTime; });
    }
    bool hasNext() { return next() != waiting.end(); }
};
State& state() { return ofRole<State>(); }

void next() {
    State& s = state();
    if (s.shown) s.noticeTouch();
    else if (s.waiting.empty()) TimerManager::clearTimer(kTimer);
    if (s.shown || s.played || s.isAsking || !s.hasNext() || s.isLed(*s.next())) return;
    s.isAsking = true;
    Unasked::soon([] {
        State& now = state();
        now.isAsking = false;
        const auto next = now.next();
        if (next == now.waiting.end()) return;
        const auto open = std::move(next->open);
        now.waiting.erase(next);
        now.shown = open();
        if (now.shown) TalkLayer::waitsFor(now.shown.get());
        now.noticeTouch();
    });
}

void windowOpened(StackedWindow* window) {
    State& s = state();
    if (!s.shown && Clock::seconds() > s.ended + kFlight) return;
    s.ledTo = window, s.ledAt = Clock::seconds();
}

}  // namespace

/// Not at once: what the same moment brings may have to be played first.
static void add(News news) {
    state().waiting.push_back(std::move(news));
    if (!TimerManager::hasTimer(kTimer))
        TimerManager::addTimer(
            kTimer, [](float) { next(); }, 0.3f);
}
void Announcements::show(std::function<Node*()> open) { add({std::move(open)}); }
void Announcements::showInPeace(std::function<Node*()> open) { add({std::move(open), true}); }

void Announcements::playsFirst(Node& played) { state().played = &played; }

MODULE(announcements) {
    Unasked::busyWhile([] { return state().hasNext(); });  // first he reads what is new
    Dispatcher::addEventListener(EventType::VIEW_PUSHED, windowOpened);
    Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT, [] {
        std::erase_if(state().waiting, [](const News& news) { return !news.hasTime; });
        state().isAsking = false;
    });
}
