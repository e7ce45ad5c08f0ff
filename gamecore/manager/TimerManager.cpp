#include "gamecore/manager/TimerManager.h"

#include <map>
#include <memory>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/log/Log.h"

namespace {

struct Timer {
    TimerManager::Handler handler;
    float interval = 0;
    double total = 0;
    bool gone = false;
};
using TimerPtr = std::shared_ptr<Timer>;

struct State {
    int lastKey = 0, lastGlobal = 0;
    std::map<int, TimerPtr> timeOuts;
    std::map<std::string, TimerPtr, std::less<>> timers;
    std::vector<TimerPtr> walk;  // kept between frames: an update without due timers allocates nothing
    Subscription frames;
};
State& state() { return singleton<State>(); }

/// Calls `fire` for each timer that is due; those added meanwhile wait for the next walk.
template <class Map, class Fire>
void step(Map& timers, float dt, Fire fire) {
    std::vector<TimerPtr> walk = std::exchange(state().walk, {});
    walk.clear();
    for (auto& [key, timer] : timers) walk.push_back(timer);
    for (auto& timer : walk) {
        if (timer->gone) continue;
        timer->total += dt;
        if (timer->interval <= timer->total) fire(*timer);
    }
    walk.clear();
    state().walk = std::move(walk);
}

template <class Map, class Key>
void drop(Map& timers, const Key& key) {
    const auto it = timers.find(key);
    if (it == timers.end()) return;
    it->second->gone = true;
    timers.erase(it);
}

}  // namespace

void TimerManager::init() {
    if (!state().frames) state().frames = Clock::frames().connect([](float dt) { update(dt); });
}

void TimerManager::update(float dt) {
    State& s = state();
    step(s.timeOuts, dt, [&](Timer& timer) {
        timer.gone = true;  // before its handler, which may add another one
        std::erase_if(s.timeOuts, [&](auto& t) { return t.second.get() == &timer; });
        guarded("time-out", [&] { timer.handler(float(timer.total)); });
    });
    step(s.timers, dt, [](Timer& timer) {
        const float total = float(std::exchange(timer.total, 0));
        // not a copy of it: a handler may remember something from one time to the next
        guarded("timer", [&] { timer.handler(total); });
        timer.total = 0;
    });
}

int TimerManager::addTimeOut(Handler handler, float seconds) {
    const int key = ++state().lastKey;
    state().timeOuts[key] = std::make_shared<Timer>(Timer{std::move(handler), seconds});
    return key;
}
void TimerManager::clearTimeOut(int key) { drop(state().timeOuts, key); }

void TimerManager::addTimer(std::string_view name, Handler handler, float interval, float initialElapsed) {
    if (hasTimer(name)) return debugprint(std::string(name) + "重复添加定时器");
    state().timers[std::string(name)] = std::make_shared<Timer>(Timer{std::move(handler), interval, initialElapsed});
}
void TimerManager::clearTimer(std::string_view name) { drop(state().timers, name); }
bool TimerManager::hasTimer(std::string_view name) { return state().timers.contains(name); }

std::string TimerManager::scheduleGlobal(Handler handler, float interval) {
    const std::string name = "sUG" + std::to_string(++state().lastGlobal);
    addTimer(name, std::move(handler), interval);
    return name;
}

void TimerManager::after(Scope& scope, float seconds, std::function<void()> fn) {
    const int key = addTimeOut([fn = std::move(fn)](float) { fn(); }, seconds);
    scope.add(Subscription([key] { clearTimeOut(key); }));
}
void TimerManager::every(Scope& scope, float interval, Handler handler) {
    const std::string name = scheduleGlobal(std::move(handler), interval);
    scope.add(Subscription([name] { clearTimer(name); }));
}

void TimerManager::printTimerInformation() {
    std::string names;
    for (const auto& [name, timer] : state().timers) names += name + ",";
    debugprint(names);
}
std::string TimerManager::getTimerInformation() {
    return " timer:" + std::to_string(state().timers.size()) + " timerout:" + std::to_string(state().timeOuts.size());
}
