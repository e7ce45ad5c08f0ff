/*
 * Passes calls between the game and the phone it runs on, by name and in both directions. call()
 * goes out to the connected Phone; tell() and ask() look up what hear() and answer() have
 * registered. All of them share one State, and registering needs no phone.
 */
#include "gamecore/platform/Bridge.h"

#include <map>

#include "engine/base/Singleton.h"
#include "gamecore/log/Log.h"

namespace {
struct State {
    std::shared_ptr<Bridge::Phone> phone;
    std::map<std::string, Bridge::Heard, std::less<>> listeners;
    // The transparent std::less<> lets find() take a string_view without building a string.
    std::map<std::string, Bridge::Answer, std::less<>> answers;
};
State& state() { return singleton<State>(); }
}  // namespace

std::string Bridge::Value::text() const {
    if (const auto* text = std::get_if<std::string>(&is)) return *text;
    if (const auto* number = std::get_if<int64_t>(&is)) return std::to_string(*number);
    // Any other kind of value reads as empty text.
    return {};
}

std::optional<std::string> Bridge::call(std::string_view owner, std::string_view method, const Values& values) {
    const auto phone = state().phone;  // lives while it answers
    // No phone and no answer both return nullopt; only the second is logged.
    if (!phone) return {};
    auto answer = phone->call(owner, method, values);
    if (!answer) debugprint("the phone did not answer " + std::string(method));
    return answer;
}

void Bridge::hear(std::string_view name, Heard fn) {
    // One listener per name: a later one replaces the earlier.
    state().listeners.insert_or_assign(std::string(name), std::move(fn));
}

void Bridge::answer(std::string_view name, Answer fn) {
    state().answers.insert_or_assign(std::string(name), std::move(fn));
}

std::optional<std::string> Bridge::ask(std::string_view name) {
    const auto found = state().answers.find(name);
    // nullopt means that nobody registered the name.
    return found == state().answers.end() ? std::nullopt : found->second();
}

// A null pointer disconnects.
void Bridge::connect(std::shared_ptr<Phone> phone) { state().phone = std::move(phone); }
bool Bridge::isConnected() { return bool(state().phone); }

bool Bridge::tell(std::string_view name, const std::string& text) {
    const auto found = state().listeners.find(name);
    if (found == state().listeners.end()) {
        debugprint("nobody listens to the phone's " + std::string(name));
        return false;
    }
    const Heard listener = found->second;  // it may take its own place
    listener(text);
    return true;
}
