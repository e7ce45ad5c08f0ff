#pragma once
#include <functional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Signal.h"

class Node;

/// Key codes as the phone reports them.
enum KeyCode {
    kKeyBack = 6,
    kKeyLeft = 23,
    kKeyRight = 24,
    kKeyUp = 25,
    kKeyDown = 26,
    kKeyC = 126,
    kKeyEnter = 35,
    kKeyF2 = 48
};

namespace Keys {
Signal<int>& released();  // not while a text is typed
void release(int code);
}  // namespace Keys

/// What the player types. One field on the screen has it at a time, until he confirms, presses Back or touches
/// something else.
namespace TextInput {
enum class Edit : uint8_t { Backspace, Delete, Left, Right, Home, End };
struct Handler {
    std::function<void(const std::string& text)> insert;
    std::function<void(const std::string& text)> composing;  // not decided yet: shown, not kept
    std::function<void(Edit)> edit;
    std::function<void()> done;
    bool multiLine = false;  // Enter begins a line
};
void start(Node& field, Handler handler);
void stop();         // tells the field that it is done; one that left the screen is not told
bool isConfirmed();  // while the field is told: the player pressed Enter, he did not just go on elsewhere
Node* field();
inline bool isActive() { return field() != nullptr; }

// from the window, driven runs and tests
void insert(const std::string& text);
void compose(const std::string& text);
void edit(Edit what);
void pressed(Vec2 screenPoint);  // before anybody hears of the touch
}  // namespace TextInput
