#pragma once
#include <functional>
#include <string>

#include "engine/base/Signal.h"

/// Key codes as the phone reports them.
enum KeyCode { kKeyBack = 6, kKeyLeft = 23, kKeyRight = 24, kKeyUp = 25, kKeyDown = 26, kKeyC = 126, kKeyEnter = 35 };

namespace Keys {
Signal<int>& released();  // not while a text is typed
void release(int code);
}  // namespace Keys

/// What the player types. One field has it at a time.
namespace TextInput {
struct Handler {
    std::function<void(const std::string& text)> insert;
    std::function<void(const std::string& text)> composing;  // not decided yet: shown, not kept
    std::function<void()> backspace;
    std::function<void()> done;  // return, or another field took over
};
void start(Handler handler);
void stop();  // tells the field that it is done
bool isActive();
void insert(const std::string& text);  // from the window, driven runs and tests
void compose(const std::string& text);
void backspace();
}  // namespace TextInput
