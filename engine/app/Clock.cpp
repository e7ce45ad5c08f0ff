#include "engine/app/Clock.h"

#include <ctime>
#include <optional>

#include "engine/base/Singleton.h"
#include "engine/node/Action.h"

namespace {
struct State {
    double now = 0;
    std::optional<double> ownedWall;  // unix time at now == 0
    Signal<float> frames;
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

void Clock::advance(float seconds) {
    state().now += seconds;
    Actions::advance(seconds);
    state().frames(seconds);
}
