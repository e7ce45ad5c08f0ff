#include "engine/input/Keys.h"

#include <utility>

#include "engine/base/Singleton.h"

namespace {
struct State {
    Signal<int> released;
    TextInput::Handler field;
    bool active = false;
};
State& state() { return singleton<State>(); }
}  // namespace

Signal<int>& Keys::released() { return state().released; }
void Keys::release(int code) {
    if (TextInput::isActive()) {
        if (code == kKeyBack || code == kKeyEnter) TextInput::stop();
        return;
    }
    state().released(code);
}

void TextInput::start(Handler handler) {
    stop();
    state().field = std::move(handler);
    state().active = true;
}
void TextInput::stop() {
    if (!std::exchange(state().active, false)) return;
    const Handler field = std::exchange(state().field, {});
    if (field.done) field.done();
}
bool TextInput::isActive() { return state().active; }
void TextInput::insert(const std::string& text) {
    if (const auto fn = state().field.insert; state().active && fn) fn(text);
}
void TextInput::compose(const std::string& text) {
    if (const auto fn = state().field.composing; state().active && fn) fn(text);
}
void TextInput::backspace() {
    if (const auto fn = state().field.backspace; state().active && fn) fn();
}
