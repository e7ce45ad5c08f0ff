#pragma once
#include <functional>
#include <string>

#include "engine/node/EditBox.h"
#include "gamecore/ui/Theme.h"

class UIButton;

namespace ui {

/// A field to type into, in its frame. Its events: box->onEvent = [=](EditBox::Event e) { if (e ==
/// EditBox::Event::Return) … };
struct EditBoxOptions {
    Size size{240, 44};
    std::string text, placeholder;
    int maxLength = 0;  // characters, a Chinese one counts one; 0: any
    float fontSize = 22;
    Color color = color::white, placeholderColor{255, 255, 255, 110};
    bool multiLine = false, secret = false, centered = false;
    std::string frame = "#common/inputBj.png";  // "": none
};
Owned<EditBox> newEditBox(EditBoxOptions options);

}  // namespace ui

/// Minus, a number that can be typed, plus.
class NumberSelect : public Node {
public:
    struct Options {
        int64_t max = 99, min = 1, start = 1;
        std::function<void(int64_t now)> onChange;           // on every change
        std::function<bool(int64_t wanted)> isNumAvailable;  // refusing keeps the old number
        std::function<void()> onTyped{};                     // the last digit is written
        float width = 200;
    };
    explicit NumberSelect(Options options);
    int64_t getNum() const { return now_; }
    void setNum(int64_t wanted);  // the nearest possible one; tells
    bool isTyped() const;         // just now

private:
    void show();
    Options options_;
    EditBox* box_ = nullptr;
    int64_t now_;
};
