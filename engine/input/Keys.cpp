#include "engine/input/Keys.h"

#include "engine/base/Singleton.h"
#include "engine/node/Node.h"

namespace {
struct State {
    Signal<int> released;
    Ref<> field;
    TextInput::Handler handler;
    bool composing = false, confirmed = false;
};
State& state() { return singleton<State>(); }
}  // namespace

Signal<int>& Keys::released() { return state().released; }
void Keys::release(int code) {
    if (!TextInput::isActive()) return state().released(code);
    if (state().composing) return;  // the key chose a word
    if (code == kKeyEnter && state().handler.multiLine) return TextInput::insert("\n");
    if (code != kKeyBack && code != kKeyEnter) return;
    state().confirmed = code == kKeyEnter;
    TextInput::stop();
    state().confirmed = false;
}

void TextInput::start(Node& field, Handler handler) {
    stop();
    state().field = Ref<>(&field);
    state().handler = std::move(handler);
}
void TextInput::stop() {
    const auto done = isActive() ? state().handler.done : nullptr;
    state().field = {};
    state().handler = {};
    state().composing = false;
    if (done) done();
}
bool TextInput::isConfirmed() { return state().confirmed; }
Node* TextInput::field() {
    Node* node = state().field.get();
    return node && node->isOnScreen() ? node : nullptr;
}

// copies of the handlers run: they may end the typing
void TextInput::insert(const std::string& text) {
    state().composing = false;
    if (const auto fn = state().handler.insert; fn && isActive()) fn(text);
}
void TextInput::compose(const std::string& text) {
    state().composing = !text.empty();
    if (const auto fn = state().handler.composing; fn && isActive()) fn(text);
}
void TextInput::edit(Edit what) {
    if (const auto fn = state().handler.edit; fn && isActive()) fn(what);
}
void TextInput::pressed(Vec2 screenPoint) {
    if (const Node* node = field(); node && !node->isHit(screenPoint)) stop();
}
