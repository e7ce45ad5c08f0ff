#include "engine/app/Clock.h"

#include <ctime>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Singleton.h"
#include "engine/node/Action.h"

namespace {
struct State {
    double now = 0;
    std::optional<double> ownedWall;  // unix time at now == 0
    Signal<float> frames;
    std::vector<std::function<void()>> beforeDraw;
};
State& state() { return singleton<State>(); }
}  // namespace

double Clock::seconds() { return state().now; }
int64_t Clock::milliseconds() { return int64_t(state().now * 1000); }
int64_t Clock::unixTime() {
    const State& s = state();
    return s.ownedWall ? int64_t(*s.ownedWall + s.now) : int64_t(std::time(nullptr));
}
void Clock::setUnixTime(int64_t now) { state().ownedWall = double(now) - state().now; }
Signal<float>& Clock::frames() { return state().frames; }

void Clock::skip(double seconds) { state().now += seconds; }
void Clock::advance(float seconds) {
    state().now += seconds;
    Actions::advance(seconds);
    state().frames(seconds);
    // what these cause is still shown in this frame, but two that ask for each other go on in the next
    for (int round = 0; round < 3 && !state().beforeDraw.empty(); ++round)
        for (auto& fn : std::exchange(state().beforeDraw, {})) fn();
}
void Clock::beforeDraw(std::function<void()> fn) { state().beforeDraw.push_back(std::move(fn)); }
