#include "gamecore/manager/Awaited.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Node.h"
#include "gamecore/proto/Message.h"

namespace {

constexpr double kPatience = 3;  // seconds, with a server that has surely read it

struct Request {
    unsigned number;
    uint32_t key;
    Ref<> by;
    std::optional<double> readAt{};
};
struct State {
    unsigned count = 0;
    std::vector<Request> open;
    std::deque<unsigned> beats;  // by the requests that left before each
    Ref<> pressed;
};
State& state() { return singleton<State>(); }

bool isOver(const Request& r) {
    const bool mayBeAnswered = !r.key || !ccprotoName::reply(r.key).empty();
    return r.readAt && Clock::seconds() >= *r.readAt + (mayBeAnswered ? kPatience : 0);
}

}  // namespace

unsigned Awaited::count() { return state().count; }

unsigned Awaited::ask(uint32_t key) {
    State& s = state();
    std::erase_if(s.open, isOver);
    ++s.count;
    s.open.push_back({s.count, key, s.pressed});
    return s.count;
}
void Awaited::end(unsigned number) {
    std::erase_if(state().open, [&](auto& r) { return r.number == number; });
}
void Awaited::answered(uint32_t key) {
    auto& open = state().open;
    const auto first = std::ranges::find(open, key, &Request::key);
    if (first != open.end()) open.erase(first);
}
void Awaited::refused() { state().open.clear(); }
void Awaited::lineLost() { state().open.clear(), state().beats.clear(); }

bool Awaited::isOpen(unsigned number) {
    return std::ranges::any_of(state().open, [=](auto& r) { return r.number == number && !isOver(r); });
}

bool Awaited::isAsked(uint32_t key) {
    return std::ranges::any_of(state().open, [=](auto& r) { return r.key == key && !isOver(r); });
}

Awaited::By::By(Node& button) : former_(std::exchange(state().pressed, &button)) {}
Awaited::By::~By() { state().pressed = former_; }
Node* Awaited::getPressed() { return state().pressed.get(); }
bool Awaited::isBy(const Node& button) {
    return std::ranges::any_of(state().open, [&](auto& r) { return r.by == &button && !isOver(r); });
}

void Awaited::heartbeat() { state().beats.push_back(state().count); }
void Awaited::heartbeatAnswered() {
    auto& beats = state().beats;
    if (beats.empty()) return;
    for (Request& r : state().open)
        if (!r.readAt && r.number <= beats.front()) r.readAt = Clock::seconds();
    beats.pop_front();
}
